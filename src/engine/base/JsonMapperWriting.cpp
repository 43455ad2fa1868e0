#include <charconv>

#include "engine/base/Date.h"
#include "engine/base/Digits.h"
#include "engine/base/JsonShape.h"
#include "engine/base/Members.h"

namespace {

// Writes values of any described type (Type.h). `isRequest` chooses the format that the server reads.
class ValueWriter {
public:
    ValueWriter(JsonWriter& out, bool isRequest) : out(out), isRequest(isRequest) {}

    void Write(const JsonShape& shape, const void* value, int depth, bool isByName = false) {
        const Type& type = *shape.type;
        if (depth >= maxJsonDepth)
            throw JsonException("Max allowed object depth reached while trying to export from type " +
                                JsonTypeName(type));
        switch (shape.kind) {
            case Kind::Bool:
                return out.Write(*static_cast<const bool*>(value));
            case Kind::Int32:
                return out.Write(*static_cast<const int32_t*>(value));
            case Kind::Int64:
                return out.Write(*static_cast<const int64_t*>(value));
            case Kind::Float:
                return Write(*static_cast<const float*>(value));
            case Kind::Double:
                return Write(*static_cast<const double*>(value));
            case Kind::Text: {
                const Text& text = *static_cast<const Text*>(value);
                return text.IsNone() ? out.WriteNull() : out.Write(std::string_view(text));
            }
            case Kind::String:
                return out.Write(*static_cast<const std::string*>(value));
            case Kind::List:
                return WriteList(shape, value, depth);
            case Kind::Dict:
                return WriteDict(shape, value, depth, isByName);
            case Kind::Box: {
                const void* inner = type.box->get(value);
                return inner ? Write(*shape.element, inner, depth, isByName) : out.WriteNull();
            }
            default:
                break;
        }
        if (shape.exporter) return shape.exporter(value, out);
        switch (shape.kind) {
            case Kind::Enum:
                return WriteEnum(type, ReadInteger(type, value), isByName);
            case Kind::UInt64:
                return out.Write(*static_cast<const uint64_t*>(value));
            case Kind::Record:
                return WriteRecord(shape, value, depth);
            case Kind::Other:
                break;
            default:
                return out.Write(ReadInteger(type, value));
        }
        if (shape.isValue) return Write(*static_cast<const Value*>(value), depth);
        if (shape.isDate) return out.Write(std::to_string(static_cast<const Date*>(value)->ToUnixMilliseconds()));
        throw JsonException("Type " + JsonTypeName(type) + " has no JSON form");
    }

    void Write(const Value& value, int depth) {
        if (depth >= maxJsonDepth)
            throw JsonException("Max allowed object depth reached while trying to export from type Value");
        switch (value.GetKind()) {
            case Value::Kind::None:
                return out.WriteNull();
            case Value::Kind::Bool:
                return out.Write(value.ToBool());
            case Value::Kind::Int:
                return out.Write(value.ToInt());
            case Value::Kind::Float:
                return Write(float(value.ToDouble()));
            case Value::Kind::Double:
                return Write(value.ToDouble());
            case Value::Kind::Text:
                return out.Write(value.ToText());
            case Value::Kind::List:
                out.WriteArrayStart();
                for (const Value& item : value.GetItems()) Write(item, depth + 1);
                return out.WriteArrayEnd();
            case Value::Kind::Map:
                out.WriteObjectStart();
                for (auto& [name, member] : value.GetMembers()) {
                    out.WritePropertyName(name);
                    Write(member, depth + 1);
                }
                return out.WriteObjectEnd();
            case Value::Kind::Described:
                return Write(JsonShape::Of(*value.GetDescribedType()), value.GetDescribed(), depth);
        }
    }

private:
    void Write(float value) { isRequest ? out.WriteExact(value) : out.Write(value); }
    void Write(double value) { isRequest ? out.WriteExact(value) : out.Write(value); }

    void WriteEnum(const Type& type, int64_t value, bool isByName) {
        const char* name = isRequest || isByName ? type.NameOf(value) : nullptr;
        if (name) return out.Write(name);
        type.size == 8 ? out.Write(uint64_t(value)) : out.Write(value);
    }

    void WriteList(const JsonShape& shape, const void* value, int depth) {
        const ListFunctions& list = *shape.type->list;
        if (list.isNone(value)) return out.WriteNull();
        out.WriteArrayStart();
        size_t size = list.size(value);
        for (size_t i = 0; i < size; ++i) Write(*shape.element, list.at(const_cast<void*>(value), i), depth + 1);
        out.WriteArrayEnd();
    }

