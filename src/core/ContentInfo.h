// A piece of content that has become available to the player: what level-ups show, and what posts about them carry.
#pragma once

#include <cstdint>

enum class Ref_OpenContentType : int32_t;

struct ContentInfo {
    int32_t ID = 0;  // in the table that the kind stands for
    Ref_OpenContentType Type{};
};
