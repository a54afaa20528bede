#pragma once
#include "engine/view/Widget.h"

// The elements that are on the screen now, laid out, from the lowest to the topmost. For engine/view only.
namespace Stage {

constexpr const char* RootName = "UI Root";

struct Entry {
    Box* box = nullptr;
    Affine toCanvas; // from its upper left corner
    Vec2 size;

    // Handed down from above.
    Rect clip;
    float alpha = 1;
    Hearing hears = Hearing::Hears;
    HandedDown around;
    Order order = Order::Screen;
    long view = 0; // the serial of the box that gave the order
    int index = 0; // in the tree

    bool takesPointer = false, scrolls = false;

    Object& Element() const { return box->Owner(); }
    bool StopsPointer() const { return takesPointer || box->Solid; }
    bool FillsCanvas() const;
    Rect VisiblePart() const { return Overlap(clip, toCanvas.Bounds({0, 0, size.x, size.y})); }
    bool IsUnder(Vec2 point) const;
};

// Valid until the next of these calls, and until an object is destroyed. They allocate only when there are more than
// ever before.
const std::vector<Entry>& LayOut(); // the views in the scene, then those of the screen
const std::vector<Entry>& LayOutScreen(float blend);
const std::vector<Entry>& LayOutView(Object& root, const Spot& onCanvas, float blend);

void Draw(const std::vector<Entry>& entries, Canvas& canvas, float blend);

struct Hit {
    const Entry* stopping = nullptr; // the topmost that takes or stops the pointer
    const Entry* topmost = nullptr;  // that one, or a scrolling window over it
};
Hit HitAt(const std::vector<Entry>& entries, Vec2 point);

template<class T, class F> void ForEachComponent(Ref<Object> object, F call) {
    for (size_t i = 0; object && i < object->Components().size(); ++i) // a call may destroy the object
        if (auto* found = dynamic_cast<T*>(object->Components()[i].get())) call(*found);
}

} // namespace Stage
