#include "editors/record/FacePicker.h"

#include "court/Display.h"
#include "editors/record/rules/GeneralEdits.h"
#include "engine/Clock.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/PlayerPictures.h"
#include "world/DataManager.h"

COMPONENT(FacePicker)

namespace {

constexpr float BlinkSeconds = 0.5f;

struct Bookmark : Singleton<Bookmark> {
    int page = 0;
};

} // namespace

void FacePicker::Show(const std::string& general, Callback onChanged) {
    const Ref<FacePicker> picker = View::Show();
    if (!picker) return;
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
}

void FacePicker::TurnPage(int by) {
    const int pages = std::max<int>((m_listFaceName.size() + m_faceImage.size() - 1) / m_faceImage.size(), 1);
    int& page = Bookmark::Instance().page;
    page += by;
    if (page < 0) page = pages - 1;
    if (page >= pages) page = 0;
    m_textPage->SetText(Fraction(page + 1, pages));
    for (size_t slot = 0; slot < m_faceImage.size(); ++slot) {
        if (const std::string* face = FaceIn(slot)) ShowIcon(m_faceImage[slot], *face);
        m_faceImage[slot]->SetActive(FaceIn(slot));
    }
    Select(m_selected);
}

const std::string* FacePicker::FaceIn(size_t slot) const {
    const size_t index = Bookmark::Instance().page * m_faceImage.size() + slot;
    return index < m_listFaceName.size() ? &m_listFaceName[index] : nullptr;
}

void FacePicker::Select(std::optional<size_t> slot) {
    m_selected = slot && FaceIn(*slot) ? slot : std::nullopt;
    m_blinkSeconds = 0;
    Utility::SetButtonEnable(m_buttonOK, m_selected.has_value());
    if (m_selected) m_selectFrame->SetPosition(m_faceImage[*m_selected]->Position());
}

void FacePicker::Step() {
    if (m_selectFrame) m_selectFrame->SetActive(m_selected && m_blinkSeconds < BlinkSeconds / 2);
    m_blinkSeconds = std::fmod(m_blinkSeconds + Time::Delta(Clock::Real), BlinkSeconds);
}

void FacePicker::OnButtonOK() {
    if (!m_selected) return;
    m_onChosen(*FaceIn(*m_selected));
    DestroyView();
}

void FacePicker::OnButtonSelectLocalPic() {
    ImportPlayerPicture("选择本地图片", "FACE", m_onChosen);
    DestroyView();
}
