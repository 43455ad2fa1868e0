#include "game/pet/expedition/CDVoyage.h"

#include "game/NotBuilt.h"
#include "generated/enums/eVoyExploreState.h"

DESCRIBE_EMPTY(CDVoyage, Context)

void CDVoyage::SetVoyExpedition(const Box<UserVoyExpedition>& expedition) { NotBuilt(); }

void CDVoyage::SetGMVoySeasonRecord(const Box<GmVoySeasonRecord>& record) { NotBuilt(); }

void CDVoyage::SetVoyagePlacement(VtPlacementObject* object) { NotBuilt(); }

void CDVoyage::PlayVoyageTouch() { NotBuilt(); }

eVoyExploreState CDVoyage::GetCurrentExploreState() const { return NotBuilt(eVoyExploreState::SeasonEnd); }

void CDVoyage::UpdateVoyageAvatar() { NotBuilt(); }

List<int32_t> CDVoyage::GetExpeditionMemberList() const { return NotBuilt(List<int32_t>()); }

bool CDVoyage::isExploring() const { return NotBuilt(false); }
