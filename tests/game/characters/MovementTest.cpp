// The avatar walks, jumps, sits and works in the home of the running game.
#include "core/state/VtNetworkState.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "game/characters/CharactersAtHome.h"
#include "game/characters/MovePathData.h"
#include "game/characters/VtSkelAnimWanderInfo.h"
#include "game/dress/CDChar.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "ui/layout/Allocations.h"

namespace {

using MovementTest = CharactersAtHome;
using Result = VtObjectHandler::eMoveResult;

// Here is the usual starting tile and There can be reached from it on foot. StarTree is a tile to
// which a move fails.
constexpr TileCoord Here{21, 20}, There{19, 22}, StarTree{23, 25};

// Blocks all tiles around this one, so that no path reaches it.
void WallIn(TileCoord centre) {
    VtFieldTileMgr& tiles = *VtFieldTileMgr::Get();
    // For centre {24, 19} the blocked corners are {23, 18} and {26, 21}, and the reopened ones
    // {24, 19} and {25, 20}. The centre has to be reopened second, since the larger area covers
    // it. The path finder is updated once both changes are made.
    tiles.SettingWalkable(false, centre.Sub({1, 1}), centre.Add({2, 2}));
    tiles.SettingWalkable(true, centre, centre.Add({1, 1}));
    tiles.UpdatePathFinder();
}

}  // namespace

// The table holds the four outcomes of Move: already there, reachable on foot, open but without a
// path, and not to be entered. The third jumps to the target. The last leaves the avatar where it
// was, also for a coordinate far off the field.
TEST_F(MovementTest, AMoveWalksJumpsOrFails) {
    constexpr TileCoord island{24, 19};
    WallIn(island);
    const struct {
        TileCoord target;
        Result result;
        const char* animation;
        TileCoord end;
    } cases[] = {{Here, Result::NoMove, "stand01", Here},
                 {There, Result::MoveByPath, "walk01", There},
                 {island, Result::MoveImmediate, "hi01", island},
                 {StarTree, Result::MoveFailed, "stare01", Here},
                 {{-5, 900}, Result::MoveFailed, "stare01", Here}};
    for (const auto& move : cases) {
        SCOPED_TRACE(move.target.ToString());
        // The previous case may have left the avatar on another tile in another animation, so both
        // are reset.
        Avatar().mCharObject->SetPositionByTileCoord(Here, false);
        Avatar().initCharAnimation();
        EXPECT_EQ(Avatar().Move(move.target), move.result);
        Play("wait 0.1");
        EXPECT_EQ(AnimationOf(Avatar()), move.animation);
        // The tile is compared only when the move routine is over. During the walk to There it
        // would still be a tile on the way.
        Until([] { return !Avatar().mCharObject->IsMoveRoutine; });
        EXPECT_EQ(TileOf(Avatar()), move.end);
        EXPECT_EQ(Avatar().mCharObject->CurrentStatus(), eStatus::Stand);
    }
}

// A second delayed Move replaces the one that is waiting. Later an undelayed walk is broken off by
// covering the game with UI.
TEST_F(MovementTest, OnlyTheLastDelayedMoveRunsAndAWalkCanBeStopped) {
    Avatar().mCharObject->SetPositionByTileCoord(Here, false);
    std::vector<TileCoord> targets;
    Avatar().OnLastMoveTargetCoordChanged.Add([&](TileCoord target) { targets.push_back(target); });
    EXPECT_EQ(Avatar().Move(There, nullptr, 0.2f), Result::WaitForDelay);
    Avatar().Move({21, 26}, nullptr, 0.3f);
    // After 0.6 seconds both delays, 0.2 and 0.3, have run out. Had the first move survived, There
    // would be in the list as well.
    Play("wait 0.6");
    EXPECT_THAT(targets, testing::ElementsAre(TileCoord{21, 26}));
    Avatar().StopMove();
    // The position is read right after StopMove and compared exactly a second later, so the avatar
    // may not glide on to the next tile.
    const glm::vec3 stopped = Avatar().GetNode().GetPosition();
    Play("wait 1");
    EXPECT_EQ(Avatar().GetNode().GetPosition(), stopped);
    EXPECT_EQ(AnimationOf(Avatar()), "stand01");

    Avatar().Move(There);
    Play("wait 0.2");
    // Covering and uncovering ends the walk. It is not taken up again, and the avatar stands.
    for (const bool isCovered : {true, false}) VtObjectHandler::SetOcclusionByUI(isCovered);
    EXPECT_EQ(AnimationOf(Avatar()), "stand01");
    EXPECT_EQ(Avatar().mCharObject->CurrentStatus(), eStatus::Stand);
}

