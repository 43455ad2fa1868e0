// Finds the references in a component's fields, so that a copied component can refer to the copied objects.
#pragma once

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"

namespace References {

// Whether a value of this type can hold a Ref or an EventList anywhere inside.
bool CanHold(const Type& type);

// Calls visit(type, place) for every Ref and EventList inside a value. The order is the same for a copy of the value.
template <class F>
void ForEach(const Type& type, void* value, F&& visit) {
    if (RefType::From(type) || &type == &TypeOf<EventList>()) return visit(type, value);
    switch (type.kind) {
        case Kind::Record:
            for (const Type* at = &type; at; value = at->base ? at->toBase(value) : value, at = at->base)
                for (const Member& member : at->members)
                    if (member.kind == MemberKind::Field) ForEach(*member.type, member.In(value), visit);
            break;
        case Kind::List:
            if (!CanHold(*type.element)) break;
            for (size_t i = 0, count = type.list->size(value); i < count; ++i)
                ForEach(*type.element, type.list->at(value, i), visit);
            break;
        case Kind::Box:
            if (void* inside = type.box->get(value)) ForEach(*type.element, inside, visit);
            break;
        case Kind::Dict: {
            if (!CanHold(*type.element)) break;
            struct Context {
                const Type& type;
                F& visit;
            } context{*type.element, visit};
            type.dict->each(value, &context, [](void* all, const void*, const void* inside) {
                auto& [element, call] = *static_cast<Context*>(all);
                ForEach(element, const_cast<void*>(inside), call);
            });
            break;
        }
        default:
            break;
    }
}

}  // namespace References
