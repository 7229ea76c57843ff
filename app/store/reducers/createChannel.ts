/*
 * Tracks the creation of a channel, using the shared creation reducer.
 */
import { CREATE_CHANNEL } from '../actionTypes';
import { creationReducer } from './creation';

export { initialState } from './creation';

export default creationReducer(CREATE_CHANNEL);
