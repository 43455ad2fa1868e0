// Tests message boxes: their buttons, the Back key, and the callbacks that get the player's answers.
#include "CommonScreen.h"
#include "core/diagnostics/VtUtilCrash.h"
#include "core/scene/VtUtilTemplate.h"
#include "core/settings/Constants.h"
#include "core/state/VtGameStatus.h"
#include "engine/ui/Button.h"
#include "engine/ui/DragItem.h"
#include "engine/ui/Panel.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_GameString.h"
#include "ui/widgets/VtUITouchHider.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Opens message boxes in every way the game does and answers them by tap, by direct call or with
// the back key. Ask and Note put the answers into the shared list `answers`, so a test can tell a
// box that was answered from one that only closed. Boxes leave in two steps: an answer counts at
// once, and the object disappears some frames later, which is why many checks come both before and
// after a Run. Some tests add back-key buttons behind the boxes to see who gets the key.
struct VtUIMessageBoxTest : CommonScreen {
    void TearDown() override {
        // These values are global. They are reset here so that a test that breaks off halfway
        // doesn't pass them on to the next one.
        Hooks::areBundlesReady = nullptr;
        Constants::IsStartTutorial = false;
        VtGameStatus::Set(eVtGameStatus::None);
        CommonScreen::TearDown();
    }
    // The captions of a box's visible buttons, from left to right.
    static std::vector<std::string> Captions(const VtUIMessageBox& box) {
        std::vector<std::string> captions;
        for (Button* button : box.GetNode().GetAllBelow<Button>())
            captions.push_back(button->GetBelow<Label>()->GetText());
        return captions;
    }
    // A button behind the message boxes. The Back key can press this button.
    Button& AddBackButton(int depth, int& presses) {
        // Each button has a panel of its own, because the depth decides which of several buttons
        // gets the back key.
        Node& panel = Node::Create("Panel", &VtUIGlobalWindowMgr::Get()->GetHudCamera()->GetNode());
        panel.Add<Panel>().SetDepth(depth);
        Node& node = Node::Create("Back", &panel);
        node.Add<UIWidget>().SetSize({300, 300});
        node.Add<FlatBoxCollider>();
        Button& button = node.Add<Button>();
        // Keeps a reference, so the counter must live as long as the button.
        button.onClick.Add([&presses] { ++presses; });
        node.Add<VtUIBackButtonHandler>();
        return button;
    }
};

}  // namespace

TEST_F(VtUIMessageBoxTest, EachKindHasItsButtonsAndAnswers) {
    struct Case {
        BoxKind kind;
        std::vector<std::string> captions;
        std::vector<Result> results;
    };
    // Captions and results run in parallel from left to right: in a YesNoCancel box button 1 reads
    // "아니요" and answers No.
    const Case cases[] = {
        {BoxKind::Ok, {"확인"}, {Result::OkYes}},
        {BoxKind::Cancel, {"취소"}, {Result::Cancel}},
        {BoxKind::OkCancel, {"취소", "확인"}, {Result::Cancel, Result::OkYes}},
        {BoxKind::YesNoCancel, {"취소", "아니요", "확인"}, {Result::Cancel, Result::No, Result::OkYes}}};
    for (const Case& test : cases)
        for (size_t i = 0; i < test.results.size(); ++i) {
            answers.clear();
            // Box and callback are made anew for each button, since one answer uses up the box.
            // The Ref turns empty when the box is gone.
            const Ref<VtUIMessageBox> box = Ask(test.kind, "?");
            ASSERT_TRUE(box);
            Run(10);
            EXPECT_EQ(Captions(*box), test.captions);
            EXPECT_EQ(box->m_MessageText->GetFinalAlpha(), 1);  // even if the box is reused after it has faded out
            Button* button = box->GetNode().GetAllBelow<Button>()[i];
            Tap(button);
            Tap(button);  // the second tap is ignored
            EXPECT_THAT(answers, ElementsAre(test.results[i]));
            Run(10);
            EXPECT_FALSE(box);
            EXPECT_TRUE(common->GetMsgBox().empty());
        }
}