// The way walked is measured for 20 single frames, and a new target in the middle must not cost or
// add any distance. Both targets lie on the column x = 21, so the path is straight and the
// distance between two positions is the way walked.
TEST_F(MovementTest, AWalkCoversTheSameDistanceInEachFrame) {
    Avatar().mCharObject->SetPositionByTileCoord({21, 15}, false);
    Avatar().Move({21, 27});
    // The first frames of the move are left out of the measurement.
    Play("wait 0.2");
    std::vector<float> ways;
    for (int i = 0; i < 20; ++i) {
        const glm::vec3 before = Avatar().GetNode().GetPosition();
        // The delay of 0 defers the new move, so it runs during the frame below and not between
        // two frames.
        if (i == 10) Avatar().CallLater(0, [] { Avatar().Move({21, 26}); });  // the player taps again during the walk
        Engine::Frame(ScriptedGame::FrameSeconds);
        ways.push_back(glm::distance(before, Avatar().GetNode().GetPosition()));
    }
    // An avatar that stands still would also cover equal distances, all zero. The lower bound
    // rules that out.
    EXPECT_GT(std::ranges::min(ways), 0.1f);
    EXPECT_NEAR(std::ranges::min(ways), std::ranges::max(ways), 0.001f);
}

TEST_F(MovementTest, ASteadyWalkAllocatesNothing) {
    const auto walk = [&] {
        Avatar().mCharObject->SetPositionByTileCoord({21, 15}, false);
        Avatar().Move({21, 27});
        Play("wait 0.2");
        // The count begins once the walk is under way, so what Move itself allocates is not
        // included.
        const size_t before = CountAllocations();
        for (int i = 0; i < 20; ++i) Engine::Frame(ScriptedGame::FrameSeconds);
        const size_t allocations = CountAllocations() - before;
        // Zero allocations say something only if the avatar was still walking at the end of the
        // counted frames.
        EXPECT_EQ(Avatar().mCharObject->CurrentStatus(), eStatus::Move);
        Play("wait 2");
        return allocations;
    };
    size_t fewest = walk();  // a growing buffer or another character may allocate memory, so try several walks
    // Other activity can only add to a count, so the lowest of up to nine walks is the one that
    // matters. The loop ends at the first walk without allocations.
    for (int i = 0; i < 8 && fewest > 0; ++i) fewest = std::min(fewest, walk());
    EXPECT_EQ(fewest, 0u);
}

