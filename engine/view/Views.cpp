/*
 * Answers what is drawn and what lies at a point by passing a fresh Stage layout on. LayOutScreen
 * serves drawing and ScreenCovers; the other point queries use LayOut.
 */
#include "engine/view/Views.h"

#include "engine/view/Stage.h"

Object& Views::Root() {
    Object* root = Scene::Find(Stage::RootName);
    return root ? *root : Object::Create(Stage::RootName);
}

void Views::Draw(Canvas& canvas, float blend) {
    Stage::Draw(Stage::LayOutScreen(blend), canvas, blend);
}

Object* Views::ElementAt(Vec2 point) {
    const Stage::Entry* entry = Stage::HitAt(Stage::LayOut(), point).stopping;
    return entry ? &entry->Element() : nullptr;
}

bool Views::Covers(Vec2 point) {
    return Stage::HitAt(Stage::LayOut(), point).topmost;
}

bool Views::ScreenCovers(Vec2 point) {
    return Stage::HitAt(Stage::LayOutScreen(1), point).topmost;
}
