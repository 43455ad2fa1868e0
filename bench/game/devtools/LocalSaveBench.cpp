// Measures how long the developer mode takes to save a player with many belongings. For comparison, also measures how
// long it takes to write the finished text to another file. Both times include waiting for the disk.
#include <benchmark/benchmark.h>

#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/files/VtUtilPath.h"
#include "engine/device/TempFolder.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/mailbox.h"
#include "generated/net/packets.h"

namespace {

// Builds one player with 2,000 objects and 1,000 stacks, registers it, and has VtGlobalLocalDBMgr
// save it once so that the finished text can be read back. The timed loop then alternates a full
// save with a plain write of that text. The ratio of the two medians shows what a save costs
// beyond putting its bytes on the disk.
constexpr int32_t objects = 2000, stacks = 1000;

VtDBUser MakeRichUser() {
    VtDBUser user;
    VtDBField& field = user.Home.Make().FieldDic[1];
    for (int32_t i = 1; i <= objects; ++i) {
        VtDBFieldObject& object = field.FieldObjectDic[i];
        // The keys end in 1 to 2,000, so no two objects share one.
        object.FieldObject_UniqueKey = 101'000'000'000'000'000 + i;
        object.Item_ID = 4000 + i % 200;
        // Fills rows of 48 tiles, so no two objects share a tile: object 47 lies at (47, 0),
        // object 48 at (0, 1) and object 2,000 at (32, 41).
        object.baseTileCoord_X = i % 48;
        object.baseTileCoord_Y = i / 48;
        if (i % 4 == 0) object.FarmInfo.Make().Farm_ID = 811;
    }
    for (int32_t i = 1; i <= stacks; ++i) {
        VtDBItem& stack = user.Inventory.Make().m_InventoryItemDict[i];
        stack.Item_ID = i;
        stack.ItemStackCount = 50;
    }
    return user;
}

// Uses wall-clock time, because processor time would leave out the waits for the disk.
template <class Run>
double RealSeconds(Run run) {
    const auto start = std::chrono::steady_clock::now();
    run();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}

void SaveLocalPlayer(benchmark::State& state) {
    const TempFolder folder;
    VtGlobalLocalDBMgr& files = *VtGlobalLocalDBMgr::Get();
    files.LoadConfig();
    VtNetFunction::RegisterUserInfo("Ari", MakeRichUser());
    // This save must come before the read below, since it produces the text that the plain writes
    // repeat.
    files.SaveConfig();
    std::string text;
    Files::Read(VtUtil::pathForDocumentsFile("LocalUserData.xml"), text);
    for (auto _ : state) {
        std::vector<double> saves, writes;
        // Saves and writes take turns, so that a disk that slows down for a while affects both
        // lists alike.
        for (int i = 0; i < 51; ++i) {
            saves.push_back(RealSeconds([&] { files.SaveConfig(); }));
            writes.push_back(RealSeconds([&] { Files::Write(VtUtil::pathForDocumentsFile("same.xml"), text); }));
        }
        // Of 51 values, the one at index 25 is the median. nth_element puts just that one in its
        // final place, which is enough because no other is read.
        std::ranges::nth_element(saves, saves.begin() + 25);
        std::ranges::nth_element(writes, writes.begin() + 25);
        std::printf(
            "Saving a local player of %d objects and %d stacks: %.2f of writing its %zu kB (at most 3.00); %.1f ms\n",
            objects, stacks, saves[25] / writes[25], text.size() / 1024, saves[25] * 1e3);
    }
}
BENCHMARK(SaveLocalPlayer)->Iterations(1);

}  // namespace
