#pragma once
#include "engine/view/Elements.h"
#include "ui/toolkit/View.h"

class Text;

// Names the MOD that is being played, for each has its own saved games; hidden while that is the game itself.
class ModInUse : public ViewPart<ModInUse> {
public:
    Ref<Text> m_textName;

private:
    void Created() override;
};
ELEMENTS(ModInUse, m_textName)
