#pragma once
#include "engine/Geometry.h"
#include "engine/draw/Bitmap.h"
#include "engine/sound/SoundClip.h"

#include <memory>

// The pictures of an MP4 file, in their order. What is damaged throws. Slow: use it in workers, one at a time.
class Film {
public:
    explicit Film(const std::string& path);
    ~Film();

    // The whole sound track; empty if there is none.
    static SoundClip ReadSound(const std::string& path);

    // The picture that is due at this second, just large enough to cover so many pixels; none if it is still the one
    // that was given last. Seconds only rise.
    std::optional<Bitmap> PictureAt(double second, Vec2 pixels);
    // The last picture has had its time.
    bool IsOver() const { return m_isOver; }

private:
    struct Decoding;
    std::unique_ptr<Decoding> m_decoding;
    bool m_isOver = false;
};
