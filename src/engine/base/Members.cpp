/*
 * Copies one object into another by walking the source's members and looking up each name in the
 * target's type.
 */
#include "engine/base/Members.h"

#include <exception>

void CopyTo(const Type& toType, void* to, const Type& fromType, const void* from) {
    if (!to || !from) return;
    auto copy = [&](const Member& member, void* owner) {
        void* target = to;
        // Find moves `target` to the base part that declares the twin, so the offset or setter
        // below gets the right address.
        const Member* twin = toType.Find(member.name, target);
        if (!twin || twin->type != member.type || twin->kind == MemberKind::ReadOnlyProperty || !member.type->assign)
            return;
        auto put = [&](const void* value) {
            twin->kind == MemberKind::Field ? twin->type->assign(twin->In(target), value) : twin->write(target, value);
        };
        if (member.kind == MemberKind::Field) return put(member.In(owner));
        Temporary value(*member.type);
        member.read(owner, value.Get());
        put(value.Get());
    };
    // The const_cast is safe, since the members are only read.
    ForEachMember(fromType, const_cast<void*>(from), [&](const Member& member, void* owner) {
        // The try is inside the visit, so a setter that throws ends only its own member's copy.
        try {
            copy(member, owner);
        } catch (const std::exception&) {
        }
    });
}
