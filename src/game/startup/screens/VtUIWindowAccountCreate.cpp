/*
 * Passes the player's choices through one shared model: a click changes CDAccountCreate first, and
 * then the avatars, trees or list cells are drawn again from it. Showing the window prepares the
 * model, sorts the parts that fit the body into partLists and opens the list of bodies. Another
 * body brings its default parts and needs those lists rebuilt. A tree change may wait for an
 * effect, and hiding the window stops that wait. The name is checked here before the request is
 * sent.
 */
#include "game/startup/screens/VtUIWindowAccountCreate.h"

#include "core/text/VtUtilText.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Utf16.h"
#include "engine/ui/UIInput.h"
#include "game/characters/VtObjectChar.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/PartOnHead.h"
#include "game/dress/TurnCharacter.h"
#include "game/field/objects/VtFieldObject.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/startup/VtRequestAccount.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "net/VtNetRandom.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowAccountCreate, VtUIWindow, FIELD(SubState), FIELD(CharHandler), FIELD(CharHandlerComplete),
         FIELD(TreeHandler), FIELD(TreeHandlerComplete), FIELD(InputNickName), FIELD(TreeChangeEffect),
         FIELD(TreeChangeWaitSeconds), FIELD(CharacterEditSlotLayout))
HANDLERS(VtUIWindowAccountCreate, HANDLER(OnClickItemPartBodyType), HANDLER(OnClickItemPartBodyColor),
         HANDLER(OnClickItemPartFaceSkin), HANDLER(OnClickItemPartHairColor), HANDLER(OnClickItemPartClothesSkin),
         HANDLER(OnClickRandomSelect), HANDLER(OnClickCharRotCW), HANDLER(OnClickCharRotCCW), HANDLER(OnClickTreeRed),
         HANDLER(OnClickTreeYellow), HANDLER(OnClickTreeBlue), HANDLER(OnClickTreeGreen), HANDLER(OnClickObjectSelect),
         HANDLER(OnClickTreeSelectComplete), HANDLER(OnClickCreateComplete), HANDLER(SelectName))

static CDAccountCreate& Model() { return *CDAccountCreate::Get(); }

void VtUIWindowAccountCreate::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(CDAccountCreate::Get());
    if (CharacterEditSlotLayout)
        CharacterEditSlotLayout->onLayoutEvent = {this, &VtUIWindowAccountCreate::OnLayoutEvent};
    VtUtil::SetActive(TreeChangeEffect.Get(), false);
}

void VtUIWindowAccountCreate::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // The model must be ready before the lists are built, because they are filtered by its body.
    Model().InitParts();
    UpdateCharEditItemList();
    // The reset is needed because the body list may already be the listed type, and SelectPartType
    // would then return without filling the layout or drawing the avatars.
    SelectPartType(Type_CharPartType::BODYTYPE, true);
    UpdateTree();
    sendLog = false;
}

void VtUIWindowAccountCreate::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    UpdateLayoutSlotInfo();
}

void VtUIWindowAccountCreate::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    // The length is counted in UTF-16 units and must be at least 2: "A" is too short, "Ab" is long
    // enough. The letters are checked only in OnClickCreateComplete.
    Model().SetValidNickName(InputNickName && Utf16Length(InputNickName->GetValue()) > 1);
}

void VtUIWindowAccountCreate::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    // Stopped before the displays are emptied, otherwise a waiting _TreeChange would spawn the
    // trees again in the hidden window.
    treeChange.Stop();
    for (const Ref<VtObjectHandler>& display : {CharHandler, CharHandlerComplete, TreeHandler, TreeHandlerComplete})
        if (display) display->DespawnObject(false);
    if (CharacterEditSlotLayout) CharacterEditSlotLayout->ClearLayout();
}

Type_CharPartType VtUIWindowAccountCreate::CurListCharPartType() { return Type_CharPartType(Model().ListedPartType()); }

// Sorts the part ids by type, for the model's current body. Bodies are listed whatever the current
// one is, other parts only if they require it: with body 1, a face for body 2 is left out, but
// body 2 itself is offered. Must run again after each change of Char_ID.
void VtUIWindowAccountCreate::UpdateCharEditItemList() {
    Model().SettingPresetEquipItem();
    partLists.clear();
    for (Row<DBC_CharPartData> part : DBC_CharPartData::GetAll()) {
        const Type_CharPartType type = part->CharPartType;
        const bool isForBody = type == Type_CharPartType::BODYTYPE || int32_t(part->ReqBodyType) == Model().Char_ID();
        if (part->IsCreate && isForBody && type != Type_CharPartType::EYECOLOR && type != Type_CharPartType::HAIRSKIN)
            partLists[type].push_back(part->CharPartId);
    }
}

