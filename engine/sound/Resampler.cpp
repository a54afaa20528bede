/*
 * Wraps libsamplerate's streaming converter, which works in floats, for 16-bit stereo. The state
 * lives as long as the object, so successive pieces join without a seam. At 44,100 there is no
 * state, and Convert merely copies.
 */
#include "engine/sound/Resampler.h"

#include <samplerate.h>
#include <stdexcept>
#include <string>

namespace {

// A file that claims less would blow up a few megabytes to gigabytes.
constexpr int LeastFramesPerSecond = 4000;

void Check(int error) {
    if (error) throw std::runtime_error(src_strerror(error));
}

} // namespace

Resampler::Resampler(int framesPerSecond)
    : m_ratio(double(SoundFramesPerSecond) / framesPerSecond), m_state(nullptr, src_delete) {
    // The ratio is 44100 / framesPerSecond: 11.025 at the least rate allowed, but 44100 for a file
    // that claims one frame a second.
    if (framesPerSecond < LeastFramesPerSecond)
        throw std::runtime_error("不支持的采样率 " + std::to_string(framesPerSecond));
    if (framesPerSecond == SoundFramesPerSecond) return;
    int error = 0;
    m_state.reset(src_new(SRC_SINC_FASTEST, SamplesPerFrame, &error));
    Check(error);
}

void Resampler::Convert(std::span<const Sample> piece, bool isLast, Samples& out) {
    if (!m_state) {
        out.insert(out.end(), piece.begin(), piece.end());
        return;
    }
    constexpr long BlockFrames = 2048;
    float block[BlockFrames * SamplesPerFrame];
    std::vector<float> source(piece.size() + 1); // the library takes no null pointer, even for nothing
    src_short_to_float_array(piece.data(), source.data(), piece.size());

    SRC_DATA data{.data_in = source.data(),
                  .data_out = block,
                  .input_frames = long(piece.size() / SamplesPerFrame),
                  .output_frames = BlockFrames,
                  .end_of_input = isLast,
                  .src_ratio = m_ratio};
    // One call fills at most 2048 frames, so a piece may need several: at 22050 the ratio is 2,
    // and 2048 frames in become about 4096 out. It is done when a call neither takes nor gives
    // anything, which also drains the rest after the last piece.
    do {
        Check(src_process(m_state.get(), &data));
        data.data_in += data.input_frames_used * SamplesPerFrame;
        data.input_frames -= data.input_frames_used;
        const size_t start = out.size(), count = data.output_frames_gen * SamplesPerFrame;
        out.resize(start + count);
        src_float_to_short_array(block, out.data() + start, count);
    } while (data.input_frames_used || data.output_frames_gen);
}
