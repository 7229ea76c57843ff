/*
 * Drives the store through its actions alone, then draws rows inside and outside a provider to
 * read the hook's answer as text.
 */
import { render, screen } from '@testing-library/react';
import { Text } from 'react-native';
import { createMessageActionStore, inertStore, MessageActionProvider, useIsBeingEdited } from './messageActionStore';

const Row = ({ id }: { id: string }) => <Text>{`${id} ${useIsBeingEdited(id)}`}</Text>;

test('quotes add up, and an empty list of them is no action', () => {
	const store = createMessageActionStore({ kind: 'edit', messageId: 'a' });
	const { addQuote, removeQuote, setQuoteMessageIds } = store.getState().actions;
	const action = () => store.getState().action;

	// The id matches, yet the edit stays: removal touches only a running quote.
	removeQuote('a');
	expect(action()).toEqual({ kind: 'edit', messageId: 'a' });
	addQuote('b');
	addQuote('c');
	const before = action();
	addQuote('b');
	// Identity is compared, not content: a repeated id must leave the state as it is, so that no
	// reader is drawn again.
	expect(action()).toBe(before);
	expect(action()).toEqual({ kind: 'quote', messageIds: ['b', 'c'] });
	removeQuote('b');
	removeQuote('c');
	expect(action()).toBeNull();
	// With an edit running again, the null below can only come from the empty list.
	store.getState().actions.startEditing('a');
	setQuoteMessageIds([]);
	expect(action()).toBeNull();
});

test('a message knows whether it is being edited, also where nobody can edit', () => {
	render(
		<>
			<Row id='outside' />
			<MessageActionProvider initialAction={{ kind: 'edit', messageId: 'edited' }}>
				<Row id='edited' />
				<Row id='other' />
			</MessageActionProvider>
		</>
	);
	// The first row has no provider above it and reads the inert store, whose action is null.
	expect(screen.getAllByText(/true|false/).map(row => row.textContent)).toEqual([
		'outside false',
		'edited true',
		'other false'
	]);
	expect(() => inertStore.getState().actions.clear()).toThrow('no provider');
});