// Fills the list with the parts of one type. Without `reset`, a click on the type that is already
// listed does nothing. With it, the same list is built again, which also picks up a changed
// selection.
void VtUIWindowAccountCreate::SelectPartType(Type_CharPartType type, bool reset) {
    if (type == CurListCharPartType() && !reset) return;
    Model().SetListedPartType(int32_t(type));
    // Set before the slots are built, because ScrollToFirst finds the selected slot through
    // IsSelectedSlot, which compares with this id.
    nSelectCharPartId = Model().GetCharPartID(type);
    if (CharacterEditSlotLayout) {
        std::vector<std::shared_ptr<VtUILayoutCharPartSlot::SlotData>> slots;
        // The index is the number of slots so far, so the first slot gets 0.
        for (const int32_t partId : partLists[type])
            slots.push_back(std::make_shared<VtUILayoutCharPartSlot::SlotData>(partId, int32_t(slots.size()), *this));
        CharacterEditSlotLayout->AutoSettingLayout(false, int(slots.size()), slots);
        using Slot = VtUILayoutCharPartSlot::SlotData;
        ScrollToFirst<Slot>(CharacterEditSlotLayout.Get(), [](const Slot& slot) { return slot.IsSelected(); });
    }
    UpdateCharacter();
}

void VtUIWindowAccountCreate::OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem*, VtUILayoutDrawItem* drawItem) {
    const auto* slot = dynamic_cast<VtUILayoutCharPartSlot*>(drawItem);
    const auto* data = slot ? slot->GetDrawData<VtUILayoutCharPartSlot::SlotData>() : nullptr;
    // Other layout events, cells of another class and slots without a row are ignored.
    if (layoutEvent != eVtLayoutEvent::ClickDrawItem || !data || !data->m_CharPartData) return;
    const DBC_CharPartData& part = *data->m_CharPartData;
    SelectPartItem(part);
    UpdateLayoutSlotInfo();
    // Shows the name next to the slot's frame, because the head in the slot is larger than the slot.
    ShowPartName(part, *slot, slot->SelectedObject ? *slot->SelectedObject : slot->GetNode());
}

void VtUIWindowAccountCreate::SelectPartItem(const DBC_CharPartData& part) {
    // The cells compare with this id, so OnLayoutEvent redraws them after this method returns.
    nSelectCharPartId = part.CharPartId;
    switch (part.CharPartType) {
        case Type_CharPartType::HAIRCOLOR:
        case Type_CharPartType::CLOTHESSKIN:
        case Type_CharPartType::BODYCOLOR:
        case Type_CharPartType::FACESKIN:
            Model().SetCharPartID(part.CharPartType, part.CharPartId);
            break;
        case Type_CharPartType::BODYTYPE:
            if (part.CharPartId == Model().Char_ID()) return;  // the same body: keep the other parts
            // The id of a body part is also the body's key in DBC_CharData. The order matters: the
            // body is set first, then its default parts, then the lists that are filtered by it.
            // The list on screen can stay, since bodies are offered for every body.
            Model().SetChar_ID(part.CharPartId);
            if (const Row<DBC_CharData> body = DBC_CharData::GetData(part.CharPartId, true))
                Model().SetDefaultParts(*body);
            UpdateCharEditItemList();
            break;
        default:
            return;
    }
    UpdateCharacter();
}

Row<DBC_CharPartData> VtUIWindowAccountCreate::GetCurrentPartData(Type_CharPartType partType) const {
    return DBC_CharPartData::GetData(Model().GetCharPartID(partType), false);
}

void VtUIWindowAccountCreate::UpdateLayoutSlotInfo() {
    if (!CharacterEditSlotLayout) return;
    // Goes through the cells and not just the clicked one, because the cell that was selected
    // before must lose its mark.
    for (VtUILayoutCharPartSlot* slot : CharacterEditSlotLayout->FindDrawItems<VtUILayoutCharPartSlot>(true, false))
        slot->UpdateSlotInfo(false);
}

void VtUIWindowAccountCreate::OnClickRandomSelect() {
    using enum Type_CharPartType;
    // The body is left as it is. The lists hold only parts for that body, so whatever is drawn
    // fits it.
    for (const Type_CharPartType type : {BODYCOLOR, FACESKIN, HAIRCOLOR, CLOTHESSKIN}) {
        const std::vector<int32_t>& parts = partLists[type];
        // An empty list has no index to draw, so that type keeps its current part.
        if (parts.empty()) continue;
        const int32_t any = VtNetRandom::CreateRandomNumber(0, int32_t(parts.size()));
        Model().SetCharPartID(type, parts[size_t(any)]);
    }
    // Lists the same type again to move the selection mark to the new part, scroll to it and
    // redraw the avatars.
    SelectPartType(CurListCharPartType(), true);
}

void VtUIWindowAccountCreate::UpdateCharacter() {
    // Both pages are drawn from the same model, so the name page already has the right avatar when
    // it opens.
    for (const Ref<VtObjectHandler>& display : {CharHandler, CharHandlerComplete})
        if (display) {
            display->InitCustomObject(CDAccountCreate::Get());
            display->SettingStartAnimInfo(Ref_AnimationLists::stand01, "", ePlayType::Normal);
        }
}

