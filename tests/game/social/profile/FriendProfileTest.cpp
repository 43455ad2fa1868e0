/*
 * Drives the popup that shows another player's profile, along two paths. Some tests build a
 * FriendInfo by hand and put it straight into the window. Others send VtRequest::_GetUserProfile,
 * so the block lists, the reply and the choice of window take part as well. Results are read from
 * the popup's data object and from its widgets. The window and its data are used again for the
 * next player, so several tests show a second player and check that nothing of the first is left.
 */
#include "core/tasks/VtTask.h"
#include "engine/ui/Toggle.h"
#include "game/AnswerLocally.h"
#include "game/characters/VtObjectHandler.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/social/profile/CDPopupFriendProfile.h"
#include "game/social/profile/VtRequestProfile.h"
#include "game/social/profile/VtUILayoutProfileVisitSlot.h"
#include "game/social/profile/VtUIWindowPopupFriendProfile.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/social/visit/VtUIWindowFriendRoomTop.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/net/items.h"
#include "generated/net/localaccount.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "tests/game/GameTest.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

namespace {

using testing::ElementsAre;

class FriendProfile : public GameTest {
protected:
    void SetUp() override { Start(); }

    // Makes another player with a copy of the player's profile. `main` is the number of the main photo, or 0 if there
    // is none.
    FriendInfo MakePlayer(const std::string& id, std::array<const char*, 5> photos = {}, size_t main = 0) {
        FriendInfo info;
        info.profile = *Player().info->profile;
        UserProfile& profile = *info.profile;
        profile.playerId = id;
        profile.nickname = id;
        const std::array places = {&profile.profile1Url, &profile.profile2Url, &profile.profile3Url,
                                   &profile.profile4Url, &profile.profile5Url};
        for (size_t i = 0; i < places.size(); ++i) *places[i] = photos[i] ? photos[i] : "";
        // `main` counts from 1, so 3 takes places[2], the third photo. The profile holds the main
        // photo as a URL and not as a number, so a `main` that points to a place without a photo
        // gives the same empty text as 0.
        profile.profileUrl = main > 0 ? *places[main - 1] : "";
        // This has to follow the edits above, because the brief profile is filled from the profile
        // as it stands at this moment.
        info.briefProfile = profile;
        SocialCounts& counts = info.socialInfo.Make().counts.Make();
        // Mutual friends are counted apart from the one-sided relations, and the popup adds them
        // to both totals. These numbers therefore appear as 7 + 2 = 9 followers and 4 + 2 = 6
        // followed players.
        counts.followCount = 4;
        counts.followedCount = 7;
        counts.friendCount = 2;
        return info;
    }
    void Show(const FriendInfo& info, int32_t todayVisitCount = 0) {
        Popup().ShowNimboFriendProfileWindow(std::make_shared<NimboFriendInfo>(info), todayVisitCount, {});
        Settle();
    }
    static VtUIWindowPopupFriendProfile& Popup() { return *VtUIMode::WindowFriendProfile(); }
    static CDPopupFriendProfile& Shown() { return *CDPopupFriendProfile::Get(); }
};

TEST_F(FriendProfile, ShowsThePhotosAndCountsOfThisPlayerOnly) {
    Show(MakePlayer("Mira", {"photo_cat.png", nullptr, "photo_dog.png", nullptr, "photo_fox.png"}, 3));
    // The place of the main photo has a flag of its own. Place 3 has a photo here, yet
    // IsProfile3Url() is false, because IsMainProfile3Url() stands for it.
    EXPECT_TRUE(Shown().IsMainProfile3Url() && Shown().IsProfileUrl() && Shown().IsProfile5Url());
    EXPECT_FALSE(Shown().IsProfile3Url() || Shown().IsProfile2Url() || Shown().IsMainProfileUrl());
    EXPECT_THAT(Popup().m_MainUrlLoader3->ProfileImageURL(), testing::EndsWith("/photo_dog.png"));
    // The main photo is loaded under its full name, while an ordinary place loads the small
    // picture, with "_thumb" put before the extension.
    EXPECT_THAT(Popup().m_UrlLoader5->ProfileImageURL(), testing::EndsWith("/photo_fox_thumb.png"));

    FriendInfo withoutCounts = MakePlayer("Juno", {nullptr, "photo_cat.png"});
    // Without social data the counts must read 0. If the popup skipped the missing counts, Mira's
    // 9 and 6 would still be there.
    withoutCounts.socialInfo = {};
    Show(withoutCounts);
    EXPECT_EQ(std::pair(Shown().Followers(), Shown().Following()), std::pair(0, 0));
    EXPECT_TRUE(Shown().IsProfile2Url());
    EXPECT_FALSE(Shown().IsProfileUrl() || Shown().IsMainProfile3Url() || Shown().IsProfile5Url());
    // Juno has no photo in places 3 and 5, so these loaders get no new picture to replace the old
    // one. They have to be emptied, or Mira's photos would stay in them.
    EXPECT_EQ(Popup().m_MainUrlLoader3->ProfileImageURL(), "");
    EXPECT_EQ(Popup().m_UrlLoader5->ProfileImageURL(), "");
}

TEST_F(FriendProfile, ShowsOnlyTheBeginningOfEndlessTexts) {
    FriendInfo broken = MakePlayer(std::string(100'000, 'w'));
    broken.profile->todayWord = std::string(100'000, 'm');
    Show(broken);
    // The nickname is cut to 16 characters and the message to 200, whatever length the server
    // sends.
    EXPECT_EQ(Shown().NickName().size(), 16u);
    EXPECT_EQ(Shown().TodayMessage().size(), 200u);
}

TEST_F(FriendProfile, ShowsThePetOfThisPlayerOnly) {
    FriendInfo owner = MakePlayer("Mira");
    // The pet needs both an id and an evolution step. Juno below keeps the values that MakePlayer
    // copies from the player's own profile, so the last check relies on the player having no pet
    // equipped.
    owner.profile->equippedPetId = owner.profile->equippedPetEvolutionStep = 1;
    Show(owner);
    EXPECT_TRUE(Popup().m_PetObjectHandler->IsShowingObject());
    Show(MakePlayer("Juno"));
    EXPECT_FALSE(Popup().m_PetObjectHandler->IsShowingObject());
}

TEST_F(FriendProfile, TheArrowsOfThePreviewPassOverEmptyPlaces) {
    Show(MakePlayer("Mira", {"a.png", "b.png", nullptr, "d.png", nullptr}, 1));
    Popup().OnButton_ShowFriendPicture_Third();
    // Place 3 is empty, so the button opens no preview and the number of the shown photo stays 0.
    EXPECT_EQ(Popup().CurrentShowUrl, 0);
    Popup().OnButton_ShowFriendPicture_Second();
    std::vector<int32_t> seen;
    // Photos are in places 1, 2 and 4, and the preview starts at 2. Right leads to 4, past the
    // empty place 3. Right again stays at 4, because place 5 is empty and the preview doesn't
    // start over. Left then leads to 2 and 1, and the last step stays at 1.
    for (const bool isRight : {true, true, false, false, false}) {
        Popup().MoveProfileFriendButton(isRight);
        seen.push_back(Popup().CurrentShowUrl);
    }
    EXPECT_THAT(seen, ElementsAre(4, 4, 2, 1, 1));
}

TEST_F(FriendProfile, TakesOverEditsOfThisPlayerOnly) {
    using enum eEditState;
    Show(MakePlayer("Mira"));
    EXPECT_EQ(std::pair(Shown().Followers(), Shown().Following()), std::pair(9, 6));
    struct Case {
        const char* who;
        eEditState edit;
        bool isFriend, isFavorite, isBlock;
        int32_t followers;
    };
    // The cases build on each other, so their order matters. Edits of Juno change nothing, since
    // Mira is shown. Mira's followers go from 9 to 10 when the player follows her, stay at 10 when
    // she becomes a favorite, drop to 9 when she is removed, and return to 10 with
    // UnblockAndFollow.
    for (const Case& c :
         {Case{"Juno", AddFriend, false, false, false, 9}, Case{"Mira", AddFriend, true, false, false, 10},
          Case{"Mira", AddFavorite, true, true, false, 10}, Case{"Juno", AddBlock, true, true, false, 10},
          Case{"Mira", RemoveFriend, false, false, false, 9}, Case{"Mira", AddBlock, false, false, true, 9},
          Case{"Mira", UnblockAndFollow, true, false, false, 10}}) {
        SCOPED_TRACE(std::string(c.who) + " " + std::to_string(int32_t(c.edit)));
        Popup().UpdateByEditFriend(c.who, c.edit);
        EXPECT_EQ(Shown().IsFriend(), c.isFriend);
        EXPECT_EQ(Shown().IsFavorite(), c.isFavorite);
        EXPECT_EQ(Shown().IsBlock(), c.isBlock);
        EXPECT_EQ(Shown().Followers(), c.followers);
    }
}

TEST_F(FriendProfile, IsUpToDateAfterAnotherModeHasCoveredIt) {
    const Text bori = GetNeighbours()[0];
    Show(MakePlayer(bori));
    VtUIMode::Begin(eVtUIMode::Pet_Taming);
    VtTask::Request(VtRequest::_Edit_Friend(bori, eEditState::AddBlock, "Bori"));
    Settle();
    // The window is still covered at this point. The block must reach its data anyway, since the
    // popup would otherwise come back with the old relation.
    EXPECT_FALSE(VtUIMode::WindowFriendProfile().IsShown());
    EXPECT_TRUE(Shown().IsBlock());
}

TEST_F(FriendProfile, OpensForPlayersWhoMayBeSeen) {
    const Text seen = GetNeighbours()[0], blocked = GetNeighbours()[1], blocker = GetNeighbours()[2];
    // Both lists are set in the game itself. That lets it turn down these two players without
    // asking the server, hence the 0 requests in their cases.
    CDFriend::Get()->SetBlockNimboPlayerIds({blocked});
    CDFriend::Get()->SetBlockerNimboPlayerIds({blocker});
    struct Case {
        Text playerId;
        const char* shown;
        int requests;
    };
    // A request is needed where the game can't decide alone. For "gone" only the server's reply
    // shows that there is no such player, while a villager's id leads straight to the question
    // about a visit.
    for (const Case& c : {Case{seen, "Profile_Friend", 1}, Case{blocked, "Block_User_Profile_Failed", 0},
                          Case{blocker, "User_Profile_Cannot_Open", 0}, Case{"gone", "User_Profile_Cannot_Open", 1},
                          Case{"npc.003", "Npc_Field_Visit_Ask 미라", 0}}) {
        SCOPED_TRACE(c.shown);
        // The count covers all requests since the start, so each case compares it with the count
        // before its own request.
        const long before = CountAsked<GetFriendInfoReq>();
        VtTask::Request(VtRequest::_GetUserProfile(c.playerId, ""));
        Play(std::string("until ") + c.shown + "\nback");
        EXPECT_EQ(CountAsked<GetFriendInfoReq>() - before, c.requests);
    }
}

TEST_F(FriendProfile, LeadsToTheHome) {
    // If isMyVisitor is true, the list in the visited home opens on the tab with the player's own visitors. Otherwise,
    // it opens on the tab with the player's friends.
    int next = 0;
    // The first round ends in the visited home, so the second round needs another neighbour to
    // have somewhere to go.
    for (const bool isMyVisitor : {true, false}) {
        VtTask::Request(VtRequest::_GetUserProfile(GetNeighbours()[next++], "", isMyVisitor));
        Play(R"(until Profile_Friend
                tap Profile_Friend/Visit
                until !Profile_Friend
                until Friend_home_main/Friends
                tap Friend_home_main/Friends)");
        EXPECT_EQ(VtUIMode::WindowFriendRoomTop()->ToggleMyVisitor->GetValue(), isMyVisitor);
    }
    VtTask::Request(VtRequest::_GetUserProfile("npc.003", ""));
    Play(R"(tap Npc_Field_Visit_Ask/Ok
            until Friend_home_top/Card 미라)");
    EXPECT_TRUE(CDFriendHome::IsVisiting("npc.003"));
    // The player is already in this villager's home, so the question about a visit must not appear
    // again.
    VtTask::Request(VtRequest::_GetUserProfile("npc.003", ""));
    Play("expect !Npc_Field_Visit_Ask");
}

TEST_F(FriendProfile, VisitorsComeInPagesWithoutThoseWhoAreBlocked) {
    const Text host = GetNeighbours()[0], blocked = GetNeighbours()[1], other = GetNeighbours()[2];
    CDFriend::Get()->SetBlockNimboPlayerIds({blocked});
    // The layout may also have an item that requests the next page.
    const auto countVisitors = [] {
        const auto& items = Popup().VisitFriendLayout->GetLayoutItems();
        // Items with other data give a null pointer here and aren't counted.
        return std::ranges::count_if(items, [](const auto& item) {
            return item->template GetDrawData<VtUILayoutProfileVisitSlot::FriendSlotData>();
        });
    };
    VtTask::Request(VtRequest::_GetUserProfile(host, ""));
    Play("until Profile_Friend/Visitors/Show");
    game.World().Change(host, [&](RequestContext& context) {
        List<UserVisitHistory>& visitors = context.player.Own<FollowRecord>().visitors =
            List<UserVisitHistory>::Empty();
        for (int i = 0; i < 60; ++i) {
            // The blocked player has entries 7, 17, 27, 37, 47 and 57, which leaves 54 of the 60
            // visits.
            visitors.emplace_back().visitorId = i % 10 == 7 ? blocked : other;
            // Each visit is a millisecond older than the one before, so the list is already in
            // order from the newest to the oldest.
            visitors.back().regTime = context.now.ToUnixMilliseconds() - i;
        }
    });
    Play(R"(tap Profile_Friend/Visitors/Show
            until Profile_Friend/VisitSlot)");
    // The first page covers 50 entries, and five of them belong to the blocked player. The blocked
    // ones are taken out after the page is cut, so a page can show fewer rows than it covers.
    EXPECT_EQ(countVisitors(), 45);
    // Scrolling to the end brings up the request for the next page. It adds entries 50 to 59
    // without number 57, so 45 + 9 = 54.
    Popup().VisitFriendLayout->SetShowPosition(Popup().VisitFriendLayout->mMaxPosition(), {}, true, true);
    Play("wait 1");
    EXPECT_EQ(countVisitors(), 54);
    Show(MakePlayer("Juno"), 1);
    EXPECT_EQ(countVisitors(), 0);
}

TEST_F(FriendProfile, VisitorsCanBeAskedForAgainAfterAFailure) {
    VtTask::Request(VtRequest::_GetUserProfile(GetNeighbours()[0], ""));
    // The refused request must leave the button in place, so that a second tap can ask again. The
    // button disappears once the visitors have arrived.
    Play(R"(until Profile_Friend/Visitors/Show
            fail NIMBO_NOTEXISTDATA
            tap Profile_Friend/Visitors/Show
            tap QvGameServer_Error/One
            tap Profile_Friend/Visitors/Show
            until Profile_Friend/VisitSlot
            expect !Profile_Friend/Visitors/Show)");
}

TEST_F(FriendProfile, AReportIsAMailWithBothNames) {
    // An ampersand separates the fields of a mailto link. Unless it is written as %26, the name
    // would end after "Mi".
    Show(MakePlayer("Mi&ra"));
    Play(R"(tap Profile_Friend/Report
            tap User_Report_Ask/Cancel)");
    EXPECT_THAT(game.device.GetCalls("OpenLink"), testing::IsEmpty());
    Play(R"(tap Profile_Friend/Report
            tap User_Report_Ask/Ok)");
    const auto links = game.device.GetCalls("OpenLink");
    ASSERT_EQ(links.size(), 1u);
    EXPECT_THAT(links[0].arguments[0].ToString(),
                testing::AllOf(testing::HasSubstr("mailto:"), testing::HasSubstr("Mi%26ra")));
}

TEST_F(FriendProfile, ShowsTheLocalRecordInTheDeveloperMode) {
    VtNetwork::Kind = eVtNetworkKind::Client;
    AnswerLocally<REQ_GET_USER_PROFILE>([](RES_GET_USER_PROFILE& res) {
        VtFriendInfo& info = res.friend_.Make();
        info.UserId = "7";
        info.NickName = "Mira";
        info.MainProfileURLIdx = 2;
        // Places 2 and 3 share one URL on purpose. The local record names its main photo by
        // number, so place 3 must still count as an ordinary photo.
        info.Profile2URL = info.Profile3URL = "photo_cat.png";
        info.Followers = 5;
        info.TodayVisited = 1;
    });
    VtTask::Request(VtRequest::_GetUserProfile("7", "Mira"));
    Play("until Profile_Friend/Name Mira");
    EXPECT_TRUE(Shown().IsMainProfile2Url() && Shown().IsProfile3Url() && !Shown().IsProfileUrl());
    EXPECT_EQ(Shown().Followers(), 5);
    Play(R"(tap Profile_Friend/Visitors/Show
            tap MessageBox/One)");
    StopAnsweringLocally();
}

}  // namespace

TEST_F(FriendProfile, ThePlayersOwnPageShowsNoCountsBeforeItHasThem) {
    // The page opens before the reply with the counts is there. Until then it shows the label
    // without a value, because a 0 would look like a real count.
    Play(R"(line 2
            hurry tap Room_Hud_Top/Level
            wait 1
            expect Profile_Main/Followers
            expect !Profile_Main/Followers/Value
            expect !Profile_Main/Visitors/Today
            until Profile_Main/Followers/Value
            until Profile_Main/Visitors/Today)");
}
