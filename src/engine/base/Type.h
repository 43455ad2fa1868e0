// Reflection. A Type lists the name, the base and the members of a type. All code that visits members by name uses
// Types: JSON, XML files, copying between records, data binding, templates and the inspector.
//
// A record is a plain struct, a class has virtual functions. Each contains a macro that declares its description, and
// one source file describes its members:
//
//     struct UserMoney {                                class CDProfile : public CDBase {
//         int64_t gold = 0;                                 CLASS_TYPE(CDProfile)
//         RECORD_TYPE(UserMoney)                            ...
//     };                                                };
//     DESCRIBE(UserMoney, void, FIELD(gold))            DESCRIBE(CDProfile, CDBase, FIELD(money), PROPERTY(Level))
//
// Descriptions are constant data: they cost nothing at start and little to compile.
#pragma once

#include <cstddef>
#include <span>

#include "engine/base/Containers.h"

struct Type;

enum class Kind : uint8_t {
    Bool,
    Int8,
    UInt8,
    Int16,
    UInt16,
    Int32,
    UInt32,
    Int64,
    UInt64,
    Float,
    Double,
    Text,    // the class Text, which has IsNone()
    String,  // std::string, which can't be none, unlike Text
    Enum,
    Record,  // a struct or class whose members are listed (see DESCRIBE)
    List,
    Dict,
    Box,
    Other  // any other type, such as Date. Only code that knows the type can handle it
};

// Fields are stored data; properties are read, and perhaps written, through the class's functions.
enum class MemberKind : uint8_t { Field, Property, ReadOnlyProperty };

struct Member {
    const char* name;
    const Type* type;
    MemberKind kind = MemberKind::Field;
    uint32_t offset = 0;                                     // fields only
    void (*read)(const void* owner, void* value) = nullptr;  // for properties; `value` must be constructed already
    void (*write)(void* owner, const void* value) = nullptr;

    void* In(void* owner) const { return static_cast<char*>(owner) + offset; }
    const void* In(const void* owner) const { return static_cast<const char*>(owner) + offset; }
};

struct EnumValue {
    const char* name;
    int64_t value;
};

struct ListFunctions {
    bool (*isNone)(const void* list);
    size_t (*size)(const void* list);
    void* (*at)(void* list, size_t index);
    void (*reset)(void* list, bool none);  // empties the list, and makes isNone return `none`
    void* (*append)(void* list);           // adds a default element
    void (*reserve)(void* list, size_t count);
    void (*removeLast)(void* list);
};

struct DictFunctions {
    bool (*isNone)(const void* dict);
    size_t (*size)(const void* dict);
    void (*reset)(void* dict, bool none);
    void* (*value)(void* dict, const void* key);  // the key's value, which is added if missing
    void (*each)(const void* dict, void* context, void (*visit)(void* context, const void* key, const void* value));
    void (*remove)(void* dict, const void* key);
};

struct BoxFunctions {
    void* (*get)(const void* box);  // null if the box is empty
    void* (*make)(void* box);
    void (*reset)(void* box);
};

struct Type {
    const char* name;  // without a namespace
    Kind kind;
    uint32_t size = 0;
    uint32_t align = 0;
    void (*construct)(void* at) = nullptr;  // null for abstract classes and those without a default constructor
    void (*destroy)(void* at) = nullptr;
    void (*assign)(void* to, const void* from) = nullptr;  // null if the type cannot be copied

    const Type* base = nullptr;
    void* (*toBase)(void* object) = nullptr;
    std::span<const Member> members;  // own members in declared order, without the base's

    std::span<const EnumValue> values;  // of an enumeration, in declared order
    const Type* key = nullptr;          // of a dictionary
    const Type* element = nullptr;      // of a list, dictionary or Box
    const ListFunctions* list = nullptr;
    const DictFunctions* dict = nullptr;
    const BoxFunctions* box = nullptr;
    bool observable = false;  // whether this is an Observable; `element` is then the type of its value

