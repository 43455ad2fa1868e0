// The changes that an operation made to a keyed collection, such as the inventory. If a member's IsNone() is true,
// there were no changes of that kind.
#pragma once

#include "engine/base/Type.h"

template <class K, class V>
struct ModifiedInfo {
    Dict<K, V> added;
    Dict<K, V> updated;  // each value is the full new state: a stack's new count, not the difference
    List<K> removed;
    RECORD_TYPE(ModifiedInfo)
};

template <class K, class V>
struct ModifiedInfo<K, V>::Description {
    using Self = ModifiedInfo;
    static constexpr Member MEMBERS[] = {FIELD(added), FIELD(updated), FIELD(removed)};
};
template <class K, class V>
constinit const Type ModifiedInfo<K, V>::type =
    describe::Class<ModifiedInfo, void>("ModifiedInfo", Description::MEMBERS);
