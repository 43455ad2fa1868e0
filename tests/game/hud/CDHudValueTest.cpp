/*
 * Steps a HUD number through fixed frames to check what it shows as its target and status change,
 * then checks which badge the main menu prefers.
 */
#include <gtest/gtest.h>

#include "engine/scene/Clock.h"
#include "game/hud/CDHudValue.h"
#include "game/hud/CDMainMenu.h"

using enum eVtHudStatus;

namespace {

class HudValue : public testing::Test {
protected:
    HudValue() {
        value.GetOriginalValue = [this] { return real; };
        value.SetValue(real);
    }
    ~HudValue() override { Clock::Reset(); }
    // Sixteen steps make one second, and 0.0625 is exact in binary, so no rounding error builds up
    // over many frames.
    int64_t Step(int sixteenths) {
        for (int i = 0; i < sixteenths; ++i) {
            Clock::BeginFrame(0.0625f);
            value.FrameStep();
        }
        return value.DisplayValue();
    }

    int64_t real = 100;
    CDHudValue value;
};

TEST_F(HudValue, CountsForHalfASecondFromWhatIsShown) {
    EXPECT_FALSE(value.SetTargetValue(90));
    value.SettingBegin();
    EXPECT_FALSE(value.SetValue(7));
    value.SetTargetValue(90);
    // Half a second is eight frames, so two of them give 100 - 10 * 2 / 8 = 97.5, shown as 97.
    EXPECT_EQ(Step(2), 97);
    value.SetTargetValue(107);
    EXPECT_EQ(Step(2), 99);
    EXPECT_EQ(Step(6), 107);
    EXPECT_EQ(value.Status(), WaitResultObj);
    value.SettingEnd();
    EXPECT_EQ(value.DisplayValue(), 100);
}

TEST_F(HudValue, FollowsThePlayerAgainAfterTheLastIcon) {
    value.SetStatus(HaveResultObj);
    real = 200;
    value.SettingEnd();
    EXPECT_EQ(Step(10), 100);
    value.OnResultObjectIsZero();
    // 150 is four eighths of the way to 200, so one of these five frames passes before the count
    // moves.
    EXPECT_EQ(Step(5), 150);
    real = 40;  // the player has paid while the display still counts up
    EXPECT_EQ(Step(4), 200);
    EXPECT_EQ(Step(8), 40);
    EXPECT_EQ(value.Status(), ForceUpdate);
}

TEST(MainMenuBadge, ACountHidesTheNewMark) {
    CDMainMenu menu;
    const auto shown = [&] { return std::pair(menu.MainMenu_ShowCountBadge(), menu.MainMenu_ShowNewBadge()); };
    menu.SetAchievementAlarmCount(3);
    menu.SetGuideBook_ShowNewBadge(true);
    // The total follows the achievement count and ignores this 99.
    menu.SetMainMenuAlarmCount(99);
    EXPECT_EQ(menu.MainMenuAlarmCount(), 3);
    EXPECT_EQ(shown(), std::pair(true, false));
    menu.SetAchievementAlarmCount(0);
    EXPECT_EQ(shown(), std::pair(false, true));
    menu.SetAchievementAlarmCount(1);
    EXPECT_EQ(shown(), std::pair(true, false));
}

}  // namespace
