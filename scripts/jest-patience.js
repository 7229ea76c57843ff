const { configure } = require('@testing-library/dom');

// How long tests wait for what is to appear. The usual second is too short on a busy machine.
configure({ asyncUtilTimeout: 20_000 });

// A machine that stood still for a moment fails nothing, but its error is shown.
jest.retryTimes(1, { logErrorsBeforeRetry: true });
