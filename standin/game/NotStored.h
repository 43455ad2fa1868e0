// Thrown when a player's file can't be written. All players have then been reset to what their files say.
#pragma once

#include <stdexcept>

struct NotStored : std::runtime_error {
    using runtime_error::runtime_error;
};
