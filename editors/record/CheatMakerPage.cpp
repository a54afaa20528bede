#include "editors/record/CheatMakerPage.h"

#include "config/Language.h"
#include "engine/view/Image.h"
#include "ui/toolkit/Portraits.h"

void ShowFlag(Ref<Object> image, int number) {
    const PicturePtr flag = Utility::GetFlagPicture(number);
    image->SetActive(flag != nullptr);
    Ref(image->Get<Image>())->SetPicture(flag);
}

void ShowName(Ref<Text> label, const std::string& name) {
    label->SetText(name.empty() ? "---" : Utility::GetLanguageText(name));
}
