/*
 * Puts a question to the player, passes one answer to the caller and closes. Show stores the
 * content in `shown`, opens the window and connects the buttons, which all lead to SendResult. The
 * kind in `shown` is also the box's state: Forget sets it to Max, and from then on taps and the
 * back key give no answer. OnHideAfter drops what belonged to the last question, so that the box
 * can be used again. All boxes share isAfterAnswer, by which Show recognizes a question that
 * follows directly on an answer.
 */
#include "ui/common/VtUIMessageBox.h"

#include "core/state/VtGameReset.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Template.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Touch.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "ui/common/VtUIBackButtonHandler.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/tween/VtUITweenAnimData.h"
#include "ui/widgets/ClickSound.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIMessageBox, VtUIWindow, FIELD(m_MessageText), FIELD(m_Type1_Button_Ok), FIELD(m_Type2_Button_Ok),
         FIELD(m_Type2_Button_Cancel), FIELD(m_Type2_Button_Close), FIELD(m_Warning))
HANDLERS(VtUIMessageBox, HANDLER(OnButtonOk), HANDLER(OnButtonNo), HANDLER(OnButtonCancel), HANDLER(CloseMsgBox))

namespace {

// Questions where "yes" destroys something for good. They show m_Warning.
constexpr Ref_MessageBox FINAL_QUESTIONS[] = {
    Ref_MessageBox::Option_Deactivate_Ask,
    Ref_MessageBox::Break_Guild_Confirm,
    Ref_MessageBox::Guestbook_Delete_Ask,
    Ref_MessageBox::Guestbook_Delete_Include_Reply_Ask,
    Ref_MessageBox::Guestbook_Delete_Reply_Ask,
    Ref_MessageBox::Guestbook_DeleteAll_Ask,
    Ref_MessageBox::Timeline_Delete_Ask,
    Ref_MessageBox::Timeline_Delete_Include_Reply_Ask,
    Ref_MessageBox::MailBox_Failed_Possession_Limit,
    Ref_MessageBox::UseItemRemove_Confirm,
};

// Whether the player's last tap answered a message box. A quick second tap must not answer the next question.
bool isAfterAnswer = false;
const VtGameReset reset(VtGameReset::Application, [] { isAfterAnswer = false; });

// Clears isAfterAnswer at the next tap. Taps during an input lock don't count, because the game ignores them.
void OnNewPress() {
    if (!VtUIGlobalCommon::IsInstancing() || !VtUIGlobalCommon::Get()->IsAnyGlobalInputLock()) isAfterAnswer = false;
}

}  // namespace

void VtUIMessageBox::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    for (VtUIBackButtonHandler* handler : GetNode().GetAllBelow<VtUIBackButtonHandler>(true))
        BackButtonHandlers.emplace_back(handler);
    m_strButtonOk = VtString::Get(Ref_FreeBundleString::Button_Ok);
    m_strButtonCancel = VtString::Get(Ref_FreeBundleString::Button_Cancel);
    m_strButtonNo = VtString::Get(Ref_FreeBundleString::Button_No);
    Forget();
}

void VtUIMessageBox::OnStartUI() {
    VtUIWindow::OnStartUI();
    GetNode().SetLocalScale({1, 1, 1});
}

bool VtUIMessageBox::HasButtons(Type_MessageBoxKind kind) {
    return kind == Type_MessageBoxKind::Ok || kind == Type_MessageBoxKind::Cancel ||
           kind == Type_MessageBoxKind::OkCancel || kind == Type_MessageBoxKind::YesNoCancel;
}

bool VtUIMessageBox::Show(const VtMessageBoxText& wanted, const ReceiveFun& receive, MessageBoxes::Values values) {
    if (!HasButtons(wanted.kind)) return false;
    shown = wanted;
    VtUtil::SetLabelText(m_MessageText.Get(), VtString::GetWithFormat(shown.text, values) + shown.addString);
    for (const Ref<VtUIBackButtonHandler>& handler : BackButtonHandlers)
        if (handler) handler->SetEnabled(!shown.ignoreBackButton);
    // A notice has only one answer, so a stray tap can't choose wrongly there. Only the other
    // kinds are marked.
    ComesUnasked = shown.kind != Type_MessageBoxKind::Ok && isAfterAnswer;
    HideForAccess();  // resets a reused box, so that it plays its whole opening animation
    ShowWindow();
    SetButtons();
    if (receive) DelegateFunc = receive;
    EventExecuteUpdateInfo();
    ClickSound::SayNothingDone();
    return true;
}

// Leaves the text, the buttons and the kind as they are. It therefore suits only a question that
// is still open: after an answer the kind is Max, and SendResult would ignore the taps.
void VtUIMessageBox::Show(const ReceiveFun& receive) {
    GetNode().SetActive(true);
    DelegateFunc = receive;
}

void VtUIMessageBox::SetButton(const Ref<Button>& button, void (VtUIMessageBox::*answer)(),
                               const std::string& caption) {
    if (!button) return;
    button->GetNode().SetActive(answer != nullptr);
    if (!answer) return;
    // The box is reused, and m_Type2_Button_Cancel means "cancel" in one question and "no" in
    // another. Without this, a tap would also call the answer from the earlier question.
    button->onClick.Clear();
    button->onClick.Add({this, answer});
    VtUtil::SetChildLabelText(&button->GetNode(), caption);
}

