/*
 * Draws a crafting entry into a reusable list cell, and turns taps and drags into calls on the
 * derived class. Spawning reads the entry from the cell's draw data, then fills the slot, object,
 * count, lock and marks in turn. Handlers fetch the entry again through GetEntry, so the cell
 * keeps no second pointer that could go out of date. Locked entries go to OpenCondition; unlocked
 * ones go to Open, to GoToWorkbench or, during a drag, to SetCurrentDragCrafting.
 */
#include "game/craft/VtUILayoutCraftEntrySlot.h"

#include "core/settings/Constants.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "game/characters/VtObjectHandler.h"
#include "game/craft/CDCraftEntry.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/field/objects/ObjectManager.h"
#include "game/hud/CDUIOpenConditionRoot.h"
#include "game/hud/VtUIWindowOpenCondition.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/player/ContextUtills.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/VtUIWindowToolTip.h"
#include "ui/layout/RowIndicator.h"
#include "ui/layout/VtUIPanelIndicatorMgr.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutCraftEntrySlot, VtUILayoutDrawItem, FIELD(m_BaseItemInfo), FIELD(m_ObjectHandler),
         FIELD(m_ItemCountLabel), FIELD(m_CountWidget), FIELD(m_OpenLockedWidget), FIELD(m_ToolTipStringTrans),
         FIELD(m_ToggledObject), FIELD(IsChangeAlpha), FIELD(m_DragDropCloneLocalScale), FIELD(DragDropInvisibleList),
         FIELD(onTap))
HANDLERS(VtUILayoutCraftEntrySlot, HANDLER(OnDrawItemClick), HANDLER(OnButton_ShowItemNamePopup),
         HANDLER(OnButton_ItemInfoToCrafting))

eVtLayoutSpawnResult VtUILayoutCraftEntrySlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const Entry entry = GetEntry();
    if (!entry || !m_BaseItemInfo) return eVtLayoutSpawnResult::None;
    // The derived class fills the slot next, so it is first emptied of whatever an earlier entry
    // left in it.
    m_BaseItemInfo->EmptySlot();
    ShowItem(*m_BaseItemInfo, *entry);
    m_BaseItemInfo->SetFavorite(entry->IsFavorite());
    m_BaseItemInfo->ShowObject(m_ObjectHandler.Get(), entry->GetItem(), GetListRect(*this));
    if (m_ObjectHandler) m_ObjectHandler->ItemId_IndicatorCheck = entry->GetListId();

    UpdateCount();
    VtUtil::SetActive(m_OpenLockedWidget.Get(), !entry->IsOpen());
    // Runs for unlocked entries too, because the same cell may have shown a locked one at half
    // alpha before.
    if (IsChangeAlpha) SetAlpha(entry->IsOpen());
    SetToggleSelf();
    UpdateIndicator(nullptr);
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutCraftEntrySlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject();
}

// Needs m_BaseItemInfo, which OnSpawnedDrawItem checks before it calls this.
void VtUILayoutCraftEntrySlot::SetAlpha(bool isOpen) {
    const float alpha = isOpen ? 1 : 0.5f;
    const VtUIBaseItemSlotInfo& slot = *m_BaseItemInfo;
    for (const Ref<Sprite>& layer : {slot.m_ItemIconSprite, slot.m_SkinColorBGLayerA, slot.m_SkinColorBGLayerB})
        if (layer) layer->SetAlpha(alpha);
    // Only the alpha changes: for a locked entry, a VisibleColor of (0.2, 0.4, 0.6, 1) becomes
    // (0.2, 0.4, 0.6, 0.5).
    if (m_ObjectHandler) m_ObjectHandler->SettingVisibleColor({glm::vec3(m_ObjectHandler->VisibleColor), alpha});
}

// Runs when the cell spawns, and again from the window when the player's items change. Without an
// entry the count is 0, which hides the widget.
void VtUILayoutCraftEntrySlot::UpdateCount() {
    const Entry entry = GetEntry();
    const int32_t count = entry ? GetCount(*entry) : 0;
    VtUtil::SetActive(m_CountWidget.Get(), count > 0);
    VtUtil::SetLabelText(m_ItemCountLabel.Get(), ItemTexts::GetShortCount(count));
}

// The flag lives in the entry, not in the cell, so a selection survives while its cell is
// despawned or reused.
void VtUILayoutCraftEntrySlot::SetToggleSelf() {
    if (const Entry entry = GetEntry(); entry && m_ToggledObject) m_ToggledObject->SetActive(entry->IsToggle(), true);
}

void VtUILayoutCraftEntrySlot::UpdateIndicator(const TIndicatorOption* tutorialOption) {
    ItemSlotData* data = GetDrawData<ItemSlotData>();
    // The tutorial highlights the slot's frame, because furniture has no icon.
    Sprite* target = m_BaseItemInfo ? m_BaseItemInfo->m_ItemBGSprite.Get() : nullptr;
    if (!VtUIPanelIndicatorMgr::Get() || !data || !target) return;
    const eVtIndicatorOption option = TakeIndicator(data);
    // OnDrawItemClick reads this flag to decide whether the cell reacts during a tutorial.
    isShowIndicator = option != eVtIndicatorOption::None;
    ShowIndicator(target, option, tutorialOption);
}

