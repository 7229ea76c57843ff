/** Tells the others in a room that the user is writing, and when they have stopped. */
import type { SagaIterator, Task } from 'redux-saga';
import { cancel, delay, spawn, throttle } from 'redux-saga/effects';
import log from '@/lib/log';
import { emitTyping } from '@/server/calls/messages';
import { connectedWorkspace, currentWorkspace } from '@/server/connectedWorkspace';
import { isLoginReady } from '@/server/loginReady';
import type { userTyping } from '@/store/actions/room';
import { ROOM } from '@/store/actionTypes';
import { guarded, takeLatest } from './takeLatest';

type Typing = ReturnType<typeof userTyping>;

/** A notice goes out no more often than this, and a user who writes nothing for a while has stopped typing. */
const INTERVAL = 3000;
const IDLE_LIMIT = 5000;

export function* typing() {
	yield takeLatest(ROOM.USER_TYPING, stopTyping);
	yield throttle(INTERVAL, ROOM.USER_TYPING, guarded(startTyping));
}

/** Runs until the user has written nothing for a while, wherever that is. */
let idleTimer: Task | undefined;

function* startTyping({ rid, status, args }: Typing): SagaIterator {
	if (!status) return;
	notify(rid, true, args);
	if (idleTimer) yield cancel(idleTimer);
	const workspace = currentWorkspace();
	idleTimer = yield spawn(function* () {
		yield delay(IDLE_LIMIT);
		if (workspace?.isCurrent()) notify(rid, false);
	});
}

function* stopTyping({ rid, status }: Typing): SagaIterator {
	// Of a short text nobody has heard, and nobody needs to hear that it is over.
	if (status || !idleTimer?.isRunning()) return;
	notify(rid, false);
	yield cancel(idleTimer);
}

/** Without a connection the notice would wait for the next one and then be wrong. */
function notify(rid: string, isTyping: boolean, extra?: Typing['args']): void {
	if (isLoginReady()) emitTyping(rid, isTyping, extra, connectedWorkspace()).catch(log);
}
