// Records in files of their own, for what belongs to no single player.
#pragma once

#include <string>

struct Type;

// Fills the record from its file. Leaves it as it is when there is none, and puts aside one that can't be read.
void ReadRecordFile(const std::string& path, const Type& type, void* record);
// False when the device doesn't take it.
bool WriteRecordFile(const std::string& path, const Type& type, const void* record);
