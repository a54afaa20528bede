#pragma once
#include "engine/draw/SceneDrawing.h"
#include "engine/draw/TextLayout.h"

#include <array>

// What a blow has taken from a general, rising from him for a moment. When there are too many, the oldest gives way.
class RisingNumbers : public SceneDrawable {
public:
    RisingNumbers();

    // Below 0 he has won it back.
    void Add(Vec3 place, int loss);
    // Above the number: one blow has taken all.
    void AddKill(Vec3 place);
    void DrawThrough(const Projection& camera, const Placement& field, Canvas& canvas, float blend) override;

private:
    struct Number {
        Vec3 place;
        int loss = 0;
        double startTime = -1; // on the real clock
        bool isKill = false;   // then its word is shown
    };

    std::array<TextLayout, 13> m_signs; // each is set once, so that a blow allocates nothing
    std::array<Number, 12> m_numbers;
    size_t m_added = 0;
};
