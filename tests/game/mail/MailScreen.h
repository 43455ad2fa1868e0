// The mailbox as players have it: its window with the real layout, the mailboxes of the platform, and a game server.
// The tables are small. What happens to the player is written down in `events`.
#pragma once

#include "core/VtGameReset.h"
#include "core/VtServerConstants.h"
#include "data/DatabaseImage.h"
#include "data/Neighbours.h"
#include "data/VtGameDataMgr.h"
#include "data/VtSqliteDBMgr.h"
#include "engine/base/Json.h"
#include "engine/gfx/Screen.h"
#include "engine/ui/Label.h"
#include "engine/ui/TouchPlayer.h"
#include "game/mail/CDPostBox.h"
#include "game/mail/MailNeighbours.h"
#include "game/mail/VtNetNimboMsg_Post.h"
#include "game/mail/VtRequestMail.h"
#include "game/mail/VtUILayoutPostSlot.h"
#include "game/mail/VtUIWindowPostBox.h"
#include "game/server/StandInTest.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "ui/render/Content.h"
#include "ui/window/VtUIMode.h"

using testing::ElementsAre;

class MailScreen : public StandInTest,
                   private MailReceiver,
                   private PlayerProfile,
                   private PlayerProgress,
                   private PlayerInventory,
                   private PopupExtendWindow,
                   private ResultObjects {
protected:
    static constexpr const char* Rows = R"(
        INSERT INTO ItemData (ItemId, ItemType, Name_Kor, IsUnique, IsLimit, LimitCntLevel, LimitCnt, MaxStack)
            VALUES (10, 1, 'potion', 0, 0, NULL, NULL, 10), (11, 1, 'medal', 0, 1, '1|5', '4|9', 0),
                (20, 3, 'hat', 1, 0, NULL, NULL, 0);
        INSERT INTO ItemData (ItemId, ItemType, GetGoldValue, GetItemId, GetItemValue) VALUES (30, 5, 70, '10', '2');
        INSERT INTO ItemData (ItemId, ItemType, GFTargetNpcId) VALUES
            (101, 100, 0), (102, 101, 0), (103, 102, 0),
            (104, 103, 0), (113, 104, 3);
        INSERT INTO MailBox (Value, Name_Kor, NpcId, IsExpire, ExpireTime) VALUES
            (3, 'asked', 3, 1, 60), (7, 'day {0}', 3, 0, 0),
            (8, '{0} friends', 3, 0, 0), (10, '{0} gives {1}', 0, 0, 0), (11, 'bonus', 3, 0, 0),
            (12, 'thanks for {0}', 3, 0, 0), (13, 'open', 3, 0, 0);
        INSERT INTO NpcData (NpcId, NpcName_Kor) VALUES (3, 'Mira'), (4, 'Bo');
        INSERT INTO GameString (String_ID, Name_Kor) VALUES (1038, 'left'), (1124, 'over');
        INSERT INTO InventoryExpandData (InvenId, MaxCnt) VALUES (1, 10), (2, 20))";

    void SetUp() override {
        StandInTest::SetUp();
        for (DataTable* table : DataTable::All()) table->Clear();
        VtSqliteDBMgr::Instance().MakeDefaultDBFile(false, MakeImage(Rows));
        VtGameDataMgr::m_IsDBCLoadComplete = true;
        VtGameReset::Clear(VtGameReset::Player);
        Touch::Reset();
        Screen::SetSize({720, 1280});
        content.emplace();
        for (const char* bundle : {"raw_Atlas", "UI"}) content->Open(bundle);
        VtUIMode::Init(eVtUIMode::None);

        services.getMessages = [this]() -> std::vector<PzMessage>& { return server->players.Get(playerId).mails; };
        UserInfo& info = server->players.Get(playerId).info.Make();
        info.gameData.Make().dailyResetTime = INT64_MAX;
        info.gameData->gold = 5;
        MailLinks::settingBegin = Callback<>(VtNetwork::Get(), [this] { Tell("hold"); });
        MailLinks::settingEnd = Callback<>(VtNetwork::Get(), [this] { Tell("release"); });
    }
    void TearDown() override {
        Engine::Reset();
        content.reset();
        Touch::Reset();
        for (DataTable* table : DataTable::All()) table->Clear();
        VtSqliteDBMgr::Clear();
        VtGameDataMgr::m_IsDBCLoadComplete = false;
        VtGameReset::Clear(VtGameReset::Player);
        StandInTest::TearDown();
    }

    // The last one added comes first.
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
    // In the platform's boxes, and in the window.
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
    // The button of a mail.
    void Take(int row) {
        Node& slot = Slot(row).GetNode();
        Node* part = slot.FindDeep("Item");
        if (!part->IsActiveInScene()) part = slot.FindDeep("Letter");
        TouchPlayer().Tap(*part->FindDeep("Take"));
        Settle();
        Run(2);
    }

    // ---- The player
    bool IsEnoughLimitCount(int32_t itemId, int32_t addCount) const override { return itemId != 11 || addCount <= 4; }
    int32_t IsEnoughItemSlotCount(const List<int32_t>&, const List<int32_t>&) const override { return shortage; }
    int32_t InventorySlotExpandID() const override { return expansion; }
    int32_t CurrentInventorySlotCount() const override { return usedSlots; }
    std::optional<int32_t> GetAddEnableStackItem(int32_t) const override { return openStack; }
    UserMoney GetCurrentMoney() const override { return money; }
    int64_t UserExp() const override { return 1000; }
    void SetMoney(const UserMoney& wallet) override {
        money = wallet;
        Tell("gold", money.gold);
    }
    void SetLevel(int32_t level, int64_t exp) override { Tell("exp", exp); }
    void AddGFExp(int32_t npcId, int32_t points) override { Tell("npc", npcId, "+", points); }
    void AddStackItem(int32_t itemId, int32_t count) override { Tell("item", itemId, "x", count); }
    void AddDressroomItem(const UserDressroomItem& item) override { Tell("cloth", item.itemId); }
    void SetSlotCountInfo() override {}
    void LateUpdateInfo() override { Tell("late"); }
    void SetByDeveloperMail(const RES_POSTBOX_RECEIVE&) override { Tell("developer"); }

    std::string NickName() const override { return "Mori"; }
    bool PaymentPrice(Ref_PriceType, int64_t, bool) override { return false; }
    int64_t Gold() const override { return money.gold; }
    int32_t Heart() const override { return money.heart; }
    int32_t Cash_Free() const override { return money.cashFree; }
    int32_t Cash_Pay() const override { return money.cashPay; }
    int64_t StarJewel() const override { return money.starJewel; }
    int32_t UserLevel() const override { return 3; }
    bool IsCheckOpenCondition(const List<int32_t>&, const List<int32_t>&, bool) const override { return true; }
    std::vector<Stack> StackItemList() const override { return {}; }
    int32_t GetStackItemCount(int32_t) const override { return 0; }
    int32_t RemainUniqueSlotCount() const override { return clothSlots; }
    int32_t MaxUniqueSlotCount() const override { return 10; }
    bool IsDressRoomInvenExpand() const override { return canDressRoomGrow; }
    int32_t InventorySlotCount() const override { return 10; }
    bool IsEnoughInventorySlotCount(int32_t, int32_t, const List<int32_t>&, const List<int32_t>&) const override {
        return true;
    }
    bool IsEnoughInventorySlotCount(Ref_ItemType, int32_t, const List<int32_t>&, const List<int32_t>&) const override {
        return true;
    }
    void ShowDressRoomExtendWindow() override { Tell("growDressRoom"); }
    void ShowInventoryExtendWindow(const std::string&) override { Tell("growBag"); }
    void AddPrice(Ref_PriceType priceType, int64_t value, int64_t, int32_t&, bool, const glm::vec3&) override {
        Tell("fly", int(priceType), "+", value);
    }
    void AddItem(int32_t itemId, int32_t count, int32_t&, bool, const glm::vec3&) override {
        Tell("fly", itemId, "x", count);
    }

    std::optional<Content> content;
    UserMoney money;
    int32_t shortage = 0, expansion = 1, usedSlots = 0, clothSlots = 1;
    std::optional<int32_t> openStack;
    bool canDressRoomGrow = true;
};
