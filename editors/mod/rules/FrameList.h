#pragma once
#include "world/Pointers.h"

// An animation string (AnimationComponent.h) as the frames that a modder edits.
class FrameList {
public:
    struct AnimData {
        std::string PictureName;
        int FrameTime = 0;
        Names Events; // raised as it begins

        bool IsKeyFrame() const { return !Events.empty(); }
    };

    // It has at least one frame.
    explicit FrameList(std::string_view animation = {});
    std::string GetAnimString() const;

    std::vector<AnimData> Frames;

    // Like the first one.
    void AddFrame();
    // Refuses the only one. Its events pass to the frame that follows.
    bool DeleteFrame(size_t index);
    // The string's last event moves to all frames with this picture; other events stay where they are.
    void SetKeyFrame(const std::string& picture);

private:
    std::string m_keyFrameString = "@KeyFrame";
    Names m_lastEvents; // behind the last picture
    bool m_hasEnd = false;
};
