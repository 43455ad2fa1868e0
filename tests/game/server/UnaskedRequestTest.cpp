// Tests that the game's own requests don't interrupt a tap. The game sends them when a perfume, an event or a day ends.
#include "core/tasks/VtTask.h"
#include "core/time/VtTimeSystem.h"
#include "game/dress/VtRequestPerfume.h"
#include "game/GameTest.h"
#include "generated/net/items.h"
#include "generated/net/market.h"
#include "generated/net/player.h"
#include "generated/net/requestboard.h"

namespace {

TEST_F(GameTest, RequestsThatTheGameMakesByItselfInterruptNoTap) {
    constexpr int32_t halfAnHour = 6014;  // a perfume that lasts for half an hour
    LogIn(Account::Rich);
    Start();
    const Date noon = VtTimeSystem::KstNow().StartOfDay() + std::chrono::hours(12);
    const auto tapAt = [&](double seconds) {
        game.Skip(seconds - std::chrono::duration<double>(VtTimeSystem::KstNow() - noon).count());
        Play(R"(wait 2
                hold Room_Hud_Menu/Menu 12
                expect MenuTray/Square
                back)");
    };
    VtTask::Request(VtRequest::_UsePerfume(halfAnHour, 0));
    Settle();
    tapAt(1800);
    EXPECT_EQ(CountAsked<DisplayItemBuffExpiredReq>(), 1);
    tapAt(3595);  // the request board's event ends
    EXPECT_EQ(CountAsked<GetRequestBoardHotTimeReq>(), 1);
    tapAt(61200);  // a new day has begun
    EXPECT_EQ(CountAsked<GetUserMarketUseLimitCountReq>(), 1);
}

}  // namespace
