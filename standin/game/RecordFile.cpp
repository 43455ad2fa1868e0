/*
 * Moves a single record between memory and its JSON file, led by the record's Type. Failures to
 * read or write the file are logged, not passed on as JsonException.
 */
#include "standin/game/RecordFile.h"

#include "engine/base/JsonMapper.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"

void ReadRecordFile(const std::string& path, const Type& type, void* record) {
    std::string text;
    const FileResult result = Files::Read(path, text);
    if (result == FileResult::Missing) return;
    try {
        // Joins the handler below, so unreadable and malformed files are both renamed.
        if (result != FileResult::Done) throw JsonException("The device can't read it.");
        JsonMapper::ToObject(type, record, text);
    } catch (const JsonException& error) {
        LogError("A file of the game server can't be read and is put aside: " + path + ": " + error.what());
        Files::Rename(path, path + ".broken");
    }
}

bool WriteRecordFile(const std::string& path, const Type& type, const void* record) {
    // False can also mean that the file was written but flushing its folder failed.
    if (Files::Write(path, JsonMapper::ToJson(type, record)) == FileResult::Done &&
        Files::Flush(Files::Parent(path)) == FileResult::Done)
        return true;
    LogError("A file of the game server can't be written: " + path);
    return false;
}
