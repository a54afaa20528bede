#pragma once
#include "engine/draw/Affine.h"
#include "engine/draw/Color.h"

#include <array>
#include <map>

// Bones, the slots on them, skins and clips, as a figure's file gives them: docs/figures.md.
struct Figure {
    static constexpr int MostBones = 64, MostSlots = 64, None = -1;

    struct Bone {
        std::string name;
        int parent;
        Vec2 place;
        float angle, length;
        bool isFree;
    };
    struct Slot {
        std::string name, part;
        int bone;
        float size; // of the file that it was included from
        Color color;
        bool isHidden;
    };
    struct Skin {
        std::map<std::string, std::string> parts; // by slot
        std::string side;
    };

    enum class Kind { Angle, Offset, Stretch, Tint, Show };
    enum class Motion { Linear, Eased, Held };
    struct Key {
        float time;
        std::array<float, 4> value; // for Show, the number of the Change
        Motion motion;
    };
    struct Track {
        Kind kind;
        int target; // a bone, or a slot; None for all slots
        std::vector<Key> keys;
    };
    struct Mark {
        std::string name;
        float time;
        bool isInherited;
    };
    struct Clip {
        std::string name;
        float seconds = 0;
        bool loops = false;
        std::vector<Track> tracks;
        std::vector<Mark> marks;
    };
    // What a Show key puts into its slot.
    struct Change {
        int slot;
        std::string part;
    };

    float scale = 0.5f;
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<int> backToFront; // slots
    std::map<std::string, Skin, std::less<>> skins;
    std::vector<Clip> clips;
    std::vector<Change> changes;

    // From the text "figures/" + name. Throws, naming file and line.
    static Figure Read(std::string_view name);
};

// The place in the list of what has this name; else Figure::None.
template<class Named> int IndexOf(const std::vector<Named>& list, std::string_view name) {
    for (size_t i = 0; i < list.size(); ++i)
        if (list[i].name == name) return int(i);
    return Figure::None;
}
