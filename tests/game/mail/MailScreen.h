// The fixture for tests of the mailbox window: the window with its real layout, a player, the platform's mailboxes, a
// game server and small tables. `events` records what is shown.
#pragma once

#include "core/settings/VtServerConstants.h"
#include "core/state/VtGameReset.h"
#include "data/DatabaseImage.h"
#include "engine/base/Format.h"
#include "engine/base/Json.h"
#include "engine/base/JsonMapper.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchPlayer.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/GameWindows.h"
#include "game/hud/CDHudDisplay.h"
#include "game/items/CDPopupExtend.h"
#include "game/mail/CDPostBox.h"
#include "game/mail/VtNetNimboMsg_Post.h"
#include "game/mail/VtRequestMail.h"
#include "game/mail/VtUILayoutPostSlot.h"
#include "game/mail/VtUIWindowPostBox.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDHome.h"
#include "game/player/NewPlayer.h"
#include "game/server/StandInTest.h"
#include "game/WindowWatch.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

using testing::ElementsAre;

class MailScreen : public StandInTest {
protected:
    static constexpr int32_t Mailbox = 40, Soup = 41;
    static constexpr const char* Rows = R"(
        INSERT INTO FieldGroup (Value, FieldId) VALUES (0, 1);
        INSERT INTO FieldList (FieldId) VALUES (1);
        INSERT INTO ZoneList (ZoneId, FieldId) VALUES (1, 1);
        INSERT INTO ItemData (ItemId, ItemType, Name_Kor, IsUnique, IsLimit, LimitCntLevel, LimitCnt, MaxStack)
            VALUES (10, 1, 'potion', 0, 0, NULL, NULL, 10), (11, 1, 'medal', 0, 1, '1|5', '4|9', 0),
                (12, 1, 'pebble', 0, 0, NULL, NULL, 1), (20, 3, 'hat', 1, 0, NULL, NULL, 0);
        UPDATE ItemData SET UseSlot = 1;
        INSERT INTO ItemData (ItemId, ItemType, Name_Kor, UiLinkType, Eatable, EatableCnt)
            VALUES (40, 2, '', 1, 0, 0), (41, 2, 'soup', 0, 1, 2);
        INSERT INTO ItemType (Value) VALUES (1), (2), (3);
        INSERT INTO ItemData (ItemId, ItemType, GetGoldValue, GetItemId, GetItemValue) VALUES (30, 5, 70, '10', '2');
        INSERT INTO ItemData (ItemId, ItemType, GFTargetNpcId) VALUES
            (101, 100, 0), (102, 101, 0), (103, 102, 0),
            (104, 103, 0), (105, 105, 0), (113, 104, 3);
        INSERT INTO MailBox (Value, Name_Kor, NpcId, IsExpire, ExpireTime) VALUES
            (3, 'asked', 3, 1, 60), (7, 'day {0}', 3, 0, 0),
            (8, '{0} friends', 3, 0, 0), (10, '{0} gives {1}', 0, 0, 0), (11, 'bonus', 3, 0, 0),
            (12, 'thanks for {0}', 3, 0, 0), (13, 'open', 3, 0, 0);
        INSERT INTO NpcData (NpcId, NpcName_Kor, IsGFTable) VALUES (3, 'Mira', 1), (4, 'Bo', 0);
        INSERT INTO GameString (String_ID, Name_Kor) VALUES (1038, 'left'), (1124, 'over');
        INSERT INTO DressroomExpandData (DressroomId, MaxCnt, AddCnt) VALUES (0, 5, 0), (1, 6, 1);
        INSERT INTO InventoryExpandData (InvenId, MaxCnt) VALUES (0, 10), (1, 20))";

    void SetUp() override {
        StandInTest::SetUp();
        OpenTables(MakeImage(Rows));
        VtGameReset::Clear(VtGameReset::Player);
        StartOver();
        windows.emplace();

        services.getMessages = [this]() -> std::vector<PzMessage>& { return server->players.Get(playerId).mails; };
        UserInfo& info = server->players.Get(playerId).info.Make();
        info.gameData.Make().dailyResetTime = INT64_MAX;
        info.gameData->gold = 5;
        info.currentSlotCountOfStackItemInventory = info.currentSlotCountOfDressroom = 10;
        NoteHud(*CDHudDisplay::Get()->Gold, "hold ", "flyMoney ");
        NoteHud(*CDHudDisplay::Get()->InventoryGageInfo, "", "flyItem ");
    }
    void TearDown() override {
        windows.reset();
        CloseTables();
        VtGameReset::Clear(VtGameReset::Player);
        StandInTest::TearDown();
    }

    // Adds `held` to the events when a HUD counter starts to wait for reward icons, and `flying` when the icons fly.
    void NoteHud(CDHudValue& value, const char* held, const char* flying) {
        value.OnStatusChange = [=, this, &value] {
            if (value.Status() == eVtHudStatus::WaitResultObj) events += held;
            if (value.Status() == eVtHudStatus::HaveResultObj) events += flying;
        };
    }

    // Adds a mail in front of the earlier ones.
    PzMessage& AddMail(const std::string& id, int32_t itemId = 0, int64_t quantity = 1, const std::string& about = "",
                       const char* box = VtNetNimboMsg_Post::SystemMessageBoxId) {
        PzMessage mail;
        mail.messageId = id;
        mail.messageBoxId = box;
        mail.expiryTime = VtTimeSystem::UtcNow().ToUnixMilliseconds() + 100'000;
        mail.resourceMap = about.empty() ? Value() : ParseJson(about);
        if (itemId) mail.items = {{.itemCode = std::to_string(itemId), .quantity = quantity}};
        return *services.getMessages().insert(services.getMessages().begin(), mail);
    }
    static std::vector<std::string> Ids(const std::vector<PzMessage>& mails) {
        std::vector<std::string> ids;
        for (const PzMessage& mail : mails) ids.push_back(mail.messageId);
        return ids;
    }
    // Stored() returns the ids of the mails on the platform. Listed() returns the ids of the mails in the window.
    std::vector<std::string> Stored() { return Ids(services.getMessages()); }
    std::vector<std::string> Listed() { return Ids(Window().messages); }

    VtUIWindowPostBox& Window() { return *VtUIMode::WindowPostBox(); }
    void Open() {
        VtUIMode::Begin(eVtUIMode::Post_main);
        Run(30);
        Told();
    }
    static void Run(int frames) {
        for (int i = 0; i < frames; ++i) Engine::Frame(0.05f);
    }
    VtUILayoutPostSlot& Slot(int row) { return *Window().m_ItemDatas[size_t(row)]->GetDrawItem<VtUILayoutPostSlot>(); }
    // Taps the button that takes what is attached to a mail.
    void Take(int row) {
        Node& slot = Slot(row).GetNode();
        Node* part = slot.FindDeep("Item");
        if (!part->IsActiveInScene()) part = slot.FindDeep("Letter");
        TouchPlayer().Tap(*part->FindDeep("Take"));
        Settle();
        Run(2);
    }

    // Replaces the player with one who owns nothing. Records every change of the new player's gold.
    void StartOver() {
        me = &NewPlayer();
        me->Profile->SetNickName("Mori");
        me->LevelInfo->SetUserLevel(3);
        me->Inventory->UpdateSlotCountInfo();
        me->Inventory->UpdateUniqueSlotCountInfo();
        me->Profile->GoldProperty.changed.Add([this] { Tell("gold", me->Profile->Gold()); });
    }
    // FillBag fills slots of the bag with pebbles. FillDressRoom fills slots of the dress room with hats.
    void FillBag(int32_t slots, int32_t expansion = 0) {
        me->Inventory->SetInventorySlotExpandID(expansion);
        me->Inventory->AddStackItem(12, slots);
    }
    void FillDressRoom(int32_t slots, int32_t expansion = 0) {
        for (int32_t key = 1; key <= slots; ++key) me->Inventory->AddUniqItem(key, 20);
        me->Inventory->SetUniqueSlotCountInfo(me->Inventory->UniqueItemList, expansion);
    }
    // Takes the player to a home with a single object, whose key is 7.
    void PlaceAtHome(int32_t itemId) {
        auto home = *JsonMapper::ToObject<UserFieldData>(R"({"fields": [{"fieldSeq": 1, "fieldId": 1}],
            "zones": [{"zoneSeq": 1, "fieldSeq": 1, "zoneId": 1}],
            "velmoraFieldObjects": [{"id": 7, "zoneSeq": 1, "remainedCount": 2}]})");
        home.velmoraFieldObjects[0].itemId = itemId;
        me->Home->SetByDB(home, {}, false, 1);
        me->Home->SettingCurrentField(Type_FieldType::Field, false);
        const auto record = me->Home->GetFieldObjectByFieldObjectUniqueKey(7);
        VtPlacementObject& object = Node::Create("Object").Add<VtPlacementObject>();
        object.SetContextData(record);
        EnterField(FieldType::Velmora).AddFurnitureToDic(record->FieldObject_ClientKey, object, false);
    }
    std::string Owned() const {
        return Format("potions{0} hats{1} liking{2}", me->GetItemCurrentCount(10), me->GetItemCurrentCount(20),
                      me->GFInfo->GetGFExp(3));
    }

    std::optional<GameWindows> windows;
    CDUser* me = nullptr;
    // Records each offer of more space. An offer of one slot is for the dress room, an offer of ten is for the bag.
    WindowWatch offers{eVtWindowType::invenroty_popup_expand,
                       [this] { events += CDPopupExtend::Get()->ExtendCount() == 1 ? "growDressRoom " : "growBag "; }};
    WindowWatch localOffers{eVtWindowType::DressRoom_invenroty_popup_expand, [this] { events += "growDressRoom "; }};
};
