#include "config/Labels.h"
#include "engine/view/Elements.h"
#include "world/UserInfoControl.h"

// Keeps the text that it lives on at the wallet's gold.
class GoldLabel : public Component {
public:
    std::string m_suffix;

private:
    void Started() override { LateStep(); }
    void LateStep() override {
        const int gold = UserInfoControl::Instance().Money();
        if (std::exchange(m_shown, gold) != gold) Utility::SetText(Owner(), std::to_string(gold) + m_suffix);
    }

    std::optional<int> m_shown;
};
DESCRIBE(GoldLabel, m_suffix)
COMPONENT(GoldLabel)
