import type { RefObject } from 'react';
import type { TextInput } from 'react-native';
import {
	afterInputText,
	editInputText,
	fitInputHeight,
	getInputSelection,
	setInputSelection,
	setInputText
} from '@/platform/input/inputText';
import { cursorAt, type Entry, type Selection } from './entry';

/**
 * What is written in a composer. It is no state of a component, so that typing draws nothing again. The field may go for a
 * while, as when somebody records or nobody may write here, and the next one goes on with the same text.
 */
export class ComposerText {
	/** Empty while there is no field. */
	readonly field: RefObject<TextInput | null> = { current: null };

	/** The draft as it is stored; nothing until it has been read, so that it isn't overwritten. */
	draft?: string;

	/** The user was writing when the field went. */
	hadFocus = false;

	#entry: Entry = { text: '', selection: cursorAt(0) };
	#stopSelecting = () => {};
	#isEditing = false;
	readonly #onFilled: (isFilled: boolean) => void;

	/** Counts the changes, so that a text that took time to load can tell whether the field has changed meanwhile. */
	changes = 0;

	/** Counts only those that the user has made. */
	ownChanges = 0;

	/** `onFilled` hears with every change whether there is something to send. */
	constructor(onFilled: (isFilled: boolean) => void) {
		this.#onFilled = onFilled;
	}

	get entry(): Entry {
		return { ...this.#entry, selection: getInputSelection(this.field.current) ?? this.#entry.selection };
	}

	get trimmed(): string {
		return this.#entry.text.trim();
	}

	/** For a new field, which is empty. */
	show(): void {
		const { text, selection } = this.#entry;
		if (text) this.set(text, selection);
		else this.#onFilled(false);
	}

	/** The user has changed the text; false when the field only tells of what has been put into it here. */
	typed(text: string): boolean {
		if (this.#isEditing) return false;
		this.#stopSelecting();
		this.ownChanges += 1;
		this.#take({ text, selection: this.#entry.selection });
		return true;
	}

	selected(selection: Selection): void {
		this.#entry = { ...this.#entry, selection };
	}

	/** Without a selection the cursor stands behind the text. */
	set(text: string, selection?: Selection): void {
		setInputText(this.field.current, text);
		this.#place(text, selection);
	}

	/** As part of what the user is writing. */
	edit(change: (entry: Entry) => Entry): void {
		const { text, selection } = change(this.entry);
		this.ownChanges += 1;
		this.#isEditing = true;
		editInputText(this.field.current, text);
		this.#isEditing = false;
		this.#place(text, selection);
	}

	#place(text: string, selection?: Selection): void {
		this.#take({ text, selection: selection ?? cursorAt(text.length) });
		this.#stopSelecting();
		if (!selection) return;
		this.#stopSelecting = afterInputText(() => {
			setInputSelection(this.field.current, selection);
			this.selected(selection);
		});
	}

	#take(entry: Entry): void {
		this.#entry = entry;
		this.changes += 1;
		fitInputHeight(this.field.current);
		this.#onFilled(this.trimmed !== '');
	}
}
