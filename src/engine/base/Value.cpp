/*
 * Implements a value that can be nothing, a bool, a number, a text, a list, a map or a copy of any
 * described object. `kind` says which member is in use, so it is checked before a pointer is
 * followed. Texts, lists, maps and carried objects are on the heap and belong to one Value, but
 * the object inside a Carried is shared between copies. Reading the wrong kind or a missing
 * element gives a fallback or an empty value instead of an error, so lookups can be chained.
 */
#include "engine/base/Value.h"

#include <cmath>

#include "engine/base/Digits.h"

namespace {

// At and operator[] return a reference to this one object when there is nothing to find.
const Value noValue;

}  // namespace

Value::Value(const char* from) : Value(Text(from)) {}

Value::Value(std::string_view from) : Value(std::string(from)) {}

// A std::string can't be none, so an empty one still makes a Value of kind Text.
Value::Value(std::string from) : kind(Kind::Text) { text = new std::string(std::move(from)); }

Value::Value(Text from) {
    // A none Text leaves the Value without a kind of its own, unlike an empty one. The list and
    // map constructors do the same.
    if (from.IsNone()) return;
    text = new std::string(std::move(static_cast<std::string&>(from)));
    kind = Kind::Text;
}

Value::Value(Items from) {
    if (from.IsNone()) return;
    items = new Items(std::move(from));
    kind = Kind::List;
}

Value::Value(Members from) {
    if (from.IsNone()) return;
    members = new Members(std::move(from));
    kind = Kind::Map;
}

// Kinds that own nothing on the heap are complete after these initializers; the switch replaces
// the pointer for the others, so that no two Values delete the same object.
Value::Value(const Value& other) : kind(other.kind), whole(other.whole) {
    switch (kind) {
        case Kind::Text:
            text = new std::string(*other.text);
            break;
        case Kind::List:
            items = new Items(*other.items);
            break;
        case Kind::Map:
            members = new Members(*other.members);
            break;
        case Kind::Described:
            // Copies the type pointer and the shared pointer, not the described object itself.
            carried = new Carried(*other.carried);
            break;
        default:
            break;
    }
}

void Value::Free() {
    switch (kind) {
        case Kind::Text:
            delete text;
            break;
        case Kind::List:
            delete items;
            break;
        case Kind::Map:
            delete members;
            break;
        case Kind::Described:
            delete carried;
            break;
        default:
            break;
    }
    // Makes a second call harmless, since the pointer just deleted is no longer considered in use.
    kind = Kind::None;
}

// Simple types become the matching kind, and a Box becomes its content. Enumerations, records and
// lists or dictionaries that aren't none are carried as a copy, so later changes to the original
// don't show.
Value Value::From(const Type& type, const void* from) {
    switch (type.kind) {
        case ::Kind::Bool:
            return *static_cast<const bool*>(from);
        case ::Kind::Int8:
        case ::Kind::UInt8:
        case ::Kind::Int16:
        case ::Kind::UInt16:
        case ::Kind::Int32:
        case ::Kind::UInt32:
        case ::Kind::Int64:
        case ::Kind::UInt64:
            return ReadInteger(type, from);
        case ::Kind::Float:
            return *static_cast<const float*>(from);
        case ::Kind::Double:
            return *static_cast<const double*>(from);
        case ::Kind::Text:
            return *static_cast<const Text*>(from);
        case ::Kind::String:
            return *static_cast<const std::string*>(from);
        case ::Kind::List:
            if (type.list->isNone(from)) return {};
            break;
        case ::Kind::Dict:
            if (type.dict->isNone(from)) return {};
            break;
        case ::Kind::Box: {
            const void* inner = type.box->get(from);
            return inner ? From(*type.element, inner) : Value();
        }
        default:
            break;
    }
    // A Value inside a described object is copied as it is; otherwise it would be wrapped in a
    // second one.
    if (&type == &TypeOf<Value>()) return *static_cast<const Value*>(from);
    if (!type.construct || !type.assign || !type.destroy) return {};

    void* copy = ::operator new(type.size, std::align_val_t(type.align));
    type.construct(copy);
    // Takes ownership before the assignment, so the copy is destroyed and freed if assign throws.
    // The deleter keeps a reference to `type`, which must therefore outlive every Value that
    // shares the copy.
    std::shared_ptr<const void> shared(copy, [&type](void* old) {
        type.destroy(old);
        ::operator delete(old, std::align_val_t(type.align));
    });
    type.assign(copy, from);
    Value value;
    // `kind` is set only after the allocation, so if that throws, `value` has nothing to free.
    value.carried = new Carried{&type, std::move(shared)};
    value.kind = Kind::Described;
    return value;
}

