#include "core/files/VtXmlFiles.h"

#include "core/diagnostics/VtDebug.h"
#include "core/files/LocalRecords.h"
#include "core/state/VtGameReset.h"
#include "engine/base/Format.h"
#include "engine/base/JsonMapper.h"
#include "engine/base/Members.h"
#include "engine/base/XmlRecord.h"
#include "engine/device/FileWriting.h"

namespace VtNetConstants {

namespace {

constexpr const char* NotWritten = "XML Save Error : the device doesn't take the file";

// Files that couldn't be read and have not been replaced since.
std::set<std::string>& Unreadable() {
    static std::set<std::string> paths;
    return paths;
}
const VtGameReset reset(VtGameReset::Application, [] { Unreadable().clear(); });

void ReportUnreadable(const std::string& path, const char* error) {
    Unreadable().insert(path);
    VtDebug::LogError(eVtDebug::Error, "Xml Load Error {0} [ path = {1} ]", error, path);
}

// Renames an unreadable file to make way for a new one. Returns false if the renaming fails.
bool KeepUnreadable(const std::string& path) {
    const auto damaged = Unreadable().find(path);
    if (damaged == Unreadable().end()) return true;
    const FileResult kept = Files::Rename(path, path + ".unreadable");
    if (kept != FileResult::Done && kept != FileResult::Missing) return false;
    Unreadable().erase(damaged);
    return true;
}

bool Write(const std::string& path, std::string_view content) {
    return KeepUnreadable(path) && Files::Write(path, content) == FileResult::Done;
}

void ReportUnwritten(const std::string& path, const Type& type, std::string_view error) {
    VtDebug::LogError(eVtDebug::Error, "{0} [ path = {1}, type = {2} ]", error, path, type.name);
}

std::shared_ptr<FileWriting> Refuse() {
    const auto refused = std::make_shared<FileWriting>();
    refused->result = FileResult::Failed;
    refused->Finish();
    return refused;
}

// Replaces a file and keeps the old one as a spare copy. At any moment, at least one of the two files is complete.
FileResult WriteWithSpare(const std::string& path, std::string_view content) {
    const std::string next = path + ".next";
    const FileResult result = Files::Write(next, content);
    if (result != FileResult::Done) return result;
    Files::Rename(path, path + std::string(SpareEnding));
    return Files::Rename(next, path);
}

// Wraps a JSON text in XML. ToXml would return the same, but is too slow for texts of several megabytes. Only the
// characters &, < and > of a JSON text must be escaped in XML.
std::string WrapJson(std::string_view json) {
    static const std::string wrapper = ToXml(VtLocalUserConfigData{.userInfoDB_json = "?"});
    const size_t place = wrapper.find(">?<") + 1;
    std::string document(wrapper, 0, place);
    document.reserve(wrapper.size() + json.size() * 17 / 16);
    const auto isMarkup = [](char c) { return c == '&' || c == '<' || c == '>'; };
    for (auto from = json.begin(); from != json.end();) {
        const auto to = std::find_if(from, json.end(), isMarkup);
        document.append(from, to);
        if (to == json.end()) break;
        document += *to == '&' ? "&amp;" : *to == '<' ? "&lt;" : "&gt;";
        from = to + 1;
    }
    document.append(wrapper, place + 1);
    return document;
}

// The text up to its first error, with all open lists and objects closed.
std::string CloseJson(std::string_view text) {
    JsonReader reader(text);
    std::string open, closing;
    size_t end = 0;
    try {
        while (reader.Read()) {
            const JsonToken token = reader.GetToken();
            if (token == JsonToken::PropertyName) continue;
            if (token == JsonToken::ObjectStart || token == JsonToken::ArrayStart)
                open += token == JsonToken::ObjectStart ? '}' : ']';
            if (token == JsonToken::ObjectEnd || token == JsonToken::ArrayEnd) open.pop_back();
            closing.assign(open.rbegin(), open.rend());
            end = reader.GetPosition();
            if (reader.EndOfJson()) break;
        }
    } catch (const JsonException&) {
    }
    return std::string(text.substr(0, end)) + closing;
}

bool Fits(const Type& type, const Value& value) {
    const Temporary made(type);
    try {
        return JsonMapper::ReadValueByObject(type, made.Get(), {}, value);
    } catch (const JsonException&) {
        return false;
    }
}

// Returns the value without the parts that don't fit the type, or an empty Value if no part fits.
Value KeepWhatFits(const Type& type, const Value& value) {
    if (type.kind == Kind::Box) return KeepWhatFits(*type.element, value);
    if (Fits(type, value)) return value;
    Value kept;
    if (type.kind == Kind::List)
        for (const Value& item : value.GetItems())
            if (Value part = KeepWhatFits(*type.element, item); !part.IsNone()) kept.Add(std::move(part));
    if (type.kind == Kind::Dict)
        for (const auto& [key, item] : value.GetMembers()) {
            Value entry;
            entry[key] = KeepWhatFits(*type.element, item);
            if (!entry[key].IsNone() && Fits(type, entry)) kept[key] = entry[key];
        }
    if (type.kind == Kind::Record)
        ForEachMember(type, nullptr, [&](const Member& member, void*) {
            if (Value part = KeepWhatFits(*member.type, value[member.name]); !part.IsNone())
                kept[member.name] = std::move(part);
        });
    return kept;
}

}  // namespace

bool LoadXml(const std::string& path, const Type& type, void* record) {
    std::string document;
    FileResult result = Files::Read(path, document);
    if (result == FileResult::Missing) return false;
    try {
        if (result != FileResult::Done) throw XmlException("the device can't read the file");
        FromXml(type, record, document);
        Unreadable().erase(path);
        return true;
    } catch (const XmlException& error) {
        ReportUnreadable(path, error.what());
        return false;
    }
}

// The record as XML. Logs an error and returns nullopt if the record is null or has no XML form.
static std::optional<std::string> Serialize(const std::string& path, const Type& type, const void* record) {
    std::string error = "SaveXml data is null";
    try {
        if (record) return ToXml(type, record);
    } catch (const XmlException& thrown) {
        error = std::string("XML Save Error : ") + thrown.what();
    }
    ReportUnwritten(path, type, error);
    return std::nullopt;
}

bool SaveXml(const std::string& path, const Type& type, const void* record) {
    const std::optional<std::string> document = Serialize(path, type, record);
    if (!document) return false;
    const bool isWritten = Write(path, *document);
    if (!isWritten) ReportUnwritten(path, type, NotWritten);
    return isWritten;
}

std::shared_ptr<FileWriting> SaveXmlLater(const std::string& path, const Type& type, const void* record) {
    std::optional<std::string> document = Serialize(path, type, record);
    return document && KeepUnreadable(path) ? Files::WriteLater(path, std::move(*document)) : Refuse();
}

bool LoadJsonXml(const std::string& path, const Type& type, void* record) {
    std::optional<VtLocalUserConfigData> wrapper = LoadXml<VtLocalUserConfigData>(path);
    if (!wrapper) return false;
    try {
        return JsonMapper::ToObject(type, record, wrapper->userInfoDB_json);
    } catch (const JsonException& error) {
        ReportUnreadable(path, error.what());
        throw;
    }
}

std::shared_ptr<FileWriting> SaveJsonXmlLater(const std::string& path, const Type& type, const void* record,
                                              SpareCopy spare) {
    static JsonWriter json;  // keeps its buffer for the next call
    json.Reset();
    JsonMapper::ToJson(type, record, json);
    if (!KeepUnreadable(path)) return Refuse();
    auto write = [path, spare, document = WrapJson(json.ToString())] {
        return spare == SpareCopy::Keep ? WriteWithSpare(path, document) : Files::Write(path, document);
    };
    return Files::WriteLater(path, std::move(write));
}

Value RecoverJsonXml(const std::string& path, const Type& type) {
    constexpr std::string_view start = "<userInfoDB_json>", end = "</userInfoDB_json>";
    const std::string document = FileToString(path);
    const size_t begin = document.find(start);
    if (begin == document.npos) return {};
    std::string text = document.substr(begin, document.find(end, begin) - begin);
    // The damaged file may end in the middle of an entity such as "&amp;".
    if (const size_t entity = text.rfind('&'); entity != text.npos && text.find(';', entity) == text.npos)
        text.resize(entity);
    try {
        const std::string root = VtLocalUserConfigData::type.name;
        const auto wrapper = FromXml<VtLocalUserConfigData>(Format("<{0}>{1}{2}</{0}>", root, text, end));
        return KeepWhatFits(type, ParseJson(CloseJson(wrapper.userInfoDB_json)));
    } catch (const XmlException&) {
        return {};
    }
}

std::string FileToString(const std::string& path) {
    std::string text;
    Files::Read(path, text);
    return text;
}

bool StringToFile(const std::string& path, std::string_view text) { return Write(path, text); }

}  // namespace VtNetConstants
