/*
 * Formats the court's figures and texts and puts them into widgets. The Show functions write
 * straight to the image, label or bar they are given, while the text functions return a string for
 * the caller to place.
 */
#include "court/Display.h"

#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "config/Pictures.h"
#include "court/rules/ItemTexts.h"
#include "court/rules/Player.h"
#include "engine/view/Image.h"
#include "engine/view/Slider.h"
#include "engine/view/Text.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/Lists.h"
#include "world/DataManager.h"
#include "world/KingInfo.h"

#include <fmt/format.h>

void ShowIcon(Ref<Object> image, const std::string& path) {
    const PicturePtr picture = path.empty() ? nullptr : Utility::GetSprite(path);
    Image& widget = image->GetOrAdd<Image>();
    // An empty path and a path that finds no picture both end in this icon.
    widget.SetPicture(picture ? picture : Picture::Find("icon/uncertainty"));
    widget.Tint = Palette::White;
    image->SetActive(true);
}

void ShowItemIcon(Ref<Object> image, const std::string& item) {
    if (item.empty()) return image->SetActive(false);
    const auto row = LuaDataManager::Item.Get(item);
    ShowIcon(image, row ? row->Sprite : "");
}

void ShowScrolledText(Ref<Text> label, const std::string& text) {
    label->SetText(text);
    Object& content = *Ref(label->Owner().Parent());
    // The height is measured from the label, so its text must be set first; scrolling to the top
    // follows the resize.
    content.GetOrAdd<Box>().SetHeight(label->PreferredHeight());
    Utility::ScrollToTop(content);
}

std::string Fraction(int part, int whole) {
    return std::to_string(part) + "/" + std::to_string(whole);
}

std::string ReservistsOf(const CityInfo& city) {
    // The whole never falls below the part: 120 reservists with a maximum of 100 read "120/120".
    return Fraction(city.Reservist, std::max(city.Reservist, city.ReservistMax));
}

void ShowNumber(Ref<Text> label, int number) {
    label->SetText(std::to_string(number));
}

void ShowGauge(Ref<Slider> bar, Ref<Text> label, int points, int most) {
    // A maximum of 0 would divide by zero. The cast keeps the fraction: 30 of 120 is 0.25.
    bar->SetValue(most > 0 ? float(points) / most : 0);
    label->SetText(Fraction(points, most));
}

std::string NameOrDashes(const std::string& name) {
    return name.empty() ? "--" : Utility::GetLanguageText(name);
}

std::string RulerOrDashes(const GeneralInfo& general) {
    // A prisoner whose king is the bandits' is shown without a ruler.
    const bool isLeft = !general.Prisoner().empty() && general.King() == KingInfo::Bandits();
    return NameOrDashes(isLeft ? "" : general.King());
}

std::string FiguresOf(const std::string& name) {
    const GeneralInfo& general = General(name);
    const std::string title = general.Title.empty() ? "" : general.Title + "　";
    return fmt::format("{}武力{}　智力{}", title, general.Strength, general.Intellect);
}

std::string InTwoLines(const std::string& text) {
    const size_t first = text.find('\n');
    // Only the first break stays; later ones become wide spaces, so three lines end up as two.
    return first == text.npos ? text : text.substr(0, first + 1) + ReplaceAll(text.substr(first + 1), "\n", "　");
}

std::string DescribeWare(const DataItem& item) {
    return fmt::format("{}\n<color=#2A5A4C>{}</color>", item.Description, InTwoLines(EffectsOf(item)));
}

void KingSays(std::string notice, const std::string& situation) {
    Inform(PlayerKing(), std::move(notice), situation);
}
