#include "config/Spoken.h"

#include "config/Language.h"
#include "core/script/LuaFunctionHelper.h"

namespace {

// The text stands where the scripts fail or have no line.
std::string Worded(const Values& speech, std::string text) {
    constexpr const char* Hook = "Voices.Say";
    if (!LuaFunctionHelper::HasFunction(Hook)) return text;
    const auto line = LuaFunctionHelper::CallFunction(Hook, speech);
    return line && !line->empty() && line->front() ? line->front().Text() : text;
}

} // namespace

std::string Utility::SpokenText(const std::string& speaker, int id, const std::vector<std::string>& names) {
    const std::string text = GetLanguageText(id);
    return FillIn(Worded({speaker, id, text}, text), names);
}

std::string Utility::OwnWords(const std::string& speaker, const std::string& situation) {
    return Worded({speaker, situation}, "");
}
