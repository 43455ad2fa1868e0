#include "data/DatabaseImage.h"
#include "engine/base/Format.h"
#include "engine/device/Files.h"
#include "engine/device/WebSocket.h"
#include "engine/scene/MainThread.h"
#include "game/server/StandInTest.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/pet.h"
#include "generated/net/profile.h"
#include "generated/net/reward.h"
#include "generated/net/session.h"
#include "standin/game/Day.h"
#include "standin/game/StandInGameServer.h"
#include "standin/game/trade/Promotions.h"

namespace {

class StandInGameServerTest : public StandInTest {
protected:
    // Sends this JSON as a request, and returns the data of the reply.
    Value Ask(const std::string& address, const std::string& body) {
        // Has no value until the callback has run, so that Until can tell a missing answer from an
        // empty one.
        std::optional<std::string> answer;
        VtGameServer::Request(address, Value::EmptyMap(), ParseJson(body),
                              [&answer](const PzResult& result, const Text& content) {
                                  // A failure becomes its bare code as text, for example "1001".
                                  // This parses to a number and not to a map, so Ask returns it as
                                  // it is, and callers use ToInt() on a refusal but look up fields
                                  // in a success.
                                  answer = result.isSuccess ? std::string(content) : std::to_string(result.code);
                              });
        EXPECT_TRUE(Until([&] { return answer.has_value(); }));
        Value content = ParseJson(*answer);
        return content.IsMap() ? content["data"] : content;
    }
    // Creates a player who never needs a daily reset. Otherwise the server would refuse requests on a new day.
    void CreatePlayer() {
        Ask("velmora_game://v1/user/create", R"({"nickname":"momo"})");
        PlayerState& player = server->players.Get(playerId);
        player.info->gameData->dailyResetTime = INT64_MAX;
        server->players.Save(player);
    }
    // The text that the server has stored in etcData["a"]["b"].
    std::string Stored() { return std::string(*server->players.Get(playerId).etcData["a"].Find("b")); }
    // Tests compare this file to see that a refused request has saved nothing, and overwrite it to
    // imitate damage.
    std::string PlayerFile() const { return folder.path + "/players/" + PlayerFiles::FileName(playerId) + ".json"; }
};

// One of a player's devices, which talks to the server without a game.
class Device {
public:
    // The player's id and the device's id travel in the query of the socket's address. So the
    // server knows them as soon as the device connects, before any login request.
    Device(const StandInGameServer& server, const std::string& playerId, const std::string& deviceId)
        : socket(server.Address() + "?prereq=" +
                     VtSessionRequest::CreateAppLoginRequest({"velmora", "secret", playerId, deviceId, "token"})
                         .EncodedRequestString(),
                 {.text = [heard = heard](const std::string& text) {
                     // The list is changed only on the main thread, where the tests read it, so it
                     // needs no lock. The task holds its own shared pointer, which keeps the list
                     // alive if the task runs after the Device is gone.
                     MainThread::Post([heard, text] { heard->push_back(ParseJson(text)); });
                 }}) {}
    // Sends a request, and returns the status of the reply.
    int64_t Ask(const std::string& address, const std::string& body) {
        // An older answer to the same address would end the wait at once, so the list is emptied
        // first. As a result, HasHeard only knows what has come since the last Ask.
        heard->clear();
        // A frame is an array of address, header and data, and the reply carries its status in the
        // third element. All requests can share txNo 1, because Find matches a reply by its
        // address alone.
        socket.Send("[\"" + address + "\",{\"txNo\":1}," + body + "]");
        EXPECT_TRUE(Until([&] { return HasHeard(address); }));
        const Value* answer = Find(address);
        // 0 means that no reply came in time.
        return answer ? answer->At(2)["status"].ToInt() : 0;
    }
    bool HasHeard(std::string_view address) const { return Find(address) != nullptr; }

private:
    // Returns the first frame with this address. The pointer leads into the list, so it is valid
    // only until the next frame arrives or the next Ask clears the list.
    const Value* Find(std::string_view address) const {
        const auto isAbout = [&](const Value& frame) { return frame.At(0).ToText() == address; };
        const auto found = std::ranges::find_if(*heard, isAbout);
        return found == heard->end() ? nullptr : &*found;
    }

