/*
 * Makes the actions that add, update or clear settings; values are `unknown`, so readers must
 * narrow them.
 */
import { SETTINGS } from '../actionTypes';

export const addSettings = (payload: Readonly<Record<string, unknown>>) => ({ type: SETTINGS.ADD, payload });

export const updateSettings = (id: string, value: unknown) => ({ type: SETTINGS.UPDATE, payload: { id, value } });

export const clearSettings = () => ({ type: SETTINGS.CLEAR });
