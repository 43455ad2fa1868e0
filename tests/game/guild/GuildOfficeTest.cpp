// Tests how a guild's master and members use the guild office, and how players leave a guild or are expelled.
#include "game/field/objects/ObjectManager.h"
#include "game/GameTest.h"
#include "game/guild/members/VtUIWindowGuild.h"
#include "game/guild/office/CDGuild.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/guild/office/NimboGuildInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/RefusalOf.h"
#include "game/social/guestbook/CDGuestBook.h"
#include "generated/net/guild.h"
#include "generated/net/timeline.h"
#include "standin/game/people/GuildMembership.h"
#include "standin/game/people/MadeUpGuilds.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/StandInGameServer.h"

namespace {

using State = GuildMember::UserGuildState;
using enum Ref_CmdResult;

// Logs in as a player who begins as the master of the guild Hearthside. Tests about ordinary
// members therefore first hand the guild on, mostly to Bori, whose decisions are then sent through
// Server().Act.
class GuildOfficeTest : public GameTest {
protected:
    void SetUp() override { LogIn(Account::Member); }
    static State GetState() { return State(CDUser::Mine()->Profile->GuildState()); }
    // The server keeps a guild with its master, so this is the player's guild only as long as the
    // player is the master. Tests that need its ID after a transfer must copy it before. Changes
    // through the reference go straight into the server's data, without a request from the game.
    GuildHall& Guild() { return Player().Own<GuildHall>(); }
    template <class REQ>
    REQ About(const Text& playerId) {
        REQ req;
        req.playerId = playerId;
        return req;
    }
    // Sends the requests that only a guild's master may send. Returns the server's answers.
    std::vector<Ref_CmdResult> AskAsMaster(const Text& member) {
        SetEditorReq appoint = About<SetEditorReq>(member);
        ChangeGuildInfoReq message;
        message.desc = "Mine now.";
        // A braced list is evaluated from left to right, and the order matters. Wanderer 0 must be
        // admitted before being made master, the member is appointed before being expelled, and
        // the transfer comes last because it takes away the right to send the others. For a master
        // to succeed with all of them, wanderers 0 and 1 must be applicants.
        return {RefusalOf(game, GetJoinGuildUsersReq()),
                RefusalOf(game, About<AllowJoinGuildReq>(GetWanderer(0))),
                RefusalOf(game, About<RejectJoinGuildReq>(GetWanderer(1))),
                RefusalOf(game, appoint),
                RefusalOf(game, ChangeRecuritmentReq()),
                RefusalOf(game, message),
                RefusalOf(game, ConfirmChangedMasterReq()),
                RefusalOf(game, About<KickOutGuildMemberReq>(member)),
                RefusalOf(game, About<TransferGuildMasterReq>(GetWanderer(0)))};
    }
    // Leaves the office on its member page. Waiting for Briar, an applicant, makes sure that the
    // requests have loaded before the page is changed.
    void OpenMembers() {
        Play(R"(open Guild_Office_Main
                until Guild_Office_Main/Guild/Name Hearthside
                tap Guild_Office_Main/Manage
                until text:Briar
                tap Guild_Office_Main/Members)");
    }
    // Takes the player to the hall, and hands the guild on to Bori.
    void StandInBorisHall() {
        // The player enters the hall while still the master. The transfer then goes straight to
        // the server, so the player stands in the hall as an ordinary member who can be expelled.
        Play(R"(tap Room_Hud_Menu/Menu
                tap MenuTray/Guild
                until Guild_hud_main/Office)");
        EXPECT_EQ(RefusalOf(game, About<TransferGuildMasterReq>(FindNeighbourId("Bori"))), SUCCESS);
    }
    void BeSentAwayByBori() { Server().Act(FindNeighbourId("Bori"), About<KickOutGuildMemberReq>(Player().playerId)); }
};

TEST_F(GuildOfficeTest, OnlyTheMasterDecides) {
    Start();
    // The ID is kept because Guild() no longer finds the guild after the transfer.
    const Text kiko = FindNeighbourId("Kiko"), id = Guild().guildId;
    // Even the master is refused here: a master can't leave, can't disband the guild while it has
    // other members, and can't expel or admit somebody who is neither a member nor an applicant.
    EXPECT_EQ(RefusalOf(game, LeaveGuildReq()), GUILD_MEMBER_INVALID_AUTHORITY);
    EXPECT_EQ(RefusalOf(game, DisbandGuildReq()), GUILD_MEMBER_NOT_ALONE);
    EXPECT_EQ(RefusalOf(game, About<KickOutGuildMemberReq>(GetWanderer(5))), GUILD_MEMBER_NOT_BELONG);
    EXPECT_EQ(RefusalOf(game, About<AllowJoinGuildReq>(GetWanderer(5))), GUILD_MEMBER_NOT_REQUESTJOIN);
    EXPECT_THAT(AskAsMaster(kiko), testing::Each(SUCCESS));  // the last request hands the guild on to another player

    EXPECT_EQ(Server().players.Get(GetWanderer(0)).Own<GuildHall>().guildId, id);
    // The same requests, now from an ordinary member. Kiko was expelled in the first round, so
    // Bori takes that place. Once the player has left, the answer changes from a lack of authority
    // to not having joined a guild.
    EXPECT_THAT(AskAsMaster(FindNeighbourId("Bori")), testing::Each(GUILD_MEMBER_INVALID_AUTHORITY));
    EXPECT_EQ(RefusalOf(game, DisbandGuildReq()), GUILD_MEMBER_INVALID_AUTHORITY);
    EXPECT_EQ(RefusalOf(game, LeaveGuildReq()), SUCCESS);
    EXPECT_THAT(AskAsMaster(kiko), testing::Each(GUILD_MEMBER_NOT_JOINED));
    ChangePlayer([&](RequestContext& context) { EXPECT_NE(FoundGuild(context, "Hearthside").guildId, id); });
}

TEST_F(GuildOfficeTest, AGuildGoesOnWhenItsMasterDeletesTheAccount) {
    // The first entry of memberIds is the member who is expected to take over. It is read now,
    // before the player's own data is deleted.
    const Text id = Guild().guildId, me = Player().playerId, oldest = Guild().memberIds.front();
    const auto leaveGame = [&](const Text& playerId) {
        // Runs the rule directly in the given player's context, so that players other than the one
        // who is logged in can leave the game too.
        game.World().Change(playerId, [](RequestContext& context) { (*Rules::Find("LeaveMustDoReq"))(context, "{}"); });
        EXPECT_FALSE(Server().players.Get(playerId).info);
    };
    for (const Text& playerId : {"yuri", "sora"})
        game.World().Change(playerId, [&](RequestContext& context) {
            MakeAccount(context, Account::Known, playerId);
            context.player.info->gameData->guildId = id;
        });
    Guild().memberIds.push_back("yuri");
    Guild().applicantIds.push_back("sora");
    leaveGame("yuri");
    leaveGame("sora");
    EXPECT_FALSE(Guild().memberIds.Contains("yuri") || Guild().applicantIds.Contains("sora"));
    // The master goes last, because the checks above read the guild through the player's own hall.
    leaveGame(me);
    const GuildHall& guild = Server().players.Get(oldest).Own<GuildHall>();
    EXPECT_EQ(guild.guildId, id);
    EXPECT_FALSE(guild.memberIds.Contains(me));
}

TEST_F(GuildOfficeTest, EachLoginTellsTheMasterOfApplicants) {
    Start();
    EXPECT_TRUE(CDUser::Mine()->Profile->IsMemberRequest());
    Guild().applicantIds.clear();
    Play("restart");
    EXPECT_FALSE(CDUser::Mine()->Profile->IsMemberRequest());
}

TEST_F(GuildOfficeTest, ASlowLineLoadsTheGuildOnce) {
    Play("tap Room_Hud_Menu/Menu\n tap MenuTray/Guild\n until Guild_hud_main/Office");
    // Counted from inside the hall, so that requests made on the way in don't matter. The wait at
    // the end of the next script gives a second, unwanted request time to show up.
    const long before = CountAsked<GetGuildInfoReq>();
    Play("line 2\n tap Guild_hud_main/Office\n until Guild_Office_Main/Guild/Name Hearthside\n wait 3");
    EXPECT_EQ(CountAsked<GetGuildInfoReq>() - before, 1);
}

TEST_F(GuildOfficeTest, AnEmptyAnswerLeavesTheSwitchAsThePlayerSetIt) {
    // The first tap turns the switch off, so the second one asks for on. The server still carries
    // out that request and only its answer comes back empty, so the switch mustn't fall back to
    // off.
    Play(R"(open Guild_Office_Main
            until Guild_Office_Main/Guild/Name Hearthside
            tap Guild_Office_Main/Recruiting/Switch
            expect !Guild_Office_Main/Switch/On
            fail empty
            tap Guild_Office_Main/Recruiting/Switch
            expect Guild_Office_Main/Switch/On)");
    EXPECT_TRUE(Guild().isRecruiting);
}

TEST_F(GuildOfficeTest, ALostAnswerLeavesTheSwitchAsTheServerHasIt) {
    // The server turns recruiting off, but the game never gets the answer. Once the error is
    // dismissed, the switch has to show what the server has instead of returning to on.
    Play(R"(open Guild_Office_Main
            until Guild_Office_Main/Switch/On
            fail silent
            tap Guild_Office_Main/Recruiting/Switch
            until QvGameServer_Error
            tap QvGameServer_Error/One
            wait 1
            expect !Guild_Office_Main/Switch/On)");
    EXPECT_FALSE(Guild().isRecruiting);
}

TEST_F(GuildOfficeTest, AMemberWhoBlocksMessagesIsMarkedEvenAfterTheListWasReloaded) {
    Play("open Guild_Member_Main\n until Guild_Member_Main/MemberSlot");
    // The object from before the reload is kept and checked at the end. Its flag starts as true,
    // so that the change can be seen. The list is then replaced by one built from its value, and a
    // mark set by Uuid must still reach this earlier object.
    const CDGuild::Mate shown = CDGuild::Get()->NimboGuild.front();
    shown->Uuid = "friend.uuid";
    shown->IsAllowMsg = true;
    CDGuild::Get()->SetNimboGuild({*shown});
    VtUIMode::WindowGuildMain()->SetFriendSlotByOrrinId("friend.uuid", PzResultCode::MessageBlocked);
    EXPECT_FALSE(shown->IsAllowMsg);
}

TEST_F(GuildOfficeTest, AMemberWhoHasLeftDisappearsFromTheList) {
    OpenMembers();
    const std::pair<std::string, std::string> cases[] = {{"Appoint", "Edit_Guild_Members"},
                                                         {"Remove", "KickOut_Guild_Members"}};
    for (const auto& [button, question] : cases) {
        // The member leaves on the server while the game still lists them, so the tap acts on an
        // outdated entry. The size is read in each round, because the first round has already
        // removed one member.
        const size_t before = CDGuildOffince::Get()->GuildMeberList.size();
        Server().Act(CDGuildOffince::Get()->GuildMeberList.front().playerId, LeaveGuildReq());
        Play("tap Guild_Office_Main/" + button + "\n tap " + question + "/Ok\n tap Already_DropOut_Guild/One");
        EXPECT_EQ(CDGuildOffince::Get()->GuildMeberList.size(), before - 1);
    }
    Play("tap Guild_Office_Main/Requests");
    // Withdraws Briar's application on the server only. Accept then meets an application that no
    // longer exists, and the other applicant must stay in the list.
    std::erase(Guild().applicantIds, GetWanderer(0));
    Play(R"(tap Guild_Office_Main/Accept
            tap Already_Cancle_Guild_Admission/One
            until !text:Briar
            expect text:보리)");
}

TEST_F(GuildOfficeTest, ARemovedDecoratorIsNoLongerNamed) {
    OpenMembers();
    // No other member is selected between the two buttons, so Remove expels the member who was
    // just appointed. The star must go with that member.
    Play(R"(expect !Guild_Office_Main/Guild/Star
            tap Guild_Office_Main/Appoint
            tap Edit_Guild_Members/Ok
            until Guild_Office_Main/Guild/Star
            tap Guild_Office_Main/Remove
            tap KickOut_Guild_Members/Ok
            until !Guild_Office_Main/Guild/Star)");
}

TEST_F(GuildOfficeTest, NewApplicantsJoinTheOpenListOfRequests) {
    OpenMembers();
    const auto countShown = [] { return CDGuildOffince::Get()->RequestJoinGuildMeberList.size(); };
    const size_t before = countShown();
    TryJoinGuildReq apply;
    apply.guildId = Guild().guildId;
    // While the member page is open, a new application leaves the list alone, and opening Requests
    // loads it. With Requests open, the next one is added by itself. The count therefore goes from
    // before to before + 1 and then before + 2.
    Server().Act(GetWanderer(5), apply);
    Play("wait 2\n expect Guild_Office_Main/Remove");
    EXPECT_EQ(countShown(), before);
    Play("tap Guild_Office_Main/Requests");
    EXPECT_EQ(countShown(), before + 1);
    Server().Act(GetWanderer(6), apply);
    Play("wait 2");
    EXPECT_EQ(countShown(), before + 2);
    Play("line 2");
    // On the slow line, the wait of 1.5 lets the player change to Members while the list is still
    // on its way. The reply must add the applicant, giving before + 3, without changing the page.
    Server().Act(GetWanderer(7), apply);
    Play(R"(wait 1.5
            hurry tap Guild_Office_Main/Members
            wait 3
            line good
            expect Guild_Office_Main/Remove)");  // a late reply with applicants mustn't reopen the Requests tab
    EXPECT_EQ(countShown(), before + 3);

    // A new login doesn't change the number on the guest book's badge.
    const int32_t news = CDGuestBook::Get()->NoticeCount();
    EXPECT_GE(news, 2);
    Play("restart");
    EXPECT_EQ(CDGuestBook::Get()->NoticeCount(), news);
}

TEST_F(GuildOfficeTest, AContributionThatIsNotBoughtBackIsLostWithTheNextMembership) {
    // 49 in all isn't enough to buy the contribution back, so the attempts below end at
    // NotEnough_Cash.
    ServerWallet().cashPay = 0;
    ServerWallet().cashFree = 49;
    Start();
    EXPECT_EQ(RefusalOf(game, About<TransferGuildMasterReq>(FindNeighbourId("Bori"))), SUCCESS);
    // On the slow line, the hurried tap on Restore_Dpoint/Ok mustn't count, so NotEnough_Cash must
    // not appear. Later, closing the shop brings the question back, and cancelling at
    // NotEnough_Cash leaves the matter open: after the restart the guild button asks again, and
    // the 120 points are still there.
    Play(R"(restart
            open Guild_Office_Main
            until Guild_Office_Main/Guild/Name Hearthside
            tap Guild_Office_Main/Leave
            # Hasty taps on a slow line must not answer the next question.
            line 1
            hurry tap DropOut_Guild_Confirm/Ok
            wait 0.6
            hurry tap at:460,720
            wait 0.6
            hurry tap Restore_Dpoint/Ok
            wait 2
            expect !NotEnough_Cash
            line good
            tap Restore_Dpoint/Ok
            tap NotEnough_Cash/Ok
            until Shop_Cash
            tap Shop_Cash/Close
            until Restore_Dpoint
            tap Restore_Dpoint/Ok
            tap NotEnough_Cash/Cancel
            until !Guild_Office_Main
            restart
            tap Room_Hud_Menu/Menu
            tap MenuTray/Guild
            tap Restore_Dpoint/Ok
            tap NotEnough_Cash/Ok
            until Shop_Cash
            tap Shop_Cash/Close
            until Restore_Dpoint
            tap Restore_Dpoint/Ok
            tap NotEnough_Cash/Cancel
            expect Guild_Join/Contribution 120)");
    EXPECT_EQ(GetState(), State::alone);
    EXPECT_EQ(ServerWallet().cashFree, 49);
    EXPECT_EQ(Player().info->guildMember->userContribution, 120);
    // A new membership is what clears the 120. The player joins directly on the server with a
    // total of 6000 from earlier, and must start with a contribution of 0 and at position 1.
    ChangePlayer([](RequestContext& context) {
        MembershipOf(context).totalGuildContribution = 6000;
        BeginMembership(context, ListGuildMasters(context).front()->Own<GuildHall>());
        EXPECT_EQ(MembershipOf(context).userContribution, 0);
        EXPECT_EQ(DescribeGuildMember(context, *FindGuildMaster(context), context.player.playerId).position, 1);
    });
}

TEST_F(GuildOfficeTest, AMemberOfTheNextGuildIsNotAskedAboutTheFormerContribution) {
    ServerWallet().cashPay = ServerWallet().cashFree = 0;
    Start();
    const Text bori = FindNeighbourId("Bori");
    EXPECT_EQ(RefusalOf(game, About<TransferGuildMasterReq>(bori)), SUCCESS);
    Server().Act(bori, About<KickOutGuildMemberReq>(Player().playerId));
    // In the test above, closing the shop brings the question back. Here the skipped 300 seconds
    // let a master admit the player while the shop is open, so the question must stay away.
    Play(R"(restart
            tap Room_Hud_Menu/Menu
            tap MenuTray/Guild
            tap Banned_From_Guild/One
            tap Restore_Dpoint/Ok
            tap NotEnough_Cash/Cancel
            tap Guild_Join/Join
            until Guild_Join/Withdraw
            open Shop_Cash
            skip 300
            wait 2
            tap Shop_Cash/Close
            wait 1
            expect !Restore_Dpoint)");
    EXPECT_EQ(GetState(), State::belong);
}

TEST_F(GuildOfficeTest, AfterLeavingTheGuildThePlayerGoesHomeEvenIfTheLastRequestFails) {
    Start();
    EXPECT_EQ(RefusalOf(game, About<TransferGuildMasterReq>(FindNeighbourId("Bori"))), SUCCESS);
    // The failure is set up just before Restore_Dpoint/Cancel, so it hits a request made after the
    // player has left the guild. Even then the player mustn't be stuck in the hall or the office.
    Play(R"(restart
            tap Room_Hud_Menu/Menu
            tap MenuTray/Guild
            until Guild_hud_main/Office
            tap Guild_hud_main/Office
            until Guild_Office_Main/Guild/Name Hearthside
            tap Guild_Office_Main/Leave
            tap DropOut_Guild_Confirm/Ok
            fail NIMBO_NOTEXISTDATA
            tap Restore_Dpoint/Cancel
            back
            until Room_Hud_Menu/Menu)");
}

TEST_F(GuildOfficeTest, APlayerWhoIsExpelledInTheHallIsTakenHome) {
    Start();
    const Text bori = FindNeighbourId("Bori");
    EXPECT_EQ(RefusalOf(game, About<TransferGuildMasterReq>(bori)), SUCCESS);
    Play(R"(restart
            tap Room_Hud_Menu/Menu
            tap MenuTray/Guild
            until Guild_Chat
            open Guild_Office_Main
            tap Guild_Office_Main/Leave)");
    Server().Act(bori, About<KickOutGuildMemberReq>(Player().playerId));
    // The office and its question were open at the expulsion and mustn't block the way home.
    // Cancelling Restore_Dpoint itself gives the contribution up, so Guild_Join shows 0, whereas
    // cancelling at NotEnough_Cash in an earlier test keeps the 120.
    Play(R"(until Toast
            until Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Menu
            tap MenuTray/Guild
            tap Banned_From_Guild/One
            tap Restore_Dpoint/Cancel
            until Guild_Join/Contribution 0
            tap Guild_Join/Field
            type Slowpokes
            tap Guild_Join/Search
            until text:Slowpokes
            tap Guild_Join/Join
            until Guild_Join/Withdraw)");  // expelled players can apply to another guild without waiting a day
}

TEST_F(GuildOfficeTest, NewsEndWithTheOfficeAndWithTheMembership) {
    OpenMembers();
    const CDProfile& me = *CDUser::Mine()->Profile;
    EXPECT_TRUE(me.IsMemberRequest());
    EXPECT_GT(CDGuestBook::Get()->GuildUnreadCount(), 0);
    Play(R"(tap Guild_Office_Main/Transfer
            tap Guild_Office_Main/ManagerSlot/Transfer
            tap Transfer_GuildMaster/Ok
            wait 1)");
    EXPECT_FALSE(me.IsMemberRequest());  // somebody else answers applicants now

    // The script picks the new master by place in the list, so the test has to ask the server who
    // it is.
    Text master;
    ChangePlayer([&](RequestContext& context) { master = FindGuildMaster(context)->playerId; });
    Server().Act(master, About<KickOutGuildMemberReq>(Player().playerId));
    Until([] { return GetState() == State::kickout; });
    EXPECT_EQ(CDGuestBook::Get()->GuildUnreadCount(), 0);
}

TEST_F(GuildOfficeTest, AFormerMasterHearsNoMoreOfApplicantsEvenIfTheAnswerIsLost) {
    OpenMembers();
    const CDProfile& me = *CDUser::Mine()->Profile;
    EXPECT_TRUE(me.IsGuildOfficMark());
    // The server carries out the transfer although its answer is lost. The Leave button shows that
    // the game has learned of it, and both marks must be gone by then.
    Play(R"(tap Guild_Office_Main/Transfer
            tap Guild_Office_Main/ManagerSlot/Transfer
            fail silent
            tap Transfer_GuildMaster/Ok
            until QvGameServer_Error
            tap QvGameServer_Error/One
            until Guild_Office_Main/Leave)");
    EXPECT_FALSE(me.IsMemberRequest());
    EXPECT_FALSE(me.IsGuildOfficMark());
}

TEST_F(GuildOfficeTest, TheMastersDecisionsReachAMemberInTheHallAtOnce) {
    Start();
    const Text bori = FindNeighbourId("Bori"), me = Player().playerId;
    EXPECT_EQ(RefusalOf(game, About<TransferGuildMasterReq>(bori)), SUCCESS);
    Play(R"(restart
            tap Room_Hud_Menu/Menu
            tap MenuTray/Guild
            until Guild_hud_main/Office
            tap Guild_hud_main/Office
            until Guild_Office_Main/Leave
            tap Guild_Office_Main/Leave)");
    // Bori hands the guild back while the question about leaving is open. A master can't leave, so
    // the question has to close.
    Server().Act(bori, About<TransferGuildMasterReq>(me));
    Play("until Guild_Office_Main/Manage\n tap Guild_Office_Main/Close");  // the "Leave the guild?" box has closed
    // Bori must be the master again to be able to expel the player, who this time has
    // Select_Move_Space2 open.
    EXPECT_EQ(RefusalOf(game, About<TransferGuildMasterReq>(bori)), SUCCESS);
    Play("tap Guild_hud_main/Home\n expect Select_Move_Space2");
    Server().Act(bori, About<KickOutGuildMemberReq>(me));
    Play("until Room_Hud_Menu/Menu\n tap Room_Hud_Menu/Menu");  // this fails if Select_Move_Space2 is still open
}

TEST_F(GuildOfficeTest, APlayerWhoMissesTheNewsOfTheExpulsionIsSoonTakenHome) {
    StandInBorisHall();
    // Ends the membership directly in the server's data instead of through a request by Bori, so
    // the game has to find out by itself after the pause.
    ChangePlayer([](RequestContext& context) { EndMembership(context, State::kickout); });
    Play("pause 5\n until Room_Hud_Menu/Menu");
    EXPECT_EQ(GetState(), State::kickout);
}

TEST_F(GuildOfficeTest, APlayerExpelledWhileOfflineCanLookForAnotherGuild) {
    Start();
    EXPECT_EQ(RefusalOf(game, About<TransferGuildMasterReq>(FindNeighbourId("Bori"))), SUCCESS);
    Play("line cut 3");
    BeSentAwayByBori();
    // The wait outlasts the cut of 3. The first tap on the guild button only brings the message.
    // The second shows it again and then goes on to the contribution and the list of guilds.
    Play(R"(wait 4
            tap Room_Hud_Menu/Menu
            tap MenuTray/Guild
            tap Banned_From_Guild/One
            tap MenuTray/Guild
            tap Banned_From_Guild/One
            tap Restore_Dpoint/Cancel
            until Guild_Join/Join)");
}

TEST_F(GuildOfficeTest, APlayerExpelledAsTheLineBreaksDoesNotStayInTheHall) {
    StandInBorisHall();
    Play("fail silent");  // the request to leave the hall will get no answer
    BeSentAwayByBori();
    Play("until QvGameServer_Error/One\n tap QvGameServer_Error/One\n wait 5\n expect Room_Hud_Menu/Menu");
}

TEST_F(GuildOfficeTest, APlayerExpelledDuringARequestIsToldSoInsteadOfAnErrorCode) {
    StandInBorisHall();
    // The wait is shorter than the delay of the line, so the expulsion falls between the request
    // and its answer.
    Play("line 1\n hurry tap Guild_hud_main/Ranking\n wait 0.5");
    BeSentAwayByBori();
    Play("until Banned_From_Guild/One\n tap Banned_From_Guild/One\n until Room_Hud_Menu/Menu");
}

TEST_F(GuildOfficeTest, APlayerExpelledWhileFurnishingHoldsNothingAtHome) {
    Play(R"(tap Room_Hud_Menu/Menu
            tap MenuTray/Guild
            until Guild_hud_main/Office
            tap Guild_Chat/Fold
            tap Guild_Hud_Group_RT/Decorate
            until Room_Hud_BottomEdit/EditSlot[1]
            drag Room_Hud_BottomEdit/EditSlot[1] tile:21,17)");
    const Ref<Node> arrows = ObjectManager::instance->EditArea;
    EXPECT_TRUE(arrows->IsActive());
    const Text bori = FindNeighbourId("Bori"), me = Player().playerId;
    // The transfer goes straight to the server, so the player loses the guild and then the
    // membership with the dragged piece still in hand.
    EXPECT_EQ(RefusalOf(game, About<TransferGuildMasterReq>(bori)), SUCCESS);
    Server().Act(bori, About<KickOutGuildMemberReq>(me));
    Play("until Room_Hud_Menu/Menu\n expect !Room_Menu_Focus_Edit");
    EXPECT_FALSE(arrows->IsActive());
}

TEST_F(GuildOfficeTest, ExpelledMembersLeaveTheHall) {
    Play(R"(tap Room_Hud_Menu/Menu
            tap MenuTray/Guild
            until Guild_Chat
            wait 2)");
    const auto& present = Server().channels.Get(Guild().channelId).members;
    EXPECT_GT(present.size(), 1u);
    // Loops over a copy, because each expulsion takes an ID out of memberIds, and changing the
    // list while walking through it would upset the loop.
    for (const Text& memberId : List<Text>(Guild().memberIds))
        EXPECT_EQ(RefusalOf(game, About<KickOutGuildMemberReq>(memberId)), SUCCESS);
    EXPECT_EQ(present.size(), 1u);
}

TEST_F(GuildOfficeTest, AMasterWhoHandedTheGuildOnTwiceMayLeaveAndComeBack) {
    Start();
    const Text bori = FindNeighbourId("Bori"), me = Player().playerId;
    EXPECT_EQ(RefusalOf(game, About<TransferGuildMasterReq>(bori)), SUCCESS);
    Server().Act(bori, About<TransferGuildMasterReq>(me));
    EXPECT_EQ(RefusalOf(game, About<TransferGuildMasterReq>(bori)), SUCCESS);
    EXPECT_FALSE(Player().info->guildMember->changedMaster);  // else the menu's guild button keeps its badge

    // The guild's ID is read now, because leaving ends the membership that it is taken from.
    TryJoinGuildReq apply;
    apply.guildId = Player().info->gameData->guildId;
    EXPECT_EQ(RefusalOf(game, LeaveGuildReq()), SUCCESS);
    // Players who leave of their own accord must wait a day before they apply again, and 25 hours
    // is just past that.
    Server().clockAhead += std::chrono::hours(25);
    EXPECT_EQ(RefusalOf(game, apply), SUCCESS);
    Play("restart\n skip 300");
    Until([] { return GetState() == State::belong; });
}

TEST_F(GuildOfficeTest, AVisitorOfAnotherDayIsNotCountedToday) {
    game.World().Change("yuri", [](RequestContext& context) {
        MakeAccount(context, Account::Known, "yuri");
        // The mark says that yuri came today, but the account's visit was on another day, so the
        // count of visitors must stay at 0.
        MembershipOf(context).isTodayAttend = true;
    });
    Guild().memberIds = {"yuri"};
    Play("open Guild_Member_Main\n until Guild_Member_Main/MemberSlot[2]\n expect Guild_Member_Main/Visitors 0");
}

TEST_F(GuildOfficeTest, NewMembersAnswerOnTheBoardAndInTheirGuestBooks) {
    Guild().memberIds = {GetWanderer(0), GetWanderer(1)};
    // Half an hour (1800 seconds) after the post, a member has commented on it. The player's own
    // words become the second comment, and 900 seconds later there must be a third.
    Play(R"(open Guild_Timeline_Main
            tap Guild_Timeline_Main/Write
            tap Guild_Timeline_Write/Words
            type "Whose boots are these?"
            tap Guild_Timeline_Write/Send
            until text:"Whose boots are these?"
            skip 1800
            wait 3
            tap Guild_Timeline_Main/Refresh
            until text:"Whose boots are these?"
            tap text:"Whose boots are these?"
            until Guild_Timeline_Post/Comment
            tap Guild_Timeline_Post/Input
            type "Not mine."
            tap Guild_Timeline_Post/Send
            until Guild_Timeline_Post/Comment[2]
            skip 900
            wait 3
            tap Guild_Timeline_Post/Close
            tap Guild_Timeline_Main/Refresh
            tap text:"Whose boots are these?"
            until Guild_Timeline_Post/Comment[3])");

    const int32_t news = CDGuestBook::Get()->NoticeCount();
    WriteGuestBookReq greeting;
    greeting.hostId = GetWanderer(0);
    greeting.type = "GENERAL";
    greeting.content = R"({"content":"Welcome!"})";
    EXPECT_EQ(RefusalOf(game, greeting), SUCCESS);
    Play("skip 900\n wait 3");
    EXPECT_EQ(CDGuestBook::Get()->NoticeCount(), news + 1);
}

TEST_F(GuildOfficeTest, TheBoardOpensWithTheNewsThatItsBadgeCounts) {
    Guild().memberIds = {GetWanderer(0)};
    // The board is last seen on Mine. When it opens again, it has to show the new post by another
    // member.
    Play("open Guild_Timeline_Main\n tap Guild_Timeline_Main/Mine\n back");
    WriteGuildBoardReq post;
    post.guildId = Guild().guildId;
    post.content = "Who took the kettle?";
    Server().Act(GetWanderer(0), post);
    Play("wait 1\n open Guild_Timeline_Main\n until text:\"Who took the kettle?\"");
}

TEST_F(GuildOfficeTest, TheStandInsPlayersApplyAndAppointAndExpelByThemselves) {
    const size_t applicants = Guild().applicantIds.size();
    Play("skip 3600");
    EXPECT_EQ(Guild().applicantIds.size(), applicants + 1);  // somebody applies each day

    // Each row gives a guild, the days spent away, and the state and type expected afterwards.
    // Driftwood's player gets type 1 after 3 days but not after 2. Wildflower's limit of 14 days
    // lies between its two rows, so 13 days are forgiven and 15 lead to expulsion.
    const std::tuple<std::string, int, State, int32_t> cases[] = {{"Driftwood", 2, State::belong, 0},
                                                                  {"Driftwood", 3, State::belong, 1},
                                                                  {"Wildflower", 13, State::belong, 0},
                                                                  {"Wildflower", 15, State::kickout, 0}};
    for (const auto& [name, days, state, type] : cases) {
        SCOPED_TRACE(name + std::to_string(days));
        ChangePlayer([&](RequestContext& context) {
            // Clears what the previous round left behind. The hall goes too, or the player would
            // still count as the master of a guild while joining another.
            context.player.Own<GuildHall>() = GuildHall();
            EndMembership(context, State::alone);
            for (PlayerState* master : ListGuildMasters(context))
                if (master->Own<GuildHall>().name == name) BeginMembership(context, master->Own<GuildHall>());
        });
        // The clock moves before the restart, so the login comes after that many days away.
        Server().clockAhead += std::chrono::days(days);
        Play("restart\n skip 3600");
        // Waits for the state and the mark together, because the state alone is already belong
        // before the answer in three of the rows.
        Until([&] { return GetState() == state && CDUser::Mine()->Profile->IsChangeMaster() == (type == 1); });
        EXPECT_EQ(Player().info->guildMember->type, type);
    }
    // Wildflower's master expels members who stay away for two weeks. But this player's game stays open for 16 days, so
    // the player remains a member.
    ChangePlayer([&](RequestContext& context) {
        EndMembership(context, State::alone);
        for (PlayerState* master : ListGuildMasters(context))
            if (master->Own<GuildHall>().name == "Wildflower") BeginMembership(context, master->Own<GuildHall>());
    });
    Play("restart");
    // The days are skipped one at a time with a wait after each, so the game can show its presence
    // daily. 16 days are more than the limit of 14, so without that the player would be expelled.
    for (int day = 0; day < 16; ++day) Play("skip 86400\nwait 3");
    EXPECT_EQ(GetState(), State::belong);
    // The computer sleeps for 45 days. Then the game stays open for another day before the player logs in again. The
    // server must still treat the player as somebody who has been away for a long time.
    Play("skip 3888000\nwait 3\nskip 86400\nwait 3\nrestart");
    // 3888000 seconds are 45 days of 86400 seconds, well past the limit of 14 days. The extra day
    // with the game open mustn't make up for them.
    EXPECT_EQ(GetState(), State::kickout);
    EXPECT_GT(ServerWallet().retentionType, 0) << "the player has come back";
}

}  // namespace
