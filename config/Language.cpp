/*
 * Looks up texts by number or by Chinese wording and builds years and dates from them. The one
 * selection is asked at each call, so a text built earlier keeps its old language. Before the
 * tables are loaded, numbered texts are empty and names stay as given.
 */
#include "config/Language.h"

#include "config/LuaDataManager.h"
#include "core/Singleton.h"
#include "engine/Strings.h"

namespace {

constexpr int YearPrefixText = 152;

struct Selection : Singleton<Selection> {
    LanguageType language = LanguageType::CN;
};

bool IsChinese() {
    return SelectedLanguage() == LanguageType::CN;
}

} // namespace

LanguageType SelectedLanguage() {
    return Selection::Instance().language;
}

void SelectLanguage(LanguageType language) {
    Selection::Instance().language = language;
}

std::string Utility::GetLanguageText(int id) {
    const auto row = LuaDataManager::LanguageUIText.Get(id);
    if (!row) return "";
    return IsChinese() ? row->CN : row->EN;
}

std::string Utility::GetLanguageText(const std::string& chinese) {
    const auto row = IsChinese() ? nullptr : LuaDataManager::LanguageCN2EN.Get(chinese);
    return row ? row->EN : chinese;
}

std::string Utility::GetLanguageText(int id, const std::vector<std::string>& names) {
    return FillIn(GetLanguageText(id), names);
}

std::string Utility::FillIn(std::string text, const std::vector<std::string>& names) {
    // Names go in one after another, so a translated name that contains "{1}" is itself filled in
    // by the next round.
    for (size_t i = 0; i < names.size(); ++i)
        text = ReplaceAll(text, "{" + std::to_string(i) + "}", GetLanguageText(names[i]));
    return text;
}

std::string Utility::DateText(int year, int month) {
    if (year < 0 && IsChinese()) return YearText(year) + std::to_string(month) + "月";
    // English gives "300 BC.3" for year -300 and month 3.
    return (year < 0 ? YearText(year) : std::to_string(year)) + "." + std::to_string(month);
}

std::string Utility::YearText(int year) {
    const std::string number = std::to_string(std::abs(static_cast<long>(year)));
    if (year < 0) return IsChinese() ? "前" + number + "年" : number + " BC";
    // Year 0 has no prefix: 0年 in Chinese, 0 in English.
    return (year > 0 ? GetLanguageText(YearPrefixText) : "") + number + (IsChinese() ? "年" : "");
}
