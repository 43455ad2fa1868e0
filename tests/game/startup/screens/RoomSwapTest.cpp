#include "core/tasks/VtTaskGroupManager.h"
#include "engine/ui/Slider.h"
#include "game/field/model/CDField.h"
#include "game/player/CDHome.h"
#include "game/player/NewPlayer.h"
#include "game/startup/screens/VtUIWindowRoomSwapLoading.h"
#include "StartScreen.h"

namespace {

struct RoomSwapTest : StartScreen {
    void SetUp() override {
        StartScreen::SetUp();
        CDUser& me = NewPlayer();
        me.Home->SetCurrentField(std::make_shared<CDField>());
        window = VtUIMode::WindowRoomSwapLoading().Get();
        ASSERT_TRUE(window);
    }
    // Shows the window in the same way as the room swap request's handler does.
    void Show() { window->ShowRoomSwapLoading(0, VtUIInputLock(eVtLock::_RoomSwap)); }
    // Blocks the task queue for `seconds`, so that the tasks that build the room have to wait.
    void DelayBuilding(float seconds) { VtTask::AddTaskAtNext(std::make_shared<VtTask_Enumerator>(Wait(seconds), 1)); }
    static Routine Wait(float seconds) { co_await Seconds(seconds); }

    Ref<VtUIWindowRoomSwapLoading> window;
};

}  // namespace

TEST_F(RoomSwapTest, StaysUntilTheBarIsEmptyAndTheFieldStands) {
    for (const float building : {0.5f, 4.0f}) {
        DelayBuilding(building);
        Show();
        Run(40);  // two seconds, including the time that the window takes to open
        EXPECT_TRUE(window->IsShowState());
        EXPECT_TRUE(common->IsGlobalInputLock(eVtLock::_RoomSwap));
        Run(60);
        EXPECT_FALSE(window->IsShowState());
        EXPECT_FALSE(common->IsGlobalInputLock(eVtLock::_RoomSwap));
        EXPECT_EQ(window->m_Progress->GetValue(), 0);
    }
}

TEST_F(RoomSwapTest, LetsThePlayerGoOnWhenTheRebuildingIsBrokenOff) {
    DelayBuilding(1000);
    Show();
    Run(70);
    EXPECT_TRUE(window->IsShowState());
    VtTaskGroupManager::Get()->StopAllTaskGroup();
    Run(20);
    EXPECT_FALSE(window->IsShowState());
    EXPECT_FALSE(common->IsGlobalInputLock(eVtLock::_RoomSwap));

    Show();
    Run(20);
    window->GetNode().DestroyNow();
    EXPECT_FALSE(common->IsGlobalInputLock(eVtLock::_RoomSwap));
}

TEST_F(RoomSwapTest, LetsThePlayerGoOnWithoutAField) {
    NewPlayer();
    Show();
    Run(70);
    EXPECT_FALSE(window->IsShowState());
    EXPECT_FALSE(common->IsGlobalInputLock(eVtLock::_RoomSwap));
}
