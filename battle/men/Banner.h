#pragma once
#include "battle/rules/Side.h"
#include "engine/draw/SceneDrawing.h"
#include "engine/draw/TextLayout.h"

// A general's standard with the first letter of his name, high above the crowd. The sides differ in its cut.
class Banner : public SceneDrawable {
public:
    static Object& AddTo(Object& man, const std::string& letter, Side side, float scale);

    // It tips over and is gone.
    void Sink() { m_isSinking = true; }
    void Draw(Canvas& canvas, float blend) override;

private:
    void Step() override;

    PicturePtr m_cloth;
    TextLayout m_letter;
    Color m_ink;
    float m_phase = 0, m_sunk = 0;
    bool m_isSinking = false;
};