    // Must be declared before the socket, whose initializer copies this pointer into its callback.
    // Members are initialized in the order of their declaration.
    const std::shared_ptr<std::vector<Value>> heard = std::make_shared<std::vector<Value>>();
    WebSocket socket;
};

// Plays the part of a feature's own data in a PlayerState, reached through Own<DiaryRecord>(). The
// anonymous namespace hides the type from the server's code, which must preserve the record all
// the same.
struct DiaryRecord {
    int32_t pages = 1;
    List<Text> titles;
    RECORD_TYPE(DiaryRecord)
};

}  // namespace
DESCRIBE(DiaryRecord, void, FIELD(pages), FIELD(titles))

TEST_F(StandInGameServerTest, ANewPlayerGetsWhatTheTablesSay) {
    // The tables mix rows that a new player gets with rows that must be left out. Item 99 is in
    // the preset but not in ItemData. Item 21 is meant for character 1, while the player chooses
    // character 2. Of the inventory sizes, fields and zones, only rows whose BuyPriceType includes
    // 99 count, so the inventory has 100 slots and not 90.
    OpenTables(MakeImage(R"(
            INSERT INTO UserPreset (UserLevel, Gold, Heart) VALUES (1, 500, 20);
            INSERT INTO ItemData (ItemId, ItemType) VALUES (10, 1), (20, 3), (21, 3);
            INSERT INTO InvenPreset (ItemId, ItemValue, CharId, IsEquip) VALUES (10, 3, 0, 0), (20, 1, 2, 1), (21, 1, 1, 1), (99, 1, 0, 0);
            INSERT INTO InventoryExpandData (InvenId, MaxCnt, BuyPriceType) VALUES (1, 90, 1), (2, 100, 99);
            INSERT INTO FieldList (FieldId, Name_Kor, BuyPriceType) VALUES (1, 'home', 99), (2, 'villa', 1);
            INSERT INTO ZoneList (ZoneId, FieldId, ZoneGroupId, BuyPriceType) VALUES (35, 1, 1, '99'), (36, 1, 1, '99'), (37, 1, 2, '0|1'), (11, 1, 3, '0|99');
            INSERT INTO FieldPreset (FieldId, ZoneId, CreateIndex, ParentIndex, ItemId, TileCoordX) VALUES (1, 35, 1, 2, 40, 5), (1, 35, 2, 0, 3099, 6), (1, 37, 3, 0, 41, 7))"));
    Ask("velmora_game://v1/user/create", R"({"nickname":"momo","characterId":2,"starTree":3002})");
    Value reply = Ask("velmora_game://v1/session/login2", R"({"gameVer":"1","os":"Android","deviceId":"phone"})");
    CloseTables();

    const Value& info = reply["userInfo"];
    EXPECT_EQ(info["gameData"]["gold"].ToInt(), 500);
    EXPECT_EQ(info["currentSlotCountOfStackItemInventory"].ToInt(), 100);
    EXPECT_EQ(info["stackItemInventory"]["10"]["count"].ToInt(), 3);
    EXPECT_EQ(info["stackItemInventory"].size(), 1u);
    ASSERT_EQ(info["equipedDressroomItems"].size(), 1u);  // only the item for character 2
    EXPECT_EQ(info["equipedDressroomItems"].GetMembers().begin()->second["itemId"].ToInt(), 20);

    const Value& home = reply["userFieldData"];
    EXPECT_EQ(home["fields"].size(), 1u);
    // Zones 35 and 36 both qualify but share zone group 1, and only the first of them is given.
    // Zone 37 has the price types 0|1 and is left out, while 0|99 is enough for zone 11.
    ASSERT_EQ(home["zones"].size(), 2u);
    EXPECT_EQ(home["zones"].At(0)["zoneId"].ToInt(), 35);
    EXPECT_EQ(home["zones"].At(1)["zoneId"].ToInt(), 11);
    const Value& objects = home["velmoraFieldObjects"];
    // The third object of the preset stands in zone 37, which the player doesn't get, so two of
    // three remain.
    ASSERT_EQ(objects.size(), 2u);
    EXPECT_EQ(objects.At(1)["itemId"].ToInt(), 3002);  // the star tree from the user/create request
    // In the table, ParentIndex 2 refers to the row with CreateIndex 2. The server has to
    // translate such indexes into the ids of the objects that it creates.
    EXPECT_EQ(objects.At(0)["parentId"], objects.At(1)["id"]);
}

TEST_F(StandInGameServerTest, ARequestThatComesAgainIsNotCarriedOutAgain) {
    const std::string set = "velmora_game://v1/user/setEtcDatum";
    Ask(set, R"({"requestTime":7,"key1":"a","key2":"b","val":"1"})");
    Ask(set, R"({"requestTime":8,"key1":"a","key2":"b","val":"2"})");
    // Another player sends 120 requests. They must not make the server forget the first player's request 7.
    const std::string first = std::exchange(playerId, "1000003.standin");
    // A connection belongs to one player, so each change of playerId is followed by a new
    // connection.
    VtGameServer::ConnectGameServer(nullptr);
    for (int i = 1; i <= 120; ++i) Ask("velmora_game://v1/session/goBackground", Format(R"({{"requestTime":{0}}})", i));
    playerId = first;
    VtGameServer::ConnectGameServer(nullptr);
    // If the server treated this as a new request, the stored value would fall back from 2 to 1.
    Ask(set, R"({"requestTime":7,"key1":"a","key2":"b","val":"1","requestRetry":true})");
    EXPECT_EQ(Stored(), "2");

    // The player sends 300 requests, then one with the time 400, and then the same 300 again. The server recognizes the
    // repeated requests, so they don't replace the value "last".
    const auto setMany = [&] {
        // Each request writes its own time as the value, so a repetition that slipped through
        // would leave a number such as 309 instead of "last". Unlike the repetition above, these
        // requests don't set requestRetry, so the server must recognize them without that hint.
        for (int i = 10; i < 310; ++i)
            Ask(set, Format(R"({{"requestTime":{0},"key1":"a","key2":"b","val":"{0}"}})", i));
    };
    setMany();
    Ask(set, R"({"requestTime":400,"key1":"a","key2":"b","val":"last"})");
    setMany();
    EXPECT_EQ(Stored(), "last");
    // After a restart, the server still knows that it has carried out request 309, but not what it answered.
    StartServer();
    EXPECT_EQ(Ask(set, R"({"requestTime":309,"key1":"a","key2":"b","val":"309"})").ToInt(),
              int(Ref_CmdResult::INTERNAL_SERVER_ERROR));
    EXPECT_EQ(Stored(), "last");
}

TEST_F(StandInGameServerTest, TheDeviceOfTheLastLoginPlays) {
    constexpr int plays = int(Ref_CmdResult::SUCCESS), isOver = int(Ref_CmdResult::INVALID_SESSION_USER_ID);
    const std::string login = Login2Req().GetUrl(), kick = "push://v1/kick/KickUserGsm", news = "push://v1/login/News";
    const std::string me = R"({"gameVer":"1","os":"Android","deviceId":"mine"})";
    const auto set = [](Device& device, const std::string& value) {
        return device.Ask(SetEtcDatumReq().GetUrl(), R"({"key1":"a","key2":"b","val":")" + value + "\"}");
    };
    CreatePlayer();
    // Ends the connection that created the player, so that only the two devices below speak for
    // this player.
    VtGameServer::DisconnectGameServer();
    Device phone(*server, playerId, "phone"), tablet(*server, playerId, "tablet");
    // The phone's login doesn't throw out the tablet, which has connected but not logged in yet.
    EXPECT_EQ(tablet.Ask(GetLoadingImageReq().GetUrl(), "{}"), plays);
    EXPECT_EQ(phone.Ask(login, me), plays);
    // Serves as a marker. A socket delivers its messages in order, so once the tablet has heard
    // this text, a kick sent during the phone's login would have arrived too. The tablet has asked
    // nothing since that login, so its list would still contain the kick.
    server->SendText("[\"to all\",{},{}]");
    EXPECT_TRUE(Until([&] { return tablet.HasHeard("to all"); }));
    EXPECT_FALSE(tablet.HasHeard(kick));

    // A device that has connected but not logged in may ask about the last login, but can't change the player's data.
    EXPECT_EQ(set(tablet, "tablet"), isOver);
    EXPECT_EQ(tablet.Ask(GetLastLoginInfoReq().GetUrl(), "{}"), plays);
    EXPECT_EQ(set(phone, "phone"), plays);
    EXPECT_FALSE(phone.HasHeard(kick));

    EXPECT_EQ(tablet.Ask(login, me), plays);
    // The phone must not Ask anything before the checks for kick and news are done, because Ask
    // would clear its list.
    EXPECT_TRUE(Until([&] { return phone.HasHeard(kick); }));
    server->Push(playerId, news, "{}");
    EXPECT_TRUE(Until([&] { return tablet.HasHeard(news); }));
    EXPECT_FALSE(phone.HasHeard(news) || tablet.HasHeard(kick));
    // The login has passed to the tablet, so the phone's change is refused, and the value that it
    // stored while it was logged in must survive.
    EXPECT_EQ(set(phone, "late"), isOver);
    EXPECT_EQ(Stored(), "phone");

    EXPECT_EQ(tablet.Ask(SetEtcDatumReq().GetUrl(), R"({"requestTime":4,"key1":"c","key2":"d","val":""})"), plays);
    StartServer();
    Device samePhone(*server, playerId, "phone");
    // The phone lost its turn to the tablet before the restart, and merely connecting again
    // doesn't win it back. Only the login below does.
    EXPECT_EQ(set(samePhone, "late"), isOver);
    // The tablet has used requestTime 4, but the phone hasn't. So this login is a new request.
    EXPECT_EQ(samePhone.Ask(login, R"({"requestTime":4,"gameVer":"1","os":"Android","deviceId":"mine"})"), plays);
    EXPECT_EQ(set(samePhone, "back"), plays);
    // When a request is repeated, the server sends the same answer and the same push messages again.
    const std::string friends = "push://v1/login/FriendInfosGsm";
    // Ask clears the list at the start of each round, so the second round passes only if the
    // friends have really been pushed a second time.
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(samePhone.Ask(LoginExtraReq().GetUrl(), R"({"requestTime":5})"), plays);
        EXPECT_TRUE(Until([&] { return samePhone.HasHeard(friends); }));
    }
}

