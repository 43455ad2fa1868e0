/*
 * Draws the cells of the farming lists and turns taps and drags on them into tooltips, guides and
 * calls back to the list. FarmingSlotData describes one row, and its FarmData tells a seed from a
 * potion throughout. When a cell spawns, it fills its widgets from the row, then its count, then
 * its highlight. IsCanDragDrop decides whether a cell may leave the list, and each move then goes
 * through the row's OnFarmingSlotDragging callback. VtUILayoutFarmingSlot adds a separate look for
 * each of the three kinds of row, and the restriction to the highlighted cell in the tutorial.
 */
#include "game/farm/lists/VtUILayoutFarmingDragSlot.h"

#include "core/scene/VtCamera.h"
#include "core/settings/Constants.h"
#include "data/rules/VtUtilBuff.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/farm/CDFarmData.h"
#include "game/farm/VtUIWindowFarmingInfo.h"
#include "game/farm/VtUIWindowFarmingProgress.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/CDUser.h"
#include "game/player/ContextUtills.h"
#include "game/player/Me.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ValueFormatType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_FarmType.h"
#include "generated/enums/Type_MakeType.h"
#include "ui/layout/RowIndicator.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutFarmingDragSlot, VtUILayoutDrawItem, FIELD(m_ItemSlotInfo), FIELD(m_ImageLock),
         FIELD(IconColor_LockOn), FIELD(IconColor_LockOff), FIELD(m_Tooltip), FIELD(m_ImageBuff),
         FIELD(m_TextBuffValue), FIELD(DragDropInvisibleList), FIELD(m_DragDropCloneLocalScale))
DESCRIBE_EMPTY(VtUILayoutAmpouleSlot, VtUILayoutFarmingDragSlot)
DESCRIBE_EMPTY(VtUILayoutItemFarmingSlot, VtUILayoutFarmingDragSlot)
DESCRIBE(VtUILayoutFarmingSlot, VtUILayoutFarmingDragSlot, FIELD(m_FarmingItem), FIELD(m_ReservUseItem),
         FIELD(m_AmpouleItem), FIELD(m_ImageIcon), FIELD(m_ImageCost), FIELD(m_TextCost), FIELD(m_HaveItemCount),
         FIELD(m_ReservItemImageIcon), FIELD(m_ReservItemImageLock), FIELD(m_ReservItemHaveItemCount))

namespace {

// Shared by both tooltips: a tap adds TouchHider, a drag adds Follow.
constexpr eVtUITooltipOption AboveCell = eVtUITooltipOption::Pivot | eVtUITooltipOption::RestrictInCamera;

}  // namespace

std::shared_ptr<FarmingSlotData> FarmingSlotData::OfSeed(const DBC_FarmData& seed) {
    auto row = std::make_shared<FarmingSlotData>();
    // The row points to the seed passed in and doesn't copy it, so the seed must outlive the row.
    row->FarmData = &seed;
    // A seed with a price keeps a null ItemData. Code that handles seeds must allow for that.
    if (row->UseItemId() > 0) row->ItemData = DBC_ItemData::GetData(seed.UseItemId, true);
    // Comes last because the count is looked up through ItemData.
    row->Recount();
    return row;
}

std::shared_ptr<FarmingSlotData> FarmingSlotData::OfPotion(const DBC_ItemData& potion) {
    auto row = std::make_shared<FarmingSlotData>();
    row->ItemData = &potion;
    row->Recount();
    return row;
}

int32_t FarmingSlotData::UseItemId() const {
    // A row without FarmData must have ItemData, as OfPotion ensures; it is read here without a
    // test.
    if (!FarmData) return ItemData->ItemId;
    const Type_FarmType type = FarmData->FarmType;
    // The farm type decides, not the table's UseItemId. A ONETOMULTITYPE seed gives 0 even if its
    // UseItemId holds 501, and so counts as a seed with a price.
    return type == Type_FarmType::USEITEMTYPE || type == Type_FarmType::RESERVEUSEITEMTYPE ? FarmData->UseItemId : 0;
}

