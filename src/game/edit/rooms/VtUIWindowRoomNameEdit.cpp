/*
 * Runs one name dialog for four purposes. The ShowSet methods fill the shared CDRoomNameEdit with
 * texts, and with a price where one is shown, and then call Open with the member function that
 * will handle the typed name. That pointer also tells OnShowAfter which length limit and which
 * price apply. OnClick_Change calls it with the text; the handler checks the name and sends the
 * request, for a pet or a new avatar after a confirmation.
 */
#include "game/edit/rooms/VtUIWindowRoomNameEdit.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIInput.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/dress/VtRequestAvatar.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/rooms/CDRoomNameEdit.h"
#include "game/edit/rooms/VtRequestRoom.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/ClickSound.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtUIWindowRoomNameEdit, VtUIWindow, FIELD(m_Input), FIELD(m_ChangeButton))
HANDLERS(VtUIWindowRoomNameEdit, HANDLER(OnChange_Input), HANDLER(OnClick_Change), HANDLER(OnClick_Close))

namespace {

// The maximum length of a pet's or an avatar's name, and of a room's name, in UTF-16 units.
constexpr int32_t LongestName = 12, LongestRoomName = 20;

// Whether a name consists only of spaces. The server refuses such names, but accepts other white space.
bool IsOnlySpaces(const std::string& name) { return name.find_first_not_of(' ') == std::string::npos; }

Text GetRenameCaption() { return VtString::Get(Ref_UIString::Btn_Name_Change); }

// The price shown, the balance check and the confirmation message take the amount from here, so
// they agree.
int32_t GetPetNamePrice() { return IsLive() ? VtServerConstants::Get().PET_CHANGE_NAME_CASH_PRICE() : 10; }

bool CanPay(Ref_PriceType type, int32_t price) {
    // Without a user the answer is false, even for a price of 0.
    const CDUser* me = CDUser::Mine();
    return me && me->Profile->PaymentPrice(type, price, true);
}

}  // namespace

void VtUIWindowRoomNameEdit::ShowSetRoomName(int64_t fieldUniqueKey, const std::string& name) {
    CDRoomNameEdit::Get()->Init(VtString::Get(Ref_GameString::BuyRoom_NameChange_Title),
                                VtString::Get(Ref_GameString::BuyRoom_NameChange_Desc), GetRenameCaption());
    Open(fieldUniqueKey, name, &VtUIWindowRoomNameEdit::ChangeRoomName, false);
}

void VtUIWindowRoomNameEdit::ShowSetPetName(int64_t petId, bool isFree, const std::string& name) {
    const Text price = isFree ? VtString::Get(Ref_GameString::Pay_0Cash) : Text(Format("{0:N0}", GetPetNamePrice()));
    CDRoomNameEdit::Get()->InitViewPrice(VtString::Get(Ref_GameString::Pet_NameChange_Title),
                                         VtString::Get(Ref_GameString::Pet_NameChange_Desc), GetRenameCaption(),
                                         VtUtil::GetPriceIconName(Ref_PriceType::CASH, true), price);
    // OnShowAfter and ChangePetName read this flag, so it must be set before Open shows the
    // window.
    m_IsFree = isFree;
    Open(petId, name, &VtUIWindowRoomNameEdit::ChangePetName, false);
}

void VtUIWindowRoomNameEdit::ShowSetAvatarName(int32_t avatarId, const std::string& name) {
    CDRoomNameEdit::Get()->Init(VtString::Get(Ref_GameString::ChangeAvatar_PopUp_Name),
                                VtString::Get(Ref_GameString::AddAvatar_PopUp_Desc), GetRenameCaption());
    Open(avatarId, name, &VtUIWindowRoomNameEdit::ChangeAvatarName, true);
}

void VtUIWindowRoomNameEdit::ShowSetAddAvatar(const std::string& defaultName) {
    const CDEditModeCharacterEquip& look = *CDEditMode::Get()->EditCharactrEquip;
    CDRoomNameEdit::Get()->InitViewPrice(
        VtString::Get(Ref_GameString::AddAvatar_PopUp_Name), VtString::Get(Ref_GameString::AddAvatar_PopUp_Desc),
        VtString::Get(Ref_GameString::AddAvatar_PopUp_AddBtn), VtUtil::GetPriceIconName(look.ChangeBuyPriceType, true),
        Format("{0:N0}", look.ChangeBuyPriceValue()));
    // The key is 0 because the new avatar has no id yet; ChangeAddAvatar doesn't read it.
    Open(0, defaultName, &VtUIWindowRoomNameEdit::ChangeAddAvatar, true);
}

void VtUIWindowRoomNameEdit::Open(int64_t uniqueKey, const std::string& name, Action onChange,
                                  bool isButtonDrivenByInput) {
    // The state is stored before ShowWindow because OnShowAfter chooses the limit, the initial
    // text and the price check from it.
    m_UniqueKey = uniqueKey;
    m_Name = name;
    OnChange = onChange;
    IsEnableButtonByChangeInput = isButtonDrivenByInput;
    SetContext(CDRoomNameEdit::Get());
    ShowWindow();
}

