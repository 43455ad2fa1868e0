// Tests the players whom the stand-in server adds to its channels. They must walk, sit and talk, and stay on walkable
// ground.
#include "game/characters/MovePathData.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/grid/VtPathfinder2D.h"
#include "game/field/scenery/VtFieldSharedActionCtrl.h"
#include "game/GameTest.h"
#include "game/GoToSquare.h"
#include "standin/game/people/CrowdPaths.h"
#include "standin/game/StandInGameServer.h"

namespace {

// Compares the crowd's plans with the real fields, and then watches the crowd live for a while.
// CheckWays looks up the spots and benches of the given channel but tests them on the field that
// is shown, so the matching field must be open first. The second test speaks to the server
// directly through Act in the name of the logged-in player, while the running game lets time pass
// for the others.
class CrowdTest : public GameTest {
protected:
    void SetUp() override { LogIn(Account::Member); }
    // Checks that the paths and benches planned for a channel exist on the field that is shown.
    static void CheckWays(const Channels::Channel& channel) {
        VtPathfinder2D& ground = VtFieldTileMgr::Get()->PathFinder();
        const std::vector<WalkingSpot>& spots = SpotsOf(channel);
        const auto idOf = [&](const WalkingSpot& spot) { return ground.MakeIDByTileCoord({spot.x, spot.y}); };
        for (const WalkingSpot& spot : spots) {
            // The entries of next are indexes into spots. Walkers go straight from one spot to the
            // next, so every tile on that line must be walkable for a character, not just its two
            // ends.
            for (const size_t next : spot.next) {
                std::vector<int32_t> tiles;
                EXPECT_TRUE(ground.IsBresenhamLine_WalkableCheck(eVtWalkableKind::CharObject, idOf(spot),
                                                                 idOf(spots[next]), tiles))
                    << spot.x << "," << spot.y << " to " << spots[next].x << "," << spots[next].y;
            }
        }
        // The server names a seat by a text and the field by a number, hence the conversion.
        for (const Bench& bench : BenchesOf(channel))
            EXPECT_TRUE(VtFieldSharedActionCtrl::GetActionCtrl(std::atoi(bench.seat))) << bench.seat;
    }
    // An id is enough to look up spots and benches. The first id after the last square belongs to
    // a hall.
    const Channels::Channel square{.id = 1}, hall{.id = Channels::lastSquare + 1};
};

TEST_F(CrowdTest, TheirPathsAndSeatsExistOnTheField) {
    Play("tap Room_Hud_Menu/Menu\n tap MenuTray/Guild\n until Guild_hud_main/Office");
    CheckWays(hall);
    Play("restart");
    Play(GoToSquare);
    CheckWays(square);

    VtFieldTileMgr& field = *VtFieldTileMgr::Get();
    const std::vector<WalkingSpot>& spots = SpotsOf(square);
    // Plans a walk from the first spot to the last and lets the game's own reader parse it, so
    // both sides must agree on the format.
    const Walking walk = FindWalk(square, 0, spots.size() - 1, Server().Now(), true);
    const std::optional<MovePathData> path = MovePathData::Read(walk.location.path, field);
    ASSERT_TRUE(path.has_value());
    // A tile's id is x + y * width. With a width of 100, the tile 9,3 would have the id 309.
    EXPECT_EQ(path->MovePaths.begin()->first, spots[0].x + spots[0].y * field.PathFinder().CreateWidth);
    EXPECT_EQ(path->MovePetPaths.size(), path->MovePaths.size());
    // The walk was planned for the server's present time, so hardly any of it can have passed.
    EXPECT_LT(path->PassSecond(), 1);
}

TEST_F(CrowdTest, TheyWalkSitAndTalkWhileAPlayerIsThere) {
    Play(GoToSquare);
    Server().channels.isJoinable = true;
    const Text me = Player().playerId;
    ChannelJoin2Req join;
    join.locationX = join.locationY = 9;
    join.properties.Set(me, "{}");
    const ChannelJoin2Res joined = Server().Act(me, join);
    EXPECT_EQ(joined.playerInfos.size(), 19u);
    const Channels::Channel& channel = Server().channels.Get(joined.channelId);
    const auto countWalks = [&] {
        // A member who is on the way has a path; for one who stands or sits it is empty.
        return std::ranges::count_if(channel.members,
                                     [](const auto& entry) { return !entry.second.location->path.empty(); });
    };
    Play("wait 60");
    EXPECT_GT(countWalks(), 9);
    EXPECT_FALSE(channel.seats.empty());
    EXPECT_GT(channel.lastLine, 4);
    // Counts the members at each location. Two may share one, but a third would stand inside them.
    std::map<std::pair<int32_t, int32_t>, int> crowds;
    for (const auto& [playerId, member] : channel.members)
        EXPECT_LE((++crowds[{member.location->locationX, member.location->locationY}]), 2) << "as on a bench";
    SendMessage2Req line;
    line.channelId = joined.channelId;
    line.type = "Message";
    line.message = "Hello, everybody!";
    const int64_t mine = Server().Act(me, line).messageId;
    Play("wait 6");
    // A higher number than the player's own line means that somebody has spoken since.
    EXPECT_GT(channel.lastLine, mine);

    // Even in a lively conversation, nobody repeats one of the last five lines.
    for (int i = 0; i < 8; ++i) {
        Server().Act(me, line);
        Play("wait 4");
    }
    std::vector<Text> said;
    for (const ChatMessage2& entry : channel.lines)
        if (const auto words = JsonMapper::ToObject<Message2Csm>(entry.jsonCsm); words->senderId != me)
            said.push_back(words->message);
    EXPECT_GT(said.size(), 12u);
    // Looks at each line together with the five before it. Six different texts make a set of six;
    // any repetition makes it smaller.
    for (auto next = said.begin() + 5; next < said.end(); ++next)
        EXPECT_EQ(std::set<Text>(next - 5, next + 1).size(), 6u) << *next;

    // After a lost connection, the game goes on without another login. The other players must still talk then.
    Play(R"(fail drop
            tap Square_Hud_Group_RT/Timeline
            until TimeLine_main/Post)");
    // Taken after the connection was lost, so only lines said since then count.
    const int64_t last = channel.lastLine;
    Play("wait 60");
    EXPECT_GT(channel.lastLine, last);

    join.channelId = Channels::fullSquare;
    try {
        Server().Act(me, join);
        // Reached only if the server let the player in, because a refusal is thrown as an
        // exception.
        ADD_FAILURE() << "There was a free place.";
    } catch (const Refusal& refusal) {
        EXPECT_EQ(refusal.code, Ref_CmdResult::CHANNEL_IS_FULL);
    }
}

}  // namespace
