/*
 * Fills C++ objects from JSON, which comes either as text through JsonReader or as a parsed Value
 * through ValueReader. Both offer the same token interface, so one Filler serves both and calls
 * itself for nested values, guided by each type's JsonShape. A value of the wrong type throws a
 * Misfit: outside replies it ends the reading, while in a reply the innermost enclosing object
 * catches it and is read as none. The public functions step the reader to its first token and then
 * call FillWhole, which also decides whether the result is usable. FillFromMembers instead
 * converts the members one by one with its own, different rules.
 */
#include <charconv>
#include <deque>

#include "engine/base/Date.h"
#include "engine/base/Format.h"
#include "engine/base/JsonShape.h"
#include "engine/base/Members.h"
#include "engine/base/Utf16.h"

JsonMapper::LogFunc JsonMapper::logFunc;
JsonMapper::LogFunc JsonMapper::logCriticalFunc;
JsonMapper::TroubleFunc JsonMapper::troubleFunc;
bool JsonMapper::UseNonMemberLog = true;
bool JsonMapper::AllowValueNull = true;

namespace {

using Trouble = JsonMapper::Trouble;

// Whether a type is a number, a bool or an enumeration. For these, null is read as the default value.
bool IsPlain(Kind kind) { return kind <= Kind::Double || kind == Kind::Enum; }

// The whole text must be the number: "", " 12" and "12a" give nullopt, as does a number out of
// range.
template <class Number>
std::optional<Number> ParseNumber(std::string_view text) {
    Number number;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// Folds only the letters A to Z. Texts of different lengths are unequal.
bool EqualIgnoringCase(std::string_view a, std::string_view b) {
    auto lower = [](char c) { return c >= 'A' && c <= 'Z' ? char(c | 0x20) : c; };
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), [&](char x, char y) { return lower(x) == lower(y); });
}

// Shortens an overlong name. Another player's broken or hostile game may have sent it to the server.
std::string_view ShortenName(std::string_view member, std::string_view text) {
    constexpr size_t longest = 100;
    constexpr std::string_view ending = "name";
    // Applies to members such as "userName" or "Name". The size compared here is in bytes.
    const bool isName = text.size() > longest && member.size() >= ending.size() &&
                        EqualIgnoringCase(member.substr(member.size() - ending.size()), ending);
    return isName ? Utf16Prefix(text, longest) : text;
}

// An exact match goes first, so that names differing only in case stay distinct. A text such as
// "7" is accepted as a number even if no entry has that value, so callers must still check the
// range.
std::optional<int64_t> ParseEnum(const Type& type, std::string_view text, bool ignoreCase) {
    if (auto value = type.ValueOf(text)) return value;
    if (ignoreCase)
        for (const EnumValue& entry : type.values)
            if (EqualIgnoringCase(entry.name, text)) return entry.value;
    return ParseNumber<int64_t>(text);
}

// Tells whether a number survives being stored in the type. For UInt8, 300 would turn into 44,
// which differs from 300, so it does not fit.
bool FitsInto(const Type& type, int64_t number) {
    switch (type.kind) {
        case Kind::UInt8:
            return number == uint8_t(number);
        case Kind::UInt16:
            return number == uint16_t(number);
        case Kind::UInt32:
            return number == uint32_t(number);
        case Kind::UInt64:
            return number >= 0;
        // The underlying type may be signed or unsigned, so numbers in either range are accepted.
        case Kind::Enum:
            // One byte accepts -128 to 255. Eight bytes are handled first, because shifting a
            // 64-bit 1 by 64 places is undefined.
            return type.size == 8 ||
                   (number < int64_t(1) << (type.size * 8) && number >= -(int64_t(1) << (type.size * 8 - 1)));
        default:
            return type.size == 8 ||
                   (number < int64_t(1) << (type.size * 8 - 1) && number >= -(int64_t(1) << (type.size * 8 - 1)));
    }
}

// Thrown when a value does not fit its target. The JSON itself is valid, so reading can go on after the value.
class Misfit : public JsonException {
public:
    using JsonException::JsonException;
};

