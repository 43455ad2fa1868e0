// A fixture with small data tables, and a player with a small home and an empty bag.
#pragma once

#include "core/diagnostics/VtUtilCrash.h"
#include "core/HookOverride.h"
#include "core/state/VtGameReset.h"
#include "core/state/VtNetworkState.h"
#include "data/GameTables.h"
#include "engine/base/JsonMapper.h"
#include "engine/device/TempFolder.h"
#include "engine/scene/Clock.h"
#include "game/player/CDHome.h"
#include "game/player/NewPlayer.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "standin/platform/StandInDevice.h"

// Tests player code without starting the game. SetUp fills the tables from Rows, makes a player
// with NewPlayer and prepares a login reply in info and home. A test adds to that reply with Hold,
// OwnHat and Place and then calls LogIn, which hands it to the player through SetByDB, so
// additions belong before LogIn. The clock, the network kind and the player are global, which is
// why SetUp and TearDown set and clear them in a fixed order. CrashLog works apart from the
// fixture and keeps logged text in a string.
class PlayerTest : public GameTables {
protected:
    // The numbers are the ItemId values in Rows, so change both together. Unknown has no row
    // there, for tests of an item that the tables don't contain.
    enum Item : int32_t {
        Wood = 1,   // 99 to a stack
        Stone = 2,  // 10 to a stack
        Hat = 3,    // a unique item; its default colour is 7, and 0 stands for the default colour
        // In Rows the levels '1|10|20' pair with the limits '5|0|30'. The 0 at level 10 is no
        // limit of its own: the 5 stays in force until level 20.
        Chair = 4,  // a player can own 5 chairs; from level 20 on, 30 chairs
        // Item group 50 joins the two grades. One Oven1 and two Oven2 reach the limit of 3
        // together.
        Oven1 = 5,  // Oven1 and Oven2 are grades of one item; a player can own 3 in total
        Oven2 = 6,
        // Share group 60 holds the weights, 2 for a bush and 1 for a weed. Three bushes and two
        // weeds fill the limit: 3 * 2 + 2 = 8.
        Bush = 7,  // Bush and Weed share a limit of 8; a bush counts twice
        Weed = 8,
        Ticket = 9,  // takes no slot
        Garage = 10,
        Wallpaper = 11,
        Unknown = 999
    };
    // ItemData is filled by two statements that name different columns, and a column that isn't
    // named gets the table's default. Rows refer to each other by id, for example GroupItemData to
    // ItemData and ZoneList to FieldList, so a new row may need partners in other tables.
    static constexpr const char* Rows = R"(
        INSERT INTO ItemType (Value) VALUES (0), (1), (2), (3);
        INSERT INTO ItemData (ItemId, ItemType, UseSlot, MaxStack, IsUnique, SkinColorAId, IsShow, IsTrade, InvenTapType,
                              SortIndex)
            VALUES (1, 0, 1, 0, 0, 0, 1, 1, 3, 20), (2, 0, 1, 10, 0, 0, 1, 1, 3, 10), (3, 3, 1, 0, 1, 7, 1, 1, 0, 0),
                (9, 1, 0, 0, 0, 0, 1, 0, 4, 0), (11, 2, 1, 0, 0, 0, 1, 0, 2, 0);
        INSERT INTO ItemData (ItemId, Name_Kor, ItemType, UseSlot, MaxStack, IsLimit, LimitCntLevel, LimitCnt,
                              ItemGroupId, Upgradeable, Grade, LimitShareGroupId, DecoPoint, DecoPanaltyTileCnt,
                              UiLinkType, IsShow)
            VALUES (4, 'chair', 2, 1, 0, 1, '1|10|20', '5|0|30', 0, 0, 0, 0, 12, 30, 0, 1),
                (5, 'oven', 2, 1, 10, 1, '1', '3', 50, 1, 1, 0, -5, 0, 0, 1),
                (6, 'big oven', 2, 1, 10, 1, '1', '3', 50, 1, 2, 0, 0, 0, 0, 1),
                (7, 'bush', 2, 1, 10, 1, '1', '8', 0, 0, 0, 60, 0, 0, 0, 1),
                (8, 'weed', 2, 1, 10, 1, '1', '8', 0, 0, 0, 60, 0, 0, 0, 1),
                (10, 'garage', 2, 1, 0, 0, NULL, NULL, 0, 0, 0, 0, 0, 0, 22, 1),
                (8008, 'sign', 2, 1, 0, 0, NULL, NULL, 0, 0, 0, 0, 0, 0, 0, 1);
        INSERT INTO GroupItemData (ItemGroupId, ItemId, Grade) VALUES (50, 5, 1), (50, 6, 2);
        INSERT INTO LimitShareGroup (LsgIndex, LsgId, LsgItemId, LsgLimitCnt, TooltipDesc_Kor, IsShow)
            VALUES (1, 60, 7, 2, 'counts twice', 1), (2, 60, 8, 1, 'counts once', 1);
        INSERT INTO InventoryExpandData (InvenId, MaxCnt) VALUES (0, 4), (1, 40);
        INSERT INTO DressroomExpandData (DressroomId, MaxCnt) VALUES (0, 2), (1, 20);
        INSERT INTO LevelTable (UserLevel, UserExp) VALUES (1, '0'), (2, '100'), (3, '300'), (4, '1000');
        INSERT INTO UserPreset (UserLevel, DecoPoint) VALUES (1, 100);
        INSERT INTO FieldGroup (Value, FieldId) VALUES (0, 1);
        INSERT INTO FieldList (FieldId, FieldType, BuyPriceType, FieldGroupId) VALUES (1, 0, 99, 0);
        INSERT INTO ZoneList (ZoneId, FieldId, ZoneGroupId, PlaceableTileCount)
            VALUES (11, 1, 1, 120), (12, 1, 2, 50), (35, 1, 35, 0);
        INSERT INTO NpcData (NpcId, IsGFTable, NpcOpenValue) VALUES (1, 1, '40'), (2, 0, '40|41');
        INSERT INTO GFTable (GFLv, GFExp, GFName_Kor) VALUES (1, 0, 'stranger'), (2, 100, 'friend'), (3, 300, 'dear');
        INSERT INTO BookData (BookId, NpcId, IconTag) VALUES (1, 1, 1), (2, 2, 0);
        INSERT INTO BookCollection (BookCollectionId, BookId, ReqItemId) VALUES (1, 70, 1), (2, 70, 2), (3, 71, 2);
        INSERT INTO OpenData (OpenDataId, OpenType, Desc_Kor, ItemId, ItemGroupId, ZoneId, NpcId)
            VALUES (1, 1, 'level {0}', 0, 0, 0, 0), (2, 2, '', 0, 0, 0, 0), (7, 7, '', 4, 0, 0, 0),
                (8, 8, '', 0, 50, 0, 0), (9, 9, '', 0, 0, 11, 0), (19, 9, '', 0, 0, 12, 0), (10, 10, 'quest', 0, 0, 0, 0),
                (11, 11, '', 0, 0, 0, 0), (12, 12, '', 0, 0, 0, 1);
        INSERT INTO OpenType (Value, AtlasType, MediumIcon) VALUES (1, 1, 'star'), (7, 1, 'bag'), (8, 1, 'bag');
        INSERT INTO GameString (String_ID, Name_Kor) VALUES (1018, '{0} of {1}'), (1019, 'needs {0}'))";

    void SetUp() override {
        Clock::Manual::Begin();
        // Drops a player that an earlier test may have left, before the tables are opened and a
        // new player is made.
        Engine::Reset();
        Open(Rows);
        VtNetworkState::Kind = eVtNetworkKind::Nimbo;
        me = &NewPlayer();
        info.profile.Make().nickname = "Mori";
        info.gameData.Make().level = 2;
        // 150 lies between the 100 of level 2 and the 300 of level 3 in LevelTable, so level and
        // experience agree.
        info.gameData->exp = 150;
        info.gameData->gold = 500;
        info.gameData->mainFieldId = 1;
        // A zoneSeq is the key of the player's own zone, and a zoneId points to ZoneList. Zone 1
        // is the table's zone 11 with 120 placeable tiles, and zone 2 is the table's zone 35 with
        // none.
        home = Read<UserFieldData>(R"({"fields": [{"fieldSeq": 1, "fieldId": 1}], "zones": [
            {"zoneSeq": 1, "fieldSeq": 1, "zoneId": 11, "zoneGroupId": 1, "wallSkinItemId": 11},
            {"zoneSeq": 2, "fieldSeq": 1, "zoneId": 35, "zoneGroupId": 35}]})");
    }
    // Undoes SetUp. The player goes first, while the tables and the manual clock it was made with
    // still exist. The network kind is set back because it is static and would carry over into the
    // next test.
    void TearDown() override {
        Engine::Reset();
        VtGameReset::Clear(VtGameReset::Player);
        VtNetworkState::Kind = eVtNetworkKind::None;
        GameTables::TearDown();
        Clock::Manual::End();
    }

    // The functions Hold, OwnHat and Place add data to the login reply. LogIn applies the reply to the player.
    void Hold(int32_t itemId, int32_t count) {
        // The index creates the stack if it is new. A second call for the same item replaces the
        // count: Hold(Wood, 5) and then Hold(Wood, 3) leave 3.
        UserStackItem& stack = info.stackItemInventory[itemId];
        stack.itemId = itemId;
        stack.count = count;
    }
    void OwnHat(int32_t color, int32_t avatarId = 0) {
        // Hats and placed objects take their keys from the same counter, so no two share an id. A
        // hat and then a chair get 1 and 2.
        UserDressroomItem& hat = info.dressroomItems[++lastKey];
        hat.id = lastKey;
        hat.itemId = Hat;
        hat.skinColorIdA = color;
        hat.avatarId = avatarId;
    }
    // Puts the object into zone 1 of the home and returns its key. A test should keep the key and
    // not a reference, since the next Place can move the list's elements.
    int64_t Place(int32_t itemId) {
        UserFieldObject& object = home.velmoraFieldObjects.emplace_back();
        object.id = ++lastKey;
        object.itemId = itemId;
        object.zoneSeq = 1;
        return lastKey;
    }
    void LogIn() { me->SetByDB(info, home, {}); }

    template <class Record>
    static Record Read(std::string_view json) {
        return JsonMapper::ToObject<Record>(json).value();
    }

    StandInDevice device;
    // Points to the player that VtGlobalUserMgr holds. Engine::Reset drops that player, so the
    // pointer must not be used after it.
    CDUser* me = nullptr;
    UserInfo info;
    UserFieldData home;
    int64_t lastKey = 0;
};

// Collects what the game tells the crash service.
struct CrashLog : CrashReportService {
    CrashLog() { VtUtil::InitCrashReport = VtUtil::UseCrashLog = true; }
    ~CrashLog() override { VtUtil::InitCrashReport = false; }
    void Log(const std::string& text) override { log += text; }
    void SetCustomKey(const std::string&, const std::string&) override {}
    void RecordException(const VtCrashException&) override {}

    std::string log;
    // Makes this object the crash service. It is declared after log, so it is created later and
    // destroyed earlier, and log exists for as long as the hook does.
    HookOverride service{Hooks::crashReports, [this] { return this; }};
};
