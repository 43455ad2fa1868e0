/*
 * Runs the edit mode's bottom window: it lists the items that can be placed, and begins, suspends
 * and leaves the edit of the field. The edit works on copies in CDEditMode, so nothing reaches the
 * player's real field until it is saved. SetEditModeValue or BeginLaterWithSkins only leave keys
 * and flags behind and open the mode; OnShowBefore fills the list, and OnShowActionFinish uses up
 * the flags and takes the copies. LeaveEdit shows the real field again, and OnHideAfter drops the
 * copies, unless the player is just moving on to the zone edit, which continues the same edit.
 */
#include "game/edit/VtUIWindowRoomBottomEdit.h"

#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIInput.h"
#include "game/edit/CDEditMode.h"
#include "game/edit/CDEditModeField.h"
#include "game/edit/CDEditModeInventory.h"
#include "game/edit/skins/VtFieldSkinManager.h"
#include "game/edit/VtRequestEdit.h"
#include "game/edit/VtUIRoomEditHandler.h"
#include "game/edit/VtUIWindowRoomEditDecoPenalty.h"
#include "game/edit/zones/VtUIWindowZoneEdit.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/grid/VtFieldTileMgr.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/guild/office/CDGuild.h"
#include "game/mail/CDPostBox.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/sound/CDMusicBox.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_ItemPlaceSkinType.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUISwipeToggle.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtUIWindowRoomBottomEdit, VtUIWindow, FIELD(ItemLayoutScrollView), FIELD(SkinEditScrollView),
         FIELD(BottomInven), FIELD(BottomInven_Skin), FIELD(NoticeBar_Edit), FIELD(NoticeBar_SkinEdit),
         FIELD(NoticeBar_BG), FIELD(Filter_Furniture), FIELD(Filter_FarmCraft), FIELD(Filter_SortList),
         FIELD(Btn_Filter), FIELD(FilterMark), FIELD(Sprite_Empty), FIELD(Sprite_Empty_Skin), FIELD(Label_Empty),
         FIELD(Label_Empty_Skin), FIELD(Label_Edit_SortList), FIELD(Widget_Space_Gauge), FIELD(Widget_Space_Refresh),
         FIELD(Btn_Toggle_Total), FIELD(Btn_Toggle_Food), FIELD(Btn_Toggle_Furniture), FIELD(Btn_Toggle_FarmCraft),
         FIELD(Widget_Sort_List), FIELD(Btn_Sort_Deco), FIELD(Btn_Sort_Size), FIELD(Btn_Sort_Amount),
         FIELD(Arrow_SortList_Main), FIELD(Arrow_SortList_Deco), FIELD(Arrow_SortList_Size),
         FIELD(Arrow_SortList_Amount), FIELD(Toggle_Furniture_INDOOR), FIELD(Toggle_Furniture_OUTDOOR),
         FIELD(Toggle_Furniture_FLOOR), FIELD(Toggle_Furniture_WALL), FIELD(Toggle_FarmCraft_INDOOR),
         FIELD(Toggle_FarmCraft_OUTDOOR), FIELD(Toggle_Search), FIELD(m_FreeWidgetToggle),
         FIELD(m_FreeSkinWidgetToggle), FIELD(Input_Keyword), FIELD(SkinEntry), FIELD(Button_Confirm),
         FIELD(Button_Toggle))
HANDLERS(VtUIWindowRoomBottomEdit, HANDLER(OnClick_Toggle_Total), HANDLER(OnClick_Toggle_Food),
         HANDLER(OnClick_Toggle_Furniture), HANDLER(OnClick_Toggle_FarmCraft), HANDLER(OnClick_Filter),
         HANDLER(OnToggle_Furniture_INDOOR), HANDLER(OnToggle_Furniture_OUTDOOR), HANDLER(OnToggle_Furniture_FLOOR),
         HANDLER(OnToggle_Furniture_WALL), HANDLER(OnToggle_FarmCraft_INDOOR), HANDLER(OnToggle_FarmCraft_OUTDOOR),
         HANDLER(OnClick_SortList), HANDLER(OnToggle_SortList_AMOUNT), HANDLER(OnToggle_SortList_SIZE),
         HANDLER(OnToggle_SortList_DECO), HANDLER(OnClick_SearchByKeyword), HANDLER(OnClick_SearchToggle),
         HANDLER(OnClick_SearchEnd), HANDLER(OnButton_Toggle_FreeIven), HANDLER(OnButton_Toggle_FreeSkinIven),
         HANDLER(OnClick_OpenZoneEdit), HANDLER(OnButton_Refresh), HANDLER(OnToggle_Panel), HANDLER(InitEditPanels))

