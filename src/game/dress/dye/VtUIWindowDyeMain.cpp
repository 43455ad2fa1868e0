/*
 * Lets the player pair a dye with a piece of clothing and tries the dye's colours on a working
 * copy of the character. Fill builds both lists; SetDyeItem and SelectItem then go through
 * ShowChoices, which checks the pair, publishes the result in CDDye, rebuilds the copy and redraws
 * it. OnUpdateUI steps through the dye's colours and paints each with UpdateEquipItemDye. The
 * inventory's item is only read, so its own colours can be restored. The working copy belongs to
 * CDEditMode, and VtUIWindowDyePreview fills and clears the same one.
 */
#include "game/dress/dye/VtUIWindowDyeMain.h"

#include "data/indexes/VtUtilColorList.h"
#include "data/rules/DyeRules.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDEditModeCharacterEquip.h"
#include "game/dress/CDEquipItem.h"
#include "game/dress/dye/CDDye.h"
#include "game/dress/dye/VtUICustomColorInfo.h"
#include "game/dress/dye/VtUIWindowDyeReady.h"
#include "game/dress/dye/VtUIWindowTooltipDyeColor.h"
#include "game/dress/FieldAvatars.h"
#include "game/dress/FitRowsToHeight.h"
#include "game/dress/TurnCharacter.h"
#include "game/edit/CDEditMode.h"
#include "game/items/CDInventory.h"
#include "game/items/slots/VtUILayoutInventorySlot.h"
#include "game/items/VtGetItemMgr.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/ListRows.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowDyeMain, VtUIWindow, FIELD(ObjectHandler), FIELD(ItemSlotLayout), FIELD(DyeItemSlotLayout),
         FIELD(ToggleColorPartA), FIELD(ToggleColorPartB), FIELD(NewCustomColor), FIELD(ToggleDressSkinType),
         FIELD(EmptyNote), FIELD(ChangeTime))
HANDLERS(VtUIWindowDyeMain, HANDLER(OnTogglePartA), HANDLER(OnTogglePartB), HANDLER(OnClickDye),
         HANDLER(OnClickCharRotCW), HANDLER(OnClickCharRotCCW), HANDLER(OnClickExit))

namespace {

using SkinType = Type_ItemCharSkinType;
using SlotData = VtUILayoutInventorySlot::ItemSlotData;

// The declared order is part of the sort key in PlaceInList: where the earlier fields are equal,
// hair comes first, then clothes, lenses and the rest. Reordering the values reorders the list.
enum class eDyeSkinType { Hair, Clothes, Lens, Other };

eDyeSkinType ConvertSkinTypeToDyeSkinType(SkinType skinType) {
    if (skinType == SkinType::HAIR) return eDyeSkinType::Hair;
    if (skinType == SkinType::CLOTHES) return eDyeSkinType::Clothes;
    return skinType == SkinType::EYE ? eDyeSkinType::Lens : eDyeSkinType::Other;
}

CDEditModeCharacterEquip& WorkingCopy() { return *CDEditMode::Get()->EditCharactrEquip; }

// The sort key: worn clothes come first, then clothes that can be dyed, and then all others.
auto PlaceInList(const CDInventoryUniqItem& item) {
    const Row<DBC_ItemData> row = item.ItemData();
    const eDyeSkinType kind = ConvertSkinTypeToDyeSkinType(row->SkinType);
    // Tuples compare from left to right, and false sorts before true. The constants make worn
    // items differ by kind only. Among the others, wearable clothes precede unwearable ones of the
    // same kind, and the negated id puts higher ids first: 9 gives -9 and so precedes 5, which
    // gives -5.
    if (CDUser::Mine()->Char->IsEquipItem(item)) return std::tuple(false, false, kind, false, 0);
    return std::tuple(true, !IsDyeableSkinItem(row), kind, !VtUtil::IsCanWearItem(row), -row->ItemId);
}

}  // namespace

bool VtUIWindowDyeMain::CheckDyes() {
    CDUser* me = CDUser::Mine();
    if (!me) return false;
    if (!me->Inventory->UpdateInventoryByItemUseAloneType(Type_ItemUseAloneType::COLORPOTION).empty()) return true;
    const auto isDye = [](const DBC_ItemData& item) { return item.UseAloneType == Type_ItemUseAloneType::COLORPOTION; };
    // The answer is handled by a callback, so the result is false even if the player goes on to
    // the shop.
    VtString::MsgBox(Ref_MessageBox::Dressroom_Exit_Move_To_Dye_Failed,
                     OnOkYes(me, [isDye] { VtGetItemMgr::ShowInShop(isDye); }));
    return false;
}

