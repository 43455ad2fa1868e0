// Files of the device that hold one record each, in one of three forms: the record's XML, its JSON text inside the XML
// of a VtLocalUserConfigData (for records with dictionaries), or plain text.
//
// Writes are atomic. An unreadable file is kept as "<name>.unreadable" before it is first overwritten. Main thread
// only.
#pragma once

#include <optional>

#include "engine/base/Type.h"
#include "engine/base/Value.h"

struct FileWriting;

// The namespace is shared with the constants in net/VtNetConstants.h.
namespace VtNetConstants {

// Reads into a default-constructed record. False if the file is missing or invalid (which is logged); the target is
// then unusable.
bool LoadXml(const std::string& path, const Type& type, void* record);
template <class T>
std::optional<T> LoadXml(const std::string& path) {
    std::optional<T> record(std::in_place);
    if (!LoadXml(path, TypeOf<T>(), &*record)) record.reset();
    return record;
}
// Logs and returns false if the record is null or can't be written.
bool SaveXml(const std::string& path, const Type& type, const void* record);
template <class T>
bool SaveXml(const std::string& path, const T& record) {
    return SaveXml(path, TypeOf<T>(), &record);
}

// Like SaveXml, without holding up the frame. The record is taken as it is now.
std::shared_ptr<FileWriting> SaveXmlLater(const std::string& path, const Type& type, const void* record);
template <class T>
std::shared_ptr<FileWriting> SaveXmlLater(const std::string& path, const T& record) {
    return SaveXmlLater(path, TypeOf<T>(), &record);
}

// Like LoadXml, for JSON wrapped in XML. Invalid JSON throws a JsonException.
bool LoadJsonXml(const std::string& path, const Type& type, void* record);
// Whether saving keeps the old file beside the new one, under the same name with SpareEnding appended.
enum class SpareCopy : bool { None, Keep };
constexpr std::string_view SpareEnding = ".before";
std::shared_ptr<FileWriting> SaveJsonXmlLater(const std::string& path, const Type& type, const void* record,
                                              SpareCopy spare = SpareCopy::None);
// Reads what is left of a damaged file that LoadJsonXml rejects: all that fits the type and comes before the damage.
// None if nothing is left.
Value RecoverJsonXml(const std::string& path, const Type& type);

// The file's content; empty on any error.
std::string FileToString(const std::string& path);
bool StringToFile(const std::string& path, std::string_view text);

}  // namespace VtNetConstants
