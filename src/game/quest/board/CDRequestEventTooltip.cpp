/*
 * Makes five tooltip texts available for binding, and InitTooltipData sets each of them back to an
 * empty text.
 */
#include "game/quest/board/CDRequestEventTooltip.h"

DESCRIBE(CDRequestEventTooltip, Context, OBSERVED(EventString1), OBSERVED(EventString2), OBSERVED(EventString3),
         OBSERVED(EventString4), OBSERVED(EventString5))

void CDRequestEventTooltip::InitTooltipData() {
    SetEventString1("");
    SetEventString2("");
    SetEventString3("");
    SetEventString4("");
    SetEventString5("");
}
