/**
 * How a call ends whose client has been given up: the user has left the workspace. Nobody needs to hear of it, least of
 * all in the workspace where they are by then.
 */
export class CalledOff extends Error {
	override readonly message = 'Aborted';
}
