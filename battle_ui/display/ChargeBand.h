#pragma once
#include "battle/rules/Side.h"
#include "engine/draw/Picture.h"
#include "engine/view/Elements.h"
#include "engine/view/Widget.h"

class Body;

// The band behind a general who orders the charge: his own men run ahead of him, and lines fly past. It opens by
// itself.
class ChargeBand : public Widget {
public:
    static constexpr float CloseSeconds = 0.25f;

    // He stands at that end.
    void Show(Side side);
    void Close();
    bool IsClosed() const { return m_leftOpen <= 0; }

    void Draw(Canvas& canvas, Vec2 size, ControlState around, float blend) override;

private:
    struct Man {
        std::shared_ptr<Body> body;
        int rank = 0, file = 0; // from the viewer, and from the general
    };

    void Step() override;
    void DrawGround(Canvas& canvas, Vec2 size, float seconds) const;
    void DrawMen(Canvas& canvas, float ahead, float rush) const;
    void DrawLines(Canvas& canvas, Vec2 size, float seconds) const;

    Side m_side = Side::Left;
    std::vector<Man> m_men;
    float m_seconds = 0; // since it began to open
    bool m_isClosing = false;
    float m_leftOpen = CloseSeconds; // seconds
    PicturePtr m_ground = Picture::Get("charge"), m_line = Picture::Get("charge-line");
};