// For a chair and then a bed, the avatar takes its place, changes its body, makes a gesture, fails
// to leave and at last walks away. The place must stay taken until a move succeeds.
TEST_F(MovementTest, SeatsAndBedsHoldTheAvatarUntilItWalksOn) {
    for (const auto& [itemId, animation] : {std::pair(Chair, "sitchair"), std::pair(Bed, "liebed")}) {
        VtFieldActionCtrl* spot = Placed(itemId).GetUsableActionCtrls().at(0);
        // The avatar walks to a tile beside the furniture and is attached on arrival, so the test
        // waits for the spot to report its handler.
        Avatar().Move(*Avatar().FindTileBeside(Placed(itemId)), spot);
        Until([&] { return spot->AttachedHandler(); });
        EXPECT_EQ(Avatar().DoAttachTargetCtrl(), spot);
        EXPECT_THAT(AnimationOf(Avatar()), testing::StartsWith(animation));
        CDChar& look = *CDUser::Mine()->Char;
        // Body 100 becomes 200 and any other becomes 100, so the id changes in both rounds of the
        // loop.
        look.SetChar_ID(look.Char_ID() == 100 ? 200 : 100);
        Avatar().InitCharObject();
        EXPECT_EQ(Avatar().DoAttachTargetCtrl(), spot) << "another body takes the same place";
        EXPECT_THAT(AnimationOf(Avatar()), testing::StartsWith(animation));
        Avatar().SettingStartAnimInfo("happy01", {}, ePlayType::AutoSetting, true);
        // The interruption falls into the gesture. The avatar must return to sitting or lying
        // instead of playing the gesture again.
        for (const bool isCovered : {true, false}) VtObjectHandler::SetOcclusionByUI(isCovered);
        EXPECT_THAT(AnimationOf(Avatar()), testing::StartsWith(animation)) << "a gesture is not repeated";
        // A failed move must not free the place. The successful one below frees it at once, before
        // the walk is over.
        EXPECT_EQ(Avatar().Move(StarTree), Result::MoveFailed);
        EXPECT_EQ(spot->AttachedHandler(), &Avatar());
        EXPECT_EQ(Avatar().Move(Here), Result::MoveByPath);
        EXPECT_FALSE(spot->AttachedHandler());
        Until([] { return !Avatar().mCharObject->IsMoveRoutine; });
        // The same gesture and interruption as on the seat now end in "stand01", because leaving
        // also ended the seat's animation.
        Avatar().SettingStartAnimInfo("happy01", {}, ePlayType::AutoSetting, true);
        VtObjectHandler::SetOcclusionByUI(true);
        VtObjectHandler::SetOcclusionByUI(false);
        EXPECT_EQ(AnimationOf(Avatar()), "stand01") << "it does not sit down again in the open";
    }
}

TEST_F(MovementTest, AFriendMirrorsFarmingAndEating) {
    VtObjectHandler& other = NPCs().SpawnNPC(Otto, NPCs().GetAIDataGroup(1100))->objHandler();
    // The friend's own AI is stopped so that it does not move the friend during the actions.
    other.Get<VtNPCAICtrl>()->StopNPCAI();
    VtPlacementObject& tree = Placed(AppleTree);
    // The avatar is put 0.7 to the right of the tree, so its friend has to appear on the left.
    const glm::vec3 place = tree.GetNode().GetPosition() + glm::vec3(0.7f, 0, 0);
    ASSERT_TRUE(Avatar().FarmingAction(tree, "shake_tree", true, place, true, "", &other));
    EXPECT_EQ(Avatar().GetNode().GetPosition(), place);
    EXPECT_LT(other.GetNode().GetPosition().x, tree.GetNode().GetPosition().x);
    for (VtObjectHandler* farmer : {&Avatar(), &other}) {
        EXPECT_EQ(farmer->mCharObject->FarmingTargetPlacementObject(), &tree);
        EXPECT_TRUE(farmer->CanStandOn(TileOf(*farmer)));
        EXPECT_EQ(AnimationOf(*farmer), "shake_tree");
        // The two face each other across the tree: the avatar on the right looks left, and the
        // friend does not.
        EXPECT_EQ(farmer->SkelAnimControl()->IsDirLeft(), farmer == &Avatar());
    }

    // The meal follows directly on the farming, and must clear the tree as the avatar's target.
    ASSERT_TRUE(Avatar().FoodAction(Placed(TeaTable), "eat01", true, "", &other));
    EXPECT_FALSE(Avatar().mCharObject->FarmingTargetPlacementObject());
    const TileCoord gap = TileOf(other).Sub(TileOf(Avatar()));
    // The larger of the two axis distances counts, so gaps of {3, 0} and {3, 2} both give 3.
    EXPECT_EQ(std::max(std::abs(gap.x), std::abs(gap.y)), 3);
    EXPECT_EQ(AnimationOf(other), "eat01");
}

