#pragma once
#include "engine/view/Control.h"

class Toggle : public Control {
public:
    bool IsRadio = false;    // the player cannot switch it off
    Handler<bool> OnChanged; // by the player or by SetOn
    Callback OnKept;         // the player has tapped the one of a group that is on

    bool IsOn() const { return m_isOn; }
    // Switching one on switches the others of its group off; they report first.
    void SetOn(bool on);
    void SetOnSilently(bool on);

    // Toggles with the same owner and name are a group. Without an owner it is in none.
    void SetGroup(Ref<Object> owner, std::string name = {});

    // With those of that name within the nearest component of its template.
    void SetGroupInTemplate(std::string name);

    void SetPicture(PicturePtr picture) override;
    void SetPictureNamed(std::string_view name) override;

    void HandDown(HandedDown& inside) const override;
    void PointerClicked() override;

protected:
    void Created() override;
    void Destroyed() override;
    Look CurrentLook() const override;

private:
    enum class Cause { Silent, Code, Player };

    void Switch(bool on, Cause cause);
    const Object* GroupOwner() const;
    bool LooksDisabled() const;

    bool m_isOn = false;
    PicturePtr m_onPicture, m_hoverPicture;
    Ref<Object> m_groupOwner;
    std::string m_groupName;
    bool m_groupIsInTemplate = false;
};
