#pragma once
#include <string>
#include <vector>

enum class LanguageType { CN, EN };

// Chinese unless a script says otherwise.
LanguageType SelectedLanguage();
void SelectLanguage(LanguageType language);

namespace Utility {

// The numbered text in the selected language; empty when there is none.
std::string GetLanguageText(int id);
// The translation of a name or another text of the data; the text itself when there is none.
std::string GetLanguageText(const std::string& chinese);
// The numbered text with these names, translated, in the places of "{0}", "{1}" ...
std::string GetLanguageText(int id, const std::vector<std::string>& names);
// The same for a text that one has.
std::string FillIn(std::string text, const std::vector<std::string>& names);

// -300 reads 前300年. Language text 152 stands before years above zero.
std::string YearText(int year);
// 190.3, but 前300年3月.
std::string DateText(int year, int month);

} // namespace Utility