void FarmingSlotData::Recount() {
    // A potion has no FarmData and so is never locked. ItemClick relies on this when it reads
    // FarmData from a locked row.
    IsLock = FarmData && !ContextUtills::IsCheckOpenCondition(FarmData->OpenDataIdArray, FarmData->OpenValueArray);
    // Without an item or a user, ItemCount keeps its former value, which is 0 for a new row.
    if (ItemData && CDUser::Mine()) ItemCount = CDUser::Mine()->GetItemCurrentCount(ItemData->ItemId, true, true);
}

eVtLayoutSpawnResult VtUILayoutFarmingDragSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    // A cell without data is left as it is. Fill comes first, as it sets up the item slot whose
    // count label UpdateCount then writes.
    if (const SlotData* row = Data()) {
        Fill(*row);
        UpdateCount();
        UpdateIndicator();
    }
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutFarmingDragSlot::Fill(const SlotData& row) {
    // A seed with a price has no ItemData, so nothing is drawn for it here; VtUILayoutFarmingSlot
    // draws it in FillSeed instead.
    if (!m_ItemSlotInfo || !row.ItemData) return;
    m_ItemSlotInfo->SetItemSlot(row.ItemData, 1);
    if (row.IsFarmingItem())
        ShowLock(row, m_ImageLock.Get(), m_ItemSlotInfo->GetItemIconSprite());
    else
        ShowEffectBadge(*row.ItemData);
}

void VtUILayoutFarmingDragSlot::ShowLock(const SlotData& row, Sprite* lock, Sprite* icon) const {
    VtUtil::SetActive(lock, row.IsLock);
    VtUtil::SetWidgetColor(icon, row.IsLock ? IconColor_LockOn : IconColor_LockOff);
}

void VtUILayoutFarmingDragSlot::ShowEffectBadge(const DBC_ItemData& potion) {
    // Both arrays need an entry, since element 0 of each is read below. Further effects of the
    // potion aren't shown.
    const bool hasBuff = !potion.BuffDescArray.empty() && !potion.BuffDescValueArray.empty();
    const Row<DBC_BuffDesc> buff = hasBuff ? DBC_BuffDesc::GetData(int32_t(potion.BuffDescArray[0]), true) : nullptr;
    // The text is the buff's own description if it asks for that, otherwise the first value in the
    // buff's number format. It stays empty if there is no buff or no format.
    std::string text;
    if (buff && buff->UseCustomIconTooltip)
        text = buff->GetIconToolTipDesc();
    else if (const auto format = buff ? DBC_ValueFormatType::GetData(int32_t(buff->ValueFormat), true) : nullptr)
        text = VtUtil::GetBuffValueFormat(format, potion.BuffDescValueArray[0]);
    if (buff && !buff->BuffIconSpriteName.empty())
        VtUtil::SetAtlasSprite(m_ImageBuff.Get(), buff->BuffIconAtlasType, buff->BuffIconSpriteName);
    VtUtil::SetLabelText(m_TextBuffValue.Get(), text);
    // Hides the badge when no text came out, for example for a potion whose buff arrays are empty.
    VtUtil::SetActive(m_Tooltip.Get(), !text.empty());
}

void VtUILayoutFarmingDragSlot::OnDespawnedDrawItem() {
    // Takes the highlight off before the cell is released, so that it doesn't stay behind on a
    // cell that no longer shows this row.
    if (m_ItemSlotInfo) m_ItemSlotInfo->DespawnIndicator();
    VtUILayoutDrawItem::OnDespawnedDrawItem();
}

void VtUILayoutFarmingDragSlot::UpdateCount() {
    if (!Data() || !m_ItemSlotInfo) return;
    VtUtil::SetActive(m_ItemSlotInfo->m_ItemCountLabel.Get(), true);
    VtUtil::SetLabelText(m_ItemSlotInfo->m_ItemCountLabel.Get(), std::to_string(Data()->ItemCount));
}

