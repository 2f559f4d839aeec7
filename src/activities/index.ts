/** The doors to the activities. */
import './quiz/index';
