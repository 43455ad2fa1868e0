// Wearing, replacing and removing perfumes, and how they run out.
#include "game/dress/DressTest.h"
#include "game/dress/perfume/VtUIWindowPerfumeChange.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/net/items.h"

using namespace testing;

namespace {

class PerfumeTest : public DressTest {
protected:
    // Each request is settled before the next one, so the perfumes take the slots in the order
    // given. The 0 means that no worn perfume is replaced.
    void Wear(std::initializer_list<int32_t> perfumes) {
        Start();
        for (const int32_t itemId : perfumes) Ask(VtRequest::_UsePerfume(itemId, 0));
    }
    // Has a 0 for each empty slot, so it shows where a perfume sits. GetItemIDList only tells
    // which ones are worn.
    static std::vector<int32_t> Slots() {
        std::vector<int32_t> itemIds;
        for (const CDPerfume::Slot& slot : Me().Perfume->PerfumeSlots()) itemIds.push_back(slot->ItemId);
        return itemIds;
    }
    // Counts how often the top bar shows a perfume notice within some seconds.
    int CountNotices(double seconds) {
        int count = 0;
        bool wasShown = false;
        // The condition never holds, so the wait lasts the whole time and serves to look at the
        // notice again and again.
        game.WaitUntil(
            [&] {
                const bool isShown = VtUIMode::WindowRoomTop()->IsUpdatePerfumeNotice();
                count += isShown && !std::exchange(wasShown, isShown);
                // When the notice is hidden, the && above skips the exchange, so the change is
                // stored here. For hidden, shown, shown, hidden, shown the count is 2; without
                // this line the last one would be missed.
                wasShown = isShown;
                return false;
            },
            seconds);
        return count;
    }
};

TEST_F(PerfumeTest, APerfumeRunsOutOnceAndTheOthersKeepTheirSlots) {
    Wear({forest, rose, sea});
    // 25 from forest and 20 from rose.
    EXPECT_EQ(Me().GetBuffValue(Ref_BuffDesc::BN_FARMEXP), 45);
    // Forest lasts 1800 seconds, so it ends about ten seconds into the count below. Rose lasts an
    // hour and stays.
    game.Skip(1790);
    // The server's clock is now five seconds slow, so the perfume runs out in the game before it does on the server.
    Server().clockAhead -= std::chrono::seconds(5);
    EXPECT_EQ(CountNotices(30), 1);
    // The first slot stays empty; the others don't move up.
    EXPECT_THAT(Slots(), ElementsAre(0, rose, sea));
    EXPECT_EQ(Me().GetBuffValue(Ref_BuffDesc::BN_FARMEXP), 20);
    EXPECT_THAT(Differences(), IsEmpty());
}

TEST_F(PerfumeTest, TwoPerfumesThatRunOutTogetherAreReportedOnce) {
    Wear({forest, rose, sea});
    // Eight hours are more than forest and rose last, so both end within one jump and must share a
    // single request.
    Play("skip 28800\n wait 3");
    EXPECT_THAT(Me().Perfume->GetItemIDList(), ElementsAre(sea));
    EXPECT_EQ(CountAsked<DisplayItemBuffExpiredReq>(), 1);
}

TEST_F(PerfumeTest, APerfumeThatRanOutWhileThePlayerWasAwayIsReportedAtHome) {
    Wear({rose, sea});
    // Only the server's clock moves, by more than the hour that rose lasts, so the client learns
    // of the end when it starts again.
    Server().clockAhead += std::chrono::hours(2);
    Play("restart\n until Room_Hud_Top/Perfume/Notice");
    EXPECT_THAT(Me().Perfume->GetItemIDList(), ElementsAre(sea));
    EXPECT_THAT(Differences(), IsEmpty());
}

TEST_F(PerfumeTest, APerfumeThatRunsOutInTheDressRoomIsNotShownAsALossOfTheOutfit) {
    Wear({rose});
    // The row is gone once rose's 3600 seconds are over. The close then has to lead straight home,
    // with no question in between, and the notice appears there.
    Play(R"(tap Room_Hud_Menu/Wardrobe
            expect Dressroom_main/Row1
            skip 3600
            wait 3
            expect !Dressroom_main/Row1
            hurry tap Dressroom_main/Close
            until Room_Hud_Top/Perfume/Notice)");
}

TEST_F(PerfumeTest, AFourthPerfumeTakesTheSlotThatThePlayerChooses) {
    Wear({rose, breeze, sea});
    VtUIMode::WindowPerfumeChange()->SetInfo(DBC_ItemData::GetData(forest, true));
    Settle();
    Play("expect Perfume_Change/Change/Text \"▲ 5%\"");  // forest gives 25%, and rose gives 20%
    // Slot2 holds breeze, so forest takes the middle place and the other two stay where they are.
    Play("tap Perfume_Change/Slot2\n tap Perfume_Change/Replace\n until Room_Hud_Menu");
    EXPECT_THAT(Slots(), ElementsAre(rose, forest, sea));
    EXPECT_THAT(Differences(), IsEmpty());
}

TEST_F(PerfumeTest, APerfumeWhoseReplyWasLostIsShownAfterTheNextLogin) {
    AllowError("GameServerError");
    Wear({rose, breeze, sea});
    Play("fail silent");
    // Not sent with Ask, because its reply never comes. PlayOn deals with the messages that
    // follow.
    VtTask::Request(VtRequest::_UsePerfume(forest, breeze));
    PlayOn();
    // The server had carried out the request although its reply was lost, so forest is in breeze's
    // place.
    EXPECT_THAT(Slots(), ElementsAre(rose, forest, sea));
    EXPECT_THAT(Differences(), IsEmpty());
}

TEST_F(PerfumeTest, NoPerfumeIsReplacedIfASlotHasBecomeFree) {
    Wear({rose, breeze, forest});
    VtUIMode::WindowPerfumeChange()->SetInfo(DBC_ItemData::GetData(sea, true));
    Settle();
    // The window opens while all three slots are full, and forest, the shortest of them, runs out
    // behind it. Choosing rose's slot must then give no warning, and sea goes into the free third
    // slot instead.
    Play(R"(skip 1800
            wait 3
            tap Perfume_Change/Slot1
            expect !Perfume_Change/Warning
            tap Perfume_Change/Replace
            until Room_Hud_Menu)");
    EXPECT_THAT(Slots(), ElementsAre(rose, breeze, sea));
    EXPECT_THAT(Differences(), IsEmpty());
}

TEST_F(PerfumeTest, ARemovedPerfumeIsNotReportedWhenItsTimeIsUp) {
    Wear({rose, sea});
    // Sea has no remaining time to show, so a word stands in place of an amount. Cancelling the
    // first question must leave rose in place for the second attempt.
    Play(R"(tap Room_Hud_Top/Perfume/Slot2
            expect Perfume_Remove/Time/Amount 계속
            tap Perfume_Remove/Slot1
            tap Perfume_Remove/Remove
            tap UseItemRemove_Confirm/Cancel
            tap Perfume_Remove/Remove
            tap UseItemRemove_Confirm/Ok
            expect !Perfume_Remove
            tap Room_Hud_Top/Perfume/Slot2
            tap Room_Hud_Menu/Menu
            expect !Perfume_Remove)");
    EXPECT_THAT(Slots(), ElementsAre(0, sea, 0));
    // Longer than the 3600 seconds that rose would have lasted, so a timer left behind by the
    // removal would raise a notice now.
    game.Skip(4000);
    EXPECT_EQ(CountNotices(5), 0);
}

TEST_F(PerfumeTest, APerfumeThatHasRunOutCannotBeRemovedWhileTheServerIsAsked) {
    Wear({rose});
    // About 17 seconds are left when the removal is asked for, and the stall of 30 seconds
    // outlasts them. The perfume ends in the meantime, so the question has to close and the time
    // has to show zero seconds.
    Play(R"(skip 3580
            wait 3
            tap Room_Hud_Top/Perfume/Slot1
            tap Perfume_Remove/Remove
            line stall 30
            until !UseItemRemove_Confirm
            expect Perfume_Remove/Time/Amount 0초)");
}

}  // namespace
