// Reads and writes records that don't belong to one particular player. Each record has its own file.
#pragma once

#include <string>

struct Type;

// Fills the record from its file. Leaves it unchanged if there is no file, and puts an unreadable file aside.
void ReadRecordFile(const std::string& path, const Type& type, void* record);
// Returns false if the file can't be written.
bool WriteRecordFile(const std::string& path, const Type& type, const void* record);
