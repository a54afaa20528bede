#pragma once
#include <string>

enum class LanguageType { CN, EN };

// Chinese unless a script says otherwise.
LanguageType SelectedLanguage();
void SelectLanguage(LanguageType language);

namespace Utility {

// The numbered text in the selected language; empty when there is none.
std::string GetLanguageText(int id);
// The translation of a name or another text of the data; the text itself when there is none.
std::string GetLanguageText(const std::string& chinese);

// -300 reads 前300年. Language text 152 stands before years above zero.
std::string YearText(int year);

} // namespace Utility
