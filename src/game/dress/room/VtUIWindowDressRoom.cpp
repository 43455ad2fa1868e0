/*
 * Runs the dress room window, which has three scenes: clothes, body parts and a new avatar preset.
 * The player's changes go to working copies in CDEditMode, reached through EditLook, while
 * CDUser::Mine() holds the real data to return to. Showing the window leads through OnShowBefore
 * and OnShowAfter to BeginEdit, which makes the copies; SetScene switches scenes, and OnHideBefore
 * drops the copies. UpdateButtonState records whether there are unsaved changes, and the handlers
 * for closing, undoing and dyeing read that to decide whether to ask the player first.
 * CurSceneType steers most of these paths, so it is set before the methods that read it.
 */
#include "game/dress/room/VtUIWindowDressRoom.h"

#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDAvatarPreset.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/dress/CDPerfume.h"
#include "game/dress/dye/VtUICustomColorInfo.h"
#include "game/dress/dye/VtUIWindowDyeMain.h"
#include "game/dress/FieldAvatars.h"
#include "game/dress/FitRowsToHeight.h"
#include "game/dress/preset/VtUIWindowAvatarPreset.h"
#include "game/dress/room/EquipSlots.h"
#include "game/dress/TurnCharacter.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/rooms/VtUIWindowRoomNameEdit.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/CDInventory.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowPopupExtend.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/data/DBC_AvatarInventoryExpandData.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/layout/VtUIListView.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIHandlers.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowDressRoom, VtUIWindow, FIELD(ObjectHandler), FIELD(SlotLayout), FIELD(CharacterEditSlotLayout),
         FIELD(btn_edit), FIELD(btn_dress), FIELD(SubState), FIELD(SubStateHandlerEdit), FIELD(SubStateHandlerDress),
         FIELD(EquipSlotInfo), FIELD(HairCustomColor), FIELD(AccTargetClose), FIELD(ToggleDressSkinType),
         FIELD(NothingNote), FIELD(NarrowedNote), FIELD(NarrowedWord), FIELD(ToggleEditBodyType),
         FIELD(ToggleEditSkinType), FIELD(ToggleEditFaceType), FIELD(m_BuffListView), FIELD(BuffTweenAnimPlayer),
         FIELD(BuffPlusColor), FIELD(BuffMinusColor), FIELD(BuffZeroColor), FIELD(BuffBgPlusColor),
         FIELD(BuffBgMinusColor), FIELD(BuffBgZeroColor))
HANDLERS(VtUIWindowDressRoom, HANDLER(OnClickClose), HANDLER(OnClickChangePopUp), HANDLER(OnClickSceneDressRoom),
         HANDLER(OnClickSceneCharacter), HANDLER(OnClickRollBack), HANDLER(OnCharPreviewItemEquip),
         HANDLER(OnClickOpenDye), HANDLER(OnClickCharRotCW), HANDLER(OnClickCharRotCCW),
         HANDLER(OnClickDressRoomSlotExtend), HANDLER(OnClickShare), HANDLER(OnClickAvatarPreset),
         HANDLER(OnClick_ItemSearch), HANDLER(OnClick_ItemFilter), HANDLER(OnClick_ShowAll),
         HANDLER(OnClickAccTargetClose), HANDLER(OnClickItemPartBodytype), HANDLER(OnClickItemPartBodyColor),
         HANDLER(OnClickItemPartFaceSkin))

using enum DressRoomSceneType;

namespace {

void EndDressMode() { VtUIMode::End(eVtUIMode::Room_Dress, VtUIMode::useWindowTask); }

}  // namespace

// Fetches the object anew on each call. A reference kept across a login would belong to the
// previous CDEditMode.
CDEditModeCharacterEquip& VtUIWindowDressRoom::EditLook() { return *CDEditMode::Get()->EditCharactrEquip; }

void VtUIWindowDressRoom::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    // Falls back to the component found by Get if the layout hasn't assigned one.
    if (!SubState) SubState = Get<VtUISubState>();
    SetContext(CDEditMode::Get());
}

