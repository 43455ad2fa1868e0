/*
 * Checks what the client reports to the analytics, attribution and crash services. TallyTest fills
 * the content tables and one player's data, calls a reporting function, and then reads from
 * StandInServices what has arrived there. Events are compared as short texts, so both their order
 * and their arguments after the first two matter. Reading events or tokens also forgets the
 * recorded calls of other kinds, so a test must count the uploads before it takes the events. The
 * last test uses GameTest instead and examines the calls of a real login.
 */
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "game/analytics/VtTrackingBase.h"
#include "game/analytics/VtTrackingMgr.h"
#include "game/field/objects/ObjectManager.h"
#include "game/GameTest.h"
#include "game/player/PlayerTest.h"
#include "game/quest/board/CDRequestItem.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/TPEntity.h"
#include "generated/enums/TPOperation.h"
#include "generated/net/pet.h"
#include "generated/net/reward.h"
#include "generated/net/shop.h"
#include "net/VtNetwork.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The events reported since the last call, as "Name argument argument". Leaves out the first two arguments, which are
// the ids of player and avatar in most events.
std::vector<std::string> TakeEvents(StandInServices& services) {
    std::vector<std::string> events;
    // A "Stash" call has the event's name as argument 0 and the list of its arguments as argument
    // 1. For example, the name GetCurrency with the list id, id, gold, 100 becomes "GetCurrency
    // gold 100". A list of two arguments or fewer leaves the name alone.
    for (const StandIn::Call& call : services.GetCalls("Stash")) {
        std::string& event = events.emplace_back(call.arguments[0].ToString());
        // An argument without a value becomes "-", so that it differs from an empty text, which
        // shows as two spaces in a row.
        for (size_t i = 2; i < call.arguments[1].size(); ++i)
            event += " " + (call.arguments[1].At(i).IsNone() ? "-" : call.arguments[1].At(i).ToString());
    }
    services.ForgetCalls();
    return events;
}

// The names of the milestone events sent since the last call. One call gives one entry, so an
// event that is sent twice appears twice. The details in the second argument are left out.
std::vector<std::string> TakeTokens(StandInServices& services) {
    std::vector<std::string> tokens;
    for (const StandIn::Call& call : services.GetCalls("TrackEvent")) tokens.push_back(call.arguments[0].ToString());
    services.ForgetCalls();
    return tokens;
}

// googletest makes a new fixture for each test, so `services` starts without calls, and no test
// sees the events of another.
class TallyTest : public PlayerTest {
protected:
    // Must match the ids in the rows that SetUp inserts. Bundle lists itself among its contents.
    // NestedBundle contains item 24, which contains NestedBundle again.
    enum { Bundle = 20, Cake = 21, Bench = 22, NestedBundle = 23 };
    void SetUp() override {
        Clock::Manual::Begin();
        Engine::Reset();
        // The semicolon at the start of the added text ends the last statement of Rows. The names
        // and values in these rows return in the expected events: a bench, for example, sells for
        // 30 gold and has 6 deco points.
        Open(std::string(Rows) + R"(;
            UPDATE ItemData SET Name_Kor = 'wood' WHERE ItemId = 1;
            INSERT INTO ItemData (ItemId, Name_Kor, ItemType, GetGoldValue, GetFreeCashValue, GetPayCashValue, GetItemId, GetItemValue)
                VALUES (20, 'bundle', 5, 100, 5, 5, '20|1', '1|4'),
                    (23, 'outer', 5, 1, 0, 0, '24', '1'), (24, 'inner', 5, 2, 0, 0, '23', '1');
            INSERT INTO ItemData (ItemId, Name_Kor, ItemType, Eatable, IsSell, SellPriceValue, DecoPoint)
                VALUES (21, 'cake', 2, 1, 0, 0, 0), (22, 'bench', 2, 0, 1, 30, 6);
            INSERT INTO PetData (PetId, PetName_Kor) VALUES (1, 'fox');
            INSERT INTO PriceType (Value, Name_Kor) VALUES (0, 'gold'), (1, 'cash'), (2, 'heart'), (3, 'action');
            INSERT INTO UIString (String_ID, Name_Kor) VALUES (1500, 'deco'), (2001, 'bag'), (1084, 'looks');
            INSERT INTO CharPartData (CharPartId, Name_Kor) VALUES (901, 'girl'), (902, 'boy'), (903, 'smile'), (904, 'grin');
            INSERT INTO QuestInfoTable (QuestId, QuestType, ReqQuestId) VALUES (1, 3, 0), (2, 3, 1), (3, 0, 0);
            INSERT INTO LuckyBoxInfo (LBId, LBBuyPriceType) VALUES (1, 1))");
        me = &NewPlayer();
        // This is the 500 that follows the amount in the gold events. Reporting doesn't change the
        // balance, so a second report shows 500 again.
        info.gameData.Make().gold = 500;
        info.gameData->level = 2;
        // The changes in ChangesAreMeasuredAgainstTheInventory are differences from these counts.
        Hold(Wood, 7);
        Hold(Chair, 3);
        LogIn();
    }
    std::vector<std::string> Events() { return TakeEvents(services); }
    static TallyPlayManager& Tally() { return TallyPlayManager::Instance(); }

