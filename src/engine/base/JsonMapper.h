// Turns values into JSON text and back. It finds a value's members through the type's description (Type.h).
//
// The mapper's own dialect (ToJson, ToObject) is for saved files, pushes, and texts for other players:
// - Enumerations are written as numbers. An unknown name is read as the enumeration's greatest value plus one.
// - If a value doesn't fit its type, reading ends with a JsonException.
//
// The server's dialect (ToRequestJson, ReadReply) is for requests and replies:
// - Enumerations are written as names, and fractions in full.
// - If a record in a reply doesn't fit, it is reported and read as none. The rest of the reply is still read.
#pragma once

#include <functional>

#include "engine/base/Json.h"

class JsonMapper {
public:
    template <class T>
    static std::string ToJson(const T& value) {
        return ToJson(TypeOf<T>(), &value);
    }
    static std::string ToJson(const Type& type, const void* value);
    static void ToJson(const Type& type, const void* value, JsonWriter& writer);

    // Reads a value in the mapper's own dialect. Nullopt if the text is empty or "null". Members missing from the text
    // keep their defaults.
    template <class T>
    static std::optional<T> ToObject(std::string_view text) {
        std::optional<T> value(std::in_place);
        if (!ToObject(TypeOf<T>(), &*value, text)) value.reset();
        return value;
    }
    // Reads `text` into `target`, which must be default-constructed. Returns false if the text is empty or "null".
    static bool ToObject(const Type& type, void* target, std::string_view text);
    // Reads the reader's next value.
    static bool ToObject(const Type& type, void* target, JsonReader& reader);
    // Converts an already parsed value. The name is used in error messages.
    static bool ReadValueByObject(const Type& type, void* target, std::string_view name, const Value& value);

    // Builds a request body from a record. ToRequestJson then turns the body into JSON.
    static Value MakeChildObjectDic(const Type& type, const void* record);
    // Writes a request body, or a part of one, in the server's dialect.
    static void ToRequestJson(const Value& value, JsonWriter& writer);

    // Reads a reply's data. False if it is null or does not fit the type; the target is then unusable.
    static bool ReadReply(const Type& type, void* target, std::string_view text);
    // Like ReadReply, but takes an already parsed value instead of a text.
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

    // Fills a record with the members of a map: first the record's fields, then its properties. At the first member
    // that doesn't fit, stops and returns false.
    static bool FillFromMembers(const Type& type, void* record, const Value& members);

    // Called for unknown names in JSON: logFunc for members of records, logCriticalFunc for values of enumerations.
    using LogFunc = std::function<void(const std::string&)>;
    static LogFunc logFunc;
    static LogFunc logCriticalFunc;
    static bool UseNonMemberLog;
    // Whether null is accepted for a number, a bool or another non-nullable value.
    static bool AllowValueNull;

    // What went wrong in a reply, for the crash reporter.
    enum class Trouble : uint8_t {
        Lost,          // a record or map did not fit and was set to none; `error` says why
        ListExpected,  // a text or an object came in place of a list
        ReadFromText   // a string came in place of a record, map or list, and was parsed as JSON
    };
    using TroubleFunc = std::function<void(Trouble trouble, const std::string& reason, const std::string& error)>;
    static TroubleFunc troubleFunc;

    // Call these at start-up. An exporter writes a T as JSON. It is ignored for bools, numbers, texts, lists and maps.
    template <class T>
    static void RegisterExporter(std::function<void(const T&, JsonWriter&)> write) {
        AddExporter(TypeOf<T>(),
                    [write](const void* value, JsonWriter& writer) { write(*static_cast<const T*>(value), writer); });
    }
    // An importer makes a T from an int32_t, int64_t, double, bool or std::string.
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
    // Call this at start-up. The mapper then writes the member's enumeration values or dictionary keys as names.
    template <class T>
    static void WriteByName(std::string_view member) {
        WriteByName(TypeOf<T>(), member);
    }
    static void WriteByName(const Type& type, std::string_view member);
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
