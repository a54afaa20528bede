#pragma once
#include "engine/Job.h"
#include "engine/view/Text.h"
#include "ui/toolkit/View.h"
#include "world/Pointers.h"

// Gives a general one of the MOD's faces, or a picture of the player's own.
class FacePicker : public View<FacePicker> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/FacePicker";

    // It opens on the page where it was last left.
    static void Show(const std::string& general, Callback onChanged);
    // Has the faces of that page decoded in a worker.
    static void Prefetch();

    std::vector<Ref<Object>> m_faceImage;
    Ref<Object> m_selectFrame, m_buttonHeadIconViewBack, m_buttonPrevPage, m_buttonNextPage, m_buttonOK,
        m_buttonSelectLocalPic;
    Ref<Text> m_textPage;

private:
    void Created() override;
    Job Blink(); // the frame
    void TurnPage(int by);
    void Select(std::optional<size_t> slot);
    // None for a slot beyond the last face.
    const std::string* FaceIn(size_t slot) const;
    void OnButtonOK();
    void OnButtonSelectLocalPic();

    Names m_listFaceName;
    std::optional<size_t> m_selected; // a slot
    Handler<std::string> m_onChosen;
};
ELEMENTS(FacePicker, m_faceImage, m_selectFrame, m_buttonHeadIconViewBack, m_buttonPrevPage, m_buttonNextPage,
         m_buttonOK, m_buttonSelectLocalPic, m_textPage)
