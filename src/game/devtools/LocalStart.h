// Starts the game in the player's home without a login or any server: the device answers from its own player database.
#pragma once

#include <string>

// Reads the asset bundles from a folder instead of downloading them. Returns false if the home's scene can't be loaded.
bool StartLocally(const std::string& bundleFolder);
