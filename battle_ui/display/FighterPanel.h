#pragma once
#include "battle_ui/rules/Outlook.h"
#include "engine/draw/Color.h"
#include "ui/toolkit/View.h"
#include "world/Pointers.h"

class Image;
class Slider;
class Text;

// A general's corner of the battle's display, with the strategists' skills that work for him.
class FighterPanel : public ViewPart<FighterPanel> {
public:
    Ref<Object> m_face, m_followed, m_wiseRoot, m_wiseIcon;
    Ref<Text> m_generalName, m_textHP, m_textMP, m_strength, m_intellect, m_moral, m_soldierNum, m_textSword;
    Ref<Slider> m_sliderHP, m_sliderMP, m_sliderSword;
    Ref<Image> m_swordBlink, m_badge; // the second, in his side's colours, tells whose he is
    Ref<Object> m_about;              // shown while the pointer is on his portrait
    Ref<Text> m_textAbout;
    Ref<Object> m_threat; // the enemy's next magic, once his sword is nearly full
    Ref<Text> m_textThreat;

    void Show(Side side);
    // What his strategist's skills do, for a while.
    static constexpr float NoteSeconds = 8;
    void ShowNotes(bool areShown);

private:
    // Shown while the pointer is on its icon, and after a tap until it can have been read.
    struct Note {
        Ref<Object> text;
        bool isPointedAt = false;
        double until = 0;
    };

    void LateStep() override;
    void ShowWiseIcons();
    void BindNote(Object& icon, size_t note);
    void ShowMen();
    void ShowSword(float sword);
    void LearnThreats();
    void WarnOfSpell();
    void Warn(const ThreatNote& note, bool mayKill);
    void OnButtonFace();

    Side m_side = Side::None;
    ThreatNote m_special; // what the enemy does to a general who comes near; mostly nothing
    bool m_mayBeKilledNearby = false;
    std::string m_instantKill, m_warning;
    double m_warnedTime = 0;
    GeneralPtr m_general;
    std::vector<Note> m_notes;
    float m_swordTime = 0; // seconds into a blink
    int m_men = 0;
    Color m_menColor;
    double m_lossTime = 0;
};
ELEMENTS(FighterPanel, m_face, m_followed, m_wiseRoot, m_wiseIcon, m_generalName, m_textHP, m_textMP, m_strength,
         m_intellect, m_moral, m_soldierNum, m_sliderHP, m_sliderMP, m_sliderSword, m_swordBlink, m_textSword)
MAYBE(FighterPanel, m_badge, m_about, m_textAbout, m_threat, m_textThreat)