    StandInServices services;
    // The source that the tests pass along. It forms the end of an event, as "6 shop tab".
    const TPSource shop{TPEntity::ShopPurchase, "shop", "tab"};
};

}  // namespace

TEST_F(TallyTest, ABundleIsReportedByItsContentsEvenIfItContainsItself) {
    // The count of 3 multiplies nothing: the events show the 100 gold and 4 wood of a single
    // bundle. Free and paid cash are added, 5 + 5 = 10. The bundle inside itself is not opened
    // again, which would never end.
    Tally().TPStash_GetItem(Bundle, 3, shop);
    EXPECT_THAT(Events(), ElementsAre("GetCurrency gold 100 500 6 shop tab", "GetCurrency cash 10 0 6 shop tab",
                                      "GetMaterial wood 4 6 shop tab"));
    // The outer bundle gives 1 gold and the inner one 2. The outer one, reached again through the
    // inner one, gives no third event.
    Tally().TPStash_GetItem(NestedBundle, 1, shop);
    EXPECT_THAT(Events(), ElementsAre("GetCurrency gold 1 500 6 shop tab", "GetCurrency gold 2 500 6 shop tab"));
    Tally().TPStash_GetItem(Unknown, 1, shop);
    EXPECT_THAT(Events(), IsEmpty());
}

TEST_F(TallyTest, MoneyIsSplitIntoGainsAndLosses) {
    // Free and paid cash count as one currency here: -5 + 3 = -2, so the change is a loss of 2
    // cash and no gain. Each of the next two calls reports only its own side, with a positive
    // amount. The gain of 9 star jewels gives no event.
    const auto change = Read<UserMoney>(R"({"gold":-50,"heart":20,"cashFree":-5,"cashPay":3,"starJewel":9})");
    Tally().TPStash_GetCurrency(change, shop);
    Tally().TPStash_UseCurrency(change, shop);
    // Gaining action points leaves no event, but spending them does. Their balance is reported as
    // "-".
    Tally().TPStash_GetCurrencyByPriceType(Ref_PriceType::ACTIONPOINT, 1, shop);
    Tally().TPStash_UseCurrencyByPriceType(Ref_PriceType::ACTIONPOINT, 1, shop);
    // Star jewels have no row in PriceType. Spending such a currency is only reported for purchases in the shop.
    Tally().TPStash_UseCurrencyByPriceType(Ref_PriceType::STARJEWEL, 1, shop);
    // As the currency has no name, the expected text has two spaces before the 4.
    Tally().TPStashShop_ShopBuy_UseCurrency(4, Ref_PriceType::STARJEWEL, shop);
    EXPECT_THAT(Events(), ElementsAre("GetCurrency heart 20 0 6 shop tab", "UseCurrency gold 50 500 6 shop tab",
                                      "UseCurrency cash 2 0 6 shop tab", "UseCurrency action 1 - 6 shop tab",
                                      "UseCurrency  4 0 6 shop tab"));
}

