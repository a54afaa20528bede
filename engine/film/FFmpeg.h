#pragma once

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

// The functions of FFmpeg that a film needs. Its libraries are loaded at the first use: linked, they would cost every
// start 25 ms.
struct FFmpeg {
    // Throws when they are not installed.
    static const FFmpeg& Get();

private:
    FFmpeg() = default;
    static void* Find(const char* name);

public:
#define FUNCTION(name) decltype(&::name) name = reinterpret_cast<decltype(&::name)>(Find(#name))
    FUNCTION(av_find_input_format);
    FUNCTION(av_frame_alloc);
    FUNCTION(av_frame_free);
    FUNCTION(av_log_set_level);
    FUNCTION(av_packet_alloc);
    FUNCTION(av_packet_free);
    FUNCTION(av_read_frame);
    FUNCTION(av_strerror);
    FUNCTION(avcodec_alloc_context3);
    FUNCTION(avcodec_find_decoder);
    FUNCTION(avcodec_free_context);
    FUNCTION(avcodec_open2);
    FUNCTION(avcodec_parameters_to_context);
    FUNCTION(avcodec_receive_frame);
    FUNCTION(avcodec_send_packet);
    FUNCTION(avformat_close_input);
    FUNCTION(avformat_open_input);
    FUNCTION(sws_freeContext);
    FUNCTION(sws_getCachedContext);
    FUNCTION(sws_getCoefficients);
    FUNCTION(sws_scale);
    FUNCTION(sws_setColorspaceDetails);
    FUNCTION(swr_alloc);
    FUNCTION(swr_convert_frame);
    FUNCTION(swr_free);
#undef FUNCTION
};
