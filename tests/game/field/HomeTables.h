// A small world for tests of the home, its fields and the inventory. The file also has functions that make the server's
// records.
#pragma once

#include "core/diagnostics/VtUtilCrash.h"
#include "core/HookOverride.h"
#include "core/state/VtNetworkState.h"
#include "data/GameTables.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"
#include "game/field/objects/ObjectManager.h"
#include "generated/net/field.h"
#include "net/ModifiedInfo.h"

namespace home {

// Ids of the game's fields.
enum : int32_t { HomeField = 1, SquareField = 100, GuildHall = 200, VillaField = 300, HomeRoom = 10, VillaRoom = 310 };
// Ids of items.
enum : int32_t {
    Floor = 5,
    OtherFloor = 6,
    Wallpaper = 7,
    Table = 10,
    Vase = 11,
    Weeds = 12,  // lowers the decoration points
    Dish = 20,
    Plot = 30,
    Mine = 31,
    Bush = 32,  // a gathering spot
    Oven = 40,
    BetterOven = 41,
    LoneOven = 42,  // Upgradeable is set, but there is no next grade
    Mailbox = 8008,
    Unknown = 999
};

inline const std::string Tables = R"(
    INSERT INTO FieldGroup (Value, FieldId) VALUES (0, 1), (1, 100), (2, 200), (3, 300);
    INSERT INTO FieldList (FieldId, Name_Kor, FieldType, BuyPriceType, FieldGroupId, MaxDecoPointEachLevelList) VALUES
        (1, 'home', 0, 99, 0, NULL), (10, 'room', 2, 0, 0, '10|300'), (100, 'square', 1, 99, 1, NULL),
        (200, 'hall', 3, 99, 2, NULL), (300, 'villa', 0, 0, 3, NULL), (310, 'villa room', 2, 0, 3, NULL);
    INSERT INTO ZoneList (ZoneId, FieldId, ZoneGroupId, PlaceableTileCount) VALUES
        (11, 1, 1, 100), (12, 1, 2, 50), (13, 1, 3, 25), (21, 10, 1, 100), (22, 10, 2, 50), (26, 200, 1, 70),
        (51, 300, 1, 200);
    INSERT INTO ItemData (ItemId, ItemType, PlaceType, PlaceSkinType, DecoPoint) VALUES
        (5, 2, 1, 1, 1000), (6, 2, 1, 1, 2000), (7, 2, 1, 2, 4000);
    INSERT INTO ItemData (ItemId, ItemType, PlaceType, DecoPoint, DecoPanaltyTileCnt, IsSell, IsStore) VALUES
        (10, 2, 0, 7, 4, 1, 1), (11, 2, 0, 20, 1, 1, 0), (12, 2, 0, -3, 1, 1, 1), (8008, 2, 0, 0, 0, 0, 0);
    INSERT INTO ItemData (ItemId, ItemType, Eatable, EatableCnt) VALUES (20, 2, 1, 5);
    INSERT INTO ItemData (ItemId, ItemType, PlaceType, FarmType, FarmId, FarmSlotId, DecoPoint, IsSell, IsStore) VALUES
        (30, 2, 2, 3, 500, 0, 0, 1, 1), (31, 2, 2, 6, 0, 4, 0, 1, 1), (32, 2, 2, 4, 0, 0, 90000, 1, 1);
    INSERT INTO ItemData (ItemId, ItemType, ItemGroupId, Grade, Upgradeable, IsShow, IsSell) VALUES
        (40, 2, 4, 1, 1, 1, 1), (41, 2, 4, 2, 1, 1, 1), (42, 2, 5, 1, 1, 1, 1);
    INSERT INTO GroupItemData (ItemGroupId, SubGroupId, ItemId, Grade) VALUES (4, 4, 40, 1), (4, 4, 41, 2);
    INSERT INTO FarmData (FarmId, LifeCnt, GrowthTime, GrowthDivideTime, UserExp, GetItemId, GetItemValue) VALUES
        (500, 3, 100, 40, 6, '70|70', '3|4');
    INSERT INTO FarmSlotData (FarmSlotIndex, FarmSlotId, SortIndex, FarmSlotCnt) VALUES (8, 4, 1, 2), (9, 4, 2, 3);
    INSERT INTO FieldPreset (FieldId, ZoneId, CreateIndex, ParentIndex, ItemId, IsFlip, TileCoordX, TileCoordY) VALUES
        (1, 12, 1, 0, 11, 0, 4, 5), (100, 0, 1, 0, 10, 0, 2, 2), (100, 0, 2, 1, 11, 1, 0, 0);
)";

inline UserField FieldRecord(int32_t seq, int32_t fieldId, int32_t decoPoint = 0) {
    return {.fieldSeq = seq, .fieldId = fieldId, .decoPoint = decoPoint, .level = 1};
}

inline UserZone ZoneRecord(int32_t seq, int32_t fieldSeq, int32_t zoneId, int32_t groupId, int32_t floorSkin = 0) {
    return {
        .zoneSeq = seq, .fieldSeq = fieldSeq, .zoneId = zoneId, .zoneGroupId = groupId, .floorSkinItemId = floorSkin};
}

template <class Record = UserFieldObject>
Record ObjectRecord(int64_t id, int32_t itemId, int32_t zoneSeq, int64_t parentId = 0) {
    Record record;
    record.id = id;
    record.itemId = itemId;
    record.zoneSeq = zoneSeq;
    record.parentId = parentId;
    return record;
}

// Returns the unique keys of the objects, in the same order.
template <class Objects>
std::vector<int64_t> KeysOf(const Objects& objects) {
    std::vector<int64_t> keys;
    for (const auto& object : objects) keys.push_back(object->FieldObject_UniqueKey());
    return keys;
}

}  // namespace home

// Stops the clock and collects the crash reports. Each test must open the tables itself.
class ModelTest : public GameTables, private CrashReportService {
protected:
    void SetUp() override {
        GameTables::SetUp();
        Clock::Manual::Begin(Date(2026, 5, 1).Ticks());
        VtNetworkState::PacketRecvServerTime = Date(2026, 5, 1, 9);

        VtUtil::InitCrashReport = VtUtil::UseCrashLog = VtUtil::UseCrashException = true;
        // A crash report is dropped if it comes less than three seconds after the last one. So each test begins five
        // seconds later than the test before it.
        static int started = 0;
        Engine::Frame(float(++started) * 5);
    }
    void TearDown() override {
        Engine::Reset();
        GameTables::TearDown();
    }
    // Makes this kind of field the current one.
    static void Show(FieldType type) {
        if (!ObjectManager::instance) Node::Create("objects").Add<ObjectManager>();
        ObjectManager::instance->m_CurFieldType = type;
    }

    std::vector<std::string> crashLog, crashReports;
    HookOverride service{Hooks::crashReports, [this]() -> CrashReportService* { return this; }};

private:
    void Log(const std::string& text) override { crashLog.push_back(text); }
    void SetCustomKey(const std::string&, const std::string&) override {}
    void RecordException(const VtCrashException& exception) override { crashReports.push_back(exception.name); }
};
