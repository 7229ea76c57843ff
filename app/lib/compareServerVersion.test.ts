/*
 * Checks the comparison of versions, asking both questions of each pair.
 */
import { compareServerVersion } from './compareServerVersion';

// Parts are compared as numbers: as text, "6.10.0" would come before "6.8.0". "7.1" counts as
// 7.1.0.
test.each([
	['7.0.0', '7.0.0', false],
	['6.10.0', '6.8.0', false],
	['6.8.0', '6.10.0', true],
	['5.9.9', '6.0.0', true],
	['7.0.0-develop', '7.0.0', false],
	['7.1', '7.1.1', true]
])('%s is older than %s: %p', (version, target, isOlder) => {
	expect(compareServerVersion(version, 'lowerThan', target)).toBe(isOlder);
	expect(compareServerVersion(version, 'greaterThanOrEqualTo', target)).toBe(!isOlder);
});

// Here the two answers aren't opposites, so negating one question treats an unknown version
// differently from asking the other.
test('an unknown version is neither older nor newer', () => {
	for (const version of [undefined, null, '', 'latest']) {
		expect(compareServerVersion(version, 'lowerThan', '1.0.0')).toBe(false);
		expect(compareServerVersion(version, 'greaterThanOrEqualTo', '1.0.0')).toBe(false);
	}
});
