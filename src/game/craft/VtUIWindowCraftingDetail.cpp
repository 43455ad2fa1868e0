/*
 * Runs the list of recipes or reforms for one workbench, and the camera that frames it.
 * SetCraftingDetail stores the workbench, refreshes CDCraftingDetail and has DrawList turn its
 * entries into list items, which ItemDatas keeps. The entries carry the selection, and the items'
 * draw data carries the tutorial's mark, so both outlast the cells on screen. Once the window is
 * shown, OnShowActionFinish carries out a focus asked for earlier. A list that is already open
 * closes first, and OnHideAfter then fills and opens it again. Leave undoes the camera and balloon
 * changes.
 */
#include "game/craft/VtUIWindowCraftingDetail.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Toggle.h"
#include "game/characters/VtNPCManager.h"
#include "game/craft/CDCraftingDetail.h"
#include "game/craft/CDCraftingDetailSlot.h"
#include "game/craft/reform/CDReformDetailSlot.h"
#include "game/craft/upgrade/VtUIWindowItemUpgrade.h"
#include "game/craft/VtUILayoutCraftEntrySlot.h"
#include "game/craft/Workbench.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/ItemsChanged.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_OpenTooltipType.h"
#include "ui/layout/ListRows.h"
#include "ui/render/VtWidgetDrawRect.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowCraftingDetail, VtUIWindow, FIELD(CraftingSelectLayout), FIELD(ReformSelectLayout),
         FIELD(CraftingPage), FIELD(ReformPage), FIELD(EmptyNote), FIELD(m_UpgradeConditionTransform),
         FIELD(m_eff_Rise_twinkle), FIELD(m_CraftingListToggle), FIELD(ObjectFrame), FIELD(TargetWidgetRectKind))
HANDLERS(VtUIWindowCraftingDetail, HANDLER(OnButton_Close), HANDLER(OnButton_Upgrade), HANDLER(OnButton_UpgradeMax),
         HANDLER(OnButton_UpgradeCondition), HANDLER(OnChanged_FilterCraftingList))

namespace {

using Cell = VtUILayoutCraftEntrySlot;

// The cast is unchecked, so it may be used only on items that DrawList made, whose data is always
// an ItemSlotData.
Cell::ItemSlotData& DataOf(const VtUILayoutItem& item) { return static_cast<Cell::ItemSlotData&>(*item.mDrawData()); }

std::vector<Cell*> CellsOf(const VtUILayoutScrollView* list) {
    return list ? list->FindDrawItems<Cell>(true, true) : std::vector<Cell*>();
}

// A workbench's node, and the rectangle around it that the camera shows.
struct Subject {
    Node* node = nullptr;
    glm::vec2 centre{0}, size{0};
};

// Prefers the draw rectangle of a placed workbench, and falls back to the box collider of a public
// object. With neither, the node stays null, which MoveToObject takes as nothing to show. A
// rectangle from (-2, 0) to (4, 2) has its centre at (1, 1), which is then converted to world
// space, and a size of (6, 2).
Subject FindSubject(VtPlacementObject* placed, eWidgetRectKind rectKind, Node* publicObject) {
    if (const VtWidgetDrawRectInfo* rect = placed ? placed->GetWidgetDrawRectInfo(rectKind, true) : nullptr)
        return {&placed->GetNode(), placed->GetNode().ToWorld((rect->minPos + rect->maxPos) / 2.0f),
                glm::abs(rect->maxPos - rect->minPos)};
    const BoxCollider* box = publicObject ? publicObject->Get<BoxCollider>() : nullptr;
    if (!box) return {};
    const Bounds& bounds = box->GetBounds();
    return {publicObject, (bounds.min + bounds.max) / 2.0f, bounds.Size()};
}

}  // namespace

// Setting the item id to 0 also switches off DrawList and UpdateCraftingDetailList, which return
// early until SetCraftingDetail stores a new id.
void VtUIWindowCraftingDetail::ClearCraftDetail() {
    for (const Ref<VtUILayoutScrollView>& list : {CraftingSelectLayout, ReformSelectLayout})
        if (list) list->ClearLayout();
    ItemDatas.clear();
    CheckedSlotData.reset();
    currentCraftingObjectItemId = 0;
    currentCraftingObject.reset();
    currentPublicObject = nullptr;
}

