#pragma once
#include "engine/Handler.h"
#include "engine/Object.h"

// Marks a view that is on its way out. It fades, swallows the pointer and the back key, and showing its path again
// finishes it at once and opens a fresh one.
class Closing : public Component {
public:
    static constexpr float SlideOutSeconds = 0.3f;

    // `then` runs after the view is gone, so it must not be owned by it. A view that is closing goes on as it began.
    static void Begin(Ref<Object> view, float seconds, Callback then);
    // Ends a view's class at once and leaves its picture, which fades: nobody can find, read or touch it any more.
    static void LeavePicture(Component& view);
    static bool Covers(Ref<Object> element) { return element && element->GetAbove<Closing>(); }

    void Finish();

private:
    Callback m_then;
};
