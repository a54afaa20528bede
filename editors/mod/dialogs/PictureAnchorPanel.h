#pragma once
#include "engine/Job.h"
#include "engine/Resources.h"
#include "ui/toolkit/View.h"

class Field;
class Image;
class Text;

// Sets the point of a picture that the game puts on an object's place: by two numbers, or by a tap.
class PictureAnchorPanel : public View<PictureAnchorPanel> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI/ModEditor/PictureAnchorPanel";

    // `onClose` runs however it ends, also for a picture that cannot be edited.
    static void Show(const std::string& picture, Callback onClose = {});

    Ref<Image> m_image;
    Ref<Object> m_anchor, m_buttonOK, m_buttonCancel;
    Ref<Field> m_inputX, m_inputY;
    Ref<Text> m_textName, m_textWidth, m_textHeight;

private:
    void Created() override;
    Job SetShapeName(std::string picture);
    void ShowNumbers();
    void PlaceMarker();
    void OnInputX(const std::string& text);
    void OnInputY(const std::string& text);
    void OnTap();
    void OnButtonOK();
    void Close();

    std::string m_shpName;
    PictureEntry m_picture;
    Vec2 m_storedAnchor;
    float m_scale = 1; // the view's units in one of the picture's
    Callback m_onClose;
};
ELEMENTS(PictureAnchorPanel, m_image, m_anchor, m_buttonOK, m_buttonCancel, m_inputX, m_inputY, m_textName, m_textWidth,
         m_textHeight)
