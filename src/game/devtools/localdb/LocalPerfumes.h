// The perfumes that a local player wears.
#pragma once

#include <cstdint>

enum class Ref_BuffDesc : int32_t;
enum class eVtDBUpdate : int32_t;
struct VtDBPerfume;

namespace LocalDB {

// Marks those whose time is over. True when there is a new one.
bool UpdatePerfumes(VtDBPerfume& perfumes, eVtDBUpdate updateKind);
int32_t GetBuffValue(const VtDBPerfume& perfumes, Ref_BuffDesc buffDesc);

}  // namespace LocalDB
