/*
 * Follows a picture from the workspace into the browser's cache: it is downloaded, its message is
 * pointed to the copy, and the copy is looked up, replaced or deleted. The first group shares one
 * workspace, one message and one address, so a test that must not meet an earlier copy empties the
 * cache first. The tests behind it need no workspace: they check how addresses become places, how
 * attachments are matched to downloads, and which media may come by themselves.
 */
import { connectedWorkspace } from '@/server/connectedWorkspace';
import 'fake-indexeddb/auto';
import { waitFor } from '@testing-library/react';
import type { Attachment } from '@/database/models/values';
import { formatAttachmentUrl } from '@/helpers/attachmentUrl';
import { getFileInfo } from '@/platform/files/files';
import { readFile } from '@/platform/files/files.web';
import { endSession } from '@/server/testSession';
import { loadMessagesForRoom } from '@/services/messages/history/history';
import { RID, startInRoom, storedRows } from '@/services/messages/testRoom';
import { claimDatabase } from '@/services/session/databaseOwner';
import { setNetInfoState } from '@/store/actions/app';
import { updateSettings } from '@/store/actions/settings';
import { store } from '@/store/holder';
import type { Workspace } from '../../../workspace/startWorkspace';
import { fetchAutoDownloadEnabled } from './autoDownload';
import { cancelDownload, downloadMediaFile, isDownloadActive } from './downloads';
import { fileDownload } from './fileDownload';
import { deleteMediaFiles, getFilePath, getMediaCache } from './mediaCache';
import { findMedia, matchDownloadUrl } from './persistMessage';

