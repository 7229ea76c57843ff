/*
 * Checks that role labels in the store and role rows in the database stay in step, whether they
 * come from a fetch, from the database or from events. Every test starts signed in to a fresh
 * session.
 */
import database, { activeDatabase } from '@/database/manager';
import { connectedWorkspace, openWorkspace } from '@/server/connectedWorkspace';
import { endSession, signIn, startSession } from '@/server/testSession';
import { store } from '@/store/holder';
import type { Workspace } from '../../../workspace/startWorkspace';
import { getRoleById, getRoles, roleEvents, setRoles } from './roles';

let workspace: Workspace;
beforeEach(async () => {
	workspace = await startSession();
	await signIn('alice');
});
afterEach(() => endSession(workspace));

const labels = () => store.getState().roles;
/**
 * Hands a change straight to the handler, wrapped in an array as the event's arguments are, and
 * gives back its promise to wait for.
 */
const send = (change: object) => roleEvents.events.roles?.take([change], 'roles', connectedWorkspace());

test('labels each role by its description, its name or its id', async () => {
	workspace.records.roles.change('x1', '', 'Reviewers');
	await getRoles(connectedWorkspace());
	expect(labels()).toMatchObject({ admin: 'Admin', guest: 'guest', x1: 'Reviewers' });
	workspace.records.roles.change('admin', 'Boss');
	await getRoles(connectedWorkspace());
	expect(labels()).toMatchObject({ admin: 'Boss', x1: 'Reviewers' });
	// Reads the rows alone. The name of x1 has no column, so this label shows that it is still
	// known from the fetch.
	await setRoles(connectedWorkspace());
	expect(labels()).toMatchObject({ admin: 'Boss', x1: 'Reviewers' });
});

test('applies the events of roles, also when two come at once', async () => {
	await Promise.all([
		send({ type: 'changed', _id: 'new', description: 'One' }),
		send({ type: 'changed', _id: 'new', description: 'Two' }),
		send({ type: 'changed', _id: 'bare', description: '' }),
		send({ type: 'removed', _id: 'unknown' })
	]);
	// The later of the two changes wins, an empty description falls back to the id, and removing
	// an unknown role does nothing.
	expect(labels()).toEqual({ new: 'Two', bare: 'bare' });
	expect((await getRoleById('new'))?.description).toBe('Two');
	await send({ type: 'removed', _id: 'new' });
	expect(labels()).toEqual({ bare: 'bare' });
	expect(await getRoleById('new')).toBeNull();
});

test('what arrives after a switch lands in its own workspace', async () => {
	// Kept before the switch, because activeDatabase gives the other workspace's database
	// afterwards.
	const own = activeDatabase();
	const fetching = getRoles(connectedWorkspace());
	database.setActiveDB('https://next.example');
	openWorkspace('https://next.example');
	await fetching;
	expect(labels()).toEqual({});
	expect(await activeDatabase().get('roles').query().fetchCount()).toBe(0);
	expect(await own.get('roles').query().fetchCount()).toBeGreaterThan(0);
});
