#include "editors/record/CheatMakerPage.h"

#include "config/Labels.h"
#include "config/LuaDataManager.h"

std::string FlagPicture(int number) {
    const auto row = LuaDataManager::ThingsFlags.Get(std::to_string(number));
    const std::vector<std::string> frames = Split(row ? row->Wait : "", ',');
    return frames.size() < 2 ? "" : row->Directory + std::string(Trim(frames[1]));
}

void ShowPicture(Ref<Object> image, const std::string& path) {
    image->SetActive(false);
    Utility::SetImage(image, path);
}

void ShowName(Ref<Text> label, const std::string& name) {
    label->SetText(name.empty() ? "---" : Utility::GetLanguageText(name));
}
