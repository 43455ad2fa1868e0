/*
 * Checks that a request key can be added once until it is cleared, and that a display result stays
 * playable until the results are cleared.
 */
#include "game/server/VtDisplayResultInfo.h"
#include "game/social/visit/VtRequestVisit.h"

TEST(VtRequestVisitTest, SendsOneRequestForAnObjectAtATime) {
    using namespace VtRequest;
    EXPECT_TRUE(AddRequestUniqueKey(7));
    EXPECT_FALSE(AddRequestUniqueKey(7));
    EXPECT_TRUE(AddRequestUniqueKey(8));
    ClearRequestUniqueKey(7);
    EXPECT_FALSE(IsHaveRequestUniqueKey(7));
    EXPECT_TRUE(IsHaveRequestUniqueKey(8));
    // Key 0 clears the keys that are left: 8 was still held and is gone afterwards.
    ClearRequestUniqueKey(0);
    EXPECT_FALSE(IsHaveRequestUniqueKey(8));

    // An object's reward can be shown until ClearDisplayResultInfo deletes it.
    AddDisplayResultInfo(7, std::make_shared<VtDisplayResultInfo>());
    for (bool isThere : {true, true, false}) {
        if (!isThere) ClearDisplayResultInfo();
        EXPECT_EQ(PlayDisplayResultIno(7, true, {}), isThere);
    }
}
