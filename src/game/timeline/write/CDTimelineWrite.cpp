/*
 * Puts the observed values of the writing window back to those of a plain text post. Init() has to
 * run before the values of a new post are set, because it overwrites them; only RemainText keeps
 * its value.
 */
#include "game/timeline/write/CDTimelineWrite.h"

#include "data/text/VtString.h"
#include "generated/enums/Ref_UIString.h"

DESCRIBE(CDTimelineWrite, Context, OBSERVED(GameFeed), OBSERVED(IsWrite), OBSERVED(IsGameFeed),
         OBSERVED(IsGameFeedShare), OBSERVED(Title), OBSERVED(Price), OBSERVED(RemainText), OBSERVED(IsFieldImage),
         OBSERVED(ShareText), OBSERVED(ShareNickName), OBSERVED(ShareTime))

void CDTimelineWrite::Init() {
    SetGameFeed(Ref_GameFeed::Max);
    SetIsWrite(true);
    SetIsGameFeed(false);
    SetIsGameFeedShare(false);
    SetTitle(VtString::Get(Ref_UIString::Btn_Share));
    SetPrice(0);
    SetIsFieldImage(false);
    SetShareText("");
    SetShareNickName("");
    SetShareTime("");
}
