// Tests all ways into and out of the channels of the square and the guild hall. The server must always list the player
// in the channel that the game shows, and in no other.
#include "core/state/VtGameStatus.h"
#include "engine/gfx/Sight.h"
#include "engine/ui/UIInput.h"
#include "game/channel/ChannelPlayerInfo.h"
#include "game/channel/chat/VtUIWindowChannelChat.h"
#include "game/channel/VtGuildMgr.h"
#include "game/channel/VtSquareMgr.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/change/VtFieldChange.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/HomeTest.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/player/CDProfile.h"
#include "game/social/visit/VtRequestVisit.h"
#include "generated/enums/FieldType.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/SendMessageType.h"
#include "generated/net/guild.h"
#include "standin/game/people/Channels.h"
#include "standin/game/people/GuildHall.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

namespace {

using enum VtFieldActionCtrl::eActionType;

struct ChannelTrip : HomeTest {
    ChannelTrip() {
        LogIn(Account::Member);
        Start();
    }
    // The condition in the middle also holds before a field change has begun, so on its own it
    // could end the wait too early. That is why Settle comes first.
    void Finish() {
        Settle();
        Until([] { return !VtFieldChange::IsChanging() && !VtUIGlobalCommon::Get()->IsLoadingMode(); });
        Settle();
    }
    // The hall is entered by asking for the guild's data, and the channel argument is ignored for
    // it. For the square, channel 0 names no particular channel; the tests then expect channel 1.
    // A failed ASSERT_EQ ends only this method, not the test that called it.
    void Enter(VtChannelMgr& field, int64_t channel = 0) {
        if (&field == VtGuildMgr::Get())
            VtGuildMgr::Get()->GetGuildInfo(false);
        else
            field._ChannelJoin(channel, true);
        Finish();
        ASSERT_EQ(VtChannelMgr::Current(), &field);
    }
    // Needs a current channel manager, because Current() is dereferenced without a check. The
    // field counts here, not the membership: a player in a hall whose channel refused them can
    // still leave this way. An id in visited makes the trip a visit to that player's home.
    void Leave(VtFieldActionCtrl::eActionType way, const Text& visited = "") {
        VtChannelMgr::Current()->_ChannelLeave(visited, way, Ref_FieldGroup::Max);
        Finish();
    }
    // Returns the channel in which the server lists the player: 0 if there is none, -1 if there are several.
    int64_t Channel() {
        int64_t found = 0;
        const GuildHall& guild = Player().Own<GuildHall>();
        // The first hit stores its id, and a further hit turns that into -1, which stays. A player
        // listed in both 1 and 77 takes found from 0 to 1 to -1, and no test expects -1. Thus a
        // channel that the game forgot to leave makes the test fail.
        for (const int64_t id : {int64_t(1), int64_t(2), int64_t(77), guild.channelId})
            if (Server().channels.FindMember(id, Player().playerId)) found = found == 0 ? id : -1;
        return found;
    }
    int64_t HallChannel() { return Player().Own<GuildHall>().channelId; }
    // Channel 0 means that the player is in no channel. That is normal at home, but it also occurs
    // in the square or the hall when joining was impossible. Therefore field and channel are
    // checked separately, and a missing manager counts as 0.
    void ExpectIn(FieldType field, int64_t channel) {
        EXPECT_EQ(ObjectManager::GetCurFieldType(), field);
        EXPECT_EQ(Channel(), channel);
        const VtChannelMgr* manager = VtChannelMgr::InChannel();
        EXPECT_EQ(manager ? manager->m_CurChannelID : 0, channel);
        EXPECT_FALSE(VtUIGlobalCommon::Get()->IsAnyGlobalInputLock());
        EXPECT_TRUE(Avatar().IsObjectActive());
        EXPECT_TRUE(CameraCtrl::instance->IsContainCameraBound(Avatar().GetNode().GetPosition()));
        EXPECT_FALSE(Sight::IsFarFrom({}, Avatar().GetNode().GetLayer()))
            << "the loading window still covers the field";
    }
};

}  // namespace

