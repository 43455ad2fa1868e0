// Tests what the game changes and shows when the platform sends a push.
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/hud/CDMainMenu.h"
#include "game/mail/VtOnlinePush.h"
#include "game/server/VtGameServerMessage.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/timeline/feed/CDTimeline.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/FieldType.h"
#include "generated/net/guild.h"
#include "generated/net/onlinepush.h"
#include "generated/net/player.h"
#include "generated/net/timeline.h"
#include "MailScreen.h"

namespace {

struct VtOnlinePushTest : MailScreen {
    void SetUp() override {
        MailScreen::SetUp();
        // Gives the ids 5 to 31 a row each, where 5 has a text and the others are empty. Id 99
        // stays without a row, which one of the cases needs.
        std::string rows = std::string(Rows) + "; INSERT INTO PushData (Value, PushDesc_Kor) VALUES (5, '{0} is gone')";
        for (int id = 6; id <= 31; ++id) rows += ", (" + std::to_string(id) + ", '')";
        OpenTables(
            MakeImage(rows + "; INSERT INTO UIString (String_ID, Name_Kor) VALUES (2091, 'welcome'), (2092, 'no')"));
        PlaceAtHome(Soup);
        Node::Create("Balloons").Add<VtUIPanelFieldBalloon>();
    }
    // Lets the game receive a push. Returns a text with the messages and changes that the push has caused.
    std::string Push(const std::string& id, const std::string& data = "") {
        // The guild state is compared before and after the push, so a push that sets the state it
        // already had tells nothing.
        const int32_t guildState = me->Profile->GuildState();
        // The id goes into the JSON as it is. A case can therefore pass a number, a number in
        // quotes, or a word.
        VtOnlinePush::RecvBody(
            ParseJson("{\"pushDataId\":" + id + (data.empty() ? "" : ",\"pushData\":" + data) + "}"));
        if (me->Profile->GuildState() != guildState) Tell("guild", me->Profile->GuildState());
        // RemoveBalloon() tells whether there was a balloon and also takes it away, so the next
        // push doesn't report it again.
        if (VtUIPanelFieldBalloon::instance->RemoveBalloon(Ref_BalloonIconType::CLEANFOOD)) Tell("balloon");
        return Told();
    }
    // Returns eight counters of unread news as digits, such as "01100001".
    std::string Counts() {
        std::string all;
        const CDGuestBook& book = *CDGuestBook::Get();
        const CDTimeline& timeline = *CDTimeline::Get();
        const CDMainMenu& menu = *CDMainMenu::Get();
        // In the expected results, the third number is the sum of the first two, the seventh is
        // the sum of the fifth and sixth, and the eighth adds the third and the seventh. Guild
        // news, the fourth, is in none of these sums. A count above 9 takes two digits: 268011210
        // ends with 8 + 2 = 10.
        for (const int32_t count :
             {book.UnreadArticleCount(), book.NoticeCount(), book.UnreadCount(), book.GuildUnreadCount(),
              timeline.NewArticleCount(), timeline.NoticeCount(), menu.TimelineAlarmCount(), menu.SocialAlarmCount()})
            all += std::to_string(count);
        return all;
    }
};

}  // namespace

TEST_F(VtOnlinePushTest, EachNoticeHasItsEffect) {
    struct Case {
        std::string id, data, told, counts;  // counts: what Counts() returns afterwards
    };
    // The cases build on one another, so their order matters: push 10 leads to 01100001, and push
    // 12 after it to 02200002. Unknown ids and data of the wrong shape must leave the counts as
    // they were. For object 7, the pushes about ann stay silent, and the one about bo brings the
    // message and the balloon.
    const Case cases[] = {
        {"10", "", "", "01100001"},
        {"12", "", "", "02200002"},
        {"\"8\"", R"({"guestBook":{"guestId":"ann"}})", "", "12300003"},
        {"8", "", "", "22400004"},
        {"13", "", "", "22401015"},
        {"14", "", "", "22401126"},
        {"31", "", "", "22411126"},
        {"9", "", "", "22411126"},
        {"99", "", "", "22411126"},
        {"\"x\"", "", "", "22411126"},
        {"5", R"({"userFieldObjectId":7,"eaterId":"ann","remainedCount":1})", "", "22411126"},
        {"5", R"({"userFieldObjectId":7,"eaterId":"ann","remainedCount":1})", "", "22411126"},  // counted already
        {"18", R"({"userFieldObjectId":7,"eaterId":"bo"})", "box0 soup balloon ", "22411126"},
        {"5", R"({"userFieldObjectId":8})", "", "22411126"},
        {"5", "[]", "", "22411126"},
        {"6", R"({"saleId":"1"})", "", "22411126"},
        {"17", R"({"requestid":"1"})", "", "22411126"},
        {"7", R"({"mailboxSendingType":"5"})", "box7054 ", "22411126"},
        {"24", "", "guild3 ", "23511127"},
        {"26", "", "guild4 ", "24601128"},  // a player without a guild has no unread guild news
        {"27", "", "", "25701129"},
        {"30", "", "", "268011210"},
    };
    for (const Case& wanted : cases) {
        EXPECT_EQ(Push(wanted.id, wanted.data), wanted.told) << wanted.id;
        EXPECT_EQ(Counts(), wanted.counts) << wanted.id;
    }
    EXPECT_EQ(CDGuestBook::Get()->recentGuestBooks.size(), 1u);  // Ann, who has written an entry
    EXPECT_TRUE(CDPostBox::Mine()->IsNewPost());
    EXPECT_TRUE(me->Profile->IsGuildOfficMark() && me->Profile->IsMemberRequest());

    // The mark is cleared first, so that the next pushes show their own effect. The malformed type
    // leaves it off. Type 3 sets it, but without the message that type 5 brings.
    CDPostBox::Mine()->SetNewPostState(false);
    EXPECT_EQ(Push("7", R"({"mailboxSendingType":"five"})"), "");  // malformed, so it is only logged
    EXPECT_FALSE(CDPostBox::Mine()->IsNewPost());
    EXPECT_EQ(Push("7", R"({"mailboxSendingType":"3"})"), "");
    EXPECT_TRUE(CDPostBox::Mine()->IsNewPost());
}

