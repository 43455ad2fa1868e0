// The lists in the friend windows, after edits, searches and messages.
#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "engine/ui/Label.h"
#include "game/AnswerLocally.h"
#include "game/hud/VtUtilShortcut.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/social/friends/FriendsGame.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/social/friends/VtUIWindowBlockFriend.h"
#include "game/social/friends/VtUIWindowFriend.h"
#include "game/social/friends/VtUIWindowFriendAdd.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/net/dbplayer.h"
#include "generated/net/localaccount.h"
#include "ui/common/VtUIGlobalCommon.h"

namespace {

using testing::ElementsAre;

// Works on a known account whose records on the server can be changed through `Player()` before
// the window opens. Tests that expect message boxes give `boxes` a value first, and then read them
// with `Told()`.
class FriendWindows : public FriendsGame {
protected:
    void SetUp() override { LogIn(Account::Known); }

    // The players' names in a list, from top to bottom.
    template <class Slot>
    static std::vector<std::string> Names(const Ref<VtUILayoutScrollView>& list) {
        // A row whose data is of another type than the slot's gives null here and is left out.
        std::vector<std::string> names;
        for (const VtUILayout::Item& item : list->GetLayoutItems())
            if (const auto* row = item->GetDrawData<typename Slot::FriendSlotData>()) names.push_back(row->nickname());
        return names;
    }
    static std::vector<std::string> Friends() {
        return Names<VtUILayoutFriendSlot>(VtUIMode::WindowFriend()->FriendLayoutScrollView);
    }
    // Returns when the game has settled, so callers can read the list straight away. They fill
    // `boxes` beforehand, which answers a message box that the edit brings up instead of leaving
    // it on the screen.
    void Edit(const Text& playerId, eEditState edit) {
        VtTask::Request(VtRequest::_Edit_Friend(playerId, edit, "them"));
        Settle();
    }
};

TEST_F(FriendWindows, EditsReachTheOpenList) {
    FollowRecord& record = Player().Own<FollowRecord>();
    // Wipes what the account already follows and blocks, so that the expected names depend on the
    // next line alone.
    record = {};
    record.followedIds = {nell, bori};
    Play("open Friends_main");
    // The list begins with the villagers. This function leaves them out.
    const auto listPlayers = [] {
        std::vector<std::string> names = Friends();
        // Cuts off as many rows as there are villagers, so it works only while each of them has a
        // row at the top.
        names.erase(names.begin(), names.begin() + std::ssize(ListNpcPlayerIds()));
        return names;
    };
    EXPECT_THAT(listPlayers(), ElementsAre("Juniper", "Nell", "Bori")) << "the recommended player, then by level";
    boxes.emplace();
    // This is Juniper. Following her moves her from the recommended place at the top to her place
    // by level, below Bori.
    Edit(GetNeighbours()[1], eEditState::AddFriend);
    EXPECT_THAT(listPlayers(), ElementsAre("Nell", "Bori", "Juniper")) << "no longer recommended";
    // Blocking also takes away the row of a player who was followed until now.
    Edit(nell, eEditState::AddBlock);
    EXPECT_THAT(listPlayers(), ElementsAre("Bori", "Juniper"));
    Edit(bori, eEditState::RemoveFriend);
    EXPECT_THAT(listPlayers(), ElementsAre("Juniper"));

    VtUIWindowFriend& window = *VtUIMode::WindowFriend();
    // Neither the spaces around the word nor its capitals may matter, and a part of the name is
    // enough.
    window.OnFriendNickSearch(" JUNI ");
    // Uses the plain list, since the search has filtered out the villagers too. Cutting off their
    // number here would run past the end.
    EXPECT_THAT(Friends(), ElementsAre("Juniper"));
    window.OnFriendNickSearch("");
    EXPECT_THAT(listPlayers(), ElementsAre("Juniper"));
}

TEST_F(FriendWindows, TheListBringsTheBlocksThatTheGameHasMissed) {
    Start();
    // Writes the block straight into the server's record after the game has started, so the game
    // has to learn of it from the list it asks for when the window opens.
    Server().players.Get(nell).Own<FollowRecord>().blockedIds = {Player().playerId};
    Play("open Friends_main");
    EXPECT_TRUE(CDFriend::Get()->IsBlockerNimboFriend(nell));
}

TEST_F(FriendWindows, AListThatDidNotComeIsNotCalledEmpty) {
    Start();
    // The failure is set before the window opens, so that it meets the request for the list. The
    // error box must be closed before the search.
    Play(R"(fail NIMBO_INVALIDPARAMETER
            open Friends_main
            tap QvGameServer_Error/One)");
    // A search that finds nothing in a list that never arrived must not show the sign for an empty
    // list, because nobody knows whether it is empty.
    VtUIMode::WindowFriend()->OnFriendNickSearch("Nell");
    Play("expect !Friends_main/Empty");
}

TEST_F(FriendWindows, AShortcutLeadsToNewFriends) {
    Start();
    // The shortcut opens the window for new friends on top of the friend list, so closing it must
    // uncover the list with its rows.
    VtUtil::ShortCutUILink(Ref_UiLinkType::FRIENDSADD);
    Play(R"(until Friends_Add/FriendAddSlot
            tap Friends_Add/Close
            expect Friends_main/FriendSlot)");
}

TEST_F(FriendWindows, ABlockedPlayerIsNoLongerRecommended) {
    Play("open Friends_main");
    // Keeps the name before the edit, because the blocked player is expected to drop out of the
    // recommendations.
    const Text recommended = CDFriend::Get()->NimboRecommendFriends.front()->nickname();
    EXPECT_THAT(Friends(), testing::Contains(recommended));
    boxes.emplace();
    Edit(CDFriend::Get()->NimboRecommendFriends.front()->playerId(), eEditState::AddBlock);
    // Sorting lays out the list again, which must not bring the blocked player back.
    VtUIMode::WindowFriend()->OnButton_SortByHeart();
    EXPECT_THAT(Friends(), testing::Not(testing::Contains(recommended)));
}

TEST_F(FriendWindows, AMessengerWithoutAnAnswerKeepsNobodyWaiting) {
    Start();
    // Puts the messenger's data back to the state before an answer. The assertion below makes sure
    // that the window really opens without one.
    VtOrrinFriendInfo::Get().Clear();
    ASSERT_FALSE(VtOrrinFriendInfo::Get().IsResponseDone());
    VtUIMode::Begin(eVtUIMode::Friend);
    Until([] { return !Friends().empty(); });
    Settle();
    Play("tap Friends_main/Close");
}

TEST_F(FriendWindows, AMessageChangesTheFriendsRow) {
    // Ties Bori to a messenger ID. `SetFriendSlotByOrrinId` is given this ID and not the player's,
    // so without the profile it could not find the row.
    auto profile = std::make_shared<PzOrrinProfile>();
    profile->uuid = "bori.uuid";
    profile->isAllowedMessage = true;
    // Set before the start, so that the game finds this friend when it first asks the platform.
    Platform().friends = {PzPlayer{bori, profile}};
    Start();
    VtServerConstants::Get().SetWAKEUP_PROMOTION(true);
    VtServerConstants::Get().SetUSER_SLEEPING_TIME_DAY(-1);  // so that everybody counts as asleep
    Play("open Friends_main");
    const auto shown = [] {
        VtUIWindowFriend& window = *VtUIMode::WindowFriend();
        std::string parts;
        // Collects the visible parts of Bori's row. They come in the order of the names below, not
        // in that of the screen, so the result can be compared as one text.
        for (auto* slot : window.FriendLayoutScrollView->FindDrawItems<VtUILayoutFriendSlot>(true, true))
            if (slot->GetDrawData<VtUILayoutFriendSlot::FriendSlotData>()->nickname() == "Bori")
                for (const char* part : {"Asleep", "Written", "WakeUp", "NoWakeUp", "Word"})
                    if (slot->GetNode().FindDeep(part)->IsActiveInScene()) parts += std::string(part) + " ";
        return parts;
    };
    EXPECT_EQ(shown(), "Asleep WakeUp ");
    // A blocked message leaves Bori asleep and swaps the button for the one that cannot be used.
    VtUIMode::WindowFriend()->SetFriendSlotByOrrinId("bori.uuid", PzResultCode::MessageBlocked);
    EXPECT_EQ(shown(), "Asleep NoWakeUp ");
    // With the result 0, the row changes from asleep to written, and neither button remains.
    VtUIMode::WindowFriend()->SetFriendSlotByOrrinId("bori.uuid", 0);
    EXPECT_EQ(shown(), "Written Word ");
}

TEST_F(FriendWindows, ASearchLeavesOutWhomThePlayerKnows) {
    FollowRecord& record = Player().Own<FollowRecord>();
    record = {};
    record.followedIds = {bori};
    record.blockedIds = {nell};
    Play("open Friends_Add");
    boxes.emplace();
    const auto search = [this](const char* word) {
        VtTask::Request(VtRequest::_Friend_Search(word));
        Settle();
        return Names<VtUILayoutFriendAddSlot>(VtUIMode::WindowFriendAdd()->FriendSearchLayoutScrollView);
    };
    EXPECT_THAT(search("per"), ElementsAre("Jasper", "Juniper"));  // also finds passers-by, such as Jasper
    // Bori's name also contains an "i", but a followed player is left out.
    EXPECT_THAT(search("i"), testing::AllOf(testing::IsSupersetOf({"Tobi", "Kiko", "Juniper"}),
                                            testing::Not(testing::Contains("Bori"))));
    // Searches that find somebody bring up no message box. The check also shows that the one
    // expected below comes from the last search.
    EXPECT_THAT(Told(), testing::IsEmpty());
    // Even the full name does not find a followed player. The search then counts as failed and
    // says so with the word that was typed.
    EXPECT_THAT(search("Bori"), testing::IsEmpty());
    EXPECT_THAT(Told(), ElementsAre("Friend_Search_Failed_Desc(Bori)"));
}

TEST_F(FriendWindows, ShowTheDevicesRecordsInTheDeveloperMode) {
    Start();
    VtNetwork::Kind = eVtNetworkKind::Client;
    const auto people = [](std::initializer_list<const char*> names) {
        List<VtFriendInfo> infos;
        for (const char* name : names) {
            VtFriendInfo& info = infos.emplace_back();
            info.UserId = info.NickName = name;
        }
        // The last person becomes the favourite, which is why Bob is expected before Ann although
        // he was added after her. The list must not be empty.
        infos.back().IsFavorite = true;
        return infos;
    };
    // Set before the window opens, since opening it sends the request. `people` is captured by
    // reference and has to outlive the answers.
    AnswerLocally<REQ_FRIEND_LIST>([&](RES_FRIEND_LIST& res) { res.FriendInfos = people({"Ann", "Bob"}); });
    Play("open Friends_main");
    EXPECT_THAT(Friends(), ElementsAre("Bob", "Ann"));
    AnswerLocally<REQ_FRIEND_SEARCH>([&](RES_FRIEND_SEARCH& res) { res.FindFriendInfos = people({"Cat"}); });
    VtTask::Request(VtRequest::_Friend_Search("C"));
    Settle();
    EXPECT_THAT(Names<VtUILayoutFriendAddSlot>(VtUIMode::WindowFriendAdd()->FriendSearchLayoutScrollView),
                ElementsAre("Cat"));
    // Replaces the answer above: the same request now finds nobody, which must end in the message
    // of a failed search.
    AnswerLocally<REQ_FRIEND_SEARCH>([](RES_FRIEND_SEARCH& res) { res.FindFriendInfos = List<VtFriendInfo>::Empty(); });
    boxes.emplace();
    VtTask::Request(VtRequest::_Friend_Search("Zed"));
    Settle();
    EXPECT_THAT(Told(), ElementsAre("Friend_Search_Failed_Desc(Zed)"));
    // From here on, message boxes are shown again instead of being recorded.
    boxes.reset();
    AnswerLocally<REQ_BLOCKFRIEND_LIST>([&](RES_BLOCKFRIEND_LIST& res) { res.BlockFriendInfos = people({"Dan"}); });
    Play("open Setting_block_list");
    EXPECT_THAT(Names<VtUILayoutBlockFriendSlot>(VtUIMode::WindowBlockFriend()->BlockFriendLayoutScrollView),
                ElementsAre("Dan"));
    // Ends the local answers, so that they do not reach the tests that follow.
    StopAnsweringLocally();
}

}  // namespace