TEST_F(ChannelTrip, TheSkinEditorLeadsBackToWhereThePlayerCameIn) {
    Enter(*VtGuildMgr::Get());
    // Enter has already waited for the arrival, so this is where the camera rests before the
    // editor opens. The tolerance of 0.01 below only allows for rounding.
    const glm::vec3 arrival = CameraCtrl::instance->GetNode().GetPosition();
    Play(R"(tap Guild_Hud_Group_RT/Decorate
            tap Room_Hud_BottomEdit/Skins
            wait 2
            back
            wait 2)");
    EXPECT_LT(glm::distance(CameraCtrl::instance->GetNode().GetPosition(), arrival), 0.01f);
}

// The route is square 1, square 77, hall, square 1, a friend's home, hall, and home. ExpectIn
// after each step shows both that the new channel was joined and that the previous one was left.
TEST_F(ChannelTrip, EveryWayOutIsToldToTheServer) {
    VtSquareMgr& square = *VtSquareMgr::Get();
    VtGuildMgr& hall = *VtGuildMgr::Get();
    Enter(square);
    ExpectIn(FieldType::Square, 1);
    // A larger zoom factor means a nearer camera, so the field's own factor is the upper limit.
    EXPECT_LE(CameraCtrl::instance->GetZoomFactor(), VtFieldTileMgr::Get()->Field_Zoomfactor)
        << "the camera is too near";
    // The second argument is false for a change between two channels of the square, and true in
    // Enter, which comes from another field.
    square._ChannelJoin(77, false);
    Finish();
    ExpectIn(FieldType::Square, 77);
    Leave(GoAssociation);
    ExpectIn(FieldType::Association, HallChannel());
    // This is a way out of its own, besides _ChannelLeave. It leads to channel 1, although the
    // player was in 77 before the hall.
    hall.ChannelLeaveGoSquare();
    Finish();
    ExpectIn(FieldType::Square, 1);
    Leave(GoHome, "2000003.standin");
    ExpectIn(FieldType::FriendHome, 0);
    Enter(hall);
    ExpectIn(FieldType::Association, HallChannel());
    Leave(GoHome);
    ExpectIn(FieldType::Velmora, 0);
}

