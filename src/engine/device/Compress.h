// Unpacks the content server's files (LZMA), and packs and unpacks the game server's messages (LZF).
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Compress {

// Decompresses a ".lzma" file (a 13-byte header, then the data). Returns nullopt if the file is damaged or
// truncated, or if the result would exceed the limit.
std::optional<std::string> UnpackLzma(std::string_view packed, int64_t limit);

// Compresses data as LZF without a header. Incompressible data grows by up to 5%.
std::string PackLzf(std::string_view data);
// Decompresses LZF data. Returns nullopt if the data is damaged, or if the result would exceed the limit.
std::optional<std::string> UnpackLzf(std::string_view packed, int64_t limit);

}  // namespace Compress
