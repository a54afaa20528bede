/*
 * Draws a widget's picture, on a plate if there is one, and treats icons apart: they sink while
 * pressed and fade while disabled. Draw works out these effects, CurrentLook supplies the
 * pictures, and DrawLook paints the plate first and then the picture or plain fill. A subclass can
 * change what is shown by overriding CurrentLook alone.
 */
#include "engine/view/Image.h"

#include <algorithm>

namespace {

constexpr float DisabledIconAlpha = 0.45f;

bool IsIcon(const PicturePtr& picture) {
    return picture && picture->Name().starts_with("icon/");
}

} // namespace

void Image::SetPicture(PicturePtr picture) {
    m_picture = std::move(picture);
    IsPlain = false;
    // NaturalSize follows the picture, so a new one can change the layout.
    Area().Relayout();
}

void Image::SetPictureNamed(std::string_view name) {
    SetPicture(Picture::Get(name));
}

void Image::SetNativeSize() {
    if (m_picture) Area().SetSize(m_picture->Size() * (1 / Area().Unit()));
}

PicturePtr Image::FindWithEnding(std::string_view name, std::initializer_list<std::string_view> endings) {
    for (std::string_view ending : endings)
        if (PicturePtr found = Picture::Find(std::string(name).append(ending))) return found;
    return Picture::Get(name);
}

std::optional<Vec2> Image::NaturalSize(std::optional<float>) const {
    return m_picture ? std::optional(m_picture->Size()) : std::nullopt;
}

void Image::Draw(Canvas& canvas, Vec2 size, ControlState around, float) {
    if (around == ControlState::Pressed && IsIcon(m_picture)) canvas.Transform(Affine::Move({0, PressedSinking}));
    const bool isDim = around == ControlState::Disabled && IsIcon(m_picture);
    DrawLook(canvas, size, CurrentLook(), isDim ? DisabledIconAlpha : 1);
}

void Image::DrawLook(Canvas& canvas, Vec2 size, const Look& look, float alpha) const {
    Rect box{0, 0, size.x, size.y};
    if (look.plate) {
        canvas.Draw(*look.plate, box, {.color = Palette::White.WithAlpha(alpha), .grey = look.grey});
        // A box of 80 by 160 gets an inset of 10 on each side, which leaves 60 by 140 for the
        // picture.
        const float inset = std::min(size.x, size.y) / 8;
        box = {inset, inset, size.x - 2 * inset, size.y - 2 * inset};
    }
    PictureStyle style{.fit = Fitting, .color = Tint.WithAlpha(Tint.a * alpha), .flip = Flip, .grey = look.grey};
    const PicturePtr& picture = Override ? Override : look.picture;
    if (IsIcon(picture)) {
        style.fit = Fit::Contain;
        // Alpha is left out of the comparison, so a faded white icon still turns bronze and keeps
        // its fading.
        if (Tint.WithAlpha(1) == Palette::White) style.color = Palette::Bronze2.WithAlpha(style.color.a);
    }
    if (picture)
        canvas.Draw(*picture, box, style);
    else if (IsPlain)
        canvas.Fill(box, style.color);
}
