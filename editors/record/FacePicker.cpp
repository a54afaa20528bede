/*
 * Pages through the faces, marks one with a blinking frame and hands it over on OK, or lets the
 * player import a picture instead. The page number lives in a singleton outside the view, so it
 * outlasts the picker and lets Prefetch load the right faces before the picker opens. Whenever the
 * page turns, the slots are filled first and the selection is checked against them afterwards.
 */
#include "editors/record/FacePicker.h"

#include "config/Pictures.h"
#include "court/Display.h"
#include "editors/record/rules/GeneralEdits.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/PlayerPictures.h"
#include "world/DataManager.h"

COMPONENT(FacePicker)

namespace {

constexpr size_t FacesOnPage = 12;

struct Bookmark : Singleton<Bookmark> {
    int page = 0;
};

int CountPages(const Names& faces) {
    // Rounds up, so 25 faces make 3 pages. No faces still make one page, which keeps page 0 valid.
    return std::max<int>((faces.size() + FacesOnPage - 1) / FacesOnPage, 1);
}

// Round and round.
int PageBeside(const Names& faces, int by) {
    // Moving by 0 is of use too: a remembered page that no longer exists, because there are fewer
    // faces now, becomes page 0.
    const int page = Bookmark::Instance().page + by;
    if (page < 0) return CountPages(faces) - 1;
    return page < CountPages(faces) ? page : 0;
}

void PrefetchPage(const Names& faces, int page) {
    for (size_t i = page * FacesOnPage; i < std::min(faces.size(), (page + 1) * FacesOnPage); ++i)
        if (const PicturePtr face = Utility::GetSprite(faces[i])) face->Prefetch();
}

} // namespace

void FacePicker::Prefetch() {
    const Names faces = GeneralEdits::Faces();
    PrefetchPage(faces, PageBeside(faces, 0));
}

void FacePicker::Show(const std::string& general, Callback onChanged) {
    const Ref<FacePicker> picker = View::Show();
    if (!picker) return;
    // Keeps the general's name and looks him up when a face is chosen, rather than holding a
    // reference while the picker is open.
    picker->m_onChosen = [general, onChanged](std::string face) {
        GeneralEdits::SetFace(General(general), face);
        onChanged();
    };
}

void FacePicker::Created() {
    BindClose(m_buttonHeadIconViewBack, [] { DestroyView(); });
    BindClick(m_buttonPrevPage, [this] { TurnPage(-1); });
    BindClick(m_buttonNextPage, [this] { TurnPage(1); });
    BindClick(m_buttonOK, &FacePicker::OnButtonOK);
    BindClick(m_buttonSelectLocalPic, &FacePicker::OnButtonSelectLocalPic);
    for (size_t slot = 0; slot < m_faceImage.size(); ++slot) BindClick(m_faceImage[slot], [=, this] { Select(slot); });
    m_listFaceName = GeneralEdits::Faces();
    TurnPage(0);
    StartJob(this, Blink());
}

Job FacePicker::Blink() {
    constexpr float HalfSeconds = 0.25f;
    while (true) {
        co_await Seconds(HalfSeconds, Clock::Real);
        // Without a selection the frame goes off and stays off; with one it changes every quarter
        // of a second.
        m_selectFrame->SetActive(m_selected && !m_selectFrame->Active());
    }
}

void FacePicker::TurnPage(int by) {
    const int page = Bookmark::Instance().page = PageBeside(m_listFaceName, by);
    m_textPage->SetText(Fraction(page + 1, CountPages(m_listFaceName)));
    for (size_t slot = 0; slot < m_faceImage.size(); ++slot) {
        if (const std::string* face = FaceIn(slot)) ShowIcon(m_faceImage[slot], *face);
        m_faceImage[slot]->SetActive(FaceIn(slot));
    }
    // The same slot stays selected on the new page, unless the last page has no face there.
    Select(m_selected);
    for (int side : {1, -1}) PrefetchPage(m_listFaceName, PageBeside(m_listFaceName, side));
}

const std::string* FacePicker::FaceIn(size_t slot) const {
    // Pages count from 0 here: slot 5 of page 2 is face 2 * 12 + 5 = 29.
    const size_t index = Bookmark::Instance().page * FacesOnPage + slot;
    return index < m_listFaceName.size() ? &m_listFaceName[index] : nullptr;
}

void FacePicker::Select(std::optional<size_t> slot) {
    m_selected = slot && FaceIn(*slot) ? slot : std::nullopt;
    m_selectFrame->SetActive(m_selected.has_value());
    Utility::SetButtonEnable(m_buttonOK, m_selected.has_value());
    if (m_selected) m_selectFrame->SetPosition(m_faceImage[*m_selected]->Position());
}

void FacePicker::OnButtonOK() {
    if (!m_selected) return;
    // The face is a string inside m_listFaceName, which dies with the view, so the handler has to
    // run before DestroyView.
    m_onChosen(*FaceIn(*m_selected));
    DestroyView();
}

void FacePicker::OnButtonSelectLocalPic() {
    ImportPlayerPicture("选择本地图片", "FACE", m_onChosen);
    DestroyView();
}
