/*
 * Checks the developer tools: the masking of log lines, the log with its windows, the cheat
 * console, the local player database with its market, and the object inspector's helpers. The log
 * tests share a fixture that starts the game, selects the shown categories and empties the log, so
 * they see their own lines. The cheat and market tests switch the game to local play before
 * anything starts, then drive the windows by script and compare the player's belongings
 * afterwards.
 */
#include <thread>

#include "game/devtools/inspector/VtDebugMgr.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localdb/LocalTrade.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "game/devtools/log/Redact.h"
#include "game/devtools/log/VtDebugOutput.h"
#include "game/devtools/log/VtUIWindowConsoleLog.h"
#include "game/GameTest.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/market/CDCaptcha.h"
#include "generated/net/dbplayer.h"
#include "net/VtNetConstants.h"
#include "ui/window/VtUIMode.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(RedactTest, MasksSecretsAndWhatPlayersWrite) {
    // Each pair is a line and its masked form. An escaped quote doesn't end a value, as in ab\"c.
    // Free text may contain commas, so the message is masked up to the next key, "code =", while
    // the password ends at its comma. A list keeps one mask per entry. Where the quotes themselves
    // are escaped, the rest of the line is masked. The last two lines look similar to masked ones
    // but must stay readable.
    const std::pair<std::string_view, std::string_view> lines[] = {
        {"The bag has 12 items", "The bag has 12 items"},
        {"VtUIWindow.OnShowAfter Room_Hud_Menu", "VtUIWindow.OnShowAfter Room_Hud_Menu"},
        {R"({"accessToken":"ab\"c","gold":5})", R"({"accessToken":***,"gold":5})"},
        {"password = hunter2, gold = 5", "password = ***, gold = 5"},
        {R"({"chat" : "meet me at the well", "x":3})", R"({"chat" : ***, "x":3})"},
        {"GET /a?token=abc&page=2", "GET /a?token=***&page=2"},
        {"Bearer eyJhbGciOiJIUzI1NiIsInR5cCI6IkpXVCJ9 sent", "Bearer *** sent"},
        {"mail from hana@example.com", "mail from ***"},
        {"VtFriend.FindPlayerId: 1000003.orrin is no friend", "VtFriend.FindPlayerId: *** is no friend"},
        {"no file /data/players/1000003.orrin", "no file ***"},
        {"[ message = hello, come in, code = 3 ]", "[ message = ***, code = 3 ]"},
        {R"({"friends":["Hana","Bo"],"userId": 77, "gold": 5})", R"({"friends":[***,***],"userId": ***, "gold": 5})"},
        {R"(sent {\"password\":\"a b\"})", R"(sent {\***)"},
        {"TaskEnd [ VtRequest::_WriteComment = 0.066 ]", "TaskEnd [ VtRequest::_WriteComment = 0.066 ]"},
        {"no sprite art/furniture/item_10023_front_shadow", "no sprite art/furniture/item_10023_front_shadow"},
    };
    for (const auto& [line, shown] : lines) EXPECT_EQ(Redact(line), shown);
    // Broken texts must not crash Redact.
    for (const std::string_view broken : {"token=", "token:\"", "\"token\":\"a\\", "=", ""}) Redact(broken);
}

struct DebugLogTest : GameTest {
    DebugLogTest() {
        // The game starts first and Clear comes last, so that lines from the start don't get into
        // the tests' expectations.
        Start();
        VtDebug::BaseDrawMask = eVtDebug::Normal | eVtDebug::Network;
        VtDebugOutput::SetEnable(true);
        log = VtDebugOutput::Get();
        Settle();
        log->Clear();
    }
    // The mask is static and outlives the fixture, so it is reset for the tests that follow.
    ~DebugLogTest() override { VtDebug::BaseDrawMask = eVtDebug(0); }
    std::vector<std::string> Lines() const {
        std::vector<std::string> lines;
        for (const VtDebugOutput::LogData& line : log->GetLogs()) lines.push_back(line.message);
        return lines;
    }
    // Turns false once the log object is destroyed, which the test of the Close button relies on.
    Ref<VtDebugOutput> log;
};

