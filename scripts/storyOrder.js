/**
 * A module's exports come listed in an order of the compiler's own. Story files say in which order they were written, so
 * that the catalogue can show them like that.
 */
const NAME = '__namedExportsOrder';

module.exports = function storyOrder({ types }) {
	return {
		visitor: {
			Program: {
				enter(program, { filename = '' }) {
					if (!/\.stories\.tsx?$/.test(filename)) return;
					const names = program.node.body.flatMap(namesOf).map(name => types.stringLiteral(name));
					const order = types.variableDeclarator(types.identifier(NAME), types.arrayExpression(names));
					program.pushContainer('body', types.exportNamedDeclaration(types.variableDeclaration('const', [order])));
				}
			}
		}
	};
};

function namesOf({ type, exportKind, declaration, specifiers }) {
	if (type !== 'ExportNamedDeclaration' || exportKind === 'type') return [];
	if (declaration?.declarations) return declaration.declarations.map(({ id }) => id.name);
	if (declaration) return declaration.type === 'FunctionDeclaration' ? [declaration.id.name] : [];
	return specifiers.map(({ exported }) => exported.name ?? exported.value);
}
