// Reads JSON text that another player's game has written, such as an avatar's look or the content of a post.
#pragma once

#include "engine/base/JsonMapper.h"

// Reads a record from JSON. Returns nullopt if the text is unreadable, or longer than the game ever writes.
template <class Record>
std::optional<Record> ReadForeignJson(std::string_view json) {
    constexpr size_t longest = 16'000;  // bytes
    if (json.empty() || json.size() > longest) return std::nullopt;
    try {
        return JsonMapper::ToObject<Record>(json);
    } catch (const JsonException&) {
        return std::nullopt;
    }
}
