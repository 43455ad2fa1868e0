// The perfumes that a local player wears. There is at most one from each buff group.
#pragma once

#include "generated/net/localitems.h"

enum class Ref_BuffDesc : int32_t;
enum class eVtDBUpdate : int32_t;
struct VtDBPerfume;

namespace LocalDB {

// Puts on the perfume `itemId`, which replaces any worn perfume of its buff group. Also takes off `removeItemId`. The
// bag doesn't change.
RES_USE_PERFUME_eResult UsePerfume(VtDBPerfume& perfumes, int32_t itemId, int32_t removeItemId = 0);
RES_REMOVE_PERFUME_eResult RemovePerfume(VtDBPerfume& perfumes, int32_t itemId);
// Marks perfumes that have expired, and returns whether it has marked any. The buff of a marked perfume still works
// until ExpiredPerfume removes the perfume.
bool UpdatePerfumes(VtDBPerfume& perfumes, eVtDBUpdate updateKind);
void ExpiredPerfume(VtDBPerfume& perfumes);
int32_t GetBuffValue(const VtDBPerfume& perfumes, Ref_BuffDesc buffDesc);

}  // namespace LocalDB
