// Measures how long it takes to fill the player's data at login, to count the player's items, and to update timers.
#include <benchmark/benchmark.h>

#include "bench/game/Compare.h"
#include "data/DatabaseImage.h"
#include "data/store/VtGameDataMgr.h"
#include "data/store/VtSqliteDBMgr.h"
#include "engine/base/JsonMapper.h"
#include "engine/scene/Clock.h"
#include "game/player/CDTimer.h"
#include "game/player/CDUser.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/session.h"

namespace {

// The benchmarks here hand Compare two functions that each return seconds: the work in question
// and a smaller or simpler job to set beside it. CompareLogin and CompareHeldCount first call
// OpenTables, because the items and the home that MakeLogin invents refer to rows of those tables,
// and then load the login into a CDUser through SetByDB. CompareTimers needs no tables, but runs
// on the manual clock between Begin and End. Preparation stays outside the timed part, so a change
// that moves work across that border changes what the numbers mean.
constexpr int32_t ItemCount = 1000;

// Opens a database with 1,000 furniture items. Every tenth item has a limit on how many a player may own.
void OpenTables() {
    // FieldId 1 and ZoneId 35 are the ones that the home in MakeLogin names, so both places must
    // change together. Item 8008 lies above ItemCount and can't collide with the ids of the loop
    // below.
    std::string rows = R"(
        INSERT INTO ItemType (Value) VALUES (2);
        INSERT INTO InventoryExpandData (InvenId, MaxCnt) VALUES (0, 2000);
        INSERT INTO DressroomExpandData (DressroomId, MaxCnt) VALUES (0, 20);
        INSERT INTO LevelTable (UserLevel, UserExp) VALUES (1, '0'), (2, '100');
        INSERT INTO FieldGroup (Value, FieldId) VALUES (0, 1);
        INSERT INTO FieldList (FieldId, FieldType, BuyPriceType, FieldGroupId) VALUES (1, 0, 99, 0);
        INSERT INTO ZoneList (ZoneId, FieldId, ZoneGroupId) VALUES (35, 1, 35);
        INSERT INTO ItemData (ItemId, ItemType) VALUES (8008, 2);)";
    // Ids 1 to 1000 get a row; 10, 20 and so on up to 1000 have IsLimit set, which makes 100
    // limited items.
    for (int32_t id = 1; id <= ItemCount; ++id)
        rows += "INSERT INTO ItemData (ItemId, ItemType, UseSlot, IsLimit, LimitCntLevel, LimitCnt) VALUES (" +
                std::to_string(id) + ", 2, 1, " + (id % 10 == 0 ? "1" : "0") + ", '1', '99');";
    VtSqliteDBMgr::Instance().MakeDefaultDBFile(false, MakeImage(rows));
    VtGameDataMgr::m_IsDBCLoadComplete = true;
    VtGlobalUserMgr::Get()->Init();
}

// Both loops count item ids from 1, so the smaller of the two numbers tells how many items are
// both placed in the home and held as a stack. With 500 objects and 1000 stacks, items 1 to 500
// occur in both, and 501 to 1000 only as stacks. Neither number should exceed ItemCount, up to
// which OpenTables makes rows.
Login2Res MakeLogin(int32_t objects, int32_t stacks) {
    Login2Res login;
    UserInfo& info = login.userInfo.Make();
    info.profile.Make().nickname = "Mori";
    info.gameData.Make().level = 1;
    for (int32_t id = 1; id <= stacks; ++id) {
        UserStackItem& stack = info.stackItemInventory[id];
        stack.itemId = id;
        stack.count = 20;
    }
    UserFieldData& home = login.userFieldData.Make();
    home = *JsonMapper::ToObject<UserFieldData>(
        R"({"fields": [{"fieldSeq": 1, "fieldId": 1}], "zones": [{"zoneSeq": 1, "fieldSeq": 1, "zoneId": 35}]})");
    for (int32_t id = 1; id <= objects; ++id) {
        UserFieldObject& object = home.velmoraFieldObjects.emplace_back();
        object.id = 100'000 + id;
        object.itemId = id;
        object.zoneSeq = 1;
    }
    return login;
}

