// Walking along a path, and the markers that go with it.
#include "core/scene/VtUtilObject.h"
#include "engine/scene/Clock.h"
#include "game/field/grid/VtIndicatorCharMove.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "HomeTest.h"

namespace {

using eStatus = VtFieldDepthTrigger::eStatus;

class Walk : public HomeTest {
protected:
    static constexpr TileCoord From{18, 22}, To{26, 22};

    void SetUp() override {
        ClearHome();
        Start();
        Figure().SetPositionByTileCoord(From, false);
    }
    static VtObjectChar& Figure() { return *Avatar().mCharObject; }
    static VtFieldTileMgr& Tiles() { return *VtFieldTileMgr::Get(); }
    static VtWaypointMap Way() {
        VtWaypointMap way;
        // EXPECT instead of ASSERT, because ASSERT can't be used in a function that returns a
        // value.
        EXPECT_TRUE(Tiles().PathFinder().FindPath(eVtWalkableKind::CharObject, From, To, way));
        return way;
    }
    static float DistanceTo(TileCoord tile) {
        return glm::distance(Figure().GetPosition(), Tiles().GetWorldPosByTileCoord(tile, eVtFieldZValue::Object));
    }
    static void ExpectStandingOn(TileCoord tile) {
        EXPECT_EQ(Figure().MyCoord(), tile);
        EXPECT_LT(DistanceTo(tile), 0.001f);
        EXPECT_EQ(Figure().CurrentStatus(), eStatus::Stand);
        // The standing figure may already be in a random variation of stand01, which counts too.
        EXPECT_TRUE(Figure().SkelAnimControl()->IsMatchingOrRandomAnimation("stand01"));
        EXPECT_FALSE(Figure().IsMoveRoutine);
    }
    static VtIndicatorCharMoveMgr& Markers() { return *VtIndicatorCharMoveMgr::Get(); }
};

}  // namespace

TEST_F(Walk, PassesEveryTileUnderAMarkerAndWaitsWhileAWindowStopsIt) {
    Figure().MoveByPath(Way(), nullptr, 0);
    game.Wait(0.1);
    EXPECT_TRUE(Markers().m_MoveSuccess->IsShown());
    EXPECT_EQ(Markers().m_MoveSuccess->MyCoord(), To);

    // The option is global, so it is set back before the walk goes on. As long as it stops
    // movement, the distance stays exactly the same.
    VtUtil::PerformanceOption = eVtPerformanceOption::ObjectMoveStop;
    const float walked = DistanceTo(From);
    game.Wait(1);
    EXPECT_EQ(DistanceTo(From), walked);
    VtUtil::PerformanceOption = eVtPerformanceOption::None;

    TileCoord last = Figure().MyCoord();
    Until([&] {
        // exchange hands over the tile of the last round and stores the present one. The squared
        // distance is 0 on the same tile and 1 for a side neighbour; a diagonal step would give 2
        // and a skipped tile 4.
        EXPECT_LE(std::exchange(last, Figure().MyCoord()).SqrMagnitude(Figure().MyCoord()), 1);
        EXPECT_LT(DistanceTo(last), 0.3f);  // half a step
        return !Figure().IsMoveRoutine;
    });
    ExpectStandingOn(To);
    EXPECT_FALSE(Markers().m_MoveSuccess->IsShown());
}

TEST_F(Walk, TheMarkerGoesWhenTheAvatarGetsAnotherBodyOnTheWay) {
    Figure().MoveByPath(Way(), nullptr, 0);
    game.Wait(0.1);
    EXPECT_TRUE(Markers().m_MoveSuccess->IsShown());
    Avatar().DespawnObject(true);
    EXPECT_FALSE(Markers().m_MoveSuccess->IsShown());
    Avatar().SpawnObject();
}

TEST_F(Walk, AMapThatDoesNotFitTheGridLeavesTheWalkerStanding) {
    const int32_t start = Tiles().PathFinder().MakeIDByTileCoord(From);
    // One map has an id beyond the grid, one an entry of -1 and a gap of two ids, and one a
    // negative id.
    const VtWaypointMap maps[] = {
        {{start, {}}, {999999, {}}}, {{start, {-1}}, {start + 2, {}}}, {{-7, {}}, {start, {}}}};
    for (const VtWaypointMap& map : maps)
        for (const bool isLate : {false, true}) {
            Figure().MoveByPath(Way(), nullptr, 0);
            game.Wait(0.2);
            const TileCoord reached = Figure().MyCoord();
            // Both overloads get the bad map in the middle of a good walk, and the figure has to
            // stop on the tile that it had reached.
            isLate ? Figure().MoveByPath(map, 0.5f) : Figure().MoveByPath(map, nullptr, 0);
            game.Wait(0.1);
            ExpectStandingOn(reached);
            Figure().SetPositionByTileCoord(From, false);
        }
}

TEST_F(Walk, AWalkThatBeganEarlierIsJoinedAtItsPresentPlace) {
    const float speed = Figure().CurrentSpeed();
    // A start 3 seconds in the future counts as a start now, so the distance is 0. A start 2 /
    // speed seconds ago puts the figure 2 units along the way.
    for (const auto [seconds, distance] : {std::pair(-3.0f, 0.0f), {2 / speed, 2}}) {
        Figure().MoveByPath(Way(), seconds);
        EXPECT_NEAR(DistanceTo(From), distance, 0.001f);
        Until([] { return !Figure().IsMoveRoutine; });
        ExpectStandingOn(To);
    }
    Figure().SetPositionByTileCoord(From, false);
    // 60 seconds are more than the whole walk takes, so the figure stands at its end without a
    // frame in between.
    Figure().MoveByPath(Way(), 60.0f);
    ExpectStandingOn(To);
}

TEST_F(Walk, TheMarkerOfARefusedTapReplacesTheOtherAndDisappearsInRealTime) {
    Markers().Show(To, true);
    Markers().Show(From, false);
    EXPECT_FALSE(Markers().m_MoveSuccess->IsShown());
    EXPECT_TRUE(Markers().m_MoveFail->IsShown());
    // At a time scale of 0 scaled time stands still, so a marker that counted it would stay. The
    // scale is global and must be 1 again afterwards.
    Clock::SetTimeScale(0);
    game.Wait(2);
    Clock::SetTimeScale(1);
    EXPECT_FALSE(Markers().m_MoveFail->IsShown());

    Markers().Show(TileCoord{-5, 3}, false);
    EXPECT_FALSE(Markers().m_MoveFail->IsShown());
}
