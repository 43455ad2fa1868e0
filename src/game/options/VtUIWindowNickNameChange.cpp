/*
 * Takes a typed name through a format check, two message boxes and a request to the server.
 * OnButton_NickNameChange copies the input into NickName, and the later steps work with that copy,
 * so typing again while a box is open does not alter the request. A reply with an error code only
 * shows a message, while a success updates the places that show the name and closes the window.
 * The price in the box, the balance check and the deduction in edit mode come from
 * CDNickNameChange, which OnShowAfter fills from the table.
 */
#include "game/options/VtUIWindowNickNameChange.h"

#include "core/tasks/VtTask.h"
#include "core/text/VtUtilText.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Utf16.h"
#include "engine/ui/UIInput.h"
#include "game/characters/VtObjectHandler.h"
#include "game/edit/CDEditMode.h"
#include "game/options/CDNickNameChange.h"
#include "game/options/VtRequestGameOption.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/shop/VtUtilPrice.h"
#include "game/social/profile/VtUIWindowPopupProfile.h"
#include "game/startup/VtRequestAccount.h"
#include "generated/data/DBC_CharChangeData.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_CharChangeSetType.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtUIWindowNickNameChange, VtUIWindow, FIELD(NickNameInput), FIELD(btnChange))
HANDLERS(VtUIWindowNickNameChange, HANDLER(OnChange_Input), HANDLER(OnButton_NickNameChange))

namespace {

// Both ends are allowed: 2 and 10 units pass, 1 and 11 do not. A character that UTF-16 stores as a
// surrogate pair counts as two, so a single emoji already reaches the shortest length.
constexpr size_t ShortestName = 2, LongestName = 10;  // in UTF-16 units

Row<DBC_CharChangeData> PriceRow() {
    return DBC_CharChangeData::GetData(int32_t(Type_CharChangeSetType::CHANGENICKNAME), true);
}

Ref_PriceType Currency() {
    // Without a table row the currency falls back to CASH, so the refusal box and the deduction in
    // edit mode still have one to work with.
    const Row<DBC_CharChangeData> row = PriceRow();
    return row ? row->BuyPriceType : Ref_PriceType::CASH;
}

int32_t Price() { return CDNickNameChange::Get()->PriceValue(); }

void ShowRefusal(const ChangeNicknameRes& data) {
    switch (Ref_CmdResult(data.errorCode)) {
        case Ref_CmdResult::NIMBO_NETWORKFAILURE:
        case Ref_CmdResult::INVALID_NICKNAME:
            VtString::MsgBox(Ref_MessageBox::Make_Account_Failed_Nick_Letter);
            break;
        case Ref_CmdResult::DUP_USER_NICKNAME:
            VtString::MsgBox(Ref_MessageBox::Make_Account_Failed_Nick_Occupied);
            break;
        case Ref_CmdResult::NOT_ENOUGH_PRICE:
            VtUtil::ShowNotEnoughValueMsgBox(Currency());
            break;
        case Ref_CmdResult::NICKNAME_BANNED_WORD_PARTIAL:
        case Ref_CmdResult::NICKNAME_BANNED_WORD_WHOLE:
            VtRequest::ShowBannedWordBox(Ref_CmdResult(data.errorCode), data.bannedWord);
            break;
        // Codes without a case of their own end in a general message, so no refusal passes
        // silently.
        default:
            VtString::MsgBoxOk(VtString::Get(Ref_UIString::Dsc_Nickname_Refused));
            break;
    }
}

}  // namespace

void VtUIWindowNickNameChange::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(CDNickNameChange::Get());
}

void VtUIWindowNickNameChange::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (!WindowReturn::IsNow()) draft.Open(NickNameInput.Get(), {});  // after buying gems, the typed name is kept
    // Sets the button for the text that the window opens with, before the player has typed
    // anything.
    OnChange_Input();
    // If the row is missing, the context keeps its earlier price. OnNameConfirmed looks for the
    // row again and stops there, so that price is not charged.
    if (const Row<DBC_CharChangeData> row = PriceRow()) CDNickNameChange::Get()->SetPrice(*row);
}

