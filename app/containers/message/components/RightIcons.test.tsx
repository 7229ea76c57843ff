/*
 * Checks that each mark is drawn for its own state and goes away without it. A mark is rendered
 * alone in a view whose children are counted, first with the fields that call for it and then
 * without them.
 */
import { screen } from '@testing-library/react';
import { View } from 'react-native';
import { messagesStatus } from '@/services/messages/status';
import { MessageProvider } from '../MessageProvider';
import { bob, messageOf, showRoom } from '../testRoom';
import { Edited, Encrypted, MessageError, Pinned, ReadReceipt, Translated } from './RightIcons';

const translations = [{ _id: 't', language: 'en', value: 'Hello' }];

test.each([
	['pinned', Pinned, { pinned: true }, {}],
	['encrypted', Encrypted, { t: 'e2e', e2e: 'done' }, {}],
	['edited', Edited, { editedBy: bob }, {}],
	['failed', MessageError, { status: messagesStatus.ERROR }, {}],
	['translated', Translated, { autoTranslate: true, translations }, { autoTranslateRoom: true }],
	['read', ReadReceipt, { unread: false }, { isReadReceiptEnabled: true }]
])('the mark for a message that is %s stands by itself, and only there', (_, Mark, message, room) => {
	const marked = (more: object) => (
		<MessageProvider item={messageOf(more)}>
			<View testID='marks'>
				<Mark />
			</View>
		</MessageProvider>
	);
	const { update } = showRoom(marked(message), { autoTranslateLanguage: 'en', ...room });
	expect(screen.getByTestId('marks').childElementCount).toBe(1);
	// The room's switches have to go off as well as the message's fields: ReadReceipt follows the
	// room alone, so a plain message would not hide it.
	update(marked({}), { autoTranslateRoom: false, isReadReceiptEnabled: false });
	expect(screen.getByTestId('marks').childElementCount).toBe(0);
});
