#pragma once
#include "engine/view/Elements.h"
#include "ui/mods/ModOffers.h"
#include "ui/toolkit/View.h"

class Text;

// The list of MODs, installed and on offer: in SelectMODState a row switches to its MOD, elsewhere it downloads it.
// In SelectTimesState it lists the eras instead.
class SelectTimesCS : public View<SelectTimesCS> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/SelectTimesCS";

    Ref<Text> m_title, m_status;
    Ref<Object> m_buttonReturn, m_buttonsRoot, m_buttonExample, m_scrollBar;
    Ref<Object> m_bgDownloadMod, m_buttonDownloadMod, m_bgDelete, m_buttonDelete;

private:
    struct Row {
        std::string label;
        bool isBuiltIn = false, isInUse = false;
        Callback choose;
    };

    void Created() override;
    void ShowRows(std::vector<Row> rows);
    void Return();

    void ListEras();
    void ChooseEra(int era);

    Job ListMods();
    void ShowMods(const std::vector<PakItemInfo>& items);
    void SwitchTo(const PakItemInfo& item);
    void Download(const PakItemInfo& item);
    void AskToDelete(const std::string& name);
    void Delete(const std::string& name, bool withBackup = true);
};
ELEMENTS(SelectTimesCS, m_title, m_status, m_buttonReturn, m_buttonsRoot, m_buttonExample, m_scrollBar, m_bgDownloadMod,
         m_buttonDownloadMod, m_bgDelete, m_buttonDelete)