void VtUIWindowDressRoom::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDEditMode::Get());  // each login creates a new CDEditMode
    if (CurSceneType == AVATAR_PRESET) SetCustomSubState("Avatar_Preset");
    // The scene is still CHARACTER_EDIT if the player comes back from the currency shop.
    if (CurSceneType == CHARACTER_EDIT) SetCustomSubState("ChrEdit");
    LastSearchKeyword.clear();
    LastFilterInfo.reset();
}

void VtUIWindowDressRoom::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // BeginEdit sets CurSceneType to DRESS_ROOM, so the scene to restore must be copied before
    // that.
    const DressRoomSceneType scene = CurSceneType;
    // SetScene has already prepared the AVATAR_PRESET scene, except for the player's money.
    if (scene == AVATAR_PRESET)
        CDEditMode::Get()->EditProfile->Init(*me->Profile);
    else
        BeginEdit();
    TakeUpLook(scene);
}

// Restores what the player had chosen before visiting the currency shop.
void VtUIWindowDressRoom::TakeUpLook(DressRoomSceneType scene) {
    // The exchange empties the member while reading it, so an outfit is restored only once. The
    // same goes for chosenParts below.
    if (const auto outfit = std::exchange(unsavedOutfit, {})) TakeUpOutfit(*outfit);
    const std::vector<int32_t> chosen = std::exchange(chosenParts, {});
    if (chosen.empty()) return;
    // OnHideBefore saves parts only outside the DRESS_ROOM scene, so the other case here is the
    // avatar preset. Its defaults are set first, and the chosen parts then replace them.
    if (scene == CHARACTER_EDIT)
        EnterCharacterEdit();
    else
        DefaultAvatarPreset(Type_CharPartType::BODYTYPE);
    // The ids come in the order in which OnHideBefore stored them: body, skin colour, face. An id
    // without a row is skipped, and the default or current part stays.
    for (const int32_t partId : chosen)
        if (const Row<DBC_CharPartData> part = DBC_CharPartData::GetData(partId, false)) SelectPartItem(*part);
    SelectPartType(Type_CharPartType::BODYTYPE, true);
}

// Starts an editing session in the clothes scene. Init must come before RollBack, which here isn't
// an undo: it fills the figure, the slots, the list and the buffs from the fresh copies. RollBack
// also ends with UpdateButtonState(false), which replaces the state set near the top.
void VtUIWindowDressRoom::BeginEdit() {
    CurSceneType = DRESS_ROOM;
    ShowFieldAvatars(false);
    if (ObjectHandler) ObjectHandler->SettingStartAnimInfo(Ref_AnimationLists::stand01);
    UpdateButtonState(true);
    // Clears what the slots showed in an earlier session before RollBack marks the worn ones.
    for (const Ref<VtUIBaseItemSlotInfo>& slot : EquipSlotInfo)
        if (slot) slot->EmptySlot();
    CDEditMode::Get()->Init(*CDUser::Mine(), CDEditMode::eKind::DressRoom);
    CurListItemCharSkinType = Type_ItemCharSkinType::ALL;
    RollBack();
    UpdateCharEditItemList();
    CharacterEditSetPrice();
    SetAccTargetClose(false);
    EditLook().IndicatorClose();
}

void VtUIWindowDressRoom::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (SlotLayout) KeepRowsFitting(*SlotLayout);
    // The player's balance may have changed since the last update.
    CDEditModeCharacterEquip& look = EditLook();
    if (const CDUser* me = CDUser::Mine())
        look.SetEnoughPrice(me->Profile->PaymentPrice(look.ChangeBuyPriceType, look.ChangePayPriceValue(), true));
}

