/*
 * Takes a post from an empty window to an accepted one. Showing the window binds it to the shared
 * CDTimelineWrite and opens the draft, and each edit then runs through OnChangeInput, which
 * refreshes the remaining count and the send button. Sending checks the draft, locks out further
 * sends with bWriteEnable and hands the text to the subclass's Write, whose outcome must come back
 * through OnWritten. A failed post leaves the text and the window as they were.
 */
#include "game/timeline/write/VtUIWindowArticleWrite.h"

#include "core/settings/VtServerConstants.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIInput.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/timeline/write/CDTimelineWrite.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowArticleWrite, VtUIWindow, FIELD(InputContent), FIELD(ButtonWrite))
HANDLERS(VtUIWindowArticleWrite, HANDLER(OnChangeInput), HANDLER(OnClickClose), HANDLER(OnClickWriteGameFeedArticle))

void VtUIWindowArticleWrite::SetWriteUserArticle() {
    Init();
    ShowWindow();
}

void VtUIWindowArticleWrite::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    Init();
}

void VtUIWindowArticleWrite::Init() { CDTimelineWrite::Get()->Init(); }

void VtUIWindowArticleWrite::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDTimelineWrite::Get());
    // If the outcome of an earlier send never came back, the flag would still be false and the
    // window could not send again.
    bWriteEnable = true;
}

// Opens the draft only now, because the input fields have no hint texts until the window is shown.
void VtUIWindowArticleWrite::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    draft.Open(
        GetInput(),
        {.purpose = GetPurpose(), .limit = VtServerConstants::Get().TIMELINE_BODY_TEXT_MAX(), .oneParagraph = true});
    // Called once by hand, so that the count and the send button match the text that the draft
    // starts with.
    OnChangeInput();
}

void VtUIWindowArticleWrite::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    if (UIInput* input = GetInput()) input->Select(true);
    if (VtUIWindowRoomTop* top = VtUIMode::WindowRoomTop().IfShown()) top->SetSubState(eVtUISubState::Hud_Top_Disable);
}

void VtUIWindowArticleWrite::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // Init is virtual, so a subclass drops the data of its post here too.
    Init();
    if (VtUIWindowRoomTop* top = VtUIMode::WindowRoomTop().IfShown()) top->SetSubState(eVtUISubState::Window_Show);
}

void VtUIWindowArticleWrite::OnChangeInput() {
    draft.OnChange();
    CDTimelineWrite::Get()->SetRemainText(draft.CountLeft());
    VtUtil::SetEnable(ButtonWrite.Get(), CanBeWordless() || !draft.IsBlank());
    EventExecuteUpdateInfo();
}

void VtUIWindowArticleWrite::OnClickClose() {
    const auto giveUp = [this] {
        draft.Discard();
        CloseWindow();
    };
    if (!draft.IsChanged()) return CloseWindow();
    VtString::MsgBox(Ref_MessageBox::Timeline_Close_Ask, OnOkYes(this, giveUp));
}

void VtUIWindowArticleWrite::OnClickWriteGameFeedArticle() {
    if (!bWriteEnable) return;
    CountAttempt();
    // An empty optional means that the draft is not ready, and nothing is sent. A blank draft that
    // may be wordless gives an empty string instead, which passes the check below.
    const std::optional<std::string> words = CanBeWordless() && draft.IsBlank() ? "" : draft.GetReady();
    if (!words) return;
    // Must come before Write, because Write can call OnWritten before it returns, and the true set
    // there would be lost.
    bWriteEnable = false;
    Write(*words);
}

void VtUIWindowArticleWrite::CountAttempt() const { VtPlatformMgr::Write_SummaryLog(eSummaryLog::timeline_write); }

void VtUIWindowArticleWrite::OnWritten(bool isTaken) {
    bWriteEnable = true;
    if (!isTaken) return;
    draft.Finish();
    CloseWindow();
}
