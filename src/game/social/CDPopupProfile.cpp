/*
 * Registers the flag for the share badge as an observed field.
 */
#include "game/social/CDPopupProfile.h"

#include "game/NotBuilt.h"

DESCRIBE(CDPopupProfile, Context, OBSERVED(IsShowOrrinShareBadge))

void CDPopupProfile::SetProfilePopup() { NotBuilt(); }
