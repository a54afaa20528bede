#pragma once
#include "engine/Handler.h"
#include "engine/view/Widget.h"

// Lets an element be dragged, also while the pointer on the scene is switched off. A drag gives no click.
class UIDragEvent : public PointerListener {
public:
    // The object's own, added when it has none.
    static UIDragEvent& Get(Ref<Object> go) { return go->GetOrAdd<UIDragEvent>(); }

    Handler<Ref<Object>> onBeginDrag, onDragEnd;
    Handler<Ref<Object>, Vec3> onDrag; // the pointer's way in the scene since the last call, or since the press

private:
    void Created() override { Owner().GetOrAdd<Box>().Clickable = true; }
    bool TakesDrags() const override { return true; }
    void DragBegan(const PointerEvent& event) override;
    void Dragged(const PointerEvent& event) override;
    void DragEnded(const PointerEvent&) override { onDragEnd(Owner()); }

    Vec3 m_mousePoint; // in the scene, at the last call
};
