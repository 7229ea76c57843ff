/*
 * Checks on which side of a message's text an attachment lands, that nested and repeated quotes
 * are all drawn, and what size a picture gets. The two tables call plain functions, while the test
 * between them renders quotes and attachments under one message, as a room does.
 */
import { screen } from '@testing-library/react';
import type { Attachment } from '@/database/models/values';
import { isContentAttachment, isQuoteAttachment } from '../attachmentKinds';
import { MessageProvider } from '../MessageProvider';
import { messageOf, showRoom } from '../testRoom';
import { Attachments } from './Attachments';
import { fitPicture } from './image/fitPicture';
import { Quote } from './Quote';

// The two checks are no opposites: a picture that also has a text passes both.
it.each<[string, Attachment, boolean, boolean]>([
	['a picture with a description', { image_url: '/a.png', description: 'A cat' }, true, false],
	['a picture on a card', { image_url: '/a.png', text: 'News' }, true, true],
	['a document', { type: 'file', title: 'a.pdf' }, false, true],
	['a quote', { message_link: 'https://a.example', text: 'Yes' }, false, true],
	['a quote of a quote', { text: 'Yes', attachments: [{ text: 'No' }] }, true, false],
	['a folded card', { collapsed: true, text: 'More' }, true, false],
	['an unfolded card', { collapsed: false, text: 'More' }, false, true],
	['buttons', { text: 'Choose', actions: [{ type: 'button', text: 'A' }] }, true, false]
])('%s stands below the text: %s %s; above it: %s', (_, attachment, isBelow, isAbove) => {
	expect(isContentAttachment(attachment)).toBe(isBelow);
	expect(isQuoteAttachment(attachment)).toBe(isAbove);
});

it('shows quotes within quotes, and equal ones as often as they are there', () => {
	const quote = { message_link: 'https://a.example/?msg=1', author_name: 'bob', text: 'inner' };
	// One and the same object stands twice inside the outer quote and once beside it, which makes
	// three. Telling quotes apart by their content would lose some.
	const attachments = [{ ...quote, text: 'outer', attachments: [quote, quote] }, quote];
	showRoom(
		<MessageProvider item={messageOf({ attachments })}>
			<Quote />
			<Attachments />
		</MessageProvider>
	);
	expect(screen.getAllByText('inner')).toHaveLength(3);
	// The second match in document order has to lie inside the outer card. A missing one becomes
	// null, which `contains` answers with false.
	expect(screen.getByTestId('reply-bob-outer').contains(screen.getAllByText('inner')[1] ?? null)).toBe(true);
});

// 600 × 400 is halved to fit 300. 4000 × 2000 becomes 1000 × 500 although 1500 are free, so the
// room in the message isn't the sole bound. A small picture keeps its size in a larger place.
it.each([
	[40, 30, 300, [40, 30], [64, 64]],
	[600, 400, 300, [300, 200], [300, 200]],
	[300, 900, 300, [300, 300], [300, 300]],
	[4000, 2000, 1500, [1000, 500], [1000, 500]]
])(
	'a picture of %d × %d in a message %d wide takes %j in a place of %j',
	(width, height, available, picture, place) => {
		const fitted = fitPicture({ width, height }, available);
		// The values come in the order in which the object was built, so width has to be put in
		// before height.
		expect(Object.values(fitted.picture)).toEqual(picture);
		expect(Object.values(fitted.place)).toEqual(place);
	}
);
