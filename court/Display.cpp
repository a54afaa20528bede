#include "court/Display.h"

#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "config/Pictures.h"
#include "court/rules/Player.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/Lists.h"

void ShowIcon(Ref<Object> image, const std::string& path) {
    const PicturePtr picture = path.empty() ? nullptr : Utility::GetSprite(path);
    image->GetOrAdd<Image>().SetPicture(picture ? picture : Picture::Find("icon/uncertainty"));
    image->SetActive(true);
}

void ShowItemIcon(Ref<Object> image, const std::string& item) {
    if (item.empty()) return image->SetActive(false);
    const auto row = LuaDataManager::Item.Get(item);
    ShowIcon(image, row ? row->Sprite : "");
}

void ShowScrolledText(Ref<Text> label, const std::string& text) {
    label->SetText(text);
    Object& content = *label->Owner().Parent();
    content.GetOrAdd<Box>().SetHeight(label->PreferredHeight());
    Utility::ScrollToTop(content);
}

std::string Fraction(int part, int whole) {
    return std::to_string(part) + "/" + std::to_string(whole);
}

std::string NameOrDashes(const std::string& name) {
    return name.empty() ? "--" : Utility::GetLanguageText(name);
}

void KingSays(std::string line) {
    Say(PlayerKing(), std::move(line));
}