void VtUIWindowAccountCreate::TurnCharacter(int steps) { ::TurnCharacter(CharHandler.Get(), steps); }

void VtUIWindowAccountCreate::TreeChange(int32_t itemId) {
    // The tree is already in the model, so no effect is played. _TreeChange stores the id before
    // it waits, so a second click on the same tree during the wait shows it at once.
    if (itemId == Model().StarTreeID()) return UpdateTree();
    // Ends the wait for an earlier choice, so that quick clicks on several trees do not leave
    // several routines running.
    treeChange.Stop();
    if (TreeChangeEffect && TreeChangeWaitSeconds > 0) {
        treeChange = Start(_TreeChange(itemId));
    } else {
        Model().SetStarTreeID(itemId);
        UpdateTree();
    }
}

Routine VtUIWindowAccountCreate::_TreeChange(int32_t itemId) {
    // Stored before the wait, so that a confirmation during the effect already applies to the new
    // tree. The displays keep the old tree until UpdateTree.
    Model().SetStarTreeID(itemId);
    // Switched off and on again, so that an effect still active from the last choice starts
    // afresh.
    VtUtil::SetActive(TreeChangeEffect.Get(), false);
    VtUtil::SetActive(TreeChangeEffect.Get(), true);
    Messages::SendBelow(*TreeChangeEffect, "PlayForwardWithReset");
    co_await Seconds(TreeChangeWaitSeconds);
    UpdateTree();
}

void VtUIWindowAccountCreate::UpdateTree() {
    // NoStarTree is spawned like a tree, but stands still in farm_stand01 instead of playing the
    // animation of a chosen one.
    const bool isChosen = Model().StarTreeID() != CDAccountCreate::NoStarTree;
    for (const Ref<VtObjectHandler>& display : {TreeHandler, TreeHandlerComplete})
        if (display) {
            display->SpawnFieldObjectInUI(Model().StarTreeID());
            display->SettingStartAnimInfo(isChosen ? Ref_AnimationLists::farm_selecting03
                                                   : Ref_AnimationLists::farm_stand01);
        }
}

void VtUIWindowAccountCreate::OnClickObjectSelect() {
    const bool isChosen = Model().StarTreeID() != CDAccountCreate::NoStarTree;
    // Only displays that have spawned their object take part. Before a choice the touch plays
    // farm_selecting01, afterwards farm_selecting03.
    for (const Ref<VtObjectHandler>& display : {TreeHandler, TreeHandlerComplete})
        if (display && display->mFieldObject)
            display->SettingStartAnimInfo(
                isChosen ? Ref_AnimationLists::farm_selecting03 : Ref_AnimationLists::farm_selecting01, "",
                ePlayType::AutoSetting, true);
    if (CharHandlerComplete && CharHandlerComplete->mCharObject)
        CharHandlerComplete->SettingStartAnimInfo(Ref_AnimationLists::touch_tree, "", ePlayType::AutoSetting, true);
}

void VtUIWindowAccountCreate::OnClickTreeSelectComplete() {
    const Row<DBC_ItemData> tree = DBC_ItemData::GetData(Model().StarTreeID(), true);
    // If the current id has no item row, the click does nothing and the name page stays closed.
    if (!tree) return;
    const auto enterName = [this] {
        if (!SubState) return;
        // The exchange returns the old value and sets the flag, so going back and confirming
        // another tree does not log a second time. OnShowAfter clears it.
        if (!std::exchange(sendLog, true)) VtPlatformMgr::Write_ActionLog(eActionLog::CharacterCreation);
        SubState->SetState(eVtUISubState::CreateAccount_InputName);
        SelectName();
    };
    VtString::MsgBox(Ref_MessageBox::Make_Account_Confirm_Tree, OnOkYes(this, enterName), tree->GetName());
}

void VtUIWindowAccountCreate::SelectName() {
    if (InputNickName) InputNickName->Select(true);
}

void VtUIWindowAccountCreate::OnClickCreateComplete() {
    const std::string name = InputNickName ? InputNickName->GetValue() : "";
    // There are two kinds of refusal: an empty name or one with a space, such as "A b", gets the
    // message for blanks. A name of one unit, such as "A", or with a letter that is not allowed
    // gets the message for letters.
    if (name.empty() || name.find(' ') != std::string::npos) {
        VtString::MsgBox(Ref_MessageBox::Make_Account_Failed_Nick_Blank);
    } else if (Utf16Length(name) > 1 && VtUtil::HasOnlyNameLetters(name)) {
        // The model takes the name before the server has answered the check.
        Model().SetNickName(name);
        VtRequest::Do_CheckNickName(name);
    } else {
        VtString::MsgBox(Ref_MessageBox::Make_Account_Failed_Nick_Letter);
    }
}