TEST_F(VtUIMessageBoxTest, AQuestionIsAskedOnceAtATime) {
    const Ref<VtUIMessageBox> first = common->MsgBox(Ref_MessageBox::Item_Sell_Ask, Note());
    ASSERT_TRUE(first);
    // The same question is refused while it is open, and so is a box of another origin with the
    // same text, as the next line shows.
    EXPECT_FALSE(common->MsgBox(Ref_MessageBox::Item_Sell_Ask, Note()));
    EXPECT_FALSE(Ask(BoxKind::OkCancel, first->CurrentOutputString()));
    const Ref<VtUIMessageBox> second = Ask(BoxKind::Ok, "Hello");
    ASSERT_TRUE(second);
    // Each box takes two depths, one for its panel and one for the keys: 1000 and 1001, then 1002
    // and 1003.
    EXPECT_EQ(first->Get<Panel>()->GetDepth(), 1000);
    EXPECT_EQ(first->KeyDepth(), 1001);
    EXPECT_EQ(second->Get<Panel>()->GetDepth(), 1002);
    // After an answer, the same question can be asked again at once. The new box is in front of all others.
    first->OnButtonOk();
    const Ref<VtUIMessageBox> again = common->MsgBox(Ref_MessageBox::Item_Sell_Ask, Note());
    ASSERT_TRUE(again);
    // The first box is still closing and the second lies at 1002 and 1003, so the new one gets
    // 1004 for its panel and 1005 for its keys.
    EXPECT_EQ(again->KeyDepth(), 1005);
    Run(10);
    EXPECT_FALSE(first);
    EXPECT_TRUE(common->IsHaveMsgBox(again.Get()) && common->IsHaveMsgBox(second.Get()));
    EXPECT_THAT(answers, ElementsAre(Result::OkYes));
}

TEST_F(VtUIMessageBoxTest, WhatCantBeShownOpensNothing) {
    // Without the bundles only the texts of Ref_FreeBundleString can be shown. The other three
    // sources must refuse and not open an empty box.
    Hooks::areBundlesReady = [] { return false; };
    EXPECT_FALSE(common->MsgBox(Ref_MessageBox::Item_Sell_Ask, Note()));
    EXPECT_FALSE(common->MsgBox(Ref_GameString(1), Note()));
    EXPECT_FALSE(common->MsgBox(Ref_CmdResult::NIMBO_INITIALIZATIONFAILED, Note()));
    EXPECT_TRUE(common->MsgBox(Ref_FreeBundleString::Game_Quit_Ask, Note()));
    Hooks::areBundlesReady = nullptr;
    EXPECT_FALSE(common->MsgBox(Ref_FreeBundleString(5), Note()));
    EXPECT_FALSE(Ask(BoxKind::InputOkCancel, "Name?"));
    EXPECT_FALSE(Ask(BoxKind::Max, "?"));
    // Only the question about quitting has opened. The refused calls must not answer their
    // callbacks either.
    EXPECT_EQ(common->GetMsgBox().size(), 1u);
    EXPECT_THAT(answers, IsEmpty());
}

TEST_F(VtUIMessageBoxTest, ABoxClosesAlsoWhenItsCallbackThrows) {
    common
        ->MsgBox(Ref_MessageBox::Item_Sell_Ask,
                 [](VtUIMessageBox*, Type_MessageBoxResult) { throw std::runtime_error("a fault in the caller"); })
        ->OnButtonOk();
    // Reaching this line already shows that the exception doesn't get out of OnButtonOk.
    Run(10);
    EXPECT_FALSE(common->IsHaveMsgBox(Ref_MessageBox::Item_Sell_Ask));
}

TEST_F(VtUIMessageBoxTest, ARoutineThatWaitsForABoxAlwaysGoesOn) {
    // The routine runs for as long as its box is open, so the handle tells whether somebody is
    // still waiting.
    const auto open = [&] { return common->Start(common->_MsgBox(Ref_FreeBundleString::Game_Quit_Ask, Note())); };
    const RoutineHandle waiting = open();
    EXPECT_TRUE(waiting.IsRunning());
    EXPECT_FALSE(open().IsRunning());  // the same question can't be open twice
    // If a box closes without an answer, the wait ends, but the callback isn't called.
    common->GetMsgBox(Ref_FreeBundleString::Game_Quit_Ask)->CloseMsgBox();
    Run(10);
    EXPECT_FALSE(waiting.IsRunning());
    // An empty callback is allowed. The answer to this box must not reach the callback of the one
    // that closed before.
    common->MsgBox(BoxKind::Ok, "Another", true, {})->OnButtonOk();
    EXPECT_THAT(answers, IsEmpty());
}