describe('a picture in a room', () => {
	let workspace: Workspace;
	let messageId: string;
	let downloadUrl: string;
	const type = 'image';
	const mimeType = 'image/jpeg';
	// Read anew each time, because a finished download writes into the row.
	const attachmentOf = async () => (await storedRows())[0]?.attachments?.[0];
	const download = () => downloadMediaFile({ messageId, type, mimeType, downloadUrl }, connectedWorkspace());

	beforeAll(async () => {
		workspace = await startInRoom([{ from: 'bob', text: '', file: 'night-ride.jpg' }]);
		store.dispatch(updateSettings('FileUpload_ProtectFiles', true));
		await loadMessagesForRoom({ rid: RID, t: 'c' }, connectedWorkspace());
		const [message] = await storedRows();
		messageId = message?.id ?? '';
		// The address carries the user's login in its query; tests below swap vq_token to stand
		// for another login or a wrong one.
		const { id = '', token = '' } = store.getState().login.user;
		downloadUrl = formatAttachmentUrl(message?.attachments?.[0]?.image_url ?? '', id, token, workspace.url);
	});
	afterAll(() => endSession(workspace));

	it('is fetched once for all who show it, and its message leads to the copy', async () => {
		// Neither is awaited before the other begins. The first call enters its download in the
		// same moment, so the second joins it.
		const both = [download(), download()];
		expect(isDownloadActive(downloadUrl)).toBe(true);
		const [uri = '', other] = await Promise.all(both);
		expect(other).toBe(uri);
		expect(isDownloadActive(downloadUrl)).toBe(false);
		const [sent] = workspace.records.messages.of(RID).flatMap(({ file }) => file ?? []);
		const copy = await (await readFile(uri))?.arrayBuffer();
		expect(new Uint8Array(copy ?? new ArrayBuffer())).toEqual(
			new Uint8Array(workspace.records.files.find(sent?._id ?? '')?.data ?? [])
		);
		// The local copy goes into title_link, while image_url keeps the workspace's address.
		// Without that the picture couldn't be fetched again once the cache is emptied.
		expect(await attachmentOf()).toMatchObject({
			title_link: uri,
			image_url: expect.stringContaining('/file-upload/')
		});

		// The place in the cache leaves the login out, so a copy is still found after the next
		// sign-in.
		const withNewLogin = downloadUrl.replace(/vq_token=[^&]*/, 'vq_token=other');
		expect(await getMediaCache({ type, mimeType, urlToCache: withNewLogin })).toMatchObject({ uri, exists: true });
		await deleteMediaFiles(workspace.url);
		expect((await getFileInfo(uri)).exists).toBe(false);
		// With the copy gone, the workspace's address must be the answer and not the local one.
		expect(await findMedia((await attachmentOf()) ?? {})).toMatch('/file-upload/');
	});

	it('and another file of its name can be opened side by side', async () => {
		// The same file under two addresses and with one title. The folder depends on the address,
		// so neither overwrites the other, and both keep the name that the user sees.
		const urls = [downloadUrl, `${downloadUrl}&other=1`];
		const places = await Promise.all(urls.map(url => fileDownload(url, { title: 'report.pdf' })));
		expect(new Set(places).size).toBe(2);
		await deleteMediaFiles(workspace.url);
		expect(await Promise.all(places.map(getFileInfo))).toMatchObject([{ exists: false }, { exists: false }]);
	});

	it('is nowhere after a cancel, and another download may follow at once', async () => {
		const first = download();
		// Takes the entry out at once, so the next call begins a download of its own instead of
		// joining the cancelled one.
		cancelDownload(downloadUrl);
		const second = download();
		await expect(first).rejects.toMatchObject({ name: 'AbortError' });
		// The cancelled download cleans up late. It may remove only its own entry, or the second
		// would no longer count as active.
		expect(isDownloadActive(downloadUrl)).toBe(true);
		await second;
	});

	it('comes soon after the next login when a dead network has swallowed it', async () => {
		await deleteMediaFiles(workspace.url);
		const { pathname } = new URL(downloadUrl);
		const { length } = workspace.traffic.calls;
		workspace.traffic.holdNext(pathname);
		const coming = download();
		// The request must be on its way and held before the login changes; otherwise nothing
		// would have been swallowed.
		await waitFor(() => expect(workspace.traffic.calls.slice(length)).toMatchObject([{ name: pathname }]));
		const { client } = connectedWorkspace();
		// The same contents in a new object: that alone has to count as another login and set off
		// the second attempt.
		client.currentLogin = client.currentLogin && { ...client.currentLogin };
		expect(await getFileInfo(await coming)).toMatchObject({ exists: true });
	}, 15_000);

	// The page is known by its doctype, even after a line break. The error has no "<" at its start
	// and no byte below 9, so it is a text. An empty body has neither as well and is refused in
	// the same way.
	it.each([
		['a page, as from a network that wants a login', '\n<!DOCTYPE html><title>Welcome to our Wi-Fi</title>'],
		['an error', 'Der Dienst ist überlastet'],
		['nothing', '']
	])('is fetched anew after %s came in its place', async (_, body) => {
		await deleteMediaFiles(workspace.url);
		const [sent] = workspace.records.messages.of(RID).flatMap(({ file }) => file ?? []);
		const file = workspace.records.files.find(sent?._id ?? '');
		const data = file?.data;
		Object.assign(file ?? {}, { data: Buffer.from(body) });
		await expect(download()).rejects.toThrow('A text came');
		// Puts the real bytes back into the workspace's own record, which the following cases and
		// tests download too.
		Object.assign(file ?? {}, { data });
		expect((await getFileInfo(await download())).size).toBe(data?.length);
	});

	it("is not there when the workspace refuses it, or when it can't be decrypted", async () => {
		// The name changes along with the token. As places ignore the login, the token alone would
		// lead to the good copy from before, and the check for a missing file would fail.
		const refused = downloadUrl.replace(/vq_token=[^&]*/, 'vq_token=other').replace('night-ride', 'other');
		const media = { messageId, type, mimeType, downloadUrl: refused } as const;
		await expect(downloadMediaFile(media, connectedWorkspace())).rejects.toThrow();
		expect(await getMediaCache({ type, mimeType, urlToCache: refused })).toMatchObject({ exists: false });

		// An earlier good copy stands at the same place and would pass for the result of this
		// download.
		await deleteMediaFiles(workspace.url);
		// No usable key, so decryption fails. The file has arrived under a name ending in
		// .encrypted and is deleted there; it is moved to its place only once decrypted.
		const encryption = { iv: 'iv', key: {} };
		await expect(
			downloadMediaFile({ ...media, downloadUrl, encryption, originalChecksum: 'sum' }, connectedWorkspace())
		).rejects.toThrow();
		expect(await getMediaCache({ type, mimeType, urlToCache: downloadUrl })).toMatchObject({ exists: false });
	});

	it('is gone when somebody else signs in after a login that has vanished', async () => {
		const own = store.getState().login.user.id ?? '';
		// Makes the user the owner first, so that the second claim is a repeated one, which keeps
		// the files, and the third a change of owner, which deletes them.
		await claimDatabase(workspace.url, own);
		const uri = await download();
		await claimDatabase(workspace.url, own);
		expect((await getFileInfo(uri)).exists).toBe(true);
		await claimDatabase(workspace.url, 'somebody else');
		expect((await getFileInfo(uri)).exists).toBe(false);
	});
});

