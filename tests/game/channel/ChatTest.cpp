// The chats of the square and the guild hall: which lines are listed, in which order, what the view shows, and when a
// player who talks too much must pause.
#include "data/text/VtString.h"
#include "engine/ui/Label.h"
#include "engine/ui/UIInput.h"
#include "game/channel/ChannelPlayerInfo.h"
#include "game/channel/chat/CDSquareChat.h"
#include "game/channel/chat/VtUIWindowSquareChat.h"
#include "game/channel/VtGuildMgr.h"
#include "game/field/HomeTest.h"
#include "game/player/CDProfile.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Ref_GameString.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIMode.h"

namespace {

// Checks the chat window mostly by handing lines to it directly and reading its rows back. SetUp
// goes to the square and clears the chat, so that only the test's own lines are counted. Hear
// builds a line as if another player had said it, and Lines returns the rows from top to bottom as
// plain text. Later tests send through the input field instead, and the last one visits the guild
// hall with the plain HomeTest fixture.
class ChatTest : public HomeTest {
protected:
    void SetUp() override {
        LogIn(Account::Rich);
        Play(R"(tap Room_Hud_Menu/Menu
                tap Room_Hud_Menu/Square
                until Square_chat_List)");
        Chat().ClearChatList();
    }
    static VtUIWindowSquareChat& Chat() { return *VtUIMode::WindowSquareChatlist(); }
    // The nickname equals the id, so Hear(10, "ten") is listed as "ann:ten". A test passes the
    // player's own id to say something in their name.
    static void Hear(int64_t number, const Text& words, bool isFetched = false, const Text& playerId = "ann") {
        PlayerInfo2 member;
        member.playerId = playerId;
        member.nickname = playerId;
        Message2Csm line;
        line.messageId = number;
        line.senderId = playerId;
        line.message = words;
        Chat().AddChatMessage_New(line, ChannelPlayerInfo(member, playerId), isFetched);
    }
    static std::vector<std::string> Lines() {
        std::vector<VtUILayout::Item> items = Chat().m_SlotLayout->GetLayoutItems();
        // The rows are sorted by their position on the screen, so the result doesn't depend on the
        // order in which the layout holds them.
        std::ranges::stable_sort(items, {}, [](const VtUILayout::Item& item) { return item->mViewRect.y; });
        std::vector<std::string> lines;
        for (const VtUILayout::Item& item : items)
            if (const auto* row = item->GetDrawData<VtUILayoutChatSlot::ChatSlotData>())
                lines.push_back(Label::StripMarks(row->chat.message));
        return lines;
    }
};

TEST_F(ChatTest, EachLineIsListedOnceInTheOrderOfTheNumbers) {
    // Eight lines are heard, but 12 and 14 come twice, which leaves six. With the notice there are
    // seven. The notice has no number and keeps its place behind 14, while 13 is still put in
    // front of 14.
    Hear(10, "ten");
    Hear(14, "fourteen");
    Chat().AddChatMessage("A notice");
    Hear(12, "twelve", true);
    Hear(11, "eleven", true);
    Hear(12, "twelve", true);
    Hear(14, "fourteen");
    Hear(13, "late");
    Hear(15, "[-][FF0000]x" + std::string(200, 'y'));
    const std::vector<std::string> lines = Lines();
    ASSERT_EQ(lines.size(), 7u);
    EXPECT_EQ(
        std::vector(lines.begin(), lines.end() - 1),
        (std::vector<std::string>{"ann:ten", "ann:eleven", "ann:twelve", "ann:late", "ann:fourteen", "A notice"}));
    EXPECT_TRUE(lines.back().ends_with("yyy..."));
    // Lines strips working colour marks. The mark can be found here only if the chat has turned it
    // into ordinary text.
    EXPECT_NE(lines.back().find("FF0000]x"), std::string::npos) << "a player has coloured the chat";
}

TEST_F(ChatTest, ALongNoticeTakesSeveralRows) {
    // Has no space at which a row could end, so it must be cut: 75 characters become a row of 70
    // and one of 5. It also starts a row of its own, which leaves "are cleaned." short.
    const std::string unbroken(75, 'x');
    Chat().AddWrittenNotice("The square closes tonight at ten for half an hour, while the lamps are cleaned. " +
                            unbroken);
    EXPECT_EQ(Lines(), (std::vector<std::string>{"The square closes tonight at ten for half an hour, while the lamps",
                                                 "are cleaned.", unbroken.substr(0, 70), "xxxxx"}));
}

TEST_F(ChatTest, NewLinesAreShownAfterTheChatServiceHasRestarted) {
    Hear(1, "one");
    Hear(2, "two");
    // The last number matches the list, so nothing changes. The 0 below is smaller than the
    // numbers listed, which means that counting has begun again. The old lines must go then, or
    // the new number 1 would be dropped as a duplicate.
    Chat().CatchUp(2);
    EXPECT_EQ(Lines().size(), 2u);
    Chat().CatchUp(0);
    Hear(1, "one anew");
    EXPECT_EQ(Lines(), std::vector<std::string>{"ann:one anew"});
}

TEST_F(ChatTest, TheLastHundredAreListedAndReadingOlderOnesIsNotDisturbed) {
    // Of 150 lines the oldest 50 are dropped, so the list runs from 51 to 150.
    for (int i = 1; i <= 150; ++i) Hear(i, std::to_string(i));
    EXPECT_EQ(Lines().size(), 100u);
    EXPECT_EQ(Lines().front(), "ann:51");
    Play("wait 0.2");
    EXPECT_FALSE(CDSquareChat::Get()->IsShowScrollDownBtn());

    VtUILayoutScrollView& view = *Chat().m_SlotLayout;
    const auto topLine = [&] {
        for (const VtUILayout::Item& item : view.GetLayoutItems())
            if (const auto* row = item->GetDrawData<VtUILayoutChatSlot::ChatSlotData>(); row && item->mVisible())
                return row->chat.messageId;
        return int64_t(0);
    };
    Chat().FocusLayoutRect(100);
    Play("wait 0.2");
    const int64_t read = topLine();
    EXPECT_LT(read, 101);
    EXPECT_TRUE(CDSquareChat::Get()->IsShowScrollDownBtn());
    // With 100 lines already listed, this one pushes out the oldest. The line at the top of the
    // view must stay the same all the same.
    Hear(151, "while the player reads");
    Play("wait 0.2");
    EXPECT_EQ(topLine(), read);
    // The player's own line does move the view to the end, where the top line is one of the
    // latest.
    Hear(152, "my own", false, CDUser::Mine()->Profile->UserID());
    Play("wait 0.2");
    EXPECT_GT(topLine(), 140);
    EXPECT_FALSE(CDSquareChat::Get()->IsShowScrollDownBtn());
}

TEST_F(ChatTest, APlayerWhoSaysTooMuchMustWaitForFiveMinutes) {
    const auto say = [&] {
        Chat().chatInput->SetValue("hi");
        const size_t before = Lines().size();
        Chat().ChatSendMessage();
        const std::vector<std::string> lines = Lines();
        // A refusal adds the notice as the last line. If the number of lines is unchanged, there
        // was none, and lines.back() isn't called on a list that may be empty.
        const bool isSent = lines.size() == before || lines.back() != VtString::Get(Ref_GameString::Chat_Too_Tired);
        EXPECT_EQ(Chat().chatInput->GetValue(), isSent ? "" : "hi");
        return isSent;
    };
    for (int i = 0; i < 8; ++i) EXPECT_TRUE(say()) << i;
    EXPECT_FALSE(say());
    // The attempt after 290 seconds must not start the pause anew: 290 + 11 = 301 seconds are just
    // over five minutes from the first refusal.
    Play("skip 290");
    EXPECT_FALSE(say());
    Play("skip 11");
    EXPECT_TRUE(say());
}

TEST_F(ChatTest, ALineThatCannotBeSentReturnsToTheInput) {
    const auto say = [&](const std::string& words) {
        Play("tap Square_chat_List/Field\nhurry type \"" + words + "\\n\"");
    };
    Server().channels.isJoinable = false;
    Server().Spoil<SendMessage2Req>({.refuse = Ref_CmdResult::CHAT_BAD_REQUEST});
    say("Anybody here?");
    Play("heard chat");
    // The input is emptied on sending, before the answer is known. The words come back only with
    // the error.
    EXPECT_EQ(Chat().chatInput->GetValue(), "");
    Play("until QvGameServer_Error\ntap QvGameServer_Error/One");
    EXPECT_EQ(Chat().chatInput->GetValue(), "Anybody here?");

    Play("line 1");
    Server().Spoil<SendMessage2Req>({.refuse = Ref_CmdResult::CHAT_BAD_REQUEST});
    say("Hello?");
    // Something new is in the input before the refusal is dealt with.
    Play("hurry type Well");
    Play("until QvGameServer_Error\ntap QvGameServer_Error/One");
    EXPECT_EQ(Chat().chatInput->GetValue(), "Well") << "the refused line must not replace what the player types now";
}

TEST_F(HomeTest, TheLargestChatHidesTheMenusUntilTheNextVisit) {
    LogIn(Account::Member);
    const std::string enter = R"(tap Room_Hud_Menu/Menu
                                 tap Room_Hud_Menu/Guild
                                 until Guild_hud_main)";
    Play(enter);
    // Opening and closing another window must not bring the menus back while the chat has its
    // largest size.
    Play(R"(tap Guild_Chat/More
            expect !Guild_hud_main
            open Guild_Member_Main
            back
            expect Guild_Chat
            expect !Guild_hud_main)");
    VtGuildMgr::Get()->_ChannelLeave("", VtFieldActionCtrl::eActionType::GoHome, Ref_FieldGroup::Max);
    Play("until Room_Hud_Menu");
    // The script waits for Guild_hud_main, so it gets through only if the menus are visible again
    // on the second visit.
    Play(enter);
    Play("tap Guild_Chat/More");
}

}  // namespace
