/*
 * Edits a picture's anchor in the picture's own units, counted from its lower left corner, while
 * the Y field counts down from the top edge. A job reads the picture and fits it into a fixed
 * area; from then on the fields and taps change m_picture.anchor and move the marker. OK saves
 * only a changed anchor, and both buttons end in Close.
 */
#include "editors/mod/dialogs/PictureAnchorPanel.h"

#include "editors/mod/ModPictures.h"
#include "editors/mod/dialogs/Thumbnail.h"
#include "engine/Strings.h"
#include "engine/Untrusted.h"
#include "engine/input/Input.h"
#include "engine/view/Field.h"
#include "engine/view/Text.h"
#include "ui/toolkit/MessageBox.h"

#include <algorithm>
#include <cmath>

COMPONENT(PictureAnchorPanel)

namespace {

constexpr Vec2 AreaUnits{300, 360};

std::string Whole(float number) {
    return std::to_string(std::lround(number));
}

} // namespace

void PictureAnchorPanel::Show(const std::string& picture, Callback onClose) {
    const Ref<PictureAnchorPanel> panel = View::Show();
    if (!panel) return;
    // Set before the job starts, because a failed read ends in Close, which calls it.
    panel->m_onClose = std::move(onClose);
    StartJob(panel, panel->SetShapeName(picture));
}

void PictureAnchorPanel::Created() {
    Untrusted::KeepOut(Owner());
    BindClick(m_image->Owner(), &PictureAnchorPanel::OnTap);
    BindClick(m_buttonOK, &PictureAnchorPanel::OnButtonOK);
    BindClose(m_buttonCancel, &PictureAnchorPanel::Close);
    m_inputX->OnChanged = {this, &PictureAnchorPanel::OnInputX};
    m_inputY->OnChanged = {this, &PictureAnchorPanel::OnInputY};
}

Job PictureAnchorPanel::SetShapeName(std::string picture) try {
    m_shpName = picture;
    m_textName->SetText(picture);
    PictureEntry read;
    // The worker fills a local, and m_picture changes only once the job has resumed.
    co_await InWorker([&] { read = ModEditorHelper::ReadShpResources(picture); });
    m_picture = std::move(read);
    m_storedAnchor = m_picture.anchor;
    // The smaller ratio makes both sides fit: 600 x 360 gives min(0.5, 1) = 0.5 and is shown as
    // 300 x 180. Small pictures are enlarged.
    m_scale = std::min(AreaUnits.x / m_picture.size.x, AreaUnits.y / m_picture.size.y);
    m_image->Area().SetSize(m_picture.size * m_scale);
    m_textWidth->SetText(Whole(m_picture.size.x));
    m_textHeight->SetText(Whole(m_picture.size.y));
    ShowNumbers();
    co_await ShowThumbnail(m_image, m_picture);
} catch (const std::exception& failure) {
    MessageBox::Show(failure.what(), {this, &PictureAnchorPanel::Close});
}

// Silently: the anchor of a picture that was cut down may lie outside it, and stays there until it is edited.
void PictureAnchorPanel::ShowNumbers() {
    m_inputX->SetTextSilently(Whole(m_picture.anchor.x));
    // In a picture 100 high, an anchor at y = 30 shows as 70.
    m_inputY->SetTextSilently(Whole(m_picture.size.y - m_picture.anchor.y));
    PlaceMarker();
}

void PictureAnchorPanel::PlaceMarker() {
    // Positions count from the middle, hence half the size is taken off before scaling. Only the
    // marker is held inside the area; the anchor keeps its value.
    const Vec2 place = (m_picture.anchor - m_picture.size * 0.5f) * m_scale, most = AreaUnits * 0.5f;
    m_anchor->SetPosition({std::clamp(place.x, -most.x, most.x), std::clamp(place.y, -most.y, most.y)});
}

void PictureAnchorPanel::OnInputX(const std::string& text) {
    // Text that is no number, such as a field just emptied, leaves the anchor alone. In a picture
    // 64 wide, 80 counts as 64.
    if (const auto x = ParseNumber<int>(text)) m_picture.anchor.x = std::clamp<float>(*x, 0, m_picture.size.x);
    PlaceMarker();
}

void PictureAnchorPanel::OnInputY(const std::string& text) {
    const float height = m_picture.size.y;
    // Clamped before it is turned over: with a height of 100, "30" gives 70 and "130" gives 0.
    if (const auto down = ParseNumber<int>(text)) m_picture.anchor.y = height - std::clamp<float>(*down, 0, height);
    PlaceMarker();
}

void PictureAnchorPanel::OnTap() {
    // The reverse of PlaceMarker: in a picture of 600 x 360 at scale 0.5, a tap at (30, -20) from
    // the middle is (60, -40) in the picture, and so the point (360, 140).
    const Vec2 point = m_image->Area().FromCanvas(Input::Pointer()) * (1 / m_scale) + m_picture.size * 0.5f;
    m_picture.anchor = {std::round(point.x), std::round(point.y)};
    ShowNumbers();
}

void PictureAnchorPanel::OnButtonOK() {
    if (m_picture.readFile && m_picture.anchor != m_storedAnchor)
        ModEditorHelper::SaveShpResources(m_shpName, m_picture);
    Close();
}

void PictureAnchorPanel::Close() {
    // Copied, as the member must not be used once the view is destroyed.
    const Callback onClose = m_onClose;
    DestroyView();
    onClose();
}
