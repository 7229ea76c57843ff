/*
 * Checks the guards for blocks, views and interactions by giving them plain records. The constants
 * are valid building blocks, and the rows spread one of them and change a detail, so a refusal can
 * be traced to that detail. The first table runs single blocks through the view guard, which takes
 * the widest choice of kinds. The second gives each guard one record to accept and others to
 * refuse, and compares the accepted one with the guard for all server interactions. The last test
 * looks at the numbering of block contexts.
 */
import { BLOCK_CONTEXT, BlockContext } from '..';
import * as kit from '.';

const plain = { type: 'plain_text', text: 'Go' };
const markdown = { type: 'mrkdwn', text: '*Go*' };
/**
 * All three ids are required on elements that somebody can act on, so the spread must stay in each
 * of those below.
 */
const ids = { appId: 'app', blockId: 'block', actionId: 'action' };
const button = { type: 'button', text: plain, ...ids };
const option = { text: plain, value: 'a' };
/**
 * The placeholder has marks on purpose: a select takes either kind of text there, while a button
 * takes plain text only.
 */
const select = { type: 'static_select', placeholder: markdown, options: [option], ...ids };
const section = { type: 'section', text: markdown };
const picture = { url: 'https://example.com/a.png', dimensions: { width: 1, height: 2 } };
/**
 * Empty lists are enough for a preview, since title and description must be there but need no
 * entries.
 */
const preview = { type: 'preview', title: [plain], description: [] };
const conference = { type: 'video_conf', callId: 'call' };
const confirm = { title: plain, text: markdown, confirm: plain, deny: plain, style: 'danger' };
/**
 * Called without elements, it gives an empty list, which the guards accept.
 */
const actions = (...elements: object[]) => ({ type: 'actions', elements });
const input = (element: object) => ({ type: 'input', label: plain, element });
/**
 * Only the values for the translation vary, so a refusal comes from them and not from the text
 * around them.
 */
const translated = (args: unknown) => ({ type: 'section', text: { ...plain, i18n: { key: 'Call', args } } });
const card = (...elements: object[]) => ({ type: 'info_card', rows: [{ background: 'default', elements }] });
const icon = { type: 'icon', icon: 'info', variant: 'default' };
/**
 * The spread comes last, so a row may replace the section in "render" as well as add a "when".
 */
const conditional = (more: object) => ({ type: 'conditional', render: [section], ...more });

// Each row holds the expected answer, a name for the report and the block. Where a field is set to
// undefined, it counts as missing; null does not, which is why a button with a null url is
// refused.
test.each<[boolean, string, object]>([
	[true, 'a block without ids', { type: 'divider' }],
	[false, 'a button without an id', actions({ ...button, blockId: undefined })],
	[false, 'a button with marks in its text', actions({ ...button, text: markdown })],
	[false, 'null for what may be missing', actions({ ...button, url: null })],
	[true, 'no actions', actions()],
	[false, 'a field to type in among actions', actions({ type: 'plain_text_input', ...ids })],
	[true, 'a question before an act', actions({ ...button, confirm })],
	[false, 'one of an unknown style', actions({ ...button, confirm: { ...confirm, style: 'secondary' } })],
	[true, 'a select', input(select)],
	[false, 'a select that asks for nothing', input({ ...select, placeholder: undefined })],
	[false, 'one with a list of first choices', input({ ...select, initialOption: [option] })],
	[false, 'a button in a form', input(button)],
	[true, 'values for a translation', translated({ minutes: 3, name: 'Jun' })],
	[false, 'a list of values for a translation', translated(['Jun'])],
	[false, 'a wrong value for a translation', translated({ isLate: true })],
	[true, 'an icon', card({ ...icon, framed: true })],
	[false, 'an icon that is none of the six', card({ ...icon, icon: 'bell' })],
	[false, 'a wrong field of an icon', card({ ...icon, framed: 'yes' })],
	[true, 'a condition that says nothing', conditional({ when: {} })],
	[false, 'a list for a condition', conditional({ when: [] })],
	[false, 'a condition for nobody we know', conditional({ when: { engine: ['other'] } })],
	[true, 'conferences and previews behind a condition', conditional({ render: [conference, preview] })],
	[false, 'a condition behind a condition', conditional({ render: [conditional({})] })],
	[true, 'a preview with both pictures', { ...preview, thumb: picture, preview: picture }],
	[true, 'a preview whose small picture is none', { ...preview, thumb: 'a.png' }],
	[false, 'the same with a large picture', { ...preview, thumb: null, preview: picture }],
	[false, 'a section that poses as a preview', { ...section, thumb: picture }],
	[false, 'a section with an empty preview', { ...section, preview: null }],
	[true, 'a section with something unknown', { ...section, thumb: 'a.png' }]
])('%s: %s', (isRight, _, block) => expect(kit.isView({ appId: '', blocks: [block] })).toBe(isRight));

/**
 * The callout tells modals from contextual bars: the first may hold one, the second may not, so
 * this same record serves as the wrong one for the bar.
 */
const modal = {
	appId: 'app',
	id: 'view',
	title: plain,
	submit: button,
	blocks: [section, { type: 'callout', text: plain }]
};
const bar = { ...modal, blocks: [section] };
/**
 * A banner's title is a bare string, where the other two views want a text object. The rows swap
 * the two forms to show that neither guard takes the other's.
 */
const banner = { appId: 'app', viewId: 'view', icon: 'warning', variant: 'neutral', title: 'Hi', blocks: [section] };
const answer = { triggerId: 'trigger', appId: 'app' };
/**
 * The value is an odd one on purpose, as whatever an element yields must pass.
 */
const act = { type: 'blockAction', actionId: 'a', payload: { blockId: 'b', value: [null] }, triggerId: 't' };
/**
 * This and the next differ in their container, and each is the wrong record for the other's guard.
 */
