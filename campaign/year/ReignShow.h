#pragma once
#include "engine/Job.h"
#include "ui/map/SmallMap.h"

// On the ending: the player's ruler, his flags, and what he leaves behind, in numbers and in his historian's words.
class ReignShow : public Component {
public:
    std::vector<Ref<Object>> m_won, m_lost; // those of one are shown
    std::vector<Ref<Image>> m_flags;
    Ref<Object> m_face;
    Ref<Text> m_textName, m_textYears;
    Ref<Text> m_textCities, m_textGenerals, m_textMen, m_textPeople, m_textRoll; // when he has won
    Ref<Box> m_rollPage;                                                         // as long as the roll
    Ref<Image> m_head;                                                           // his own, in the painted hall
    std::vector<Ref<Image>> m_ministersHeads, m_generalsHeads;
    std::vector<Ref<Text>> m_ministersNames, m_generalsNames; // on the banner behind each
    Ref<SmallMap> m_mapRoot;                                  // on which his land grows
    Ref<Text> m_textYear;
    Ref<Text> m_textTaken, m_textEnded, m_textBook; // when he has lost

private:
    void Created() override;
    void ShowVictor();
    void ShowCourt(const KingInfo& force);
    Job GrowLand();
    void ShowFallen();
};
ELEMENTS(ReignShow, m_won, m_lost, m_flags, m_face, m_textName, m_textYears, m_textCities, m_textGenerals, m_textMen,
         m_textPeople, m_textRoll, m_textTaken, m_textEnded, m_textBook)
MAYBE(ReignShow, m_rollPage, m_head, m_ministersHeads, m_generalsHeads, m_ministersNames, m_generalsNames, m_mapRoot,
      m_textYear)