namespace {

// The kind of edit that this window owns. ComesFromZoneEdit and DropEdit compare it with the
// current kind, so that an edit of another kind is neither resumed nor ended here.
constexpr CDEditMode::eKind EditKind = CDEditMode::eKind::FieldEdit;

// Whether the field has floors or walls. The villa has neither.
bool HasPlaceForSkins() {
    VtFieldTileMgr* tiles = VtFieldTileMgr::Get();
    return tiles && !tiles->GetAreaList(true, {eVtFieldAreaKind::Floor}).empty();
}

// Whether the player may place this item from the bag. If not, a message usually says why. The check of the home's
// limits ignores unsaved changes.
bool CheckHomeTakes(const CDInventoryStackItem& stack) {
    // This check applies on every field, while the ones further down apply only to the player's
    // home.
    if (stack.ItemData()->PlaceType == Type_ItemPlaceType::SKINTYPE && !HasPlaceForSkins()) {
        VtString::MsgBox(Ref_MessageBox::Room_Edit_Failed);
        return false;
    }
    const CDUser* me = CDUser::Mine();
    if (!me || ObjectManager::GetCurFieldType() != FieldType::Velmora) return true;
    if (me->IsCheckDecoPenalty(stack.Item_ID)) {
        VtString::MsgBox(Ref_MessageBox::Item_Put_Deco_Penalty_Failed);
        return false;
    }
    // The only refusal that shows no message.
    if (stack.IsEmpty || stack.Item_Count() < 1) return false;
    // An item that doesn't lower the deco points always passes. One with DecoPoint -5 passes only
    // if the total that GetCalculateDecoPoint returns for it is at least 0.
    if (stack.ItemData()->DecoPoint >= 0 || me->GetCalculateDecoPoint(stack.Item_ID) >= 0) return true;
    VtString::MsgBox(Ref_MessageBox::Item_Put_Deco_Failed);
    return false;
}

// Copies the field, the inventory and the profile for the edit. Then shows the copied field.
void TakeCopies(bool isRollback) {
    const CDUser* me = CDUser::Mine();
    ObjectManager* objects = ObjectManager::instance.Get();
    if (!me || !objects) return;
    objects->EditModeStart();
    objects->tempObjectClientKey = 0;
    CDEditMode& edit = *CDEditMode::Get();
    // On a field without the deco penalty the guild is passed along with the user, because the
    // field and the bag are the guild's there.
    if (objects->UseDecoPenalty())
        isRollback ? edit.Rollback(*me, EditKind) : edit.Init(*me, EditKind);
    else
        isRollback ? edit.Rollback(*me, *CDGuild::Get(), EditKind) : edit.Init(*me, *CDGuild::Get(), EditKind);
    // Has to come last: EditField is filled by the calls above.
    objects->SettingRoom(edit.EditField, true, false, true);
}

bool IsHoldingObject() { return ObjectManager::instance && ObjectManager::instance->attachObject(); }

bool IsFieldTouched() { return VtInputManager::instance && VtInputManager::instance->OnTouch; }

}  // namespace

// False on the guild's field only. Besides the deco gauge, this decides whose bag is used: the
// player's own, or the guild's when it is false.
bool VtUIWindowRoomBottomEdit::IsUseDecoPanelty() { return ObjectManager::GetCurFieldType() != FieldType::Association; }

