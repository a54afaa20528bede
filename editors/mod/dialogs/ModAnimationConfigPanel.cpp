/*
 * Edits an animation string as a list of frames. Show parses the string into m_frames, the row
 * handlers change that list, and OK writes it back to a string for the caller. Rows know their
 * frame by index, so adding or deleting rebuilds them through ShowRows, while a change within a
 * frame needs only RefreshRows. Leaving compares the current string with m_former to decide
 * whether there is anything to lose.
 */
#include "editors/mod/dialogs/ModAnimationConfigPanel.h"

#include "config/AnimationComponent.h"
#include "config/Labels.h"
#include "config/Pictures.h"
#include "core/FileTools.h"
#include "editors/mod/ModPictures.h"
#include "editors/mod/dialogs/PictureAnchorPanel.h"
#include "editors/mod/dialogs/PictureSelectPanel.h"
#include "engine/Strings.h"
#include "engine/Untrusted.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Effects.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/QuitGuard.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "ui/toolkit/TextInputPanel.h"

COMPONENT(ModAnimationConfigItem)
COMPONENT(ModAnimationConfigPanel)

namespace {

// RowStep also goes to SetScrollToItem, which must use the same step as the rows were laid out
// with.
constexpr int FirstRowY = -50, RowStep = 110;
constexpr float PreviewUnits = 320, MostZoom = 6; // small pictures are enlarged

// "MAP/FLAGS" for "\Map\Flags\".
std::string Normalised(const std::string& folder) {
    // Backslashes are replaced first, so that one split on "/" serves both kinds of separator.
    return ToUpper(Join(SplitTrimmed(ReplaceAll(folder, "\\", "/"), '/'), "/"));
}

} // namespace

// The frame's widgets and the add button take turns: one group is shown exactly when the other is
// hidden. The frame is read during the call and not kept.
void ModAnimationConfigItem::Init(const std::string& folder, const FrameList::AnimData* frame) {
    m_root->SetActive(frame != nullptr);
    m_buttonAdd->SetActive(!frame);
    // Everything below reads the frame, so the adding slot has to leave here.
    if (!frame) return m_image->SetPictureNamed("picture-add");
    const PicturePtr picture = Utility::GetSprite(folder + "/" + frame->PictureName);
    m_image->SetPicture(picture);
    m_textName->SetText(frame->PictureName.empty() ? "点左边的方框选择图片" : frame->PictureName);
    m_keyMark->SetActive(frame->IsKeyFrame());
    Utility::SetText(m_buttonTime, "时间:" + std::to_string(frame->FrameTime) + "帧");
    // Without a loaded picture, as for a frame that has no name yet, there is nothing to preview
    // or to set an anchor on.
    Utility::SetButtonEnable(m_buttonView, picture != nullptr);
    Utility::SetButtonEnable(m_buttonAnchor, picture != nullptr);
}

void ModAnimationConfigPanel::Show(std::string folder, const std::string& animation, bool hasKeyFrame,
                                   Handler<std::string> onOK) {
    const Ref<ModAnimationConfigPanel> panel = View::Show();
    if (!panel) return;
    panel->m_dir = Normalised(folder);
    panel->m_frames = FrameList(animation);
    // Taken from the parsed list and not from `animation`, so that a mere difference in notation
    // between the given text and GetAnimString does not count as a change.
    panel->m_former = panel->m_frames.GetAnimString();
    panel->m_callback = std::move(onOK);
    // Comes last, because filling the rows reads m_dir and m_frames.
    panel->InitView(hasKeyFrame);
}

void ModAnimationConfigPanel::Created() {
    Untrusted::KeepOut(Owner());
    // The same comparison as in OnBack, so both agree on what counts as unsaved.
    QuitGuard::Instance().Watch(this, "动画的修改", [this] { return m_frames.GetAnimString() != m_former; });
    BindClick(m_buttonView, [this] { Preview(m_frames.GetAnimString()); });
    // While the preview is open, OnBack closes only the preview, so a click on it leaves the
    // editor open.
    BindClick(m_ViewRoot, &ModAnimationConfigPanel::OnBack);
    BindClick(m_buttonKeyFrame, &ModAnimationConfigPanel::OnButtonKeyFrame);
    BindClick(m_buttonImport, [this] {
        // The rows look their pictures up again afterwards, as the import may have brought some
        // that they name.
        ModEditorHelper::ImportDir(m_dir, {this, &ModAnimationConfigPanel::RefreshRows});
    });
    BindClick(m_buttonOK, &ModAnimationConfigPanel::OnButtonOK);
    BindClose(m_buttonCancel, &ModAnimationConfigPanel::OnBack);
}

void ModAnimationConfigPanel::InitView(bool hasKeyFrame) {
    // The two buttons stand evenly about the middle, wider apart when the key frame button is
    // shown as well.
    const float apart = hasKeyFrame ? 150 : 70;
    m_buttonKeyFrame->SetActive(hasKeyFrame);
    m_buttonView->SetPosition({-apart, 0});
    m_buttonImport->SetPosition({apart, 0});
    ShowRows();
}

void ModAnimationConfigPanel::ShowRows() {
    // One row more than there are frames: three frames give four rows, and index 3 is the adding
    // slot.
    Utility::ShowScrowView(m_contentRoot, m_itemExample, FirstRowY, RowStep, m_frames.Frames.size() + 1,
                           {this, &ModAnimationConfigPanel::OnShowOneItem});
}

// Keeps the number of rows, so it does not suffice after a frame was added or deleted.
void ModAnimationConfigPanel::RefreshRows() {
    Utility::RefreshRows(m_contentRoot);
}

