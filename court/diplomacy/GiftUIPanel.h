/*
 * The form for a gift: EnvoyPanel handles envoy, chance and sending, and this class adds the
 * receiver and the item.
 */
#pragma once
#include "court/diplomacy/EnvoyPanel.h"
#include "ui/toolkit/PaintedRuler.h"

class GiftUIPanel : public EnvoyPanel<GiftUIPanel, GiftOffer> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/GiftUIPanel";

    /* Called by EnvoyPanel as T::Tell once the offer is sent. */
    static void Tell(const std::string& line);
    void SetTarget(const std::string& kingName);

    Ref<Object> m_buttonTarget, m_buttonThing, m_labelTarget, m_labelThing;
    /* Optional, so it is tested before use. */
    Ref<PaintedRuler> m_receiver;

private:
    void Created() override;
};
ELEMENTS(GiftUIPanel, m_frame, m_buttonOK, m_buttonCancel, m_buttonGeneral, m_labelGeneral, m_textChance,
         m_buttonTarget, m_buttonThing, m_labelTarget, m_labelThing)
MAYBE(GiftUIPanel, m_receiver)
