// A dynamically typed value, as in JSON texts, server replies, pushes and message parameters. It is none, a bool, an
// integer, a double, a text, a list or an ordered map. It can also hold a copy of any record, enumeration, list or
// dictionary that has a Type.
//
// Reading it as the wrong type is safe: the result is none, zero or the caller's default.
#pragma once

#include <concepts>

#include "engine/base/Type.h"

class Value {
public:
    enum class Kind : uint8_t { None, Bool, Int, Float, Double, Text, List, Map, Described };
    using Items = List<Value>;
    using Members = Dict<std::string, Value>;

    Value() noexcept {}
    Value(std::nullptr_t) noexcept {}
    template <std::integral T>
    Value(T number) noexcept : kind(std::same_as<T, bool> ? Kind::Bool : Kind::Int) {
        whole = int64_t(number);
    }
    Value(float number) noexcept : kind(Kind::Float) { fraction = number; }
    Value(double number) noexcept : kind(Kind::Double) { fraction = number; }
    Value(const char* text);
    Value(std::string_view text);
    Value(std::string text);
    Value(Text text);        // if the text is none, the Value is none, too
    Value(Items items);      // if items.IsNone(), the Value is none, too
    Value(Members members);  // if the map is none, the Value is none, too
    Value(const Value& other);
    Value(Value&& other) noexcept : kind(other.kind), whole(other.whole) { other.kind = Kind::None; }
    Value& operator=(Value other) noexcept {
        std::swap(kind, other.kind);
        std::swap(whole, other.whole);
        return *this;
    }
    ~Value() {
        if (kind >= Kind::Text) Free();
    }

    static Value EmptyList() { return Value(Items::Empty()); }
    static Value EmptyMap() { return Value(Members::Empty()); }
    // Copies the object at `value` into a Value. For an enumeration, a record, a list or a dictionary, the Value gets
    // Kind::Described.
    static Value From(const Type& type, const void* value);
    template <class T>
    static Value Of(const T& value) {
        return From(TypeOf<T>(), &value);
    }

    Kind GetKind() const { return kind; }
    bool IsNone() const { return kind == Kind::None; }
    bool IsBool() const { return kind == Kind::Bool; }
    bool IsInt() const { return kind == Kind::Int; }
    bool IsNumber() const { return kind >= Kind::Int && kind <= Kind::Double; }
    bool IsText() const { return kind == Kind::Text; }
    bool IsList() const { return kind == Kind::List; }
    bool IsMap() const { return kind == Kind::Map; }

    // These return `otherwise` if the value has a different type. But ToDouble also converts integers, and ToInt also
    // converts doubles without a fraction.
    bool ToBool(bool otherwise = false) const { return kind == Kind::Bool ? whole != 0 : otherwise; }
    int64_t ToInt(int64_t otherwise = 0) const;
    double ToDouble(double otherwise = 0) const;
    const std::string& ToText() const;  // empty if it is not a text
    std::string ToText(std::string_view otherwise) const;
    // The value as text, such as "12", "True" or the name of an enumeration value. Lists, maps and records return only
    // the name of their type.
    std::string ToString() const;

    // The elements or members; none if the value is not a list or map.
    const Items& GetItems() const;
    const Members& GetMembers() const;
    // Mutable access. A value of another kind first becomes an empty list or map.
    Items& MakeItems();
    Members& MakeMembers();

    // How many elements or members there are.
    size_t size() const;
    // Returns an element by position, or a member by name. If it doesn't exist, returns a Value of the kind None.
    const Value& At(int64_t index) const;
    const Value& operator[](std::string_view name) const;
    // Mutable access to a member, which is appended if missing.
    Value& operator[](std::string_view name) { return MakeMembers()[std::string(name)]; }
    bool Contains(std::string_view name) const;
    void Add(Value item) { MakeItems().push_back(std::move(item)); }

    // The type and the address of the copy that Value::From made. Null for other kinds of value.
    const Type* GetDescribedType() const;
    const void* GetDescribed() const;

    // Compares kind and content. Two records are equal only if they are the same object.
    bool operator==(const Value& other) const;

private:
    struct Carried {
        const Type* type;
        std::shared_ptr<const void> value;  // never changed, so copies share it
    };
    void Free();

    Kind kind = Kind::None;
    union {
        int64_t whole = 0;  // also holds a bool
        double fraction;
        std::string* text;
        Items* items;
        Members* members;
        Carried* carried;
    };
};

template <>
struct describe::Builtin<Value> {
    static constexpr Type type = Plain<Value>("Value", Kind::Other);
};
