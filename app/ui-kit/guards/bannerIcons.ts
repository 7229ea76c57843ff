/** The icons that a banner may have. Some stand here twice, as older apps spell them otherwise. */
export const bannerIcons: ReadonlySet<string> = new Set(
	`
		add-reaction add-user address-book adobe ai airplane arrow-back arrow-back-up arrow-collapse arrow-down
		arrow-down-box arrow-down-left arrow-expand arrow-fall arrow-forward arrow-jump arrow-loop arrow-return
		arrow-rise arrow-stack-up arrow-up arrow-up-box arrow-up-right at attachment attachment-file audio avatar back
		backspace bag ball balloon balloon-arrow-left balloon-arrow-top-right balloon-close-top-right balloon-ellipsis
		balloon-exclamation balloon-off balloon-text balloons baloon-arrow-left baloon-arrow-top-right
		baloon-close-top-right baloon-ellipsis baloon-exclamation baloon-text baloons ban bell bell-off bold book brush
		burger burger-arrow-left burger-menu business calendar camera cancel canned-response card chat check
		check-double check-single checkmark-circled chevron-double-down chevron-double-up chevron-down chevron-expand
		chevron-left chevron-right chevron-up circle circle-arrow-down circle-check circle-cross circle-exclamation
		circle-half circle-quarter circle-three-quarters circle-unfilled circle-unfilled-large circle-unfilled-small
		circled-arrow-down clip clipboard clock cloud cloud-arrow-down cloud-arrow-up cloud-plus code code-block cog
		compass computer condensed-view contact copy corvane corvanechat crop cross cross-small cube customize dashboard
		desktop desktop-text dialpad discover discussion doc document-eye doner download edit edit-rounded emoji
		emoji-neutral emoji-plus equal eraser error-circle exit extended-view eye eye-off facebook file file-document
		file-generic file-google-drive file-keynote file-pdf file-sheets files-audio files-video files-zip fingerprint
		flag flask folder formula game github gitlab globe globe-cross globe-off google google-drive group-by-type h-bar
		hand-pointer hash hash-shield hashtag hashtag-lock headphone headphone-off headset help history home hubot image
		import inbox info info-circled italic joystick jump jump-to-message katex kebab key keyboard lamp-bulb language
		leaf lightning link linkedin list list-alt list-bullets list-numbers live livechat loading lock login magnifier
		mail mail-arrow-top-right map-pin meatballs medium-view members menu message message-disabled mic mic-off mobile
		mobile-check mobile-exclamation modal-warning moon multiline musical-note new-window notebook-hashtag
		notebook-hashtag-crossed omnichannel palette pause pause-shape-filled pause-shape-unfilled pause-unfilled pencil
		pencil-box percentage permalink person-arms-spread phone phone-disabled phone-in phone-issue phone-off phone-out
		phone-plus phone-question-mark pin pin-map play play-shape-filled play-solid play-unfilled plus plus-small
		podcast post question-mark queue quote rec refresh reload reply reply-directly report send send-active
		send-filled share share-alt sheet shield shield-alt shield-blank shield-check sign-out signal smart sms sort
		sort-amount-down sort-az spanner squares stack stacked-meatballs star star-filled stars stop stop-unfilled
		stopwatch store strike success-circle sun tag team team-arrow-right team-lock team-shield text-decrease
		text-increase th-list thread trash twitter underline undo upload user user-arrow-right user-lock user-plus
		user-rounded video video-disabled video-filled video-message video-off volume volume-disabled volume-lock
		volume-off warning zip
	`
		.trim()
		.split(/\s+/)
);
