/*
 * Puts up to three poems to a suitor, one after the other, and reports through m_onOver whether he
 * passed. A right answer slides the frame out and brings the next question, while a wrong one ends
 * the quiz as failed. ShowPoem ends it as passed once the number runs past the last title or no
 * question can be drawn. Paying uses the same path by jumping straight past the end.
 */
#include "court/family/PoemQuiz.h"

#include "core/MyTween.h"
#include "court/rules/Player.h"
#include "engine/view/Text.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/FocusRing.h"
#include "ui/toolkit/MessageBox.h"

COMPONENT(PoemQuiz)

namespace {

constexpr const char* QuestionTitles[] = {"第一题", "第二题", "第三题"};
constexpr int Questions = std::size(QuestionTitles);
constexpr Vec3 Below{0, -420};

} // namespace

void PoemQuiz::Created() {
    // The resting place is read before any slide moves the frame, since both slides are measured
    // from it.
    m_home = m_pomeFrame->Position();
    for (int answer = 0; answer < std::ssize(m_buttonAnswer); ++answer)
        BindClick(m_buttonAnswer[answer], [this, answer] {
            // Has to come before Select, after which every click would look like a second one on
            // the same answer.
            if (m_answerSelect == answer) FocusRing::Instance().GoOn();
            Select(answer);
        });
    BindClick(m_buttonAnswerOK, &PoemQuiz::OnButtonAnswerOK);
    BindClick(m_buttonAnswerBuy, &PoemQuiz::OnPassPoemOK);
}

void PoemQuiz::Begin(std::string examiner, Handler<bool> onOver) {
    m_examiner = std::move(examiner);
    m_onOver = std::move(onOver);
    Owner().SetActive(true);
    ShowPoem(0);
}

void PoemQuiz::ShowPoem(int number) {
    const auto question = number < Questions ? Courtship::DrawQuestion() : std::nullopt;
    if (!question) return End(true);
    m_answerIndex = number;
    m_question = *question;
    m_poemTitleText->SetText(QuestionTitles[number]);
    m_poemQuestion->SetText(m_question.firstHalf);
    // A question with more answers than the panel has texts makes at() throw.
    for (size_t answer = 0; answer < m_question.answers.size(); ++answer)
        m_poemAnswer.at(answer)->SetText(m_question.answers[answer]);
    // Clears the choice, or the OK button would accept the number picked for the previous poem.
    Select({});
    // Undoes the deafness that GoOnWith set for the slide.
    Owner().GetOrAdd<Box>().Hears = Hearing::Hears;
    Utility::DoTweenMove(m_pomeFrame, m_home + Below, m_home);
}

void PoemQuiz::Select(std::optional<int> answer) {
    m_answerSelect = answer;
    // An empty choice equals no number, so all marks go out.
    for (int mark = 0; mark < std::ssize(m_poemSelect); ++mark) m_poemSelect[mark]->SetActive(answer == mark);
}

void PoemQuiz::OnButtonAnswerOK() {
    if (!m_answerSelect) return MessageBox::Show("请选择一个答案!");
    if (m_question.IsRight(*m_answerSelect))
        Inform(m_examiner, "恭喜您答对了, 诗歌出处: " + m_question.source, "PoemKnown",
               {this, [this] { GoOnWith(m_answerIndex + 1); }});
    else
        Say(m_examiner, "哼, 连这么简单的题都不会, 我不想跟没文化的人聊天!!!", {this, [this] { End(false); }});
}

void PoemQuiz::OnPassPoemOK() {
    if (!SpendGold(Courtship::SkipGold)) return MessageBox::Show("金币不足!");
    // Questions is 3, one past the last index, so ShowPoem ends with a pass.
    GoOnWith(Questions);
}

void PoemQuiz::GoOnWith(int number) {
    // Clicks during the slide could otherwise answer or pay a second time.
    Owner().GetOrAdd<Box>().Hears = Hearing::Deaf;
    Utility::DoTweenMove(m_pomeFrame, m_home, m_home + Below, {this, [this, number] { ShowPoem(number); }});
}

void PoemQuiz::End(bool hasPassed) {
    Owner().SetActive(false);
    m_onOver(hasPassed);
}
