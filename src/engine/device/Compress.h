// Packed data as the content server and the game server send them.
#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace Compress {

// Unpacks a ".lzma" file (13 bytes of head, then the packed data). None when it is damaged or cut off, or would
// become longer than the limit.
std::optional<std::string> UnpackLzma(std::string_view packed, int64_t limit);

// LZF, without any head. Data that can't be made smaller become up to a twentieth longer.
std::string PackLzf(std::string_view data);
// None when the data are damaged or would become longer than the limit.
std::optional<std::string> UnpackLzf(std::string_view packed, int64_t limit);

}  // namespace Compress
