#pragma once
#include <string>
#include <vector>

// What people say is worded by the scripts' hook Voices.Say.
namespace Utility {

// A numbered text in this person's mouth. The names are filled in as by GetLanguageText.
std::string SpokenText(const std::string& speaker, int id, const std::vector<std::string>& names = {});

// What he says in a situation for which the tables have no text, such as "Executed"; may be empty.
std::string OwnWords(const std::string& speaker, const std::string& situation);

// With a full stop if it ends with a name or a figure.
std::string AsSentence(std::string words);

} // namespace Utility
