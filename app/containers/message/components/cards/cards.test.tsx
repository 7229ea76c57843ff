/*
 * Renders the cards inside a message and a room and checks their text, what a press does, and when
 * there is nothing to press. Opening links and fetching files are replaced by mocks, so the tests
 * read the calls instead of leaving the page.
 */
import { act, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import type { ReactNode } from 'react';
import type { Attachment } from '@/database/models/values';
import { openLink } from '@/helpers/openLink';
import { fileDownloadAndPreview } from '@/services/media/fileDownload';
import { initStore } from '@/store/holder';
import { MessageProvider } from '../../MessageProvider';
import type { MessageItem } from '../../messageItem';
import { messageOf, showRoom } from '../../testRoom';
import { AttachedActions } from './AttachedActions';
import { CollapsibleQuote } from './CollapsibleQuote';
import { Reply } from './Reply';

jest.mock('@/helpers/openLink', () => ({ openLink: jest.fn() }));
jest.mock('@/services/media/fileDownload', () => ({ fileDownloadAndPreview: jest.fn() }));

/**
 * The second argument changes the message and the third the room, such as its base URL or its
 * handlers.
 */
const show = (card: ReactNode, message: Partial<MessageItem> = {}, room = {}) =>
	showRoom(<MessageProvider item={messageOf(message)}>{card}</MessageProvider>, room);

/**
 * Built from local parts, so it reads 09:30 in whatever time zone the tests run. Month 0 is
 * January.
 */
const ts = new Date(2030, 0, 3, 9, 30);

describe('Reply', () => {
	// `textContent` joins the parts without spaces: author, time and text give `bob09:30Hi you`.
	// The file has no text, so its name comes twice. The second field has no value and adds just
	// its title.
	it.each<[string, Attachment, string]>([
		['a quote', { author_name: 'bob', text: 'Hi *you*', message_link: 'https://x/?msg=1', ts }, 'bob09:30Hi you'],
		['no time without the message', { author_name: 'bob', text: 'Hi', ts }, 'bobHi'],
		['a file', { type: 'file', title: 'a%20b.pdf' }, 'a b.pdfa b.pdf'],
		['fields of one title', { fields: [{ title: 'A', value: '*1*' }, { title: 'A' }] }, 'A1A']
	])('%s', (_, attachment, text) => {
		show(<Reply attachment={attachment} />);
		expect(document.body.textContent).toBe(text);
		// None of these leads anywhere: three have no link, and the quote has `message_link`.
		expect(screen.queryByRole('button')).toBeNull();
	});

	it('says nothing of an encrypted message', () => {
		show(<Reply attachment={{ text: 'Hi' }} />, { t: 'e2e' });
		expect(document.body.textContent).toBe('');
	});

	it('opens its page, but a quoted message is no way to one', async () => {
		const card: Attachment = { text: 'Hi', author_link: 'https://x.example' };
		const { update } = show(<Reply attachment={card} />);
		await userEvent.click(screen.getByRole('button'));
		expect(openLink).toHaveBeenCalledWith('https://x.example', 'light');
		// Keeps `author_link` and adds `message_link`, so the button can vanish for no other
		// reason.
		update(
			<MessageProvider item={messageOf()}>
				<Reply attachment={{ ...card, message_link: 'https://x/?msg=1' }} />
			</MessageProvider>
		);
		expect(screen.queryByRole('button')).toBeNull();
	});

	it('shows a file, once for two presses', async () => {
		// Taken out of the promise below, so that the test decides when the download ends and can
		// press again before that.
		let end = () => {};
		jest.mocked(fileDownloadAndPreview).mockReturnValue(
			new Promise(resolve => {
				end = resolve;
			})
		);
		const file: Attachment = { type: 'file', title: 'a.pdf', title_link: '/file-upload/1/a.pdf' };
		const { store } = show(<Reply attachment={file} />, {}, { baseUrl: 'https://chat.example' });
		initStore(store);
		const card = screen.getByRole('button');
		await userEvent.click(card);
		// user-event refuses to click where `pointer-events` is none. With the check off, the
		// press is tried even if the busy card is styled that way.
		await userEvent.click(card, { pointerEventsCheck: 0 });
		// Comparing the whole list proves that there was one call, and also that the relative link
		// was joined to the base URL.
		expect(jest.mocked(fileDownloadAndPreview).mock.calls).toEqual([
			['https://chat.example/file-upload/1/a.pdf', file]
		]);
		// `act` lets the state change that follows the promise finish, so the card takes presses
		// again.
		await act(async () => end());
		await userEvent.click(card);
		expect(fileDownloadAndPreview).toHaveBeenCalledTimes(2);
	});
});

it('a folded card opens, whatever its colour claims to be', async () => {
	// `url(x)` is no colour, so the card has to draw with those of the theme and still work.
	show(<CollapsibleQuote attachment={{ title: 'More', text: 'Hidden', collapsed: true, color: 'url(x)' }} />);
	const card = screen.getByTestId('collapsibleQuoteTouchable-More');
	expect(screen.queryByText('Hidden')).toBeNull();
	await userEvent.click(card);
	expect(screen.getByText('Hidden')).toBeTruthy();
	expect(card.getAttribute('aria-expanded')).toBe('true');
});

it('buttons answer and lead to pages', async () => {
	const onAnswerButtonPress = jest.fn();
	const actions = [
		{ type: 'button', text: 'Both', msg: 'yes', url: 'https://both.example' },
		{ type: 'button', text: 'Page', url: 'https://page.example' },
		{ type: 'menu', text: 'Menu' }
	];
	show(<AttachedActions attachment={{ text: 'Well?', actions }} />, {}, { onAnswerButtonPress });
	// Forgets the links opened by earlier tests, as the full list of calls is compared below.
	jest.mocked(openLink).mockClear();
	await userEvent.click(screen.getByText('Both'));
	await userEvent.click(screen.getByText('Page'));
	// The second button has no `msg`, so two presses give one answer but two opened pages.
	expect(onAnswerButtonPress.mock.calls).toEqual([['yes', false]]);
	expect(jest.mocked(openLink).mock.calls).toEqual([['https://both.example'], ['https://page.example']]);
	expect(screen.queryByText('Menu')).toBeNull();
});