    // Whether this type is `other` or derives from `other`.
    bool Is(const Type& other) const;
    // Finds a member by exact name. If a base class declares it, `object` is set to that class's part of the object.
    const Member* Find(std::string_view name, void*& object) const;
    // Finds a described record, class or enumeration by its name. Null if there is none.
    static const Type* ByName(std::string_view name);
    // All described types that derive from `base`, and `base` itself, sorted by name.
    static std::vector<const Type*> AllOf(const Type& base);

    // The name of an enumeration's value, or null.
    const char* NameOf(int64_t value) const;
    // The enumeration's value with exactly this name, or none.
    std::optional<int64_t> ValueOf(std::string_view name) const;
};

// Read and write an integer or enumeration of any width through a pointer.
int64_t ReadInteger(const Type& type, const void* value);
void WriteInteger(const Type& type, void* value, int64_t number);

namespace describe {

template <class T>
inline constexpr const Type* declared = nullptr;  // ENUM_TYPE and PLAIN_TYPE specialize this for their types

template <class T>
void Construct(void* at) {
    T* made = new (at) T();
    if constexpr (requires { made->template Constructed<T>(made); }) made->template Constructed<T>(made);
}
template <class T>
void Destroy(void* at) {
    static_cast<T*>(at)->~T();
}
template <class T>
void Assign(void* to, const void* from) {
    *static_cast<T*>(to) = *static_cast<const T*>(from);
}

template <class T>
constexpr Type Plain(const char* name, Kind kind) {
    Type type{name, kind, sizeof(T), alignof(T)};
    if constexpr (std::is_default_constructible_v<T>) type.construct = Construct<T>;
    if constexpr (std::is_destructible_v<T>) type.destroy = Destroy<T>;
    if constexpr (std::is_copy_assignable_v<T>) type.assign = Assign<T>;
    return type;
}

template <class T>
struct Builtin;
#define VT_BUILTIN(CPP, NAME, KIND)                                \
    template <>                                                    \
    struct Builtin<CPP> {                                          \
        static constexpr Type type = Plain<CPP>(NAME, Kind::KIND); \
    };
VT_BUILTIN(bool, "bool", Bool)
VT_BUILTIN(int8_t, "int8", Int8)
VT_BUILTIN(uint8_t, "uint8", UInt8)
VT_BUILTIN(int16_t, "int16", Int16)
VT_BUILTIN(uint16_t, "uint16", UInt16)
VT_BUILTIN(int32_t, "int32", Int32)
VT_BUILTIN(uint32_t, "uint32", UInt32)
VT_BUILTIN(int64_t, "int64", Int64)
VT_BUILTIN(uint64_t, "uint64", UInt64)
VT_BUILTIN(float, "float", Float)
VT_BUILTIN(double, "double", Double)
VT_BUILTIN(Text, "Text", Text)
VT_BUILTIN(std::string, "string", String)
#undef VT_BUILTIN

template <class T>
struct Holder;  // describes class templates, such as List, Dict and Box below

template <class T>
constexpr const Type* Of() {
    if constexpr (declared<T> != nullptr) {
        return declared<T>;
    } else if constexpr (std::is_enum_v<T>) {
        static_assert(declared<T> != nullptr, "an enumeration is declared with ENUM_TYPE");
    } else if constexpr (requires { typename T::DescribedAs; }) {
        static_assert(std::is_same_v<typename T::DescribedAs, T>, "each described class names itself");
        return &T::type;
    } else if constexpr (requires { Holder<T>::type; }) {
        return &Holder<T>::type;
    } else {
        return &Builtin<T>::type;
    }
}

template <class T>
struct Holder<List<T>> {
    using L = List<T>;
    static constexpr ListFunctions functions{[](const void* l) { return static_cast<const L*>(l)->IsNone(); },
                                             [](const void* l) { return static_cast<const L*>(l)->size(); },
                                             [](void* l, size_t i) -> void* { return &(*static_cast<L*>(l))[i]; },
                                             [](void* l, bool none) { *static_cast<L*>(l) = none ? L() : L::Empty(); },
                                             [](void* l) -> void* { return &static_cast<L*>(l)->emplace_back(); },
                                             [](void* l, size_t n) { static_cast<L*>(l)->reserve(n); },
                                             [](void* l) { static_cast<L*>(l)->pop_back(); }};
    static constexpr Type Make() {
        Type type = Plain<L>("List", Kind::List);
        type.element = Of<T>();
        type.list = &functions;
        return type;
    }
    static constexpr Type type = Make();
};

template <class K, class V>
struct Holder<Dict<K, V>> {
    using D = Dict<K, V>;
    static constexpr DictFunctions functions{
        [](const void* d) { return static_cast<const D*>(d)->IsNone(); },
        [](const void* d) { return static_cast<const D*>(d)->size(); },
        [](void* d, bool none) { *static_cast<D*>(d) = none ? D() : D::Empty(); },
        [](void* d, const void* key) -> void* { return &(*static_cast<D*>(d))[*static_cast<const K*>(key)]; },
        [](const void* d, void* context, void (*visit)(void*, const void*, const void*)) {
            for (auto& [key, value] : *static_cast<const D*>(d)) visit(context, &key, &value);
        },
        [](void* d, const void* key) { static_cast<D*>(d)->Remove(*static_cast<const K*>(key)); }};
    static constexpr Type Make() {
        Type type = Plain<D>("Dict", Kind::Dict);
        type.key = Of<K>();
        type.element = Of<V>();
        type.dict = &functions;
        return type;
    }
    static constexpr Type type = Make();
};

template <class T>
struct Holder<Box<T>> {
    using B = Box<T>;
    static constexpr BoxFunctions functions{[](const void* b) -> void* { return static_cast<const B*>(b)->Get(); },
                                            [](void* b) -> void* { return &static_cast<B*>(b)->Make(); },
                                            [](void* b) { *static_cast<B*>(b) = B(); }};
    static constexpr Type Make() {
        Type type = Plain<B>("Box", Kind::Box);
        type.element = Of<T>();
        type.box = &functions;
        return type;
    }
    static constexpr Type type = Make();
};

// A class's members. Arrays convert to this type, because their conversion to std::span is slow to compile.
struct MemberArray {
    constexpr MemberArray() = default;
    constexpr MemberArray(const Member* first, size_t count) : span(first, count) {}
    template <size_t N>
    constexpr MemberArray(const Member (&members)[N]) : MemberArray(members, N) {}
    std::span<const Member> span;
};

template <class Self, class BaseClass>
constexpr Type Class(const char* name, MemberArray members) {
    Type type = Plain<Self>(name, Kind::Record);
    type.members = members.span;
    if constexpr (!std::is_void_v<BaseClass>) {
        type.base = Of<BaseClass>();
        type.toBase = [](void* object) -> void* { return static_cast<BaseClass*>(static_cast<Self*>(object)); };
    }
    return type;
}

template <class T>
constexpr Member Field(const char* name, size_t offset) {
    return {name, Of<T>(), MemberKind::Field, uint32_t(offset)};
}

// A property with a getter and perhaps a setter: `T GetName() const` and `void SetName(T)`.
template <class Self, auto Get, auto Set>
constexpr Member Property(const char* name) {
    using T = std::remove_cvref_t<decltype((std::declval<const Self&>().*Get)())>;
    Member member{name, Of<T>(), MemberKind::ReadOnlyProperty};
    member.read = [](const void* o, void* v) { *static_cast<T*>(v) = (static_cast<const Self*>(o)->*Get)(); };
    if constexpr (!std::is_null_pointer_v<decltype(Set)>) {
        member.kind = MemberKind::Property;
        member.write = [](void* o, const void* v) { (static_cast<Self*>(o)->*Set)(*static_cast<const T*>(v)); };
    }
    return member;
}

struct Registration {
    explicit Registration(const Type& type);
    explicit Registration(std::span<const Type* const> types);
};

}  // namespace describe

