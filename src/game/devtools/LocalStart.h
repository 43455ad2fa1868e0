// Starts the game in the player's home without a login or any server: the device answers from its own player database.
#pragma once

#include <string>

// Reads the bundles from a folder, since nothing is downloaded. Returns false if the scene can't be loaded.
bool StartLocally(const std::string& bundleFolder);