// Chooses the item or the placed object that the edit is to act on; the stack wins if both are
// given. Returns false, with the old focus unchanged, if there is no item or the home refuses it.
// True means only that the choice was accepted, since the mode may still have to open.
bool VtUIWindowRoomBottomEdit::SetEditModeValue(const Stack& cdInvenItem, const FieldObject& cdFieldObject,
                                                bool withFocusEditState) {
    const Row<DBC_ItemData> item = cdInvenItem     ? cdInvenItem->ItemData()
                                   : cdFieldObject ? cdFieldObject->ItemData()
                                                   : nullptr;
    // Only items from the bag are checked; an object that already stands on the field has passed.
    if (!item || (cdInvenItem && !CheckHomeTakes(*cdInvenItem))) return false;
    // One of the two keys is always 0, which means "none".
    FocusedItemClientKey = cdInvenItem ? cdInvenItem->Item_ClientKey : 0;
    FocusedFieldObjectClientKey = cdInvenItem ? 0 : cdFieldObject->FieldObject_ClientKey;
    currentObjectType = item->PlaceType;

    const eVtUIMode mode = VtUIMode::Current();
    if (mode != eVtUIMode::RoomEdit && mode != eVtUIMode::ZoneEdit) {
        // The edit hasn't begun yet, so the keys wait: OnShowActionFinish reads them once the
        // window has slid in.
        startWithFocusEdit = withFocusEditState;
        VtUIMode::Begin(eVtUIMode::RoomEdit, VtUIMode::useWindowTask);
    } else if (currentObjectType == Type_ItemPlaceType::SKINTYPE) {
        SetCurrentSkinsInvenSlot();
    } else if (IsFieldTouched() && IsShowWindow()) {
        Start(CheckTouchCount());
    } else {
        FocusOnHeldObject();
    }
    return true;
}

// Waits until no finger touches the field, so that the buttons don't change under a finger.
Routine VtUIWindowRoomBottomEdit::CheckTouchCount() {
    while (IsFieldTouched()) co_await EndOfFrame();
    // The object may have been put down during the wait; FocusOnHeldObject checks that again.
    FocusOnHeldObject();
}

// During the zone edit the sub-state is left alone, because this window isn't the one in front.
void VtUIWindowRoomBottomEdit::FocusOnHeldObject() {
    if (VtUIMode::Current() != eVtUIMode::ZoneEdit && IsHoldingObject()) SetSubState(eVtUISubState::FocusEdit);
}

// The flag has to survive the opening of the window: OnShowBefore drops it unless the player is
// returning, and SetCurrentSkinsInvenSlot uses it up.
void VtUIWindowRoomBottomEdit::BeginLaterWithSkins() {
    startWithSkins = true;
    VtUIMode::Begin(eVtUIMode::RoomEdit, VtUIMode::useWindowTask);
}

void VtUIWindowRoomBottomEdit::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    for (const Ref<VtUILayoutScrollView>& list : {ItemLayoutScrollView, SkinEditScrollView})
        if (list) list->onLayoutEvent = {this, &VtUIWindowRoomBottomEdit::OnLayoutEvent};
    subState = GetNode().Get<VtUISubState>();
    SetContext(CDEditMode::Get());
    CDEditMode::Get()->SetIsCanEditComplete(true);
}

void VtUIWindowRoomBottomEdit::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    // The gauge and the refresh button take turns: the gauge is for fields with the deco penalty,
    // the refresh button for the guild's field.
    for (const Ref<Node>& node : Widget_Space_Gauge) VtUtil::SetActive(node.Get(), IsUseDecoPanelty());
    for (const Ref<Node>& node : Widget_Space_Refresh) VtUtil::SetActive(node.Get(), !IsUseDecoPanelty());
    VtUtil::SetActive(SkinEntry.Get(), HasPlaceForSkins());
    SetContext(CDEditMode::Get());
    currentSubstate = eVtUISubState::Window_Show;
    startWithSkins = startWithSkins && WindowReturn::IsNow();  // only if the player comes back from the shop
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // Fills the list before the window slides in. The edit itself begins afterwards, in OnShowActionFinish.
    if (const CDEditMode& edit = *CDEditMode::Get(); !edit.IsEditMode()) {
        // Skipped if an edit is already running, as after the zone edit, because Init would
        // overwrite the unsaved changes in these copies.
        edit.EditProfile->Init(*me->Profile);
        edit.EditInventory->Init(IsUseDecoPanelty() ? *me->Inventory : *CDGuild::Get()->guildInventory);
        LeaveEmptyCategory();
        ShowFilters();
        SetInventorySort(false);
    }
    me->PostBox->NewPostState(false);
    me->PostBox->PostBoxObjectState(true, nullptr);
}

