/*
 * Packs and unpacks bytes through libdeflate, with a fresh compressor or decompressor for each
 * call that is freed on return.
 */
#include "engine/Packed.h"

#include <libdeflate.h>
#include <memory>

Bytes Deflate(std::string_view bytes, int level) {
    const std::unique_ptr<libdeflate_compressor, void (*)(libdeflate_compressor*)> deflater(
        libdeflate_alloc_compressor(level), libdeflate_free_compressor);
    if (!deflater) throw std::bad_alloc();
    // The bound covers the worst case for this size, so the packed bytes always fit; the resize
    // below cuts the buffer to what was written.
    Bytes packed(libdeflate_zlib_compress_bound(deflater.get(), bytes.size()), '\0');
    packed.resize(libdeflate_zlib_compress(deflater.get(), bytes.data(), bytes.size(), packed.data(), packed.size()));
    packed.shrink_to_fit();
    return packed;
}

bool Inflate(std::string_view packed, void* out, size_t size) {
    const std::unique_ptr<libdeflate_decompressor, void (*)(libdeflate_decompressor*)> inflater(
        libdeflate_alloc_decompressor(), libdeflate_free_decompressor);
    // With nullptr for the actual length, libdeflate reports success only when the output fills
    // `size` exactly.
    return inflater && libdeflate_zlib_decompress(inflater.get(), packed.data(), packed.size(), out, size, nullptr) ==
                           LIBDEFLATE_SUCCESS;
}
