/*
 * Feeds the browser's language list to findBestLanguage and checks which offered code wins.
 */
import { findBestLanguage } from './languages';

const offered = ['en', 'ar', 'no', 'nn', 'pt-BR', 'pt-PT', 'sl-SI', 'zh-CN', 'zh-TW'];

// For 'zh-Hans-HK' the region 'hk' suggests 'zh-TW', but 'hans' overrules it and gives 'zh-CN'.
test.each([
	[['pt-PT', 'en'], 'pt-PT'],
	[['pt', 'en'], 'pt-BR'],
	[['pt-AO'], 'pt-PT'],
	[['en-GB'], 'en'],
	[['xx', 'sl'], 'sl-SI'],
	[['nb-NO'], 'no'],
	[['zh-HK'], 'zh-TW'],
	[['zh-Hant'], 'zh-TW'],
	[['zh-Hans-HK'], 'zh-CN'],
	[['zh-SG'], 'zh-CN'],
	[['zh'], 'zh-CN'],
	[['xx'], null]
])('a user who reads %j gets %s', (languages, expected) => {
	jest.spyOn(navigator, 'languages', 'get').mockReturnValue(languages);
	expect(findBestLanguage(offered)).toBe(expected);
});
