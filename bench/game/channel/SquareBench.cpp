// Measures how long frames take in a square with 50 other players, and how long it takes to add a chat line.
#include <benchmark/benchmark.h>
#include <malloc.h>

#include "bench/game/Allocations.h"
#include "bench/game/field/HomeBench.h"
#include "engine/base/JsonMapper.h"
#include "engine/gfx/Sight.h"
#include "engine/scene/Engine.h"
#include "game/channel/ChannelPlayerInfo.h"
#include "game/channel/VtSquareMgr.h"
#include "game/field/skeletons/SkeletonAnimation.h"
#include "generated/net/field.h"
#include "standin/game/people/CrowdPaths.h"
#include "standin/game/people/MadeUpGuilds.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/Passersby.h"
#include "standin/game/player/DressRoom.h"

namespace {

constexpr size_t PlayerCount = 50;
constexpr int64_t ChannelId = 50;

void RunFrame() { Engine::Frame(ScriptedGame::FrameSeconds); }

// Touches as much memory as the square will need. The first use of memory costs time that says nothing about the game.
void WarmUp() {
    constexpr size_t size = 1u << 28;
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, INT32_MAX);
    benchmark::DoNotOptimize(std::vector<char>(size, 1).data());
}

// A channel with the player and 50 others. FrameSeconds sends the others on walks before it measures the frames.
class FullSquare {
public:
    FullSquare() : channel(game.World().game.channels.Get(ChannelId)) {
        StartAtHome(game, [](RequestContext&) {});
        std::vector<Text> people = ListPassersby();
        for (const Text& playerId : ListMadeUpMembers())
            if (people.size() < PlayerCount) people.push_back(playerId);
        channel.capacity = PlayerCount + 1;
        for (size_t i = 0; i < PlayerCount; ++i) Enter(people[i], i % SpotsOf(channel).size());
    }

    // Enters the square. Returns the length, in seconds, of the longest frame in which avatars were made.
    double GoThere() {
        VtSquareMgr::Get()->_ChannelJoin(ChannelId, false);
        const double longest = LongestUntilMade();
        game.Wait(2);
        return longest;
    }

    // Lets ten players leave and come back. Returns the length, in seconds, of the longest frame in which their avatars
    // were made.
    double MeetAgain() {
        constexpr size_t count = 10;
        std::vector<PlayerInfo2> leaving;
        for (const auto& [playerId, member] : channel.members)
            if (leaving.size() < count) leaving.push_back(member);
        Channels& channels = game.World().game.channels;
        for (const PlayerInfo2& member : leaving) channels.Leave(channel, member.playerId);
        game.WaitUntil([] { return CountAvatars() == PlayerCount - count; }, 10);
        for (const PlayerInfo2& member : leaving) channels.Join(channel, member);
        const double longest = LongestUntilMade();
        game.Wait(2);
        return longest;
    }

    // Returns how many seconds a frame takes, in the fastest of many short runs.
    double FrameSeconds() {
        constexpr int frames = 20;
        double best = std::numeric_limits<double>::max();
        for (int run = 0; run < 40; ++run) {
            SendOff();
            walking = std::min(walking, CountWalking());
            best = std::min(best, Seconds([] {
                                      for (int i = 0; i < frames; ++i) RunFrame();
                                  }) / frames);
        }
        return best;
    }

    // Returns how many seconds of a frame are spent on posing and drawing the other players.
    double FiguresSeconds(double frame) {
        std::vector<SkeletonAnimation*> skeletons;
        for (const auto& [playerId, player] : VtSquareMgr::Get()->Players.ChannelPlayerInfos())
            for (SkeletonAnimation* skeleton : player->ObjectHandler->GetNode().GetAllBelow<SkeletonAnimation>())
                if (!player->bMyChar && skeleton->IsRunning()) skeletons.push_back(skeleton);
        for (SkeletonAnimation* skeleton : skeletons) skeleton->SetEnabled(false);
        const double saved = frame - FrameSeconds();
        for (SkeletonAnimation* skeleton : skeletons) skeleton->SetEnabled(true);
        return saved;
    }

    size_t CountWalking() const {
        return size_t(std::ranges::count_if(VtSquareMgr::Get()->Players.ChannelPlayerInfos(), [](const auto& entry) {
            return entry.second->ObjectHandler->mCharObject->CurrentStatus() == VtFieldDepthTrigger::eStatus::Move;
        }));
    }

