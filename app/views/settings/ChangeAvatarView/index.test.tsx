/*
 * Drives the avatar screen against a workspace started for each test, and judges it by the calls
 * that arrive there and the records that change. The helpers press, pick and save act as the user
 * would, while canSave, shown and last read the outcome. Image loading and the system's pickers
 * are mocked, so each test decides whether an address leads to a picture and which file is picked.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { shownPicture } from '@/containers/Avatar/testPicture';
import { prefetchImage } from '@/platform/elements/imageCache';
import { addFile } from '@/platform/files/files.web';
import { openCropper } from '@/platform/files/pickers';
import { endSession } from '@/server/testSession';
import { showScreen } from '@/views/testScreen';
import type { Person } from '../../../../workspace/records/people';
import { Refusal } from '../../../../workspace/server/refusal';
import type { Workspace, WorkspaceOptions } from '../../../../workspace/startWorkspace';
import { startAccount } from '../testAccount';
import { ChangeAvatarView } from '.';

// No picture loads in these tests, and no system dialog opens.
jest.mock('@/platform/elements/imageCache', () => ({ prefetchImage: jest.fn() }));
// Without a result of their own these return undefined; pick() sets one for the cropper.
jest.mock('@/platform/files/pickers', () => ({ openCropper: jest.fn(), openCamera: jest.fn() }));

/**
 * Set anew by each test, and ended after it so that no session reaches into the next.
 */
let workspace: Workspace;
let person: Person;
afterEach(() => endSession(workspace));

const press = (testID: string) => fireEvent.click(screen.getByTestId(testID));
/**
 * For tiles whose testID is on the frame: the click has to land on the button inside.
 */
const pressIn = (testID: string) => {
	const button = screen.getByTestId(testID).querySelector('[role=button]');
	if (button) fireEvent.click(button);
};
const save = () => press('change-avatar-view-submit');
/**
 * A button without the attribute counts as enabled.
 */
const canSave = () => screen.getByTestId('change-avatar-view-submit').getAttribute('aria-disabled') !== 'true';
/**
 * What the latest call of this name was given, or undefined if there was none.
 */
const last = (call: string) => workspace.traffic.named(call).at(-1)?.given;
const shown = () => shownPicture(screen.getByTestId('change-avatar-view-avatar'));

async function showOwn(options?: WorkspaceOptions): Promise<void> {
	({ workspace, person } = await startAccount(options));
	await showScreen('ChangeAvatarView', ChangeAvatarView, { context: 'profile' });
}

/**
 * Registers a real file and lets the cropper return its path, so the screen has content to read.
 * The choice arrives asynchronously, hence the wait for the save button.
 */
async function pick(): Promise<void> {
	const path = addFile(new Blob(['picture']));
	jest.mocked(openCropper).mockResolvedValue([{ path, mime: 'image/jpeg' }]);
	press('change-avatar-view-upload-image');
	await waitFor(() => expect(canSave()).toBe(true));
}

test('takes the last choice, whatever was chosen before', async () => {
	await showOwn();
	expect(canSave()).toBe(false);
	await screen.findByTestId('bicycle-club-avatar-suggestion');
	pressIn('bicycle-club-avatar-suggestion');
	const suggested = `${workspace.url}/pages/night-ride.jpg`;
	expect(shown()).toBe(suggested);
	// The default picture is chosen between two suggestions, so a leftover of it would show up as
	// a reset call after saving.
	pressIn('reset-avatar-suggestion');
	expect(shown()).toContain('/avatar/@alice');
	pressIn('bicycle-club-avatar-suggestion');
	save();
	await waitFor(() => expect(last('users.setAvatar')).toEqual({ avatarUrl: suggested }));
	expect(last('users.resetAvatar')).toBeUndefined();
});

test('an address that leads nowhere says so, and leaves a picked picture alone', async () => {
	await showOwn({ version: '7.9.0' });
	// Makes the address count as one without a picture.
	jest.mocked(prefetchImage).mockResolvedValue(false);
	await pick();
	fireEvent.change(screen.getByTestId('change-avatar-view-avatar-url'), { target: { value: 'http://nowhere' } });
	press('change-avatar-view-fetch-image');
	await screen.findByText('Invalid URL');
	// Gives the delayed check of the typed text time to run as well. It clears only a choice that
	// came from an address, so the uploaded picture must survive.
	await act(() => new Promise(resolve => setTimeout(resolve, 600)));
	expect(canSave()).toBe(true);
	save();
	await waitFor(() => expect(person.avatar).toMatchObject({ type: 'image/jpeg', content: Buffer.from('picture') }));
});

test('a refused address is named, and the choice stays', async () => {
	await showOwn();
	jest.mocked(prefetchImage).mockResolvedValue(true);
	fireEvent.change(screen.getByTestId('change-avatar-view-avatar-url'), { target: { value: 'http://other/a.png' } });
	press('change-avatar-view-fetch-image');
	await waitFor(() => expect(canSave()).toBe(true));
	// Refuses just the next call. The address in its details is the one that the message has to
	// name.
	const refusal = new Refusal('error-avatar-invalid-url', 'Invalid', 400, { url: 'http://other/a.png' });
	workspace.traffic.refuseNext('users.setAvatar', refusal);
	save();
	await screen.findByText('Invalid avatar URL: http://other/a.png');
	fireEvent.click(screen.getByRole('button', { name: 'OK' }));
	// Once the alert is closed the same choice can be saved again, without picking anew.
	await waitFor(() => expect(canSave()).toBe(true));
});

test("changes a room's picture, and takes it away", async () => {
	({ workspace, person } = await startAccount());
	const room = { rid: 'GENERAL', name: 'general' };
	await showScreen('ChangeAvatarView', ChangeAvatarView, { context: 'room', titleHeader: 'Room', room, t: 'c' });
	// A room is offered no field for an address.
	expect(screen.queryByTestId('change-avatar-view-avatar-url')).toBeNull();
	await pick();
	save();
	await waitFor(() => expect(workspace.records.rooms.avatars.has('GENERAL')).toBe(true));
	// Waits until the screen is ready for another save before the next choice is made.
	await waitFor(() => expect(canSave()).toBe(true));
	// Taking the picture away is a choice like the others and takes effect with the save.
	press('change-avatar-view-delete-image');
	save();
	await waitFor(() => expect(workspace.records.rooms.avatars.has('GENERAL')).toBe(false));
});