void VtUIWindowRoomNameEdit::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // A room's name may have 20 units; the three other actions get 12.
    const int32_t limit = OnChange == &VtUIWindowRoomNameEdit::ChangeRoomName ? LongestRoomName : LongestName;
    // When the player comes back from buying gems, the typed name stays in the input field.
    if (!WindowReturn::IsNow()) name.Open(m_Input.Get(), {.initial = m_Name, .limit = limit});
    if (m_Input) m_Input->SetPlaceholder(m_Name);
    const CDEditModeCharacterEquip& look = *CDEditMode::Get()->EditCharactrEquip;
    // A new avatar is checked against the price and currency of the dress room. Otherwise m_IsFree
    // skips the cash check, so a free pet rename counts as affordable with a balance of 0.
    CDRoomNameEdit::Get()->SetEnoughPrice(OnChange == &VtUIWindowRoomNameEdit::ChangeAddAvatar
                                              ? CanPay(look.ChangeBuyPriceType, look.ChangeBuyPriceValue())
                                              : m_IsFree || CanPay(Ref_PriceType::CASH, GetPetNamePrice()));
    // Sets the button's first state from the opening name, before the player has typed anything.
    OnChange_Input();
}

void VtUIWindowRoomNameEdit::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    if (m_Input) m_Input->Select(true);
}

void VtUIWindowRoomNameEdit::OnChange_Input() {
    // An empty text counts as blank too. When the input drives the button, "" and "  " disable it
    // and " a" enables it. Otherwise the button stays enabled, and ConfirmName catches a blank
    // name after the press.
    VtUtil::SetEnable(m_ChangeButton.Get(), !IsEnableButtonByChangeInput || !IsOnlySpaces(name.GetText()));
}

void VtUIWindowRoomNameEdit::OnClick_Change() {
    if (OnChange && IsShowWindow()) (this->*OnChange)(name.GetText());
}

void VtUIWindowRoomNameEdit::OnClick_Close() {
    if (!name.IsChanged()) return CloseWindow();
    VtString::MsgBox(Ref_MessageBox::BuyRoom_ChangeName_Modify_Ask, OnOkYes(this, [this] { CloseWindow(); }));
}

bool VtUIWindowRoomNameEdit::ConfirmName() {
    if (!IsOnlySpaces(name.GetText())) return true;
    VtString::MsgBox(Ref_MessageBox::BuyRoom_ChangeName_Failed_Blank);
    return false;
}

void VtUIWindowRoomNameEdit::ChangeRoomName(const std::string& typed) {
    // An unchanged name sends nothing and shows no message. A blank one is reported by
    // ConfirmName. The window closes in these cases as well as after a request.
    if (name.IsChanged() && ConfirmName()) VtTask::Request(VtRequest::_Room_SetName(int32_t(m_UniqueKey), typed));
    CloseWindow();
}

void VtUIWindowRoomNameEdit::ChangeAvatarName(const std::string& typed) {
    // ShowSetAvatarName received the id as int32_t, so narrowing the 64-bit key loses nothing.
    if (name.IsChanged() && ConfirmName()) VtTask::Request(VtRequest::_AvatarNameChange(int32_t(m_UniqueKey), typed));
    CloseWindow();
}

void VtUIWindowRoomNameEdit::ChangePetName(const std::string& typed) {
    // The window is closed here just for an unchanged or blank name. Once the confirmation is
    // asked, this method leaves it open, so a refusal keeps the typed name in place.
    if (!name.IsChanged() || !ConfirmName()) return CloseWindow();
    // The id, the flag and the text are copied, because the answer comes after this method has
    // returned and the members may change before then. Capturing typed by reference could leave it
    // dangling.
    const VtString::ReceiveFun rename = OnOkYes(this, [petId = m_UniqueKey, isFree = m_IsFree, typed] {
        if (!isFree) ClickSound::SayPaid();
        VtTask::Request(VtRequest::_ChangePetName(petId, isFree, typed));
    });
    // A free rename skips the balance check and gets a message without a price. A paid one is
    // asked about just when CheckBalance succeeds.
    if (m_IsFree)
        VtString::MsgBox(Ref_MessageBox::Pet_FreeNameChangeConfirm, rename, typed);
    else if (VtUtil::CheckBalance(Ref_PriceType::CASH, GetPetNamePrice()))
        VtString::MsgBox(Ref_MessageBox::Pet_NameChangeConfirm, rename, typed, GetPetNamePrice());
}

void VtUIWindowRoomNameEdit::ChangeAddAvatar(const std::string& typed) {
    // Unlike the renames, this doesn't test IsChanged: a new avatar may keep the suggested default
    // name.
    if (!ConfirmName()) return CloseWindow();
    const CDEditMode& edit = *CDEditMode::Get();
    // The avatar is created at the press, not at the confirmation, and the lambda keeps it for the
    // request.
    const auto buy = [avatar = edit.CreateEditAvatar(typed)] { VtTask::Request(VtRequest::_AvatarSlotExpand(avatar)); };
    VtUtil::ConfirmPayment(edit.EditCharactrEquip->ChangeBuyPriceType, edit.EditCharactrEquip->ChangeBuyPriceValue(),
                           {this, buy});
}
