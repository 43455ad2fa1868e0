/*
 * Each method hands over to NotBuilt, and the two with a result pass it an empty optional for the
 * remaining seconds and false for the notice.
 */
#include "game/pet/CDAirBalloon.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDAirBalloon, Context)

void CDAirBalloon::SetHabExpedition(const Box<UserHabExpedition>& expedition) { NotBuilt(); }

void CDAirBalloon::SetGMHabSeasonRecord(const Box<GmHabSeasonRecord>& record) { NotBuilt(); }

std::optional<float> CDAirBalloon::GetExploringRemainSeconds() const { return NotBuilt(std::optional<float>()); }

bool CDAirBalloon::isShowNoticeMainMenu() const { return NotBuilt(false); }

void CDAirBalloon::SetAirBalloonPlacement(VtPlacementObject* object) { NotBuilt(); }

void CDAirBalloon::PlayAirBalloonTouch() { NotBuilt(); }