TEST_F(StandInGameServerTest, InvitationsAreCountedByTheDay) {
    CreatePlayer();
    const auto invite = [this] { return Ask(CheckInviteFriendPromotionReq().GetUrl(), "{}"); };
    for (int i = 1; i <= 30; ++i) EXPECT_EQ(invite()["invitingCount"].ToInt(), i);
    for (int i = 0; i < 10; ++i) EXPECT_EQ(invite().ToInt(), int(Ref_CmdResult::MAX_COUNT_OVER));
    // CreatePlayer has put off the daily reset, so the new day by itself doesn't make the server
    // refuse the next request.
    Clock::Manual::MoveUtc(24 * 3600 * Clock::TicksPerSecond);
    // The limit of 30 applies to a day, but the count runs on, so the next invitation is number 31
    // and not 1. The ten refused ones haven't been counted, or this would be 41.
    EXPECT_EQ(invite()["invitingCount"].ToInt(), 31);
}

TEST_F(StandInGameServerTest, WhatGrowsTakesNoLongerWhenTheClockWasSetBack) {
    CreatePlayer();
    const int64_t now = server->Now().ToUnixMilliseconds(), hour = 3'600'000;
    // Looks the tree up anew for each use, because a restart replaces the server and its players,
    // and an old reference would dangle.
    const auto tree = [this]() -> UserFieldObject& {
        return server->players.Get(playerId).fields.Make().velmoraFieldObjects.front();
    };
    server->players.Get(playerId).fields.Make().velmoraFieldObjects.emplace_back();
    tree().seedTime = now - hour;
    tree().harvestTime = now + 2 * hour;
    server->players.Save(server->players.Get(playerId));
    for (const int64_t hours : {-3, 5}) {  // sets the clock back, then forward
        // The server is gone while the clock moves, so it can't watch the jump. It has to notice
        // it at the start, with the help of what it has saved.
        server.reset();
        Clock::Manual::MoveUtc(hours * 3600 * Clock::TicksPerSecond);
        StartServer();
        EXPECT_EQ(tree().harvestTime - tree().seedTime, 3 * hour);
        // In the first round, the clock goes back by 3 hours and both times follow. The harvest
        // moves from now + 2 hours to now - 1 hour, which is again 2 hours ahead of the clock. In
        // the second round, the clock goes forward by 5 hours and the times stay, so the tree has
        // had time to ripen.
        EXPECT_EQ(tree().harvestTime, now - hour);
    }
}

