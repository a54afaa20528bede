#pragma once
#include "engine/view/Skeleton.h"
#include "engine/view/Text.h"
#include "ui/toolkit/View.h"

// Leafs through the figures of generals. The one that is shown is the chosen one, however the picker is left.
class ModelPicker : public View<ModelPicker> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModelPicker";

    // Types are keys of the table GeneralType; without one it begins with the first.
    static void Show(std::vector<int> types, std::optional<int> type, Handler<int> onShown);
    static void ShowModel(Ref<Skeleton> figure, int type);

    Ref<Skeleton> m_modelImage;
    Ref<Text> m_modelSex, m_textPage;
    Ref<Object> m_buttonModelPrev, m_buttonModelNext, m_buttonModelOK;

private:
    void Created() override;
    void TurnTo(int index);

    std::vector<int> m_listModelType;
    int m_index = 0;
    Handler<int> m_onShown;
};
ELEMENTS(ModelPicker, m_modelImage, m_modelSex, m_textPage, m_buttonModelPrev, m_buttonModelNext, m_buttonModelOK)