// Reads a parsed value token by token, just as a JsonReader reads text.
class ValueReader {
public:
    // Keeps a pointer, so the value must outlive the reader.
    explicit ValueReader(const Value& value) : root(&value) {}

    // Filler reads this from either kind of reader, so it has to exist here too.
    bool SkipNonMembers = true;

    bool Read() {
        // Delivers the outermost value once. When it is finished, `open` is empty and `root` is
        // null, so further calls return false.
        if (open.empty()) return root ? Enter(*std::exchange(root, nullptr)) : false;
        Container& inner = open.back();
        if (inner.value->IsList()) {
            // The index moves on before Enter runs, since Enter may add to `open` and leave
            // `inner` dangling. The member iterator below is advanced in the same way.
            if (inner.index < inner.value->size()) return Enter(inner.value->GetItems()[inner.index++]);
            return Leave(JsonToken::ArrayEnd);
        }
        if (inner.member == inner.value->GetMembers().end()) return Leave(JsonToken::ObjectEnd);
        // A member takes two calls: the first returns its name and sets `named`, the second clears
        // it and enters the value.
        if (!std::exchange(inner.named, !inner.named)) {
            token = JsonToken::PropertyName;
            text = inner.member->first;
            return true;
        }
        return Enter((inner.member++)->second);
    }
    JsonToken GetToken() const { return token; }
    int64_t GetInt() const { return current->ToInt(); }
    double GetDouble() const { return current->ToDouble(); }
    bool GetBool() const { return current->ToBool(); }
    std::string_view GetText() const { return text; }
    // Enter alone sets `current`, so the value getters apply at a value's first token, not at a
    // name or at the end of a list or map.
    Value GetValue() const { return *current; }
    // Ends on the last token of the value. From a name it first steps to the value. A list or map
    // is read up to its end token, while a simple value is a single token already.
    void Skip() {
        if (token == JsonToken::PropertyName) Read();
        if (token == JsonToken::ObjectStart || token == JsonToken::ArrayStart) LeaveTo(GetDepth() - 1);
    }
    Value TakeAll() {
        // Copied before skipping, because reading the nested values moves `current`.
        Value value = *current;
        Skip();
        return value;
    }
    int GetDepth() const { return int(open.size()); }
    void LeaveTo(int depth) {
        while (GetDepth() > depth) Read();
    }
    size_t GetPosition() const { return JsonException::npos; }

private:
    struct Container {
        const Value* value;
        size_t index = 0;
        Value::Members::const_iterator member;
        // Whether the name of `member` was delivered, so that its value comes next.
        bool named = false;
    };

    bool Enter(const Value& value) {
        current = &value;
        switch (value.GetKind()) {
            case Value::Kind::None:
                token = JsonToken::Null;
                break;
            case Value::Kind::Bool:
                token = JsonToken::Boolean;
                break;
            case Value::Kind::Int:
                // Splits integers by size as JsonReader does: Filler accepts an Int token for an
                // int32_t but refuses a Long.
                token = value.ToInt() == int32_t(value.ToInt()) ? JsonToken::Int : JsonToken::Long;
                break;
            case Value::Kind::Float:
                token = JsonToken::Single;
                break;
            case Value::Kind::Double:
                token = JsonToken::Double;
                break;
            case Value::Kind::Text:
                token = JsonToken::String;
                text = value.ToText();
                break;
            case Value::Kind::List:
            case Value::Kind::Map:
                // A Misfit rather than a plain JsonException, so that in a reply the loss stays
                // within the enclosing object.
                if (open.size() == size_t(maxJsonDepth)) throw Misfit("Max allowed object depth reached while reading");
                token = value.IsList() ? JsonToken::ArrayStart : JsonToken::ObjectStart;
                open.push_back({&value, 0, value.GetMembers().begin()});
                break;
            case Value::Kind::Described:
                // The described value is written as JSON and parsed back, then read like any
                // other. Adding to a deque leaves its earlier elements in place, so pointers to
                // them stay valid.
                return Enter(made.emplace_back(ParseJson(JsonMapper::ToJson(value))));
        }
        return true;
    }
    bool Leave(JsonToken end) {
        token = end;
        // At an end token, the depth is already that of the surroundings. LeaveTo depends on this
        // to stop at the right token.
        open.pop_back();
        return true;
    }