TEST_F(MovementTest, AWandererStaysOnWalkableTilesAndStopsWhereItIs) {
    VtObjectChar& walker = *Avatar().mCharObject;
    auto& wander = walker.GetNode().Add<VtSkelAnimWanderInfo>();
    wander.WanderTileRangeMin = wander.WanderTileRangeMax = 3;
    wander.SettingWanderRangeTileCoords(There);
    // A range of 3 reaches one tile to each side. Around {19, 22} that is {18, 21} to {20, 23}.
    EXPECT_EQ(wander.WalkableCoords.front(), There.Sub({1, 1}));
    EXPECT_EQ(wander.WalkableCoords.back(), There.Add({1, 1}));
    // Around a centre far off the field there is no tile to walk on, and StartWandering reports it
    // by returning false.
    wander.SettingWanderRangeTileCoords({-50, -50});
    EXPECT_FALSE(wander.StartWandering(false));

    // A range of 3 has at most nine tiles, too few for the more than 30 different ones awaited
    // below.
    wander.WanderTileRangeMin = wander.WanderTileRangeMax = 12;
    ASSERT_TRUE(wander.StartWandering(true));
    std::set<TileCoord> visited;
    Until([&] {
        visited.insert(walker.MyCoord());
        // The wait ends only while a step is in progress, so that StopWandering has a walk to
        // interrupt.
        return visited.size() > 30 && walker.IsMoveRoutine;
    });
    for (const TileCoord tile : visited) EXPECT_TRUE(Avatar().CanStandOn(tile)) << tile.ToString();
    wander.StopWandering();
    const glm::vec3 stopped = walker.GetPosition();
    // The long wait would reveal a next step that was still planned when the wandering stopped.
    Play("wait 15");
    EXPECT_EQ(walker.GetPosition(), stopped);
    EXPECT_NE(AnimationOf(Avatar()), "walk01");
}

TEST_F(MovementTest, AnotherPlayersWalkIsCheckedWhenItIsRead) {
    VtFieldTileMgr& field = *VtFieldTileMgr::Get();
    VtWaypointMap path;
    ASSERT_TRUE(field.PathFinder().FindPath(eVtWalkableKind::CharObject, {26, 26}, There, path));
    const MovePathData sent = MovePathData::Make(field, There, path, {});
    const std::string json = sent.ToJson();
    EXPECT_THAT(
        json,
        testing::MatchesRegex(
            R"(\{"StartDateTime":"[0-9]+","targetPostion":\{"x":.*,"y":.*\},"MovePaths":\{.*:null\},"MovePetPaths":\{\}\})"));
    Play("wait 2");
    const std::optional<MovePathData> read = MovePathData::Read(json, field);
    ASSERT_TRUE(read);
    EXPECT_EQ(read->ToJson(), json);
    EXPECT_NEAR(read->PassSecond(), 2, 0.1);
    // The device's clock is set back, and the server's time corrects it.
    constexpr TimeSpan late = std::chrono::minutes(5);
    // The clock goes back five minutes and the gap to the server grows by as much, so their sum
    // stays the same. Without the gap, the elapsed time would come out near -298 seconds instead
    // of 2.
    Clock::Manual::MoveUtc(-late.count());
    VtNetworkState::PacketRecvTimeGap += late;
    EXPECT_NEAR(read->PassSecond(), 2, 0.1);

    // Each function spoils one thing: an index far too large, no path, a target far away, or a
    // start 400 days ahead. Each alone must make Read return nothing.
    const std::function<void(MovePathData&)> spoilers[] = {
        [](MovePathData& move) { move.MovePaths.Add(1'000'000, {}); },
        [](MovePathData& move) { move.MovePaths.clear(); }, [](MovePathData& move) { move.targetPostion.x = 1e30f; },
        [](MovePathData& move) { move.StartDateTime = VtTimeSystem::UtcNow() + std::chrono::days(400); }};
    for (const auto& spoil : spoilers) {
        // A new copy is taken each time, so the changes do not add up.
        MovePathData move = sent;
        spoil(move);
        EXPECT_FALSE(MovePathData::Read(move.ToJson(), field)) << move.ToJson();
    }
    // Text that is empty, of the wrong shape, or with a number too large for 64 bits must give an
    // empty result as well.
    for (const char* text : {"", "[1]", R"({"MovePaths":{"a":3}})", R"({"StartDateTime":"99999999999999999999"})"})
        EXPECT_FALSE(MovePathData::Read(text, field)) << text;
}
