#include "game/dress/CDPerfume.h"

#include "game/NotBuilt.h"

DESCRIBE(CDPerfume, Context, OBSERVED(IsShowPerfume))

void CDPerfume::SetByDB(const Dict<int32_t, UserItemConsumingBuff>& itemConsumingBuffInfo) { NotBuilt(); }

void CDPerfume::SetByDB(const VtDBPerfume& dbPerfume) { NotBuilt(); }

int32_t CDPerfume::GetBuffValue(Ref_BuffDesc buffDesc) const { return NotBuilt(0); }

void CDPerfume::GetEffectBuffItemIDList(List<int32_t>& effectBuffIDList) const { NotBuilt(); }

void CDPerfume::Init() { NotBuilt(); }

void CDPerfume::UpdateShowPerfume(bool isUpdateNotice) { NotBuilt(); }