    const Value* root;
    const Value* current = nullptr;
    JsonToken token = JsonToken::None;
    std::string_view text;
    std::vector<Container> open;
    std::deque<Value> made;  // converted copies of Kind::Described values; `open` points into them
};

// These two overloads let Filler take a whole value, nested parts included, from either reader.
Value TakeValue(JsonReader& reader) { return ReadJsonValue(reader); }
Value TakeValue(ValueReader& reader) { return reader.TakeAll(); }

// Fills values of any described type (Type.h) from tokens. When Fill is called, the reader must be at the first token
// of a value. Afterwards, the reader is at the value's last token.
template <class Source>
class Filler {
public:
    Filler(Source& in, bool isReply) : in(in), isReply(isReply) {}

    // Returns false for a null record. A wrong value throws a Misfit. In a reply, FillObject catches the Misfit and
    // treats the whole object as null.
    bool Fill(const JsonShape& shape, void* target, std::string_view name) {
        const JsonToken token = in.GetToken();
        // Importers go first, so a registered one overrides the built-in reading for its token.
        if (!shape.importers.empty() && Import(shape, target)) return true;
        // A case returns once it has handled the token. A break means that the token does not suit
        // the kind, and the code after the switch decides about null, arrays and JSON within
        // strings.
        switch (shape.kind) {
            case Kind::Text:
                if (token != JsonToken::String) break;
                *static_cast<Text*>(target) = isReply ? ShortenName(name, in.GetText()) : in.GetText();
                return true;
            case Kind::Int32:
                // A Long token is an integer beyond 32 bits, so it is refused instead of cut off.
                if (token != JsonToken::Int) break;
                *static_cast<int32_t*>(target) = int32_t(in.GetInt());
                return true;
            case Kind::Int64:
                if (token != JsonToken::Int && token != JsonToken::Long) break;
                *static_cast<int64_t*>(target) = in.GetInt();
                return true;
            case Kind::Bool:
                if (token != JsonToken::Boolean) break;
                *static_cast<bool*>(target) = in.GetBool();
                return true;
            case Kind::Float:
                if (!IsNumber(token)) break;
                *static_cast<float*>(target) = float(GetNumber());
                return true;
            case Kind::Double:
                if (!IsNumber(token)) break;
                *static_cast<double*>(target) = GetNumber();
                return true;
            case Kind::String:
                if (token != JsonToken::String) break;
                static_cast<std::string*>(target)->assign(in.GetText());
                return true;
            case Kind::Enum:
                if (token == JsonToken::Null) break;
                FillEnum(*shape.type, target, name);
                return true;
            case Kind::Box: {
                const BoxFunctions& box = *shape.type->box;
                // Emptied first, so null leaves an empty box. If the content turns out to be a
                // null record, the new element is dropped again. An empty box is a valid result,
                // hence true in both cases.
                box.reset(target);
                if (token != JsonToken::Null && !Fill(*shape.element, box.make(target), name)) box.reset(target);
                return true;
            }
            case Kind::List:
                // A list may also meet an object, which FillObject deals with, so other tokens
                // fall through.
                if (token == JsonToken::ArrayStart) {
                    FillList(shape, target, JsonToken::ArrayEnd);
                    return true;
                }
                [[fallthrough]];
            case Kind::Dict:
            case Kind::Record:
                if (token == JsonToken::ObjectStart) return FillObject(shape, target);
                break;
            case Kind::Other:
                // A Value takes whatever comes, null included, so no token is refused here.
                if (shape.isValue) {
                    *static_cast<Value*>(target) = TakeValue(in);
                    return true;
                }
                if (shape.isDate && token != JsonToken::Null) {
                    *static_cast<Date*>(target) = GetDate(name);
                    return true;
                }
                break;
            default: {
                if (token != JsonToken::Int && token != JsonToken::Long) break;
                // The remaining integer kinds are range-checked before they are stored in their
                // own width.
                if (!FitsInto(*shape.type, in.GetInt())) RefuseValue(*shape.type, name);
                WriteInteger(*shape.type, target, in.GetInt());
                return true;
            }
        }
        if (token == JsonToken::Null) return FillNone(shape, target, name);
        if (token == JsonToken::ArrayStart)
            Refuse("Type {0} can't act as an array.[ Name={1} ]", JsonTypeName(*shape.type), name);
        if (isReply && token == JsonToken::String &&
            (shape.kind == Kind::Record || shape.kind == Kind::Dict || shape.kind == Kind::List))
            return FillFromText(shape, target);
        RefuseValue(*shape.type, name);
    }

private:
    // Relies on the order of JsonToken, where Int, Long, Double and Single follow one another.
    static bool IsNumber(JsonToken token) { return token >= JsonToken::Int && token <= JsonToken::Single; }
    // JsonReader keeps integers and fractions in one union, so the getter has to match the token.
    // GetDouble on an integer would misread its bits.
    double GetNumber() const { return in.GetToken() <= JsonToken::Long ? double(in.GetInt()) : in.GetDouble(); }

