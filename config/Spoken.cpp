#include "config/Spoken.h"

#include "config/Language.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/Strings.h"

std::string Utility::SpokenText(const std::string& speaker, int id, const std::vector<std::string>& names) {
    constexpr const char* Hook = "Voices.Say";
    std::string text = GetLanguageText(id);
    if (LuaFunctionHelper::HasFunction(Hook)) {
        const auto line = LuaFunctionHelper::CallFunction(Hook, {speaker, id, text});
        if (line && !line->empty() && line->front()) text = line->front().Text();
    }
    for (size_t i = 0; i < names.size(); ++i)
        text = ReplaceAll(text, "{" + std::to_string(i) + "}", GetLanguageText(names[i]));
    return text;
}
