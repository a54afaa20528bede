#pragma once
#include "engine/view/Image.h"
#include "ui/toolkit/Living.h"

// The player's capital as a scene: a town while he holds little, and the heart of the land when he holds much. Flags
// and soldiers wear his realm's colour.
class Capital : public Component {
public:
    Ref<Image> m_scene;
    std::vector<Ref<Object>> m_growth; // what each stage after the first adds
    std::vector<Ref<Image>> m_cloth;
    std::vector<Ref<Passers>> m_passers;

    void Show(const std::string& king);

    // By how many places a realm holds.
    enum Stage { Town, City, Heart };
    static Stage StageOf(size_t places);
};
ELEMENTS(Capital, m_scene, m_growth, m_cloth, m_passers)