void VtUIWindowRoomBottomEdit::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    // Removing first keeps the handler registered only once, even if the window is shown again
    // without having been hidden.
    VtInputManager::OnInputEvent.Remove({this, &VtUIWindowRoomBottomEdit::OnInputEvent});
    VtInputManager::OnInputEvent.Add({this, &VtUIWindowRoomBottomEdit::OnInputEvent});
    const bool isForSkin =
        std::exchange(startWithFocusEdit, false) && currentObjectType == Type_ItemPlaceType::SKINTYPE;
    if (ComesFromZoneEdit()) {
        // The copies with the player's changes still exist. Only the list is refreshed; taking new
        // copies would lose the changes.
        UpdateInventoryUI(true);
    } else if (isForSkin) {
        StartWithSkin();
    } else {
        InitRoomEditMode(false);
        FocusOnHeldObject();
    }
    if (Button_Toggle) {
        // A tutorial must not have its panel slid away by a tap.
        Button_Toggle->SetColliderEnabled(!Constants::IsStartTutorial);
        Button_Toggle->SetEnabled(!Constants::IsStartTutorial);
    }
    const bool isAtSkins = isForSkin || currentSubstate == eVtUISubState::SkinEdit;
    if (VtUIWindowRoomEditDecoPenalty* guide = isAtSkins ? nullptr : VtUIMode::WindowRoomEditDecoPenalty().Get())
        guide->ShowTalk(false);
}

bool VtUIWindowRoomBottomEdit::ComesFromZoneEdit() {
    // Cleared before the kind is checked, so that an old value can't make a later opening look
    // like a return. Both flags count only once.
    const bool hasHandedOver = std::exchange(ChangeZoneEdit, false);
    if (CDEditMode::Get()->CurrentEditKind() != EditKind) return false;
    VtUIWindowZoneEdit* zones = VtUIMode::WindowZoneEdit();
    return (zones && std::exchange(zones->OnFinishZoneEdit, false)) || hasHandedOver;
}

// Begins the edit for a skin, that is, the covering of a wall or floor.
void VtUIWindowRoomBottomEdit::StartWithSkin() {
    BeginWithCopies(false);
    ShowNoticeBar(true);
    // Follows BeginWithCopies, which refreshes the list without limiting it to skins.
    UpdateInventoryUIOnlySkinItem(false, Type_ItemPlaceSkinType::Max, true);
}

// Begins a new edit, or with isRollback returns to the state at its start, and then takes the
// focused bag item into the hand, if there is one.
bool VtUIWindowRoomBottomEdit::InitRoomEditMode(bool isRollback) {
    BeginWithCopies(isRollback);
    ShowNoticeBar(currentSubstate == eVtUISubState::SkinEdit);
    // Needs the copies, so it must stay after BeginWithCopies.
    if (FocusedItemClientKey != 0) OnEdit_InvenToFieldObjectStart(FocusedItemClientKey);
    return true;
}

void VtUIWindowRoomBottomEdit::BeginWithCopies(bool isRollback) {
    UseCollectAll = isSearchKeyword = false;
    VtUtil::SetToggle(Toggle_Search.Get(), false);
    if (Input_Keyword) Input_Keyword->SetValue("");
    // A rollback also restores the filters. If the player began with food and then switched to
    // furniture, the list shows food again.
    if (isRollback)
        filters = filtersAtStart;
    else
        filtersAtStart = filters;
    TakeCopies(isRollback);
    // The edit can't be completed while an object is still in the hand; SetSubState allows it
    // again later.
    CDEditMode::Get()->SetIsCanEditComplete(!IsHoldingObject());
    ShowFilters();
    UpdateInventoryUI(false);
    // Asked once per edit of the guild's field, not again on a rollback.
    if (!isRollback && !IsUseDecoPanelty()) VtTask::StartRoutine(VtRequest::_CheckGuildHall());
}

