/*
 * Looks up the Chinese title of a table and works out from a file's name which table it holds. The
 * titles are a fixed list searched from top to bottom, and letter case is ignored there and in the
 * prefixes. The two functions share no state, so the name that TableInFile gives can be passed on
 * to TableTitle.
 */
#include "config/TableTitles.h"

#include "engine/Strings.h"

#include <algorithm>
#include <cctype>
#include <utility>

namespace {

constexpr std::pair<std::string_view, const char*> Titles[] = {
    {"King", "君主"},
    {"City", "城市"},
    {"General", "武将"},
    {"Path", "道路"},
    {"HistoryEvents", "历史事件"},
    {"System", "剧本时间"},
    {"Dunmar_System", "剧本列表"},
    {"TimesInfo", "剧本"},
    {"Fuben", "副本"},

    {"Item", "物品"},
    {"Magic", "武将技"},
    {"Wise", "军师技"},
    {"MagicExtend", "必杀技"},
    {"Things_Flags", "旗帜"},
    {"TimesYear", "年代分期"},
    {"Force", "兵种"},
    {"Battle", "阵型"},
    {"GeneralShortName", "武将简称"},

    {"AwardConfig", "神怪战利品"},
    {"GeneralFace", "历年头像"},
    {"GeneralHiddenAttributes", "武将隐藏属性"},
    {"GeneralLevelUp", "升级成长"},
    {"GeneralMagicExtend", "武将必杀技"},
    {"GeneralPromotion", "爵位"},
    {"GeneralType", "体型与声音"},
    {"ItemPrice", "物价"},
    {"LovePoem", "对诗"},
    {"ObjectHiddenAttributes", "物品隐藏属性"},
    {"ObjectMagicExtend", "物品必杀技"},
    {"TournamentAward", "比武奖品"},
    {"AssaultCG", "突击画面"},
    {"MagicGroup", "组合技"},
    {"GeneralFaceAnim", "动态头像"},

    {"AideGroup", "副将搭配"},
    {"HorseSpine", "马匹形象"},
    {"WeaponSpine", "武器形象"},
    {"Message", "对话文字"},
    {"CityHide", "隐藏城市"},
    {"God", "神怪势力"},
    {"Money", "初始金币"},
    {"MusicInfo", "乐曲"},
    {"TerrainColor", "地形颜色"},
    {"WiseDescription", "军师技说明"},
    {"GlobalConfig", "游戏常数"},
};

bool TakePrefix(std::string_view& text, std::string_view prefix) {
    // The front part is cut to the length of the text if that is shorter, so a short text simply
    // does not match.
    const bool isThere = SameIgnoringCase(text.substr(0, prefix.size()), prefix);
    if (isThere) text.remove_prefix(prefix.size());
    return isThere;
}

} // namespace

std::string TableTitle(std::string_view table) {
    const auto found =
        std::ranges::find_if(Titles, [&](const auto& row) { return SameIgnoringCase(row.first, table); });
    return found == std::end(Titles) ? "" : found->second;
}

std::string TableInFile(std::string_view file) {
    std::string_view table = file.substr(0, file.rfind('.'));
    if (file.ends_with(".lua")) TakePrefix(table, "Data");
    std::string_view ofEra = table;
    // "Times1_General" leaves "1_General", which starts with a digit, so the part behind "_" is
    // the answer: "General". "TimesInfo" leaves "Info" and falls through with `table` untouched,
    // because the prefix was taken from a copy. There, digits at the end are dropped: "General2"
    // gives "General".
    if (TakePrefix(ofEra, "Times") && !ofEra.empty() && std::isdigit(static_cast<unsigned char>(ofEra.front())))
        return std::string(ofEra.substr(ofEra.find('_') + 1));
    while (!table.empty() && std::isdigit(static_cast<unsigned char>(table.back()))) table.remove_suffix(1);
    return std::string(table);
}
