#pragma once
#include "engine/Object.h"
#include "engine/view/Elements.h"

class Image;

// Lies over a painted scene whose king the program knows, and gives him his own head and his realm's colour:
// parts/PaintedRuler.xml.
class PaintedRuler : public Component {
public:
    std::string m_scene; // the picture's name
    Ref<Image> m_robe, m_head;

    // Hides itself for the empty name, and over a MOD's own scene, in which others stand.
    void Show(const std::string& king);
};
DESCRIBE(PaintedRuler, m_scene)
ELEMENTS(PaintedRuler, m_robe, m_head)
