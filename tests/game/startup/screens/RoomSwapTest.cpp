#include "core/VtTaskGroupManager.h"
#include "engine/ui/Slider.h"
#include "game/startup/screens/VtUIWindowRoomSwapLoading.h"
#include "generated/net/field.h"
#include "StartScreen.h"

namespace {

struct RoomSwapTest : StartScreen {
    void SetUp() override {
        StartScreen::SetUp();
        RoomSwapRoom::updatePlayer = [this](const SwapZoneRes& res) { told.push_back("player"); };
        RoomSwapRoom::despawnNPCs = [this] { told.push_back("npcs"); };
        RoomSwapRoom::refreshRoomList = [this] { told.push_back("rooms"); };
        RoomSwapRoom::showField = [this] { told.push_back("field"); };
        window = VtUIMode::WindowRoomSwapLoading().Get();
        ASSERT_TRUE(window);
        common->GlobalInputLock(eVtLock::_RoomSwap, true);
    }
    void TearDown() override {
        RoomSwapRoom::updatePlayer = nullptr;
        RoomSwapRoom::despawnNPCs = RoomSwapRoom::refreshRoomList = RoomSwapRoom::showField = nullptr;
        RoomSwapRoom::makeFieldTasks = nullptr;
        StartScreen::TearDown();
    }
    Routine BuildField(float seconds) {
        co_await Seconds(seconds);
        told.push_back("built");
    }

    Ref<VtUIWindowRoomSwapLoading> window;
    std::vector<std::string> told;
};

}  // namespace

TEST_F(RoomSwapTest, StaysUntilTheBarIsEmptyAndTheFieldStands) {
    for (const float building : {0.5f, 4.0f}) {
        told.clear();
        common->GlobalInputLock(eVtLock::_RoomSwap, true);
        RoomSwapRoom::makeFieldTasks = [this, building] {
            return std::vector<VtTaskPtr>{std::make_shared<VtTask_Enumerator>(BuildField(building), 1)};
        };
        window->ShowRoomSwapLoading(std::make_shared<SwapZoneRes>());
        Run(40);  // two seconds, of which the window needs a part to come
        EXPECT_TRUE(window->IsShowState());
        EXPECT_TRUE(common->IsGlobalInputLock(eVtLock::_RoomSwap));
        Run(60);
        EXPECT_THAT(told, testing::ElementsAre("player", "npcs", "rooms", "built", "field"));
        EXPECT_FALSE(window->IsShowState());
        EXPECT_FALSE(common->IsGlobalInputLock(eVtLock::_RoomSwap));
        EXPECT_EQ(window->m_Progress->GetValue(), 0);
    }
}

TEST_F(RoomSwapTest, LetsThePlayerGoOnWhenTheRebuildingIsBrokenOff) {
    RoomSwapRoom::makeFieldTasks = [this] {
        return std::vector<VtTaskPtr>{std::make_shared<VtTask_Enumerator>(BuildField(1000), 1)};
    };
    window->ShowRoomSwapLoading(std::make_shared<SwapZoneRes>());
    Run(70);
    EXPECT_TRUE(window->IsShowState());
    VtTaskGroupManager::Get()->StopAllTaskGroup();
    Run(20);
    EXPECT_FALSE(window->IsShowState());
    EXPECT_FALSE(common->IsGlobalInputLock(eVtLock::_RoomSwap));

    common->GlobalInputLock(eVtLock::_RoomSwap, true);
    window->ShowRoomSwapLoading(std::make_shared<SwapZoneRes>());
    Run(20);
    window->GetNode().DestroyNow();
    EXPECT_FALSE(common->IsGlobalInputLock(eVtLock::_RoomSwap));
}

TEST_F(RoomSwapTest, LetsThePlayerGoOnWithoutAField) {
    window->ShowRoomSwapLoading(nullptr);
    Run(10);
    EXPECT_FALSE(window->IsShowState());
    window->ShowRoomSwapLoading(std::make_shared<SwapZoneRes>());
    Run(70);
    EXPECT_FALSE(window->IsShowState());
    EXPECT_FALSE(common->IsGlobalInputLock(eVtLock::_RoomSwap));
}
