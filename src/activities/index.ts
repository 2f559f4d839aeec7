/** The doors to the activities. */
import './care/index';
import './quiz/index';
import './travel/index';