// True while the list is shown and its mode is still among the active ones, but another mode is
// the current one.
bool VtUIWindowCraftingDetail::IsCovered() const {
    return IsShowWindow() && VtUIMode::Current() != eVtUIMode::Craft_Select &&
           VtUtil::IsExistModeNow({eVtUIMode::Craft_Select});
}

// By default, fills the list and opens it. OnlyUpdate refills it without opening it. OnlyFocus,
// together with OnlyUpdate, also starts crafting at the workbench and moves the camera there.
void VtUIWindowCraftingDetail::SetCraftingDetail(Ref_CraftType CraftingType, int32_t CraftingObjectItemId,
                                                 std::shared_ptr<CDFieldObject> CraftingObject, bool OnlyUpdate,
                                                 bool OnlyFocus) {
    // Has to come before the assignments, so that a refused request leaves the stored workbench as
    // it was.
    if (!OnlyUpdate && IsCovered()) return;
    currentCraftingType = CraftingType;
    currentCraftingObjectItemId = CraftingObjectItemId;
    currentCraftingObject = CraftingObject;
    // The new workbench is already stored at this point. If the window is open, it only closes
    // now, and OnHideAfter calls this method again with the stored values.
    IsMoveAterEnd = IsShowWindow() && !OnlyUpdate;
    if (IsMoveAterEnd) {
        VtUIMode::End(eVtUIMode::Craft_Select, VtUIMode::useWindowTask);
        // Read after End, so it is the mode that the list was covering. OnHideAfter reopens the
        // list only if this mode is still the current one then.
        modeBelow = VtUIMode::Current();
        return;
    }

    SetContext(CDCraftingDetail::Get());
    CDCraftingDetail::Get()->UpdateCraftingDetailList(CraftingType, CraftingObjectItemId);
    VtUtil::SetActive(CraftingPage.Get(), !IsReform());
    VtUtil::SetActive(ReformPage.Get(), IsReform());
    VtUtil::SetActive(m_eff_Rise_twinkle.Get(), !IsReform());
    // DrawList reads this toggle, so the filter has to be reset before the list is drawn.
    if (m_CraftingListToggle) m_CraftingListToggle->Set(false, false);
    DrawList(false);
    if (!OnlyUpdate) VtUIMode::Begin(eVtUIMode::Craft_Select, VtUIMode::useWindowTask);
    if (!OnlyUpdate || OnlyFocus) Workbench::BeginCrafting();
    if (OnlyFocus) MoveToObject();  // the camera moves, although the list stays closed
}

// Does nothing if the list already shows this workbench or if the crafting mode has ended, so a
// late call can't bring the list back.
void VtUIWindowCraftingDetail::ReturnTo(std::shared_ptr<CDFieldObject> workbench) {
    const Row<DBC_ItemData> item = workbench ? workbench->ItemData() : nullptr;
    if (item && workbench != CurrentCraftingObject() && VtUtil::IsExistModeNow({eVtUIMode::Craft_Select}))
        SetCraftingDetail(item->CraftObjType, item->ItemId, std::move(workbench), true, true);
}

void VtUIWindowCraftingDetail::Leave() {
    // The exchange makes the camera roll back once, however often Leave is called.
    if (std::exchange(isCraftingMode, false) && CameraCtrl::instance) CameraCtrl::instance->RollBackCamera_Carft();
    if (VtUIPanelFieldBalloon::instance)
        VtUIPanelFieldBalloon::instance->SetActiveBalloonAll(Ref_BalloonIconType::PETBUFFGETITEM, true);
    FocusCraftId = 0;
    IsNotOpenByGetItem = false;
    // If the list is still sliding off the screen, OnHideAfter empties it later.
    if (!GetNode().IsActiveInScene()) ClearCraftDetail();
}

// Keeps the scroll position, whereas SetCraftingDetail starts a new list from its beginning.
void VtUIWindowCraftingDetail::ShowAllCraftingList() {
    if (m_CraftingListToggle) m_CraftingListToggle->Set(false, false);
    DrawList(true);
}

