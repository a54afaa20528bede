#pragma once
#include "engine/Files.h"
#include "engine/sound/Resampler.h"

struct mpg123_handle_struct;

// Decodes an MP3 as it is needed, without the silence that the encoder put at both ends.
class Mp3Stream {
public:
    enum class Ending { Stop, Loop };

    // Throws for what is no MP3.
    Mp3Stream(Bytes file, Ending ending);
    Mp3Stream(const Mp3Stream&) = delete;

    // Tells how many samples it gave: fewer than asked for only at the end. Damage counts as the end.
    size_t Read(std::span<Sample> out);

private:
    void Open();
    void DecodeMore();
    bool Rewind();

    Bytes m_file;
    size_t m_filePosition = 0;
    Ending m_ending;
    bool m_isOver = false, m_gaveSoundThisRound = false;
    std::unique_ptr<mpg123_handle_struct, void (*)(mpg123_handle_struct*)> m_decoder;
    std::optional<Resampler> m_resampler;
    Samples m_decoded; // and not read yet
};
