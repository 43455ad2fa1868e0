// Tests what the server learns of the player's actions in the square and the guild hall.
#include "core/tasks/VtTask.h"
#include "game/channel/ChannelPlayerInfo.h"
#include "game/channel/VtGuildMgr.h"
#include "game/channel/VtSquareMgr.h"
#include "game/dress/CDChar.h"
#include "game/field/HomeTest.h"
#include "game/field/scenery/VtFieldSharedActionCtrl.h"
#include "game/GoToSquare.h"
#include "game/options/VtRequestGameOption.h"

namespace {

// Each test starts in the square. The helpers look up the channel and the player's entry on the
// server at every call, so they show the current state, but work only while the player is in a
// channel.
class ChannelActionsTest : public HomeTest {
protected:
    void SetUp() override {
        LogIn(Account::Rich);
        Play(GoToSquare);
    }
    Channels::Channel& Channel() { return Server().channels.Get(VtSquareMgr::Get()->m_CurChannelID); }
    PlayerInfo2& Me() { return *Server().channels.FindMember(Channel().id, Player().playerId); }
    // Seats are stored under their number as text, and only taken ones have an entry. If "1" and
    // "2" are taken, the result is 3. Nothing is reserved, so a second call returns the same seat
    // until somebody takes it.
    int32_t FindFreeSeat() {
        int32_t seat = 1;
        while (Channel().seats.Contains(std::to_string(seat))) ++seat;
        return seat;
    }
    // A seat without an entry is free, and counts as not taken by the player.
    bool IsSeated(int32_t seat) {
        const Text* sitting = Channel().seats.Find(std::to_string(seat));
        return sitting && *sitting == Player().playerId;
    }
    static VtFieldActionCtrl& Seat(int32_t index) { return *VtFieldSharedActionCtrl::GetActionCtrl(index); }
};

TEST_F(ChannelActionsTest, TheServerKnowsWhereThePlayerIs) {
    Avatar().Move({26, 9});
    Settle();
    EXPECT_EQ((TileCoord{Me().location->locationX, Me().location->locationY}), (TileCoord{26, 9}));
    // The second walk restarts the wait for the next SyncLocation2Req. Counted from the first
    // walk, 40 + 50 would be more than the 50 + 20 after which the request does come.
    Play("skip 40");
    Avatar().Move({24, 9});
    Play("wait 2\nskip 50");
    EXPECT_EQ(CountAsked<SyncLocation2Req>(), 0) << "the walk has already told the server where the player is";
    Play("skip 20");
    EXPECT_EQ(CountAsked<SyncLocation2Req>(), 1);
    Play("tap item:4123\nback");  // the tap puts the player in front of a stall, without a walk
    EXPECT_EQ((TileCoord{Me().location->locationX, Me().location->locationY}), AvatarTile());
}

TEST_F(ChannelActionsTest, EverythingArrivesInTheOrderInWhichThePlayerDoesIt) {
    // `hurry` doesn't wait for requests to finish, so chat lines and walks pile up while earlier
    // ones are still on their way. The order must hold all the same.
    Play(R"(line 0.4
            tap Square_chat_List/Field
            hurry type "one\n"
            hurry type "two\n"
            hurry type "three\n"
            wait 0.6
            hurry tap tile:24,9
            hurry tap tile:26,9
            hurry tap Square_chat_List/Field
            hurry type "four\n"
            wait 0.6
            hurry tap tile:23,14
            hurry tap tile:22,14
            hurry tap tile:21,14
            wait 5)");
    std::string said;
    // The channel also holds what others say, so only lines with the player's id count.
    for (const ChatMessage2& line : Channel().lines)
        if (const auto words = JsonMapper::ToObject<Message2Csm>(line.jsonCsm); words->senderId == Player().playerId)
            said += words->message + " ";
    EXPECT_EQ(said, "one two three four ");
    EXPECT_EQ((TileCoord{Me().location->locationX, Me().location->locationY}), (TileCoord{21, 14}));
    // The five taps on tiles form two groups, separated by the chat line "four". Each group needs
    // one request, for its last tile.
    EXPECT_EQ(CountAsked<SendAction2Req>(), 2) << "of several walks in a row the last is enough";
}

TEST_F(ChannelActionsTest, ThePlayerSitsDownOnceTheServerAllowsIt) {
    const int32_t seat = FindFreeSeat();
    Seat(seat).DoAttach(&Avatar(), ePlayType::AutoSetting);
    // The avatar must not sit before the server has replied.
    EXPECT_EQ(Avatar().DoAttachTargetCtrl(), nullptr);
    Settle();
    EXPECT_EQ(Avatar().DoAttachTargetCtrl(), &Seat(seat));
    EXPECT_TRUE(IsSeated(seat));

    // A change of the body replaces the figure, and the new one sits on the same seat.
    CDChar& look = *CDUser::Mine()->Char;
    // Switches to whichever of the two bodies the player doesn't have, so that it is a real
    // change.
    look.SetChar_ID(look.Char_ID() == 100 ? 200 : 100);
    VtObjectHandler::InitObjectAll(VtObjectHandler::eDisplay::MyChar);
    VtSquareMgr::Get()->DressChange_ModifyPlayer2Req();
    Settle();
    // Avatar() is called again because the earlier figure has been replaced.
    EXPECT_EQ(Avatar().DoAttachTargetCtrl(), &Seat(seat));
    EXPECT_EQ(CountAsked<ModifyPlayer2Req>(), 1);

    Avatar().Move({20, 9});
    Settle();
    EXPECT_FALSE(IsSeated(seat));
}

TEST_F(ChannelActionsTest, TheChannelLearnsANewNicknameAtOnce) {
    VtTask::Request(VtRequest::_ChangeNickName("Hazel", 0));
    Settle();
    EXPECT_EQ(Me().nickname, "Hazel");
    // The client's own list of players must change too, not only the server's entry.
    EXPECT_EQ(VtSquareMgr::Get()->Players.MyPlayerInfo()->PlayerInfo_.nickname, "Hazel");
}

TEST_F(ChannelActionsTest, AnAvatarThatWalksOnGivesItsSeatBack) {
    const int32_t seat = FindFreeSeat();
    Play("line 0.5");
    Seat(seat).DoAttach(&Avatar(), ePlayType::AutoSetting);
    // The avatar leaves before the reply to its seat request has come. The server may still grant
    // the seat, so the client has to give it back, or it would stay taken with nobody on it.
    Avatar().Move({26, 9});
    Settle();
    Play("wait 3");
    EXPECT_EQ(Avatar().DoAttachTargetCtrl(), nullptr);
    EXPECT_EQ(AvatarTile(), (TileCoord{26, 9}));
    EXPECT_FALSE(IsSeated(seat));
}

TEST_F(ChannelActionsTest, ALateRefusalOfASeatDoesNotStopWhatThePlayerDoesNow) {
    const int32_t taken = FindFreeSeat();
    Channel().seats.Set(std::to_string(taken), "somebody");  // on the player's screen, the seat is still free
    // Must come after the entry above, or it would find the same seat again.
    const int32_t other = FindFreeSeat();
    Play("line 1");
    // The refusal comes when the avatar is already walking, and must not keep it from reaching its
    // goal.
    Seat(taken).DoAttach(&Avatar(), ePlayType::AutoSetting);
    Avatar().Move({26, 9});
    Settle();
    EXPECT_EQ(AvatarTile(), (TileCoord{26, 9}));

    // Now the refusal of the first seat must not cancel the request for the second.
    Seat(taken).DoAttach(&Avatar(), ePlayType::AutoSetting);
    Seat(other).DoAttach(&Avatar(), ePlayType::AutoSetting);
    Settle();
    EXPECT_EQ(Avatar().DoAttachTargetCtrl(), &Seat(other));
    EXPECT_TRUE(IsSeated(other));
}

TEST_F(HomeTest, FurnishingTheGuildHallFreesThePlayersSeat) {
    LogIn(Account::Member);
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Guild
            until Guild_hud_main)");
    // Searches by the player's id, because the test doesn't know the number of the seat behind the
    // tile.
    const auto isSeated = [&] {
        const auto& seats = Server().channels.Get(VtGuildMgr::Get()->m_CurChannelID).seats;
        return std::ranges::any_of(seats, [&](const auto& seat) { return seat.second == Player().playerId; });
    };
    Play("tap tile:3,9\nwait 8");
    // Without this check, the test would also pass if the player had never sat down.
    EXPECT_TRUE(isSeated());
    Play(R"(tap Guild_Hud_Group_RT/Decorate
            tap Room_Hud_BottomEdit/Save
            until Guild_hud_main)");
    EXPECT_FALSE(isSeated());
}

TEST_F(HomeTest, OtherPlayersAreHiddenWhileTheGuildHallIsFurnished) {
    LogIn(Account::Member);
    // The steps are the whole test, as a step that fails ends it. Nell must be seen first, or her
    // absence would prove nothing. She must stay hidden after the long pause too, and return once
    // the layout is saved.
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Guild
            until player:Nell
            tap Guild_Hud_Group_RT/Decorate
            until !player:Nell
            pause 900
            wait 3
            expect !player:Nell
            tap Room_Hud_BottomEdit/Save
            until player:Nell)");
}

}  // namespace