void VtUIWindowRoomBottomEdit::LeaveEdit(bool isSaved) {
    // Done first, because leaving SkinEdit ends the object manager's skin mode, which should
    // happen before the field is replaced.
    SetSubState(eVtUISubState::Window_Show);
    UseCollectAll = IsSettingSameFieldObject = false;
    FocusedItemClientKey = FocusedFieldObjectClientKey = 0;
    if (VtFieldSkinManager::instance) VtFieldSkinManager::instance->HideAllSlots();
    const CDUser* me = CDUser::Mine();
    if (ObjectManager* objects = ObjectManager::instance.Get(); objects && me) {
        objects->AllEditComplete();
        // Replaces the edited copy with the home's current field. After a cancel, this is what
        // makes the unsaved changes disappear from view.
        objects->SettingRoom(me->Home->CurrentField(), false, isSaved, false);
    }
    // The copies are still alive here; OnHideAfter drops them when the window has gone.
    VtUIMode::End(eVtUIMode::RoomEdit, VtUIMode::useWindowTask);
}

void VtUIWindowRoomBottomEdit::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    OnItemDrag = startWithFocusEdit = false;
    FocusedItemClientKey = 0;
    m_ItemDatas_Skin.clear();
    // On the way to the zone edit the copies must stay, since that window continues with them.
    // ComesFromZoneEdit clears the flag on the return.
    if (!ChangeZoneEdit) DropEdit();
    if (VtUIPanelFieldBalloon::instance) VtUIPanelFieldBalloon::instance->RemoveBalloon(Ref_BalloonIconType::INVENFREE);
    VtInputManager::OnInputEvent.Remove({this, &VtUIWindowRoomBottomEdit::OnInputEvent});
    InitEditPanels();
    // Resets the panel and its toggle to "open", so that a panel that was slid away doesn't stay
    // away at the next opening.
    isShowUI = true;
    VtUtil::SetActiveWithTweenPlayer(BottomInven.Get(), true, true);
    if (Button_Toggle) Button_Toggle->Set(false, true);
    CloseWindow(VtUIMode::WindowRoomEditDecoPenalty().IfShown());
}

// Ends the edit and throws its copies away, and also takes back music that was changed during the
// edit. The lists are cleared first because they show the copied inventory.
void VtUIWindowRoomBottomEdit::DropEdit() {
    ClearLayoutScrollView(true);
    if (CDEditMode::Get()->CurrentEditKind() == EditKind) CDEditMode::Get()->End(EditKind);
    CDMusicBox::Get()->RollbackMyBGM();
}

void VtUIWindowRoomBottomEdit::ClearLayoutScrollView(bool withDrawData) {
    for (const Ref<VtUILayoutScrollView>& list : {ItemLayoutScrollView, SkinEditScrollView})
        if (list) list->ClearLayout(withDrawData);
}

// Switches the window's sub-state and keeps the skin mode, the complete button and the guide in
// step with it. Calling it with the current state is allowed: the layout isn't switched again, but
// the other steps still run.
void VtUIWindowRoomBottomEdit::SetSubState(eVtUISubState state) {
    ObjectManager* objects = ObjectManager::instance.Get();
    const bool isSkinEdit = state == eVtUISubState::SkinEdit;
    const eVtUISubState before = std::exchange(currentSubstate, state);
    if (before != state && subState) subState->SetState(state);
    // True only when skin editing is left, for example from SkinEdit to Window_Show; changes
    // between other states don't touch the skin mode.
    if (before == eVtUISubState::SkinEdit && !isSkinEdit) {
        ShowNoticeBar(false);
        if (objects) objects->EndEditSkinMode();
    }
    // Lifts the block that BeginWithCopies may have set, but not while something is still held.
    if (state == eVtUISubState::Window_Show && !IsHoldingObject()) CDEditMode::Get()->SetIsCanEditComplete(true);
    if (isSkinEdit && objects) objects->SetEditSkinMode();

    const auto guide = VtUIMode::WindowRoomEditDecoPenalty();
    // The guide is for the home only and gives way to skin editing. Otherwise it opens only while
    // this window is shown, so it can't appear alone.
    if (isSkinEdit || !objects || !objects->IsVelmora())
        CloseWindow(guide.IfShown());
    else if (!guide.IsShown() && IsShowWindow())
        ShowWindow(guide.Get());
}

// Called when the ring of buttons is done. The zone edit restores its own balloons and is the only
// one that needs hasChanged.
void VtUIWindowRoomBottomEdit::ShowListAgain(bool hasChanged) {
    if (VtUIWindowZoneEdit* zones = VtUIMode::WindowZoneEdit().IfShown())
        zones->ResetBallonOnHideCircleUI(hasChanged);
    else
        SetSubState(eVtUISubState::Window_Show);
}