    template <class... Values>
    [[noreturn]] void Refuse(const char* message, const Values&... values) {
        throw Misfit(Format(message, values...), in.GetPosition());
    }
    [[noreturn]] void RefuseValue(const Type& type, std::string_view name) {
        // Indexed by the number of the JsonToken, so the entries must stay in the order of that
        // enumeration.
        static constexpr const char* kinds[] = {"none",  "object", "name",  "object", "array", "array", "int32",
                                                "int64", "double", "float", "string", "bool",  "null"};
        // Names, starts and ends carry no value, and an empty Value is shown for them.
        const Value value = in.GetToken() >= JsonToken::Int ? in.GetValue() : Value();
        Refuse("Can't assign [ name '{0}'] [value '{1}'] (type {2}) to type {3}", name, value,
               kinds[size_t(in.GetToken())], JsonTypeName(type));
    }

    // Stores null in the target. Lists and maps become none, which differs from empty. A record
    // has no such state, so false leaves the decision to the caller: a list drops the element, and
    // a member gets a default record.
    bool FillNone(const JsonShape& shape, void* target, std::string_view name) {
        switch (shape.kind) {
            case Kind::Text:
                *static_cast<Text*>(target) = nullptr;
                return true;
            case Kind::String:
                static_cast<std::string*>(target)->clear();
                return true;
            case Kind::List:
                shape.type->list->reset(target, true);
                return true;
            case Kind::Dict:
                shape.type->dict->reset(target, true);
                return true;
            case Kind::Record:
                return false;
            default:
                break;
        }
        if (!JsonMapper::AllowValueNull)
            Refuse("Can't assign null to an instance of type {0} [ Name = {1} ]", JsonTypeName(*shape.type), name);
        // A null date becomes TICKS_AT_EPOCH, not a default-constructed Date.
        if (shape.isDate) {
            *static_cast<Date*>(target) = Date(Date::TICKS_AT_EPOCH);
        } else {
            shape.type->assign(target, Temporary(*shape.type).Get());
        }
        return true;
    }

    void FillEnum(const Type& type, void* target, std::string_view name) {
        std::optional<int64_t> value;
        if (in.GetToken() == JsonToken::Int || in.GetToken() == JsonToken::Long) {
            value = in.GetInt();
        } else if (in.GetToken() == JsonToken::String) {
            value = ParseEnum(type, in.GetText(), true);
            // In a reply an unknown name leaves `value` empty, and the check below refuses it.
            // Elsewhere it gets a number outside the known ones: with the values 0, 1 and 2 it
            // becomes 3.
            if (!value && !isReply) {
                if (JsonMapper::logCriticalFunc)
                    JsonMapper::logCriticalFunc(
                        Format("Can't Enum Parse [ name '{0}' ][value '{1}'][type 'string']", name, in.GetText()));
                uint64_t greatest = 0;
                for (const EnumValue& entry : type.values) greatest = std::max(greatest, uint64_t(entry.value));
                value = int64_t(greatest + 1);
            }
        }
        // The substitute must fit as well: if a one-byte enumeration already has 255, the
        // resulting 256 is refused.
        if (!value || !FitsInto(type, *value)) RefuseValue(type, name);
        WriteInteger(type, target, *value);
    }