// The unsaved choices have to be read before CDEditMode::End and before SellItemList is cleared,
// as they come from both. The view state, such as scroll positions, tabs and search, is reset at
// every hide, even if the player will come back to the unsaved choices.
void VtUIWindowDressRoom::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    FocusIndicatorByItemType(Ref_ItemType::Max, FocusIndicatorOption);
    // If another UI mode covers the dress room without ending it, remember the player's unsaved choices.
    const bool isCovered = VtUtil::IsExistModeNow({eVtUIMode::Room_Dress});
    // Outside the clothes scene, the three part ids are enough to restore the look. In the clothes
    // scene, the outfit and the items marked for sale are stored, but only if there is something
    // to undo.
    if (isCovered && CurSceneType != DRESS_ROOM)
        chosenParts = {EditLook().Char_ID(), EditLook().BodyColorDataID(), EditLook().FaceSkinDataID()};
    else if (isCovered && EditLook().IsEnabledRollback())
        unsavedOutfit = {EditLook().EquipItems(), SellItemList};
    CDEditMode::Get()->End(CDEditMode::eKind::DressRoom);
    SellItemList.clear();
    if (ObjectHandler) ObjectHandler->UpdateEffectBuff({}, {});  // removes the effects before the figure is reused
    // The dye window follows the dress room directly, so the avatars in the field stay hidden for
    // it.
    if (!VtUIMode::WindowDyeMain().IsShown()) ShowFieldAvatars(true);

    ScrollPositions.clear();
    for (PartList* list : {&CharPartBodyTypeList, &CharPartBodyColorList, &CharPartFaceSkinList})
        list->scrollPosition = {};
    for (VtUILayoutScrollView* view : {SlotLayout.Get(), CharacterEditSlotLayout.Get()})
        if (view) view->SetShowPosition({});
    SetSkinTypeTab(Type_ItemCharSkinType::ALL);
    LastSearchKeyword.clear();
    LastFilterInfo.reset();
    if (CurSceneType != AVATAR_PRESET) SetPartTypeToggles(Type_CharPartType::BODYTYPE);

    // If the mode has ended, nothing needs to be kept, so the cleanup runs at once. Leave ignores
    // its argument.
    if (!isCovered) return Leave(eVtUIMode::Room_Dress);
    // Another mode may cover this window for a while. The unsaved choices are kept until the player leaves the dress
    // room.
    VtUIMode::OnEvent_UIModeInit.AddOnce({this, &VtUIWindowDressRoom::Leave});
    VtUIGlobalWindowMgr::OnEvent_ShowHideBatchProcessingAfter.AddOnce({this, &VtUIWindowDressRoom::OnModeShown});
}

void VtUIWindowDressRoom::OnModeShown(const std::string&, const VtUIModeArgs& args) {
    // Does nothing while the dress room's mode still exists, so the choices survive.
    if (!VtUtil::IsExistModeNow({eVtUIMode::Room_Dress})) Leave(args.CurrentMode);
}

// Can be reached from OnHideBefore or from either event. It removes both subscriptions, so that
// the one that didn't fire can't wipe the choices of a later visit. The parameter is only there to
// fit the event.
void VtUIWindowDressRoom::Leave(eVtUIMode) {
    VtUIMode::OnEvent_UIModeInit.Remove({this, &VtUIWindowDressRoom::Leave});
    VtUIGlobalWindowMgr::OnEvent_ShowHideBatchProcessingAfter.Remove({this, &VtUIWindowDressRoom::OnModeShown});
    CurSceneType = DRESS_ROOM;
    chosenParts.clear();
    unsavedOutfit.reset();
    if (CDUser* me = CDUser::Mine()) me->Inventory->AllResetUniqItemNewMark();
}

void VtUIWindowDressRoom::ClearLayoutScrollView(bool withDrawItem) {
    for (VtUILayoutScrollView* view : {SlotLayout.Get(), CharacterEditSlotLayout.Get()})
        if (view) view->ClearLayout(withDrawItem);
}

