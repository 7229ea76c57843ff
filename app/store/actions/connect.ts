/*
 * Makes the actions for the connection, with types from the table `METEOR`.
 */
import { METEOR } from '../actionTypes';

export const connectRequest = () => ({ type: METEOR.REQUEST });

export const connectSuccess = () => ({ type: METEOR.SUCCESS });

export const disconnect = () => ({ type: METEOR.DISCONNECT });
