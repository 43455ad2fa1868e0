// Tests how the game recovers from logins on another device, failed requests and lost connections.
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/device/Files.h"
#include "game/GameTest.h"
#include "game/GoToSquare.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/quest/board/VtRequestBoard.h"
#include "game/shop/market/VtRequestMarket.h"
#include "game/social/guestbook/VtRequestGuestBook.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/player.h"
#include "generated/net/session.h"
#include "generated/net/shop.h"
#include "ui/common/VtUIGlobalCommon.h"

using FailedRequestTest = GameTest;

// Both bodies report status 200, so the login isn't refused. The first has no content at all, and
// the second has content without a player. The client must notice the gap itself, and fall back to
// GameServerConnect.
TEST_F(FailedRequestTest, ALoginWithoutAPlayerFails) {
    AllowError("");
    for (const char* body : {R"({"status":200,"desc":""})", R"({"status":200,"desc":"","content":{"utcNow":5}})"}) {
        Start();
        // The spoiled answer is set up before the status changes to ReConnect, because that change
        // starts the login that has to meet it.
        Server().Spoil<Login2Req>({.body = body});
        VtGameStatus::Set(eVtGameStatus::ReConnect);
        Play("until text:4001");
        EXPECT_EQ(VtGameStatus::Get(), eVtGameStatus::GameServerConnect);
        Play("restart");
    }
}

TEST_F(FailedRequestTest, AChangeThatTheServerCannotStoreIsRefused) {
    AllowError("can't be written");
    LogIn(Account::Rich);
    Play(R"(open Profile_name_edit
            tap Profile_name_edit/Name
            type Haru
            tap Profile_name_edit/Change
            tap Change_Nickname_Confirm/Ok)");
    // The gems are read before the last confirmation, so the comparison at the end shows whether
    // the refused change has cost anything.
    const int64_t gems = CDUser::Mine()->Profile->Cash();
    // Space runs short only now, so the steps up to here aren't affected and the refusal falls on
    // the change of name itself.
    Files::PretendFreeSpace(1000);
    Play("tap Change_Nickname_FinalCheck/Ok\n until text:저장하지");
    EXPECT_EQ(Player().info->profile->nickname, "Hana");
    // The shortage has to end before the restart. The name and the gems are then checked in a
    // client that has started anew, not in one that may still hold its old values.
    Files::PretendFreeSpace(std::nullopt);
    Play("restart");
    EXPECT_EQ(CDUser::Mine()->Profile->NickName(), "Hana");
    EXPECT_EQ(CDUser::Mine()->Profile->Cash(), gems);
}

TEST_F(FailedRequestTest, AnUnansweredPurchaseLoadsThePlayerAgain) {
    AllowError("GameServerError");
    Start();
    Player().info->gameData->gold = 77;  // the server has already taken the price of the purchase
    // No purchase is sent. The test hands the timeout straight to the common handler, together
    // with the type of a purchase's reply.
    VtGlobalGameStatusMgr::Get()->GameServer_PostCommonResult(TypeOf<BuyGoodsRes>(),
                                                              Ref_CmdResult::GAMESERVER_CALLBACK_TIMEOUT);
    Play("until text:110\n tap text:확인");
    // Only the server's player was given 77 gold, so the client can show this number only after it
    // has loaded the player again. The status alone would prove too little, as it may be Playing
    // before the reload begins.
    Until([] { return VtGameStatus::Get() == eVtGameStatus::Playing && CDUser::Mine()->Profile->Gold() == 77; });
}

// A server may refuse logins while it starts, or until the player's token has been renewed.
TEST_F(FailedRequestTest, AServerThatRefusesTheNextLoginsIsAskedAgain) {
    // Prepares one refusal with 401 and one with 500 before it cuts the line, so that the logins
    // after the cut run into both.
    const auto loseLine = [this] {
        for (const int status : {401, 500})
            Server().Spoil(StandInGameServer::appLogin, {.refuse = Ref_CmdResult(status)});
        Play("line dead\n wait 20");
    };
    Play(R"(tap Room_Hud_Menu/Decorate
            until Room_Hud_BottomEdit
            tap item:4107
            tap Room_Menu_Focus_Edit/Keep)");
    // The line is lost between the edit and the tap on Save, so saving has to get through the
    // refused logins. The second call below does the same to a chat message.
    loseLine();
    Play("tap Room_Hud_BottomEdit/Save\n until Room_Hud_Menu\n expect !item:4107");
    Play(GoToSquare);
    loseLine();
    Play(R"(tap Square_chat_List/Field
            type "Hello!\n"
            until Square_chat_List Hello!)");
}