void VtUIWindowDyeMain::OpenDyeItemUI(Stack dye, Unique target, bool bDyeShowPosSave) {
    m_DyeStackItem = std::move(dye);
    m_TargetItem = std::move(target);
    m_bDyeShowPosSave = bDyeShowPosSave;
    // If the window is open already, the new choice is filled in here; otherwise OnShowAfter does
    // it. The members are set first because Fill reads them.
    if (IsShowState()) Fill();
    VtUIMode::Begin(eVtUIMode::Dye, VtUIMode::useWindowTask);
}

void VtUIWindowDyeMain::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(CDDye::Get());
}

void VtUIWindowDyeMain::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    Fill();
}

void VtUIWindowDyeMain::Fill() {
    if (!CDUser::Mine()) return;
    ShowFieldAvatars(false);
    ResetTabs();
    CDDye& shown = *CDDye::Get();
    shown.SetTargetItemName("");
    shown.SetIsTargetItemNull(true);
    shown.SetMsgWarning(VtString::Get(Ref_UIString::Dsc_Select_dye_Target));
    // The order matters. MakeDyeItemlist may replace m_DyeStackItem with the copy in its cell,
    // FindFirstTarget needs the sorted targets, and SelectSkinType scrolls to the target.
    // SetDyeItem comes last, since its ShowChoices call judges the pair and updates the cells that
    // the earlier steps laid out.
    MakeDyeItemlist();
    UpdateUniqueItem();
    if (!m_TargetItem) m_TargetItem = FindFirstTarget();
    SelectSkinType(SkinType::ALL);
    FocusDyeItem(m_DyeStackItem);
    SetDyeItem(m_DyeStackItem);
}

// Lists the dyes in the bag. All stacks of a dye share one cell.
void VtUIWindowDyeMain::MakeDyeItemlist() {
    const CDInventory& inventory = *CDUser::Mine()->Inventory;
    std::vector<std::shared_ptr<SlotData>> cells;
    for (const Stack& stack : inventory.UpdateInventoryByItemUseAloneType(Type_ItemUseAloneType::COLORPOTION)) {
        // The first stack of an item id makes the cell, and later ones are skipped. The cell's
        // copy carries the total, so stacks of 30 and 12 show as 42, while the stacks in the bag
        // keep their own counts.
        if (std::ranges::count(cells, stack->Item_ID, &SlotData::ItemId) > 0) continue;
        const auto merged = std::make_shared<CDInventoryStackItem>(*stack);
        merged->SetItem_Count(inventory.GetMyStackItemCount(stack->Item_ID));
        // The choice moves to the merged copy, so that the chosen dye and the cell are the same
        // object.
        if (m_DyeStackItem && m_DyeStackItem->Item_ID == merged->Item_ID) m_DyeStackItem = merged;
        cells.push_back(std::make_shared<SlotData>(merged, InvenType::Main_Inven, false));
    }
    std::ranges::stable_sort(cells, {}, [](const auto& cell) { return cell->ItemData()->SortIndex; });
    if (DyeItemSlotLayout) DyeItemSlotLayout->AutoSettingLayout(m_bDyeShowPosSave, int(cells.size()), cells);
}

void VtUIWindowDyeMain::UpdateUniqueItem() {
    // decltype doesn't evaluate its operand, so m_TargetItem may be null here. A multimap keeps
    // items with equal keys, such as two of the same clothing, in the order in which they were
    // added.
    std::multimap<decltype(PlaceInList(*m_TargetItem)), Unique> sorted;
    for (const Unique& item : CDUser::Mine()->Inventory->UniqItems())
        if (const Row<DBC_ItemData> row = item->ItemData(); row && row->ItemType == Ref_ItemType::CLOTHITEM)
            sorted.emplace(PlaceInList(*item), item);
    targets.clear();
    for (const auto& [place, item] : sorted) targets.push_back(item);
}

// Returns the first item that the player can wear and dye. If a dye is chosen, the dye must fit the item. If no item
// qualifies, returns the first item that the player can wear.
VtUIWindowDyeMain::Unique VtUIWindowDyeMain::FindFirstTarget() const {
    Unique first;
    // Worn clothes stand at the front of targets, so a suitable worn item wins over the rest. The
    // result is null if no item passes the body type check.
    for (const Unique& item : targets) {
        if (!CDUser::Mine()->Char->IsReqBodyType(*item)) continue;
        const Row<DBC_ItemData> row = item->ItemData();
        const bool isOfKind = m_DyeStackItem ? IsUsableDyeToSkinItem(row, DyeStackItemData()) : IsDyedKind(row);
        if (isOfKind && IsDyeableSkinItem(row)) return item;
        if (!first) first = item;
    }
    return first;
}

