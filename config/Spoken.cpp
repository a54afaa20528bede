/*
 * Lets a script hook reword what people say and falls back on a given text when the hook gives no
 * line.
 */
#include "config/Spoken.h"

#include "config/Language.h"
#include "core/script/LuaFunctionHelper.h"

#include <algorithm>
#include <string_view>

namespace {

// The text stands where the scripts fail or have no line.
std::string Worded(const Values& speech, std::string text) {
    const Value line = LuaFunctionHelper::AskHook("Voices.Say", speech);
    return line ? line.Text() : text;
}

} // namespace

std::string Utility::SpokenText(const std::string& speaker, int id, const std::vector<std::string>& names) {
    const std::string text = GetLanguageText(id);
    // The hook gets the text before the names are filled in, so blanks in its own wording are
    // filled as well.
    return FillIn(Worded({speaker, id, text}, text), names);
}

std::string Utility::OwnWords(const std::string& speaker, const std::string& situation) {
    return Worded({speaker, situation}, "");
}

std::string Utility::AsSentence(std::string words) {
    constexpr std::string_view Ends[] = {"。", "！", "？", "…", ".", "!", "?"};
    // Empty words count as whole, or silence would become a lone full stop.
    const bool isWhole = words.empty() || std::ranges::any_of(Ends, [&](auto end) { return words.ends_with(end); });
    return isWhole ? words : words + "。";
}
