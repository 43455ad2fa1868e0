// From the logo to play and back, as players go.
#include "GameRoad.h"
#include "engine/ui/TouchPlayer.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/net/player.h"
#include "generated/net/session.h"
#include "net/VtRequestAccount.h"
#include "net/VtRequestLogin.h"
#include "platform/VtPlatformMgr.h"
#include "startup/VtGlobalUserMgr.h"
#include "startup/VtStartBase.h"
#include "startup/screens/VtUIWindowLoginMain.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Adds nothing to GameRoad, but gives the tests here a suite name of their own.
struct RoadTest : GameRoad {};

}  // namespace

TEST_F(RoadTest, KnownPlayerGoesStraightHome) {
    world->MakeHome(Known);
    world->RememberAccount(Known);
    EXPECT_TRUE(Reaches(Playing));
    // ElementsAre compares the whole list in order, so an additional, missing or swapped status
    // fails the test even though Playing was reached.
    EXPECT_THAT(way, ElementsAre(None, Splash, LoadingLogin, Login, VersionCheck, InitGame, GameServerConnect, LoadingHome,
                                 PlayingStart, PlayingTutorial, Playing));
}
