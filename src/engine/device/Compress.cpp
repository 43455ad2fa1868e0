/*
 * Unpacks LZMA files, and packs and unpacks LZF messages, each in one call on data in memory. Both
 * unpackers tie their output buffer to the caller's limit, so a false length can't make them
 * allocate far more. A buffer of unknown final size grows in steps; the others are sized once.
 */
#include "engine/device/Compress.h"

#include <liblzf/lzf.h>
#include <lzma.h>

#include <algorithm>

namespace {

constexpr uint64_t lzmaMemory = 256 << 20;  // the most memory that unpacking a file may use, in bytes
constexpr size_t lzmaHead = 13;             // 1 byte of properties, 4 of dictionary size, 8 of unpacked length
constexpr uint64_t unknownLength = UINT64_MAX;

uint64_t LengthInHead(std::string_view packed) {
    uint64_t length = 0;
    // The length is little-endian at offset 5: the bytes 00 02 00 00 00 00 00 00 give 2 << 8 =
    // 512.
    for (size_t i = 0; i < 8; i++) length |= uint64_t(uint8_t(packed[5 + i])) << (8 * i);
    return length;
}

}  // namespace

namespace Compress {

std::optional<std::string> UnpackLzma(std::string_view packed, int64_t limit) {
    if (packed.size() < lzmaHead || limit < 0) return std::nullopt;
    uint64_t length = LengthInHead(packed);
    if (length != unknownLength && length > uint64_t(limit)) return std::nullopt;
    lzma_stream stream = LZMA_STREAM_INIT;
    if (lzma_alone_decoder(&stream, lzmaMemory) != LZMA_OK) return std::nullopt;
    // The buffer may grow to one byte above the limit. A file that needs this byte is too long.
    std::string data(length == unknownLength ? std::min(packed.size() * 4, size_t(limit) + 1) : size_t(length) + 1,
                     '\0');
    stream.next_in = reinterpret_cast<const uint8_t*>(packed.data());
    stream.avail_in = packed.size();
    lzma_ret result = LZMA_OK;
    while (result == LZMA_OK) {
        stream.next_out = reinterpret_cast<uint8_t*>(data.data()) + stream.total_out;
        stream.avail_out = data.size() - stream.total_out;
        result = lzma_code(&stream, LZMA_FINISH);
        if (result != LZMA_OK || stream.avail_out > 0) continue;
        // With a limit of 100 and 20 packed bytes of unknown length, the buffer grows from 80 to
        // 101 bytes. If that fills up too, the loop breaks with LZMA_OK, which the check below
        // rejects.
        if (data.size() > size_t(limit)) break;
        data.resize(std::min(data.size() * 2, size_t(limit) + 1));
    }
    size_t end = stream.total_out;
    lzma_end(&stream);
    if (result != LZMA_STREAM_END || end > size_t(limit)) return std::nullopt;
    data.resize(end);
    return data;
}

std::string PackLzf(std::string_view data) {
    // LZF adds one control byte to a run of up to 32 literal bytes, so the result fits: 1000 bytes
    // get room for 1066.
    std::string packed(data.size() + data.size() / 20 + 16, '\0');
    packed.resize(lzf_compress(data.data(), unsigned(data.size()), packed.data(), unsigned(packed.size())));
    return packed;
}

std::optional<std::string> UnpackLzf(std::string_view packed, int64_t limit) {
    // lzf_decompress returns 0 for failure, so empty input, which PackLzf makes from empty data,
    // needs its own answer.
    if (packed.empty()) return std::string();
    std::string data(size_t(std::max<int64_t>(limit, 0)), '\0');
    size_t length = lzf_decompress(packed.data(), unsigned(packed.size()), data.data(), unsigned(data.size()));
    if (length == 0) return std::nullopt;
    data.resize(length);
    return data;
}

}  // namespace Compress
