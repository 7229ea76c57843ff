/** What a test of single modules needs besides: the launch entry's first module, and no values of another start. */
require('../../app/platform/abortSignals');
global.__separate = true;