void VtUIWindowDyeMain::ResetTabs() {
    for (size_t i = 0; i < ToggleDressSkinType.size(); ++i) VtUtil::SetToggle(ToggleDressSkinType[i].Get(), i == 0);
}

void VtUIWindowDyeMain::SelectSkinType(SkinType skinType) {
    if (!ItemSlotLayout) return;
    // The old tab's position must be saved before CurListItemCharSkinType changes, or it would be
    // stored under the new tab. A tab opened for the first time starts at 0.
    ScrollPosDict[CurListItemCharSkinType] = ItemSlotLayout->GetShowPosition();
    CurListItemCharSkinType = skinType;
    ItemSlotLayout->SetShowPosition(ScrollPosDict.try_emplace(skinType, 0).first->second);
    std::vector<std::shared_ptr<SlotData>> cells;
    for (const Unique& item : targets)
        if (skinType == SkinType::ALL || item->ItemData()->SkinType == skinType)
            cells.push_back(std::make_shared<SlotData>(item, InvenType::Main_Inven));
    FitRowsToHeight(*ItemSlotLayout);
    ItemSlotLayout->AutoSettingLayout(true, int(cells.size()), cells);
    VtUtil::SetActive(EmptyNote.Get(), cells.empty());
    // Scrolls to the target if this tab lists it, so the restored position lasts only if the tab
    // doesn't.
    FocusTargetItem(m_TargetItem);
}

void VtUIWindowDyeMain::FocusDyeItem(const Stack& StackItem) {
    if (StackItem)
        ScrollToFirst<SlotData>(DyeItemSlotLayout.Get(),
                                [&](const SlotData& cell) { return cell.ItemId() == StackItem->Item_ID; });
}

void VtUIWindowDyeMain::FocusTargetItem(const Unique& TargetItem) {
    if (!TargetItem) return;
    // Compares the key of the single item, not its Item_ID, because two pieces of the same
    // clothing can have different colours. Dyes are matched by Item_ID, since their stacks share a
    // cell.
    ScrollToFirst<SlotData>(ItemSlotLayout.Get(), [&](const SlotData& cell) {
        return cell.UniqItem()->Item_UniqueKey == TargetItem->Item_UniqueKey;
    });
}

void VtUIWindowDyeMain::SetDyeItem(Stack StackItem) {
    m_DyeStackItem = std::move(StackItem);
    const Row<DBC_ItemData> dye = DyeStackItemData();
    colors = dye ? DyeColorCycle(*dye) : DyeColorCycle();
    // Must be set before ShowChoices, which paints this colour on the fresh working copy through
    // SelectArea.
    m_DyeSkinColorID = colors.FirstColorId();
    CDDye::Get()->SetIsDyeItemNull(!dye);
    if (dye) CDDye::Get()->SetDye(*dye);
    if (NewCustomColor) NewCustomColor->SetCustomColor(colors.Palette());
    ShowChoices(true);
}

void VtUIWindowDyeMain::SelectItem(Unique UniqueItem) {
    if (!UniqueItem) return;
    m_TargetItem = std::move(UniqueItem);
    ShowChoices(false);
}

void VtUIWindowDyeMain::ShowChoices(bool isChooseDyeItem) {
    if (!CDUser::Mine()) return;
    CDDye& shown = *CDDye::Get();
    const Row<DBC_ItemData> target = TargetItemData();
    // CheckCorrectDyeSetting stands before the test for a dye, because it must update the warning
    // even when no dye is chosen. It accepts a dyeable target without a dye, and the last term
    // then keeps fits false.
    const bool fits = target && CheckCorrectDyeSetting(isChooseDyeItem) && m_DyeStackItem;
    // A palette with two tones dyes both areas of the hair. So the player can't choose area B.
    const bool isTwoToneHair =
        fits && target->SkinType == SkinType::HAIR && colors.Palette() && colors.Palette()->CustomColorsCnt == 2;
    if (target) shown.SetTargetItemName(target->GetName());
    shown.SetIsColorPartIVisible(fits);
    shown.SetIsColorSurprise(fits && DyeStackItemData()->DyeColorIdListArray.size() > 1);
    shown.SetIsColorA(fits && target->IsSkinColorA);
    shown.SetIsColorB(fits && target->IsSkinColorB && !isTwoToneHair);
    IsDyeSkinColorA = true;
    // UpdateEquipItemDye paints only an item that the working copy wears, so the copy is rebuilt
    // first. UpdateCharacterEquip follows once the colours are set, and so the redraw includes
    // them.
    ResetWorkingCopy();
    // Area A is chosen if both areas are offered, and also if neither is. Area B is chosen only if
    // it alone is offered.
    if (fits) SelectArea(shown.IsColorA() || !shown.IsColorB());
    UpdateCharacterEquip();
    UpdateSlots();
    EventExecuteUpdateInfo();
}