TEST_F(TallyTest, ChangesAreMeasuredAgainstTheInventory) {
    using Changes = ModifiedInfo<int32_t, UserStackItem>;
    // The counts are new totals, not differences. The player has 7 wood, so a new total of 2 means
    // 5 used, and the 10 below means 3 gained. Removing the chair's row means that all 3 are gone.
    // Item 4 gives no event, whether it is removed or added.
    const Box<Changes> less = Read<Changes>(R"({"updated":{"1":{"count":2}},"removed":[4,2]})");
    const Box<Changes> more = Read<Changes>(R"({"updated":{"1":{"count":10},"4":{"count":3}}})");
    // In the guild hall, too, the changes are compared with the player's own bag, not with the guild's.
    for (const FieldType place : {FieldType::Velmora, FieldType::Association}) {
        if (!ObjectManager::instance) Node::Create("objects").Add<ObjectManager>();
        ObjectManager::instance->m_CurFieldType = place;
        // Both functions get each change, and each must ignore the other's direction. The empty
        // box stands for a reply without changes and must give no event. The bag itself stays the
        // same, so the second place expects the same numbers.
        for (const auto& changes : {less, more, Box<Changes>()}) {
            Tally().TPStash_UseItemModified(changes, shop);
            Tally().TPStash_GetItemModified(changes, shop);
        }
        EXPECT_THAT(Events(), ElementsAre("UseMaterial wood 5 6 shop tab", "DismissInfrastructure chair 3",
                                          "GetMaterial wood 3 6 shop tab"));
    }
}

TEST_F(TallyTest, ASaleIsReportedUpToTheFirstUnknownItem) {
    const auto res = Read<SellItemRes>(R"({"sellStackItems":{"22":5}})");
    // Five benches at 30 gold each give the 150.
    Tally().TPStashWarehouse_ItemSell(Read<SellItemReq>(R"({"sellStackItems":{"22":5}})"), res, {});
    EXPECT_THAT(services.GetCalls("Upload"), testing::SizeIs(1));
    EXPECT_THAT(Events(), ElementsAre("GetCurrency gold 150 500 46 bag bench", "DismissEquipment bench 5"));
    // The unknown unique item 999 ends the report after the gold: neither the dismissal of the
    // benches nor an upload follows.
    Tally().TPStashWarehouse_ItemSell(Read<SellItemReq>(R"({"sellStackItems":{"22":5},"sellUniqItems":[999]})"), res,
                                      {});
    EXPECT_THAT(services.GetCalls("Upload"), IsEmpty());
    EXPECT_THAT(Events(), ElementsAre("GetCurrency gold 150 500 46 bag bench"));
}

TEST_F(TallyTest, FedPetsAreReportedUpToAnUnknownOne) {
    // The unknown pet stands between two known ones. GiveFoods reports the first, stops at 999,
    // and so reaches neither the third pet nor the upload.
    List<UserPetInfo> fed{UserPetInfo{.petId = 1}, UserPetInfo{.petId = 999}, UserPetInfo{.petId = 1}};
    Tally().TPStashPet_GiveFoods(Cake, fed);
    EXPECT_THAT(services.GetCalls("Upload"), IsEmpty());
    Tally().TPStashPet_GiveFood(Cake, fed.front());
    EXPECT_THAT(services.GetCalls("Upload"), testing::SizeIs(1));
    // One event is from GiveFoods and one from GiveFood. A third would mean that GiveFoods had
    // gone on after the unknown pet.
    EXPECT_THAT(Events(), ElementsAre("UseConsumable cake 1 13 먹이주기 fox", "UseConsumable cake 1 13 먹이주기 fox"));
}

