#pragma once
#include "editors/record/CheatMakerPage.h"
#include "editors/record/rules/Founding.h"
#include "engine/view/Field.h"
#include "engine/view/Skeleton.h"
#include "engine/view/Text.h"
#include "engine/view/Toggle.h"

class CheatMakerContorl;

// The form for a new force or a new general. Whoever is made is then finished in the general's panel.
class CheatMakerNewPage : public CheatMakerPage<CheatMakerNewPage> {
public:
    enum class Mode { Force, General };

    // Empty.
    void Open(Mode mode);
    // For one more general of the same force and city.
    void GoOn();

    Mode GetMode() const { return m_mode; }
    void SetMode(Mode mode);
    const Founding::Plan& GetPlan() const { return m_plan; }
    void SetPlan(Founding::Plan plan);

    Ref<Text> m_textTitle, m_textCreate, m_textCity, m_textGeneralKing, m_textGeneralCity;
    Ref<Object> m_kingPanel, m_generalPanel, m_flag, m_noModel, m_buttonCreate, m_buttonTemplate;
    Line m_buttonModel, m_buttonSeat, m_buttonFlag, m_buttonGeneralKing, m_buttonGeneralCity;
    Ref<Field> m_inputName;
    Ref<Toggle> m_newShiliIsStatus;
    Ref<Skeleton> m_model;
    Ref<CheatMakerContorl> m_control;
    std::vector<int> m_listModelType; // what the picker offers: keys of the table GeneralType
    bool m_isKingModelSelect = false; // whom it was last opened for

private:
    void Created() override;
    void ShowPlan();
    // A handler that changes the plan, and shows it.
    template<class Value, class Change> Handler<Value> Planning(Change change);

    void PickEmptyCity();
    void PickFlag();
    void PickKing();
    void PickKingsCity();
    void PickModel();

    void OnButtonCreate();
    void OnButtonTemplate();
    void Finish(const Outcome& created, const std::string& name);

    Mode m_mode = Mode::Force;
    Founding::Plan m_plan;
};
ELEMENTS(CheatMakerNewPage, m_textTitle, m_textCreate, m_textCity, m_textGeneralKing, m_textGeneralCity, m_kingPanel,
         m_generalPanel, m_flag, m_noModel, m_buttonCreate, m_buttonTemplate, m_buttonModel, m_buttonSeat, m_buttonFlag,
         m_buttonGeneralKing, m_buttonGeneralCity, m_inputName, m_newShiliIsStatus, m_model, m_control)