void VtUILayoutFarmingDragSlot::UpdateIndicator(const TIndicatorOption*) {
    SlotData* row = Data();
    if (!m_ItemSlotInfo) return;
    // Also reached with no row or no option, in which case an earlier highlight is removed.
    if (!row || row->IndicatorOption == eVtIndicatorOption::None) return m_ItemSlotInfo->DespawnIndicator();
    m_ItemSlotInfo->SpawnIndicator(TakeIndicator(row));
}

void VtUILayoutFarmingDragSlot::ItemClick() {
    // The checks run in the order lock, stock, tooltip. A locked USEITEMTYPE seed with 2 items
    // left shows its conditions, but with 0 left it falls through to the stock message. A locked
    // seed of another type shows its conditions whatever its count.
    const SlotData* row = Data();
    if (!row) return;
    const glm::vec3 position = GetNode().GetPosition();
    // If the seed is locked, shows why. But if the seed has also run out, Farming_SelectItem_StockOut is shown instead.
    if (row->IsLock && (row->FarmData->FarmType != Type_FarmType::USEITEMTYPE || row->ItemCount > 0)) {
        if (auto* conditions = VtUIMode::WindowFarmingOpenCondition().Get())
            conditions->ShowFarmingOpenCondition(*row->FarmData, position);
        return;
    }
    // Potions pass this check even at a count of 0, because stock is tested for seeds only.
    // IsCanDragDrop is virtual, so for a cell of the seed list the tutorial restriction applies
    // here too.
    if (row->IsFarmingItem() && !IsCanDragDrop()) {
        VtString::MsgBox(Ref_MessageBox::Farming_SelectItem_StockOut);
        if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo())
            info->SetShowItemInfo({.Item_ID = row->UseItemId(), .Item_State = eItemState::IsGetItem});
        return;
    }
    ShowTooltip(AboveCell | eVtUITooltipOption::TouchHider);
    // The guide is for seeds only; a potion's tap ends after its tooltip.
    VtUIWindowFarmingDragGuide* guide = row->IsFarmingItem() ? VtUIMode::WindowFarmingDragGuide().Get() : nullptr;
    if (!guide || !VtCamera::mHudCamera) return;
    // The HUD camera's position serves as the middle of the screen, the second point passed to the
    // guide.
    const glm::vec3 middle = VtCamera::mHudCamera->GetNode().GetPosition();
    // A seed that uses up an item is shown as that item, and a seed with a price by its farm row.
    if (row->ItemData)
        guide->ShowItemDragGuide(row->ItemData, position, middle);
    else
        guide->ShowFarmingDragGuide(row->FarmData, position, middle);
}

void VtUILayoutFarmingDragSlot::ShowInfo() { ShowTooltip(AboveCell | eVtUITooltipOption::Follow); }

void VtUILayoutFarmingDragSlot::ShowTooltip(eVtUITooltipOption option) {
    const SlotData* row = Data();
    if (!row) return;
    if (row->IsFarmingItem()) {
        if (VtUIWindowFarmingInfo* info = VtUIMode::WindowFarmingInfo())
            info->ShowFarmingInfo(*row->FarmData, GetNode(), option, Pivot::Top);
        // Seeds leave here, so WindowFarmingProgress is closed only when a potion's tooltip was
        // asked for.
        return;
    }
    if (VtUIWindowAmpouleInfo* info = VtUIMode::WindowAmpouleInfo()) {
        info->ShowAmpouleInfo(*row->ItemData, GetNode(), option, Pivot::Top);
        info->SetCount(row->ItemCount);  // leaves out the potions that this drag has used
    }
    VtUIWindow::CloseWindow(VtUIMode::WindowFarmingProgress().IfShown());
}