    void WriteDict(const JsonShape& shape, const void* value, int depth, bool isByName) {
        const DictFunctions& dict = *shape.type->dict;
        if (dict.isNone(value)) return out.WriteNull();
        struct Walk {
            ValueWriter& writer;
            const JsonShape& shape;
            int depth;
            bool isByName;
        } walk{*this, shape, depth, isByName};
        out.WriteObjectStart();
        dict.each(value, &walk, [](void* context, const void* key, const void* entry) {
            auto& [writer, shape, depth, isByName] = *static_cast<Walk*>(context);
            writer.WriteKey(*shape.key->type, key, isByName);
            writer.Write(*shape.element, entry, depth + 1);
        });
        out.WriteObjectEnd();
    }

    void WriteKey(const Type& type, const void* key, bool isByName) {
        char digits[32];
        switch (type.kind) {
            case Kind::Text:
            case Kind::String:
                return out.WritePropertyName(*static_cast<const std::string*>(key));
            case Kind::Float:
                return out.WritePropertyName(ToGeneralText(*static_cast<const float*>(key)));
            case Kind::Double:
                return out.WritePropertyName(ToGeneralText(*static_cast<const double*>(key)));
            case Kind::Enum:
                if (const char* name = isRequest || isByName ? type.NameOf(ReadInteger(type, key)) : nullptr)
                    return out.WritePropertyName(name);
                break;
            case Kind::Record:
            case Kind::List:
            case Kind::Dict:
            case Kind::Box:
            case Kind::Other:
                throw JsonException("Type " + JsonTypeName(type) + " can't be a dictionary key");
            default:
                break;
        }
        out.WritePropertyName({digits, std::to_chars(digits, digits + sizeof digits, ReadInteger(type, key)).ptr});
    }

    void WriteRecord(const JsonShape& shape, const void* record, int depth) {
        out.WriteObjectStart();
        for (const JsonSlot& slot : isRequest ? shape.requestSlots : shape.slots) {
            const void* owner = static_cast<const char*>(record) + slot.offset;
            out.WriteMemberName(slot.quoted);
            if (slot.IsField()) {
                Write(*slot.shape, owner, depth + 1, slot.isByName);
            } else {
                Temporary value(*slot.shape->type);
                slot.member->read(owner, value.Get());
                Write(*slot.shape, value.Get(), depth + 1, slot.isByName);
            }
        }
        out.WriteObjectEnd();
    }

    JsonWriter& out;
    const bool isRequest;
};

}  // namespace

std::string JsonMapper::ToJson(const Type& type, const void* value) {
    // One writer serves all calls and keeps its memory. Calls from within an exporter get a writer of their own.
    static thread_local JsonWriter shared;
    static thread_local bool busy = false;
    JsonWriter own;
    JsonWriter& writer = busy ? own : shared;
    struct Guard {
        bool outer = std::exchange(busy, true);
        ~Guard() { busy = outer; }
    } guard;
    writer.Reset();
    ToJson(type, value, writer);
    return std::string(writer.ToString());
}

void JsonMapper::ToJson(const Type& type, const void* value, JsonWriter& writer) {
    ValueWriter(writer, false).Write(JsonShape::Of(type), value, 0);
}

Value JsonMapper::MakeChildObjectDic(const Type& type, const void* record) {
    if (!record) return {};
    Value body = Value::EmptyMap();
    for (const JsonSlot& slot : JsonShape::Of(type).requestSlots) {
        if (slot.member->kind == MemberKind::ReadOnlyProperty) continue;
        const void* owner = static_cast<const char*>(record) + slot.offset;
        Value& member = body[slot.name];
        if (slot.IsField()) {
            member = Value::From(*slot.shape->type, owner);
        } else {
            Temporary value(*slot.shape->type);
            slot.member->read(owner, value.Get());
            member = Value::From(*slot.shape->type, value.Get());
        }
    }
    return body;
}

void JsonMapper::ToRequestJson(const Value& value, JsonWriter& writer) { ValueWriter(writer, true).Write(value, 0); }

void JsonMapper::WriteByName(const Type& type, std::string_view member) {
    for (JsonSlot& slot : JsonShape::Of(type).slots)
        if (slot.name == member) slot.isByName = true;
}

void JsonMapper::AddExporter(const Type& type, Exporter exporter) {
    JsonShape::Of(type).exporter = std::move(exporter);
}

void JsonMapper::UnregisterExporters() {
    JsonShape::ForEach([](JsonShape& shape) { shape.exporter = nullptr; });
}