void VtUIWindowCraftingDetail::UpdateCraftingDetailList() {
    if (currentCraftingObjectItemId == 0) return;
    CDCraftingDetail::Get()->UpdateCraftingDetailList();
    ShowAllCraftingList();
}

// Updates the list when the player's items change, for example when the player gathers materials on the field.
void VtUIWindowCraftingDetail::UpdateCounts() {
    CDCraftingDetail::Get()->SetUpgradeInfo(currentCraftingObjectItemId);
    // The entries are updated before the cells, because the cells read their counts from them.
    for (const auto& item : ItemDatas) DataOf(*item).Item->UpdateCraftingDetailSlotInfo();
    // When entries were removed, the items no longer match the lists and have to be rebuilt.
    // Otherwise new numbers in the existing cells are enough.
    if (CDCraftingDetail::Get()->RemoveLostPieces()) return DrawList(true);
    for (Cell* cell : CellsOf(ActiveLayout())) cell->UpdateCount();
}

// Rebuilds the items from CDCraftingDetail. Item pointers taken from ItemDatas before this call
// must not be used after it, but CheckedSlotData stays valid because it shares ownership of the
// entry itself.
void VtUIWindowCraftingDetail::DrawList(bool keepPosition) {
    VtUILayoutScrollView* list = ActiveLayout();
    if (!list || currentCraftingObjectItemId == 0) return;
    CDCraftingDetail& detail = *CDCraftingDetail::Get();
    // Applies the filter to the collection, so it has to run before the two lists are read.
    detail.UpdateCraftingDetailCollection(m_CraftingListToggle && m_CraftingListToggle->GetValue());
    std::vector<VtUILayout::Data> cells;
    for (const auto& recipe : detail.CraftingDetailSlotList)
        cells.push_back(std::make_shared<Cell::ItemSlotData>(recipe));
    for (const auto& reform : detail.ReformDetailSlotList)
        cells.push_back(std::make_shared<Cell::ItemSlotData>(reform));
    ItemDatas = list->AutoSettingLayoutArray(keepPosition, int(cells.size()), &cells);
    VtUtil::SetActive(EmptyNote.Get(), cells.empty());
}

// Returns the first item with this list id, or null. The pointer belongs to ItemDatas and lasts
// only until the list is drawn again or cleared.
VtUILayoutItem* VtUIWindowCraftingDetail::FindItem(int32_t id) const {
    const auto found =
        std::ranges::find(ItemDatas, id, [](const auto& item) { return DataOf(*item).Item->GetListId(); });
    return found == ItemDatas.end() ? nullptr : found->get();
}

// Moves the selection to the entry with this id; an id that isn't in the list just clears it. The
// old entry is switched off before the new one is switched on, so selecting the same entry twice
// leaves it selected.
void VtUIWindowCraftingDetail::SetSelectSlot(int32_t id) {
    const VtUILayoutItem* item = FindItem(id);
    if (CheckedSlotData) CheckedSlotData->SetIsToggle(false);
    CheckedSlotData = item ? DataOf(*item).Item : nullptr;
    if (CheckedSlotData) CheckedSlotData->SetIsToggle(true);
    // Refreshes the cells that exist now. A cell that spawns later reads the flag from its entry.
    for (Cell* cell : CellsOf(ActiveLayout())) cell->SetToggleSelf();
}

// Passes 0, which this window also uses elsewhere to mean no entry.
void VtUIWindowCraftingDetail::OffCurrentSlot() {
    if (CheckedSlotData) SetSelectSlot(0);
}

// Works only while the item has a cell, so an entry that is scrolled out of view may have to be
// scrolled to first.
void VtUIWindowCraftingDetail::DrawItemClickByGetItem(int32_t id) {
    const VtUILayoutItem* item = FindItem(id);
    if (Cell* cell = item ? item->GetDrawItem<Cell>() : nullptr) cell->DrawItemClick();
}

// Only stores the request. CheckFocusIndicator carries it out once there is a list to search.
void VtUIWindowCraftingDetail::FocusIndicatorSlotByCraftId(int32_t id, eVtIndicatorOption option) {
    FocusIndicatorCraftID = id;
    FocusIndicatorOption = option;
}

