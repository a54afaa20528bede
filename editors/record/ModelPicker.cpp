/*
 * Leafs through figure types and reports each one as soon as it is shown, which is why OK has
 * nothing to do but close.
 */
#include "editors/record/ModelPicker.h"

#include "battle/men/Looks.h"
#include "config/LuaDataManager.h"
#include "court/Display.h"
#include "world/GeneralInfo.h"

COMPONENT(ModelPicker)

void ModelPicker::Show(std::vector<int> types, std::optional<int> type, Handler<int> onShown) {
    const Ref<ModelPicker> picker = types.empty() ? nullptr : View::Show();
    if (!picker) return;
    // A type that isn't in the list gives the list's size, which TurnTo wraps to 0. It is worked
    // out before the list is moved away.
    const int index = std::ranges::find(types, type) - types.begin();
    picker->m_listModelType = std::move(types);
    picker->m_onShown = std::move(onShown);
    picker->TurnTo(index);
}

void ModelPicker::ShowModel(Ref<Skeleton> figure, int type) {
    // A general with nothing set but his type is enough to find the dress.
    GeneralInfo sitter;
    sitter.Type = type;
    const Dress dress = LookOfGeneral(sitter, Side::Right, LiveryOf(sitter)).dress;
    figure->Show(dress.figure, dress.wear, dress.idle);
}

void ModelPicker::Created() {
    BindClose(m_buttonModelOK, [] { DestroyView(); });
    BindClick(m_buttonModelPrev, [this] { TurnTo(m_index - 1); });
    BindClick(m_buttonModelNext, [this] { TurnTo(m_index + 1); });
}

// Round and round.
void ModelPicker::TurnTo(int index) {
    const int count = m_listModelType.size();
    if (count == 0) return;
    // Adding count keeps a step back from the first in range: of 5 types, -1 becomes 4 and 5
    // becomes 0.
    m_index = (index + count) % count;
    const int type = m_listModelType.at(m_index);
    ShowModel(m_modelImage, type);
    m_modelSex->SetText(LuaDataManager::GeneralType.At(type).Woman == 1 ? "女" : "男");
    m_textPage->SetText(Fraction(m_index + 1, count));
    m_onShown(type);
}
