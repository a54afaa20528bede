#pragma once
#include <string>

// What a rule answers. The screen that asked shows the text.
struct [[nodiscard]] Outcome {
    bool done = true;
    std::string text;

    static Outcome Refused(std::string why) { return {false, std::move(why)}; }
    explicit operator bool() const { return done; }
};
