/*
 * Declares the animation editor: a row component that displays one frame, and the panel that owns
 * the frames and handles the clicks on the rows. Rows keep no frame data of their own.
 */
#pragma once
#include "editors/mod/rules/FrameList.h"
#include "ui/toolkit/View.h"

class Image;
class Text;

// A frame of the animation editor's list, or the slot that adds one.
class ModAnimationConfigItem : public Component {
public:
    // None for that slot.
    void Init(const std::string& folder, const FrameList::AnimData* frame);

    Ref<Image> m_image;
    Ref<Text> m_textName;
    // m_root holds what a frame needs and m_buttonAdd replaces it in the adding slot.
    Ref<Object> m_root, m_keyMark, m_buttonTime, m_buttonView, m_buttonAnchor, m_buttonDelete, m_buttonAdd;
};
ELEMENTS(ModAnimationConfigItem, m_image, m_textName, m_root, m_keyMark, m_buttonTime, m_buttonView, m_buttonAnchor,
         m_buttonDelete, m_buttonAdd)

// Edits an animation string frame by frame, with a preview.
class ModAnimationConfigPanel : public View<ModAnimationConfigPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/ModAnimationConfigPanel";

    // `folder` holds its pictures, below "SHAPE/".
    static void Show(std::string folder, const std::string& animation, bool hasKeyFrame, Handler<std::string> onOK);

    Ref<Object> m_contentRoot, m_itemExample, m_buttonView, m_buttonKeyFrame, m_buttonImport, m_buttonOK,
        m_buttonCancel;
    // m_ViewRoot being active is the only record that the preview is open; OnBack goes by it.
    Ref<Object> m_ViewRoot, m_ViewZoom;
    Ref<Image> m_ViewImage;

private:
    void Created() override;
    void InitView(bool hasKeyFrame);
    void ShowRows();
    void RefreshRows();
    void OnShowOneItem(Ref<Object> row, int index);
    void OnButtonItemImage(int index);
    void OnButtonItemTime(int index);
    void OnButtonItemDelete(int index);
    void OnButtonItemAdd();
    void OnButtonKeyFrame();
    void OnButtonOK();
    void OnBack();
    void Preview(const std::string& animation);

    // m_dir is in upper case with single forward slashes between its parts. m_former is the string
    // as it was on opening, in GetAnimString's notation.
    std::string m_dir, m_former;
    // The one source for the rows, the preview and the result.
    FrameList m_frames;
    // Runs on OK only; leaving by OnBack drops it.
    Handler<std::string> m_callback;
};
ELEMENTS(ModAnimationConfigPanel, m_contentRoot, m_itemExample, m_buttonView, m_buttonKeyFrame, m_buttonImport,
         m_buttonOK, m_buttonCancel, m_ViewRoot, m_ViewZoom, m_ViewImage)