const inMessage = { ...act, container: { type: 'message', id: 'm' }, mid: 'm', rid: 'r' };
const inView = { ...act, container: { type: 'view', id: 'v' } };
/**
 * The null stands two levels down, under block and action, where any value may stand. The levels
 * above it must be records.
 */
const filled = { appId: 'app', blocks: [], id: 'v', state: { block: { action: null } } };
const submitted = { type: 'viewSubmit', payload: { view: filled }, triggerId: 't', viewId: 'v' };
/**
 * The view's id lies within the payload here, but beside it in a submitted view.
 */
const closed = { type: 'viewClosed', payload: { viewId: 'v', view: filled }, triggerId: 't' };
/**
 * Without a message the payload has the key with undefined, which passes where a message must be
 * absent. The ids of room and message go in through "more", at the top level.
 */
const pressed = (context: string, more: object, message?: string) => ({
	type: 'actionButton',
	actionId: 'a',
	triggerId: 't',
	payload: { context, message },
	...more
});

// After the guard comes the one record that it must take, then those that it must refuse. Some
// rows have no wrong ones of their own and rely on the values that the test adds.
test.each<[(value: unknown) => boolean, object, ...object[]]>([
	[kit.isModalView, modal, { ...modal, title: 'Hi' }, { ...modal, id: undefined }, { ...modal, blocks: [preview] }],
	[kit.isContextualBarView, bar, modal],
	[kit.isBannerView, banner, { ...banner, icon: 'Warning' }, { ...banner, title: plain }, { ...banner, viewId: null }],
	[kit.isMessageBlockActionUserInteraction, { ...inMessage, tmid: 't' }, inView, { ...inMessage, tmid: null }],
	[kit.isViewBlockActionUserInteraction, inView, inMessage, { ...inView, payload: { blockId: 1 } }],
	[kit.isViewSubmitUserInteraction, submitted, { ...submitted, actionId: null }, closed],
	[
		kit.isViewClosedUserInteraction,
		closed,
		{ ...closed, payload: { viewId: 'v', view: { ...filled, state: { b: [] } } } }
	],
	[
		kit.isMessageBoxActionButtonUserInteraction,
		pressed('messageBoxAction', { rid: 'r' }, 'Hi'),
		pressed('messageBoxAction', { rid: 'r' })
	],
	[
		kit.isUserDropdownActionButtonUserInteraction,
		pressed('userDropdownAction', {}),
		pressed('userDropdownAction', { rid: 'r' })
	],
	[
		kit.isMesssageActionButtonUserInteraction,
		pressed('messageAction', { rid: 'r', mid: 'm' }),
		pressed('messageAction', { rid: 'r' })
	],
	[
		kit.isRoomActionButtonUserInteraction,
		pressed('roomAction', { rid: 'r' }),
		pressed('roomAction', { rid: 'r', mid: 'm' })
	],
	[kit.isOpenModalServerInteraction, { type: 'modal.open', view: modal, ...answer }, { type: 'modal.open', ...answer }],
	[
		kit.isUpdateModalServerInteraction,
		{ type: 'modal.update', view: modal, ...answer },
		{ type: 'modal.open', view: modal, ...answer }
	],
	[
		kit.isCloseModalServerInteraction,
		{ type: 'modal.close', view: 1, ...answer },
		{ type: 'modal.close', triggerId: 't' }
	],
	[
		kit.isOpenBannerServerInteraction,
		{ ...banner, type: 'banner.open', ...answer },
		{ type: 'banner.open', view: banner, ...answer }
	],
	[
		kit.isUpdateBannerServerInteraction,
		{ type: 'banner.update', view: banner, ...answer },
		{ ...banner, type: 'banner.update', ...answer }
	],
	[
		kit.isCloseBannerServerInteraction,
		{ type: 'banner.close', viewId: 'v', ...answer },
		{ type: 'banner.close', ...answer }
	],
	[kit.isOpenContextualBarServerInteraction, { type: 'contextual_bar.open', view: bar, ...answer }],
	[kit.isUpdateContextualBarServerInteraction, { type: 'contextual_bar.update', view: bar, ...answer }],
	[
		kit.isCloseContextualBarServerInteraction,
		{ type: 'contextual_bar.close', view: bar, ...answer },
		{ type: 'contextual_bar.close', ...answer }
	],
	[
		kit.isReportErrorsServerInteraction,
		{ type: 'errors', viewId: 'v', errors: [{ name: 'Too short' }], ...answer },
		{ type: 'errors', viewId: 'v', errors: { name: 'Too short' }, ...answer }
	]
])('%p takes its own records only', (guard, right, ...wrong) => {
	expect(guard(right)).toBe(true);
	// These five are refused by each guard. The empty list and the empty record show that required
	// fields are really asked for.
	for (const value of [...wrong, null, 'text', 1, [], {}]) expect(guard(value)).toBe(false);
	// Views have no type, so the next line falls back to an empty text, which the pattern doesn't
	// match.
	const { type } = right as { type?: string };
	// The accepted record must also pass the joint guard exactly when its type begins like a
	// server's: "modal.open" does, "viewSubmit" doesn't.
	expect(kit.isServerInteraction(right)).toBe(/^(?:modal|banner|contextual_bar|errors)/.test(type ?? ''));
});

test('a place has a name and a number', () => {
	// The numbers are looked up backwards, from value to name. A number that has no name gives
	// undefined.
	expect([BlockContext[3], BlockContext[-1], BlockContext[7]]).toEqual(['FORM', 'NONE', undefined]);
	// Both names must lead to the same object, not to an equal copy.
	expect(BLOCK_CONTEXT).toBe(BlockContext);
});
