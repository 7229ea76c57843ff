/** For what runs outside of the phone, with Node's own globals: not compiled for the tests, but loaded by Node itself. */
module.exports = {
	process: (_text, file) => ({ code: `module.exports = __node.require(${JSON.stringify(file)});` }),
	getCacheKey: (_text, file) => `outside ${file}`
};
