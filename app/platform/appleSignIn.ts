import { getTestDouble } from './testDoubles';

interface AppleAccount {
	readonly fullName: object | null;
	readonly email: string | null;
	readonly identityToken: string | null;
}

interface AppleSignIn {
	signInWithApple(): Promise<AppleAccount>;
}

export const canSignInWithApple = (): boolean => !!getTestDouble<AppleSignIn>('appleSignIn');

/** Only Apple's own devices can do this. Everywhere else it fails, unless a test brings a stand-in. */
export async function signInWithApple(): Promise<AppleAccount> {
	const account = await getTestDouble<AppleSignIn>('appleSignIn')?.signInWithApple?.();
	if (!account) throw new Error('This device has no sign-in with Apple');
	return account;
}
