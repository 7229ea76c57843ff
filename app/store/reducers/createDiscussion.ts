/*
 * Tracks the creation of a discussion, using the shared creation reducer.
 */
import { CREATE_DISCUSSION } from '../actionTypes';
import { creationReducer } from './creation';

export { initialState } from './creation';

export default creationReducer(CREATE_DISCUSSION);
