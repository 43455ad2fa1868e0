// Type descriptions for component members that are vectors, rotations, colours, or references to scene objects or
// assets. Include this file where a component is described with DESCRIBE.
#pragma once

#include "engine/base/GeometryTypes.h"
#include "engine/scene/Object.h"

// The type of a member Ref<T>. The inherited field `element` is the type of T, or null if T has no DESCRIBE.
struct RefType : Type {
    Object* (*get)(const void* ref);         // returns the target of the Ref<T> at `ref`
    bool (*set)(void* ref, Object* object);  // returns false and changes nothing if the object is not a T

    // Downcasts a Type; null if it is not a RefType.
    static const RefType* From(const Type& type) {
        return type.kind == Kind::Other && type.name == Mark ? static_cast<const RefType*>(&type) : nullptr;
    }
    static constexpr char Mark[] = "Ref";
};

template <class T>
struct describe::Holder<Ref<T>> {
    static constexpr bool isDescribed = requires { requires std::is_same_v<typename T::DescribedAs, T>; };

    static Object* Get(const void* ref) {
        T* object = static_cast<const Ref<T>*>(ref)->Get();
        if constexpr (std::is_base_of_v<Object, T>)
            return object;
        else
            return dynamic_cast<Object*>(object);
    }
    static bool Set(void* ref, Object* object) {
        Ref<T>& to = *static_cast<Ref<T>*>(ref);
        T* part = nullptr;
        if constexpr (isDescribed)
            part = object && object->GetType().Is(T::type) ? static_cast<T*>(object) : nullptr;
        else
            part = dynamic_cast<T*>(object);
        if (object && !part) return false;
        if constexpr (std::is_base_of_v<Object, T>)
            to = part;
        else
            to = part ? Ref<T>(part, *object) : Ref<T>();
        return true;
    }
    static constexpr RefType Make() {
        RefType type{Plain<Ref<T>>(RefType::Mark, Kind::Other), Get, Set};
        if constexpr (isDescribed) type.element = &T::type;
        return type;
    }
    static constexpr RefType type = Make();
};

// Parsers for types such as vectors and tiles, which have their own form in template files. Libraries add their own
// parsers at start-up.
namespace FieldForms {

// Parses `text` into `value`. Returns false if the text is invalid. The error message then says that `description` was
// expected, such as "two numbers".
using Read = bool (*)(std::string_view text, void* value);
struct Form {
    Read read;
    const char* description;
};
void Register(const Type& type, Read read, const char* description);
const Form* Find(const Type& type);

// Consumes one number, and the spaces before it, from the front of a text.
bool TakeNumber(std::string_view& text, float& number);

}  // namespace FieldForms
