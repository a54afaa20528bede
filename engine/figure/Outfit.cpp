/*
 * Works out which parts a figure wears from its slots, its skins and a comma-separated wear
 * string, and draws them in the pose of a moment. Get hands out a shared outfit for a figure and
 * wear, and the constructor looks up its parts once. Draw, BoundsAt and Bake all go through
 * ForEachPart, which pairs a part with its bone and colour. DrawBaked shows pictures that Bake has
 * put into the wardrobe's atlas, and forgets them when that atlas has been cleared.
 */
#include "engine/figure/Outfit.h"

#include "engine/Log.h"
#include "engine/Strings.h"
#include "engine/draw/Canvas.h"
#include "engine/draw/SoftwarePainter.h"
#include "engine/figure/Wardrobe.h"

#include <algorithm>
#include <fmt/core.h>
#include <utility>

namespace {

constexpr int MostPoses = 24, PosesPerSecond = 30; // of a baked clip
constexpr float RimUnits = 2;
constexpr float ReachUnits = 1024; // no baked part lies further from the feet

// The place of what is there and lies nearest to `wanted`; else -1.
template<class T> int NearestOf(const std::vector<std::optional<T>>& list, int wanted) {
    // Searches outward, and the lower place wins a tie: with 3 and 7 filled and 5 wanted it gives
    // 3.
    for (int away = 0; away < int(list.size()); ++away)
        for (int place : {wanted - away, wanted + away})
            if (place >= 0 && place < int(list.size()) && list[place]) return place;
    return -1;
}

struct Dress {
    std::vector<std::string> skins;
    std::map<std::string, std::string> parts; // by slot
    std::string side, cloth;
    std::optional<Color> rim;
    bool isFine = false;
};

// Of the skins, later ones win.
Dress PutOn(const Figure& figure, std::string_view wear) {
    Dress dress;
    // The figure's own parts come first, so a skin need only name the slots it changes.
    for (const Figure::Slot& slot : figure.slots) dress.parts[slot.name] = slot.part;
    for (std::string& name : SplitTrimmed(wear, ',')) {
        if (name.starts_with('#')) {
            dress.cloth = name;
            continue;
        }
        if (name.starts_with("rim#")) {
            // The '#' stays in: "rim#ff0000" gives "#ff0000".
            dress.rim = Color::Parse(name.substr(3));
            continue;
        }
        if (name == "fine") {
            dress.isFine = true;
            continue;
        }
        const bool isOptional = name.ends_with('?');
        if (isOptional) name.pop_back();
        const auto skin = figure.skins.find(name);
        if (skin == figure.skins.end()) {
            if (!isOptional) Log::Warning(fmt::format("the figure that wears \"{}\" has no skin \"{}\"", wear, name));
            continue;
        }
        for (const auto& [slot, part] : skin->second.parts) dress.parts[slot] = part;
        if (!skin->second.side.empty()) dress.side = skin->second.side;
        dress.skins.push_back(std::move(name));
    }
    return dress;
}

} // namespace

std::shared_ptr<Outfit> Outfit::Get(std::string_view figure, std::string_view wear) {
    const auto wardrobe = Wardrobe::Current();
    // Weak, because an outfit itself owns the wardrobe: a strong pointer here would keep both
    // alive for good. An entry that has expired is filled again.
    auto& known = wardrobe->Outfits[fmt::format("{} {}", figure, wear)];
    auto outfit = known.lock();
    if (!outfit) outfit.reset(new Outfit(wardrobe, wardrobe->FigureNamed(figure), wear));
    known = outfit;
    return outfit;
}

Outfit::Outfit(std::shared_ptr<Wardrobe> wardrobe, const Figure& figure, std::string_view wear)
    : m_wardrobe(std::move(wardrobe)), m_figure(figure) {
    Dress dress = PutOn(figure, wear);
    m_skins = std::move(dress.skins);
    m_rim = dress.rim;
    // A part that is not found becomes a null pointer, which ForEachPart passes over; for the name
    // "-" that happens without a warning.
    const auto need = [&](const std::string& name, const Figure::Slot& slot) {
        FigurePart* part = m_wardrobe->FindPart(name, slot.size, dress.side, dress.cloth, dress.isFine);
        if (!part && name != "-") Log::Warning(fmt::format("figures/atlas has no part \"{}\"", name));
        return part;
    };
    for (const Figure::Slot& slot : figure.slots) m_worn.push_back(need(dress.parts[slot.name], slot));
    for (const auto& [index, name] : figure.changes) {
        const Figure::Slot& slot = figure.slots[index];
        // A leading '=' asks for a variant of what the slot wears: "=_up" on a slot with "arm"
        // looks up "arm_up". If there is none the worn part stays, so m_worn has to be filled
        // first.
        if (!name.starts_with('=')) {
            m_changes.push_back(need(name, slot));
            continue;
        }
        FigurePart* sister = m_wardrobe->FindPart(dress.parts[slot.name] + name.substr(1), slot.size, dress.side,
                                                  dress.cloth, dress.isFine);
        m_changes.push_back(sister ? sister : m_worn[index]);
    }
}

const Figure::Clip* Outfit::FindClip(std::string_view name) const {
    // The skin put on last is asked first. Its kind is what follows the last dot, or the whole
    // name without one, as npos + 1 is 0: for "men.spear" and "attack" the clip must be called
    // "attack.spear".
    for (auto skin = m_skins.rbegin(); skin != m_skins.rend(); ++skin) {
        const std::string_view kind = std::string_view(*skin).substr(skin->rfind('.') + 1);
        for (const Figure::Clip& clip : m_figure.clips)
            if (clip.name.size() == name.size() + 1 + kind.size() && clip.name.starts_with(name) &&
                clip.name[name.size()] == '.' && clip.name.ends_with(kind))
                return &clip;
    }
    const int plain = IndexOf(m_figure.clips, name);
    return plain == Figure::None ? nullptr : &m_figure.clips[plain];
}