// Each block spoils one request and then checks where the player has ended up. A window that
// reports the refusal is closed before the check.
TEST_F(ChannelTrip, ARefusalLeavesThePlayerWhereTheServerHasThem) {
    using enum Ref_CmdResult;
    VtSquareMgr& square = *VtSquareMgr::Get();
    VtGuildMgr& hall = *VtGuildMgr::Get();
    Server().Spoil<ChannelJoin2Req>({.refuse = CHANNEL_IS_FULL});
    square._ChannelJoin(0, true);
    Finish();
    Play("tap Suqare01_Not_Enter_UserFull/One");
    ExpectIn(FieldType::Velmora, 0);

    Enter(square);
    // Here the player already has a channel. A refused change must bring them back to channel 1
    // instead of leaving them without any.
    Server().Spoil<ChannelJoin2Req>({.refuse = CHANNEL_IS_FULL});
    square._ChannelJoin(77, false);
    Finish();
    Play("tap Suqare01_Not_Enter_UserFull/One");
    ExpectIn(FieldType::Square, 1);

    Server().Spoil<ChannelLeave2Req>({.refuse = NIMBO_NOTEXISTDATA});
    Leave(GoHome);
    Play("tap QvGameServer_Error/One");
    ExpectIn(FieldType::Square, 1);

    // After a refusal the error window is already there when Leave returns. In this case it may
    // come later, so the script waits for it.
    Server().Spoil<ChannelLeave2Req>({.copies = 0});
    Leave(GoHome);
    Play("until QvGameServer_Error\n tap QvGameServer_Error/One\n wait 1");
    ExpectIn(FieldType::Square, 1);

    // By the time the hall refuses, the square has been left. Neither field is open to the player
    // then, so they must arrive at home.
    Server().Spoil<EnterGuildLoungeReq>({.refuse = NIMBO_NOTEXISTDATA});
    Leave(GoAssociation);
    Play("tap QvGameServer_Error/One");
    ExpectIn(FieldType::Velmora, 0);

    // No window is tapped here: the game must get over this spoiled join without the player's
    // help.
    Server().Spoil<ChannelJoin2Req>({.copies = 0});
    Enter(square);
    ExpectIn(FieldType::Square, 1);
    Leave(GoHome, "nobody");
    Play("back");
    ExpectIn(FieldType::Velmora, 0);

    Enter(square);
    Server().Spoil<ChannelJoin2Req>({.refuse = CHANNEL_IS_FULL});
    // Called directly because Enter would assert that the hall is the current manager, and this
    // trip must end at home.
    hall.GetGuildInfo(false);
    Finish();
    Play("tap Suqare01_Not_Enter_UserFull/One");
    ExpectIn(FieldType::Velmora, 0);
    // The hall itself let the player in and only its channel refused, so the game has to take
    // leave of the hall too. No earlier step of this test got into the hall, hence exactly one
    // request.
    EXPECT_EQ(CountAsked<LeaveGuildLoungeReq>(), 1);

    // Players can also leave a hall whose channel they couldn't join.
    Server().channels.isJoinable = false;
    Enter(hall);
    ExpectIn(FieldType::Association, 0);
    Leave(GoHome, "nobody");
    Play("back");
    ExpectIn(FieldType::Velmora, 0);
}

TEST_F(ChannelTrip, TheSquaresNoticeIsShownThereEvenWithoutAChannelButNotInTheHall) {
    Server().channels.notice = "Market day";
    Server().channels.isJoinable = false;
    Enter(*VtSquareMgr::Get());
    Play("expect Square_chat_List Market");
    // The hall's channel can be joined again, so an empty notice there can't be the result of a
    // failed join.
    Server().channels.isJoinable = true;
    Enter(*VtGuildMgr::Get());
    EXPECT_TRUE(VtGuildMgr::Get()->ChatWindow()->notice.empty());
}

TEST_F(ChannelTrip, AThoughtBalloonEndsWithTheFieldAndTheAvatarMovesOnArrival) {
    Avatar().SetDialogText(VtObjectHandler::eDialogKind::Idea, "Bread?", 100);
    // Makes sure that the balloon was visible at all. Otherwise the check after the trip would
    // also pass for a balloon that never appeared.
    Play("expect text:Bread?");
    Enter(*VtSquareMgr::Get());
    Play("expect !text:Bread?");
    // The avatar is looked up again on every pass. One that stood still for good would keep the
    // state stand01, and the wait would never succeed.
    Until([&] { return Avatar().SkelAnimControl()->CurrentAniStateName() != "stand01"; });
}

