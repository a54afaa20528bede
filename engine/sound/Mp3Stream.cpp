/*
 * Feeds mpg123 from a file in memory and hands out 16-bit stereo at the mixers' rate. The
 * constructor fixes the format first, since the resampler needs the file's rate. From then on Read
 * pulls: DecodeMore runs until enough samples wait in m_decoded, and at the end of a round Rewind
 * decides whether another follows.
 */
#include "engine/sound/Mp3Stream.h"

#include <algorithm>
#include <mpg123.h>
#include <stdexcept>
#include <utility>

Mp3Stream::Mp3Stream(Bytes file, Ending ending)
    : m_file(std::move(file)), m_ending(ending), m_decoder(mpg123_new(nullptr, nullptr), mpg123_delete) {
    Open();
    long rate = 0;
    int channels = 0, encoding = 0;
    if (mpg123_getformat(m_decoder.get(), &rate, &channels, &encoding) != MPG123_OK)
        throw std::runtime_error("这不是 MP3 文件");
    // A file may change its format on the way; what the decoder gives must not.
    mpg123_format_none(m_decoder.get());
    mpg123_format(m_decoder.get(), rate, channels, encoding);
    m_resampler.emplace(rate);
}

void Mp3Stream::Open() {
    const auto read = [](void* handle, void* out, size_t count) -> ssize_t {
        auto& self = *static_cast<Mp3Stream*>(handle);
        // seek keeps m_filePosition within the file, so at worst nothing is copied, and mpg123
        // takes that 0 for the end.
        count = self.m_file.copy(static_cast<char*>(out), count, self.m_filePosition);
        self.m_filePosition += count;
        return count;
    };
    const auto seek = [](void* handle, off_t offset, int from) -> off_t {
        auto& self = *static_cast<Mp3Stream*>(handle);
        const off_t size = self.m_file.size();
        offset += from == SEEK_END ? size : from == SEEK_CUR ? self.m_filePosition : 0;
        return offset < 0 ? -1 : self.m_filePosition = std::min(offset, size);
    };
    mpg123_handle* decoder = m_decoder.get();
    mpg123_param(decoder, MPG123_ADD_FLAGS, MPG123_GAPLESS | MPG123_QUIET, 0);
    mpg123_format_none(decoder);
    mpg123_format2(decoder, 0, MPG123_STEREO, MPG123_ENC_SIGNED_16); // 0: at any rate
    mpg123_replace_reader_handle(decoder, read, seek, nullptr);
    // The decoder keeps `this` for both callbacks, so the object must stay in place; the deleted
    // copy constructor sees to that.
    mpg123_open_handle(decoder, this); // a failure shows when the format is asked for
}

size_t Mp3Stream::Read(std::span<Sample> out) {
    while (m_decoded.size() < out.size() && !m_isOver) DecodeMore();
    const size_t count = std::min(m_decoded.size(), out.size());
    std::copy_n(m_decoded.begin(), count, out.begin());
    m_decoded.erase(m_decoded.begin(), m_decoded.begin() + count);
    return count;
}

void Mp3Stream::DecodeMore() {
    Sample block[4096];
    size_t bytes = 0;
    const int result = mpg123_read(m_decoder.get(), block, sizeof block, &bytes);
    m_gaveSoundThisRound |= bytes > 0;
    // Any other result ends the round, damage included. This is settled before the conversion, as
    // the resampler gives up what it holds back only with the last piece.
    if (result != MPG123_OK && result != MPG123_NEW_FORMAT) m_isOver = !Rewind();
    // The resampler goes on between rounds, so its filter runs across the seam.
    m_resampler->Convert({block, bytes / sizeof(Sample)}, m_isOver, m_decoded);
}

bool Mp3Stream::Rewind() {
    // A round without sound is not repeated, or Read would loop for ever on a file that decodes to
    // nothing. The exchange clears the flag for the next round.
    return m_ending == Ending::Loop && std::exchange(m_gaveSoundThisRound, false) &&
           mpg123_seek(m_decoder.get(), 0, SEEK_SET) >= 0;
}