    Date GetDate(std::string_view name) {
        // A small integer counts as a date only in replies. Elsewhere an Int token is refused,
        // though the same digits in a string are accepted below.
        if (in.GetToken() == JsonToken::Long || (isReply && in.GetToken() == JsonToken::Int))
            return Date::FromUnixMilliseconds(in.GetInt());
        if (in.GetToken() == JsonToken::String) {
            // Digits are tried first, so a string with nothing but a whole number means
            // milliseconds and does not reach Date::Parse.
            if (auto milliseconds = ParseNumber<int64_t>(in.GetText()))
                return Date::FromUnixMilliseconds(*milliseconds);
            if (auto date = Date::Parse(in.GetText())) return *date;
        }
        RefuseValue(TypeOf<Date>(), name);
    }

    bool Import(const JsonShape& shape, void* target) {
        for (auto& [from, importer] : shape.importers) {
            // The token must match exactly: an importer for int64_t is not used for 5, which
            // arrives as Int.
            if (from != in.GetToken()) continue;
            importer(in.GetValue(), target);
            return true;
        }
        return false;
    }

    // Reads a record, map or list that the server sent as a string with JSON in it.
    bool FillFromText(const JsonShape& shape, void* target) {
        std::string reason = Format("instType = {0}, value = {1}", JsonTypeName(*shape.type), in.GetText());
        if (shape.kind == Kind::List) Report(Trouble::ListExpected, reason);
        Report(Trouble::ReadFromText, reason);
        try {
            JsonReader text(in.GetText());
            // The inner text is read by the rules outside replies, so a Misfit in one of its
            // objects is not caught there but loses the reply's object around the string. An empty
            // text counts as null.
            return text.Read() ? Filler<JsonReader>(text, false).Fill(shape, target, "Root")
                               : FillNone(shape, target, "Root");
        } catch (const Misfit&) {
            throw;
        } catch (const JsonException& error) {
            // The JSON within the string is broken, but the reply around it is still readable. As
            // a Misfit, the error costs the enclosing object and not the whole reply.
            throw Misfit(error.what(), in.GetPosition());
        }
    }

    // With ObjectEnd as `end`, the list is filled from an object's values and the names are
    // dropped: {"a":1,"b":2} gives 1, 2.
    void FillList(const JsonShape& shape, void* target, JsonToken end) {
        const ListFunctions& list = *shape.type->list;
        list.reset(target, false);
        while (in.Read() && in.GetToken() != end) {
            if (in.GetToken() == JsonToken::PropertyName) in.Read();
            // The element is added first and filled in place. A null record is taken out again, so
            // such a list can be shorter than its JSON, whereas a null number stays as 0 if null
            // is allowed.
            if (!Fill(*shape.element, list.append(target), "listValue")) list.removeLast(target);
        }
    }

    // Fills a record, map or list from a JSON object. If an object in a reply has a wrong value, only this object is
    // lost.
    bool FillObject(const JsonShape& shape, void* target) {
        // The reader is already inside the object, so the surrounding depth is one less.
        const int outside = in.GetDepth() - 1;
        // The member being read. FillMembers sets it by reference, so it is still known here after
        // a throw.
        const JsonSlot* reading = nullptr;
        try {
            if (shape.kind == Kind::Record) {
                FillMembers(shape, target, reading);
            } else if (shape.kind == Kind::Dict) {
                FillEntries(shape, target);
            } else if (isReply) {
                Report(Trouble::ListExpected, "instType = " + JsonTypeName(*shape.type) + ", value = object");
                FillList(shape, target, JsonToken::ObjectEnd);
            } else {
                // Outside replies, an object in place of a list gives an empty list, and its
                // members are skipped.
                shape.type->list->reset(target, false);
                while (in.Read() && in.GetToken() != JsonToken::ObjectEnd) SkipMember(*shape.type);
            }
            return true;
        } catch (const Misfit& misfit) {
            // Syntax errors are not Misfits and pass through here even in a reply, because the
            // reader cannot find the object's end in broken text.
            if (!isReply) throw;
            Report(Trouble::Lost, Describe(shape, reading), misfit.what());
        }
        // The error may have come from deep inside, for example within nested lists. Reading on to
        // this object's end lets the caller continue with what follows it.
        in.LeaveTo(outside);
        return FillNone(shape, target, {});
    }

