/*
 * Checks the password rules from the settings to the screen. `verify` puts the settings of one
 * case into a fresh store with the real reducer and returns what the hook gives for a password.
 * The table then asks only for validity, while the last test hands the policies to the component
 * and reads the labels of its tips.
 */
import { render, renderHook, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { createStore } from 'redux';
import { updateSettings } from '@/store/actions/settings';
import { rootReducer } from '@/store/rootReducer';
import { PasswordPolicies, useVerifyPassword } from '.';

const POLICY = 'Accounts_Password_Policy_';

function verify(rules: Record<string, boolean | number>, password: string, confirmation = password) {
	const store = createStore(rootReducer);
	// The policy is on unless a case says otherwise: `rules` comes later in the spread and so
	// wins.
	for (const [rule, value] of Object.entries({ Enabled: true, ...rules })) {
		store.dispatch(updateSettings(`${POLICY}${rule}`, value));
	}
	const wrapper = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;
	return renderHook(() => useVerifyPassword(password, confirmation), { wrapper }).result.current;
}

/**
 * Two alike in a row are allowed, a third is not: "aab" passes and "caaab" fails.
 */
const repeating = { ForbidRepeatingCharacters: true, ForbidRepeatingCharactersCount: 2 };

// The lengths are tried on both sides of each limit. Counts of 0 and -1 switch a rule off, so even
// an empty password passes. A space is no special character, but an accented letter is one.
test.each<[Record<string, boolean | number>, string, boolean]>([
	[{ MinLength: 8, MaxLength: 12 }, 'a'.repeat(7), false],
	[{ MinLength: 8, MaxLength: 12 }, 'a'.repeat(8), true],
	[{ MinLength: 8, MaxLength: 12 }, 'a'.repeat(12), true],
	[{ MinLength: 8, MaxLength: 12 }, 'a'.repeat(13), false],
	[{ MinLength: -1, MaxLength: 0 }, '', true],
	[repeating, 'aab', true],
	[repeating, 'caaab', false],
	[{ ...repeating, ForbidRepeatingCharactersCount: 0 }, 'aaa', true],
	[{ AtLeastOneSpecialCharacter: true }, 'two words 2', false],
	[{ AtLeastOneSpecialCharacter: true }, 'café', true],
	[{ AtLeastOneLowercase: true, AtLeastOneUppercase: true, AtLeastOneNumber: true }, 'Ab3', true],
	[{ AtLeastOneLowercase: true, AtLeastOneUppercase: true, AtLeastOneNumber: true }, 'AB3', false],
	[{ Enabled: false, MinLength: 8 }, 'short', true]
])('the rules %j take "%s": %p', (rules, password, isValid) => {
	expect(verify(rules, password).isPasswordValid()).toBe(isValid);
	// A confirmation that differs must fail even where the password itself meets the rules.
	expect(verify(rules, password, `${password}!`).isPasswordValid()).toBe(false);
});

test('marks each rule once something has been typed', () => {
	const policies = verify({ AtLeastOneNumber: true, ...repeating }, '').passwordPolicies ?? [];
	const { rerender } = render(<PasswordPolicies policies={policies} isDirty={false} password='' />);
	const labels = () => screen.getAllByRole('group').map(tip => tip.getAttribute('aria-label'));
	// Before any typing the labels carry no verdict, though the empty password has no number.
	expect(labels()).toEqual(['At least 1 number', 'Max. 2 repeating characters']);
	rerender(<PasswordPolicies policies={policies} isDirty password='aaa' />);
	expect(labels()).toEqual([
		'Condition not met., At least 1 number',
		'Condition not met., Max. 2 repeating characters'
	]);
});
