// Walking the members of described objects, for whoever needs no more than that.
#pragma once

#include "engine/base/Type.h"

// A value of a type known at run time, while a property is read or written.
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

// Copies the members that both objects have by the same name and type; fields and properties take each
// other's values. A member that refuses its value is passed over. Does nothing without one of the objects.
void CopyTo(const Type& toType, void* to, const Type& fromType, const void* from);
template <class To, class From>
void CopyTo(To& to, const From& from) {
    CopyTo(TypeOf<To>(), &to, TypeOf<From>(), &from);
}