// The server may have forgotten a player, for instance because it was started again.
TEST_F(ChannelTrip, APlayerWhomTheServerForgotJoinsAgainOrComesHome) {
    VtSquareMgr& square = *VtSquareMgr::Get();
    // Only the server's side changes. The game still believes that it is in its channel and finds
    // out with its next request.
    const auto forget = [&] { Server().channels.LeaveAll(Player().playerId); };
    // Prepares one refusal for each of the next joins, so refuseJoins(2) spoils two of them.
    const auto refuseJoins = [&](int times) {
        while (times-- > 0) Server().Spoil<ChannelJoin2Req>({.refuse = Ref_CmdResult::NOT_JOINED_PLAYER});
    };
    Enter(square, 77);
    forget();
    square._SendMessageReq(SendMessageType::Message, "Hello?");
    Finish();
    ExpectIn(FieldType::Square, 77);
    // The line must not get lost while the game joins again: it has to be the last one in channel
    // 77.
    EXPECT_NE(Server().channels.Get(77).lines.back().jsonCsm.find("Hello?"), std::string::npos);

    forget();
    Leave(GoHome);
    ExpectIn(FieldType::Velmora, 0);

    Enter(square);
    // Just one join is refused, so a further one can succeed. The player must end up in channel 1,
    // not in 77.
    refuseJoins(1);
    square._ChannelJoin(77, false);
    Finish();
    ExpectIn(FieldType::Square, 1);

    forget();
    // Now both joins and the rejoin fail, which leaves no way back into a channel. The player must
    // come home.
    refuseJoins(2);
    Server().Spoil<ChannelRejoin2Req>({.refuse = Ref_CmdResult::NOT_JOINED_PLAYER});
    square._SendMessageReq(SendMessageType::Message, "Hello?");
    Finish();
    ExpectIn(FieldType::Velmora, 0);
}

TEST_F(ChannelTrip, AfterAPauseThePlayerIsInTheSameChannelOrAlone) {
    VtSquareMgr& square = *VtSquareMgr::Get();
    Enter(square, 77);
    // Walks away from the place of arrival, so that the tile compared after each pause shows that
    // the avatar wasn't simply put back at the entrance.
    Play("tap tile:23,14\nwait 5");
    const TileCoord here = AvatarTile();
    const auto pause = [&] {
        Play("pause 60");
        Finish();
        EXPECT_EQ(AvatarTile(), here);
    };
    pause();
    ExpectIn(FieldType::Square, 77);
    EXPECT_EQ(square.GetChannelPlayerIds().size(), Server().channels.Get(77).members.size());
    Server().channels.isJoinable = false;
    pause();
    ExpectIn(FieldType::Square, 0);
    EXPECT_TRUE(square.GetChannelPlayerIds().empty());
    // A pause that begins without a channel must work as well, before joining becomes possible
    // again.
    pause();
    Server().channels.isJoinable = true;
    pause();
    // After the time alone, the player gets channel 1 and not the earlier 77.
    ExpectIn(FieldType::Square, 1);
}

TEST_F(ChannelTrip, ALostConnectionKeepsTheSeatTheDraftAndTheOpenWindow) {
    VtSquareMgr& square = *VtSquareMgr::Get();
    Enter(square, 77);
    Play("tap tile:25,21\nwait 8");  // a bench
    const Text seat = std::to_string(square.FieldActionCtrlIndex);
    // Without a seat, the comparison of seats at the end would mean nothing, so the test stops
    // here.
    ASSERT_NE(seat, "-1");
    Play(R"(tap Square_chat_List/Field
            type "What I wanted to"
            open Postbox_main)");
    const auto breakOff = [&](int64_t channel) {
        Server().BreakConnections();
        Server().channels.LeaveAll(Player().playerId);
        // Waits in 100 short steps of 0.1 instead of once, so that even a brief input lock is
        // noticed. If the channel isn't reached in that time, ExpectIn below reports it.
        for (int i = 0; i < 100; ++i) {
            game.Wait(0.1);
            EXPECT_FALSE(VtUIGlobalCommon::Get()->IsAnyGlobalInputLock());
            if (Channel() == channel) break;
        }
        Finish();
        ExpectIn(FieldType::Square, channel);
        Play("expect Postbox_main\nexpect !QvGameServer_Error");
        EXPECT_EQ(square.ChatWindow()->chatInput->GetValue(), "What I wanted to");
    };
    breakOff(77);
    EXPECT_EQ(Server().channels.Get(77).seats[seat], Player().playerId);
    // By the time the player returns, the channel is full.
    Server().channels.Get(77).capacity = 0;
    breakOff(1);
}

