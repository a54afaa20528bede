#include "editors/record/CheatMakerPage.h"

#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "config/entity/AnimationComponent.h"
#include "engine/view/Image.h"

void ShowFlag(Ref<Object> image, int number) {
    const auto row = LuaDataManager::ThingsFlags.Get(std::to_string(number));
    const auto frames = row ? AnimationComponent::PicturesOf(row->Directory, row->Wait) : std::vector<PicturePtr>();
    image->SetActive(!frames.empty());
    if (!frames.empty()) Ref(image->Get<Image>())->SetPicture(frames.front());
}

void ShowName(Ref<Text> label, const std::string& name) {
    label->SetText(name.empty() ? "---" : Utility::GetLanguageText(name));
}