bool VtUILayoutFarmingDragSlot::IsCanDragDrop() {
    const SlotData* row = Data();
    // An unlocked seed with a price can be dragged at a count of 0, because its UseItemId is 0. A
    // seed that uses up an item needs at least 1. A potion isn't tested for stock, so its list has
    // to remove used-up rows.
    return row && !row->IsLock && (!row->IsFarmingItem() || row->UseItemId() == 0 || row->ItemCount > 0);
}

void VtUILayoutFarmingDragSlot::OnDragDropClone(Node& source) {
    VtUILayoutDrawItem::OnDragDropClone(source);
    // This acts on the dragged copy, so the cell that stays in the list keeps its size and parts.
    GetNode().SetLocalScale(m_DragDropCloneLocalScale);
    for (const Ref<Node>& part : DragDropInvisibleList) VtUtil::SetActive(part.Get(), false);
}

void VtUILayoutFarmingDragSlot::OnDragDropMove(glm::vec2 delta) {
    VtUILayoutDrawItem::OnDragDropMove(delta);
    if (!Data()) return;
    const SlotData row = *Data();  // a copy, since a move may end the drag and rebuild the list
    // The callback is called through the copy as well, so it stays alive while it runs even if the
    // list drops the original row.
    row.OnFarmingSlotDragging(*this, row);
}

void VtUILayoutFarmingDragSlot::OnDragDropEvent(eDragDropEvent evt) {
    // The tooltip waits until the drag leaves the clip rectangle, so dragging within it opens
    // none.
    if (evt == eDragDropEvent::ClipRectOut) ShowInfo();
}

void VtUILayoutFarmingDragSlot::OnDragDropRelease(Node* surface, bool cloneOnDrag) {
    VtUILayoutDrawItem::OnDragDropRelease(surface, cloneOnDrag);
    // Closes both kinds of tooltip without asking which one this cell opened. IfShown limits this
    // to windows that are on the screen.
    VtUIWindow::CloseWindow(VtUIMode::WindowFarmingInfo().IfShown());
    VtUIWindow::CloseWindow(VtUIMode::WindowAmpouleInfo().IfShown());
}

void VtUILayoutFarmingSlot::Fill(const SlotData& row) {
    // Exactly one of the three nodes is switched on. A seed with UseItemId 501 shows
    // m_ReservUseItem, one with 0 shows m_FarmingItem, and a potion shows m_AmpouleItem whatever
    // its id, since IsFarmingItem is tested first.
    const bool usesItem = row.IsFarmingItem() && row.UseItemId() > 0;
    VtUtil::SetActive(m_FarmingItem.Get(), row.IsFarmingItem() && !usesItem);
    VtUtil::SetActive(m_ReservUseItem.Get(), usesItem);
    VtUtil::SetActive(m_AmpouleItem.Get(), !row.IsFarmingItem());
    // Only potions use the base version, which draws into m_ItemSlotInfo. Both kinds of seed have
    // icons and locks of their own.
    if (!row.IsFarmingItem()) return VtUILayoutFarmingDragSlot::Fill(row);
    if (!usesItem) return FillSeed(row);
    VtUtil::SetAtlasSprite(m_ReservItemImageIcon.Get(), row.FarmData->AtlasType,
                           row.ItemData ? row.ItemData->IconId : row.FarmData->IconId);
    ShowLock(row, m_ReservItemImageLock.Get(), m_ReservItemImageIcon.Get());
}

