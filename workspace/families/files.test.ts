/*
 * Runs uploads and downloads against a workspace started anew for each test. The first test
 * follows one picture from upload through confirmation to reading, with and without a login. The
 * second changes one setting or permission at a time and sends the same small file again, so each
 * outcome can be traced to that one change.
 */
import { PNG } from 'pngjs';
import { startWorkspace, type Workspace } from '../startWorkspace';
import { type SignedIn, signInAs } from '../testing/client';

let workspace: Workspace;
let alice: SignedIn;
beforeEach(async () => {
	workspace = await startWorkspace({ report: () => {} });
	alice = await signInAs(workspace, 'alice');
});
afterEach(() => workspace.close());

const loginOf = ({ userId, token }: SignedIn) => ({ 'X-User-Id': userId, 'X-Auth-Token': token });

/**
 * No content type is set for the request, because fetch has to write it itself with the boundary
 * of the form.
 */
async function upload(person: SignedIn, call: string, content: Uint8Array, name: string, type: string, fields = {}) {
	const form = new FormData();
	for (const [field, value] of Object.entries(fields)) form.append(field, String(value));
	form.append('file', new File([new Uint8Array(content)], name, { type }));
	const response = await fetch(`${workspace.url}/api/v1/${call}`, {
		method: 'POST',
		headers: loginOf(person),
		body: form
	});
	return { status: response.status, body: await response.json() };
}

test('takes a picture in two steps and gives it only to those who see the room', async () => {
	// The size of 60 by 40 comes back as the image dimensions in the confirmed message, so the
	// workspace must have read it from the content.
	const picture = PNG.sync.write(new PNG({ width: 60, height: 40 }));
	const sent = await upload(alice, 'rooms.media/aliceAndBob000000', picture, 'a b.png', 'image/png');
	// The blank in the name has to be escaped in the address.
	expect(sent.body.file.url).toMatch(/^\/file-upload\/\w+\/a%20b\.png$/);
	const { _id, url } = sent.body.file;

	const confirm = (person: SignedIn) =>
		person.ask('POST', `rooms.mediaConfirm/aliceAndBob000000/${_id}`, { msg: 'see', description: 'a lake' });
	const bob = await signInAs(workspace, 'bob');
	// Bob sees the room, but only the one who uploaded a file can confirm it.
	expect(await confirm(bob)).toMatchObject({ body: { errorType: 'invalid-file' } });
	expect((await confirm(alice)).body.message).toMatchObject({
		msg: 'see',
		attachments: [
			{
				title: 'a b.png',
				description: 'a lake',
				image_url: url,
				image_dimensions: { width: 60, height: 40 },
				image_preview: expect.stringMatching(/^\/9j\//)
			}
		]
	});

	// This passes the login in the query, the way an image address has to carry it. The headers
	// are tried further down with alice.
	const read = (person?: SignedIn, headers = {}) =>
		fetch(`${workspace.url}${url}${person ? `?vq_uid=${person.userId}&vq_token=${person.token}` : ''}`, { headers });
	expect(Buffer.from(await (await read(bob)).arrayBuffer())).toEqual(picture);
	// Both ends of a range count, so 2-5 is four bytes. The end of subarray doesn't count, hence 6
	// below.
	const part = await read(bob, { Range: 'bytes=2-5' });
	expect([part.status, part.headers.get('Content-Range')]).toEqual([206, `bytes 2-5/${picture.length}`]);
	expect(Buffer.from(await part.arrayBuffer())).toEqual(picture.subarray(2, 6));
	expect((await read()).status).toBe(403);

	// Alice is signed in but can't see this room, which is a different case from the missing login
	// above.
	const elsewhere = await upload(bob, 'rooms.media/bobAndEmil0000000', picture, 'c.png', 'image/png');
	const { status } = await fetch(`${workspace.url}${elsewhere.body.file.url}`, { headers: loginOf(alice) });
	expect(status).toBe(403);
});

test('refuses what is too large, of a wrong type, or not allowed', async () => {
	const rid = workspace.records.rooms.named('general')?._id;
	const send = () => upload(alice, `rooms.upload/${rid}`, new Uint8Array(20), 'x.bin', 'application/x-thing');
	// The blank after the comma is part of the test: the list must be read without it.
	workspace.records.settings.change('FileUpload_MediaTypeWhiteList', 'image/*, text/plain');
	expect((await send()).body.errorType).toBe('error-invalid-file-type');
	// An empty list allows every type, so the next refusal can only come from the size.
	workspace.records.settings.change('FileUpload_MediaTypeWhiteList', '');
	// One byte less than the file has, so this is the closest limit that still refuses it.
	workspace.records.settings.change('FileUpload_MaxFileSize', 19);
	expect((await send()).body.errorType).toBe('error-file-too-large');
	// A negative limit means none, and the same 20 bytes now go through.
	workspace.records.settings.change('FileUpload_MaxFileSize', -1);
	expect((await send()).body.message.attachments).toMatchObject([{ type: 'file', size: 20, format: 'BIN' }]);
	// Leaves no role with the right, so the upload that has just worked is now refused.
	workspace.records.permissions.change('mobile-upload-file', []);
	expect((await send()).status).toBe(403);
});