bool VtUIWindowDyeMain::CheckCorrectDyeSetting(bool isChooseDyeItem) {
    const auto report = [](const Text& warning, bool isTargetItemNull) {
        CDDye::Get()->SetMsgWarning(warning);
        CDDye::Get()->SetIsTargetItemNull(isTargetItemNull);
        return warning.empty();
    };
    if (!IsDyeableSkinItem(TargetItemData())) return report(VtString::Get(Ref_GameString::Dsc_Dye_Cannot_Select), true);
    if (!m_DyeStackItem || IsUsableDyeToSkinItem(TargetItemData(), DyeStackItemData())) return report("", false);
    if (isChooseDyeItem) VtString::MsgBox(Ref_MessageBox::CustomDying_CanNotApplyTooltip);
    // If the dye was chosen last, the target stays marked as present and the message box explains
    // the refusal. If the target was chosen last, it is marked as null and no box appears.
    return report(VtString::Get(Ref_GameString::CustomDying_CanNotTypeTooltip), !isChooseDyeItem);
}

// Resets the working copy of the character, and puts the chosen clothes on it in their present colours. If the clothes
// don't fit the player's body, the copy gets another body.
void VtUIWindowDyeMain::ResetWorkingCopy() {
    const CDChar& mine = *CDUser::Mine()->Char;
    const Row<DBC_ItemData> target = TargetItemData();
    CDEditModeCharacterEquip& look = WorkingCopy();
    look.Clear();
    look.Init(mine);
    if (!target) return;
    // Of several allowed body types, the copy takes the first. An item that lists none leaves the
    // body as it is.
    if (!mine.IsReqBodyType(*m_TargetItem) && !target->ReqBodyTypeArray.empty())
        look.SetBodyType(int32_t(target->ReqBodyTypeArray[0]));
    if (!look.IsEquipItem(*m_TargetItem)) look.ItemEquip(m_TargetItem.get());
}

void VtUIWindowDyeMain::SelectArea(bool isAreaA) {
    if (!m_TargetItem) return;
    IsDyeSkinColorA = isAreaA;
    VtUtil::SetToggle(ToggleColorPartA.Get(), isAreaA);
    VtUtil::SetToggle(ToggleColorPartB.Get(), !isAreaA);
    CDDye::Get()->SetDyeablePartColor(
        VtUtil::GetColorById(isAreaA ? m_TargetItem->SkinColorIdA() : m_TargetItem->SkinColorIdB()));
    UpdateEquipItemDye();
}

void VtUIWindowDyeMain::SetDyeSkinColorID(int32_t colorId) {
    m_DyeSkinColorID = colorId;
    UpdateEquipItemDye();
}

void VtUIWindowDyeMain::EndTrying() {
    // The cycle is emptied so that OnUpdateUI doesn't bring the dye's colours back, and id 0 makes
    // UpdateEquipItemDye show the item's own colours.
    colors = {};
    SetDyeSkinColorID(0);
}

void VtUIWindowDyeMain::UpdateEquipItemDye() {
    const std::shared_ptr<CDEquipItem> worn = m_TargetItem ? WorkingCopy().GetEquipItem(*m_TargetItem) : nullptr;
    if (!worn) return;
    const bool isTried = m_DyeSkinColorID != 0 && IsDyeableSkinItem(TargetItemData());
    // Both areas are written each time, so the unselected one returns to its own colour. With own
    // colours 10 and 20 and a tried colour 55, area A gives 55 and 20, a switch to area B gives 10
    // and 55, and a tried id of 0 gives 10 and 20.
    worn->SetSkinColorIdA(isTried && IsDyeSkinColorA ? m_DyeSkinColorID : m_TargetItem->SkinColorIdA());
    worn->SetSkinColorIdB(isTried && !IsDyeSkinColorA ? m_DyeSkinColorID : m_TargetItem->SkinColorIdB());
    CDDye::Get()->SetColorA(VtUtil::GetColorById(worn->SkinColorIdA()));
    CDDye::Get()->SetColorB(VtUtil::GetColorById(worn->SkinColorIdB()));
    if (ObjectHandler) ObjectHandler->UpdateCharColor();
}

