#pragma once
#include "campaign/rules/Deeds.h"
#include "engine/Job.h"
#include "ui/toolkit/RealmFlag.h"
#include "ui/toolkit/View.h"

class Image;
class Text;

// The scene of a deed above the running map, with its flags in the colours of both realms. It goes by itself, or at a
// tap; what stops the map before anybody can have read it lets it come again.
class DeedView : public View<DeedView> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/Deed";

    static void Show(const Deed& deed);

    Ref<Object> m_buttonBack;
    std::vector<Ref<Object>> m_scenes;                     // by Deed::Kind
    std::vector<Ref<Image>> m_victorsFlags, m_losersFlags; // and what their men wear
    Ref<RealmFlag> m_sinking, m_rising;                    // on the pole of a conquered place
    std::vector<Ref<RealmFlag>> m_fallen; // on the ground; that of a conquered place once it has come down
    Ref<Object> m_snow, m_ruler;
    std::vector<Ref<Image>> m_playersHeads, m_rulersHeads; // of those who stand in a scene themselves
    Ref<Text> m_textTitle;

private:
    void Created() override;
    void Fill(const Deed& deed);
    void ShowByMoonlight(Ref<Object> scene);
    Job ShowScene(Ref<Object> scene);
    Job ChangeFlags();
    void CountAsRead();
    Job Leave();
};
ELEMENTS(DeedView, m_buttonBack, m_scenes, m_victorsFlags, m_losersFlags, m_sinking, m_rising, m_fallen, m_snow,
         m_ruler, m_textTitle)
MAYBE(DeedView, m_playersHeads, m_rulersHeads)
