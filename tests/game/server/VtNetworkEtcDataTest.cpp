/*
 * Checks the client's key-value store of player data against a test game server, and the text
 * formats of the stored values. A value is found by two keys: the name of its eEtcDataType, then
 * its own key. Most tests start a request routine, run it to its end with Wait, and compare what
 * the client has loaded with the server's own record or with the list of requests sent. One test
 * switches to the Client network kind, where the values live in Preferences instead, and one runs
 * the login routine to see which game objects receive the values. The format test calls the
 * conversion functions directly and needs no server.
 */
#include "engine/device/Preferences.h"
#include "game/hud/CDMainMenu.h"
#include "game/server/VtRequestEtcData.h"
#include "game/shop/CDShop.h"
#include "game/shop/market/CDMarket.h"
#include "game/social/friends/CDFriendAdd.h"
#include "generated/net/session.h"
#include "net/EtcDataFormat.h"
#include "net/VtNetworkEtcData.h"
#include "net/VtUtilMoney.h"
#include "StandInTest.h"

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using Store = VtNetworkEtcData;

namespace {

// All entries as "key=value", in their order.
template <class K, class V>
std::string All(const Dict<K, V>& values) {
    // An empty value leaves nothing after the equals sign, so {"1", ""} and {"2", "c"} give "1=
    // 2=c". Since the order is kept, a comparison with this text also checks the order of the
    // entries.
    std::string text;
    for (const auto& [key, value] : values)
        text += (text.empty() ? "" : " ") + Value(key).ToString() + "=" + Value(value).ToString();
    return text;
}

class VtNetworkEtcDataTest : public StandInTest {
protected:
    // Preferences survive Engine::Reset, as the developer mode test relies on, so what a test
    // saves has to be deleted here or the next test would load it.
    void TearDown() override {
        Preferences::DeleteAll();
        StandInTest::TearDown();
    }
    void Wait(const RoutineHandle& request, float seconds = 0) {
        EXPECT_TRUE(Until([&] { return !request.IsRunning(); }, seconds));
    }
    // Reads the server's record, not the client's copy. The type must have been stored before,
    // because the callers dereference the result. A type whose last key was removed still has an
    // entry, which is empty.
    const Dict<Text, Text>* Stored(const Text& key1) { return server->players.Get(playerId).etcData.Find(key1); }
    // Appends instead of assigning, so several answers line up in the order of their arrival. The
    // brackets tell an empty value, "[]", from no data at all, "none". The string is captured by
    // reference and must outlive the request.
    static Callback<const VtEtcDataResultData*> Keep(std::string& to) {
        return [&to](const VtEtcDataResultData* data) { to += data ? "[" + data->m_val + "]" : "none"; };
    }
};

}  // namespace

TEST_F(VtNetworkEtcDataTest, WritesToTheServerAndRemembers) {
    int finished = 0;
    Callback<> finish = [&finished] { ++finished; };
    Wait(Store::RequestSetEtcDatas(eEtcDataType::FavoriteItem, {{"1", ""}, {"2", "a"}, {"3", "b"}}, finish));
    Wait(Store::RequestSetEtcData(eEtcDataType::FavoriteItem, "2", "c", finish));
    Wait(Store::RequestRemoveEtcData(eEtcDataType::FavoriteItem, "3", finish));
    // The callback runs once for each request, not for each key: the first request wrote three
    // keys and counted as one.
    EXPECT_EQ(finished, 3);
    EXPECT_EQ(All(*Store::GetLoadedEtcDataByType(eEtcDataType::FavoriteItem)), "1= 2=c");
    EXPECT_EQ(All(*Stored("FavoriteItem")), "1= 2=c");
    // A type that was neither loaded nor written gives null rather than an empty dictionary.
    EXPECT_EQ(Store::GetLoadedEtcDataByType(eEtcDataType::FavoriteCraft), nullptr);

    // RequestReplaceEtcDatas deletes all other values on the server. The client still knows them.
    Wait(Store::RequestReplaceEtcDatas(eEtcDataType::FavoriteItem, {{"4", "d"}}));
    EXPECT_EQ(All(*Stored("FavoriteItem")), "4=d");
    EXPECT_TRUE(Store::HasLoadedValue(eEtcDataType::FavoriteItem, "1"));

    // A refused write changes nothing, but its callback is called.
    server->Spoil<SetEtcDatumReq>({.refuse = Ref_CmdResult::NIMBO_INTERNALERROR});
    Wait(Store::RequestSetEtcData(eEtcDataType::FavoriteItem, "2", "e", finish));
    EXPECT_EQ(finished, 4);
    // The client takes over a new value after the server has accepted it, so the old "c" is still
    // there and not "e".
    EXPECT_EQ(Store::TryGetLoadedEtcData(eEtcDataType::FavoriteItem, "2"), "c");
    EXPECT_EQ(Told(), "");  // no message box reports the refusal

    // Key "1" is already gone from the server and "5" never existed there. Neither stops the
    // removal of "4", and the callback is called once for the whole list.
    Wait(Store::RequestRemoveEtcDataList(eEtcDataType::FavoriteItem, {"1", "4", "5"}, finish));
    EXPECT_EQ(finished, 5);
    EXPECT_EQ(All(*Stored("FavoriteItem")), "");
}

