#pragma once
#include "court/rules/Courtship.h"
#include "ui/toolkit/View.h"

class Text;

// The first test of a suitor: three poems to complete. It is hidden until it begins.
class PoemQuiz : public ViewPart<PoemQuiz> {
public:
    // `onOver` hears whether he passed.
    void Begin(std::string examiner, Handler<bool> onOver);

    Ref<Object> m_pomeFrame, m_buttonAnswerOK, m_buttonAnswerBuy;
    Ref<Text> m_poemTitleText, m_poemQuestion;
    std::vector<Ref<Object>> m_buttonAnswer, m_poemSelect;
    std::vector<Ref<Text>> m_poemAnswer;

private:
    void Created() override;
    void ShowPoem(int number);
    void Select(std::optional<int> answer);
    void OnButtonAnswerOK();
    void OnPassPoemOK();
    // Slides out, deaf meanwhile, and goes on with that question.
    void GoOnWith(int number);
    void End(bool hasPassed);

    std::string m_examiner;
    Handler<bool> m_onOver;
    Courtship::Question m_question;
    int m_answerIndex = 0;
    std::optional<int> m_answerSelect;
    Vec3 m_home;
};
ELEMENTS(PoemQuiz, m_pomeFrame, m_buttonAnswerOK, m_buttonAnswerBuy, m_poemTitleText, m_poemQuestion, m_buttonAnswer,
         m_poemSelect, m_poemAnswer)
