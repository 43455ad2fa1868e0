#include "game/devtools/localdb/LocalPerfumes.h"

#include "game/NotBuilt.h"

bool LocalDB::UpdatePerfumes(VtDBPerfume& perfumes, eVtDBUpdate updateKind) { return NotBuilt(false); }
int32_t LocalDB::GetBuffValue(const VtDBPerfume& perfumes, Ref_BuffDesc buffDesc) { return NotBuilt(0); }
