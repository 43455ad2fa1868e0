#include "core/time/VtTimeSystem.h"
#include "game/RefusalOf.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "tests/game/GameTest.h"

using ProfileEdit = GameTest;

// The date picker for the birthday offers every day of this year and of the previous 150 years. It even offers days in
// the future.
TEST_F(ProfileEdit, EveryDayOfTheWheelsIsABirthday) {
    Start();
    const int32_t year = VtTimeSystem::UtcNow().Year();
    const std::pair<Date, Ref_CmdResult> cases[] = {
        {Date(year, 12, 31), Ref_CmdResult::SUCCESS},
        {Date(year + 1, 1, 1), Ref_CmdResult::NIMBO_INVALIDPARAMETER},
        {Date(year - 150, 1, 1), Ref_CmdResult::SUCCESS},
        {Date(year - 151, 12, 31), Ref_CmdResult::NIMBO_INVALIDPARAMETER},
    };
    for (const auto& [birthday, result] : cases) {
        SetProfileReq req;
        req.todayWords = "";
        req.birthday = birthday.ToUnixMilliseconds();
        EXPECT_EQ(RefusalOf(game, req), result) << birthday.Year();
    }
}

// 1 January 1970 is stored as 0, like a birthday that was never entered.
TEST_F(ProfileEdit, WhoWasBornOnTheFirstDayOf1970StaysSo) {
    Player().info->profile->birthday = 0;
    Player().info->profile->showBirthday = true;
    Play(R"(tap Room_Hud_Top/Profile
            tap Profile_Main/Edit
            until Profile_Edit/Show
            tap Profile_Edit/Girl
            tap Profile_Edit/Save
            until !Profile_Edit)");
    EXPECT_EQ(Player().info->profile->gender, 2);
    EXPECT_EQ(Player().info->profile->birthday, 0);
}