TEST_F(VtOnlinePushTest, SomeNoticesDependOnWhereThePlayerIs) {
    ObjectManager::instance->isEditMode = true;
    Push("5", R"({"userFieldObjectId":7,"eaterId":"ann","remainedCount":1})");
    // In edit mode the message appears but no balloon, unlike in the test above.
    EXPECT_EQ(Push("5", R"({"userFieldObjectId":7,"eaterId":"bo"})"), "box0 soup ");
    EnterField(FieldType::Association);
    me->Profile->SetGuildState(int32_t(GuildMember::UserGuildState::belong));
    // In the test above the same push shows no message. Here the player belongs to a guild and is
    // in the field Association.
    EXPECT_EQ(Push("27"), "box7417 ");
    // Push() reports a guild state only when it changes, so the state set here has to differ from
    // the 2 that push 25 brings at the end.
    me->Profile->SetGuildState(int32_t(GuildMember::UserGuildState::kickout));

    EnterField(FieldType::FriendHome);
    VtGlobalUserMgr::Get()->FriendData()->Profile->SetUserID("ann");
    // The player is visiting ann, so a push about bo shows nothing. He is still noted as a
    // blocker, which the check after push 20 confirms.
    EXPECT_EQ(Push("19", R"({"byPlayerId":"bo"})"), "");
    playersAnswer = Type_MessageBoxResult::Cancel;
    EXPECT_EQ(Push("19", R"({"byPlayerId":"ann"})"), "box7139 ");
    EXPECT_TRUE(CDFriend::Get()->IsBlockerNimboFriend("ann"));
    // Push 20 takes back what push 19 did, but just for the player it names: ann is no longer a
    // blocker, bo still is.
    EXPECT_EQ(Push("20", R"({"byPlayerId":"ann"})"), "");
    EXPECT_TRUE(CDFriend::Get()->IsBlockerNimboFriend("bo") && !CDFriend::Get()->IsBlockerNimboFriend("ann"));
    UserBriefProfile profile;
    profile.playerId = "ann";
    const auto ann = std::make_shared<NimboFriendInfo>(profile, NimboSocialEntity::RelationType::FOLLOW);
    // The list shares the object with the test, so the changes made by pushes 21 and 22 can be
    // read from it directly.
    CDFriend::Get()->NimboFriends = {ann};
    Push("21", R"({"byPlayerId":"ann"})");
    EXPECT_TRUE(ann->IsBothFollow());
    Push("22", R"({"byPlayerId":"ann"})");
    EXPECT_FALSE(ann->IsBothFollow());
    Settle();
    EXPECT_THAT(Asked(), testing::Contains("velmora_game://v1/social/blocked"));
    EXPECT_THAT(Asked(), testing::IsEmpty());

    VtUIMode::Begin(eVtUIMode::Guild_Unentered);
    Run(5);
    // Throws away what opening the guild window has told, so that the next Push() returns its own
    // messages alone. That push must also move the player out of this window.
    Told();
    EXPECT_EQ(Push("25"), "box0 guild2 ");  // box0: a message box whose text isn't from the table MessageBox
    EXPECT_NE(VtUIMode::Current(), eVtUIMode::Guild_Unentered);
}

TEST_F(VtOnlinePushTest, ANoticeIsDroppedWhileTheTablesAreGone) {
    // The flag is cleared after SetUp() has opened the tables, so it alone makes them count as
    // gone.
    VtGameDataMgr::m_IsDBCLoadComplete = false;
    EXPECT_EQ(Push("10"), "");
}
