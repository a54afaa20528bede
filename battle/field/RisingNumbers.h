#pragma once
#include "battle/rules/Side.h"
#include "engine/draw/SceneDrawing.h"
#include "engine/draw/TextLayout.h"

#include <array>

// What a blow has taken from a general, or a magic from an army, rising from there for a moment. When there are too
// many, the oldest gives way.
class RisingNumbers : public SceneDrawable {
public:
    RisingNumbers();

    // Below 0 he has won it back.
    void Add(Vec3 place, int loss);
    // Above the number: one blow has taken all.
    void AddKill(Vec3 place);
    void AddToll(Vec3 place, Side victims, int men);
    void DrawThrough(const Projection& camera, const Placement& field, Canvas& canvas, float blend) override;

private:
    enum Word : char { None, Kill = '!', Theirs = '<', Ours = '>' }; // each is one of the signs
    struct Number {
        Vec3 place;
        int loss = 0;
        double startTime = -1; // on the real clock
        Word word = None;      // before the number
    };
    void Add(Number number, float togetherUnits, float togetherSeconds);

    std::array<TextLayout, 15> m_signs; // each is set once, so that a blow allocates nothing
    std::array<Number, 12> m_numbers;
    size_t m_added = 0;
};
