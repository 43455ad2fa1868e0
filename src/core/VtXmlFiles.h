// Files of the device that hold one record each, in one of three forms: the record's XML, its JSON text inside the XML
// of a VtLocalUserConfigData (for records with dictionaries), or plain text.
//
// A file is replaced whole or stays as it was. One that can't be understood is kept as "<name>.unreadable" before the
// first write to its name. Main thread only.
#pragma once

#include <optional>

#include "engine/base/Type.h"

// The helpers are part of the server's room, whose constants stand in the same namespace.
namespace VtNetConstants {

// Reads into a newly made record. False when there is no file, or, with a line in the log, when it isn't such a record;
// the target is of no use then.
bool LoadXml(const std::string& path, const Type& type, void* record);
template <class T>
std::optional<T> LoadXml(const std::string& path) {
    std::optional<T> record(std::in_place);
    if (!LoadXml(path, TypeOf<T>(), &*record)) record.reset();
    return record;
}
// False, with a line in the log, when the device doesn't take it. None writes nothing.
bool SaveXml(const std::string& path, const Type& type, const void* record);
template <class T>
bool SaveXml(const std::string& path, const T& record) {
    return SaveXml(path, TypeOf<T>(), &record);
}

// The same with JSON inside. A JSON text that can't be read throws a JsonException.
bool LoadJsonXml(const std::string& path, const Type& type, void* record);
bool SaveJsonXml(const std::string& path, const Type& type, const void* record);

// The empty text on any error.
std::string FileToString(const std::string& path);
bool StringToFile(const std::string& path, std::string_view text);

}  // namespace VtNetConstants
