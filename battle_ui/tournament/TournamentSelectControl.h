#pragma once
#include "ui/toolkit/View.h"
#include "world/Pointers.h"

// The player names his five for the tournament: commander, strategist and three more.
class TournamentSelectControl : public View<TournamentSelectControl> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/TournamentSelect";

    // Asks whether he takes part.
    static void Offer();

    Ref<Object> m_buttonOK, m_buttonCancel;
    Ref<Object> m_buttonBest; // a MOD's own view may lack it
    std::vector<Ref<Object>> m_buttonSelectGeneral, m_textGeneralName, m_imageFace, m_textFigures;

private:
    void Created() override;
    void OnButtonSelectGeneral(size_t slot);
    void OnButtonBest();
    void Choose(size_t slot, const std::string& general);
    void Fill(size_t slot, const std::string& general);
    void OnButtonOK();

    Names m_chosen; // by slot; empty for one that is not filled
};
ELEMENTS(TournamentSelectControl, m_buttonOK, m_buttonCancel, m_buttonSelectGeneral, m_textGeneralName, m_imageFace)
MAYBE(TournamentSelectControl, m_buttonBest, m_textFigures)
