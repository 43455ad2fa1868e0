// Loads and saves records and texts as files on the device. Records with dictionaries need the JsonXml functions.
//
// Writes are atomic. Before an unreadable file is replaced, it is renamed to "<name>.unreadable". Call these functions
// on the main thread only.
#pragma once

#include <optional>

#include "engine/base/Type.h"
#include "engine/base/Value.h"

struct FileWriting;

// The namespace is shared with the constants in net/VtNetConstants.h.
namespace VtNetConstants {

// Reads a file into a default-constructed record. If the file is missing or invalid, returns false, and the record
// can't be used.
bool LoadXml(const std::string& path, const Type& type, void* record);
template <class T>
std::optional<T> LoadXml(const std::string& path) {
    std::optional<T> record(std::in_place);
    if (!LoadXml(path, TypeOf<T>(), &*record)) record.reset();
    return record;
}
// If the record is null or can't be written, logs an error and returns false.
bool SaveXml(const std::string& path, const Type& type, const void* record);
template <class T>
bool SaveXml(const std::string& path, const T& record) {
    return SaveXml(path, TypeOf<T>(), &record);
}

// Like SaveXml, but writes the file in the background. The record may be changed or deleted after the call.
std::shared_ptr<FileWriting> SaveXmlLater(const std::string& path, const Type& type, const void* record);
template <class T>
std::shared_ptr<FileWriting> SaveXmlLater(const std::string& path, const T& record) {
    return SaveXmlLater(path, TypeOf<T>(), &record);
}

// Like LoadXml, but for JSON wrapped in XML. Invalid JSON throws a JsonException.
bool LoadJsonXml(const std::string& path, const Type& type, void* record);
// Whether saving keeps the old file beside the new one, under the same name with SpareEnding appended.
enum class SpareCopy : bool { None, Keep };
constexpr std::string_view SpareEnding = ".before";
std::shared_ptr<FileWriting> SaveJsonXmlLater(const std::string& path, const Type& type, const void* record,
                                              SpareCopy spare = SpareCopy::None);
// Reads the intact beginning of a damaged file. Leaves out values that don't fit the type.
Value RecoverJsonXml(const std::string& path, const Type& type);

// The file's content; empty on any error.
std::string FileToString(const std::string& path);
bool StringToFile(const std::string& path, std::string_view text);

}  // namespace VtNetConstants