    void FillMembers(const JsonShape& shape, void* record, const JsonSlot*& reading) {
        if (!shape.repeatedName.empty())
            Refuse("Type {0} has two members named {1}", JsonTypeName(*shape.type), shape.repeatedName);
        size_t next = 0;
        while (in.Read() && in.GetToken() != JsonToken::ObjectEnd) {
            const JsonSlot* slot = shape.Find(in.GetText(), next);
            if (!slot) {
                SkipMember(*shape.type);
                continue;
            }
            // Set before the value is read, so that a report names the member that failed.
            reading = slot;
            in.Read();
            void* owner = static_cast<char*>(record) + slot->offset;
            // These fields are filled in place. The result can be ignored, because Fill returns
            // false only for records.
            if (slot->IsField() && slot->shape->kind != Kind::Record) {
                Fill(*slot->shape, owner, slot->name);
                continue;
            }
            // A property or record is read into a temporary value first, and set after it was read completely.
            const Type& type = *slot->shape->type;
            Temporary value(type);
            // The temporary may be half filled from a record that was lost, so it is replaced with
            // a fresh default before it is stored.
            if (!Fill(*slot->shape, value.Get(), slot->name)) type.assign(value.Get(), Temporary(type).Get());
            slot->IsField() ? type.assign(owner, value.Get()) : slot->member->write(owner, value.Get());
        }
    }

    void SkipMember(const Type& type) {
        if (!in.SkipNonMembers || (JsonMapper::UseNonMemberLog && JsonMapper::logFunc)) {
            const char* message = "The type {0} doesn't have the property '{1}'";
            if (!in.SkipNonMembers) Refuse(message, JsonTypeName(type), in.GetText());
            // logFunc is set at this point: with SkipNonMembers false the line above has thrown,
            // and otherwise the outer condition has checked it. Replies skip unknown members
            // silently.
            if (!isReply) JsonMapper::logFunc(Format(message, JsonTypeName(type), in.GetText()));
        }
        in.Skip();
    }

    void FillEntries(const JsonShape& shape, void* target) {
        const DictFunctions& dict = *shape.type->dict;
        dict.reset(target, false);
        // `count` is the map's expected size after each entry. If the map is smaller, a key is repeated.
        for (size_t count = 1; in.Read() && in.GetToken() != JsonToken::ObjectEnd; ++count) {
            switch (shape.key->kind) {
                case Kind::String:
                    // An entry with a null record is removed again, so the count steps back with
                    // it. In {"a":{},"b":null,"c":{}} the counts expected are 1, 2 and 2.
                    count -= !FillEntry(shape, target, count, std::string(in.GetText()));
                    break;
                case Kind::Text:
                    count -= !FillEntry(shape, target, count, Text(in.GetText()));
                    break;
                case Kind::Float:
                    count -= !FillEntry(shape, target, count, ParseKey<float>(shape));
                    break;
                case Kind::Double:
                    count -= !FillEntry(shape, target, count, ParseKey<double>(shape));
                    break;
                default: {
                    // Eight bytes have room for an integer key of any width. WriteInteger stores
                    // the key in the form of its own type, and the map reads it through the
                    // address.
                    int64_t key = 0;
                    WriteInteger(*shape.key->type, &key, ParseWholeKey(shape));
                    count -= !FillEntry(shape, target, count, key);
                }
            }
        }
    }

