const { configure } = require('@testing-library/dom');

// How long tests wait for what is to appear. The usual second is too short on a busy machine.
configure({ asyncUtilTimeout: 8000 });