void VtUIWindowDressRoom::SetScene(DressRoomSceneType type) {
    // Set first, because methods called below, such as UpdateButtonState, depend on the current
    // scene.
    CurSceneType = type;
    switch (type) {
        case CHARACTER_EDIT:
            if (SubStateHandlerEdit) SubStateHandlerEdit->OnSettingSubState();
            UpdateCharEditItemList();  // lists the parts for the avatar's body, which may have changed
            SelectPartType(Type_CharPartType::BODYTYPE, true);
            RefreshGuideText();
            UpdatePrice();
            break;
        case DRESS_ROOM:
            if (SubStateHandlerDress) SubStateHandlerDress->OnSettingSubState();
            UpdateCharacterEquip();
            UpdateDressItemList();
            UpdateCharEditTagState();
            EditEquipBuffValue();  // the player may have bought a new body, which has no clothes
            break;
        case AVATAR_PRESET:
            if (SubState) SubState->SetState(eVtUISubState::Avatar_Preset);
            DefaultAvatarPreset(Type_CharPartType::BODYTYPE);
            UpdatePrice();
            // The confirm button stays enabled despite the false, because UpdateButtonState makes
            // an exception for the AVATAR_PRESET scene.
            UpdateButtonState(false);
            break;
    }
}

// Discards the unsaved changes of the current scene and redraws what depends on them. The working
// copy is reset before the figure, the list and the buffs are refreshed, because they are drawn
// from it. Without a logged-in user, nothing happens.
void VtUIWindowDressRoom::RollBack() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    if (CurSceneType == AVATAR_PRESET) {
        DefaultAvatarPreset(CurListCharPartType);
    } else {
        RollBackCharacter();
        UpdateCharacterEquip();
        // EditProfile includes the money for clothes that were marked for sale. Restore the player's real balance.
        if (!std::exchange(SellItemList, {}).empty()) CDEditMode::Get()->EditProfile->Init(*me->Profile);
    }
    if (CurSceneType == DRESS_ROOM) {
        UpdateDressItemList();
        EditEquipBuffValue();
    } else if (CurSceneType == CHARACTER_EDIT) {
        CharacterEditRollBack();
    }
    UpdateCharEditTagState();
    // With nothing left to undo, the scene buttons become available again.
    UpdateButtonState(false);
}

void VtUIWindowDressRoom::RollBackDressRoom() {
    CurSceneType = DRESS_ROOM;
    if (SubStateHandlerDress) SubStateHandlerDress->OnSettingSubState();
    // If the dress room was opened in the AVATAR_PRESET scene, there are no working copies yet. BeginEdit makes them.
    if (IsShowWindow() && CDUser::Mine() && !CDEditMode::Get()->IsEditMode()) return BeginEdit();
    RollBack();
}

void VtUIWindowDressRoom::LeaveAvatarPreset(bool stayAtHome) {
    // The player stays in the dress room only if that was asked for and the current field is
    // Velmora. In any other case, the whole mode ends.
    if (stayAtHome && ObjectManager::GetCurFieldType() == FieldType::Velmora) return RollBackDressRoom();
    // Reset before the mode ends, so that OnHideBefore no longer takes the window for an avatar
    // preset and stores its parts.
    CurSceneType = DRESS_ROOM;
    EndDressMode();
}

// Leaves the current scene, asking first if changes would be lost. With bClose the player leaves
// the dress room; without it, only the scene changes. The preset scene is handled first because
// confirming is always enabled there, so IsEnabledConfirm says nothing about unsaved changes.
void VtUIWindowDressRoom::OpenComfirmPopup(bool bClose) {
    if (CurSceneType == AVATAR_PRESET) {
        LeaveAvatarPreset(bClose);
        ShowWindow(VtUIMode::WindowAvatarPreset().Get());
    } else if (!EditLook().IsEnabledConfirm()) {
        if (bClose) EndDressMode();
    } else if (CurSceneType == CHARACTER_EDIT) {
        LeaveCharacterEdit(bClose);
    } else {
        LeaveDressScene(bClose);
    }
}