TEST_F(VtUIMessageBoxTest, AQuestionThatWasPutAsideComesBackForSomebodyElse) {
    int asides = 0;
    const Ref<VtUIMessageBox> box =
        common->MsgBox(BoxKind::OkCancel, "?", true, {}, [&](VtUIMessageBox*, Result) { ++asides; });
    Run(10);
    // Hiding the box is not an answer, so it must still be there to be shown again.
    box->GetNode().SetActive(false);
    Run(2);
    // Replaces the callback. The answer goes to the new one, and the one given at the opening is
    // not called.
    box->Show(Note());
    Run(2);
    Tap(box->m_Type2_Button_Cancel.Get());
    EXPECT_THAT(answers, ElementsAre(Result::Cancel));
    EXPECT_EQ(asides, 0);
    Run(10);
    EXPECT_TRUE(common->GetMsgBox().empty());
}

TEST_F(VtUIMessageBoxTest, LowerLibrariesUseTheSameBoxes) {
    bool isYes = false;
    ASSERT_TRUE(VtUIGlobalCommon::AskRetry(Ref_CmdResult::NIMBO_INITIALIZATIONFAILED, [&](bool yes) { isYes = yes; }));
    // The box is the general question about retrying, whatever result code was passed in.
    common->GetMsgBox(Ref_MessageBox::Network_Unstable_Retry)->OnButtonOk();
    EXPECT_TRUE(isYes);
    int quits = 0;
    ASSERT_TRUE(Hooks::showQuitMessage(6001, [&] { ++quits; }));
    VtUIMessageBox* last = common->GetMsgBox(Ref_FreeBundleString::GameClientException);
    EXPECT_NE(last->m_MessageText->GetText().find("6001"), std::string::npos);
    last->OnButtonOk();
    EXPECT_EQ(quits, 1);
    EXPECT_FALSE(VtString::Notice("{0}!", 3));
}

TEST_F(VtUIMessageBoxTest, InputLocksHoldBackEverythingButQuestions) {
    int presses = 0;
    Button& button = AddBackButton(0, presses);
    Run(2);
    Tap(&button);
    EXPECT_EQ(presses, 1);
    TouchPlayer finger;
    // The press comes before the lock and the release after it.
    finger.Press(button.GetNode());
    common->GlobalInputLock(eVtLock::CheckOnce, true);
    finger.Release();  // a touch that was interrupted no longer counts as a click
    // Locks the same key a second time. Such locks aren't counted, so the single release further
    // down undoes both.
    common->GlobalInputLock(eVtLock::CheckOnce, true);
    const std::optional<VtUIInputLock> other(eVtLock::_RoomSwap);
    Tap(&button);
    EXPECT_EQ(presses, 1);
    // Message boxes are exempt from the lock. Otherwise a question asked during a request could
    // not be answered.
    const Ref<VtUIMessageBox> box = Ask(BoxKind::Ok, "Hello");
    Run(10);
    Tap(box->m_Type1_Button_Ok.Get());
    EXPECT_THAT(answers, ElementsAre(Result::OkYes));
    Run(10);
    common->GlobalInputLock(eVtLock::CheckOnce, false);
    // The second key still holds, so the button stays dead.
    EXPECT_TRUE(common->IsAnyGlobalInputLock());
    Tap(&button);
    EXPECT_EQ(presses, 1);
    // Releases the lock by its key, although the object that took it still exists.
    common->GlobalInputLock(eVtLock::_RoomSwap, false);
    Tap(&button);
    EXPECT_EQ(presses, 2);
}