    size_t CountInView() const {
        size_t count = 0;
        for (const auto& [playerId, player] : VtSquareMgr::Get()->Players.ChannelPlayerInfos())
            for (SkeletonAnimation* skeleton : player->ObjectHandler->GetNode().GetAllBelow<SkeletonAnimation>())
                if (skeleton->IsRunning() && !Sight::IsFarFrom(skeleton->GetBounds(), skeleton->GetNode().GetLayer())) {
                    ++count;
                    break;
                }
        return count;
    }

    // Adds chat lines until there are `count`, then 30 more. Returns the seconds that the fastest of these 30 took.
    double LineSeconds(int64_t count) {
        double best = std::numeric_limits<double>::max();
        constexpr int64_t measured = 30;
        while (lines < count + measured) {
            Message2Csm line;
            line.messageId = ++lines;
            line.channelId = ChannelId;
            line.senderId = ListPassersby()[size_t(lines) % ListPassersby().size()];
            line.message = "Line " + std::to_string(lines) + " of a long evening by the fountain";
            const List<ChatMessage2> push{{ChatMessage2::MessageType::Message, JsonMapper::ToJson(line)}};
            const double seconds = Seconds([&] { VtSquareMgr::Get()->Players.Recv_ChatCsm(push); });
            if (lines > count) best = std::min(best, seconds);
            RunFrame();
        }
        return best;
    }

    size_t walking = SIZE_MAX;  // the smallest number of walkers while frames were measured

private:
    static double LongestUntilMade() {
        double longest = 0;
        for (size_t made = CountAvatars(); made < PlayerCount;) {
            const double seconds = Seconds(RunFrame);
            const size_t before = std::exchange(made, CountAvatars());
            if (made > before) longest = std::max(longest, seconds);
        }
        return longest;
    }

    void Enter(const Text& playerId, size_t spot) {
        const UserProfile profile = *FindMadeUpProfile(playerId, game.World().game.Now());
        Guild_PlayerData look;
        look.avatar = DescribeOutfit(profile, 0);
        PlayerInfo2 member;
        member.playerId = playerId;
        member.nickname = profile.nickname;
        member.properties = Channels::Publish(playerId, look);
        member.location = Location2{SpotsOf(channel)[spot].x, SpotsOf(channel)[spot].y, ""};
        game.World().game.channels.Join(channel, member);
        spots.Set(playerId, spot);
    }

    // Sends each of the other players on the longest possible walk.
    void SendOff() {
        StandInGameServer& server = game.World().game;
        for (auto& [playerId, at] : spots) {
            Walking longest;
            size_t goal = 0;
            for (size_t spot = 0; spot < SpotsOf(channel).size(); ++spot) {
                const Walking walk = FindWalk(channel, at, spot, server.Now(), false);
                if (walk.duration > longest.duration) longest = walk, goal = spot;
            }
            at = goal;
            server.channels.Move(channel, playerId, longest.location);
        }
        game.Wait(0.7);  // until the server has reported the walks
    }

    static size_t CountAvatars() {
        return size_t(std::ranges::count_if(VtSquareMgr::Get()->Players.ChannelPlayerInfos(), [](const auto& entry) {
            return !entry.second->bMyChar && entry.second->ObjectHandler;
        }));
    }

    DrawnGame game;
    Channels::Channel& channel;
    Dict<Text, size_t> spots;  // by player id
    int64_t lines = 0;
};

void FiftyPlayers(benchmark::State& state) {
    for (auto _ : state) {
        WarmUp();
        FullSquare square;
        const double loading = square.GoThere(), meeting = square.MeetAgain();
        LookFromAfar({20, 20});
        const double frame = square.FrameSeconds(), figures = square.FiguresSeconds(frame);
        std::printf(
            "a frame with 50 players, %zu in view and %zu walking: %.0f us, %.2f times posing and drawing them (under "
            "3)\n",
            square.CountInView(), square.walking, frame * 1e6, frame / figures);
        std::printf(
            "the longest one in which a player is made: %.0f us behind the loading window, %.0f us in sight; "
            "%.2f and %.2f times an ordinary one (under 3)\n",
            loading * 1e6, meeting * 1e6, loading / frame, meeting / frame);
        const double few = square.LineSeconds(100), many = square.LineSeconds(1000);
        std::printf("a chat line after 1,000: %.1f us, %.2f times one after 100 (1)\n", many * 1e6, many / few);
    }
}
BENCHMARK(FiftyPlayers)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
