/*
 * Checks which answers survive when an app changes its form, by running keptThrough and reading
 * the outcome through stateOf, by block and action. The cases differ in the blocks before and
 * after, and in whether the app has gone on to a next step.
 */
import { entryId } from '@/containers/UIKit/KitContext';
import { keptThrough, stateOf } from './formValues';

const options = (...values: string[]) => values.map(value => ({ text: value, value }));
const ask = (blockId: string, actionId = 'answer', more: object = {}) => ({
	type: 'input',
	blockId,
	element: { type: 'plain_text_input', actionId, ...more }
});
/**
 * The key has to come from entryId, because keptThrough looks answers up by the ids of the
 * elements.
 */
const filled = (blockId: string, value: unknown, actionId = 'answer') => {
	const entry = { blockId, actionId, value };
	return [entryId(entry), entry] as const;
};

test.each([
	['a question that is still there', [ask('a'), ask('b')], [ask('a')], false, { a: { answer: 'yes' } }],
	['one whose block has another name', [ask('a')], [ask('x')], false, { x: { answer: 'yes' } }],
	['one of the step before', [ask('a')], [ask('x')], true, { a: { answer: 'yes' } }],
	['one that can not be told from others', [ask('a')], [ask('x'), ask('y')], false, { a: { answer: 'yes' } }],
	[
		'a choice that is still offered',
		[ask('a')],
		[ask('a', 'answer', { options: options('yes') })],
		false,
		{ a: { answer: 'yes' } }
	],
	['a choice that is offered no more', [ask('a')], [ask('a', 'answer', { options: options('no') })], false, {}]
])('the answer to %s', (_, before, after, isNextStep, state) => {
	const own = Object.fromEntries([filled('a', 'yes')]);
	expect(stateOf(keptThrough(own, before, after, isNextStep))).toEqual(state);
});

test('of several choices those stay that are still offered, and questions may differ by their blocks alone', () => {
	// 'one' is not among the options 'two' and 'three', so that list shrinks to 'two'. Both
	// questions have the action 'answer', and only their blocks keep them apart.
	const own = Object.fromEntries([filled('a', ['one', 'two']), filled('b', 'yes')]);
	const after = [ask('a', 'answer', { options: options('two', 'three') }), ask('b')];
	expect(stateOf(keptThrough(own, after, after, false))).toEqual({ a: { answer: ['two'] }, b: { answer: 'yes' } });
});
