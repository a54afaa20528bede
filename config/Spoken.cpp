#include "config/Spoken.h"

#include "config/Language.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/Strings.h"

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
    std::string text = GetLanguageText(id);
    text = Worded({speaker, id, text}, text);
    for (size_t i = 0; i < names.size(); ++i)
        text = ReplaceAll(text, "{" + std::to_string(i) + "}", GetLanguageText(names[i]));
    return text;
}

std::string Utility::OwnWords(const std::string& speaker, const std::string& situation) {
    return Worded({speaker, situation}, "");
}
