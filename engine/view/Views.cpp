#include "engine/view/Views.h"

#include "engine/draw/Canvas.h"
#include "engine/view/Stage.h"

namespace {

// In canvas units: outlines, plates, knobs and overlong texts reach beyond their box.
constexpr float Overhang = 200;

void DrawEntry(Canvas& canvas, const Stage::Entry& entry, Widget& widget, float blend) {
    Canvas::Scope scope(canvas);
    canvas.Clip(entry.clip);
    canvas.Transform(entry.toCanvas);
    if (!canvas.Shows({-Overhang, -Overhang, entry.size.x + 2 * Overhang, entry.size.y + 2 * Overhang})) return;
    canvas.Tint(Palette::White.WithAlpha(entry.alpha));
    widget.Draw(canvas, entry.size, entry.around.state, blend);
}

} // namespace

Object& Views::Root() {
    Object* root = Scene::Find(Stage::RootName);
    return root ? *root : Object::Create(Stage::RootName);
}

void Views::Draw(Canvas& canvas, float blend) {
    for (const Stage::Entry& entry : Stage::LayOut(blend))
        Stage::ForEachComponent<Widget>(entry.Element(), [&](Widget& widget) {
            if (widget.Shown && entry.alpha > 0) DrawEntry(canvas, entry, widget, blend);
        });
}

Object* Views::ElementAt(Vec2 point) {
    const Stage::Entry* entry = Stage::HitAt(Stage::LayOut(), point).stopping;
    return entry ? &entry->Element() : nullptr;
}

bool Views::Covers(Vec2 point) {
    return Stage::HitAt(Stage::LayOut(), point).topmost;
}
