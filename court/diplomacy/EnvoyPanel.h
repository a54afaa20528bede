#pragma once
#include "config/Labels.h"
#include "court/rules/Diplomacy.h"
#include "engine/view/Text.h"
#include "ui/front/MapPanel_New.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "ui/toolkit/SlidingView.h"
#include "world/DataManager.h"

// Face, item and flag, where the button has room for them.
void ShowPictureOf(const std::string& choice, const Object& button);

// Where these forms are opened.
void ShowPlots();
std::string Warning(const std::string& text); // in red

// The base of a form that fills in an offer and sends an envoy with it. T::Tell(line) has the outcome spoken.
template<class T, class Offer> class EnvoyPanel : public SlidingView<T> {
public:
    Ref<Object> m_frame, m_buttonOK, m_buttonCancel, m_buttonGeneral, m_labelGeneral;
    Ref<Text> m_textChance;

protected:
    void Created() override {
        m_hint = m_textChance->GetText();
        this->SlideIn(m_frame, {-600, 0}, Vec3{600, 0});
        this->BindClose(m_buttonCancel, [this] { this->SlideOut(&ShowPlots); });
        this->BindClick(m_buttonOK, [this] { OnButtonOK(); });
        this->BindClick(m_buttonGeneral, [this] {
            const Names envoys = Envoys();
            if (envoys.empty()) return MessageBox::Show(WhyNoEnvoy());
            const ScrollViewPanel::Column intellect{"智力",
                                                    [](const std::string& name) { return General(name).Intellect; }};
            ScrollViewPanel::ShowTable("选择执行的武将", envoys, Take(m_offer.envoy, m_labelGeneral), {}, {intellect});
        });
    }

    // The answer comes through one of the Doors.
    void BindKingChoice(Ref<Object> button, SelectKingListView::Purpose purpose, SelectKingListView::Note note) {
        this->BindClick(button, [purpose, note] {
            if (const auto map = ForceMapUIPanel::Show()) map->SetUIType(purpose, note);
        });
    }

    // To whom the offer goes: how he stands to us, and the best chance with him.
    void BindTargetChoice(Ref<Object> button, SelectKingListView::Purpose purpose, std::string Offer::*target) {
        BindKingChoice(button, purpose, [this, target](const std::string& king) {
            Offer offer = m_offer;
            offer.*target = king;
            const bool hasEnvoy = !offer.envoy.empty() || !CleverestEnvoy().empty();
            return StandingOf(king) + (hasEnvoy ? " 成功至多" + Percentage(offer.MostPercent()) : " 今年无使可遣");
        });
    }

    // `choice` is a member of the offer.
    void Choose(std::string title, Names names, std::string& choice, Ref<Object> label,
                ScrollViewPanel::Note note = {}) {
        ScrollViewPanel::Show(std::move(title), std::move(names), Take(choice, label), {}, std::move(note));
    }

    // And what it does to the chance.
    void ShowChoice(Ref<Object> label, const std::string& choice) {
        Utility::SetText(label, choice);
        ShowPictureOf(choice, *Ref(label->Parent()));
        if (!m_offer.Check()) return m_textChance->SetText(m_hint);
        if (const std::string obstacle = m_offer.Obstacle(); !obstacle.empty())
            return m_textChance->SetText(Warning(obstacle));
        const int percent = m_offer.Percent();
        const std::string color = percent > 0 ? "#2A5A4C" : "#AD3628";
        m_textChance->SetText("<color=" + color + ">成功概率 " + Percentage(percent) + "</color> = " + m_offer.Terms());
    }

    Offer m_offer;

private:
    Handler<std::string> Take(std::string& choice, Ref<Object> label) {
        return {this, [this, &choice, label](std::string name) {
                    choice = std::move(name);
                    ShowChoice(label, choice);
                }};
    }

    static std::string Percentage(int percent) { return std::to_string(std::clamp(percent, 0, 100)) + "%"; }

    std::string m_hint; // until nothing is missing

    void OnButtonOK() {
        if (const Outcome complete = m_offer.Check(); !complete) return MessageBox::Show(complete.text);
        T::Tell(m_offer.Send().text);
        this->SlideOut();
    }
};