void CompareLogin(benchmark::State& state) {
    OpenTables();
    const std::string reply = JsonMapper::ToJson(MakeLogin(500, ItemCount));
    std::optional<Login2Res> login;
    const auto read = [&] {
        // Destroys the previous reply before the timer starts, so that only the parsing is
        // measured.
        login.reset();
        return Seconds([&] { login = JsonMapper::ToObject<Login2Res>(reply); });
    };
    const auto apply = [&] {
        // Clearing the user manager is not timed either; the result covers SetByDB alone.
        VtGlobalUserMgr::Get()->Clear();
        return Seconds([&] { CDUser::Mine()->SetByDB(login->userInfo, login->userFieldData, {}); });
    };
    for (auto _ : state) Compare("login of 500 objects and 1000 stacks", "reading the reply", 1, apply, read);
}
BENCHMARK(CompareLogin)->Iterations(1)->Unit(benchmark::kMillisecond);

void CompareHeldCount(benchmark::State& state) {
    OpenTables();
    // Builds and fills a user, then returns the function that does the timing. Both users are
    // therefore complete before Compare starts.
    const auto counting = [](int32_t objects, int32_t stacks) {
        const Login2Res login = MakeLogin(objects, stacks);
        const auto user = std::make_shared<CDUser>();
        user->SetByDB(login.userInfo, login.userFieldData, {});
        // The returned function shares ownership of the user, which keeps it alive after
        // `counting` has returned. `kinds` limits the questions to items that are both placed and
        // held: for 500 and 1000 it is 500, so 10,000 calls ask for items 1 to 500 twenty times
        // over. The result is the time of a single call.
        return [user, kinds = std::min(objects, stacks)] {
            constexpr int Calls = 10'000;
            return Seconds([&] {
                       for (int i = 0; i < Calls; ++i)
                           benchmark::DoNotOptimize(user->GetItemCurrentCount(1 + i % kinds));
                   }) /
                   Calls;
        };
    };
    for (auto _ : state)
        Compare("held count among 500 objects and 1000 stacks", "10 of each", 2, counting(500, ItemCount),
                counting(10, 10));
}
BENCHMARK(CompareHeldCount)->Iterations(1)->Unit(benchmark::kMillisecond);

void CompareTimers(benchmark::State& state) {
    constexpr int Frames = 200;
    Clock::Manual::Begin();
    std::vector<std::unique_ptr<CDTimer>> timers;
    std::vector<Date> endTimes;
    for (int i = 0; i < 1000; ++i) {
        // The earliest countdown ends in one hour, while 200 frames of 1/30 s add up to less than
        // 7 seconds, so no timer runs out during a measurement.
        endTimes.push_back(VtTimeSystem::UtcNow() + std::chrono::hours(1 + i));
        timers.emplace_back(std::make_unique<CDTimer>())->InitTimer(VtTimeSystem::UtcNow(), endTimes.back());
    }
    // For comparison, this loop only computes the seconds that are left, and checks whether a countdown has ended.
    std::vector<float> shown(endTimes.size());
    const auto loop = [&] {
        const Date now = VtTimeSystem::UtcNow();
        for (size_t i = 0; i < endTimes.size(); ++i) {
            shown[i] = float(std::chrono::duration<double>(endTimes[i] - now).count());
            if (shown[i] <= 0) state.SkipWithError("a countdown has ended");
        }
        // Keeps the compiler from dropping the writes to `shown`, which nothing else reads
        // afterwards.
        benchmark::ClobberMemory();
    };
    // Wraps either step in the same 200 frames, so the cost of Clock::BeginFrame is part of both
    // results. Returns the time per frame.
    const auto frames = [](auto step) {
        return [step] {
            return Seconds([&] {
                       for (int i = 0; i < Frames; ++i) {
                           Clock::BeginFrame(1.0f / 30);
                           step();
                       }
                   }) /
                   Frames;
        };
    };
    for (auto _ : state)
        Compare("a frame with 1000 timers", "a loop over end times", 3, frames(CDTimer::UpdateTimers), frames(loop));
    Clock::Manual::End();
}
BENCHMARK(CompareTimers)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
