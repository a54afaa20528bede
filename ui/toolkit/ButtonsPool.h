#pragma once
#include "core/ObjectPool.h"
#include "core/Singleton.h"

// The text buttons and toggles behind Utility::AddChildButton and AddChildToggle. A pool is filled when it is first
// asked for, so the start of the game pays nothing for it.
class ButtonsPool : public Singleton<ButtonsPool> {
public:
    ObjectPool& ButtonPool();
    ObjectPool& TogglePool();
    void GiveBackButton(Ref<Object> go);
    void GiveBackToggle(Ref<Object> go);

private:
    ObjectPool m_poolButton, m_poolToggle;
};