void VtUILayoutCraftEntrySlot::OnDrawItemClick() {
    if (!Constants::IsStartTutorial || isShowIndicator) DrawItemClick();
}

// Leaves out the tutorial check of OnDrawItemClick, so the window can call it directly to act as a
// tap.
void VtUILayoutCraftEntrySlot::DrawItemClick() {
    if (const Entry entry = GetEntry()) entry->IsOpen() ? Open(entry) : OpenCondition(*entry);
}

void VtUILayoutCraftEntrySlot::OnButton_ShowItemNamePopup() {
    const Entry entry = GetEntry();
    if (!entry || !m_ToolTipStringTrans) return;
    const Row<DBC_ItemData> item = entry->GetItem();
    if (VtUIWindowTooltipString* tooltip = VtUIMode::WindowTooltipString())
        tooltip->ShowTooltip(item ? item->GetName() : "", *m_ToolTipStringTrans, Pivot::Center, true, false);
}

void VtUILayoutCraftEntrySlot::OnButton_ItemInfoToCrafting() {
    // The room is checked before the entry, so the message appears for locked and unlocked entries
    // alike.
    if (ObjectManager::GetCurFieldType() == FieldType::Room)
        VtString::MsgBox(Ref_MessageBox::BuyRoom_DontCraftingError);
    else if (const Entry entry = GetEntry())
        entry->IsOpen() ? GoToWorkbench(entry) : OpenCondition(*entry);
}

// Because a locked entry can't be dragged, OnDragDropMove needs no lock check of its own.
bool VtUILayoutCraftEntrySlot::IsCanDragDrop() {
    const Entry entry = GetEntry();
    return entry && entry->IsOpen();
}

// Removes the cell's pooled object, which must not be copied. OnDragDropClone shows the object again.
Node* VtUILayoutCraftEntrySlot::MakeDraggingCloneObject(Node* parent, Node& source) {
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject(true);
    return VtUILayoutDrawItem::MakeDraggingCloneObject(parent, source);
}

// Runs on the clone; `source` is the cell it was copied from. The source first gets back the
// object that MakeDraggingCloneObject removed. Then the clone is scaled, loses the parts in
// DragDropInvisibleList and shows an object for itself.
void VtUILayoutCraftEntrySlot::OnDragDropClone(Node& source) {
    if (const auto* original = source.Get<VtUILayoutCraftEntrySlot>(); original && original->m_ObjectHandler)
        original->m_ObjectHandler->SpawnObject();
    VtUILayoutDrawItem::OnDragDropClone(source);
    GetNode().SetLocalScale(m_DragDropCloneLocalScale);
    for (const Ref<Node>& part : DragDropInvisibleList) VtUtil::SetActive(part.Get(), false);
    // Passes no clipping rectangle, unlike the cell in the list, because the clone is dragged
    // beyond the list's edges.
    if (const Entry entry = GetEntry(); entry && m_BaseItemInfo)
        m_BaseItemInfo->ShowObject(m_ObjectHandler.Get(), entry->GetItem(), nullptr);
}

void VtUILayoutCraftEntrySlot::OnDragDropMove(glm::vec2 delta) {
    VtUILayoutDrawItem::OnDragDropMove(delta);
    const Entry entry = GetEntry();
    const VtUIWindowCraftingDetail* list = VtUIMode::WindowCraftingDetail().IfShown();
    if (!entry || !list || !list->IsPointerOverWorkbench()) return;
    // Acts as soon as the pointer reaches a matching workbench, without waiting for the release.
    // Ending the drag afterwards keeps later moves from opening the entry again.
    SetCurrentDragCrafting(entry);
    if (DragItem* drag = Get<DragItem>()) drag->StopDragging();
}

// An entry without dbcCraftingData counts as no entry, so code that gets one from here, such as
// OpenCondition in a derived class, can read the recipe without checking it.
VtUILayoutCraftEntrySlot::Entry VtUILayoutCraftEntrySlot::GetEntry() const {
    const ItemSlotData* data = GetDrawData<ItemSlotData>();
    return data && data->Item && data->Item->dbcCraftingData ? data->Item : nullptr;
}

void VtUILayoutCraftEntrySlot::Select(const CDCraftEntry& entry) {
    if (VtUIMode::WindowItemUpgrade().IsShown()) VtUIMode::End(eVtUIMode::Upgrade_Ready);
    if (VtUIWindowCraftingDetail* list = VtUIMode::WindowCraftingDetail()) list->SetSelectSlot(entry.GetListId());
}

void ShowOpenConditions(const Node& at, const List<int32_t>& openDataIds, const List<int32_t>& openValues,
                        Ref_OpenTooltipType tooltipType, OpenConditionPosition position) {
    const auto conditions = std::make_shared<CDUIOpenConditionRoot>();
    // Fills `conditions`, so it has to run before the popup gets them.
    ContextUtills::IsCheckOpenCondition(openDataIds, openValues, conditions.get());
    if (VtUIWindowOpenCondition* popup = VtUIMode::WindowOpenCondition())
        popup->SetOpenCondition(at.GetPosition(), conditions, tooltipType, position);
}
