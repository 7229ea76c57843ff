import { carriedOut } from './reply';

test('an act counts only when the workspace says that it has done it', async () => {
	const refusal = { success: false, error: 'error-not-allowed' };
	await expect(carriedOut(Promise.resolve(refusal))).rejects.toEqual({ data: refusal });
	// The user didn't want to enter a second factor.
	expect(await carriedOut(Promise.resolve({}))).toBe(false);
	expect(await carriedOut(Promise.resolve({ success: true }))).toBe(true);
});
