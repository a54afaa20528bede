#pragma once
#include "engine/draw/Canvas.h"
#include "engine/view/Widget.h"

// A picture, or a plain area. An icon keeps its shape, and is bronze unless it has a colour.
class Image : public Widget {
public:
    Color Tint; // multiplied, alpha too
    Fit Fitting = Fit::Stretch;
    bool Flip = false;
    bool IsPlain = false; // without a picture it fills its box with Tint; setting a picture ends that
    PicturePtr Plate;     // behind the picture, which then stands an eighth inside
    PicturePtr Override;  // shown instead of the picture while it is set

    const PicturePtr& GetPicture() const { return m_picture; }
    // None shows nothing. A control shows it in all its states.
    virtual void SetPicture(PicturePtr picture);
    // As a template names it: a control looks for the pictures of its states. A missing one shows a stand-in.
    virtual void SetPictureNamed(std::string_view name);
    // Makes the box as large as the picture.
    void SetNativeSize();

    void Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) override;
    std::optional<Vec2> NaturalSize(std::optional<float> width) const override;

protected:
    // The first that exists of the name with each of these endings, else the plain one, else a stand-in.
    static PicturePtr FindWithEnding(std::string_view name, std::initializer_list<std::string_view> endings);

    struct Look {
        PicturePtr picture, plate;
        bool grey = false;
    };
    virtual Look CurrentLook() const { return {m_picture, Plate}; }
    void DrawLook(Canvas& canvas, Vec2 size, const Look& look, float alpha = 1) const;

private:
    PicturePtr m_picture;
};
