#pragma once
#include "battle/men/Looks.h"
#include "engine/draw/SceneDrawing.h"
#include "engine/draw/TextLayout.h"

// A general's banner in his realm's colour, with its letters and below them his surname. The sides differ in its cut.
class Banner : public SceneDrawable {
public:
    static Object& AddTo(Object& man, const Standard& standard, Side side, float scale);

    // It tips over and is gone.
    void Sink() { m_isSinking = true; }
    void Draw(Canvas& canvas, float blend) override;

private:
    void Step() override;

    PicturePtr m_cloth, m_pole;
    PicturePtr m_rim; // none yet in the first steps
    TextLayout m_letters, m_below;
    Color m_color, m_ink;
    Vec2 m_foot;
    float m_size = 1; // an aide's is smaller
    float m_phase = 0, m_sunk = 0;
    bool m_isSinking = false;
};