TEST_F(VtUIMessageBoxTest, TheBackKeyGoesBackOneStep) {
    int lower = 0, upper = 0;
    Button& bottom = AddBackButton(10, lower);
    Button& top = AddBackButton(20, upper);
    PressBack();  // ignored before the login
    EXPECT_EQ(upper, 0);
    VtGameStatus::Set(eVtGameStatus::Playing);
    StrikeBack();
    PressBack();  // ignored, since it comes too soon
    // Only the button with the greater depth was pressed, and only once.
    EXPECT_EQ(std::pair(lower, upper), std::pair(0, 1));

    // Only the topmost box that isn't already closing gets the Back key. Boxes 2 and 3 ignore the key.
    Ask(BoxKind::OkCancel, "1");
    VtUIMessageBox* notice = Ask(BoxKind::Ok, "2");
    VtUIMessageBox* stubborn = Ask(BoxKind::OkCancel, "3", true);
    // Box 3 is in front and ignores the key, but it also keeps the key from the boxes behind it.
    for (int i = 0; i < 2; ++i) PressBack();
    EXPECT_THAT(answers, IsEmpty());
    stubborn->OnButtonOk();
    // Box 3 is closing, so box 2 is now in front. It has only an OK button, and the key doesn't
    // press that.
    PressBack();
    EXPECT_THAT(answers, ElementsAre(Result::OkYes));
    notice->OnButtonOk();
    // Now box 1 gets the key and answers Cancel.
    PressBack();
    EXPECT_THAT(answers, ElementsAre(Result::OkYes, Result::OkYes, Result::Cancel));
    Run(10);

    // Without the upper button the key goes to the lower one.
    top.GetNode().SetActive(false);
    PressBack();
    EXPECT_EQ(std::pair(lower, upper), std::pair(1, 1));
    // Both the tutorial and the block object below swallow the key. The count stays at 1, and no
    // question about quitting appears.
    Constants::IsStartTutorial = true;
    PressBack();
    Constants::IsStartTutorial = false;
    {
        const VtUIBackButtonHandler::BlockExecuteBackButtonHandler block;
        PressBack();
    }
    EXPECT_EQ(lower, 1);
    EXPECT_TRUE(common->GetMsgBox().empty());

    // During a request, the back key neither presses a button nor asks whether to quit the game.
    {
        const VtUIInputLock request(eVtLock::CheckOnce);
        PressBack();
        EXPECT_EQ(lower, 1);
        EXPECT_TRUE(common->GetMsgBox().empty());
    }
    // When the Back key closes a hint, it does nothing else.
    Node& hint = Node::Create("Hint", &common->GetNode());
    hint.Add<VtUITouchHider>();
    // With no button left, a key that went on past the hint would ask about quitting. The empty
    // list below rules that out.
    bottom.GetNode().SetActive(false);
    PressBack();
    EXPECT_FALSE(hint.IsActive());
    EXPECT_TRUE(common->GetMsgBox().empty());
    // When the Back key ends a drag, it does nothing else.
    Node& item = Node::Create("Item", bottom.GetNode().GetParent());
    item.Add<UIWidget>().SetSize({300, 300});
    item.Add<FlatBoxCollider>();
    item.Add<DragItem>();
    // The finger isn't lifted, so the drag is still going on when the key comes.
    TouchPlayer().Press(item).MoveBy({100, 0}, 5);
    EXPECT_EQ(DragItem::GetDragged().size(), 1u);
    PressBack();
    EXPECT_TRUE(DragItem::GetDragged().empty());
    EXPECT_TRUE(common->GetMsgBox().empty());
    item.SetActive(false);
    PressBack();
    // Nothing is left to close or press, so the key asks whether to quit. The next press answers
    // that question with no.
    EXPECT_TRUE(common->IsHaveMsgBox(Ref_FreeBundleString::Game_Quit_Ask));
    PressBack();
    EXPECT_FALSE(common->IsHaveMsgBox(Ref_FreeBundleString::Game_Quit_Ask));
    // Lets the old question disappear, so that the next press opens a new one.
    Run(10);
    PressBack();
    common->GetMsgBox(Ref_FreeBundleString::Game_Quit_Ask)->OnButtonOk();
    EXPECT_TRUE(Engine::IsQuitting());
    // Quitting also takes down the common object, so from here on it can't be used.
    EXPECT_FALSE(VtUIGlobalCommon::Get());
}
