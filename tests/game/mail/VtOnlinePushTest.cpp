// Notices of the platform: what each changes, in its order.
#include "game/mail/PushNeighbours.h"
#include "game/mail/VtOnlinePush.h"
#include "game/platform/PlatformLinks.h"
#include "game/server/VtGameServerMessage.h"
#include "generated/enums/FieldType.h"
#include "generated/net/onlinepush.h"
#include "generated/net/timeline.h"
#include "MailScreen.h"

namespace {

struct VtOnlinePushTest : MailScreen,
                          private SocialBadges,
                          private ServedFood,
                          private FriendRelations,
                          private GuildMembership {
    void SetUp() override {
        MailScreen::SetUp();
        std::string rows = "INSERT INTO PushData (Value, PushDesc_Kor) VALUES (5, '{0} is gone')";
        for (int id = 6; id <= 31; ++id) rows += ", (" + std::to_string(id) + ", '')";
        for (DataTable* table : DataTable::All()) table->Clear();
        VtSqliteDBMgr::Instance().MakeDefaultDBFile(
            false,
            MakeImage(rows + "; INSERT INTO UIString (String_ID, Name_Kor) VALUES (2091, 'welcome'), (2092, 'no')"));
        PushResults::curFieldType = [this] { return field; };
        Note(PushLinks::updateMarket, "market");
        Note(PushLinks::updateRequestBoard, "board");
        Note(PushLinks::spawnGuestBookAvatar, "avatar");
        Note(PushLinks::refreshFoodEaterInfo, "eater");
        Note(PushLinks::updateVisitedFriendList, "list");
    }
    void TearDown() override {
        PushResults::curFieldType = nullptr;
        MailScreen::TearDown();
    }
    template <class... Args>
    void Note(Callback<Args...>& callback, const char* name) {
        callback = Callback<Args...>(VtNetwork::Get(), [this, name](Args...) { Tell(name); });
    }
    // As the platform's session hands it over.
    std::string Push(const std::string& id, const std::string& data = "") {
        PlatformLinks::recvOnlinePush(
            ParseJson("{\"pushDataId\":" + id + (data.empty() ? "" : ",\"pushData\":" + data) + "}"));
        return Told();
    }
    // The eight counts as one number.
    std::string Counts() {
        std::string all;
        for (PropertyInt* count : {&articles, &notices, &unread, &board, &news, &likes, &timeline, &social})
            all += std::to_string(count->Get());
        return all;
    }

    PropertyInt& GuestBookArticles() override { return articles; }
    PropertyInt& GuestBookNotices() override { return notices; }
    PropertyInt& GuestBookUnread() override { return unread; }
    PropertyInt& GuildBoard() override { return board; }
    PropertyInt& TimelineArticles() override { return news; }
    PropertyInt& TimelineNotices() override { return likes; }
    PropertyInt& TimelineAlarm() override { return timeline; }
    PropertyInt& SocialAlarm() override { return social; }
    void CheckGuestBookAlarm() override { Tell("bell"); }

    std::optional<int32_t> SetFoodInfo(const VtOnlinePush_FoodPush& eaten) override {
        if (eaten.userFieldObjectId != 7) return {};
        Tell(std::string(eaten.eaterNickname));
        return eaten.remainedCount;
    }
    std::string GetItemName(int64_t) const override { return "soup"; }
    void ApplyContextData(int64_t) override { Tell("plate"); }
    bool IsEditMode() const override { return isEditMode; }
    void AddCleanFoodBalloon(int64_t) override { Tell("balloon"); }
    void SetAbleRefreshEmptyList() override { Tell("refresh"); }

    void AddBlockerNimboFriend(const Text& id) override { Tell("blocker", std::string(id)); }
    void RemoveBlockerNimboFriend(const Text& id) override { Tell("unblocker", std::string(id)); }
    void UpdateFriendRelation(const Text& id, bool isAdd) override {
        Tell(isAdd ? "friend" : "unfriend", std::string(id));
    }
    Text GetVisitedPlayerId() const override { return "ann"; }
    void ReturnHome() override { Tell("home"); }

    void SetGuildState(GuildMember::UserGuildState state) override { Tell("guild", int(state)); }
    bool IsJoinedGuild() const override { return true; }
    void SetChangeMaster(bool) override { Tell("master"); }
    void SetGuildOfficMark(bool) override { Tell("office"); }
    void SetMemberRequest(bool) override { Tell("request"); }
    void RefreshGuildInfo() override { Tell("info"); }
    void LeaveGuildHall() override { Tell("leave"); }

    PropertyInt articles, notices, unread, board, news, likes, timeline, social;
    FieldType field = FieldType::Velmora;
    bool isEditMode = false;
};

}  // namespace

