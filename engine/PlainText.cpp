/*
 * Turns control characters into U+FFFD after decoding, since continuation bytes of UTF-8 share the
 * values 0x80 to 0x9F.
 */
#include "engine/PlainText.h"

#include "engine/Strings.h"

#include <algorithm>

std::string PlainText(std::string_view text) {
    const auto isObeyed = [](char32_t c) { return (c < ' ' && c != '\n' && c != '\t') || (c >= 0x7F && c < 0xA0); };
    std::u32string characters = ToCharacters(text);
    std::ranges::replace_if(characters, isObeyed, U'\uFFFD');
    return ToUtf8(characters);
}
