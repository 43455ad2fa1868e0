// Tests the loading of the player's messenger friends, and the window in which the player adds and invites them.
#include "core/tasks/VtTask.h"
#include "game/platform/social/SocialFriendInfo.h"
#include "game/platform/social/SocialTest.h"
#include "game/social/friends/CDFriendAdd.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/social/friends/VtUILayoutFriendAddSlot.h"
#include "game/social/friends/VtUIWindowFriendAdd.h"
#include "generated/net/profile.h"
#include "net/VtNetworkEtcData.h"
#include "standin/game/people/Friends.h"

namespace {

// Brings together the messenger's list of friends and the window that shows it. Open shows the
// window and waits until it is filled, Rows turns its content into text for comparison, and Row
// finds the node in which a test taps a button.
class MessengerFriendsTest : public SocialTest {
protected:
    VtOrrinFriendInfo& known = VtOrrinFriendInfo::Get();

    VtUIWindowFriendAdd& Window() { return *VtUIMode::WindowFriendAdd(); }
    void Open() {
        Window().ShowWindow();
        // This waits for at least one row, so Open can't be used where the list is expected to be
        // empty. Such tests call ShowWindow and Wait themselves.
        ASSERT_TRUE(Until([&] { return !Window().SocialItemDatas.empty(); }, Step));
        Settle(Step);
        Wait(1);
    }
    // The name in each row, and the buttons and marks that the row shows.
    std::vector<std::string> Rows() {
        // Each text is the name followed by the active parts, in the fixed order of the list of
        // parts below, as in "tom(tom!) Asleep WakeUp". A friend for whom no slot is drawn gives
        // the name alone.
        std::vector<std::string> rows;
        for (const auto& info : Window().SocialItemDatas) {
            std::string row = info->SocialNickname();
            for (auto* slot : Window().SocialLayoutScrollView->FindDrawItems<VtUILayoutFriendAddSlot>(true, true)) {
                if (slot->GetDrawData<VtUILayoutFriendAddSlot::FriendSlotData>()->socialFriendInfo != info) continue;
                for (const char* part :
                     {"Follow", "Followed", "Invite", "NoInvite", "Asleep", "Written", "WakeUp", "NoWakeUp"})
                    if (slot->GetNode().FindDeep(part)->IsActiveInScene()) row += std::string(" ") + part;
            }
            rows.push_back(row);
        }
        return rows;
    }
    // The search uses the nickname in the messenger, so "tom" finds the row whose text begins with
    // "tom(tom!)". As a reference can't be empty, a missing row is an exception.
    Node& Row(const std::string& name) {
        for (auto* slot : Window().SocialLayoutScrollView->FindDrawItems<VtUILayoutFriendAddSlot>(true, true))
            if (slot->GetDrawData<VtUILayoutFriendAddSlot::FriendSlotData>()->socialFriendInfo->profileNickname == name)
                return slot->GetNode();
        throw std::runtime_error("no row for " + name);
    }
};

TEST_F(MessengerFriendsTest, TheStartOfPlayDoesNotWaitForTheListOfFriends) {
    EXPECT_TRUE(known.IsResponseDone()) << "nobody has logged in by the messenger";
    Login();
    AddFriend("ann");
    known.Clear();
    EXPECT_FALSE(known.IsResponseDone());
    // The answer takes two seconds, but after a single frame of a tenth of a second the list
    // already counts as done, although ann isn't in it yet. She appears during the three seconds
    // of waiting below.
    services.Answer("LoadFriendPlayers", {.after = 2});
    manager->Start(manager->SetOrrinFriendInfosWhenStartProcess());
    Engine::Frame(Step);
    EXPECT_TRUE(known.IsResponseDone());
    EXPECT_FALSE(known.IsOrrinFriend("ann.id"));
    Wait(3);
    EXPECT_EQ(known.GetOrrinFriendId("ann.id"), "ann.uuid");
    // An unknown friend gives an empty id and no error.
    EXPECT_EQ(known.GetOrrinFriendId("bob.id"), "");
    EXPECT_TRUE(known.GetOrrinFriendAllowMsg("ann.id"));
    // A code that blocks messages turns off the permission that ann had until now.
    known.AddOrrinFriendByErrorCode("ann.uuid", PzResultCode::MessageBlocked);
    known.AddOrrinFriendByErrorCode("ann.uuid", PzResultCode::NotSupported);
    EXPECT_FALSE(known.GetOrrinFriendAllowMsg("ann.id")) << "the first code stays";

    // If the player logs out while the friends are being loaded, the answer is ignored.
    manager->Start(manager->SetOrrinFriendInfosWhenStartProcess());
    VtGameReset::Clear(VtGameReset::Player);
    // The id changes in the services and in the test together, so that the next login is that of a
    // different player. The late answer still belongs to the first one.
    services.playerId = playerId = "2000002.standin";
    services.Login(PzIdpCode::Orrin, {});
    Wait(3);
    EXPECT_FALSE(known.IsOrrinFriend("ann.id"));
}

TEST_F(MessengerFriendsTest, EachFailureOfTheMessengerHasItsMessage) {
    Login();
    const auto tell = [&](int32_t code, eEtcDataType sent, const char* nickname = "ann") {
        // The type of message sent last has to be set first, because the same code is explained
        // differently for each: 7101 gives box 7157 after an invitation and box 7238 after a
        // wake-up message.
        manager->CurrentEtcDataType = sent;
        manager->Failed_OrrinFriends(code, nickname);
        return Told();
    };
    // The codes with an empty text are passed over in silence. A code without a message of its
    // own, such as 4000, gets the general box 1005, which shows the code.
    const std::pair<int32_t, const char*> failures[] = {{1001, ""},         {7202, ""},
                                                        {9001, ""},         {-777, ""},
                                                        {5001, "box7184 "}, {7001, "box7132 31 "},
                                                        {7002, "box7151 "}, {7101, "box7157 ann "},
                                                        {-4, "box7372 "},   {4000, "box1005 4000 "}};
    for (const auto& [code, told] : failures) EXPECT_EQ(tell(code, eEtcDataType::FriendInvite), told) << code;
    // If the player chooses a friend in the messenger's own list, the game doesn't know the friend's nickname.
    EXPECT_EQ(tell(7101, eEtcDataType::FriendInvite, ""), "box7372 ");
    EXPECT_EQ(tell(7101, eEtcDataType::FriendWakeUp), "box7238 ann ");
    // With no message under way, even a code that is otherwise explained stays silent.
    EXPECT_EQ(tell(7101, eEtcDataType::None), "");
}

TEST_F(MessengerFriendsTest, AFriendsStateDecidesWhatTheRowOffers) {
    using state = SocialFriendInfo::state;
    Login();
    // The numbers 6 and 8 lie on either side of the limit from which a friend counts as asleep.
    const PzPlayer awake = AddFriend("ann", 6), asleep = AddFriend("bob", 8);
    const auto makeInfo = [&](const PzPlayer& player, bool isPlayer = true) {
        Box<UserBriefProfile> profile;
        // For somebody who doesn't play the game the profile stays empty, and this is what turns
        // the offer from following into inviting.
        if (isPlayer) profile = *server->players.Get(player.playerId).info->profile;
        return SocialFriendInfo(player, profile, true, true);
    };
    // Only ann is followed, so her button is disabled, while bob can still be followed.
    Follow("ann.id");
    EXPECT_EQ(makeInfo(awake).SocialFriendState(), state::Follow_Disable);
    EXPECT_EQ(makeInfo(asleep).SocialFriendState(), state::Follow) << "waking friends up is switched off";
    VtServerConstants::Get().SetWAKEUP_PROMOTION(true);
    EXPECT_EQ(makeInfo(awake).SocialFriendState(), state::Follow_Disable);
    SocialFriendInfo info = makeInfo(asleep);
    EXPECT_EQ(info.SocialFriendState(), state::WakeUp);
    // Once the monthly limit is reached no wake-up message can be sent, so the row goes back to
    // offering Follow.
    info.code = PzResultCode::MonthlyUsageExceeded;
    EXPECT_EQ(info.SocialFriendState(), state::Follow);
    // The nickname in the messenger comes first and the one in the game follows in brackets. A
    // stranger has only the first, as shown below.
    EXPECT_EQ(info.SocialNickname(), "bob(bob!)");
    EXPECT_EQ(info.FirstWord(), "b");

    SocialFriendInfo stranger = makeInfo(asleep, false);
    EXPECT_EQ(stranger.SocialNickname(), "bob");
    EXPECT_EQ(stranger.SocialFriendState(), state::Invite);
    // After any of these codes another invitation would be refused as well, so the button is
    // disabled.
    for (int32_t code : {7101, 7001, 5001, 7002}) {
        stranger.code = code;
        EXPECT_EQ(stranger.SocialFriendState(), state::Invite_Disable) << code;
    }
    stranger.profileNickname = "별하나";
    // The first letter has to be cut off as a whole character: this one takes three bytes in
    // UTF-8, and a single byte of it would not be valid text.
    EXPECT_EQ(stranger.FirstWord(), "별");
}

TEST_F(MessengerFriendsTest, TheWindowListsFriendsWhoCanBeAdded) {
    for (const char* name : {"ann", "followed", "blocked", "blocker", "bob", "[b]eve"}) AddFriend(name);
    AddFriend("tom", 30);
    Follow("followed.id");
    VtServerConstants::Get().SetWAKEUP_PROMOTION(true);
    Login();
    Open();
    // Four of the seven friends get a row: the one already followed and the two with a block are
    // left out. The sleeping friend stands first although he was added last. The name with "[b]"
    // has to appear unchanged.
    const std::vector<std::string> rows = {"tom(tom!) Asleep WakeUp", "ann(ann!) Follow", "bob(bob!) Follow",
                                           "[b]eve([b]eve!) Follow"};
    EXPECT_EQ(Rows(), rows);

    // Asking for the friends again makes no second call to the messenger, and the list stays the same.
    manager->SetOrrinFriendInfos();
    Settle(Step);
    Wait(1);
    EXPECT_EQ(services.GetCalls("LoadFriendPlayers").size(), 1u);
    EXPECT_EQ(Rows(), rows);

    server->players.Get(playerId).info.Make().gameData.Make().dailyResetTime = INT64_MAX;
    Tap(Row("ann"), "Follow");
    Settle(Step);
    EXPECT_EQ(Told(), "box7113 ann! ");
    // The row of a friend who has just been followed stays in the list and only changes its mark.
    EXPECT_EQ(Rows()[1], "ann(ann!) Followed");
    VtTask::Request(VtRequest::_Edit_Friend("bob.id", eEditState::AddBlock, ""));
    Settle(Step);
    // This block is known to the server alone, so the window still offers Follow. Only the refused
    // request brings the message and removes the row, whereas bob's row goes as soon as the player
    // blocks him.
    server->players.Get("[b]eve.id").Own<FollowRecord>().blockedIds = {playerId};
    Tap(Row("[b]eve"), "Follow");
    Settle(Step);
    EXPECT_EQ(Told(), "box7111 ");
    EXPECT_THAT(Rows(), ElementsAre("tom(tom!) Asleep WakeUp", "ann(ann!) Followed")) << "neither can be followed";

    // If the messenger refuses to list the friends, the window is empty, but can still be closed.
    Tap(Window().GetNode(), "Close");
    Wait(1);
    EXPECT_FALSE(Window().IsShowWindow());
    services.Answer("LoadFriendPlayers", {.code = PzResultCode::DailyUsageExceeded});
    Window().ShowWindow();
    Wait(1);
    Settle(Step);
    EXPECT_EQ(Told(), "box7151 ");
    // The refusal must leave no rows behind from the time before the window was closed.
    EXPECT_THAT(Rows(), IsEmpty());
    EXPECT_TRUE(Window().m_IsOrrinFriendWidget->IsActiveInScene());

    // The window also opens if the game server refuses to send the friends' profiles.
    Tap(Window().GetNode(), "Close");
    Wait(1);
    server->Spoil<GetBriefUserProfilesReq>({.refuse = Ref_CmdResult::NOT_FOUND_USER});
    Window().ShowWindow();
    Wait(1);
    Settle(Step);
    EXPECT_TRUE(Window().m_IsOrrinFriendWidget->IsActiveInScene());
}

TEST_F(MessengerFriendsTest, ATapWakesAFriendUp) {
    AddFriend("tom", 30);
    // This friend accepts no messages, so the row shows NoWakeUp in place of WakeUp.
    AddFriend("mute", 30, false);
    VtServerConstants::Get().SetWAKEUP_PROMOTION(true);
    Login();
    known.AddRegiterFriends(services.friends);
    // The note is 40 days old and so past the wait of 31 days, which makes it superfluous once the
    // window looks at it. Stored gives the age in days, hence the 40 below and the 0 after a new
    // message.
    const std::string lastTime = EtcDataFormat::WriteDate(VtNetwork::PacketRecvServerTime - std::chrono::days(40));
    VtNetworkEtcData::RequestSetEtcData(eEtcDataType::FriendWakeUp, "tom.uuid", lastTime);
    Settle();
    EXPECT_EQ(Stored(), "FriendWakeUp tom.uuid=40 ");
    Open();
    EXPECT_EQ(Stored(), "") << "a note is deleted when it is no longer needed";
    EXPECT_THAT(Rows(), ElementsAre("tom(tom!) Asleep WakeUp", "mute(mute!) Asleep NoWakeUp"));
    // This button only explains why no message can be sent. That nothing goes out is shown by the
    // single call counted at the end.
    Tap(Row("mute"), "NoWakeUp");
    EXPECT_EQ(Told(), "box7238 mute! ");

    Tap(Row("tom"), "WakeUp");
    Wait(1);
    Settle(Step);
    // Box 7240 asks for the player's consent before the message is sent, and box 7241 follows when
    // it has gone out.
    EXPECT_EQ(Told(), "box7240 tom! box7241 tom! ");
    EXPECT_EQ(Stored(), "FriendWakeUp tom.uuid=0 ");
    // With a fresh note tom can't be woken again for now, so his row offers Follow and carries the
    // mark Written.
    EXPECT_THAT(Rows(), ElementsAre("tom(tom!) Follow Written", "mute(mute!) Asleep NoWakeUp"));
    const auto calls = services.GetCalls("SendNewGameMessage");
    ASSERT_EQ(calls.size(), 1u);
    // The messenger is given its own id of the friend, tom.uuid, and not the player's id in the
    // game, tom.id.
    EXPECT_EQ(calls[0].arguments[0].ToString(), "tom.uuid");
    EXPECT_EQ(calls[0].arguments[1].ToString(), "9328");
    EXPECT_EQ(calls[0].arguments[2]["sender_nick"].ToString(), "Mori");
}

}  // namespace
