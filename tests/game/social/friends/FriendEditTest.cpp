// The player follows and blocks others. Checks the message boxes, and the relations before and after the next login.
#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "game/AnswerLocally.h"
#include "game/player/CDUser.h"
#include "game/social/friends/FriendsGame.h"
#include "game/social/friends/VtRequestRelation.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localaccount.h"

namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using Relation = NimboSocialEntity::RelationType;

// The tests edit relations through the client and check three things: the message boxes, the
// client's list of friends, and the same list after it was loaded again.
class FriendEdits : public FriendsGame {
protected:
    void SetUp() override {
        LogIn(Account::Known);
        Player().Own<FollowRecord>() = {};
    }
    // Runs the edit to its end and returns the boxes that it opened. An edit without a box gives
    // an empty list.
    std::vector<std::string> Edit(const Text& playerId, eEditState edit, const std::string& nickname) {
        VtTask::Request(VtRequest::_Edit_Friend(playerId, edit, nickname));
        Settle();
        return Told();
    }
    // Returns for example "FOLLOW favourite" or "blocked". Without a relation, the text is empty.
    static std::string Describe(const Text& playerId) {
        // Nobody may be followed and blocked at once. Such a player would give "FOLLOWblocked",
        // which no test expects, so the mistake would show.
        const CDFriend& friends = *CDFriend::Get();
        std::string text;
        if (const CDFriend::Friend one = friends.GetNimboFriendInfo(playerId))
            text = std::string(Value::Of(one->socialInfo->relationType).ToString()) +
                   (one->IsFavorite() ? " favourite" : "");
        return text + (friends.IsBlockNimboFriend(playerId) ? "blocked" : "");
    }
};

TEST_F(FriendEdits, HoldAtTheNextLogin) {
    using enum eEditState;
    StartAndListen();
    // Each step starts from the relations that the earlier ones left, so their order matters: the
    // favourite needs the follow before it, and the unblock needs the block. Some steps pass no
    // nickname, and the box must still name the player.
    const std::tuple<Text, eEditState, std::string, std::string, std::string> steps[] = {
        {nell, AddFriend, "Nell", "Friend_Follow_Success(Nell)", "FOLLOW"},
        {bori, AddFriend, "", "Friend_Follow_Success(Bori)", "FRIEND"},
        {nell, AddFavorite, "", "Friend_Favorite_Success(Nell)", "FOLLOW favourite"},
        {nell, RemoveFavorite, "", "Friend_Unfavorite_Success(Nell)", "FOLLOW"},
        {nell, RemoveFriend, "Nell", "Friend_Unfollow_Success(Nell)", ""},
        {bori, AddBlock, "Bori", "Friend_Block_Success(Bori)", "blocked"},
        {bori, RemoveBlock, "Bori", "Block_User_Unblock_Success(Bori)", ""},
        {bori, AddBlock, "Bori", "Friend_Block_Success(Bori)", "blocked"},
        {bori, UnblockAndFollow, "Bori", "Friend_Follow_Success(Bori)", "FRIEND"}};
    for (const auto& [who, edit, nickname, told, state] : steps) {
        SCOPED_TRACE(told);
        EXPECT_THAT(Edit(who, edit, nickname), ElementsAre(told));
        EXPECT_EQ(Describe(who), state);
        // Restarting after every step would take long, so the next login is checked for the edits
        // that create a relation or a block.
        if (edit != AddFriend && edit != UnblockAndFollow && edit != AddBlock) continue;
        // The listener is removed before the restart and set up again afterwards, so boxes of the
        // login don't mix with those of the next edit.
        boxes.reset();
        Play("restart");
        boxes.emplace();
        EXPECT_EQ(Describe(who), state) << "after a new login";
    }
    EXPECT_THAT(Edit(nell, None, "Nell"), IsEmpty());
    EXPECT_GT(CDUser::Mine()->SocialReadTime, 0);
}

