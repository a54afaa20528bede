/*
 * Finds where a figure's bones are at a moment, and each slot's colour and change. Apply samples
 * the clip's tracks, gathering what moves a bone in bends and writing what concerns slots straight
 * into the pose. The constructor then chains the bones from parent to child; without a clip it
 * leaves the figure at rest.
 */
#include "engine/figure/Pose.h"

#include <algorithm>

namespace {

struct Bend {
    float angle = 0;
    Vec2 offset, stretch{1, 1};
};
using Bends = std::array<Bend, Figure::MostBones>;

// Keys must be sorted by time, with at least one. Before the first and after the last the value
// stays; an eased share of 0.25 becomes 0.0625 * 2.5, about 0.16.
std::array<float, 4> Sample(const std::vector<Figure::Key>& keys, float time) {
    const auto next = std::ranges::upper_bound(keys, time, {}, &Figure::Key::time);
    if (next == keys.begin()) return next->value;
    const Figure::Key& key = next[-1];
    if (next == keys.end() || key.motion == Figure::Motion::Held) return key.value;
    float share = (time - key.time) / (next->time - key.time);
    if (key.motion == Figure::Motion::Eased) share = share * share * (3 - 2 * share);
    std::array<float, 4> value;
    for (size_t i = 0; i < value.size(); ++i) value[i] = Lerp(key.value[i], next->value[i], share);
    return value;
}

void Apply(const Figure& figure, Moment moment, Bends& bends, Pose& pose) {
    for (const Figure::Track& track : moment.clip->tracks) {
        const auto [a, b, c, d] = Sample(track.keys, moment.time);
        const int target = track.target;
        if (track.kind == Figure::Kind::Tint || track.kind == Figure::Kind::Show) {
            for (int slot = 0; slot < int(figure.slots.size()); ++slot) {
                if (target != Figure::None && slot != target) continue;
                // A later Show replaces an earlier one, while tints multiply.
                if (track.kind == Figure::Kind::Show)
                    pose.slots[slot].change = int(a);
                else
                    pose.slots[slot].color = pose.slots[slot].color * Color{a, b, c, d};
            }
        } else {
            if (track.kind == Figure::Kind::Angle) bends[target].angle = a;
            if (track.kind == Figure::Kind::Offset) bends[target].offset = {a, b};
            if (track.kind == Figure::Kind::Stretch) bends[target].stretch = {a, b};
        }
    }
}

} // namespace

Pose::Pose(const Figure& figure, Moment moment) {
    Bends bends;
    for (size_t i = 0; i < figure.slots.size(); ++i) slots[i].color = figure.slots[i].color;
    if (moment.clip) Apply(figure, moment, bends, *this);

    // A stretch moves a bone's children, but neither turns nor scales them.
    std::array<float, Figure::MostBones> turns;
    // Parents must come before their children, whose start and turn are built on theirs.
    for (size_t i = 0; i < figure.bones.size(); ++i) {
        const Figure::Bone& bone = figure.bones[i];
        Vec2 start = bone.place + bends[i].offset;
        turns[i] = bone.angle + bends[i].angle;
        if (bone.parent != Figure::None) {
            // A child starts at its parent's far end; a free one follows it there but keeps its
            // own angle.
            start = bones[bone.parent](start + Vec2{0, figure.bones[bone.parent].length});
            if (!bone.isFree) turns[i] += turns[bone.parent];
        }
        bones[i] = Affine::Move(start) * Affine::Turn(turns[i]) * Affine::Scale(bends[i].stretch);
    }
}