TEST_F(TallyTest, ARequestIsReportedOnlyIfTheAskersNameIsKnown) {
    const auto wish = Read<UserPlayerRequest>(R"({"itemId":1,"itemCount":3})");
    for (const eRequestType type : {eRequestType::None, eRequestType::Friend, eRequestType::Npc})
        Tally().TPStashPet_RequestAccept({wish, type, nullptr, eRequestPlaceType::Room});
    EXPECT_THAT(services.GetCalls("Upload"), IsEmpty());
    CDUser::Mine()->Profile->SetNickName("Mia");
    // A request of type Me uses the player's own nickname, so it needs no other asker. The events
    // are taken only after this call, so the single one below also proves that the three earlier
    // requests left none.
    Tally().TPStashPet_RequestGiveUp({wish, eRequestType::Me, nullptr, eRequestPlaceType::Room});
    EXPECT_THAT(services.GetCalls("Upload"), testing::SizeIs(1));
    EXPECT_THAT(Events(), ElementsAre("PlayQuest Mia wood 3개 의뢰 3 의뢰 게시판"));
}

TEST_F(TallyTest, ThePriceOfANewLookIsReportedWithAllItsParts) {
    TPCharPartsModifiedInfo parts;
    // Each pair holds the old part and then the new one: girl becomes boy, and smile becomes grin.
    // The event for the price joins the names of the new parts, as "boy_grin".
    parts.partsType_PartsIdDic.Set(6, {901, 902});
    parts.partsType_PartsIdDic.Set(5, {903, 904});
    Tally().TPStashZone_CharEdit(Read<UserMoney>(R"({"gold":-50})"), parts);
    EXPECT_THAT(Events(), ElementsAre("ChangeCharacterArchetype boy girl", "EquipCosmetic grin 0 2 -",
                                      "UseCurrency gold 50 500 11 looks boy_grin"));
}

TEST_F(TallyTest, ASavedLayoutIsReportedInOrder) {
    Tally().TPStash_FieldEdit(Read<TPFieldEditInfo>(
        R"({"sellItemID_CountDic":{"22":2},"remove_ItemIdList":[21,22],"add_ItemIdList":[21,999]})"));
    // The order is sale, removal, addition. Two benches sold at 30 give 60 gold. The removed bench
    // gives two events, one of them with its 6 deco points, while the removed cake gives none. The
    // added cake comes last, and the unknown item 999 gives no event.
    EXPECT_THAT(Events(), ElementsAre("DismissEquipment bench 2", "GetCurrency gold 60 500 46 bag bench",
                                      "EquipEquipment bench 1 2 1", "UseCurrency deco 6 0 33 bag bench",
                                      "UseConsumable cake 1 31 bag cake"));
    EXPECT_THAT(services.GetCalls("Upload"), IsEmpty());
}

TEST_F(TallyTest, TheDebugStashLogsEventsInsteadOfSendingThem) {
    std::string logged;
    const LogReceiver log([&](const LogLine& line) { logged = line.text; });
    // The empty optional must leave a gap between its commas, and enum values must appear by name.
    EXPECT_EQ(TPStashEvent_Debug().Stash(TPOperation::GetCurrency, "me", 2.5f, std::optional<float>(), TPEntity::Trade),
              0);
    EXPECT_EQ(logged, "[Quennet Debug] StashEvent->GetCurrency( me , 2.5 ,  , Trade )");
    EXPECT_THAT(Events(), IsEmpty());
}

