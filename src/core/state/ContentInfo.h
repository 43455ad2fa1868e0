// Content that the player has unlocked, as shown by level-ups and by posts about them.
#pragma once

#include <cstdint>

enum class Ref_OpenContentType : int32_t;

struct ContentInfo {
    int32_t ID = 0;  // in the table that the kind refers to
    Ref_OpenContentType Type{};
};
