#pragma once
#include "core/OrderedMap.h"
#include "engine/Object.h"
#include "engine/draw/Color.h"
#include "engine/view/Elements.h"

class Image;
class Text;

// The colours of a force, and the word on its flag.
struct RealmColors {
    Color cloth, ink;
    std::string word;

    // Bronze, without a word, for a name that is no ruler's.
    static RealmColors Of(const std::string& king);
    static RealmColors OfFlag(int flag); // of ThingsFlags
    static Color InkOn(Color cloth);
    // Of each force's land on a map, by its king. Those whose cloth looks alike get shades of it.
    static OrderedMap<std::string, Color> OfLands();
    struct Force {
        std::string king;
        int flag = 0, index = 0; // in the list of kings
    };
    static OrderedMap<std::string, Color> OfLands(std::vector<Force> forces);
};

// A piece of cloth in the colour of a force, with its word: parts/Flag.xml.
class RealmFlag : public Component {
public:
    Ref<Image> m_cloth;
    Ref<Text> m_word;

    // Hides itself for the empty name.
    void Show(const std::string& king);
    void Show(const RealmColors& colors);
};
ELEMENTS(RealmFlag, m_cloth, m_word)