TEST_F(VtNetworkEtcDataTest, SendsNothingThatIsTooLong) {
    std::string longest, tooLong;
    // The limit counts UTF-16 units, not bytes. A text of MaxLength such syllables takes three
    // times as many bytes and is still accepted, while a single further letter is too much.
    for (size_t i = 0; i < Store::MaxLength; ++i) longest += "가";  // three bytes, but one UTF-16 unit
    tooLong = longest + "a";
    Wait(Store::RequestSetEtcData(eEtcDataType::ShopNewTag, "1", longest));
    EXPECT_TRUE(Store::HasLoadedValue(eEtcDataType::ShopNewTag, "1"));
    // Discards the requests recorded so far, so that the check below covers just the two writes in
    // between.
    Asked();
    Wait(Store::RequestSetEtcData(eEtcDataType::ShopNewTag, "2", tooLong));
    Wait(Store::RequestSetEtcData(eEtcDataType::ShopNewTag, "", "a"));
    EXPECT_THAT(Asked(), IsEmpty());
    // In a list, a pair that is too long is left out and the others are still sent.
    Wait(Store::RequestSetEtcDatas(eEtcDataType::ShopNewTag, {{"3", "a"}, {"4", tooLong}}));
    EXPECT_EQ(All(*Stored("ShopNewTag")), "1=" + longest + " 3=a");
}

TEST_F(VtNetworkEtcDataTest, LoadsFromTheServer) {
    // Key "2" stands before "1" on purpose: the group loaded below has to keep this order and
    // gives "2b1a".
    server->players.Get(playerId).etcData = {{"FavoriteItem", {{"2", "b"}, {"1", "a"}}}};
    std::string told;
    Wait(Store::RequestGetEtcData(eEtcDataType::FavoriteItem, "2", Keep(told)));
    Wait(Store::RequestGetEtcData(eEtcDataType::FavoriteItem, "2", Keep(told)));  // already loaded: sends no request
    // The server doesn't know key "3". That is a successful answer with an empty value, "[]",
    // whereas the refused request for "4" passes null to the callback.
    Wait(Store::RequestGetEtcData(eEtcDataType::FavoriteItem, "3", Keep(told)));
    server->Spoil<GetEtcDatumReq>({.refuse = Ref_CmdResult::NIMBO_INTERNALERROR});
    Wait(Store::RequestGetEtcData(eEtcDataType::FavoriteItem, "4", Keep(told)));
    EXPECT_EQ(told, "[b][b][]none");
    EXPECT_THAT(Asked(), SizeIs(3));

    std::string all;
    // A refused request passes null instead of an empty group, so the callback has to check for it
    // before it reads m_datas.
    Callback<const VtEtcDataResultGroup*> keepAll = [&all](const VtEtcDataResultGroup* group) {
        if (!group)
            all += "none";
        else
            for (const VtEtcDataResultData& data : group->m_datas) all += data.m_key + data.m_val;
    };
    Wait(Store::RequestGetEtcData(eEtcDataType::FavoriteItem, keepAll));
    server->Spoil<GetEtcDataReq>({.refuse = Ref_CmdResult::NIMBO_INTERNALERROR});
    Wait(Store::RequestGetEtcData(eEtcDataType::FavoriteItem, keepAll));
    EXPECT_EQ(all, "2b1anone");

    // Two requests at once, answered in reverse order.
    server->Spoil<GetEtcDatumReq>({.delay = 2});
    told.clear();
    // This request isn't waited for, so the write below overtakes it. The text is still empty
    // after that write, and the late answer must then reach its own callback.
    RoutineHandle slow = Store::RequestGetEtcData(eEtcDataType::FavoriteCraft, "5", Keep(told));
    Wait(Store::RequestSetEtcData(eEtcDataType::FavoriteCraft, "6", "x"));
    EXPECT_EQ(told, "");
    Wait(slow, 0.05f);
    EXPECT_EQ(told, "[]");
}

