// Bakes a sheet of drawings into what the game loads: textures and an index, in the folders of their bundles.
#pragma once

#include <filesystem>

#include "Drawing.h"
#include "Painting.h"

// Paints, trims and packs the sprites. Writes the sheet's files into `out`, which has a subfolder for each bundle.
// If something is wrong with a sprite, throws a std::runtime_error with the sprite's name.
void BakeSheet(const SheetDrawing& sheet, const std::filesystem::path& out);

// Writes a file, and creates missing folders. Throws std::runtime_error when that fails.
void WriteText(const std::filesystem::path& path, const std::string& text);

// Writes FOLDER.d for the build. This file lists the files and folders from which FOLDER was baked.
void WriteDependencies(const std::string& folder, const std::vector<std::string>& sources);
