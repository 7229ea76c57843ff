/** Two people whom several stories show. Their pictures are drawn from their names. */
export const ALMA = { name: 'Alma Reyes', username: 'alma.reyes' };
export const ALAN = { name: 'Alan Whitlock', username: 'alan.whitlock' };
