// Tests how the stand-in server handles requests in the channels of the square and the guild halls.
#include "game/GameTest.h"
#include "generated/enums/Ref_UserEmotion.h"
#include "generated/net/chat.h"
#include "generated/net/guild.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

namespace {

using enum Ref_CmdResult;
const Text bori = "2000001.standin", nell = "2000005.standin";

class ChannelRulesTest : public GameTest {
protected:
    void SetUp() override {
        LogIn(Account::Member);
        Start();
        // This is set for every test, as all of them join channels by request.
        Server().channels.isJoinable = true;
    }
    // Returns the code of the refusal, or SUCCESS.
    template <class REQ>
    Ref_CmdResult Try(const Text& playerId, const REQ& req, typename REQ::Reply* res = nullptr) {
        // Only a Refusal becomes a result. Any other exception passes through and fails the test.
        try {
            typename REQ::Reply reply = Server().Act(playerId, req);
            // `res` is written only on success; after a refusal it keeps what it held before.
            if (res) *res = reply;
            return SUCCESS;
        } catch (const Refusal& refusal) {
            return refusal.code;
        }
    }
    // The properties claim a level of 99, which lets a test see whether the server believes what a
    // player says about himself.
    Ref_CmdResult Join(const Text& playerId, int64_t channelId, ChannelJoin2Res* res = nullptr) {
        ChannelJoin2Req req;
        req.channelId = channelId;
        req.locationX = 19;
        req.locationY = 7;
        req.properties.Set(playerId, R"({"title":"Friend of cats","level":99})");
        return Try(playerId, req, res);
    }
    // `detail` goes into the object's id, the emotion's id and the path alike, and the action's
    // type decides which of them matters. "3" is thus a seat for CheckIn, while for Move the same
    // argument would be the path.
    Ref_CmdResult Do(const Text& playerId, const Text& type, const Text& detail = "") {
        SendAction2Req req;
        req.channelId = 7;
        req.type = type;
        req.objectId = req.emotionId = detail;
        req.location = Location2{20, 12, detail};
        return Try(playerId, req);
    }
    Ref_CmdResult Say(const Text& playerId, const Text& words, int64_t channelId = 7) {
        SendMessage2Req req;
        req.channelId = channelId;
        req.type = "Message";
        req.message = words;
        return Try(playerId, req);
    }
    // This asks as Bori and without Try, so a refusal ends the test with an exception.
    GetChannelInfo2Res Look() {
        GetChannelInfo2Req req;
        req.channelId = 7;
        return Server().Act(bori, req);
    }
};

TEST_F(ChannelRulesTest, MembersShareSeatsAndSeeEachOtherAsTheServerKnowsThem) {
    EXPECT_EQ(Say(bori, "Hello?"), NOT_JOINED_PLAYER);
    EXPECT_EQ(Do(bori, "Move"), NOT_JOINED_PLAYER);
    ASSERT_EQ(Join(bori, 7), SUCCESS);
    ASSERT_EQ(Join(nell, 7), SUCCESS);

    EXPECT_EQ(Do(bori, "CheckIn", "3"), SUCCESS);
    EXPECT_EQ(Do(nell, "CheckIn", "3"), ALREADY_CHECK_IN_OBJECT);
    // A seat can only be given up by the player who is on it, so Nell's request is refused
    // although the seat is taken.
    EXPECT_EQ(Do(nell, "CheckOut", "3"), ALREADY_CHECK_OUT_OBJECT);
    EXPECT_EQ(*Look().channelObject.Find("3"), bori);
    EXPECT_EQ(Do(bori, "Move"), SUCCESS);  // Bori gets up
    EXPECT_EQ(Do(nell, "CheckIn", "3"), SUCCESS);

    const GetChannelInfo2Res info = Look();
    ASSERT_EQ(info.playerInfos.size(), 2u);
    EXPECT_EQ(info.playerInfos[0].nickname, "Bori");
    EXPECT_EQ(info.playerInfos[0].location->locationY, 12);
    const auto look = JsonMapper::ToObject<Square_PlayerData>(info.playerInfos[0].properties.Find(bori)->ToText());
    // The level is the one the server knows, not the 99 sent by Join. The title is taken over from
    // the request.
    EXPECT_EQ(look->level, 13);
    EXPECT_EQ(look->title, "Friend of cats");

    ChannelLeave2Req leave;
    leave.channelId = 7;
    EXPECT_EQ(Try(nell, leave), SUCCESS);
    // Nell was on seat 3, and leaving the channel must free it without a CheckOut.
    EXPECT_TRUE(Look().channelObject.empty());

    SendAction2Req wave;  // from Bori to Nell, who has just left the channel
    wave.channelId = 7;
    wave.type = "Emotion";
    wave.emotionId = std::to_string(int32_t(Ref_UserEmotion::HI));
    wave.targetPlayerId = nell;
    // A target who is no longer there is not an error, since the sender may not have heard of the
    // departure yet.
    EXPECT_EQ(Try(bori, wave), SUCCESS);
}

TEST_F(ChannelRulesTest, RefusesWhatIsMalformedOrNotAllowed) {
    ASSERT_EQ(Join(bori, 7), SUCCESS);
    // Each row spoils one thing: a path of cut-off JSON, an object's id that is no number, zero or
    // written with a leading zero, an emotion that does not exist, and an unknown type. Bori has
    // joined, so none of them can be refused for lack of membership.
    const std::pair<Text, Text> actions[] = {{"Move", "{\"MovePaths\""}, {"CheckIn", "x"},    {"CheckIn", "0"},
                                             {"CheckIn", "03"},          {"Emotion", "9999"}, {"Dance", ""}};
    for (const auto& [type, detail] : actions) {
        SCOPED_TRACE(type + " " + detail);
        EXPECT_EQ(Do(bori, type, detail), NIMBO_INVALIDPARAMETER);
    }
    EXPECT_EQ(Say(bori, ""), NIMBO_INVALIDPARAMETER);
    EXPECT_EQ(Say(bori, std::string(201, 'a')), NIMBO_INVALIDPARAMETER);
    EXPECT_EQ(Say(bori, std::string(StandInImageServer::BannedWords[0])), NICKNAME_BANNED_WORD_PARTIAL);
    // A closed channel and one without room give the same code, so they are tried on two separate
    // channels.
    Server().channels.Get(8).isClosed = true;
    EXPECT_EQ(Join(nell, 8), CHANNEL_IS_FULL);
    Server().channels.Get(9).capacity = 0;
    EXPECT_EQ(Join(nell, 9), CHANNEL_IS_FULL);
}

TEST_F(ChannelRulesTest, LinesAreNumberedAndCanBeReadLater) {
    ASSERT_EQ(Join(bori, 7), SUCCESS);
    for (int i = 1; i <= 120; i++) ASSERT_EQ(Say(bori, "Line " + std::to_string(i)), SUCCESS);
    // A move is no line of chat and must not use up a number: Nell still gets 120 as the latest id
    // when she joins.
    EXPECT_EQ(Do(bori, "Move"), SUCCESS);
    ChannelJoin2Res joined;
    ASSERT_EQ(Join(nell, 7, &joined), SUCCESS);
    EXPECT_EQ(joined.messageId, 120);
    GetMessages2Req req;
    req.channelId = 7;
    req.beginMessageId = 1;
    req.endMessageId = 118;
    const GetMessages2Res res = Server().Act(nell, req);
    ASSERT_EQ(res.messges.size(), 100u);  // Nell asked for 118 lines, and gets the last 100 of them
    // The range includes its end, so the last 100 lines up to 118 begin at 118 - 100 + 1 = 19.
    EXPECT_EQ(JsonMapper::ToObject<Message2Csm>(res.messges.front().jsonCsm)->message, "Line 19");
    EXPECT_EQ(JsonMapper::ToObject<Message2Csm>(res.messges.back().jsonCsm)->messageId, 118);
}

TEST_F(ChannelRulesTest, OnlyMembersEnterAHall) {
    const Text me = Player().playerId, stranger = "2101000.standin";  // the stranger leads another guild
    EnterGuildLoungeRes mine, hers;
    ASSERT_EQ(Try(me, EnterGuildLoungeReq(), &mine), SUCCESS);
    ASSERT_EQ(Try(stranger, EnterGuildLoungeReq(), &hers), SUCCESS);
    EXPECT_EQ(mine.guildProfile->name, "Hearthside");
    EXPECT_EQ(mine.myGuildMember->type, 1);
    ASSERT_EQ(mine.guildFieldList.size(), 1u);
    EXPECT_FALSE(mine.guildZoneList.empty() || mine.guildFieldObjectMap.empty());
    EXPECT_NE(mine.guildProfile->ccId, hers.guildProfile->ccId);

    // Knowing the hall's channel id is not enough to get in; membership is checked on joining as
    // well.
    EXPECT_EQ(Join(stranger, mine.guildProfile->ccId), GUILD_MEMBER_NOT_BELONG);
    ASSERT_EQ(Join(me, mine.guildProfile->ccId), SUCCESS);
    EXPECT_EQ(Join(bori, mine.guildProfile->ccId), SUCCESS);
    EXPECT_EQ(Try(bori, LeaveGuildLoungeReq()), SUCCESS);
    // Leaving the hall also ends the membership in its channel, with no separate ChannelLeave2Req.
    EXPECT_EQ(Server().channels.FindMember(mine.guildProfile->ccId, bori), nullptr);
    EXPECT_EQ(Try("2000004.standin", EnterGuildLoungeReq()), GUILD_MEMBER_NOT_BELONG);  // Maru, who is in no guild
}

TEST_F(ChannelRulesTest, ANewGuildsChatShowsNothingOfADisbandedOnes) {
    const Text me = Player().playerId;
    for (const char* guild : {"Owls", "Larks"}) {
        // The second round founds another guild for the same player, after the first has left a
        // line in its hall's chat.
        ChangePlayer([&](RequestContext& context) { FoundGuild(context, guild); });
        EnterGuildLoungeRes hall;
        ASSERT_EQ(Try(me, EnterGuildLoungeReq(), &hall), SUCCESS);
        ChannelJoin2Res chat;
        ASSERT_EQ(Join(me, hall.guildProfile->ccId, &chat), SUCCESS);
        // If the second guild took over the first one's chat, the latest id would be 1 here, from
        // the line said in the round before.
        EXPECT_EQ(chat.messageId, 0) << guild;
        EXPECT_EQ(Say(me, "Good night.", chat.channelId), SUCCESS);
    }
}

}  // namespace