TEST_F(VtNetworkEtcDataTest, TheDeveloperModeKeepsItOnTheDevice) {
    // From here on the store keeps its values in Preferences. The check at the end of the test
    // shows that no request reaches the server.
    VtNetwork::Kind = eVtNetworkKind::Client;
    Wait(Store::RequestSetEtcDatas(eEtcDataType::FavoriteItem, {{"1", "a"}, {"2", "b"}}));
    // After a restart, the game writes a value before it has loaded the old values. The old values must not be lost.
    Engine::Reset();
    Wait(Store::RequestSetEtcData(eEtcDataType::FavoriteItem, "3", "c"));
    Wait(Store::RequestGetEtcData({eEtcDataType::FavoriteItem, eEtcDataType::FavoriteCraft}));
    // The value written after the restart comes first, followed by the older ones that the load
    // adds behind it.
    EXPECT_EQ(All(*Store::GetLoadedEtcDataByType(eEtcDataType::FavoriteItem)), "3=c 1=a 2=b");
    // This entry lists the keys of the type, and each value has an entry of its own with the key
    // at the end of the name. Writing "3" had to extend the saved list "1|2" instead of replacing
    // it.
    EXPECT_EQ(Preferences::GetText("_PrefKey_VtNetworkEtcData_FavoriteItem"), "1|2|3");

    Wait(Store::RequestRemoveEtcDataList(eEtcDataType::FavoriteItem, {"1", "2", "3"}));
    EXPECT_FALSE(Preferences::Has("_PrefKey_VtNetworkEtcData_FavoriteItem"));
    EXPECT_FALSE(Preferences::Has("_PrefKey_VtNetworkEtcData_FavoriteItem_1"));
    std::string told;
    // No Wait is needed here, because the callback runs before the call returns. An unknown key on
    // the device gives null, unlike the empty value that the server returns.
    Store::RequestGetEtcData(eEtcDataType::FavoriteItem, "1", Keep(told));
    EXPECT_EQ(told, "none");
    EXPECT_THAT(Asked(), IsEmpty());
}

TEST_F(VtNetworkEtcDataTest, PassesOnWhatTheLoginLoads) {
    const Date now(2022, 9, 28, 12);
    server->clockAhead = std::chrono::days(1);  // the device's clock is a day behind
    // Moves the clock by the distance between the server's time and the fixed date, so the results
    // don't depend on the day on which the test runs.
    Clock::Manual::MoveUtc((now - server->Now()).count());
    CDFriendAdd::Get();  // created before the login, when the server's time is still unknown
    VtNetwork::m_userID = playerId;
    // Gives the date so many days before `now` in the stored format: date(40) is 19 August 2022.
    auto date = [now](int days) { return Text(EtcDataFormat::WriteDate(now - std::chrono::days(days))); };
    server->players.Get(playerId).etcData = {
        {"FriendInvite", {{"momo", date(0)}, {"nana", date(40)}, {"odd", "soon"}}},
        {"FriendWakeUp", {{"nana", date(0)}, {"toto", date(31)}, {"lulu", date(32)}}},
        {"MarketKeyword", {{playerId, "chair|lamp|"}, {"csp20010", "800"}}},
        {"ShopNewTag", {{"101", "0"}, {"201", "1"}}},
        {"ShopNormalNewTagItems", {{"101", "7|8|"}}},
    };
    // Switched on so that the check after the login can see that the login switches it off.
    CDMainMenu::Get()->SetGuideBook_ShowNewBadge(true);

    Wait(VtNetwork::Get()->Start(VtRequestEtcData::_RequestEtcData_Login()));
    // The stored "0" for tab 101 means that its tag is no longer new. Nothing is stored for tab
    // 103, which therefore still counts as new.
    EXPECT_FALSE(CDShop::Get()->ShopTagCheck().IsNewTagByTab(101));
    EXPECT_TRUE(CDShop::Get()->ShopTagCheck().IsNewTagByTab(103));
    EXPECT_TRUE(CDFriendAdd::Get()->IsPossibleTodayInvite());
    EXPECT_EQ(CDFriendAdd::Get()->TodayInviteCount, 2);
    EXPECT_THAT(CDMarket::Get()->MarketKeywordList, ElementsAre("chair", "lamp"));
    EXPECT_FALSE(CDMainMenu::Get()->GuideBook_ShowNewBadge());
    // The server had no GameOption before, so the login itself must have stored the options. The
    // cut to 20 characters is exactly the length of the expected beginning and keeps a failure
    // message short.
    EXPECT_THAT(Stored("GameOption")->Find("Json")->substr(0, 20), testing::StartsWith("{\"Sound_BGM_ON\":true"));
    // The price is stored beside the search words, under "csp" and the item's number. An item
    // without such an entry has the price 0.
    EXPECT_EQ(VtUtil::GetEtcCurrentPrice(eEtcDataType::MarketKeyword, 20010), 800);
    EXPECT_EQ(VtUtil::GetEtcCurrentPrice(eEtcDataType::MarketKeyword, 20011), 0);

    // Sets the client's idea of the server's time to exactly `now`, so the ages in days come out
    // whole.
    VtNetwork::PacketRecvServerTime = now;
    // For each friend: whether the player may send an invitation, and whether the player may send a wake-up message.
    struct {
        const char* uuid;
        // A friend without an entry may be contacted, and an empty id never. A wake-up message
        // sent 31 days ago still blocks the next one, and one sent 32 days ago doesn't. The
        // unreadable date "soon" blocks invitations as if it were recent.
        bool canInvite, canWakeUp;
    } friends[] = {{"", false, false},    {"new", true, true},   {"momo", false, true}, {"odd", false, true},
                   {"nana", true, false}, {"toto", true, false}, {"lulu", true, true}};
    for (auto& [uuid, canInvite, canWakeUp] : friends) {
        EXPECT_EQ(VtUtil::IsPossibleInviteFriend(uuid), canInvite) << uuid;
        EXPECT_EQ(VtUtil::IsPossibleWakeUpFriend(uuid), canWakeUp) << uuid;
    }
    Wait(VtNetwork::Get()->Start(VtRequest::_RemoveEtcData_FriendInfo()));
    // Entries that no longer block anything are deleted: "nana" after 40 days and "lulu" after 32.
    // The unreadable date stays.
    EXPECT_EQ(All(*Stored("FriendInvite")), "momo=" + date(0) + " odd=soon");
    EXPECT_EQ(All(*Stored("FriendWakeUp")), "nana=" + date(0) + " toto=" + date(31));
}

