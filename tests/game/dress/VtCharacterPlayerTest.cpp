// Characters act out a scene on the field.
#include "game/dress/VtCharacterPlayer.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/GameTest.h"

using VtCharacterPlayerTest = GameTest;

TEST_F(VtCharacterPlayerTest, AVillagerAppearsWalksAndLeavesWithTheScene) {
    using eDisplay = VtObjectHandler::eDisplay;
    Start();
    VtCharacterPlayer& scene = Node::Create("Scene").Add<VtCharacterPlayer>();
    const TileCoord from(20, 22), to(20, 24);
    const auto pointOn = [](TileCoord tile) {
        return glm::vec2(VtFieldTileMgr::Get()->GetWorldPosByTileCoord(tile, {}));
    };
    // The last two entries name the same villager, so the second one makes the first one's actor
    // walk instead of adding another. The empty entry creates no actor.
    scene.ActionList = {
        {},  // nobody
        {.DisplayType = eDisplay::Npc, .DisplayNpcID = 8, .worldPos = pointOn(from), .followCamera = true},
        {.time = 1,
         .DisplayType = eDisplay::Npc,
         .DisplayNpcID = 8,
         .ActionType = VtCharacterPlayer::eCharActionType::Walk,
         .worldPos = pointOn(to)}};
    scene.endWaitTime = 5;
    const float zoom = CameraCtrl::instance->GetZoomFactor();
    const auto actors = [&] { return scene.GetNode().GetAllBelow<VtObjectHandler>(true); };

    // Starting the scene again must replace its actor, not add a second. Half a second is still
    // before the walk, which begins at 1.
    for (int starts = 0; starts < 2; ++starts) {
        scene.Play();
        Play("wait 0.5");
        ASSERT_EQ(actors().size(), 1u);
        EXPECT_EQ(actors()[0]->DepthChecker()->MyCoord(), from);
        EXPECT_EQ(scene.GetObjectHandler(scene.ActionList[2]), actors()[0]);
    }
    // This is 4.5 seconds after the last start, when the walk is done but the scene still waits.
    // Two seconds later it has ended and has cleared away its actor and released the camera.
    Play("wait 4");
    EXPECT_EQ(actors().at(0)->DepthChecker()->MyCoord(), to);
    EXPECT_TRUE(CameraCtrl::instance->followTarget);
    EXPECT_EQ(CameraCtrl::instance->GetZoomFactor(), zoom);
    Play("wait 2");
    EXPECT_TRUE(actors().empty());
    EXPECT_FALSE(CameraCtrl::instance->followTarget);
}
