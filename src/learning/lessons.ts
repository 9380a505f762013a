/** What is needed only when somebody learns. */
export { LearnData } from './learnData';
export { LearnDialog } from './screens/learnDialog';
export { askToContinue, tellFinished } from './screens/notices';
export { runQuiz } from './screens/runQuiz';
export { LearnSession } from './session';
