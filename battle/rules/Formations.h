#pragma once
#include <string_view>
#include <vector>

// Where one soldier stands when the battle begins.
struct Place {
    int d = 0; // from the middle of the field into his own half
    int z = 0;
    bool isCavalry = false;
    bool isFront = false; // of the block that can be ordered forward and back by itself

    bool operator==(const Place&) const = default;
};

// A place for every man. name: "方", "圆", "冲", "锥", "箭", "雁", "玄", "鱼" or "钩"; any other stands as the first.
// isDense: closer ranks, for armies of twice the size.
std::vector<Place> Formation(std::string_view name, int foot, int cavalry, bool isDense);