TEST_F(VtOnlinePushTest, EachNoticeHasItsEffect) {
    struct Case {
        std::string id, data, told, counts;  // the counts afterwards
    };
    const Case cases[] = {
        {"10", "", "bell ", "01100001"},
        {"12", "", "bell ", "02200002"},
        {"\"8\"", R"({"guestBook":{"guestId":"ann"}})", "bell avatar ", "12300003"},
        {"8", "", "bell ", "22400004"},
        {"13", "", "", "22401014"},  // the sum waits for the next notice
        {"14", "", "", "22401126"},
        {"31", "", "", "22411126"},
        {"9", "", "", "22411126"},
        {"99", "", "", "22411126"},
        {"\"x\"", "", "", "22411126"},
        {"5", R"({"userFieldObjectId":7,"eaterNickname":"ann","remainedCount":1})", "ann ", "22411126"},
        {"18", R"({"userFieldObjectId":7,"eaterNickname":"bo"})", "bo plate box0 soup balloon ", "22411126"},
        {"5", R"({"userFieldObjectId":8})", "", "22411126"},
        {"5", "[]", "", "22411126"},
        {"6", R"({"saleId":"1"})", "market ", "22411126"},
        {"17", R"({"requestid":"1"})", "board ", "22411126"},
        {"7", R"({"mailboxSendingType":"5"})", "box7054 ", "22411126"},
        {"24", "", "guild3 ", "23511127"},
        {"26", "", "guild4 ", "24611128"},
        {"27", "", "", "25711129"},
        {"30", "", "office request ", "268111210"},
    };
    for (const Case& wanted : cases) {
        EXPECT_EQ(Push(wanted.id, wanted.data), wanted.told) << wanted.id;
        EXPECT_EQ(Counts(), wanted.counts) << wanted.id;
    }
    EXPECT_TRUE(CDPostBox::Mine()->IsNewPost());

    CDPostBox::Mine()->SetNewPostState(false);
    EXPECT_EQ(Push("7", R"({"mailboxSendingType":"five"})"), "");  // reported, and that is all
    EXPECT_FALSE(CDPostBox::Mine()->IsNewPost());
    EXPECT_EQ(Push("7", R"({"mailboxSendingType":"3"})"), "");
    EXPECT_TRUE(CDPostBox::Mine()->IsNewPost());
}

TEST_F(VtOnlinePushTest, SomeDependOnWhereThePlayerIs) {
    isEditMode = true;
    EXPECT_EQ(Push("5", R"({"userFieldObjectId":7,"eaterNickname":"bo"})"), "bo plate box0 soup ");
    field = FieldType::Association;
    EXPECT_EQ(Push("26"), "guild4 leave ");
    EXPECT_EQ(Push("27"), "box7417 info ");

    field = FieldType::FriendHome;
    EXPECT_EQ(Push("19", R"({"byPlayerId":"bo"})"), "blockerbo ");
    EXPECT_EQ(Push("19", R"({"byPlayerId":"ann"})"), "blockerann box7139 home ");
    playersAnswer = Type_MessageBoxResult::Cancel;
    EXPECT_EQ(Push("19", R"({"byPlayerId":"ann"})"), "blockerann box7139 ");
    EXPECT_EQ(Push("20", R"({"byPlayerId":"ann"})"), "unblockerann ");
    EXPECT_EQ(Push("21", R"({"byPlayerId":"ann"})"), "friendann ");
    EXPECT_EQ(Push("22", R"({"byPlayerId":"ann"})"), "unfriendann ");
    Settle();
    EXPECT_THAT(Asked(), testing::Contains("velmora_game://v1/social/blocked"));
    EXPECT_THAT(Asked(), testing::IsEmpty());

    VtUIMode::Begin(eVtUIMode::Guild_Unentered);
    Run(5);
    Told();
    EXPECT_EQ(Push("25"), "guild2 box0 ");  // with the words of the guild
    EXPECT_NE(VtUIMode::Current(), eVtUIMode::Guild_Unentered);
}