TEST_F(FriendEdits, RefusalsAreToldAndChangeNothing) {
    const int32_t mostFollowed = VtServerConstants::Get().USER_FOLLOW_MAX(),
                  mostBlocked = VtServerConstants::Get().USER_BLOCK_MAX();
    // Adds made-up players until the list has `count` entries. A list that already holds one name
    // continues with "gone1", so the ids stay distinct.
    const auto fill = [](List<Text>& ids, int32_t count) {
        while (std::ssize(ids) < count) ids.push_back("gone" + std::to_string(ids.size()));
    };
    // This is the server's record. Changes to it after the login don't reach the client, so the
    // refusals below come from the server's replies.
    FollowRecord& record = Player().Own<FollowRecord>();
    record.blockedIds = {bori};
    fill(record.followedIds, mostFollowed);
    StartAndListen();
    const std::string limit = std::to_string(mostFollowed);
    EXPECT_THAT(Edit(nell, eEditState::AddFriend, "Nell"), ElementsAre("Friend_Cannot_Follow(" + limit + ")"));
    // The unblock succeeds, but the follow exceeds the limit. Bori therefore ends up with no
    // relation: neither blocked nor followed.
    EXPECT_THAT(Edit(bori, UnblockAndFollow, "Bori"),
                ElementsAre("Block_User_Unblock_Add_Friend_Failed(Bori, " + limit + ")"));
    EXPECT_EQ(Describe(bori), "");

    // Frees the follows, so that the limit for blocks is the one being tested.
    record.followedIds.clear();
    fill(record.blockedIds, mostBlocked);
    EXPECT_THAT(Edit(nell, eEditState::AddBlock, "Nell"),
                ElementsAre("Friend_Cannot_Block(" + std::to_string(mostBlocked) + ")"));
    EXPECT_EQ(Describe(nell), "");
    EXPECT_THAT(Edit("nobody", eEditState::AddFriend, "?"), ElementsAre("Friend_Cannot_Follow_Deactivated"));
    EXPECT_THAT(Edit("nobody", eEditState::AddFavorite, "?"), ElementsAre("Cannot_Change"));

    // UnblockAndFollow sends two requests. Nell blocks the player, so the second request always fails.
    record.blockedIds = {nell};
    Server().players.Get(nell).Own<FollowRecord>().blockedIds = {Player().playerId};
    // There is no new login here, so the client has to be told of the block separately.
    CDFriend::Get()->SetBlockNimboPlayerIds({nell});
    Server().Spoil<UnblockReq>({.refuse = Ref_CmdResult::LEAVED_PLAYER});
    // The unblock is refused as well and may bring a box of its own, so the test looks for the box
    // about the follow among others. Nell stays blocked.
    EXPECT_THAT(Edit(nell, UnblockAndFollow, "Nell"), testing::Contains("Friend_Cannot_Follow_Blocked"));
    EXPECT_EQ(Describe(nell), "blocked");
    // This time the unblock goes through and the follow still fails, so there are two boxes, in
    // the order of the requests.
    EXPECT_THAT(Edit(nell, UnblockAndFollow, "Nell"),
                ElementsAre("Block_User_Unblock_Success(Nell)", "Friend_Cannot_Follow_Blocked"));
    EXPECT_EQ(Describe(nell), "");
}

TEST_F(FriendEdits, DuringAVisitAnUnfollowReloadsTheHomeAndABlockLeadsBack) {
    Player().Own<FollowRecord>().followedIds = {nell};
    Play(R"(open Friends_main
            tap text:Nell
            until Profile_Friend/Visit
            tap Profile_Friend/Visit
            until Friend_home_main/Profile)");
    // The count before the unfollow. One more visit request shows that the home was loaded again.
    const long visits = CountAsked<VisitToOtherHomeReq>();
    Play(R"(tap Friend_home_main/Profile
            until Profile_Friend/Unfollow
            tap Profile_Friend/Unfollow
            tap Friend_Unfollow_Ask/Ok
            until Friend_home_main/Profile)");
    Until([&] { return CountAsked<VisitToOtherHomeReq>() == visits + 1; });
    // A blocked player's home can't be visited any longer, so the box must lead the player back to
    // their own home.
    Play(R"(tap Friend_home_main/Profile
            until Profile_Friend/Block
            tap Profile_Friend/Block
            tap Friend_Block_Ask/Ok
            until Block_User_Visit_Failed
            tap Block_User_Visit_Failed/Ok
            until Room_Hud_Menu)");
    EXPECT_EQ(Describe(nell), "blocked");
}

TEST_F(FriendEdits, AreCheckedByTheClientInTheDeveloperMode) {
    StartAndListen();
    // From here on, the client checks the rules itself and gets its replies from `AnswerLocally`.
    VtNetwork::Kind = eVtNetworkKind::Client;
    VtDBFriend known;
    known.BlockMeFriendIDList = {"yuri"};
    CDFriend::Get()->SetByDB(known);
    // This answer would let any follow succeed, so Yuri's refusal below can come only from the
    // client's own check.
    AnswerLocally<REQ_PROFILE_EDIT_FRIEND>([](RES_PROFILE_EDIT_FRIEND& res) { res.FriendNickName = "Ann"; });
    EXPECT_THAT(Edit("yuri", eEditState::AddFriend, "Yuri"), ElementsAre("Friend_Cannot_Follow_Blocked"));
    EXPECT_THAT(Edit("ann", eEditState::AddFriend, "Ann"), ElementsAre("Friend_Follow_Success(Ann)"));
    EXPECT_TRUE(CDFriend::Get()->IsFriend("ann"));
    // Ann is the single friend, so the refused follow of Yuri added nobody.
    EXPECT_EQ(CDFriend::Get()->FriendCount(), 1);
    AnswerLocally<REQ_PROFILE_EDIT_FRIEND>([](RES_PROFILE_EDIT_FRIEND& res) {
        res.FriendNickName = "Ann";
        res.IsSuccess = false;
    });
    // Compares only the beginning, so the test doesn't depend on what the box adds after the name.
    EXPECT_THAT(Edit("ann", UnblockAndFollow, "Ann"),
                ElementsAre(testing::StartsWith("Block_User_Unblock_Add_Friend_Failed(Ann")));
    StopAnsweringLocally();
}

}  // namespace