void VtUIWindowRoomBottomEdit::SetCurrentSkinsInvenSlot() {
    // After a return from the shop there is no focused skin to apply, so skin editing simply
    // opens.
    if (std::exchange(startWithSkins, false)) return VtUIRoomEditHandler::SetEditSkinMode();
    const CDUser* me = CDUser::Mine();
    if (!me || !VtFieldSkinManager::instance || !ObjectManager::instance) return;
    const CDInventory& inventory = IsUseDecoPanelty() ? *me->Inventory : *CDGuild::Get()->guildInventory;
    // Looks in the real bag, not in the edit's copy. A key that finds nothing, or finds something
    // other than a skin, leaves everything as it is.
    const std::shared_ptr<CDInventoryItem> focused = inventory.GetItem(FocusedItemClientKey);
    const Row<DBC_ItemData> item = focused ? focused->ItemData() : nullptr;
    if (!item || item->PlaceType != Type_ItemPlaceType::SKINTYPE) return;
    VtFieldSkinManager::instance->OnEdit_InvenToSkinSlot(FocusedItemClientKey);
    ObjectManager::instance->SetEditSkinMode();
}

void VtUIWindowRoomBottomEdit::ShowNoticeBar(bool forSkins) {
    // Hides the other mode's bar first, so that the two never show together.
    VtUtil::SetActive((forSkins ? NoticeBar_Edit : NoticeBar_SkinEdit).Get(), false);
    VtUtil::SetActiveWithTweenPlayer((forSkins ? NoticeBar_SkinEdit : NoticeBar_Edit).Get(), true);
    VtUtil::SetActiveWithTweenPlayer(NoticeBar_BG.Get(), true);
}

void VtUIWindowRoomBottomEdit::showEditUI(bool abs) {
    // With abs the panel slides in even if it already counts as shown. A drag blocks both
    // directions, because the list must not move under the dragged item.
    if (!OnItemDrag && (abs || !isShowUI)) SlidePanel(true);
}

void VtUIWindowRoomBottomEdit::hideEditUI() {
    if (!OnItemDrag && isShowUI) SlidePanel(false);
}

void VtUIWindowRoomBottomEdit::OnToggle_Panel() {
    // The toggle's value is true while the panel is away, so after a tap true means "hide".
    if (Button_Toggle) Button_Toggle->GetValue() ? hideEditUI() : showEditUI(false);
}

void VtUIWindowRoomBottomEdit::SlidePanel(bool isShown) {
    isShowUI = isShown;
    // The filter panels would otherwise stay open without their list.
    if (!isShown) InitEditPanels();
    VtUtil::SetActiveWithTweenPlayer(BottomInven.Get(), isShown);
    // Keeps the toggle right when something other than a tap moves the panel.
    if (Button_Toggle) Button_Toggle->Set(!isShown, true);
}

void VtUIWindowRoomBottomEdit::ShowBottomInven() { VtUtil::SetActiveWithTweenPlayer(BottomInven_Skin.Get(), true); }

void VtUIWindowRoomBottomEdit::InitEditPanels() {
    for (const Ref<Node>& panel : {Filter_Furniture, Filter_FarmCraft, Filter_SortList})
        VtUtil::SetActive(panel.Get(), false);
}

// Ends both effects of a drag: the panel may slide again and the list may scroll again.
void VtUIWindowRoomBottomEdit::EndItemDrag() {
    OnItemDrag = false;
    if (ItemLayoutScrollView) ItemLayoutScrollView->SetStopDrag = false;
}

void VtUIWindowRoomBottomEdit::OnClick_OpenZoneEdit() {
    if (!CDEditMode::Get()->IsEditMode()) return;  // the edit begins only after the window has slid in
    VtUIWindowZoneEdit* zones = VtUIMode::WindowZoneEdit();
    // A held object has to be put down or cancelled first.
    if (!zones || IsHoldingObject()) return;
    // Must be set before the mode changes: OnHideAfter reads it and would otherwise drop the
    // copies that the zone edit needs.
    ChangeZoneEdit = true;
    zones->isExpandInven = false;
    zones->InitZoneObjectList();
    VtUIMode::Begin(eVtUIMode::ZoneEdit, VtUIMode::useWindowTask);
}
