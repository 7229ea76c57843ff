/** What a surface of an app gives to all elements on it. */
import { createContext } from 'react';
import type { SelectOption } from '@/containers/MultiSelect/option';

/** What the user has done to one element. */
export interface KitAct {
	readonly blockId?: string;
	readonly appId?: string;
	readonly actionId?: string;
	readonly viewId?: string;
	readonly value: unknown;
	/** What that was called in a list that had to be searched. */
	readonly chosen?: readonly SelectOption<string>[];
	/** Nothing has been filled in. */
	readonly isPress?: boolean;
	/** In the user's own words. */
	readonly isWritten?: boolean;
}

/** What an element of a form holds, and where it stands. */
export interface KitEntry extends Omit<KitAct, 'appId' | 'viewId'> {}

/** Apps may tell their questions apart by the blocks alone. */
export const entryId = ({ blockId = 'default', actionId = '' }: Pick<KitAct, 'blockId' | 'actionId'>): string =>
	JSON.stringify([blockId, actionId]);

export interface KitContextValue {
	/** Tells the app at once, and ends when the app has answered. */
	readonly action?: (act: KitAct) => Promise<unknown>;
	/** Keeps a value until the form is sent. */
	readonly state?: (act: KitAct) => unknown;
	readonly appId?: string;
	readonly viewId?: string;
	readonly rid?: string;
	/** Is told how far from the form's top a field stands. */
	readonly place?: (entry: string, top: number) => void;
	/** By the elements' action ids. */
	readonly errors?: Readonly<Record<string, string>>;
	/** By `entryId`. */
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