void VtUIWindowCraftingDetail::CheckFocusIndicator(const TIndicatorOption* tutorialOption) {
    if (FocusIndicatorCraftID < 1 || !ActiveLayout()) return;
    std::vector<const VtUILayoutItem*> marked;
    for (const auto& item : ItemDatas) {
        Cell::ItemSlotData& data = DataOf(*item);
        const bool isMarked = data.Item->GetListId() == FocusIndicatorCraftID;
        // Written for every item, not just the match, so that a mark from an earlier request goes
        // away.
        data.IndicatorOption = isMarked ? FocusIndicatorOption : eVtIndicatorOption{};
        if (isMarked) marked.push_back(item.get());
    }
    // The cells read the option from their data, so this comes after the loop. A matching cell
    // that spawns only through the scrolling below picks up the mark in its own spawn.
    for (Cell* cell : CellsOf(ActiveLayout())) cell->UpdateIndicator(tutorialOption);
    ScrollToMatches(ActiveLayout(), marked);
    // Clears the request, so that the next call doesn't highlight and scroll again.
    FocusIndicatorSlotByCraftId(0, {});
}

Row<DBC_ItemData> VtUIWindowCraftingDetail::ItemDataByCraftingObjectItemId() const {
    return currentCraftingObjectItemId ? DBC_ItemData::GetData(currentCraftingObjectItemId, true) : nullptr;
}

// Compares the craft type and not the workbench itself, so a drag onto another workbench of the
// same type counts too.
bool VtUIWindowCraftingDetail::IsPointerOverWorkbench() const {
    using enum VtFieldDepthChecker::eLayerKind;
    constexpr std::array layers = {Furniture_Flat, Furniture_Floor};
    const TouchPoint* pointer = VtInputManager::PrimaryPointer();
    if (!pointer) return false;
    const VtFieldActionCtrl* spot = Workbench::GetSpot(dynamic_cast<VtPlacementObject*>(
        VtFieldDepthChecker::ShotRayCastToDepthCheker(pointer->position, eVtRayCastKind::Normal, layers)));
    return spot && spot->ActionType == VtFieldActionCtrl::eActionType::Play_Crafting &&
           spot->CraftingType == currentCraftingType;
}

void VtUIWindowCraftingDetail::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    ListenToItems(eVtUIMode::Craft_Select, {this, &VtUIWindowCraftingDetail::UpdateCounts});
}

void VtUIWindowCraftingDetail::OnEnabled() {
    // OnDisabled removes this handler again, so taps on the ground close the list only while the
    // window is enabled.
    VtInputManager::OnInputEvent.AddOnce({this, &VtUIWindowCraftingDetail::OnInputEvent});
}

void VtUIWindowCraftingDetail::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    MoveToObject();
    Workbench::BeginCrafting();
    if (VtNPCManager::IsInstancing()) VtNPCManager::Get()->DespawnEveryQuestNPC();
    // Leave shows these balloons again.
    if (VtUIPanelFieldBalloon::instance)
        VtUIPanelFieldBalloon::instance->SetActiveBalloonAll(Ref_BalloonIconType::PETBUFFGETITEM, false);
}

// Moves and zooms the camera so that the workbench fits into ObjectFrame.
void VtUIWindowCraftingDetail::MoveToObject() {
    // The placed workbench comes first; currentPublicObject serves when there is no placed one.
    const Subject subject =
        FindSubject(Workbench::GetObject(CurrentCraftingObject()), TargetWidgetRectKind, currentPublicObject.Get());
    if (!subject.node || !ObjectFrame || !basePanel() || !CameraCtrl::instance) return;
    // The corners are read next, so the frame has to be laid out for the current screen before
    // that.
    ObjectFrame->UpdateAnchors();
    const std::array<glm::vec3, 4> frame = ObjectFrame->GetWorldCorners();
    const glm::vec2 frameCentre = (frame[0] + frame[2]) / 2.0f;
    // The larger ratio is used below, so that the subject fits in both directions. A subject of
    // (6, 2) in a frame of (3, 2) gives scales of (2, 1), and 2 is taken.
    const glm::vec2 scales = subject.size / glm::vec2(glm::abs(frame[2] - frame[0]));
    std::array<glm::vec3, 4> corners = basePanel()->GetWorldCorners();
    // Maps the whole panel into the world so that the frame's centre falls on the subject's
    // centre. With a scale of 2, a panel corner at (5, 3) from the frame's centre lands at (10, 6)
    // from the subject's centre.
    for (glm::vec3& corner : corners)
        corner = {subject.centre + std::max(scales.x, scales.y) * (glm::vec2(corner) - frameCentre),
                  subject.node->GetPosition().z};
    CameraCtrl::instance->FocusMoveByCorners(subject.node, corners);
}