TEST(EtcDataFormatTest, ReadsWhatClientsOfEveryAgeHaveWritten) {
    using namespace EtcDataFormat;
    const Date when(2026, 3, 5, 20, 7, 9);
    for (const char* text :
         {"2026-03-05 20:07:09", "2026-03-05 오후 8:07:09", "3/5/2026 8:07:09 PM", "2026/03/05 20:07:09"})
        EXPECT_EQ(ReadDate(text), when) << text;
    EXPECT_EQ(ReadDate(WriteDate(when)), when);
    EXPECT_EQ(ReadDate("yesterday"), std::nullopt);

    // Empty parts, words and numbers that are too large are skipped, and spaces around a number
    // are ignored.
    EXPECT_THAT(ReadNumbers("7|8||x|99999999999| 9 |"), ElementsAre(7, 8, 9));
    EXPECT_EQ(WriteList({7, 8}), "7|8|");
    EXPECT_THAT(ReadWords(WriteWords({"a", "b"})), ElementsAre("a", "b"));

    // Without stored values there is still a default set of tags, in which 101 is new and 102
    // doesn't occur.
    Dict<int32_t, bool> tags = ReadShopNewTags(nullptr);
    EXPECT_TRUE(*tags.Find(101));
    EXPECT_FALSE(tags.Contains(102));
    EXPECT_EQ(GetShopItemsType(104), eEtcDataType::ShopSetNewTagItems);
    EXPECT_EQ(GetShopItemsType(204), eEtcDataType::ShopCashNewTagItems);
    EXPECT_EQ(GetShopItemsType(501), eEtcDataType::None);

    ShopNpcItems goods;
    goods.isRefresh = true;
    goods.prevBuyTimes = {{5, 1609459200000}};
    Values written = WriteShopNpcItems(goods);
    EXPECT_EQ(All(written), "IsRefreshInfo=1 5=1609459200000");
    ShopNpcItems read;
    ReadShopNpcItems(&written, read);
    EXPECT_TRUE(read.isRefresh);
    EXPECT_EQ(All(read.prevBuyTimes), "5=1609459200000");
    // An older layout with two parallel lists: the first shop id belongs to the first time, and so
    // on. It has no IsRefreshInfo, so isRefresh goes back to false.
    Values old{{"ShopId", "1|2|"}, {"PrevTime", "10|"}, {"9", "9"}};
    ReadShopNpcItems(&old, read);
    EXPECT_FALSE(read.isRefresh);
    EXPECT_EQ(All(read.prevBuyTimes), "5=1609459200000");  // lists of different lengths change nothing
    // Shop id 1 occurs twice, with the times 10 and 30. The first one counts.
    old.Set("ShopId", "1|2|1|");
    old.Set("PrevTime", "10|20|30|");
    ReadShopNpcItems(&old, read);
    EXPECT_EQ(All(read.prevBuyTimes), "1=10 2=20");

    // Case and a leading space don't matter. A text that can't be read as true or false counts as
    // new.
    EXPECT_FALSE(IsNewLuckyBox(" FALSE"));
    EXPECT_TRUE(IsNewLuckyBox("True"));
    EXPECT_TRUE(IsNewLuckyBox("?"));
}
