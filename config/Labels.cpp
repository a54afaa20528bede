/*
 * Sets texts, pictures and tints on the elements of views and keeps nothing between calls. Only
 * SetImage creates a widget or makes the object active. The language functions take the label
 * itself and fetch their words from the language tables.
 */
#include "config/Labels.h"

#include "config/Pictures.h"
#include "engine/Strings.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"

namespace {

Text* TextOf(Ref<Object> object) {
    return object ? Text::Of(*object) : nullptr;
}

} // namespace

void Utility::SetText(Ref<Object> object, const std::string& text) {
    if (Text* label = TextOf(object)) label->SetText(text);
}

std::string Utility::GetText(Ref<Object> object) {
    const Text* label = TextOf(object);
    return label ? label->GetText() : "";
}

void Utility::SetTextColor(Ref<Object> object, Color color) {
    if (Text* label = TextOf(object)) label->Tint = color;
}

void Utility::SetImage(Ref<Object> object, const std::string& path) {
    if (!object || path.empty()) return;
    // A path without a picture gives null here, and the object is made active all the same.
    object->GetOrAdd<Image>().SetPicture(GetSprite(path));
    object->SetActive(true);
}

void Utility::SetImageColor(Ref<Object> object, Color color) {
    if (Image* image = object ? object->Get<Image>() : nullptr) image->Tint = color;
}

void Utility::SetLanguageText(Ref<Text> label, const std::string& chinese) {
    if (label) label->SetText(GetLanguageText(chinese));
}

void Utility::GetLanguageText(int id, Ref<Text> label, const std::string& format) {
    if (id == 0 || !label) return;
    // With the text "Gold" the format "{0}: 5" gives "Gold: 5".
    label->SetText(format.empty() ? GetLanguageText(id) : ReplaceAll(format, "{0}", GetLanguageText(id)));
}