TEST_F(FailedRequestTest, RequestsThatFailTogetherShowOneBox) {
    AllowError("GameServerError");
    Start();
    // Both results are posted with no frame between them, so the second arrives while the first is
    // still being dealt with.
    for (const Ref_CmdResult result : {Ref_CmdResult::GUILD_MEMBER_NOT_BELONG, Ref_CmdResult::NOT_ENOUGH_PRICE})
        VtGlobalGameStatusMgr::Get()->GameServer_PostCommonResult(TypeOf<BuyGoodsRes>(), result);
    // One tap has to be enough. A second box that waited behind the first would make the last
    // expectation fail.
    Play("tap QvGameServer_Error/One\n expect !QvGameServer_Error");
}

// Another device has logged in while this one had no connection.
TEST_F(FailedRequestTest, ThePlayerIsToldOnceThatAnotherDeviceIsLoggedIn) {
    AllowError("GameServerError");
    Start();
    // Only the server's record changes, and no kick is pushed. The client can therefore learn of
    // the other device only through the requests below.
    Player().deviceId = "tablet";
    VtTask::Request(VtRequest::GetGuestBook_UnreadCount());
    VtTask::Request(VtRequest::_Get_Request_List(false));
    VtTask::Request(VtRequest::_Get_Market_News());
    Play("until Login_Conflict\n wait 3");
    EXPECT_EQ(VtUIGlobalCommon::Get()->GetMsgBox().size(), 1u);
    // The client must not take the session back by itself while the player is being told.
    EXPECT_EQ(Player().deviceId, "tablet");
}

TEST_F(FailedRequestTest, AfterAPauseTheGameTakesTheSessionBackFromAnotherDevice) {
    // Does what a login on the tablet would do: the push goes to the old device, and the server's
    // record names the new one.
    const auto playOnTablet = [this] {
        Server().Push(Player().playerId, "push://v1/kick/KickUserGsm", R"({"reason":0,"deviceId":"tablet"})");
        Player().deviceId = "tablet";
    };
    // With "line 3", the connection is so slow that the push is still on its way when the game pauses.
    for (const char* line : {"line good", "line 3"})
        for (const char* place : {"expect Room_Hud_Menu", GoToSquare}) {
            Play(place);
            Play(line);
            playOnTablet();
            Play("pause 1\nwait 3\nline good");
            // Waits for both sides: the server must name this device again, and the client must be
            // back in play. Either could come true before the other.
            Until([&] {
                return Player().deviceId == Platform().deviceId && VtGameStatus::Get() == eVtGameStatus::Playing;
            });
            Play("expect !Login_Conflict");
        }
    // The same kick without a pause, for contrast: now the player is told, and the session isn't
    // taken back silently.
    playOnTablet();
    Play("until Login_Conflict");
}

TEST_F(FailedRequestTest, ANewConnectionClosesTheQuestionsThatAreOpen) {
    Start();
    // Opens one box by its id and one with free text, since both kinds have to disappear when the
    // game connects anew.
    VtString::MsgBox(Ref_MessageBox::Do_Reform_Confirm);
    VtString::MsgBoxOkCancel("Another tree?");
    Play("expect Do_Reform_Confirm\nuntil MessageBox/Ok");
    VtGameStatus::Set(eVtGameStatus::ReConnect);
    Until([] { return VtGameStatus::Get() == eVtGameStatus::Playing; });
    Play("expect !Do_Reform_Confirm\nexpect !MessageBox");
}

// An empty answer means success. The client then changes only what it asked the server to change.
TEST_F(FailedRequestTest, AnEmptyAnswerTakesNothingElseAway) {
    LogIn(Account::Rich);
    // The failure is ordered just before the tap on Remove, so that the windows opened earlier
    // still get normal answers.
    Play(R"(open Profile_Main
            tap Profile_Main/Third
            fail empty
            tap Profile_Photo_Preview/Remove
            wait 1)");
    const CDProfile& profile = *CDUser::Mine()->Profile;
    EXPECT_EQ(profile.Profile3Url(), "");
    EXPECT_EQ(profile.MainProfileUrlIdx(), 2);
    // The main picture is compared with the server's own record, so a client that cleared it along
    // with the third would be caught.
    EXPECT_EQ(profile.MainProfileUrl(), Player().info->profile->profileUrl);
}

TEST_F(FailedRequestTest, APhotoThatWasDeletedWithoutAnAnswerGoesAtTheNextTry) {
    LogIn(Account::Rich);
    // With "fail silent" the first removal gets no answer, and the client shows an error. The
    // photo is already gone from the server at the second tap, which must still clear it in the
    // client.
    Play(R"(open Profile_Main
            tap Profile_Main/Third
            fail silent
            tap Profile_Photo_Preview/Remove
            until QvGameServer_Error
            tap QvGameServer_Error/One
            tap Profile_Photo_Preview/Remove
            wait 1)");
    EXPECT_EQ(CDUser::Mine()->Profile->Profile3Url(), "");
}
