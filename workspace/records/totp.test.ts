import { isTotp, totp } from './totp';

// The secret and times of the standard's own examples, "12345678901234567890" in base32.
const SECRET = 'GEZDGNBVGY3TQOJQGEZDGNBVGY3TQOJQ';

test.each([
	[59, '287082'],
	[1111111109, '081804'],
	[2000000000, '279037']
])('at second %i the code is %s', (seconds, code) => {
	expect(totp(SECRET, seconds * 1000)).toBe(code);
	expect(isTotp(SECRET, code, (seconds + 30) * 1000)).toBe(true);
	expect(isTotp(SECRET, code, (seconds + 90) * 1000)).toBe(false);
});
