// Helpers that visit or copy an object's members, as its type description lists them.
#pragma once

#include "engine/base/Type.h"

// Holds a value of a run-time type while a property is read or written.
class Temporary {
public:
    explicit Temporary(const Type& type) : type(type), value(::operator new(type.size, std::align_val_t(type.align))) {
        type.construct(value);
    }
    Temporary(const Temporary&) = delete;
    Temporary& operator=(const Temporary&) = delete;
    ~Temporary() {
        type.destroy(value);
        ::operator delete(value, std::align_val_t(type.align));
    }
    void* Get() const { return value; }

private:
    const Type& type;
    void* value;
};

// Calls visit(member, owner) for the type's own members in order, then for those of its base, and so on. The
// owner is the part of the object that has the member.
template <class Visit>
void ForEachMember(const Type& type, void* object, Visit visit) {
    for (const Type* part = &type; part; part = part->base) {
        for (const Member& member : part->members) visit(member, object);
        if (part->base) object = part->toBase(object);
    }
}

// Copies the members that have the same name and type in both objects, whether fields or properties. A member that
// rejects its value is skipped. Does nothing if either object is null.
void CopyTo(const Type& toType, void* to, const Type& fromType, const void* from);
template <class To, class From>
void CopyTo(To& to, const From& from) {
    CopyTo(TypeOf<To>(), &to, TypeOf<From>(), &from);
}