void VtUIWindowDressRoom::LeaveCharacterEdit(bool bClose) {
    // Agreeing discards the changes and returns to the clothes scene, and with bClose the mode
    // then ends as well. Any other answer leaves everything as it is.
    VtString::MsgBox(Ref_MessageBox::Dressroom_Change_Exit_Confirm, OnOkYes(this, [this, bClose] {
                         RollBackDressRoom();
                         if (bClose) EndDressMode();
                     }));
}

// The question has three outcomes: Cancel stays, OkYes saves and leaves, and any other answer
// leaves without saving.
void VtUIWindowDressRoom::LeaveDressScene(bool bClose) {
    const auto leave = [this, bClose](VtUIMessageBox*, Type_MessageBoxResult answer) {
        if (answer == Type_MessageBoxResult::Cancel) return;
        const bool isSaved = answer == Type_MessageBoxResult::OkYes;
        // When closing, the save needs no next step, as EndDressMode follows. When switching
        // scenes, the save is told to go on to the character scene, so EnterCharacterEdit is
        // called below only if nothing was saved. Calling it in both cases would enter the scene
        // twice.
        if (isSaved) SaveOutfit(bClose ? AfterSave::Stay : AfterSave::EditCharacter);
        if (bClose)
            EndDressMode();
        else if (!isSaved)
            EnterCharacterEdit();
    };
    VtString::MsgBox(Ref_MessageBox::Dressroom_Exit_Confirm, {this, leave});
}

void VtUIWindowDressRoom::EnterCharacterEdit() {
    if (BuffTweenAnimPlayer) BuffTweenAnimPlayer->SelfDisable();
    SetScene(CHARACTER_EDIT);
    ShowCharEditUI();
}

// The confirm button of all three scenes: it saves the outfit, asks about buying the chosen parts,
// or asks for the name of the new avatar.
void VtUIWindowDressRoom::OnCharPreviewItemEquip() {
    if (Touch::GetAll().size() > 1) return;  // ignores a tap while another finger is down
    if (CurSceneType == DRESS_ROOM) return SaveOutfit(AfterSave::Stay);
    if (CurSceneType == CHARACTER_EDIT) return AskCharacterEditBuy();
    // Without data for a further avatar slot, the naming window isn't requested and the tap does
    // nothing.
    const Row<DBC_AvatarInventoryExpandData> next = CDAvatarPreset::Get()->GetNextExpandData();
    if (VtUIWindowRoomNameEdit* naming = next ? VtUIMode::WindowRoomNameEdit().Get() : nullptr)
        naming->ShowSetAddAvatar(next->SlotDefaultName);
}

void VtUIWindowDressRoom::OnClickRollBack() {
    // UpdateButtonState allows an undo only after a change, so the player isn't asked for nothing.
    if (!EditLook().IsEnabledRollback()) return;
    const Ref_MessageBox question = CurSceneType == AVATAR_PRESET ? Ref_MessageBox::AvatarInventory_Expand_Revert
                                                                  : Ref_MessageBox::Dressroom_Revert;
    VtString::MsgBox(question, OnOkYes(this, [this] { RollBack(); }));
}

void VtUIWindowDressRoom::OnClickOpenDye() {
    if (!EditLook().IsEnabledConfirm()) return OpenDyeUI();
    // No discards the changes before dyeing starts. OkYes leaves opening the dye window to the
    // save, through AfterSave::OpenDye. Cancel does neither.
    const auto goOn = [this](VtUIMessageBox*, Type_MessageBoxResult answer) {
        if (answer == Type_MessageBoxResult::No) {
            RollBack();
            OpenDyeUI();
        }
        if (answer == Type_MessageBoxResult::OkYes) SaveOutfit(AfterSave::OpenDye);
    };
    VtString::MsgBox(Ref_MessageBox::Dressroom_Exit_Confirm, {this, goOn});
}

