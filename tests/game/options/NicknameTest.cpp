/*
 * Checks a change of nickname from the input field to the server's data. A name first passes the
 * checks of the window, then two questions, and then the checks of the server, which also takes
 * the price. The tests use the window through scripts and compare the result with both the game's
 * profile and the server's player. Some of them go round the window, to see that the server
 * refuses bad names by itself or to test the price calculation alone.
 */
#include "core/tasks/VtTask.h"
#include "game/AnswerLocally.h"
#include "game/GameTest.h"
#include "game/options/CDNickNameChange.h"
#include "game/options/VtRequestGameOption.h"
#include "game/options/VtUIWindowNickNameChange.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/RefusalOf.h"
#include "generated/data/DBC_CharChangeData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/profile.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/window/VtUIMode.h"

class NicknameTest : public GameTest {
protected:
    // The quotes keep a name with a blank together as one argument of the script.
    void Type(const std::string& name) { Play("tap Profile_name_edit/Name\n type \"" + name + "\""); }
    void Ask(const std::string& name) {
        Type(name);
        Play("tap Profile_name_edit/Change");
    }
    // The two questions come in this order, and the request goes out after the second. A name that
    // the window itself refuses never gets this far, so Confirm() must not be called for it.
    void Confirm() { Play("tap Change_Nickname_Confirm/Ok\n tap Change_Nickname_FinalCheck/Ok"); }
};

TEST_F(NicknameTest, BadNamesAreRefusedAndCostNothing) {
    LogIn(Account::Known);  // so that the name Mori is taken
    LogIn(Account::Rich);
    Play("open Profile_name_edit");
    // Length is counted in characters, not bytes: the ten Korean syllables take 30 bytes in UTF-8
    // and are usable, while eleven Latin letters are too many and one is too few.
    for (const auto& [name, isUsable] :
         {std::pair{"a", false}, {"ab", true}, {"가나다라마바사아자차", true}, {"abcdefghijk", false}}) {
        Type(name);
        EXPECT_EQ(VtUIMode::WindowNickNameChange()->btnChange->GetUsable(), isUsable) << name;
    }

    // Names with reachesServer set pass the window and are refused after both questions. For
    // forbidden words the box shows the listed word, not the typed one: Admin is refused for
    // admin, and 운영자1 for the 운영자 in it.
    const struct {
        std::string name;
        bool reachesServer;
        std::string box, words;
    } cases[] = {{"a b", false, "Change_Nickname_Failed_Nick_Blank"},
                 {"a-b", false, "Change_Nickname_Failed_Nick_Letter"},
                 {"Zoé", false, "Change_Nickname_Failed_Nick_Letter"},
                 {"Mori", true, "Make_Account_Failed_Nick_Occupied"},
                 {"admin", true, "Make_Account_Failed_Nick_Equal", "admin"},
                 {"Admin", true, "Make_Account_Failed_Nick_Equal", "admin"},
                 {"운영자1", true, "Make_Account_Failed_Nick_Included", "운영자"}};
    for (const auto& one : cases) {
        Ask(one.name);
        if (one.reachesServer) Confirm();
        Play("expect " + one.box + " " + one.words + "\n tap " + one.box + "/One");
    }
    for (const char* name : {"a\nb", "[b]", "Zoé"}) {  // as a manipulated game might send them
        ChangeNicknameReq req;
        ChangeNicknameRes res;
        req.nickname = name;
        RefusalOf(game, req, &res);
        EXPECT_EQ(Ref_CmdResult(res.errorCode), Ref_CmdResult::INVALID_NICKNAME) << name;
    }
    EXPECT_EQ(CDUser::Mine()->Profile->NickName(), "Hana");
    EXPECT_EQ(Player().info->gameData->cashPay, 1000);
}

TEST_F(NicknameTest, ASecondTapOnTheFirstQuestionDoesNotPay) {
    LogIn(Account::Rich);
    Play("open Profile_name_edit");
    Ask("Haru");
    Play("hurry tap Change_Nickname_Confirm/Ok");
    Until([] { return VtUIGlobalCommon::Get()->IsHaveMsgBox(Ref_MessageBox::Change_Nickname_FinalCheck); });
    // The first tap comes as soon as the second question appears and must be ignored. Had it
    // counted, the box would be gone and the tap one second later would fail.
    Play(R"(hurry tap Change_Nickname_FinalCheck/Ok
            wait 1
            tap Change_Nickname_FinalCheck/Ok
            tap Change_Nickname_Reboot/One)");
}

TEST_F(NicknameTest, TheDeveloperModeTellsOfATakenName) {
    LogIn(Account::Rich);
    Play("open Profile_name_edit");
    VtNetwork::Kind = eVtNetworkKind::Client;
    // The refusal is planted before the request, because in this mode the game is answered locally
    // and no server looks for the name.
    RefuseLocally(Ref_CmdResult::DUP_USER_NICKNAME);
    VtTask::Request(VtRequest::_ChangeNickName("Toto", 0));
    Settle();
    StopAnsweringLocally();
    Play("expect Make_Account_Failed_Nick_Occupied");
}

TEST_F(NicknameTest, BothSidesCheckAndTakeThePrice) {
    // This is the server's own data, so a change here is unknown to the running game until the
    // server tells it.
    UserGameData& wallet = *Player().info->gameData;
    wallet.cashPay = 10;
    wallet.cashFree = 45;
    Play("open Profile_name_edit");
    // The server now has 10 + 19 = 29 gems, one less than the price of 30. The game still counts
    // 55 and lets the player confirm, so the refusal comes from the server.
    wallet.cashFree = 19;  // as if the player had spent gems on another device
    Ask("별지기7");
    Confirm();
    Play("tap NotEnough_Cash/Cancel");
    EXPECT_EQ(Player().info->profile->nickname, "Mori");

    wallet.cashFree = 45;
    Play("tap Profile_name_edit/Change");
    Confirm();
    Play("tap Change_Nickname_Reboot/One\n expect !Profile_name_edit");
    const CDProfile& profile = *CDUser::Mine()->Profile;
    EXPECT_EQ(profile.NickName(), "별지기7");
    // Paid gems go first: the price of 30 takes the 10 paid ones and 20 of the 45 free ones, which
    // leaves 25.
    EXPECT_EQ(profile.Cash_Pay(), 0);
    EXPECT_EQ(profile.Cash_Free(), 25);

    Play("open Profile_name_edit");
    Ask("Again");
    // With 25 gems the game itself knows that the price is too high, and says so after the first
    // question.
    Play("tap Change_Nickname_Confirm/Ok\n expect NotEnough_Cash");
}

TEST_F(NicknameTest, ASaleRoundsDown) {
    Start();
    // 30 percent off 25 would be 17.5, which becomes 17. A discount above 100 percent gives 0, not
    // a negative price. The price before the sale stays as it was.
    for (const auto& [price, percent, toPay] : {std::tuple{100, 30, 70}, {25, 30, 17}, {100, 100, 0}, {100, 120, 0}}) {
        DBC_CharChangeData row;
        row.IsSale = true;
        row.BuyPriceValue = price;
        row.SaleValue = percent;
        CDNickNameChange shown;
        shown.SetPrice(row);
        EXPECT_EQ(shown.PriceValue(), toPay);
        EXPECT_EQ(shown.PrevPriceValue(), price);
    }
}
