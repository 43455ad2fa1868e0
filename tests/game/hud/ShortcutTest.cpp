/*
 * Follows links to windows and checks the mode that each leads to, without a server or a player's
 * script. The window system is shared, so each step starts from the mode that the step before
 * left.
 */
#include <gmock/gmock.h>

#include "game/GameWindows.h"
#include "game/hud/VtUtilShortcut.h"
#include "game/items/ItemsChanged.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "ui/window/VtUIMode.h"

namespace {

struct ShortcutTest : testing::Test {
    // Two seconds of frames, so that a change of mode can finish before it is checked.
    static void Run() {
        for (int i = 0; i < 20; ++i) Engine::Frame(0.1f);
    }
    GameWindows windows;
};

}  // namespace

TEST_F(ShortcutTest, LinksOpenTheirWindows) {
    const std::pair<Ref_UiLinkType, eVtUIMode> links[] = {{Ref_UiLinkType::FRIENDSADD, eVtUIMode::Friend},
                                                          {Ref_UiLinkType::LUCKYBOX, eVtUIMode::LuckyBox_Main},
                                                          {Ref_UiLinkType::CASHSHOP, eVtUIMode::Shop_Cash}};
    for (const auto& [link, mode] : links) {
        EXPECT_TRUE(VtUtil::ShortCutUILink(link));
        Run();
        EXPECT_EQ(VtUIMode::Current(), mode);
    }
    EXPECT_FALSE(VtUtil::ShortCutUILink(Ref_UiLinkType::MARKET)) << "there is no stall";
    VtUIMode::Begin(eVtUIMode::Market);
    Run();
    EXPECT_TRUE(VtUtil::ShortCutUILink(Ref_UiLinkType::PROFILE));
    EXPECT_TRUE(VtUIMode::WindowProfile().IsShown());

    // The profile opens over the market without replacing its mode, and one match in the list is
    // enough.
    VtUtil::UpdateUIByChange();
    EXPECT_TRUE(VtUtil::IsExistModeNow({eVtUIMode::Request, eVtUIMode::Market}));
    EXPECT_FALSE(VtUtil::IsExistModeNow({eVtUIMode::Request}));
}