    template <class Key>
    bool FillEntry(const JsonShape& shape, void* target, size_t count, Key key) {
        const DictFunctions& dict = *shape.type->dict;
        void* value = dict.value(target, &key);
        // Asking for the value has inserted the key if it was new. An unchanged size means that it
        // was there before. The name must be used before the next Read, which may invalidate the
        // text.
        if (dict.size(target) != count)
            Refuse("An item with the same key has already been added. Key: {0}", in.GetText());
        in.Read();
        if (Fill(*shape.element, value, "dictionaryValue")) return true;
        dict.remove(target, &key);
        return false;
    }

    template <class Number>
    Number ParseKey(const JsonShape& shape) {
        if (auto number = ParseNumber<Number>(in.GetText())) return *number;
        Refuse("Dictionary key is no number [ type {0}, key = {1} ]", JsonTypeName(*shape.type), in.GetText());
    }

    int64_t ParseWholeKey(const JsonShape& shape) {
        const Type& type = *shape.key->type;
        std::optional<int64_t> key;
        if (type.kind == Kind::Enum) {
            // Unlike enumeration values, keys must match a name's case exactly. Numbers are
            // accepted here too.
            key = ParseEnum(type, in.GetText(), false);
            if (!key)
                Refuse(
                    "Dictionary key is undefined Enum [ type {0}, enumName = {1} ] ex = "
                    "Requested value '{1}' was not found.",
                    JsonTypeName(*shape.type), in.GetText());
        } else {
            key = ParseKey<int64_t>(shape);
        }
        // Without this check, 300 as a one-byte key would be stored as 44 and could collide with a
        // real 44.
        if (!FitsInto(type, *key)) Refuse("Dictionary key is too large for {0}", JsonTypeName(*shape.type));
        return *key;
    }

    static std::string Describe(const JsonShape& shape, const JsonSlot* reading) {
        if (shape.kind == Kind::Dict)
            return Format("dictionaryKeyType = {0}, dictionaryValueType = {1}", JsonTypeName(*shape.key->type),
                          JsonTypeName(*shape.element->type));
        // No known member was reached before the error, so only the type can be named.
        if (!reading) return "classType = " + JsonTypeName(*shape.type);
        return Format("classType = {0}, {1}Name = {2}, {1}Type = {3}", JsonTypeName(*shape.type),
                      reading->IsField() ? "field" : "property", reading->name, JsonTypeName(*reading->shape->type));
    }

    static void Report(Trouble trouble, const std::string& reason, const std::string& error = {}) {
        if (JsonMapper::troubleFunc) JsonMapper::troubleFunc(trouble, reason, error);
    }

    Source& in;
    const bool isReply;
};

// Reads the value at the reader's current token into a newly made target. Returns false if there is no usable value,
// for example for a null record. May also throw a Misfit.
template <class Source>
bool FillWhole(Source& reader, bool isReply, const Type& type, void* target, std::string_view name = "Root") {
    const JsonShape& shape = JsonShape::Of(type);
    // Null for a record, text, list, map or date is no value. For numbers, bools and enumerations
    // it goes on to Fill, which stores the default or refuses it.
    if (reader.GetToken() == JsonToken::Null && !IsPlain(type.kind)) return false;
    if (!Filler(reader, isReply).Fill(shape, target, name)) return false;
    // A list or map can also become none during Fill, for example when a wrong value in a reply
    // has cost the whole map.
    return !(type.kind == Kind::List && type.list->isNone(target)) &&
           !(type.kind == Kind::Dict && type.dict->isNone(target));
}

// Reads what the server has sent. Errors are reported, not thrown.
template <class Reader, class Source>
bool ReadSent(const Type& type, void* target, const Source& source) {
    // Catches syntax errors, and Misfits that no object has caught, such as a wrong element in an
    // outermost list of numbers. The target may be partly filled by then.
    try {
        Reader reader(source);
        return reader.Read() && FillWhole(reader, true, type, target);
    } catch (const JsonException& error) {
        if (JsonMapper::troubleFunc)
            JsonMapper::troubleFunc(Trouble::Lost, "classType = " + JsonTypeName(type), error.what());
        return false;
    }
}

