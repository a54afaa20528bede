/*
 * Packs bytes with liblzma's raw LZMA coder and unpacks them again. Encrypt writes a scrambled
 * header and lets a Coder append the stream to it. Unpacking goes through Decode, which reads the
 * header, picks coder and dictionary, and runs to the wanted length or the stream's end. After
 * damage Decrypt logs it and returns what came out, while DecryptStrict and DecryptStart let the
 * exception through. Small blocks share a coder in each thread; a larger one gets its own, freed
 * when the call ends.
 */
#include "core/pack/Encryption.h"

#include "core/pack/ByteReader.h"
#include "engine/Log.h"

#include <algorithm>
#include <lzma.h>
#include <random>

namespace {

constexpr size_t BlockBytes = 64, FillerBytes = 64;
// A pack has a small block for each folder, and new memory costs more than those.
constexpr size_t SmallBytes = 32 << 10;
constexpr std::uint32_t DictionaryBytes = 4 << 20;
constexpr std::uint8_t Properties = 0x5D; // lc 3, lp 0, pb 2
// Stands for empty contents. Decode must recognise it before it reads a header, which one byte
// cannot hold.
const Bytes Nothing(1, '\0');

// An encoder or decoder of a bare LZMA stream.
class Coder {
public:
    Coder() = default;
    // Two copies would free the same liblzma memory twice.
    Coder(const Coder&) = delete;
    ~Coder() { lzma_end(&m_stream); }

    // Begun again with the same options, it keeps its memory.
    void Begin(decltype(lzma_raw_decoder) start, lzma_options_lzma options, std::string_view input) {
        const lzma_filter filters[] = {{LZMA_FILTER_LZMA1EXT, &options}, {LZMA_VLI_UNKNOWN, nullptr}};
        m_status = start(&m_stream, filters);
        m_stream.next_in = reinterpret_cast<const std::uint8_t*>(input.data());
        m_stream.avail_in = input.size();
    }

    // Appends to the output until it is that long, or the stream ends or fails. Room is made as the bytes come.
    void Run(Bytes& output, size_t limit) {
        constexpr size_t UsualRatio = 16, LeastStepBytes = 4096;
        // A first guess at the output: packing should not need more than the input, unpacking
        // perhaps 16 times as much. 1000 packed bytes begin with room for 16000.
        const size_t step = std::max(m_stream.avail_in * (limit == Bytes::npos ? 1 : UsualRatio), LeastStepBytes);
        while (m_status == LZMA_OK && output.size() < limit) {
            const size_t done = output.size();
            // The room at least doubles each time, so long outputs are not copied too often, yet a
            // header that claims much costs little until the bytes really come.
            output.resize(std::min(limit, done + std::max(step, done)));
            m_stream.next_out = reinterpret_cast<std::uint8_t*>(output.data() + done);
            m_stream.avail_out = output.size() - done;
            // All input is there from the start, hence LZMA_FINISH. When a stream is cut short,
            // liblzma soon reports that it cannot go on, and the loop ends.
            m_status = lzma_code(&m_stream, LZMA_FINISH);
            // Cuts off the unused room, so that size() is what was really written and the next
            // round goes on from there.
            output.resize(output.size() - m_stream.avail_out);
        }
    }
    // Bytes left over behind the stream's end count as damage.
    bool Ended() const { return m_status == LZMA_STREAM_END && m_stream.avail_in == 0; }

private:
    lzma_stream m_stream = LZMA_STREAM_INIT;
    // Until Begin has succeeded, Run does nothing and Ended is false.
    lzma_ret m_status = LZMA_PROG_ERROR;
};

// No match reaches further back than the contents are long, and a small dictionary is much quicker to set up.
std::uint32_t DictionaryFor(std::uint64_t contentsBytes, std::uint32_t most) {
    return std::max<std::uint64_t>(std::min<std::uint64_t>(contentsBytes, most), LZMA_DICT_SIZE_MIN);
}

lzma_options_lzma Options(std::uint8_t properties, std::uint32_t dictionaryBytes) {
    lzma_options_lzma options{};
    // The byte is (pb * 5 + lp) * 9 + lc. For 0x5D, which is 93: 93 % 9 = 3, 93 / 9 % 5 = 0, 93 /
    // 45 = 2.
    options.lc = properties % 9;
    options.lp = properties / 9 % 5;
    options.pb = properties / 45;
    options.dict_size = dictionaryBytes;
    // From here on the options matter to the encoder only.
    options.mode = LZMA_MODE_NORMAL;
    options.mf = LZMA_MF_BT4;
    options.nice_len = 32;
    return options;
}

Bytes Header(size_t contentsBytes) {
    thread_local std::minstd_rand filler(std::random_device{}()); // workers may not draw from Random
    ByteWriter header;
    header.Write(Properties);
    // Names 4 MB even if the encoder used less; a decoder may have a larger dictionary than the
    // stream needs.
    header.Write(DictionaryBytes);
    header.WriteInt64(contentsBytes);
    for (size_t i = 0; i < FillerBytes; ++i) header.Write<std::uint8_t>(filler() % 255);
    // Of these 1 + 4 + 8 + 64 = 77 bytes only the first 64 make a whole block. The last 13, all
    // filler, stay as they are.
    return Encryption::IOSEncryption(header.Take());
}

// Leaves in `contents` what came before a failure.
void Decode(std::string_view container, size_t wanted, Bytes& contents,
            size_t longest = Encryption::LargestContentsBytes) {
    if (container == Nothing) return;
    ByteReader reader(container);
    const Bytes headerBytes = Encryption::IOSEncryption(reader.ReadString());
    ByteReader header(headerBytes);
    const auto properties = header.Read<std::uint8_t>();
    const auto dictionaryBytes = header.Read<std::uint32_t>();
    const auto size = header.Read<std::uint64_t>();
    if (size > longest) throw DamagedData("压缩数据已损坏：所记的大小不可信");

    thread_local Coder forSmall;
    Coder forLarge;
    // The start of a large block counts as small too: when at most 32 KB are put out, no match can
    // reach back further.
    const bool isSmall = std::min<std::uint64_t>(size, wanted) <= SmallBytes;
    Coder& decoder = isSmall ? forSmall : forLarge;
    auto options = Options(properties, DictionaryFor(isSmall ? SmallBytes : std::min(size, wanted), dictionaryBytes));
    // Encrypt does not set this flag and so writes no end marker, but a stream that has one is
    // accepted here.
    options.ext_flags = LZMA_LZMA1EXT_ALLOW_EOPM;
    lzma_set_ext_size(options, size);
    decoder.Begin(lzma_raw_decoder, options, reader.ReadRest());
    decoder.Run(contents, std::min(size + 1, wanted)); // one more, so that the stream's end is read and checked
    // With 100 bytes wanted of 5000, the run stops at 100 and the stream's end is not looked at.
    // With 5000 wanted of 100, it must find exactly 100 and the end.
    if (contents.size() == wanted && wanted <= size) return;
    if (!decoder.Ended() || contents.size() != size) throw DamagedData("压缩数据已损坏或不完整");
}

} // namespace

