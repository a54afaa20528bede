/*
 * Decodes an MP4 file with FFmpeg, into pictures for the screen or into one sound clip. A Track
 * opens the file, picks the first stream of its kind and gives out one decoded frame at a time.
 * PictureAt keeps one frame ahead, so that it knows when the shown one is to be replaced, and
 * scales only what it returns. ReadSound uses a track of its own and resamples it to the engine's
 * format. Checked turns FFmpeg's error codes into exceptions.
 */
#include "engine/film/Film.h"

#include "engine/film/FFmpeg.h"

#include <algorithm>
#include <span>
#include <stdexcept>
#include <utility>

namespace {

constexpr float LongestSidePixels = 4096;

const FFmpeg& Av() {
    return FFmpeg::Get();
}

int Checked(int result) {
    if (result >= 0) return result;
    char reason[AV_ERROR_MAX_STRING_SIZE] = {};
    Av().av_strerror(result, reason, sizeof reason);
    throw std::runtime_error(reason);
}

// FFmpeg clears the pointer whose address it gets; here that is only the parameter.
struct Free {
    void operator()(AVFormatContext* file) const { Av().avformat_close_input(&file); }
    void operator()(AVCodecContext* codec) const { Av().avcodec_free_context(&codec); }
    void operator()(AVPacket* packet) const { Av().av_packet_free(&packet); }
    void operator()(AVFrame* frame) const { Av().av_frame_free(&frame); }
    void operator()(SwrContext* resampler) const { Av().swr_free(&resampler); }
    void operator()(SwsContext* scaler) const { Av().sws_freeContext(scaler); }
};
template<class T> using Owned = std::unique_ptr<T, Free>;

// Its name has changed with FFmpeg 6.
std::int64_t TicksOf(const auto& frame) {
    if constexpr (requires { frame.duration; })
        return frame.duration;
    else
        return frame.pkt_duration;
}

// The decoded frames of a file's pictures, or of its sound.
class Track {
public:
    Track(const std::string& path, AVMediaType type) {
        Av().av_log_set_level(AV_LOG_QUIET);
        // Only as MP4, and only as a file: other formats can refer to other files and to the network.
        AVFormatContext* file = nullptr;
        Checked(Av().avformat_open_input(&file, ("file:" + path).c_str(), Av().av_find_input_format("mp4"), nullptr));
        m_file.reset(file);

        const auto isWanted = [&](const AVStream* stream) { return stream->codecpar->codec_type == type; };
        const std::span streams(file->streams, file->nb_streams);
        if (const auto found = std::ranges::find_if(streams, isWanted); found != streams.end()) OpenCodec(**found);
    }

    // None at the end, and for a track that the file lacks.
    Owned<AVFrame> Next() {
        if (!m_codec) return nullptr;
        // A new frame for each call lets the caller hold one while the next is decoded.
        Owned<AVFrame> frame(Av().av_frame_alloc());
        // EAGAIN means that the codec needs more packets before it can give a frame, so it is fed
        // until it does.
        int result;
        while ((result = Av().avcodec_receive_frame(m_codec.get(), frame.get())) == AVERROR(EAGAIN)) Feed();
        if (result == AVERROR_EOF) return nullptr;
        Checked(result);
        return frame;
    }

    double Seconds(std::int64_t ticks) const {
        return ticks == AV_NOPTS_VALUE ? 0 : ticks * av_q2d(m_stream->time_base);
    }

private:
    void OpenCodec(const AVStream& stream) {
        m_stream = &stream;
        const AVCodec* decoder = Av().avcodec_find_decoder(stream.codecpar->codec_id);
        if (!decoder) Checked(AVERROR_DECODER_NOT_FOUND);
        m_codec.reset(Av().avcodec_alloc_context3(decoder));
        Checked(Av().avcodec_parameters_to_context(m_codec.get(), stream.codecpar));
        m_codec->pkt_timebase = stream.time_base;
        m_codec->thread_count = 2; // each more holds a picture or two
        // This limits the product, not the sides: 8192×2048 passes the check below.
        m_codec->max_pixels = std::int64_t(LongestSidePixels * LongestSidePixels);
        if (std::int64_t(stream.codecpar->width) * stream.codecpar->height > m_codec->max_pixels)
            throw std::runtime_error("画面太大，最多 4096×4096 像素");
        Checked(Av().avcodec_open2(m_codec.get(), decoder, nullptr));
    }

    void Feed() {
        // A null packet at the end makes the codec hand out the frames it still holds. A packet of
        // another stream is dropped, and Next calls again.
        const Owned<AVPacket> packet(Av().av_packet_alloc());
        const int result = Av().av_read_frame(m_file.get(), packet.get());
        if (result == AVERROR_EOF)
            Checked(Av().avcodec_send_packet(m_codec.get(), nullptr));
        else if (Checked(result); packet->stream_index == m_stream->index)
            Checked(Av().avcodec_send_packet(m_codec.get(), packet.get()));
    }