template <class T>
const Type& TypeOf() {
    return *describe::Of<T>();
}

// Goes inside a struct without virtual functions. The members after it are public.
#define RECORD_TYPE(NAME)     \
public:                       \
    using DescribedAs = NAME; \
    struct Description;       \
    static const Type type;

// Goes inside a class whose objects report their run-time type by GetType. The members after it are private.
#define CLASS_TYPE(NAME)                                                                            \
public:                                                                                             \
    using DescribedAs = NAME;                                                                       \
    struct Description;                                                                             \
    static const Type type;                                                                         \
    _Pragma("clang diagnostic push")                                                                \
        _Pragma("clang diagnostic ignored \"-Winconsistent-missing-override\"") virtual const Type& \
        GetType() const {                                                                           \
        return type;                                                                                \
    }                                                                                               \
_Pragma("clang diagnostic pop")                                                                     \
                                                                                                    \
    private:

// Like RECORD_TYPE, but goes outside the struct and adds no members, so that no names can clash. The generated schema
// code uses PLAIN_TYPE.
#define PLAIN_TYPE(NAME)           \
    extern const Type NAME##_type; \
    template <>                    \
    inline constexpr const Type* describe::declared<NAME> = &NAME##_type;

// Declares a record's constructors, assignments and destructor. One source file defines them, mostly with
// RECORD_LIFE_HERE. Other files then compile faster and needn't include the types of the record's members.
#define RECORD_LIFE(NAME)             \
    NAME();                           \
    NAME(const NAME&);                \
    NAME(NAME&&) noexcept;            \
    NAME& operator=(const NAME&);     \
    NAME& operator=(NAME&&) noexcept; \
    ~NAME();