describe('places in the cache', () => {
	const server = 'https://chat.example';
	const place = (urlToCache: string) => getFilePath({ type: 'image', mimeType: 'image/png', urlToCache }, server);

	it('never lie outside the folder of the workspace', () => {
		// Cuts the last folder and the name off a plain place, which leaves the workspace's own
		// folder to measure the others by.
		const folder = place(`${server}/file-upload/u1/a.png`)?.replace(/u1\/a\.png$/, '') ?? '';
		expect(folder).toMatch(/https___chat_example\/$/);
		// Null means no place at all, and a download then fails before anything is fetched.
		expect(place(`${server}/file-upload/../a.png`)).toBeNull();
		for (const url of [
			`${server}/x/..%2F..%2Fy/a.png`,
			`${server}/x/..\\..\\y/%2e%2e%2fa.png`,
			'https://else.example/../'
		]) {
			// Exactly one folder and one name below the workspace's folder. Slashes, backslashes
			// and percent signs are ruled out, so nothing is left that could lead upwards, now or
			// after decoding.
			expect(place(url)).toMatch(new RegExp(`^${folder}[^/\\\\%]+/[^/\\\\%]+$`));
		}
	});

	it('tell apart pictures of one name, whoever keeps them, and not by the login', () => {
		const chart = `${server}/app1/chart.png`;
		expect(place(`${chart}?id=1&vq_uid=a&vq_token=b`)).toBe(place(`${chart}?id=1&vq_uid=a&vq_token=c`));
		// A query that holds nothing but the login counts as no query.
		expect(place(`${chart}?vq_uid=a&vq_token=b`)).toBe(place(chart));
		// They differ in the query, the folder or the host, and each difference must give a place
		// of its own, or one picture would show as another.
		const urls = [
			chart,
			`${chart}?id=1`,
			`${chart}?id=2`,
			`${server}/app2/chart.png`,
			'https://a.example/img/logo.png',
			'https://b.example/img/logo.png',
			'https://b.example/img/logo.png?v=2'
		];
		expect(new Set(urls.map(place)).size).toBe(urls.length);
	});
});

// The message holds a path, with or without escapes, and the download a full address with a login.
// The last case is a mere beginning of the right path, which must not count as a match.
it.each([
	['/file-upload/u1/my%20cat.png', true],
	['/file-upload/u1/my cat.png', true],
	['/file-upload/u2/my cat.png', false],
	['/file-upload/u1/my cat.pn', false]
])('an attachment at %s shows the download: %s', (image_url, isShown) => {
	const attachment: Attachment = { image_url };
	expect(matchDownloadUrl(attachment, 'https://chat.example/file-upload/u1/my%20cat.png?vq_token=1')).toBe(isShown);
});

it('downloads pictures by themselves on any network, sounds and videos on Wi-Fi', () => {
	const allowed = () =>
		(['image', 'audio', 'video'] as const).filter(type => fetchAutoDownloadEnabled(`${type}PreferenceDownload`));
	// Without Wi-Fi or a cable only the rule "wifi_mobile_data" allows a download, and by default
	// just pictures have it.
	expect(allowed()).toEqual(['image']);
	store.dispatch(setNetInfoState('wifi'));
	expect(allowed()).toEqual(['image', 'audio', 'video']);
});
