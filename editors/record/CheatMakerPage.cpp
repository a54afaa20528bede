/*
 * Helpers that the editor's pages share for finding a tapped row's name and for showing flags and
 * names.
 */
#include "editors/record/CheatMakerPage.h"

#include "config/Language.h"
#include "engine/view/Image.h"
#include "ui/toolkit/Portraits.h"

std::string NameOfRow(const OrderedMap<Ref<Object>, std::string>& names, Ref<Object> list, int row) {
    // Rows count from 0, but their objects are named from 1: row 0 is "Row1".
    return names.ValueOr(list->Child("Row" + std::to_string(row + 1)));
}

void ShowFlag(Ref<Object> image, int number) {
    const PicturePtr flag = Utility::GetFlagPicture(number);
    image->SetActive(flag != nullptr);
    Ref(image->Get<Image>())->SetPicture(flag);
}

void ShowName(Ref<Text> label, const std::string& name) {
    label->SetText(name.empty() ? "---" : Utility::GetLanguageText(name));
}
