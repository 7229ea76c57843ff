/** What a surface of an app gives to all elements on it. */
import { createContext } from 'react';

/** What the user has done to one element. */
export interface KitAct {
	readonly blockId?: string;
	readonly appId?: string;
	readonly actionId?: string;
	readonly viewId?: string;
	readonly value: unknown;
}

/** What an element of a form holds, and in which block it stands. */
export interface KitEntry {
	readonly value: unknown;
	readonly blockId?: string;
}

export interface KitContextValue {
	/** Tells the app at once, and ends when the app has answered. */
	readonly action?: (act: KitAct) => Promise<unknown>;
	/** Keeps a value until the form is sent. */
	readonly state?: (act: KitAct) => unknown;
	readonly appId?: string;
	readonly viewId?: string;
	readonly rid?: string;
	/** By the elements' action ids, as are the values. */
	readonly errors?: Readonly<Record<string, string>>;
	readonly values?: Readonly<Record<string, KitEntry>>;
}

/** Where no surface is around, nobody hears of what the user does. */
export const defaultContext: KitContextValue = {
	action: async () => {},
	state: () => {},
	appId: '123456789ABCDEFGHJKLMNPQRSTUVWXYZabcdefghijkmnopqrstuvwxyz',
	errors: {}
};

export const KitContext = createContext(defaultContext);

/** The label that an element of a form stands under. */
export const FieldNameContext = createContext('');