void VtUIMessageBox::SetButtons() {
    const auto caption = [](const std::string& own, const std::string& usual) { return own.empty() ? usual : own; };
    const std::string okYes = caption(shown.okYes, m_strButtonOk), no = caption(shown.no, m_strButtonNo),
                      cancel = caption(shown.cancel, m_strButtonCancel);
    // The kinds Ok and Cancel share the Type1 button and differ in its answer and caption.
    // OkCancel uses two Type2 buttons. YesNoCancel uses all three: the first answers OkYes, the
    // second No, and the close button Cancel.
    const bool isNotice = shown.kind == Type_MessageBoxKind::Ok, isCancel = shown.kind == Type_MessageBoxKind::Cancel;
    if (isNotice || isCancel) {
        SetButton(m_Type1_Button_Ok, isNotice ? &VtUIMessageBox::OnButtonOk : &VtUIMessageBox::OnButtonCancel,
                  isNotice ? okYes : cancel);
        for (const Ref<Button>& button : {m_Type2_Button_Ok, m_Type2_Button_Cancel, m_Type2_Button_Close})
            SetButton(button);
        return;
    }
    SetButton(m_Type1_Button_Ok);
    SetButton(m_Type2_Button_Ok, &VtUIMessageBox::OnButtonOk, okYes);
    VtUtil::SetActive(m_Warning.Get(), std::ranges::count(FINAL_QUESTIONS, shown.id) > 0);
    if (shown.kind == Type_MessageBoxKind::OkCancel) {
        SetButton(m_Type2_Button_Cancel, &VtUIMessageBox::OnButtonCancel, cancel);
        SetButton(m_Type2_Button_Close);
    } else {
        SetButton(m_Type2_Button_Cancel, &VtUIMessageBox::OnButtonNo, no);
        SetButton(m_Type2_Button_Close, &VtUIMessageBox::OnButtonCancel, cancel);
    }
}

void VtUIMessageBox::OnButtonOk() { SendResult(Type_MessageBoxResult::OkYes); }
void VtUIMessageBox::OnButtonNo() { SendResult(Type_MessageBoxResult::No); }
void VtUIMessageBox::OnButtonCancel() { SendResult(Type_MessageBoxResult::Cancel); }

void VtUIMessageBox::SendResult(Type_MessageBoxResult result) {
    if (shown.kind == Type_MessageBoxKind::Max) return;  // the player has tapped again while the answered box closes
    // Must be set before the callback runs, because the callback may open the next question at
    // once, and Show reads the flag.
    isAfterAnswer = true;
    Touch::OnNewPress().AddOnce(&OnNewPress);
    const Ref<VtUIMessageBox> self(this);
    // The callback may destroy this box or give it a new callback. Hence the copy, the check of
    // `self` before any member is used, and the comparison, which clears DelegateFunc only if it
    // is still the one just called.
    const ReceiveFun told = DelegateFunc;
    Engine::Guard("the answer to a message box", [&] { told(this, result); });  // the box closes even if this throws
    if (!self) return;
    if (DelegateFunc == told) DelegateFunc = nullptr;
    // Comes before the closing, so that the kind is already Max while the box is still visible,
    // and a second tap sends nothing.
    Forget();
    CloseMsgBox();
}

void VtUIMessageBox::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (!isMeant || isMeant()) return;
    // Cleared first, so that the condition isn't asked again in the frames during which the box
    // closes. The callback gets no answer in this case.
    isMeant = nullptr;
    CloseMsgBox();
}

void VtUIMessageBox::Crown(const Template& source) {
    Node& body = *m_MessageText->GetNode().GetParent();
    crown = source.Copy(&body);
    crown->SetLayer(body.GetLayer(), true);
}

void VtUIMessageBox::Forget() {
    isMeant = nullptr;
    shown = {};
    // The ids are Max by default, but the kind of an empty VtMessageBoxText is zero, so it has to
    // be set here. SendResult and ExecuteBackButton rely on it.
    shown.kind = Type_MessageBoxKind::Max;
}

void VtUIMessageBox::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // The box will be reused, and its next answer must not reach this callback.
    DelegateFunc = nullptr;
    // Needed for boxes that close without an answer. After SendResult, this has already happened.
    Forget();
    if (crown) crown->Destroy();  // the box will be reused without this picture
    if (m_UIProcessCommon) m_UIProcessCommon->RemoveMsgBox(this);
}

// Returns false only if no question is open. A notice, or a box that ignores the back key,
// consumes the key but stays open. For other kinds, the key counts as "cancel".
bool VtUIMessageBox::ExecuteBackButton() {
    if (shown.kind == Type_MessageBoxKind::None || shown.kind == Type_MessageBoxKind::Max) return false;
    if (shown.ignoreBackButton || shown.kind == Type_MessageBoxKind::Ok) return true;
    VtUITweenAnimData::PlaySound("cancel");
    OnButtonCancel();
    return true;
}

int32_t VtUIMessageBox::SetParent(VtUIGlobalCommon* owner, int32_t depth) {
    m_UIProcessCommon = owner;
    // With two panels and a `depth` of 100, the panels get 100 and 101, and 102 is both returned
    // and kept as the key.
    for (Component* component : GetNode().GetComponents())
        if (component->GetType().Is(Panel::type)) static_cast<Panel*>(component)->SetDepth(depth++);
    return m_KeyDepth = depth;
}