TEST_F(DebugLogTest, KeepsTheLatestLinesOfShownCategories) {
    log->OnConsoleLog("from the engine", LogLevel::Log);
    log->OnConsoleLog("a warning", LogLevel::Warning);  // BaseDrawMask excludes warnings
    log->OnAddConsoleLog(eVtDebug::Normal | eVtDebug::Network, "two categories");
    // The newest line comes first, and each message carries its categories in front. The warning
    // is missing because of the mask.
    EXPECT_THAT(Lines(), ElementsAre("<Normal, Network>  two categories", "<Normal>  from the engine"));
    // The log keeps 256 lines and drops the oldest. After 300 more, the numbers 44 to 299 are
    // left, with 299 in front.
    for (int i = 0; i < 300; ++i) log->OnConsoleLog(std::to_string(i), LogLevel::Log);
    EXPECT_EQ(log->GetLogs().size(), 256u);
    EXPECT_EQ(log->GetLogs().front().message, "<Normal>  299");
}

TEST_F(DebugLogTest, TakesLinesOfOtherThreads) {
    std::thread([] {
        LogInfo("from a worker");
        VtDebug::Log(eVtDebug::Network, "the same");
    }).join();
    // The worker has ended by now, so both of its lines have been sent; Settle gives the log time
    // to take them in before they are read.
    Settle();
    EXPECT_THAT(Lines(), testing::Contains(HasSubstr("from a worker")));
    EXPECT_THAT(Lines(), testing::Contains("<Network>  the same"));
}

TEST_F(DebugLogTest, TheConsoleListsOldLinesAndAddsNewOnesWhileOpen) {
    for (int i = 1; i <= 60; ++i) VtDebug::Log(eVtDebug::Network, "request {0} for token=abc", i);
    // The lines were logged before the console opened, so it has to fetch them from the log. The
    // token must already be masked in what it shows.
    Play(R"(key F2
            key F5
            expect text:"request 60 for token=***"
            shot developer-console-lines.png)");
    VtUIWindowConsoleLog* console = VtUIMode::WindowConsoleLog();
    const size_t count = console->GetItemDatas().size();
    VtDebug::Log(eVtDebug::Normal, "one more");
    EXPECT_EQ(console->GetItemDatas().size(), count + 1);
    Play("tap Console_Log/Close");
    VtDebug::Log(eVtDebug::Normal, "unseen");
    // Closing empties the console's list, and a line logged afterwards must not fill it again.
    EXPECT_TRUE(console->GetItemDatas().empty());
}

// The buttons of the log's window aren't widgets and have no names, so the test taps at their positions.
TEST_F(DebugLogTest, TheButtonThatThrowsATestErrorLeavesTheLogOpen) {
    AllowError("Test Throw Exception");
    // The first tap opens the log's window and the second hits the button that throws. The error
    // is allowed beforehand because it is expected here.
    Play(R"(tap at:80,480
            tap at:100,1155)");
    EXPECT_TRUE(log);
    Play("tap at:614,1100");  // "Close"
    EXPECT_FALSE(log);
}