    // Declared before the codec, so that it is closed after it; m_stream points into it.
    Owned<AVFormatContext> m_file;
    const AVStream* m_stream = nullptr;
    Owned<AVCodecContext> m_codec;
};

void Append(Samples& samples, SwrContext& resampler, const AVFrame& frame) {
    // The resampler takes its settings from the two frames at its first use, and allocates the
    // samples of `ours`.
    const Owned<AVFrame> ours(Av().av_frame_alloc());
    ours->ch_layout = {AV_CHANNEL_ORDER_NATIVE, SamplesPerFrame, {AV_CH_LAYOUT_STEREO}};
    ours->format = AV_SAMPLE_FMT_S16;
    ours->sample_rate = SoundFramesPerSecond;
    Checked(Av().swr_convert_frame(&resampler, ours.get(), &frame));
    // Packed stereo lies in the first plane alone; nb_samples counts a left and right pair as one.
    const auto* first = reinterpret_cast<const Sample*>(ours->data[0]);
    samples.insert(samples.end(), first, first + ours->nb_samples * SamplesPerFrame);
}

} // namespace

struct Film::Decoding {
    Track track;
    Owned<AVFrame> next = track.Next();
    double endSecond = 0; // of the picture that is shown
    Owned<SwsContext> scaler;

    Bitmap Scale(const AVFrame& frame, Vec2 pixels) {
        // The larger factor covers the wanted area: 1920×1080 for 960×600 gives 0.5 and 0.556, so
        // 1067×600. No side goes beyond LongestSidePixels.
        const float factor = std::min(std::max(pixels.x / frame.width, pixels.y / frame.height),
                                      LongestSidePixels / std::max(frame.width, frame.height));
        const auto scaled = [&](int side) { return std::max<int>(1, std::lround(side * factor)); };
        const int width = scaled(frame.width), height = scaled(frame.height);
        // The scaler writes whole vectors, beyond the end of the last row.
        constexpr int SpareBytes = 64;
        // The spare rows always hold more than 64 bytes: a width of 4 has 16 a row, so there are 4
        // + 1 of them. They are cut off below.
        Bitmap bitmap(width, height + 1 + SpareBytes / (width * 4));
        // The call reuses the old scaler while sizes and format stay the same and frees it
        // otherwise, so it has to be released first.
        scaler.reset(Av().sws_getCachedContext(scaler.release(), frame.width, frame.height, AVPixelFormat(frame.format),
                                               width, height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr,
                                               nullptr));
        if (!scaler) Checked(AVERROR_INVALIDDATA);
        // This is 1.0 in 16.16 fixed point, for contrast and saturation.
        constexpr int Unchanged = 1 << 16;
        const int* colours = Av().sws_getCoefficients(frame.colorspace);
        Av().sws_setColorspaceDetails(scaler.get(), colours, frame.color_range == AVCOL_RANGE_JPEG, colours, true, 0,
                                      Unchanged, Unchanged);

        std::uint8_t* const planes[4] = {bitmap.rgba.data()};
        const int strides[4] = {width * 4};
        Checked(Av().sws_scale(scaler.get(), frame.data, frame.linesize, 0, frame.height, planes, strides));
        bitmap.height = height;
        bitmap.rgba.resize(size_t(width) * height * 4);
        return bitmap;
    }
};

Film::Film(const std::string& path) : m_decoding(new Decoding{Track(path, AVMEDIA_TYPE_VIDEO)}) {
    if (!m_decoding->next) throw std::runtime_error("文件里没有画面");
}

Film::~Film() = default;

SoundClip Film::ReadSound(const std::string& path) {
    Track track(path, AVMEDIA_TYPE_AUDIO);
    const Owned<SwrContext> resampler(Av().swr_alloc());
    Samples samples;
    for (Owned<AVFrame> frame; samples.size() < SoundClip::MostSamples && (frame = track.Next());)
        Append(samples, *resampler, *frame);
    return SoundClip(std::move(samples));
}

std::optional<Bitmap> Film::PictureAt(double second, Vec2 pixels) {
    auto& [track, next, endSecond, scaler] = *m_decoding;
    Owned<AVFrame> due;
    // Passes over frames that are already late, without scaling them. With frames at 0, 0.04 and
    // 0.08, second 0.05 gives the one at 0.04 and keeps that at 0.08; second 0.07 then gives none.
    while (next && track.Seconds(next->best_effort_timestamp) <= second) {
        due = std::exchange(next, track.Next());
        endSecond = track.Seconds(due->best_effort_timestamp) + track.Seconds(TicksOf(*due));
    }
    // The last frame has no successor to end it, so its own duration decides.
    m_isOver = !next && second >= endSecond;
    if (!due) return std::nullopt;
    return m_decoding->Scale(*due, pixels);
}
