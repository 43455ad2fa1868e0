#include "game/pet/expedition/CDAirBalloon.h"

#include "game/NotBuilt.h"
#include "generated/enums/eHABExploreState.h"

DESCRIBE_EMPTY(CDAirBalloon, Context)

void CDAirBalloon::SetHabExpedition(const Box<UserHabExpedition>& expedition) { NotBuilt(); }

void CDAirBalloon::SetGMHabSeasonRecord(const Box<GmHabSeasonRecord>& record) { NotBuilt(); }

std::optional<float> CDAirBalloon::GetExploringRemainSeconds() const { return NotBuilt(std::optional<float>()); }

bool CDAirBalloon::isShowNoticeMainMenu() const { return NotBuilt(false); }

void CDAirBalloon::SetAirBalloonPlacement(VtPlacementObject* object) { NotBuilt(); }

void CDAirBalloon::PlayAirBalloonTouch() { NotBuilt(); }

eHABExploreState CDAirBalloon::GetCurrentExploreState() const { return NotBuilt(eHABExploreState::SeasonEnd); }
