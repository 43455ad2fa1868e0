// When the player goes to another field, the game removes the old field and loads the new one. If the device has little
// memory, the game pauses in between.
#include "core/HookOverride.h"
#include "core/scene/VtUtilTemplate.h"
#include "data/GameTables.h"
#include "engine/device/TempFolder.h"
#include "engine/scene/ManualEngine.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/enums/eVtSettingFieldOption.h"
#include "standin/platform/StandInDevice.h"

namespace {

struct FieldChangeTest : GameTables {
    void SetUp() override { OpenWorld(); }

    // Replaces the loaded field. Returns what happened, and how many seconds it took. For example, "gone template 1"
    // means that the old field was removed and a template was loaded, in one second.
    std::string Change(int32_t fieldId) {
        Ref<VtFieldTileMgr> before;
        if (loaded) {
            before = Node::Create("Field").Add<VtFieldTileMgr>();
            before->FieldID = *loaded;
        }
        const RoutineHandle change = Routines::Free().Start(
            VtGlobalGameStatusMgr::_FieldPrefabLoading(fieldId, eVtSettingFieldOption::DestoryAllDespawned, nullptr));
        const double start = Clock::GameTime();
        while (change.IsRunning()) Engine::Frame(0.1f);
        const int seconds = int(Clock::GameTime() - start);
        Engine::Frame(0);
        return (loaded && !before ? "gone " : "") + std::exchange(events, "") + std::to_string(seconds);
    }

    ManualEngine engine;
    const HookOverride load{Hooks::loadFromBundle, [this](const std::string& path, auto&&...) {
                                events += path.empty() ? "nothing " : "template ";
                                return Ref<Asset>(Template::Read("Field", "tag Field\n"));
                            }};
    TempFolder folder;
    StandInDevice device;
    std::optional<int32_t> loaded;
    std::string events;
};

}  // namespace

TEST_F(FieldChangeTest, WaitsOnlyWhereMemoryIsShort) {
    EXPECT_EQ(Change(1), "template 0");
    loaded = 1;
    EXPECT_EQ(Change(1), "0");
    EXPECT_EQ(Change(11), "gone template 0");
    VtGlobalGameStatusMgr::Get()->MemoryKind = eVtMemory::Low;
    EXPECT_EQ(Change(11), "gone template 1");
    EXPECT_EQ(Change(9999), "gone 1");
}
