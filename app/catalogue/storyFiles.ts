/** All story files below `app`, by their paths from there. Each is loaded when it is first asked for. */
export const storyFiles = require.context('..', true, /^\.\/(?:(?!\.)[^/]+\/)*(?!\.)[^/]+\.stories\.tsx$/);