void VtUILayoutFarmingSlot::FillSeed(const SlotData& row) {
    const DBC_FarmData& seed = *row.FarmData;
    VtUtil::SetAtlasSprite(m_ImageIcon.Get(), seed.AtlasType, seed.IconId);
    ShowLock(row, m_ImageLock.Get(), m_ImageIcon.Get());
    if (const VtUIAtlasManager* atlases = VtUIAtlasManager::Get())
        atlases->SetBuyPriceSpriteInfo(m_ImageCost.Get(), seed.BuyPriceType);
    // Groups the digits by thousands: 12500 becomes 12,500, and 0 still shows as 0.
    VtUtil::SetLabelText(m_TextCost.Get(), Format("{0:#,0}", seed.BuyPriceValue));
    const bool isCrop = seed.FarmType == Type_FarmType::ONETOMULTITYPE && seed.MakeType == Type_MakeType::CROP &&
                        !seed.GetItemIdArray.empty();
    // Counts the seed's first product in the player's possession. Seeds that aren't such crops get
    // 0, which hides the label below.
    const int32_t owned = isCrop ? CountMine(seed.GetItemIdArray[0]) : 0;
    VtUtil::SetActive(m_HaveItemCount.Get(), owned > 0);
    VtUtil::SetLabelText(m_HaveItemCount.Get(), ItemTexts::GetShortCount(owned));
}

void VtUILayoutFarmingSlot::OnDespawnedDrawItem() {
    // An option with this flag is cleared in the row itself, which outlives the cell, so the
    // highlight doesn't return when the row is scrolled back into view. This is done first, while
    // the cell still has its data.
    if (SlotData* row = Data();
        row && row->IsFarmingItem() && HasFlag(row->IndicatorOption, eVtIndicatorOption::DespawnByTargetInActive))
        row->IndicatorOption = eVtIndicatorOption::None;
    DespawnIndicator();
    VtUILayoutFarmingDragSlot::OnDespawnedDrawItem();
}

void VtUILayoutFarmingSlot::UpdateCount() {
    // The base writes the label in m_ItemSlotInfo, and the next line the one for seeds that use up
    // an item. Both are written whichever node is visible.
    VtUILayoutFarmingDragSlot::UpdateCount();
    if (Data()) VtUtil::SetLabelText(m_ReservItemHaveItemCount.Get(), ItemTexts::GetShortCount(Data()->ItemCount));
}

void VtUILayoutFarmingSlot::UpdateIndicator(const TIndicatorOption* tutorialOption) {
    SlotData* row = Data();
    VtUIPanelIndicatorMgr* indicators = VtUIPanelIndicatorMgr::Get();
    if (!row || !row->IsFarmingItem() || row->IndicatorOption == eVtIndicatorOption::None || !indicators) {
        // The cell may have highlighted a seed before. That highlight goes first, then the base
        // handles a potion or an empty option.
        DespawnIndicator();
        return VtUILayoutFarmingDragSlot::UpdateIndicator(tutorialOption);
    }
    // Besides recording the highlight for DespawnIndicator, this flag is what lets the cell react
    // to taps and drags in the tutorial.
    isShowIndicator = true;
    // Must name the icon that Fill made visible, or the highlight would sit on a hidden sprite.
    Sprite* icon = row->ItemData ? m_ReservItemImageIcon.Get() : m_ImageIcon.Get();
    ShowIndicator(icon, TakeIndicator(row), tutorialOption);
}

void VtUILayoutFarmingSlot::DespawnIndicator() {
    VtUIPanelIndicatorMgr* indicators = VtUIPanelIndicatorMgr::Get();
    // The exchange clears the flag even if the manager is gone, and makes a second call do
    // nothing.
    if (!std::exchange(isShowIndicator, false) || !indicators) return;
    // Which icon was highlighted isn't remembered, so both are cleared.
    indicators->DeSpawnIndicator(m_ImageIcon.Get());
    indicators->DeSpawnIndicator(m_ReservItemImageIcon.Get());
}

void VtUILayoutFarmingSlot::OnClick() {
    VtUILayoutFarmingDragSlot::OnClick();
    if (!Constants::IsStartTutorial || isShowIndicator) ItemClick();
}

bool VtUILayoutFarmingSlot::IsCanDragDrop() {
    return (!Constants::IsStartTutorial || isShowIndicator) && VtUILayoutFarmingDragSlot::IsCanDragDrop();
}
