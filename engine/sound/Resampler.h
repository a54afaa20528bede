#pragma once
#include "engine/sound/Samples.h"

#include <memory>
#include <span>

struct SRC_STATE_tag;

// Brings stereo samples of any rate to that of Samples.h, piece by piece. SDL's own stream would not do: it drops a
// part of a frame from every piece, and the last 512 frames. Failures throw.
class Resampler {
public:
    explicit Resampler(int framesPerSecond);

    // Appends to `out`; a little is held back until the last piece.
    void Convert(std::span<const Sample> piece, bool isLast, Samples& out);

private:
    double m_ratio;
    std::unique_ptr<SRC_STATE_tag, SRC_STATE_tag* (*)(SRC_STATE_tag*)> m_state; // none when the rate is ours
};
