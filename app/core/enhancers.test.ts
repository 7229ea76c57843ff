/*
 * Builds a bare redux store around each of the two enhancers and reads which actions get through
 * to its reducer. The platform modules are mocked, so a test takes the listener that an enhancer
 * registered out of the mock's last call and plays the system by calling it. Creating the store
 * therefore has to come before looking for the listener.
 */
import { legacy_createStore, type StoreEnhancer } from 'redux';
import { removeNotificationsAndBadge } from '@/notifications/push';
import { onNetworkChange } from '@/platform/network';
import { getAppState, onAppStateChange } from '@/platform/window/appState';
import { setNetInfoState } from '@/store/actions/app';
import { background, foreground } from '@/store/actions/appState';
import { appStateEnhancer } from './appStateEnhancer';
import { netInfoEnhancer } from './netInfoEnhancer';

// The rejection is made anew at each call, so the enhancer meets a clearing that fails and must
// still tell its actions.
jest.mock('@/notifications/push', () => ({ removeNotificationsAndBadge: jest.fn(() => Promise.reject(new Error())) }));
jest.mock('@/platform/window/appState');
jest.mock('@/platform/network');

/** The actions that reach the store, without redux's own first one. */
function record(enhancer: StoreEnhancer) {
	const actions: unknown[] = [];
	// The reducer returns the new length of the array as the state, which is never undefined, as
	// redux demands.
	legacy_createStore((_state: unknown, action) => actions.push(action), enhancer);
	// Emptied in place, because the reducer goes on pushing into this same array. Whatever is
	// dispatched while the store is being made is dropped too.
	actions.length = 0;
	return actions;
}

test('coming to the front and leaving it are told once each, and the front clears the notifications', () => {
	jest.useFakeTimers();
	jest.spyOn(console, 'warn').mockImplementation();
	jest.mocked(getAppState).mockReturnValue('active');
	const actions = record(appStateEnhancer());
	expect(actions).toEqual([]);
	jest.runAllTimers();
	expect(actions).toEqual([foreground()]);

	const report = jest.mocked(onAppStateChange).mock.lastCall?.[0];
	// The store already knows of the front here. Of these six, 'inactive' and the first 'active'
	// add nothing, 'background' is told once for two reports, and the last 'active' is told again.
	for (const state of ['inactive', 'active', 'background', 'background', 'inactive', 'active'] as const)
		report?.(state);
	expect(actions).toEqual([foreground(), background(), foreground()]);
	// Once for the foreground at the start and once for the return.
	expect(removeNotificationsAndBadge).toHaveBeenCalledTimes(2);
});

test('only a new type of connection is told', () => {
	const actions = record(netInfoEnhancer());
	const report = jest.mocked(onNetworkChange).mock.lastCall?.[0];
	// A type is compared with the one just before it, not with all earlier ones, so five reports
	// give three actions and the second 'wifi' counts again.
	for (const type of ['wifi', 'wifi', 'cellular', 'cellular', 'wifi']) report?.(type);
	expect(actions).toEqual([setNetInfoState('wifi'), setNetInfoState('cellular'), setNetInfoState('wifi')]);
});
