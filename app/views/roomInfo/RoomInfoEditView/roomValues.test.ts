import { typedOver } from './roomValues';

test.each([
	['abcr', 'r'],
	['rabc', 'r'],
	['abbc', 'b'],
	['aabc', 'a'],
	['ab', ''],
	['', ''],
	['rose', 'rose']
])('of "%s" in place of "abc" the user has typed "%s"', (text, typed) => {
	expect(typedOver('abc', text)).toBe(typed);
});
