/*
 * The form for an alliance offer. EnvoyPanel supplies the envoy, the display of the chance and the
 * sending, and this class adds the partner, term, enemy and city.
 */
#pragma once
#include "court/diplomacy/EnvoyPanel.h"

class Image;

class AllianceUIPanel : public EnvoyPanel<AllianceUIPanel, AllianceOffer> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/AllianceUIPanel";

    // EnvoyPanel calls this as T::Tell with the text that Send returned, so it has to stay public
    // and static.
    static void Tell(const std::string& line);
    // This and SetEnemy refuse a king who already fills the other place, and leave the offer
    // unchanged then.
    void SetAlliance(const std::string& kingName);
    void SetEnemy(const std::string& kingName);

    Ref<Object> m_buttonAlliance, m_buttonAllianceTime, m_buttonEnemy, m_buttonEnemyCity;
    Ref<Object> m_labelAlliance, m_labelAllianceTime, m_labelEnemy, m_labelEnemyCity;

    // The pictures are optional and are tested before use; an empty m_theirs simply colours
    // nothing.
    Ref<Image> m_ours; // the two sides of the picture, in their realms' colours
    std::vector<Ref<Image>> m_theirs;
    Ref<Image> m_ourHead, m_theirHead;
    Ref<Object> m_nobody; // over the other side until it is chosen

private:
    void Created() override;
    // Also shows the message when it returns true, so a caller need only leave.
    static bool IsTaken(const std::string& kingName, const std::string& otherChoice);
    void SetAllianceTime(std::string time);
    void OnButtonEnemyCity();
};
ELEMENTS(AllianceUIPanel, m_frame, m_buttonOK, m_buttonCancel, m_buttonGeneral, m_labelGeneral, m_textChance,
         m_buttonAlliance, m_buttonAllianceTime, m_buttonEnemy, m_buttonEnemyCity, m_labelAlliance, m_labelAllianceTime,
         m_labelEnemy, m_labelEnemyCity)
MAYBE(AllianceUIPanel, m_ours, m_theirs, m_ourHead, m_theirHead, m_nobody)