Bytes Encryption::Encrypt(std::string_view contents) {
    if (contents.empty()) return Nothing;
    if (contents.size() > LargestContentsBytes) throw std::length_error("数据超过 256 MB, 无法压缩");
    ByteWriter start;
    start.WriteString(Header(contents.size()));
    Bytes container = start.Take();
    thread_local Coder forSmall;
    Coder forLarge;
    Coder& encoder = contents.size() <= SmallBytes ? forSmall : forLarge;
    // All small blocks ask for the same 32 KB, so that the thread's coder can keep its memory from
    // one to the next.
    const std::uint32_t dictionaryBytes = DictionaryFor(std::max(contents.size(), SmallBytes), DictionaryBytes);
    encoder.Begin(lzma_raw_encoder, Options(Properties, dictionaryBytes), contents);
    encoder.Run(container, Bytes::npos);
    if (!encoder.Ended()) throw std::runtime_error("内存不足，无法压缩");
    return container;
}

Bytes Encryption::Decrypt(std::string_view container) {
    if (container.empty()) return Nothing;
    // Declared outside the try block, so that what was unpacked before the damage is still there
    // to return.
    Bytes contents;
    try {
        Decode(container, Bytes::npos, contents);
    } catch (const DamagedData& damage) {
        Log::Debug(damage.what());
    }
    return contents;
}

Bytes Encryption::DecryptStrict(std::string_view container, size_t longest) {
    Bytes contents;
    Decode(container, Bytes::npos, contents, longest);
    return contents;
}

Bytes Encryption::DecryptStart(std::string_view container, size_t bytes) {
    Bytes contents;
    Decode(container, bytes, contents);
    return contents;
}

Bytes Encryption::IOSEncryption(Bytes bytes) {
    for (size_t start = 0; start + BlockBytes <= bytes.size(); start += BlockBytes) {
        char* block = bytes.data() + start;
        std::reverse(block, block + BlockBytes);
        // A 0x5D at the start of a block ends up as 0xD5 at its end; a second pass brings it back.
        std::transform(block, block + BlockBytes, block, [](unsigned char byte) { return std::rotl(byte, 4); });
    }
    return bytes;
}
