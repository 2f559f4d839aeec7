/** The doors to the activities. */
import './quiz/index';
import './travel/index';
