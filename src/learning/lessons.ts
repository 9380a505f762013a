/** What is needed only when somebody learns, or wants to know how well things are known. */
export { LearnData } from './learnData';
export { LearnDialog } from './screens/learnDialog';
export { askToContinue, tellFinished } from './screens/notices';
export { runQuiz } from './screens/quiz/runQuiz';
export { LearnMap } from './screens/statistics/learnMap';
export { LearnSession } from './session';
export { ProgressStore } from './storage/progress';
