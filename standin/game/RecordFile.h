// Reads and writes records that belong to no single player, each in a file of its own.
#pragma once

#include <string>

struct Type;

// Fills the record from its file. Leaves it unchanged if there is no file, and puts an unreadable file aside.
void ReadRecordFile(const std::string& path, const Type& type, void* record);
// Returns false if the file can't be written.
bool WriteRecordFile(const std::string& path, const Type& type, const void* record);