// Sets one member for FillFromMembers. Records, lists and maps may come as JSON text, but numbers and bools may not.
// Enumerations, and integers other than int64_t, never fit.
void FillLoosely(const JsonSlot& slot, void* target, const Value& value) {
    const Type& type = *slot.shape->type;
    ValueReader reader(value);
    // Steps to the first token, where the Filler at the end has to start.
    reader.Read();
    if (IsPlain(type.kind)) {
        // Stricter than Filler: a float refuses a value of kind Double, and a double accepts
        // integers as well.
        bool fits = type.kind == Kind::Bool     ? value.IsBool()
                    : type.kind == Kind::Double ? value.IsNumber()
                    : type.kind == Kind::Float  ? value.IsNumber() && value.GetKind() != Value::Kind::Double
                                                : type.kind == Kind::Int64 && value.IsInt();
        if (!fits) throw Misfit("A " + JsonTypeName(type) + " can't hold " + value.ToString());
    } else if (type.kind == Kind::Text || type.kind == Kind::String) {
        // A text field takes other values too: 12 becomes "12", and a list or map becomes its
        // JSON. A text property takes nothing but text.
        if (!value.IsText() && !slot.IsField()) throw Misfit("A text property can't hold " + value.ToString());
        Text text = value.IsList() || value.IsMap() ? JsonMapper::ToJson(value) : value.ToString();
        type.kind == Kind::Text ? *static_cast<Text*>(target) = text : *static_cast<std::string*>(target) = text;
        return;
    } else if (value.IsText()) {
        // The result is not needed: for an empty text or "null" the target keeps its default.
        JsonMapper::ToObject(type, target, value.ToText());
        return;
    }
    Filler(reader, false).Fill(*slot.shape, target, slot.name);
}

}  // namespace

bool JsonMapper::ToObject(const Type& type, void* target, std::string_view text) {
    JsonReader reader(text);
    return ToObject(type, target, reader);
}

bool JsonMapper::ToObject(const Type& type, void* target, JsonReader& reader) {
    // Reads one value per call, so a text with several values can be read by calling this
    // repeatedly. False also means that the text has ended.
    return reader.Read() && FillWhole(reader, false, type, target);
}

bool JsonMapper::ReadValueByObject(const Type& type, void* target, std::string_view name, const Value& value) {
    ValueReader reader(value);
    return reader.Read() && FillWhole(reader, false, type, target, name);
}

bool JsonMapper::ReadReply(const Type& type, void* target, std::string_view text) {
    return ReadSent<JsonReader>(type, target, text);
}

bool JsonMapper::ToObjectByDic(const Type& type, void* target, const Value& value) {
    return ReadSent<ValueReader>(type, target, value);
}

bool JsonMapper::FillFromMembers(const Type& type, void* record, const Value& members) {
    for (const JsonSlot& slot : JsonShape::Of(type).requestSlots) {
        const Value& value = members[slot.name];
        // Members missing from the map keep what the record holds.
        if (slot.member->kind == MemberKind::ReadOnlyProperty || !members.Contains(slot.name)) continue;
        Temporary made(*slot.shape->type);
        try {
            // A null member leaves `made` at its default, which then replaces the record's value.
            if (!value.IsNone()) FillLoosely(slot, made.Get(), value);
        } catch (const JsonException&) {
            // Members set before this one keep their new values; the one that failed is untouched.
            return false;
        }
        void* owner = static_cast<char*>(record) + slot.offset;
        slot.IsField() ? slot.shape->type->assign(owner, made.Get()) : slot.member->write(owner, made.Get());
    }
    return true;
}

void JsonMapper::AddImporter(JsonToken from, const Type& type, Importer importer) {
    // Put at the front, where Import looks first, so the latest importer for a token replaces
    // earlier ones.
    JsonShape::Of(type).importers.insert(JsonShape::Of(type).importers.begin(), {from, std::move(importer)});
}

void JsonMapper::UnregisterImporters() {
    // The shapes themselves stay, and their types are read in the built-in way again.
    JsonShape::ForEach([](JsonShape& shape) { shape.importers.clear(); });
}