void VtUIWindowDyeMain::UpdateCharacterEquip() {
    if (ObjectHandler) ObjectHandler->InitCustomObject(CDEditMode::Get()->EditCharactrEquip);
}

void VtUIWindowDyeMain::UpdateSlots() {
    for (const Ref<VtUILayoutScrollView>& list : {ItemSlotLayout, DyeItemSlotLayout})
        if (list)
            for (auto* cell : list->FindDrawItems<VtUILayoutInventorySlot>(true, true)) cell->UpdateDyeInfo(*this);
}

void VtUIWindowDyeMain::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (ItemSlotLayout) KeepRowsFitting(*ItemSlotLayout);
    // The cycle pauses while VtUIWindowDyeReady is open and while the pair doesn't fit. The rows
    // must go on fitting in both cases, so that call comes before this return.
    if (VtUIMode::WindowDyeReady().IsShown() || !IsShowState() || !CDDye::Get()->IsColorPartIVisible()) return;
    if (const std::optional<int32_t> colorId = colors.Step(ChangeTime)) SetDyeSkinColorID(*colorId);
}

void VtUIWindowDyeMain::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // Drops the shared pointers, so the hidden window doesn't keep inventory items alive.
    // ScrollPosDict stays, and the tabs can return to their positions when the window opens again.
    m_DyeStackItem = nullptr;
    m_TargetItem = nullptr;
    colors = {};
    targets.clear();
    ResetTabs();
    // This window can also hide while the dye mode continues. The avatars on the field then stay hidden.
    if (!VtUIMode::WindowDressRoom().IsShown() && !std::ranges::count(VtUIMode::Array(), eVtUIMode::Dye))
        ShowFieldAvatars(true);
}

void VtUIWindowDyeMain::ClearLayoutScrollView(bool withDrawItem) {
    for (const Ref<VtUILayoutScrollView>& list : {ItemSlotLayout, DyeItemSlotLayout})
        if (list) list->ClearLayout(withDrawItem);
}

void VtUIWindowDyeMain::OnClickDye() {
    // ShowChoices sets IsColorPartIVisible only when a dye and a target are chosen, so both
    // pointers can be used below. OnHideAfter clears the pointers but not that flag, and the test
    // of IsShowState covers this case.
    if (!CDDye::Get()->IsColorPartIVisible() || colors.FirstColorId() == 0 || !IsShowState()) return;
    // Refuses the dye if the area already has the only colour that the dye can give.
    const int32_t present = IsDyeSkinColorA ? m_TargetItem->SkinColorIdA() : m_TargetItem->SkinColorIdB();
    // With a present colour of 7, a dye that lists 7 and 7 is refused, while one that lists 7 and
    // 9 goes on, because it could still give 9.
    if (std::ranges::all_of(DyeStackItemData()->DyeColorIdListArray, [=](int32_t id) { return id == present; })) {
        VtString::Notice(VtString::Get(Ref_UIString::Dsc_Dye_Same_Colour));
        return;
    }
    if (VtUIWindowDyeReady* ready = VtUIMode::WindowDyeReady())
        ready->OpenDyeReadyUI(m_DyeStackItem, m_TargetItem, IsDyeSkinColorA);
}

void VtUIWindowDyeMain::OnClickCharRotCW() { TurnCharacter(ObjectHandler.Get(), 1); }
void VtUIWindowDyeMain::OnClickCharRotCCW() { TurnCharacter(ObjectHandler.Get(), -1); }

void VtUIWindowDyeMain::OnClickExit() {
    CloseWindow(VtUIMode::WindowTooltipDyeColor().IfShown());
    VtUIMode::End(eVtUIMode::Dye, VtUIMode::useWindowTask);
}

int64_t VtUIWindowDyeMain::SelectDyeItem_ClientKey() const {
    return m_DyeStackItem ? m_DyeStackItem->Item_ClientKey : 0;
}

Row<DBC_ItemData> VtUIWindowDyeMain::DyeStackItemData() const {
    return m_DyeStackItem ? m_DyeStackItem->ItemData() : nullptr;
}

int64_t VtUIWindowDyeMain::SelectItem_UniqueKey() const { return m_TargetItem ? m_TargetItem->Item_UniqueKey : 0; }

Row<DBC_ItemData> VtUIWindowDyeMain::TargetItemData() const {
    return m_TargetItem ? m_TargetItem->ItemData() : nullptr;
}
