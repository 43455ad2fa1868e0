// Turns described values into JSON text and back by walking their members by name.
//
// There are two dialects, and three ways of reading:
// - The mapper's own: device files, texts stored on the server or sent to other players, pushes. It writes
//   enumerations as numbers, and reads an unknown name of one as a value beyond the last. A value that does
//   not fit ends the whole read with a JsonException.
// - The server's: request bodies carry enumerations by name and fractions in full. In replies a record that
//   does not fit is lost, reported and read as none, and what stands around it survives.
// - Side information beside replies, and mails, are taken member by member until one does not fit.
#pragma once

#include <functional>

#include "engine/base/Json.h"

class JsonMapper {
public:
    // ---- The mapper's own texts

    template <class T>
    static std::string ToJson(const T& value) {
        return ToJson(TypeOf<T>(), &value);
    }
    static std::string ToJson(const Type& type, const void* value);
    static void ToJson(const Type& type, const void* value, JsonWriter& writer);

    // Reads the text's first value; none for null and for an empty text. Members that the text does not
    // mention keep what the constructor gave them.
    template <class T>
    static std::optional<T> ToObject(std::string_view text) {
        std::optional<T> value(std::in_place);
        if (!ToObject(TypeOf<T>(), &*value, text)) value.reset();
        return value;
    }
    // The same into a newly made value; false for none.
    static bool ToObject(const Type& type, void* target, std::string_view text);
    // The value that comes next in a reader's text.
    static bool ToObject(const Type& type, void* target, JsonReader& reader);
    // Converts a value that is already parsed. The name tells in messages what it is for.
    static bool ReadValueByObject(const Type& type, void* target, std::string_view name, const Value& value);

    // ---- Requests and replies

    // The body of a request: the record's fields in order, then its properties, each carried as it is.
    static Value MakeChildObjectDic(const Type& type, const void* record);
    // Writes a body, or anything in it, as the server reads it.
    static void ToRequestJson(const Value& value, JsonWriter& writer);

    // Reads the data of a reply from its text. False when it is none, or does not fit and is lost; the target
    // is of no use then.
    static bool ReadReply(const Type& type, void* target, std::string_view text);
    // The same from a parsed value.
    static bool ToObjectByDic(const Type& type, void* target, const Value& value);
    template <class T>
    static std::optional<T> ReadReply(std::string_view text) {
        std::optional<T> value(std::in_place);
        if (!ReadReply(TypeOf<T>(), &*value, text)) value.reset();
        return value;
    }
    template <class T>
    static std::optional<T> ToObjectByDic(const Value& source) {
        std::optional<T> value(std::in_place);
        if (!ToObjectByDic(TypeOf<T>(), &*value, source)) value.reset();
        return value;
    }

    // Fills a record with the members of a map, in the record's order, up to the first that does not fit.
    // Texts are read as JSON where the member is no text. False when it stopped early.
    static bool FillFromMembers(const Type& type, void* record, const Value& members);

    // ---- Settings

    // Told of members that a record lacks, and of names that an enumeration lacks.
    using LogFunc = std::function<void(const std::string&)>;
    static LogFunc logFunc;
    static LogFunc logCriticalFunc;
    static bool UseNonMemberLog;
    // Whether null may stand for a number, a flag or another value that cannot be none.
    static bool AllowValueNull;

    // What went wrong in a reply, for the crash reporter.
    enum class Trouble : uint8_t {
        Lost,          // a record or map did not fit and is none now; error tells why
        ListExpected,  // something else came for a list
        ReadFromText   // a text came for a record and is read as JSON
    };
    using TroubleFunc = std::function<void(Trouble trouble, const std::string& reason, const std::string& error)>;
    static TroubleFunc troubleFunc;

    // Gives a type another JSON form. An exporter writes what is no plain value, list or map; an importer
    // makes a T of an int32_t, int64_t, double, bool or std::string found in a text. To be called at start.
    template <class T>
    static void RegisterExporter(std::function<void(const T&, JsonWriter&)> write) {
        AddExporter(TypeOf<T>(),
                    [write](const void* value, JsonWriter& writer) { write(*static_cast<const T*>(value), writer); });
    }
    template <class From, class T>
    static void RegisterImporter(std::function<T(const From&)> convert) {
        AddImporter(TokenOf<From>(), TypeOf<T>(), [convert](const Value& from, void* to) {
            if constexpr (std::is_same_v<From, std::string>)
                *static_cast<T*>(to) = convert(from.ToText());
            else if constexpr (std::is_same_v<From, bool>)
                *static_cast<T*>(to) = convert(from.ToBool());
            else if constexpr (std::is_same_v<From, double>)
                *static_cast<T*>(to) = convert(from.ToDouble());
            else
                *static_cast<T*>(to) = convert(From(from.ToInt()));
        });
    }
    static void UnregisterExporters();
    static void UnregisterImporters();

    using Exporter = std::function<void(const void* value, JsonWriter& writer)>;
    using Importer = std::function<void(const Value& from, void* to)>;

private:
    template <class From>
    static constexpr JsonToken TokenOf() {
        if constexpr (std::is_same_v<From, std::string>)
            return JsonToken::String;
        else if constexpr (std::is_same_v<From, bool>)
            return JsonToken::Boolean;
        else if constexpr (std::is_same_v<From, double>)
            return JsonToken::Double;
        else
            return std::is_same_v<From, int64_t> ? JsonToken::Long : JsonToken::Int;
    }
    static void AddExporter(const Type& type, Exporter exporter);
    static void AddImporter(JsonToken from, const Type& type, Importer importer);
};