#define RECORD_LIFE_HERE(NAME)                        \
    NAME::NAME() = default;                           \
    NAME::NAME(const NAME&) = default;                \
    NAME::NAME(NAME&&) noexcept = default;            \
    NAME& NAME::operator=(const NAME&) = default;     \
    NAME& NAME::operator=(NAME&&) noexcept = default; \
    NAME::~NAME() = default;

// To describe an enumeration, write ENUM_TYPE after it, outside all namespaces, and ENUM_VALUES in one source file.
#define ENUM_TYPE(NAME) PLAIN_TYPE(NAME)

#define ENUM_VALUES(NAME, ...)                                  \
    static constexpr EnumValue NAME##_values[] = {__VA_ARGS__}; \
    constexpr Type describe_##NAME() {                          \
        Type type = describe::Plain<NAME>(#NAME, Kind::Enum);   \
        type.values = NAME##_values;                            \
        return type;                                            \
    }                                                           \
    constinit const Type NAME##_type = describe_##NAME();       \
    static const describe::Registration NAME##_registration(NAME##_type);

// Put this into one source file, and list the members in declared order, as FIELD(x), PROPERTY(X) or READONLY(X).
#define DESCRIBE(NAME, BASE, ...)                                                                     \
    struct NAME::Description {                                                                        \
        using Self = NAME;                                                                            \
        static constexpr Member members[] = {__VA_ARGS__};                                            \
    };                                                                                                \
    constinit const Type NAME::type = describe::Class<NAME, BASE>(#NAME, NAME::Description::members); \
    static const describe::Registration NAME##_registration(NAME::type);
#define DESCRIBE_EMPTY(NAME, BASE)                                            \
    struct NAME::Description {};                                              \
    constinit const Type NAME::type = describe::Class<NAME, BASE>(#NAME, {}); \
    static const describe::Registration NAME##_registration(NAME::type);

#define FIELD(NAME) describe::Field<decltype(Self::NAME)>(#NAME, offsetof(Self, NAME))
#define PROPERTY(NAME) describe::Property<Self, &Self::Get##NAME, &Self::Set##NAME>(#NAME)
#define READONLY(NAME) describe::Property<Self, &Self::Get##NAME, nullptr>(#NAME)
