/*
 * Opens a pet's menu beside its picture and carries out the button that the player taps. ShowOnPet
 * leads to ShowTooltipInfo, which turns the option flags into visible buttons, keeps the pet in
 * mPet and shows the window; OnShowAfter then picks a side and aims the tail. The button handlers
 * work on mPet, which hiding clears, so they use or copy it before they close the window.
 * Equipping and storing wait for a yes in a message box, while locking sends its request at once.
 */
#include "game/pet/house/VtUIWindowPetHouseTooltip.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/base/Flags.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Touch.h"
#include "game/pet/care/VtUIWindowPetCare.h"
#include "game/pet/care/VtUIWindowPetPopupInfo.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/pet/house/VtUIWindowPetSend.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDPetHouseTooltip, Context, OBSERVED(IsShowInfo), OBSERVED(IsShowProtection), OBSERVED(IsShowHouse),
         OBSERVED(IsShowSend), OBSERVED(IsShowEquip), OBSERVED(IsShowFeeding), OBSERVED(IsLock), OBSERVED(LockText))
DESCRIBE(VtUIWindowPetHouseTooltip, VtUIWindowToolTip, FIELD(m_align), FIELD(Body), FIELD(Tail))
HANDLERS(VtUIWindowPetHouseTooltip, HANDLER(OnButton_Equip), HANDLER(OnButton_Storage), HANDLER(OnButton_Send),
         HANDLER(OnButton_Info), HANDLER(OnButton_Lock), HANDLER(OnButton_Feeding))

void VtUIWindowPetHouseTooltip::ShowTooltipInfo(std::shared_ptr<CDPet> cdPet, Node& followTrans,
                                                eVtUITooltipOption option, Pivot pivot,
                                                eVtUIPetTooltipOption petOption) {
    if (!cdPet) return;
    CDPetHouseTooltip& menu = *CDPetHouseTooltip::Get();
    // Tooltip_House is 2 + 4 + 8 = 14, so it shows the lock, house and send buttons and hides
    // equip and feeding. Each of these flags is written at every opening, because the shared
    // context still holds the values of the last pet.
    menu.SetIsShowEquip(HasFlag(petOption, eVtUIPetTooltipOption::Equip));
    menu.SetIsShowHouse(HasFlag(petOption, eVtUIPetTooltipOption::House));
    menu.SetIsShowFeeding(HasFlag(petOption, eVtUIPetTooltipOption::Feeding));
    menu.SetIsShowSend(HasFlag(petOption, eVtUIPetTooltipOption::Send));
    menu.SetIsShowProtection(HasFlag(petOption, eVtUIPetTooltipOption::Protection));
    menu.SetIsLock(cdPet->IsLocked());
    menu.SetLockText(
        VtString::Get(cdPet->IsLocked() ? Ref_GameString::PetHouse_LockOff_Btn : Ref_GameString::PetHouse_LockOn_Btn));
    // Moves the pointer away, so the lock state has to be read from cdPet before this line.
    mPet = std::move(cdPet);
    SetContext(CDPetHouseTooltip::Get());
    SetFollowTrans(followTrans, option, pivot);
    ShowWindow();
}

void VtUIWindowPetHouseTooltip::ShowOnPet(std::shared_ptr<CDPet> cdPet, Node& picture,
                                          eVtUIPetTooltipOption petOption) {
    using enum eVtUITooltipOption;
    if (VtUIWindowPetHouseTooltip* menu = VtUIMode::WindowPetHouseTooltip())
        menu->ShowTooltipInfo(std::move(cdPet), picture, TouchHider | Pivot | RestrictInCamera, Pivot::Center,
                              petOption);
}

void VtUIWindowPetHouseTooltip::OnShowAfter() {
    VtUIWindowToolTip::OnShowAfter();
    if (m_align) m_align->ReAlign();
    StandBesidePet();
}

void VtUIWindowPetHouseTooltip::StandBesidePet() {
    // Tries one side and tells whether the menu could stay there. Keeping the node on screen may
    // push it: with the pet at x = 100 and the node pushed to 80, 80 >= 100 fails and the left
    // side is tried. The second result is ignored, so the left side then stays.
    const auto stand = [this](float side) {
        const glm::vec3 place = Body ? Body->GetLocalPosition() : glm::vec3(0);
        // The absolute value lets side alone decide the sign: an x of -40 left by an earlier
        // opening becomes 40 again.
        if (Body) Body->SetLocalPosition({side * std::abs(place.x), place.y, place.z});
        ReturnToAnchor();
        // Has to be read before the node is pushed, as it serves as the pet's position from here
        // on.
        const glm::vec3 pet = GetNode().GetPosition();
        SetRestrictInCamera(GetNode(), true);
        PointTailAt(pet, side);
        return GetNode().GetPosition().x >= pet.x;
    };
    if (!stand(1)) stand(-1);
}

