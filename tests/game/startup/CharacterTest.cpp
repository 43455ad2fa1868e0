// Characters come from templates and go back, and stand where they belong when a field is set up.
#include <gmock/gmock.h>

#include "core/HookOverride.h"
#include "core/Hooks.h"
#include "core/VtUtilTemplate.h"
#include "data/DataTable.h"
#include "data/VtSqliteDBMgr.h"
#include "engine/asset/Messages.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "game/dress/VtCharLookDefault.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/enums/eVtSettingFieldOption.h"

class TestCharacter final : public SpawnedCharacter {
    CLASS_TYPE(TestCharacter)

public:
    static inline std::string events;
    void SetMeshCashingInfo(bool, bool, eVtCharKind, int32_t) override {}
    void OnSpawned() override { events += "spawned "; }
    void OnDespawned() { events += "despawned "; }
};
DESCRIBE_EMPTY(TestCharacter, SpawnedCharacter)
HANDLERS(TestCharacter, HANDLER(OnSpawned), HANDLER(OnDespawned))

namespace {

using enum eVtSettingFieldOption;

struct Someone final : PlacedCharacter {
    explicit Someone(std::string& events, std::string name) : events(events), name(std::move(name)) {}
    void Tell(const std::string& what) const { events += name + what + " "; }
    bool HasObject() const override { return isThere; }
    void SpawnObject() override { isThere = true; }
    void DespawnObject() override { isThere = false; }
    void SetObjectActive(bool active) override { Tell(active ? " on" : " off"); }
    void SetClickable(bool) override {}
    void SetPositionByTileCoord(int32_t coord) override { Tell(" at " + std::to_string(coord)); }
    void SetRoomOutAsHost() override { Tell(" out"); }
    void SetStartAnimation() override { Tell(" stands"); }

    std::string& events;
    std::string name;
    bool isThere = true;
};

struct People final : FieldPeople {
    std::string events;
    Someone me{events, "me"}, other{events, "friend"};
    PlacedCharacter* UniqueRoomCharHandler() override { return &me; }
    PlacedCharacter* UniqueRoomFriendHandler() override { return &other; }
    void DespawnVisitors() override { events += "no visitors "; }
    void DespawnNPCs() override { events += "no NPCs "; }
};

// Tile 5 is blocked, and so is everything around tile 9.
struct Tiles final : FieldTiles {
    std::vector<int32_t> door{1};
    bool IsWalkable(int32_t coord) const override { return coord != 5 && coord != 9; }
    std::optional<int32_t> GetNearWalkableTileCoord(int32_t coord, int32_t) const override {
        return coord == 9 ? std::nullopt : std::optional(coord + 1);
    }
    std::vector<int32_t> GetDoorTiles() const override { return door; }
};

struct CharacterTest : testing::Test {
    void SetUp() override {
        Clock::Manual::Begin();
        Engine::Reset();
        TestCharacter::events.clear();
    }
    void TearDown() override {
        Engine::Reset();
        Clock::Manual::End();
    }
};

int operator|(eVtSettingFieldOption a, eVtSettingFieldOption b) { return int(a) | int(b); }
int operator|(int a, eVtSettingFieldOption b) { return a | int(b); }

}  // namespace

TEST_F(CharacterTest, StandWhereTheyBelong) {
    struct Case {
        int options;
        int32_t before;
        const char* events;
    };
    const Case cases[] = {
        {int(None), 3, "me off "},
        {CharIsShow | UsePrevCoord, 3, "me on me at 3 "},
        {CharIsShow | UsePrevCoord | CharSetStandAni, 3, "me on me at 3 me stands "},
        {CharIsShow | UsePrevCoord, 5, "me on me at 6 "},
        {CharIsShow | UsePrevCoord, 9, "me on me at 1 me stands "},
        {CharIsShow | CharIsFirstSet, 3, "me on me at 1 me stands "},
        {CharIsShow | FriendVisit | UsePrevCoord, 3, "me on me at 3 friend on friend at 3 "},
    };
    Tiles tiles;
    VtGlobalUserMgr& users = *VtGlobalUserMgr::Get();
    for (const Case& given : cases) {
        SCOPED_TRACE(given.options);
        People people;
        users.SettingRoomCharPosition(eVtSettingFieldOption(given.options), given.before);
        EXPECT_EQ(people.events, given.events);
    }
    People people;
    tiles.door.clear();
    users.SettingRoomCharPosition(eVtSettingFieldOption(CharIsShow | CharIsFirstSet), 3);
    EXPECT_EQ(people.events, "me on me out me stands ");
}

TEST_F(CharacterTest, HideWhereTheyDoNot) {
    const std::pair<int, const char*> cases[] = {{int(None), "me off no visitors friend off "},
                                                 {int(CharIsShow), "friend off "},
                                                 {CharIsShow | SquareVisit, "no visitors no NPCs "},
                                                 {int(FriendVisit), "me off no visitors no visitors no NPCs "}};
    for (const auto& [options, events] : cases) {
        People people;
        VtGlobalUserMgr::Get()->SettingRoomCharHide(eVtSettingFieldOption(options));
        EXPECT_EQ(people.events, events) << options;
    }
}

TEST_F(CharacterTest, ComeFromTemplatesByTheirKind) {
    const auto bundle = Bundle::Open(CONTENT_PACKS, "Singleton_GameData");
    VtSqliteDBMgr::Instance().MakeDefaultDBFile(false, bundle->Load<DataAsset>("GameData")->content);
    std::string asked;
    const HookOverride load(Hooks::loadFromBundle,
                            [&](const std::string& path, const std::string&, bool, bool, const Type&) -> Ref<Asset> {
                                asked += path + " ";
                                return Template::Read(path, "TestCharacter\n");
                            });
    const auto Look = [](eVtCharKind kind, int32_t id) { return VtCharLookDefault(kind, id, 0, 1); };
    VtGlobalUserMgr& users = *VtGlobalUserMgr::Get();
    EXPECT_FALSE(users.SpawnCharacter(Look(eVtCharKind::Animal, 1), false));
    EXPECT_FALSE(users.SpawnCharacter(Look(eVtCharKind::Player, 99999), false));
    EXPECT_EQ(asked, "");
    for (const bool usePool : {false, true}) {
        TestCharacter::events.clear();
        SpawnedCharacter* made = users.SpawnCharacter(Look(eVtCharKind::Npc, 3), usePool);
        ASSERT_TRUE(made);
        users.DespawnCharacter(made);
        EXPECT_EQ(TestCharacter::events, "spawned despawned ");
    }
    for (DataTable* table : DataTable::All()) table->Clear();
    VtSqliteDBMgr::Clear();
}
