/*
 * Registers listeners on the two shared emitters and records which calls reach them, in what
 * order, after removals and failures. Both emitters outlive a single test, so each test keeps to
 * event names that the others don't emit.
 */
import log from '@/lib/log';
import EventEmitter from './EventEmitter';
import { emitter } from './emitter';

jest.mock('@/lib/log');

test('every registration is called in order, and removed one at a time', () => {
	const calls: string[] = [];
	const first = EventEmitter.addEventListener('Toast', ({ message }) => calls.push(message));
	EventEmitter.addEventListener('Toast', first);
	EventEmitter.emit('Toast', { message: 'twice' });
	EventEmitter.removeListener('Toast', first);
	// A function that was never added matches no registration, so the remaining one must stay.
	EventEmitter.removeListener('Toast', () => undefined);
	EventEmitter.removeListener('NewServer', () => undefined);
	EventEmitter.emit('Toast', { message: 'once' });
	EventEmitter.removeListener('Toast', first);
	EventEmitter.emit('Toast', { message: 'never' });
	expect(calls).toEqual(['twice', 'twice', 'once']);
});

test('a listener that fails or removes itself keeps no other from its call', () => {
	const failure = new Error('listener');
	const last = jest.fn();
	const once = EventEmitter.addEventListener('connected', () => {
		// `off` stores a new list while `emit` still walks the old one, so `last` gets its call in
		// this round too. In the second round only `last` is left, hence one logged failure.
		EventEmitter.removeListener('connected', once);
		throw failure;
	});
	EventEmitter.addEventListener('connected', last);
	EventEmitter.emit('connected');
	EventEmitter.emit('connected');
	expect(last).toHaveBeenCalledTimes(2);
	expect(jest.mocked(log).mock.calls).toEqual([[failure]]);
});

test('component signals: one handler or all of a name can be taken off, even during a signal', () => {
	const calls: string[] = [];
	const once = (key: string) => {
		calls.push(`once ${key}`);
		emitter.off('audioFocused', once);
	};
	emitter.on('audioFocused', once);
	emitter.on('audioFocused', key => calls.push(key));
	emitter.emit('audioFocused', 'a');
	emitter.emit('audioFocused', 'b');
	emitter.off('audioFocused');
	emitter.emit('audioFocused', 'c');
	expect(calls).toEqual(['once a', 'a', 'b']);
});