void ModAnimationConfigPanel::OnShowOneItem(Ref<Object> row, int index) {
    const Ref<ModAnimationConfigItem> item = row->Get<ModAnimationConfigItem>();
    const Ref<Object> image = &item->m_image->Owner();
    // The index just past the frames is the adding slot. It must be caught before Frames is read
    // with it.
    if (index == std::ssize(m_frames.Frames)) {
        item->Init(m_dir, nullptr);
        for (Ref<Object> button : {image, item->m_buttonAdd})
            BindClick(button, &ModAnimationConfigPanel::OnButtonItemAdd);
        return;
    }
    // The handlers hold a copy of the name, as they run later, when a reference into Frames may no
    // longer be valid.
    const std::string picture = m_frames.Frames[index].PictureName;
    item->Init(m_dir, &m_frames.Frames[index]);
    BindClick(image, [this, index] { OnButtonItemImage(index); });
    BindClick(item->m_buttonTime, [this, index] { OnButtonItemTime(index); });
    BindClick(item->m_buttonView, [this, picture] { Preview(picture); });
    BindClick(item->m_buttonAnchor, [this, picture] { PictureAnchorPanel::Show("SHAPE/" + m_dir + "/" + picture); });
    BindClick(item->m_buttonDelete, [this, index] { OnButtonItemDelete(index); });
}

void ModAnimationConfigPanel::OnButtonItemImage(int index) {
    const auto take = [this, index](std::string key) {
        const std::string name = Utility::FileNameOf(key);
        // The name is parsed as if it were an animation of its own. If it does not come back
        // unchanged, the notation would misread it inside the string too. front() relies on the
        // list having a frame for whatever text it is given.
        if (FrameList(name).Frames.front().PictureName != name)
            return MessageBox::Show("图片 " + name +
                                    " 的名称不能用在动画里：不能含逗号，也不能以 # @ $ ! 开头。请改名后再导入。");
        // The choice arrives later, so at() checks that the index still exists.
        m_frames.Frames.at(index).PictureName = name;
        RefreshRows();
    };
    // Passing the folder as addDir lets the dialog import pictures into it. With false, file names
    // stay hidden and only captions are shown.
    PictureSelectPanel::Show(ModEditorHelper::GetPictureList("SHAPE/" + m_dir), {this, take}, "SHAPE/" + m_dir, false);
}

void ModAnimationConfigPanel::OnButtonItemTime(int index) {
    const auto take = [this, index](std::string time) {
        // Negative times become 0, so "-3" is stored as 0.
        m_frames.Frames.at(index).FrameTime = std::max(Utility::GetDataInt(time), 0);
        RefreshRows();
    };
    TextInputPanel::Show("请输入时间/帧数", std::to_string(m_frames.Frames[index].FrameTime), {this, take}, false,
                         Field::Type::Integer);
}

void ModAnimationConfigPanel::OnButtonItemDelete(int index) {
    // DeleteFrame itself refuses, and a false result leaves the rows as they are.
    if (!m_frames.DeleteFrame(index)) return MessageBox::Show("最后一项不能删除!");
    ShowRows();
    // The index now belongs to the frame that followed, or to the adding slot if the last frame
    // was deleted: of three frames, deleting index 2 leaves the slot at 2.
    Utility::SetScrollToItem(m_contentRoot, index, RowStep);
}

void ModAnimationConfigPanel::OnButtonItemAdd() {
    m_frames.AddFrame();
    ShowRows();
    // Brings the new frame into sight, together with the adding slot below it.
    Utility::ScrollToBottom(m_contentRoot);
}

void ModAnimationConfigPanel::OnButtonKeyFrame() {
    Names pictures;
    // The key frame is set by its picture's name, so frames without one cannot be offered.
    for (const FrameList::AnimData& frame : m_frames.Frames)
        if (!frame.PictureName.empty()) pictures.push_back(frame.PictureName);
    const auto take = [this](std::string picture) {
        m_frames.SetKeyFrame(picture);
        RefreshRows();
    };
    ScrollViewPanel::Show("选择关键帧", pictures, {this, take});
}

void ModAnimationConfigPanel::OnButtonOK() {
    const std::string animation = m_frames.GetAnimString();
    // The string and the callback are copied out before DestroyView, since the members must not be
    // used after it. The callback runs last, when this panel is already closed.
    const Handler<std::string> callback = m_callback;
    DestroyView();
    callback(animation);
}

void ModAnimationConfigPanel::OnBack() {
    // The preview takes the first step back; only the next one concerns the editor.
    if (m_ViewRoot->Active()) return m_ViewRoot->SetActive(false);
    if (m_frames.GetAnimString() == m_former) return DestroyView();
    MessageBox::Warn("放弃对这段动画的修改吗？", {this, [] { DestroyView(); }}, {"放弃修改", "继续编辑"});
}

void ModAnimationConfigPanel::Preview(const std::string& animation) {
    // Starts at 1, so that the division below holds even when no picture is found.
    float longestSide = 1;
    for (const PicturePtr& picture : AnimationComponent::PicturesOf(m_dir, animation))
        longestSide = std::max({longestSide, picture->Size().x, picture->Size().y});
    // A longest side of 100 gives a zoom of 3.2; 40 would give 8 and is held at 6; 640 would give
    // 0.5 and is held at 1, so large pictures are not shrunk.
    const float zoom = std::clamp(PreviewUnits / longestSide, 1.0f, MostZoom);
    m_ViewZoom->Scale = {zoom, zoom, 1};
    m_ViewRoot->SetActive(true);
    // Clears what an earlier preview left, before the new one plays.
    m_ViewImage->SetPicture(nullptr);
    // One player is added on the first preview and used again for later ones.
    m_ViewImage->Owner().GetOrAdd<ImageAnimationView>().Play(m_dir, animation);
}
