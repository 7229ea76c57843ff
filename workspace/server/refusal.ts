/** A call that the server turns down. The client acts on the code; people read the message. */
export class Refusal extends Error {
	constructor(
		/** Empty for the few refusals that the client knows by their text. */
		readonly code: string,
		message: string,
		readonly status = 400,
		readonly details?: Record<string, unknown>
	) {
		super(message);
	}
}

export const notSignedIn = () => new Refusal('not-logged-in', 'You must be logged in to do this.', 401);
export const notAllowed = () => new Refusal('error-not-allowed', 'Not allowed', 403);
export const invalidParameter = (message: string) => new Refusal('invalid-params', message);
