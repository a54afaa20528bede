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
    static bool Covers(Ref<Object> element) { return element && element->GetAbove<Closing>(); }

    void Finish();

private:
    Callback m_then;
};
