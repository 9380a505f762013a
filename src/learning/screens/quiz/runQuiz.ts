/*
 * Runs a quiz inside one LearnFrame until the session has no question left or the frame is closed.
 * A local function asks the session for a question, builds the screen for its kind and puts it
 * into the frame; the screen calls that function again through the Quiz object when the user goes
 * on. Keys go from the frame to the current screen. Closing stores or drops a pending answer
 * before the promise resolves.
 */
import type { Grix } from '../../../component';
import { getSetting, translate } from '../../../core';
import type { QuestionKind, QuizQuestion } from '../../questions/question';
import type { LearnSession } from '../../session';
import { widthOfDiagram } from '../diagramBeside';
import { LearnFrame } from '../learnFrame';
import { ChoiceScreen } from './choiceScreen';
import { ContextPictures } from './contextPicture';
import { FlashcardScreen } from './flashcardScreen';
import { PartsScreen } from './partsScreen';
import type { Quiz, QuizScreen } from './quizScreen';
import { StatementScreen } from './statementScreen';
import { StudyScreen } from './studyScreen';
import { TypingScreen } from './typingScreen';

const screens: Record<QuestionKind, new (quiz: Quiz, question: QuizQuestion) => QuizScreen> = {
  memorize: StudyScreen,
  browse: StudyScreen,
  choice: ChoiceScreen,
  parts: PartsScreen,
  statement: StatementScreen,
  flashcard: FlashcardScreen,
  typing: TypingScreen,
};

/** Asks one question after the other. Resolves when the frame is closed: true when nothing was left to ask. */
export function runQuiz(grix: Grix, session: LearnSession): Promise<boolean> {
  return new Promise((resolve) => {
    let screen: QuizScreen | undefined;
    let isFinished = false;
    // Read once at the start and compared on closing: if the value has changed meanwhile, the
    // pending answer is dropped instead of stored.
    const { stay } = grix.session;
    const frame = new LearnFrame(grix, {
      name: translate('memorize_items'),
      onKey: (key, _, isTyping) => screen?.press(key, isTyping) ?? false,
      onclose: () => {
        if (stay === grix.session.stay) screen?.settle();
        else screen?.forget();
        resolve(isFinished);
      },
    });
    const next = (forward = true) => {
      if (frame.isClosed) return;
      const question = session.nextQuestion(forward);
      if (!question) {
        // Set before closing, since onclose resolves the promise with this value.
        isFinished = true;
        void frame.close();
        return;
      }
      frame.showProgress(...progressOf(session, question));
      screen = new screens[question.kind](quiz, question);
      frame.show(screen.element);
      if (getSetting('memorizeocclusion')) screen.showContext();
      // Comes after showContext, because it does nothing where a place for the picture exists
      // already.
      if (getSetting('memorizelearncontext') && !widthOfDiagram()) screen.keepPlaceForContext();
      // Last, when the element has been shown: TypingScreen focuses its field here, which fails
      // for an element outside the page.
      screen.arrive();
    };
    // The first call of next has to follow this line, as it reads this constant.
    const quiz: Quiz = { grix, session, frame, pictures: new ContextPictures(grix), next };
    next();
  });
}

/** How far one has come, in words and in percent. */
function progressOf(session: LearnSession, question: QuizQuestion): [text: string, percent: number] {
  // While browsing, the place in the queue counts, not what was learned: position 2 in a queue of
  // 12 gives 3 of 12 and 25 percent.
  if (question.kind === 'browse') {
    const [current, total] = [session.positionOf(question) + 1, session.queue.length];
    return [translate('browse_item_of', { current, total }), (100 * current) / total];
  }
  const percent = session.progressPercent;
  return [translate('already_learned', { percent }), percent];
}