void VtUIWindowPetHouseTooltip::PointTailAt(const glm::vec3& pet, float side) {
    const UIWidget* board = m_align ? m_align->GetNode().Get<UIWidget>() : nullptr;
    if (!board || !Tail) return;
    constexpr float corner = 32;
    // On a board 200 high the tail may move 100 - 32 = 68 up or down, so a pet at 90 gets the tail
    // at 68. Below a height of 64 the reach is 0, since a negative one would give std::clamp a
    // lower bound above its upper one.
    const float reach = std::max(board->GetHeight() / 2 - corner, 0.0f);
    const float y = std::clamp(GetNode().ToLocal(pet).y, -reach, reach);
    Tail->GetNode().SetLocalPosition({-side * std::abs(Tail->GetNode().GetLocalPosition().x), y, 0});
    Tail->SetMirror(side > 0 ? SpriteMirror::None : SpriteMirror::Horizontally);
}

void VtUIWindowPetHouseTooltip::OnHideBefore() {
    VtUIWindowToolTip::OnHideBefore();
    mPet = nullptr;
}

void VtUIWindowPetHouseTooltip::OnEnabled() {
    VtUIWindowToolTip::OnEnabled();
    Touch::OnAnyClick().AddOnce({this, &VtUIWindowPetHouseTooltip::OnClickEvent});
    Touch::OnAnyDrag().AddOnce({this, &VtUIWindowPetHouseTooltip::OnDragEvent});
}

void VtUIWindowPetHouseTooltip::OnDisabled() {
    Touch::OnAnyClick().Remove({this, &VtUIWindowPetHouseTooltip::OnClickEvent});
    Touch::OnAnyDrag().Remove({this, &VtUIWindowPetHouseTooltip::OnDragEvent});
    VtUIWindowToolTip::OnDisabled();
}

void VtUIWindowPetHouseTooltip::OnClickEvent(Node& touched) {
    if (!touched.IsBelow(GetNode())) CloseWindow();
}

void VtUIWindowPetHouseTooltip::OnButton_Equip() {
    // The handler keeps its own pointer to the pet, because mPet is null once the menu hides, and
    // a touch outside the menu is enough to close it.
    if (mPet)
        VtString::MsgBox(Ref_MessageBox::Pet_House_TogetherConfirm,
                         OnOkYes(this, [this, pet = mPet] { SetEquip(*pet); }));
}

void VtUIWindowPetHouseTooltip::SetEquip(const CDPet& pet) {
    VtTask::Request(VtRequest::_EquipPet(pet.PetUid, true));
    CloseWindow();
}

void VtUIWindowPetHouseTooltip::OnButton_Storage() {
    if (mPet)
        VtString::MsgBox(Ref_MessageBox::Pet_House_StoreConfirm,
                         OnOkYes(this, [this, pet = mPet] { SetStorage(*pet); }));
}

void VtUIWindowPetHouseTooltip::SetStorage(const CDPet& pet) {
    VtRequest::StorePet(pet.PetUid);
    CloseWindow();
}

void VtUIWindowPetHouseTooltip::OnButton_Send() {
    // A copy, since closing the window resets mPet before the send window needs it.
    const std::shared_ptr<CDPet> pet = mPet;
    if (!pet || pet->IsLocked()) return;
    CloseWindow();
    if (VtUIWindowPetSend* window = VtUIMode::WindowPetSend()) window->ShowWindowPetSend(pet);
}

void VtUIWindowPetHouseTooltip::OnButton_Info() {
    if (VtUIWindowPetPopupInfo* window = mPet ? VtUIMode::WindowPetPopupInfo().Get() : nullptr) window->SetInfo(mPet);
    CloseWindow();
}

void VtUIWindowPetHouseTooltip::OnButton_Lock() {
    if (mPet)
        VtTask::Request(mPet->IsLocked() ? VtRequest::_UnLockPet(mPet->PetUid) : VtRequest::_LockPet(mPet->PetUid));
    CloseWindow();
}

void VtUIWindowPetHouseTooltip::OnButton_Feeding() {
    if (VtUIWindowPetCare* window = mPet ? VtUIMode::WindowPetCare().Get() : nullptr)
        window->ShowPopupFromAirBalloon(mPet);
    CloseWindow();
}