int64_t Value::ToInt(int64_t otherwise) const {
    if (kind == Kind::Int) return whole;
    // Accepts whole numbers only: 3.0 gives 3, but 3.5 gives `otherwise`. NaN fails the comparison
    // with itself, and infinity fails the range check. The upper bound is exclusive because 2^63
    // doesn't fit into an int64_t.
    bool exact = (kind == Kind::Double || kind == Kind::Float) && fraction == std::trunc(fraction) &&
                 fraction >= -0x1p63 && fraction < 0x1p63;
    return exact ? int64_t(fraction) : otherwise;
}

double Value::ToDouble(double otherwise) const {
    // Integers beyond 2^53 may be rounded here.
    if (kind == Kind::Int) return double(whole);
    return kind == Kind::Double || kind == Kind::Float ? fraction : otherwise;
}

// The reference points into this Value, or to a shared empty string for other kinds, so it mustn't
// be kept once the Value changes. The overload below returns a copy instead.
const std::string& Value::ToText() const {
    static const std::string empty;
    return kind == Kind::Text ? *text : empty;
}

std::string Value::ToText(std::string_view otherwise) const {
    return kind == Kind::Text ? *text : std::string(otherwise);
}

std::string Value::ToString() const {
    switch (kind) {
        case Kind::None:
            return "Uninitialized JsonData";
        case Kind::Bool:
            return whole ? "True" : "False";
        case Kind::Int:
            return std::to_string(whole);
        case Kind::Float:
            // As a double, 0.1f is 0.10000000149011612, so the number is passed on as the float it
            // was.
            return ToGeneralText(float(fraction));
        case Kind::Double:
            return ToGeneralText(fraction);
        case Kind::Text:
            return *text;
        case Kind::List:
            return "JsonData array";
        case Kind::Map:
            return "JsonData object";
        case Kind::Described:
            break;
    }
    // Only Described gets here. A record gives its type's name; an enumeration gives the value's
    // name, or the number if no name is listed for it.
    if (carried->type->kind != ::Kind::Enum) return carried->type->name;
    int64_t number = ReadInteger(*carried->type, carried->value.get());
    const char* name = carried->type->NameOf(number);
    return name ? name : std::to_string(number);
}

const Value::Items& Value::GetItems() const {
    static const Items none;
    return kind == Kind::List ? *items : none;
}

const Value::Members& Value::GetMembers() const {
    static const Members none;
    return kind == Kind::Map ? *members : none;
}

Value::Items& Value::MakeItems() {
    // Any other content is dropped: a Value holding 5 becomes an empty list. A Value that is a
    // list already keeps its items.
    if (kind != Kind::List) *this = EmptyList();
    return *items;
}

Value::Members& Value::MakeMembers() {
    if (kind != Kind::Map) *this = EmptyMap();
    return *members;
}

// A text counts as 0, whatever its length.
size_t Value::size() const { return kind == Kind::List ? items->size() : kind == Kind::Map ? members->size() : 0; }

const Value& Value::At(int64_t index) const {
    const Value* item = GetItems().At(index);
    return item ? *item : noValue;
}

const Value& Value::operator[](std::string_view name) const {
    // Must come first, since `members` is meaningful for maps only.
    if (kind != Kind::Map) return noValue;
    const Value* member = members->Find(std::string(name));
    return member ? *member : noValue;
}

// Tells a missing member from one that is present but holds nothing; operator[] gives an empty
// value for both.
bool Value::Contains(std::string_view name) const { return kind == Kind::Map && members->Contains(std::string(name)); }

const Type* Value::GetDescribedType() const { return kind == Kind::Described ? carried->type : nullptr; }

// The object lives as long as some Value still shares it.
const void* Value::GetDescribed() const { return kind == Kind::Described ? carried->value.get() : nullptr; }

bool Value::operator==(const Value& other) const {
    // Numbers of different kinds are never equal, so the integer 1 differs from the double 1.0.
    if (kind != other.kind) return false;
    switch (kind) {
        case Kind::None:
            return true;
        case Kind::Bool:
        case Kind::Int:
            return whole == other.whole;
        case Kind::Float:
        case Kind::Double:
            return fraction == other.fraction;
        case Kind::Text:
            return *text == *other.text;
        case Kind::List:
            return *items == *other.items;
        case Kind::Map:
            return *members == *other.members;
        case Kind::Described:
            break;
    }
    if (carried->type != other.carried->type) return false;
    // Other described objects are equal only if both Values share the same copy. Two calls of From
    // on one record give unequal Values, while a Value and its copy are equal.
    if (carried->type->kind != ::Kind::Enum) return carried->value == other.carried->value;
    return ReadInteger(*carried->type, carried->value.get()) == ReadInteger(*carried->type, other.carried->value.get());
}
