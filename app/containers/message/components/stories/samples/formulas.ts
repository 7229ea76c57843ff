import type { StoryInputs } from '../storyMessage';

const boxed = String.raw` \colorbox{white}{$\color{black} \boxed{\begin{matrix}\huge\overlinesegment{\underlinesegment{\text{Test}\;\text{Test}\;\text{in}\;\text{Test}}}\\ \textit{develop}\end{matrix}}$}`;

const table = String.raw` \begin{array}{|c|c|c|c|c|c|}\hline \text{testing} & \text{testingII} & \text{testing III} & \text{testing IV} & \text{testV} & \text{testVI} \\ \hline \text{TEST} & \text{TEST} & \text{TEST} & \text{TEST} & \text{TEST} & \text{TEST} \\ \hline \text{TEST} & \text{✅} & \text{test} & \text{test} & \text{test} & \text{✅} \\ \hline \end{array} `;

const circle = 'xˆ2 + yˆ2 - zˆ2';

export const katexBlockMessage: StoryInputs = {
	msg: String.raw`\[${boxed}\]`,
	md: [{ type: 'KATEX', value: boxed }]
};

/** Shows the table that the workspace has read, not the text that it has read it from. */
export const katexArrayMessage: StoryInputs = {
	msg: String.raw`\[\begin{array}{|c|c|c|c|c|c|}\hline \text{...} & \text{...}\\\hline\end{array}\]`,
	md: [{ type: 'KATEX', value: table }]
};

export const inlineKatexMessage: StoryInputs = {
	msg: String.raw`\(${circle}\)`,
	md: [{ type: 'PARAGRAPH', value: [{ type: 'INLINE_KATEX', value: circle }] }]
};