TEST_F(TallyTest, MilestonesSelectTheirEvents) {
    using enum eTrackingEventType;
    auto& backEnd = Node::Create("Tracking").Add<VtTrackingAttribution>();
    // The static functions of VtTrackingMgr reach only the back ends in this list.
    VtTrackingMgr::Get()->trackingList = {backEnd};
    // The third value is what the milestone is compared with: a level, a number of days, or a
    // quest's type. "last:end:x" fires only for a quest that no other quest requires, and sends
    // its middle part, "end".
    backEnd.eventList = {{LevelAchieve, "level:5", 5},
                         {CombackUser, "week", 7},
                         {CombackUser, "month", 30},
                         {CompleteQuest, "last:end:x", 3},
                         {CompleteQuest, "any", 3},
                         {BuyLuckyBox, "box", 1},
                         {.type = BuyLuckyBox, .name = "ticket", .nCondition = 1, .bCondition = true},
                         {BuyCar, "car"}};
    // An absence of 15 days reaches 7 but not 30. Quest 2 requires quest 1, so only quest 2 is the
    // last of its chain, and quest 3 has another type. A purchase of two sends its event twice.
    // The season item is recognized by the Korean word for car in its name.
    const std::pair<std::function<void()>, std::vector<std::string>> cases[] = {
        {[] { VtTrackingMgr::LevelUp(4); }, {}},
        {[] { VtTrackingMgr::LevelUp(5); }, {"level:5"}},
        {[] { VtTrackingMgr::LastLoginDate(VtNetwork::CalculateServerUtcNow() - std::chrono::days(15)); }, {"week"}},
        {[] { VtTrackingMgr::CompleteQuest(1); }, {"any"}},
        {[] { VtTrackingMgr::CompleteQuest(2); }, {"end", "any"}},
        {[] { VtTrackingMgr::CompleteQuest(3); }, {}},
        {[] { VtTrackingMgr::BuyLuckyBox(1, 2, true); }, {"ticket", "ticket"}},
        {[] { VtTrackingMgr::PurchaseSeasoOffItem("뮤직박스 자동차", 2); }, {"car", "car"}},
        {[] { VtTrackingMgr::PurchaseSeasoOffItem("의자", 2); }, {}}};
    for (const auto& [report, tokens] : cases) {
        report();
        EXPECT_EQ(TakeTokens(services), tokens);
    }
}

TEST_F(TallyTest, AMilestonesDetailsAreSentWithItsEvents) {
    auto& backEnd = Node::Create("Tracking").Add<VtTrackingAttribution>();
    backEnd.eventList = {{eTrackingEventType::BuyCar, "car"}};
    // Called on the back end directly, so it needs no place in trackingList. The condition accepts
    // every BuyCar event. Each detail is sent as JSON text, so the word keeps its quotes and the
    // number 4 becomes "4".
    backEnd.TrackAllMatchedEvent(eTrackingEventType::BuyCar, [](const TrackingEventInfo&) { return true; },
                                 {{"paint", "red"}, {"doors", 4}});
    EXPECT_EQ(JsonMapper::ToJson(services.GetCalls("TrackEvent").at(0).arguments[1]),
              R"({"paint":"\"red\"","doors":"4"})");
}

TEST_F(GameTest, ALoginIsReportedAndTheCrashServiceLearnsNoName) {
    Start();
    // These calls go to the crash service. Neither the player's id nor the nickname may occur
    // anywhere in their arguments, even as part of a longer text.
    for (const char* call : {"SetUserId", "SetKey", "WriteLine"})
        for (const StandIn::Call& told : Platform().GetCalls(call))
            for (const Value& argument : told.arguments) {
                EXPECT_THAT(argument.ToString(), testing::Not(testing::HasSubstr(Platform().playerId)));
                EXPECT_THAT(argument.ToString(), testing::Not(testing::HasSubstr(Player().info->profile->nickname)));
            }
    EXPECT_EQ(Platform().GetCalls("SetUserId").size(), 1u);
    EXPECT_EQ(Platform().GetCalls("StartAttribution").size(), 1u);
    EXPECT_EQ(Platform().GetCalls("TrackEvent").at(0).arguments[0].ToString(), "login");
    // Must come last, because it forgets the calls that the lines above count.
    EXPECT_THAT(TakeEvents(Platform()), ElementsAre("LoginApp"));
}
