/*
 * Measures the game's real descriptions against the real panels that show them. The fixture loads
 * the tables, the test sorts the texts into three lists, then builds each panel and lays every
 * text of its list into the label. A text fails if it needs more height than the label's box has,
 * and the mismatch prints the texts themselves.
 */
#include "config/LuaDataManager.h"
#include "court/rules/ItemTexts.h"
#include "court/rules/Loadout.h"
#include "engine/view/Text.h"
#include "tests/rules/config/Content.h"
#include "tests/rules/engine/view/ViewFixture.h"

namespace {

class ArtNotes : public ViewFixture {
protected:
    ArtNotes() { LoadRealTables(); }
};

template<class Table> void Describe(Loadout::Kind kind, const Table& table, Names& texts) {
    for (const auto& [key, row] : table) texts.push_back(Loadout::LookUp(kind, key).description);
}

// Those that are higher than the element's box.
Names TooLong(Text& label, const Names& texts) {
    Names found;
    for (const std::string& text : texts) {
        label.SetText(text);
        if (label.PreferredHeight() > label.Area().Height()) found.push_back(text);
    }
    return found;
}

} // namespace

TEST_F(ArtNotes, StandWithinTheirFrames) {
    Names arts, plans, items;
    Describe(Loadout::Kind::Force, LuaDataManager::Force, arts);
    Describe(Loadout::Kind::Battle, LuaDataManager::Battle, arts);
    Describe(Loadout::Kind::Magic, LuaDataManager::Magic, arts);
    Describe(Loadout::Kind::Buff, LuaDataManager::Wise, plans);
    // The first panel is measured with both groups, the second with the plans alone, so this copy
    // must follow the filling of both lists.
    arts.insert(arts.end(), plans.begin(), plans.end());
    for (const auto& [name, item] : LuaDataManager::Item) items.push_back(EffectsOf(*item) + "\n赠与他国：友好度+10起");

    const struct {
        const char *view, *element;
        const Names& texts;
    } frames[] = {
        {"Prefabs/UI_New/SkillPanel", "SkillPanel/m_info", arts},
        {"Prefabs/UI_New/BattleFightPanel", "BattleFightPanel/BGDescription/Description", plans},
        {"Prefabs/UI/ItemInfoView", "ItemInfoView/m_property", items},
    };
    for (const auto& [view, element, texts] : frames) {
        // Without this floor an empty or barely loaded table would pass with nothing measured.
        ASSERT_GT(texts.size(), 50) << element;
        Template::Build(view, Views::Root());
        EXPECT_THAT(TooLong(*Text::Of(*Ref(Views::Find(element))), texts), testing::IsEmpty()) << element;
    }
}