void VtUIWindowDressRoom::OpenDyeUI() {
    // If CheckDyes fails, the dye window isn't even requested.
    VtUIWindowDyeMain* dye = VtUIWindowDyeMain::CheckDyes() ? VtUIMode::WindowDyeMain().Get() : nullptr;
    if (dye) dye->OpenDyeItemUI(nullptr, nullptr, false);
}

void VtUIWindowDressRoom::OnClickCharRotCW() { TurnCharacter(ObjectHandler.Get(), 1); }
void VtUIWindowDressRoom::OnClickCharRotCCW() { TurnCharacter(ObjectHandler.Get(), -1); }

bool VtUIWindowDressRoom::DressRoomSlotExtend() {
    VtUIWindowPopupExtend* popup = VtUIMode::WindowPopupExtend();
    return popup && popup->ShowDressRoomExtendWindow();
}

void VtUIWindowDressRoom::OnClickShare() {
    if (VtUIWindowTimelineWrite* writer = VtUIMode::WindowTimelineWrite())
        writer->SetGameFeedWrite_Avatar(Ref_GameFeed::AVATAR);
}

void VtUIWindowDressRoom::OnClickAvatarPreset() { ShowWindow(VtUIMode::WindowAvatarPreset().Get()); }

// Call this with true after a change and with false once it is saved or undone. Unsaved changes
// disable the two scene buttons and enable confirm and undo. During the start tutorial, all four
// keep their state.
void VtUIWindowDressRoom::UpdateButtonState(bool bCharItemChange) {
    if (Constants::IsStartTutorial) return;
    VtUtil::SetEnable(btn_edit.Get(), !bCharItemChange);
    VtUtil::SetEnable(btn_dress.Get(), !bCharItemChange);
    EditLook().SetIsEnabledConfirm(bCharItemChange || CurSceneType == AVATAR_PRESET);
    EditLook().SetIsEnabledRollback(bCharItemChange);
}

// The parameter tells whether the body has changed. It isn't needed, because ObjectHandler replaces its figure
// automatically.
void VtUIWindowDressRoom::UpdatePreviewChar(bool) {
    // Resets the working copy first, because the three updates after it read from it.
    RollBackCharacter();
    UpdateCharacterEquip();
    UpdateDressItemList();
    EditEquipBuffValue();
}

void VtUIWindowDressRoom::UpdateCharacterEquip() {
    if (ObjectHandler) ObjectHandler->InitCustomObject(CDEditMode::Get()->EditCharactrEquip);
    // Goes through all the slots, not just the worn ones, so that a slot whose item was taken off
    // is cleared too.
    for (const eEquip slot : EquipSlots::All) EquipSlots::ShowWorn(slot, EditLook().EquipItems().Contains(slot));
    UpdateCharacterEffectBuff();
}

void VtUIWindowDressRoom::UpdateCharacterEffectBuff() {
    const CDUser* me = CDUser::Mine();
    if (!me || !ObjectHandler) return;
    List<int32_t> itemIds, petPresetIds;
    // The outfit comes from the working copy, so the effects preview unsaved clothes. Perfume and
    // pets can't be changed here and come from the player's real data. Outfit and perfume share
    // one list; pets have their own.
    EditLook().GetEffectBuffItemIDList(itemIds);
    me->Perfume->GetEffectBuffItemIDList(itemIds);
    me->PetHouse->GetEffectBuffPresetDataIDList(petPresetIds);
    ObjectHandler->UpdateEffectBuff(itemIds, petPresetIds);
}

void VtUIWindowDressRoom::EditEquipBuffValue() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // Compares the buffs of the player's real character with those of the edited look, so the rows
    // show what the new outfit would change.
    BuffValues rows = CompareBuffs(GetPlayerBuffs(*me->Char), GetPlayerBuffs(EditLook()));
    // Must come before Show, because the rows are moved out there and empty() would no longer tell
    // anything.
    EditLook().SetIsBuffEmpty(rows.empty());
    m_ItemBuffs.Show(m_BuffListView.Get(), std::move(rows));
}