TEST_F(GameTest, CheatsChangeALocalPlayer) {
    game.isLocal = true;
    // In this raw string \n stays two characters, which the script types as the Enter that sends a
    // command. A command's parts are split by dots and its lists by commas:
    // item.1001,1031,8121.5,6,1 pairs ids with counts, so item 1001 gets 5. An amount that isn't a
    // number is refused.
    Play(R"(key F6
            tap popup_CheatConsole/Gold
            until popup_CheatConsole/Result "Done: GetGold"
            tap popup_CheatConsole/Input
            type "zoneopenall\n"
            until popup_CheatConsole/Result "Done: ZoneOpen"
            tap popup_CheatConsole/Input
            type "item.1001,1031,8121.5,6,1\n"
            until popup_CheatConsole/Result "Done: GetItem"
            tap popup_CheatConsole/Input
            type "gold.much\n"
            until popup_CheatConsole/Result "Nobody understands that."
            tap popup_CheatConsole/Input
            type "uexp.500\n"
            until popup_CheatConsole/Result "Done: AddUserExp"
            tap popup_CheatConsole/Close)");
    // Read before the level-up window is closed, so that the check below shows the points don't
    // change afterwards.
    const int32_t decoration = CDUser::Mine()->Profile->DecoPoint();
    Play(R"(until CHR_LevelUP_Result/Reward/Amount
            tap CHR_LevelUP_Result/Close
            until Room_Hud_Top/Cash 88       # a bundle and the new levels' reward
            compare                          # also the achievements that the cheats have advanced)");
    EXPECT_EQ(CDUser::Mine()->Profile->DecoPoint(), decoration);
    EXPECT_EQ(CDUser::Mine()->Profile->Gold(), 11'000);
    EXPECT_EQ(CDUser::Mine()->GetItemCurrentCount(1001, true), 5);
}

TEST_F(GameTest, LocalPlayersTradeOnTheMarket) {
    game.isLocal = true;
    Start();
    VtDBUser seller = LocalDB::MakeUser("Bora", VtNetConstants::StarTree_Red);
    LocalDB::AddMarketItem(seller, 1031, 2, 12);
    VtNetFunction::RegisterUserInfo("Bora", seller);
    const int32_t before = CDUser::Mine()->GetItemCurrentCount(1031, true);
    CDCaptcha::Get()->ResetPassed();  // otherwise the market would sometimes ask for a captcha
    // The seller's offer is 2 pieces at 12 each, so it is listed under One but not under Ten.
    // Buying it costs 24 and leaves 976 of 1'000 gold. The tutorials cover the windows on the
    // first visit and have to be tapped away.
    Play(R"(open Market_Main
            until Market_Main_Tutorial_01
            wait 2
            tap Market_Main_Tutorial_01/Shade
            wait 2
            tap Market_Main_Tutorial_02/Shade
            tap Market_Main/Tabs/Buy
            expect Market_Main/Word1         # a suggested word
            tap Market_Main/Tabs/Sell
            tap Market_Main/SignUp
            tap Market_Select/Slot/Frame
            wait 2
            tap Market_Ready_Tutorial/Shade
            tap Market_Ready/Offers
            expect !Market_Ready             # the list of offers replaces it
            tap Market_Sale_Info/Ten
            tap Market_Sale_Info/Refresh
            expect !Market_Sale_Info/OfferSlot
            tap Market_Sale_Info/One
            tap Market_Sale_Info/Refresh
            tap Market_Sale_Info/OfferSlot
            tap popup_Market_Sale_Info/Buy
            until Room_Hud_Top/Gold 976
            compare)");
    EXPECT_EQ(CDUser::Mine()->GetItemCurrentCount(1031, true), before + 2);
}

TEST(ObjectInspectorTest, ComparesCountsAndTurnsPages) {
    DOInfo info;
    info.IncreaseComponent(TypeOf<int32_t>());
    info.IncreaseComponent(TypeOf<float>());
    info.IncreaseComponent(TypeOf<float>());
    info.AddTexture(nullptr);
    // Sorting puts the highest count first, so float with 2 comes before int32_t with 1.
    info.Sorting();
    EXPECT_EQ(info.ComponentList[0].OutputString, "0 : float [ 2 ]");
    EXPECT_EQ(info.TexList[0].OutputString, "0 null [ 0 x 0, ,  ]");
    // A new round counts from the start and shows the old count beside the new one: 1->3, not 4.
    // That moves int32_t ahead of float, which keeps its 2.
    for (int i = 0; i < 3; ++i) info.IncreaseComponent(TypeOf<int32_t>());
    info.Sorting();
    EXPECT_THAT(info.ComponentList[0].OutputString, HasSubstr("[ 1->3 ]"));
    EXPECT_THAT(info.ComponentList[1].OutputString, HasSubstr("[ 2 ]"));
    EXPECT_THAT(info.ToXml(), HasSubstr("<DOInfo>\n  <InputIndex>2</InputIndex>\n  <ComponentList>"));

    // Pages count from 0, so 61 entries fill pages 0 to 3. A step past the last page leads to the
    // first, and one below the first, here 1 - 10, leads to the last.
    const int32_t last = VtDebugMgr::GetLastPage(61);
    EXPECT_EQ(last, 3);
    EXPECT_EQ(VtDebugMgr::StepPage(3, 1, last), 0);
    EXPECT_EQ(VtDebugMgr::StepPage(1, -10, last), 3);
    EXPECT_EQ(VtDebugMgr::GetHideFlagsString(VtDebugMgr::eHideFlags(3)), "None, DontUnload, FromBundle");
}

}  // namespace