void VtUIWindowNickNameChange::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    if (NickNameInput) NickNameInput->Select(true);
    EventExecuteUpdateInfo();
}

void VtUIWindowNickNameChange::OnChange_Input() {
    if (!NickNameInput || !btnChange) return;
    const size_t length = Utf16Length(NickNameInput->GetValue());
    // Only the length counts here. Spaces and unsuitable letters are found when the button is
    // pressed, where the player gets a message about them.
    btnChange->SetUsable(length >= ShortestName && length <= LongestName);
}

void VtUIWindowNickNameChange::OnButton_NickNameChange() {
    NickName = NickNameInput ? NickNameInput->GetValue() : std::string();
    // This test comes first so that an empty name or one like "ab cd" gets the message about
    // blanks. Any other name that fails, such as a single letter, gets the one about letters.
    if (NickName.empty() || NickName.find(' ') != std::string::npos)
        VtString::MsgBox(Ref_MessageBox::Change_Nickname_Failed_Nick_Blank);
    else if (VtUtil::HasOnlyNameLetters(NickName) && Utf16Length(NickName) >= ShortestName)
        VtString::MsgBox(Ref_MessageBox::Change_Nickname_Confirm, {this, &VtUIWindowNickNameChange::OnNameConfirmed});
    else
        VtString::MsgBox(Ref_MessageBox::Change_Nickname_Failed_Nick_Letter);
}

void VtUIWindowNickNameChange::OnNameConfirmed(VtUIMessageBox*, Type_MessageBoxResult answer) {
    if (answer != Type_MessageBoxResult::OkYes) return;
    const Row<DBC_CharChangeData> row = PriceRow();
    CDUser* me = CDUser::Mine();
    if (!row || !me) return;
    // When the balance check fails, the second box does not open and nothing is sent. The window
    // stays as it is.
    if (!VtUtil::CheckBalance(row->BuyPriceType, Price())) return;
    VtString::MsgBox(Ref_MessageBox::Change_Nickname_FinalCheck, {this, &VtUIWindowNickNameChange::OnPaymentConfirmed},
                     NickName, Price());
}

void VtUIWindowNickNameChange::OnPaymentConfirmed(VtUIMessageBox*, Type_MessageBoxResult answer) {
    if (answer != Type_MessageBoxResult::OkYes) return;
    VtTask::Request(VtRequest::_ChangeNickName(NickName, IsLive() ? 0 : Price()));
}

void VtUIWindowNickNameChange::OnResChangeNickname_Nimbo(const ChangeNicknameRes& data) {
    // Nothing has been changed on the client at this point, so a refusal needs no undoing and the
    // player can try another name.
    if (data.errorCode != 0) return ShowRefusal(data);
    VtString::MsgBox(Ref_MessageBox::Change_Nickname_Reboot,
                     {this, [this](VtUIMessageBox*, Type_MessageBoxResult) { CloseWindow(); }});
    // OnResChangeNicname_Client shares this step but shows no message box before it.
    ChangeNickName();
}

void VtUIWindowNickNameChange::ChangeNickName() {
    if (CDEditMode::Get()->IsEditMode()) CDEditMode::Get()->EditProfile->PaymentPrice(Currency(), Price(), false);
    if (VtUIWindowPopupProfile* profile = VtUIMode::WindowProfile().IfShown()) profile->ReAlignName();
    // The player's character can be absent, just as the profile window can be closed. Each is
    // refreshed only if it is found.
    if (VtObjectHandler* avatar = VtObjectHandler::GetUniqueRoomChar(VtObjectHandler::eDisplay::MyChar))
        avatar->ShowTitle();
    CloseWindow();
}