// Calls draw(part, its bone, its colour), back to front.
template<class F> void Outfit::ForEachPart(const Pose& pose, F draw) const {
    for (int index : m_figure.backToFront) {
        const Figure::Slot& slot = m_figure.slots[index];
        const auto [color, change] = pose.slots[index];
        // A change from a clip beats isHidden, so a clip can show a slot that is hidden at rest.
        FigurePart* part = change != Figure::None ? m_changes[change] : slot.isHidden ? nullptr : m_worn[index];
        if (part) draw(*part, pose.bones[slot.bone], color);
    }
}

void Outfit::Draw(Canvas& canvas, Moment moment) const {
    const Affine scale = Affine::Scale({m_figure.scale, m_figure.scale});
    const float pixelsPerUnit = canvas.ToPixels().down.Length() * m_figure.scale;
    ForEachPart(Pose(m_figure, moment), [&](FigurePart& part, const Affine& bone, Color color) {
        const Canvas::Scope scope(canvas);
        canvas.Transform(scale * bone);
        const Sheet& sheet = part.sheets.Near(Vec2{part.box.width, part.box.height} * pixelsPerUnit);
        canvas.Draw(sheet, sheet.Box().ToRect(), part.box, color);
    });
}

PixelBox Outfit::Bounds(Moment moment) const {
    return BoundsAt(m_figure.scale, Pose(m_figure, moment));
}

PixelBox Outfit::BoundsAt(float scale, const Pose& pose) const {
    PixelBox box;
    ForEachPart(pose, [&](FigurePart& part, const Affine& bone, Color) {
        box = box.Joined(PixelBox::Inside((Affine::Scale({scale, scale}) * bone).Bounds(part.box)));
    });
    return box;
}

void Outfit::DrawBaked(Canvas& canvas, Moment moment) {
    const Figure::Clip& clip = *moment.clip;
    // A loop's last pose is its first; any other clip needs its last one, in which it stays.
    const int steps = int(std::clamp(std::round(clip.seconds * PosesPerSecond), 1.0f, MostPoses - 1.0f));
    // A loop of 0.5 seconds has 15 steps and 15 poses; another clip of that length has 16. The
    // index is rounded, so at 0.49 seconds it is 15, which the loop wraps to pose 0.
    const int poses = steps + !clip.loops, wanted = int(moment.time / clip.seconds * steps + 0.5f) % poses;

    // This may clear the atlas, so it comes before the check of the generation: older entries
    // refer to pictures that are gone.
    m_wardrobe->TendPoses();
    if (std::exchange(m_bakedGeneration, m_wardrobe->PosesGeneration) != m_wardrobe->PosesGeneration) m_baked.clear();
    auto& baked = m_baked[&clip];
    baked.resize(poses);
    int shown = NearestOf(baked, wanted);
    // Without any pose of this clip, one is baked at once, whatever the budget. Otherwise a turn
    // is taken only when the wanted pose is lacking, and until there is one its nearest neighbour
    // stands in.
    if (shown != wanted && (shown < 0 || m_wardrobe->TakeTurnToBake()))
        baked[shown = wanted] = Bake({&clip, clip.seconds * wanted / steps});

    const Atlas::Entry& entry = *baked[shown];
    // Baked at 0.72 for a figure of scale 0.36, a pose is drawn at half its size.
    const float unitsPerPixel = m_figure.scale / m_wardrobe->PoseSize;
    if (entry.sheet)
        canvas.Draw(*entry.sheet, entry.source, Affine::Scale({unitsPerPixel, unitsPerPixel}).Bounds(entry.box), {});
}

Atlas::Entry Outfit::Bake(Moment moment) const {
    const Pose pose(m_figure, moment);
    const Affine shrink = Affine::Scale({m_wardrobe->PoseSize, m_wardrobe->PoseSize});
    // At a PoseSize of 0.5 the limit is 512 pixels to each side of the feet, so a part flung far
    // away cannot ask for a huge sheet.
    PixelBox box =
        BoundsAt(m_wardrobe->PoseSize, pose)
            .Within(PixelBox::Inside(shrink.Bounds({-ReachUnits, -ReachUnits, 2 * ReachUnits, 2 * ReachUnits})));
    if (box.IsEmpty()) return {};
    const int rim = m_rim ? int(std::lround(RimUnits * m_wardrobe->PoseSize)) : 0;
    // Widened before the sheet is made, so that the rim has room around the parts.
    box = {box.left - rim, box.top - rim, box.right + rim, box.bottom + rim};

    Sheet baked(box.Width(), box.Height());
    SoftwarePainter painter(baked);
    const Affine onto = Affine::Move({-float(box.left), -float(box.top)}) * shrink;
    ForEachPart(pose, [&](FigurePart& part, const Affine& bone, Color color) {
        const Sheet& sheet = part.sheets.Original(0);
        const Rect source = sheet.Box().ToRect();
        // Read from the right: from the sheet's pixels to the part's box, by the bone into the
        // figure, then shrunk and moved so that the corner of `box` lands at 0, 0.
        painter.Draw(sheet, source, onto * bone * Affine::Between(source, part.box), baked.Box(),
                     Painter::ToTint(color));
    });
    if (m_rim) baked = baked.Rimmed(*m_rim, rim);
    return m_wardrobe->Poses.Add(baked, {float(box.left), float(box.top)});
}