void VtUIWindowCraftingDetail::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    // Both requests are taken and cleared here, even if the entry isn't in the list, so they can't
    // affect a later opening.
    const int32_t focusId = std::exchange(FocusCraftId, 0);
    const bool isTapped = std::exchange(IsNotOpenByGetItem, false);
    if (const VtUILayoutItem* item = focusId ? FindItem(focusId) : nullptr) {
        SetSelectSlot(focusId);
        ActiveLayout()->FocusLayoutRect(item, eVtLayoutAlign::Center, 0);
        // Comes after the scrolling, because the tap reaches only an item that has a cell.
        if (isTapped) DrawItemClickByGetItem(focusId);
    }
    CheckFocusIndicator();
}

void VtUIWindowCraftingDetail::OnDisabled() {
    VtInputManager::OnInputEvent.Remove({this, &VtUIWindowCraftingDetail::OnInputEvent});
}

// Finishes a move to another workbench that SetCraftingDetail began, if nothing else has opened
// since. Otherwise the list is emptied, unless the player is still choosing or preparing a craft
// and will need its contents.
void VtUIWindowCraftingDetail::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // The exchange is evaluated first, so the flag is cleared even when the mode has changed and
    // the list isn't reopened.
    if (std::exchange(IsMoveAterEnd, false) && VtUIMode::Current() == modeBelow)
        SetCraftingDetail(currentCraftingType, currentCraftingObjectItemId, CurrentCraftingObject());
    else if (!VtUtil::IsExistModeNow({eVtUIMode::Craft_Select, eVtUIMode::Craft_Ready}))
        ClearCraftDetail();
}

void VtUIWindowCraftingDetail::OnInputEvent(eVtInputEvent inputEvent, VtFieldDepthChecker*) {
    if (inputEvent == eVtInputEvent::OnDown_Ground) OnButton_Close();
}

void VtUIWindowCraftingDetail::OnButton_Close() { VtUIMode::End(eVtUIMode::Craft_Select, VtUIMode::useWindowTask); }

void VtUIWindowCraftingDetail::OnButton_Upgrade() {
    if (VtUIWindowItemUpgrade* window = VtUIMode::WindowItemUpgrade())
        window->OpenItemUpgradeUI(CurrentCraftingObject(), false);
}

void VtUIWindowCraftingDetail::OnButton_UpgradeMax() {
    const Row<DBC_ItemData> workbench = ItemDataByCraftingObjectItemId();
    // A public workbench gives no message, while a missing item row does.
    if (!workbench || !workbench->PublicCraftObj) VtString::MsgBox(Ref_MessageBox::ItemUpgrade_Max);
}

void VtUIWindowCraftingDetail::OnButton_UpgradeCondition() {
    const Row<DBC_ItemData> next = Workbench::GetNextGrade(ItemDataByCraftingObjectItemId());
    // The conditions belong to the next grade, not to the current one, so without a next grade
    // there is no popup.
    if (next && CurrentCraftingObject() && m_UpgradeConditionTransform)
        ShowOpenConditions(*m_UpgradeConditionTransform, next->OpenDataIdArray, next->OpenValueArray,
                           Ref_OpenTooltipType::UPGRADECONDITION);
}

// DrawList reads the toggle's new value itself, and the scroll position is kept.
void VtUIWindowCraftingDetail::OnChanged_FilterCraftingList() { DrawList(true); }
