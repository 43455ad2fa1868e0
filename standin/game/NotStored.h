// Thrown when a player's file can't be written. By then, all players have been reset to the state in their files.
#pragma once

#include <stdexcept>

struct NotStored : std::runtime_error {
    using runtime_error::runtime_error;
};