TEST_F(ChannelTrip, TheHallGrowsWithItsGuildAndExpelledMembersAreSentHome) {
    VtGuildMgr& hall = *VtGuildMgr::Get();
    Enter(hall);
    const size_t zones = Field().ZoneDic.size();
    // Sends the player a push with this id and waits until the game has dealt with it, including a
    // change of field.
    const auto push = [&](int id) {
        Server().SendOnlinePush(Player().playerId, ParseJson("{\"pushDataId\":" + std::to_string(id) + "}"));
        game.Wait(1);
        Finish();
    };
    push(27);  // the guild has a new level
    Play("tap Guild_LevelUp/One");
    EXPECT_TRUE(Home().isInAssociation());
    EXPECT_EQ(Field().ZoneDic.size(), zones);
    EXPECT_GT(Home().GetFieldByFieldID(1)->ZoneDic.size(), 1u);
    // Starts to edit the hall, so that the expulsion comes in the middle of it. The trip home must
    // also end the editing.
    Play(R"(tap Guild_Hud_Group_RT/Decorate
            until Room_Hud_BottomEdit/EditSlot[1]
            tap Room_Hud_BottomEdit/Refresh
            expect Room_EditMode_Revert)");
    push(26);  // the player is expelled
    ExpectIn(FieldType::Velmora, 0);
    Play("expect !Room_EditMode_Revert");
}

TEST_F(ChannelTrip, PlayersWhoLeftAreGoneAfterALostConnectionOrANewLogin) {
    VtSquareMgr& square = *VtSquareMgr::Get();
    Enter(square);
    Channels::Channel& channel = Server().channels.Get(1);
    // A copy, because the member's entry is about to go.
    const Text gone = channel.members.begin()->first;
    Server().BreakConnections();
    // The member leaves while the connection is broken. The game can notice that only by comparing
    // its players with the server's list when it is back.
    Server().channels.Leave(channel, gone);
    game.Wait(5);
    Finish();
    ExpectIn(FieldType::Square, 1);
    EXPECT_FALSE(square.Players.GetChannelPlayer(gone));
    EXPECT_EQ(square.GetChannelPlayerIds().size(), channel.members.size());

    for (const eVtGameStatus newLogin : {eVtGameStatus::ReConnect, eVtGameStatus::ReLogin}) {
        VtGameStatus::Set(newLogin);
        Until([] { return VtGameStatus::Get() == eVtGameStatus::Playing; });
        Finish();
        ExpectIn(FieldType::Velmora, 0);
        // The manager is fetched anew, since the reference from before the login may no longer be
        // the current one.
        Enter(*VtSquareMgr::Get());
        ExpectIn(FieldType::Square, 1);
        // A listed player without a figure would be a leftover from before the login.
        for (const auto& [playerId, player] : VtSquareMgr::Get()->Players.ChannelPlayerInfos())
            EXPECT_TRUE(player->ObjectHandler) << playerId;
    }
    EXPECT_FALSE(VtGuildMgr::Get()->GuildInfo);
}

TEST_F(ChannelTrip, ANewMasterIsGreetedOnce) {
    // Sets the mark on the server before the hall is entered, since the greeting is expected on
    // arrival.
    ChangePlayer([](RequestContext& context) { MembershipOf(context).changedMaster = true; });
    Enter(*VtGuildMgr::Get());
    Play("tap Transfer_GuildMaster_Success/One");
    EXPECT_EQ(CountAsked<ConfirmChangedMasterReq>(), 1);
    Server().channels.LeaveAll(Player().playerId);  // so that the game has to join again
    // The greeting could come back on two occasions: when the game joins again because of this
    // message, and on the second visit below.
    VtGuildMgr::Get()->_SendMessageReq(SendMessageType::Message, "Hello?");
    Finish();
    Play("expect !Transfer_GuildMaster_Success");
    Leave(GoHome);
    Enter(*VtGuildMgr::Get());
    Play("expect !Transfer_GuildMaster_Success");
}