TEST_F(StandInGameServerTest, DatesFromAClockThatWasFastMoveBackWithIt) {
    CreatePlayer();
    const int64_t hour = 3'600'000, day = 24 * hour;
    const auto now = [this] { return server->Now().ToUnixMilliseconds(); };
    const auto setClock = [this](int64_t seconds) {
        server.reset();
        Clock::Manual::MoveUtc(seconds * Clock::TicksPerSecond);
        StartServer();
    };
    Ask(SetEtcDatumReq().GetUrl(), R"({"key1":"a","key2":"b","val":"not yet"})");
    // From here on the clock is more than 300 days fast, and everything that the test stores below
    // gets its date from this wrong time.
    setClock(300 * 86'400 + 1234);
    PlayerState& player = server->players.Get(playerId);
    player.info->userPetInfo[7].foodExpireTime = now() + 8 * hour;
    player.info->profile->lastLoginTime = now();
    // Lies on the border between two days, unlike the pet's food, which lasts for a span of 8
    // hours from now.
    const int64_t weekEnd = player.Own<PromotionRecord>().weekEnd = NextDay(server->Now()) + 3 * day;
    server->players.Save(player);
    server->posts.Edit("timeline").plannedUntil = NextDay(server->Now());
    SetEtcDatumReq later;
    later.key1 = "a";
    later.key2 = "b";
    later.val = "done";
    // This request is due ten minutes later by the fast clock. It must survive two restarts and
    // follow the clock back.
    server->ActAt(server->Now() + std::chrono::minutes(10), playerId, later);

    setClock(-1);  // setting the clock back by one second doesn't move the end of the week
    EXPECT_EQ(server->players.Get(playerId).Own<PromotionRecord>().weekEnd, weekEnd);
    setClock(-300 * 86'400);
    const UserInfo& info = *server->players.Get(playerId).info;
    // The clock has gone back by 300 days and one second in two steps. The food must have moved by
    // exactly the same amount, so that the pet still has its full 8 hours.
    EXPECT_EQ(info.userPetInfo.Find(7)->foodExpireTime, now() + 8 * hour);
    EXPECT_LE(info.profile->lastLoginTime, now());
    // CreatePlayer had set this time to INT64_MAX. A reset that lies beyond the next day must be
    // brought back, or it would not come for a long time.
    EXPECT_LE(info.gameData->dailyResetTime, NextDay(server->Now()));
    EXPECT_LE(server->posts.At("timeline").plannedUntil, now() + 2 * day);
    // 660 seconds are one minute more than the ten minutes of the plan. If the plan had kept its
    // date from the fast clock, it would still be about 300 days away, and the value would remain
    // "not yet".
    Clock::Manual::MoveUtc(660 * Clock::TicksPerSecond);
    server->CatchUp();
    EXPECT_EQ(Stored(), "done");
}

TEST_F(StandInGameServerTest, AClockThatStartsIn1970TakesNobodysGold) {
    CreatePlayer();
    PlayerState& player = server->players.Get(playerId);
    // Ten minutes after the start of 1970, the time is 600,000 milliseconds, which is less than
    // this amount of gold. A server that took any number above the present time for a date in the
    // future would reduce the gold here.
    player.info->gameData->gold = 1'000'000;
    player.info->profile->lastLoginTime = server->Now().ToUnixMilliseconds();
    server->players.Save(player);
    const int64_t seconds = server->Now().ToUnixMilliseconds() / 1000 - 600;
    server.reset();
    Clock::Manual::MoveUtc(-seconds * Clock::TicksPerSecond);  // sets the clock to ten minutes after the start of 1970
    StartServer();
    const UserInfo& info = *server->players.Get(playerId).info;
    EXPECT_EQ(info.gameData->gold, 1'000'000);
    // The login is a real date, which now lies decades ahead, so this one has to move.
    EXPECT_LE(info.profile->lastLoginTime, server->Now().ToUnixMilliseconds());
}

TEST_F(StandInGameServerTest, TheClockMayAlsoBePutRightWhileSomebodyPlays) {
    CreatePlayer();
    const int64_t minute = 60'000, day = 24 * 60 * minute;
    const auto now = [this] { return server->Now().ToUnixMilliseconds(); };
    const auto ask = [this] { Ask(SetEtcDatumReq().GetUrl(), R"({"key1":"a","key2":"b","val":""})"); };
    Clock::Manual::MoveUtc(300 * 86'400 * Clock::TicksPerSecond);
    // Lets the running server handle a request while the clock is fast. Unlike in the tests above,
    // it isn't restarted when the clock moves.
    ask();
    server->players.Get(playerId).info->userPetInfo[7].foodExpireTime = now() + 60 * minute;
    Clock::Manual::MoveUtc(-300 * 86'400 * Clock::TicksPerSecond);
    const int64_t expiryTime = now() + 30 * day;
    // This date comes from the corrected clock, although the server hasn't handled a request since
    // the correction. It must stay as it is: if it also moved back by 300 days, the mail would
    // have expired 270 days ago.
    server->players.Get(playerId).mails.emplace_back().expiryTime = expiryTime;
    ask();
    server->players.Save(server->players.Get(playerId));
    StartServer();
    const PlayerState& player = server->players.Get(playerId);
    EXPECT_NEAR(player.info->userPetInfo.Find(7)->foodExpireTime, now() + 60 * minute, minute);
    EXPECT_EQ(player.mails.at(0).expiryTime, expiryTime);
}

TEST_F(StandInGameServerTest, RefusesWhatItDoesntKnow) {
    EXPECT_EQ(Ask("velmora_game://v1/nothing", "{}").ToInt(), int(Ref_CmdResult::UNDEFINED_REQUEST));
    // The address is known, but the nickname is a list instead of a text, so the body is what gets
    // refused.
    EXPECT_EQ(Ask("velmora_game://v1/user/create", R"({"nickname":[]})").ToInt(),
              int(Ref_CmdResult::NIMBO_INVALIDPARAMETER));
    playerId = "";
    // Without a player's id, no connection comes about. So the request fails in the client with
    // ServerConnectionFailed, and not with one of the server's results.
    VtGameServer::ConnectGameServer(nullptr);
    EXPECT_EQ(Ask("velmora_game://v1/session/goBackground", "{}").ToInt(), PzResultCode::ServerConnectionFailed);
}

TEST_F(StandInGameServerTest, RefusesMalformedRequestsAndChangesNothing) {
    CreatePlayer();
    PlayerState& player = server->players.Get(playerId);
    player.mails[0].messageId = "gold";  // 500 of item 101
    server->players.Save(player);
    // Uploads a picture whose name is a URL. If SetProfileImage accepted this name, all games would load the URL.
    const LocalRequest upload{.method = "PUT",
                              .path = "/images/http://elsewhere/a.png",
                              .query = server->images.uploadKey,
                              .body = "\x89PNG\r\n cat"};
    // The upload must succeed. Otherwise the server could refuse the name below just because there
    // is no such picture, and those cases would prove nothing about URLs.
    EXPECT_EQ(server->images.Answer(upload).status, 200);
    std::string before, after;
    // Read after the preparations, so that a difference at the end can only come from the requests
    // below.
    Files::Read(PlayerFile(), before);

    // The three lists of GetAttachedBenefits belong together by position. In the second case, the
    // first entry matches the mail, but the unknown message "x" must spoil the whole request, so
    // the gold isn't paid out either. GetAttachedBenefit must name the mail's item and amount
    // exactly: 501 instead of 500 is refused.
    const std::pair<std::string, const char*> cases[] = {
        {GetAttachedBenefitsReq().GetUrl(), R"({"messageIds":["gold"],"itemIds":[],"amounts":[500]})"},
        {GetAttachedBenefitsReq().GetUrl(), R"({"messageIds":["gold","x"],"itemIds":[101,0],"amounts":[500,1]})"},
        {GetAttachedBenefitsReq().GetUrl(), "{}"},
        {GetAttachedBenefitReq().GetUrl(), R"({"messageId":"gold","itemId":102,"amount":500})"},
        {GetAttachedBenefitReq().GetUrl(), R"({"messageId":"gold","itemId":101,"amount":501})"},
        {Login2Req().GetUrl(), R"({"gameVer":"1","os":"Android"})"},
        {CreateUserReq().GetUrl(), "{}"},
        {LinkOrrinAccountReq().GetUrl(), R"({"orrinUserId":-1})"},
        {GetEtcDataMapReq().GetUrl(), R"({"key1s":[""]})"},
        {SetEtcDatumReq().GetUrl(), R"({"key1":"a","val":"1"})"},
        {SetEtcDataReq().GetUrl(), R"({"key2Values":{"b":"1"}})"},
        {ReplaceEtcDataReq().GetUrl(), R"({"key1":"a"})"},
        {RemoveEtcDataReq().GetUrl(), R"({"key1":"a"})"},
        {GetBriefUserProfilesReq().GetUrl(), "{}"},
        {GetImageUploadUrlReq().GetUrl(), "{}"},
        {SetProfileImageReq().GetUrl(), R"({"profileIndex":1})"},
        {SetProfileImageReq().GetUrl(), R"({"profileIndex":6,"filename":"a"})"},
        {SetProfileImageReq().GetUrl(), R"({"profileIndex":1,"filename":"http://elsewhere/a.png"})"},
        {SetMarkImageReq().GetUrl(), R"({"filename":"http://elsewhere/a.png"})"},
        {GetImageUploadUrlReq().GetUrl(), R"({"requestedKey":"a/b.png","requestedThumbKey":"a.png"})"},
        {GetTodayInGamePromotionsReq().GetUrl(), R"({"types":["lottery"]})"},
        {CheckOrrinFeedPromotionReq().GetUrl(), "{}"},
    };
    // The value has 2 << 20 = 2,097,152 characters. It is well formed but too long, so it gets
    // another result than the cases in the list.
    EXPECT_EQ(
        Ask(SetEtcDatumReq().GetUrl(), R"({"key1":"a","key2":"b","val":")" + std::string(2 << 20, '.') + "\"}").ToInt(),
        int(Ref_CmdResult::MAX_COUNT_OVER));
    for (const auto& [address, body] : cases)
        EXPECT_EQ(Ask(address, body).ToInt(), int(Ref_CmdResult::NIMBO_INVALIDPARAMETER)) << address << " " << body;
    Files::Read(PlayerFile(), after);
    EXPECT_EQ(after, before);
}

TEST_F(StandInGameServerTest, RefusesWhatItCantStore) {
    const std::string set = SetEtcDatumReq().GetUrl();
    CreatePlayer();
    Ask(set, R"({"key1":"a","key2":"b","val":"1"})");
    const std::string second = R"({"requestTime":7,"key1":"a","key2":"b","val":"2"})";
    // Leaves too little room to save the player.
    Files::PretendFreeSpace(100);
    EXPECT_EQ(Ask(set, second).ToInt(), int(Ref_CmdResult::NOT_ENOUGH_STORAGE));
    // The server must also take back the change in its memory, or the game would see a value that
    // is lost at the next start. The same check after the restart is about the file.
    EXPECT_EQ(server->players.Get(playerId).etcData["a"]["b"], "1");
    StartServer();
    EXPECT_EQ(server->players.Get(playerId).etcData["a"]["b"], "1");
    Files::PretendFreeSpace(std::nullopt);
    // Sends the same request with the same requestTime 7. It must be carried out now, so a request
    // that failed for lack of space may not count as done.
    Ask(set, second);
    EXPECT_EQ(server->players.Get(playerId).etcData["a"]["b"], "2");
}

// When the server saves players, it first writes all their new files with the ending ".next", and then the marker file
// "next". After a crash, it uses the new files only if the marker file exists.
TEST_F(StandInGameServerTest, ACrashChangesBothPlayersOrNone) {
    const std::string players = folder.path + "/players/";
    for (const bool isWhole : {false, true}) {
        for (const char* id : {"a", "b"}) {
            server->players.Get(id).etcData["gift"]["from"] = "nobody";
            server->players.MarkChanged(server->players.Get(id));
        }
        // Saving one player also writes the other one, who is marked as changed. The loop below
        // relies on finding both files.
        server->players.Save(server->players.Get("a"));
        for (const char* id : {"a", "b"}) {
            std::string state;
            Files::Read(players + id + ".json", state);
            // Makes the new state from the saved one, so that the two differ only in this name,
            // and the name shows which file the server has used.
            state.replace(state.find("nobody"), 6, "Juniper");
            Files::Write(players + id + ".json.next", state);
        }
        // The marker is empty, as only its existence matters.
        if (isWhole) Files::Write(players + "next", "");
        StartServer();
        for (const char* id : {"a", "b"})
            EXPECT_EQ(*server->players.Get(id).etcData["gift"].Find("from"), isWhole ? "Juniper" : "nobody");
        // The leftovers must disappear in both cases. If an abandoned ".next" file stayed, the
        // marker of a later save would make it look complete.
        EXPECT_THAT(Files::List(players), testing::Not(testing::Contains(testing::EndsWith("next"))));
    }
}

TEST_F(StandInGameServerTest, KeepsTheOwnRecordOfAFeature) {
    PlayerState& player = server->players.Get(playerId);
    // The first use creates the record with its default values.
    EXPECT_EQ(player.Own<DiaryRecord>().pages, 1);
    player.Own<DiaryRecord>().titles.push_back("spring");
    server->players.Save(player);

    // The server starts, and saves the player without using the DiaryRecord. The record must stay in the player's file.
    StartServer();
    Ask(SetEtcDatumReq().GetUrl(), R"({"key1":"a","key2":"b","val":"1"})");
    StartServer();
    EXPECT_THAT(server->players.All().at(playerId).Own<DiaryRecord>().titles, testing::ElementsAre("spring"));
}

TEST_F(StandInGameServerTest, KeepsAPlayersFileThatItCantRead) {
    const auto set = [this](const std::string& value) {
        return Ask(SetEtcDatumReq().GetUrl(), R"({"key1":"a","key2":"b","val":")" + value + "\"}");
    };
    CreatePlayer();
    std::string whole;
    Files::Read(PlayerFile(), whole);
    const std::string torn = whole.substr(0, whole.size() / 2);
    // This is valid JSON with the right id, so the damage shows only in the missing gameData.
    const std::string emptied = R"({"playerId":")" + playerId + R"(","info":{"profile":{},"gameData":null}})";
    std::string anothers = whole;
    // Replaces the first seven characters of the id. The file is whole, but its content now
    // belongs to another player than its name says.
    anothers.replace(anothers.find(playerId), 7, "1000002");
    // Each round saves the values 1, 2 and 3 and then destroys the file that holds 3. The server
    // must fall back to the copy before it, which holds 2. An answer of 1 would come from a copy
    // that is too old.
    for (const std::string& broken : {torn, emptied, anothers, std::string()}) {
        set("1");
        set("2");
        set("3");
        Files::Write(PlayerFile(), broken);
        StartServer();
        EXPECT_EQ(Stored(), "2") << broken;  // the state before the last change
        // The file with the other id must not bring a second player into being.
        EXPECT_EQ(server->players.All().size(), 1u);
        EXPECT_EQ(server->players.Get(playerId).info->profile->nickname, "momo");
        std::string kept;
        Files::Read(PlayerFile() + ".broken", kept);
        // The unreadable file is set aside unchanged and not overwritten, so that its content can
        // still be examined.
        EXPECT_EQ(kept, broken);
        // The first start must have made the recovered state the regular one. Otherwise this start
        // would find the damage again, or fall back one step further to 1.
        StartServer();
        EXPECT_EQ(Stored(), "2") << "a second start without a change";
    }

    // A player's id can't lead to a file outside the folder.
    for (const char* name : {"../x", "..", ".", "a/b", "", "ㄱ"})
        EXPECT_EQ(PlayerFiles::FileName(name).find_first_of("/\\"), std::string::npos) << name;
    // It is enough to escape the first dot as %2E, since the name then no longer means the parent
    // folder.
    EXPECT_EQ(PlayerFiles::FileName(".."), "%2E.");
}
