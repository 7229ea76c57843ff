const { withMainActivity } = require('expo/config-plugins');

const onCreate = '    super.onCreate(null)\n';

/** Android hands an activity that it brings back the link or notification that once opened it, as if that were new. */
const forgetOldIntent = `    val isBroughtBack = savedInstanceState != null ||
      (intent.flags and android.content.Intent.FLAG_ACTIVITY_LAUNCHED_FROM_HISTORY) != 0
    if (isBroughtBack) setIntent(android.content.Intent(this, javaClass))
`;

/**
 * A link, or what another app shares, can arrive before JavaScript listens. That then asks for the activity's own, so it has
 * to be the new one.
 */
const keepNewLink = `
  override fun onNewIntent(intent: android.content.Intent) {
    val isShared = intent.action?.startsWith(android.content.Intent.ACTION_SEND) == true
    if (intent.data != null || isShared) setIntent(intent)
    super.onNewIntent(intent)
  }
`;

/** Has a link open the app once: not again when Android has ended the app meanwhile, nor from the list of recent apps. */
module.exports = function withLinksOnce(config) {
	return withMainActivity(config, activity => {
		const { contents } = activity.modResults;
		if (contents.includes(forgetOldIntent)) return activity;
		if (!contents.includes(onCreate)) throw new Error('The main activity is created in another way.');
		const end = contents.lastIndexOf('}');
		activity.modResults.contents =
			contents.slice(0, end).replace(onCreate, forgetOldIntent + onCreate) + keepNewLink + contents.slice(end);
		return activity;
	});
};
