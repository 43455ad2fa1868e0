// Thrown when the device doesn't take a player's file. All players are then as their files have them.
#pragma once

#include <stdexcept>

struct NotStored : std::runtime_error {
    using runtime_error::runtime_error;
};
