/*
 * Draws one item into the sprites, labels and marks of a slot. The short SetItemSlot overloads all
 * end in the one that takes Details, which fills the slot and then picks the line of extra
 * information through SetGetItemInfo. That line shows servings, decoration points or a size, and
 * showing one hides the others. Furniture goes through ShowObject into a display that the caller
 * supplies. Some marks, such as the favourite mark, are not reset by SetItemSlot, so a slot that
 * is reused needs EmptySlot first.
 */
#include "game/items/slots/VtUIBaseItemSlotInfo.h"

#include "data/rules/DyeRules.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIRect.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/dye/VtUIWindowDyeMain.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/items/VtUtilItem.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/enums/eWidgetRectKind.h"
#include "generated/enums/FieldType.h"
#include "ui/layout/RowIndicator.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/render/VtUIOrderSetting.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIBaseItemSlotInfo, Component, FIELD(m_ItemBGSprite), FIELD(m_ItemIconSprite), FIELD(m_ItemCountLabel),
         FIELD(m_ItemGradeLabel), FIELD(m_ItemCountBGSprite), FIELD(m_ItemGradeBGSprite), FIELD(m_ItemOutlineBGSprite),
         FIELD(m_SkinColorBGLayerA), FIELD(m_SkinColorBGLayerB), FIELD(m_Itemalarm), FIELD(m_ItemEmptyBG),
         FIELD(m_BadgeEquip), FIELD(m_ItemNameLabel), FIELD(m_ItemDescLabel), FIELD(m_FoodInfoWidget),
         FIELD(m_DecoAlignWidget), FIELD(m_FoodCountLabel), FIELD(m_DecoLabel), FIELD(m_SizeAlignWidget),
         FIELD(m_SizeLabel), FIELD(m_BuildUpLabel), FIELD(m_FoodRewardInfoWidget), FIELD(m_FoodGetItemIcons),
         FIELD(m_FoodGetItemTableWidgets), FIELD(m_ItemDyeLock), FIELD(m_ItemDyeApplyLock), FIELD(m_DyeUseLock),
         FIELD(m_FreeInvenWidget), FIELD(m_FreeDressRoomWidget), FIELD(m_FavoriteWidget), FIELD(m_newMarkWidget))

namespace {

void Hide(std::initializer_list<const Component*> parts) {
    for (const Component* part : parts) VtUtil::SetActive(part, false);
}

}  // namespace

UIRect* GetListRect(const VtUILayoutDrawItem& cell) {
    return cell.mLayoutSystem ? cell.mLayoutSystem->GetAbove<UIRect>() : nullptr;
}

// Fills the slot in one pass. It touches neither the favourite mark nor the equip badge, and it
// changes the dye locks only while the dye screen is shown, so these keep their earlier state
// unless EmptySlot ran before.
void VtUIBaseItemSlotInfo::SetItemSlot(Row<DBC_ItemData> item, int32_t Item_Count, const Details& details) {
    if (!item) return;
    VtUtil::SetActive(m_ItemBGSprite.Get(), true);
    VtUtil::SetActive(m_ItemGradeBGSprite.Get(), true);
    VtUtil::SetActive(m_ItemEmptyBG.Get(), false);

    // Items shown as objects get no icon here; the caller draws them with ShowObject.
    const bool hasIcon = !VtUtil::IsShownAsObject(item);
    VtUtil::SetActive(m_ItemIconSprite.Get(), hasIcon);
    if (hasIcon) VtUtil::SetAtlasSprite(m_ItemIconSprite.Get(), item->AtlasType, item->IconId);
    VtUtil::SetIconSkinColorBGLayer(item, m_SkinColorBGLayerA.Get(), m_SkinColorBGLayerB.Get(), details.SkinColorIdA,
                                    details.SkinColorIdB);
    // A count of 1 or less is not displayed, although the text is still written.
    VtUtil::SetActive(m_ItemCountLabel.Get(), Item_Count > 1);
    VtUtil::SetLabelText(m_ItemCountLabel.Get(), std::to_string(Item_Count));
    // Must follow the change of the count's text, so that the background is anchored to the new
    // state.
    UpdateAnchors();

    // A reformed Item_Id takes precedence over details.reformData, even if no row is found for it.
    // For example, 200,001,234 has level 2 and is looked up by id, while 1,234 has level 0 and
    // leaves the choice to details.reformData.
    const Row<DBC_ReformItemData> reformData = ItemTexts::GetReformLevel(details.Item_Id) > 0
                                                   ? ItemTexts::FindReformData(details.Item_Id)
                                                   : details.reformData;
    VtUtil::SetLabelText(m_BuildUpLabel.Get(), ItemTexts::GetReformMark(reformData));
    if (m_ItemNameLabel) m_ItemNameLabel->SetText(ItemTexts::GetName(*item, reformData));
    if (m_ItemDescLabel) m_ItemDescLabel->SetText(ItemTexts::GetDescription(*item));
    SetGetItemInfo(item, details.parentRect, reformData);

    if (m_Itemalarm) m_Itemalarm->SetActive(!VtUtil::IsCanWearItem(item));
    // Here `item` is whatever the slot holds, a dye or clothes; UpdateDyeInfo tests it in both
    // roles.
    if (const VtUIWindowDyeMain* dyeScreen = VtUIMode::WindowDyeMain().IfShown())
        UpdateDyeInfo(dyeScreen->DyeStackItemData(), dyeScreen->TargetItemData(), item);
    // An item that uses no slot gets one of two marks, never both: the dress room mark if it is
    // unique, otherwise the inventory mark.
    const bool isFree = !details.IsForceHideFree && !item->UseSlot;
    VtUtil::SetActive(m_FreeInvenWidget.Get(), isFree && !item->IsUnique);
    VtUtil::SetActive(m_FreeDressRoomWidget.Get(), isFree && item->IsUnique);
    VtUtil::SetActive(m_newMarkWidget.Get(), details.isNewItemMark);
}

void VtUIBaseItemSlotInfo::SetItemSlot(Row<DBC_ItemData> item, int32_t Item_Count) {
    SetItemSlot(item, Item_Count, Details{});
}

void VtUIBaseItemSlotInfo::SetItemSlot(int32_t itemId, int32_t Item_Count, UIRect* parentRect,
                                       Row<DBC_ReformItemData> reformData) {
    SetItemSlot(DBC_ItemData::GetData(itemId, true), Item_Count, {.parentRect = parentRect, .reformData = reformData});
}

// A unique item is always a single piece, so the count is 1 and its label stays hidden. The skin
// colours come from the player's own copy, not from the item's row.
void VtUIBaseItemSlotInfo::SetItemSlot(const CDInventoryUniqItem& item, UIRect* parentRect, bool isNewItemMark) {
    SetItemSlot(item.ItemData(), 1,
                {.SkinColorIdA = item.SkinColorIdA(),
                 .SkinColorIdB = item.SkinColorIdB(),
                 .parentRect = parentRect,
                 .isNewItemMark = isNewItemMark});
}

void VtUIBaseItemSlotInfo::ShowObject(VtObjectHandler* display, Row<DBC_ItemData> item, UIRect* clippingRect,
                                      eWidgetRectKind size) const {
    if (!display) return;
    // This also covers a null item, so `item` can be dereferenced below.
    if (!VtUtil::IsShownAsObject(item)) return display->DespawnObject();
    if (!display->DisplayIsFieldObject()) display->SetDisplayType(VtObjectHandler::eDisplay::FieldObject);
    // Without an outline sprite there is nothing to sort against, so `order` is null and the
    // display keeps its own sorting.
    if (VtUISortingOrderSetting* order = m_ItemOutlineBGSprite ? display->Get<VtUISortingOrderSetting>() : nullptr) {
        order->m_SettingType = eSettingType::Widget_Front;
        order->m_Widget = m_ItemOutlineBGSprite;
    }
    display->SetClippingRect(clippingRect);
    display->SpawnFieldObjectInUI(item->ItemId, 0, size);
    // Records which item the display now holds; it has to match the id spawned above.
    display->ItemId_IndicatorCheck = item->ItemId;
}

// Servings win over decoration points: a dish with 4 servings and 2 points shows only the
// servings. An item with neither gets no line, and a size set earlier by SetItemSize then stays
// visible.
void VtUIBaseItemSlotInfo::SetGetItemInfo(Row<DBC_ItemData> item, UIRect* parentRect,
                                          Row<DBC_ReformItemData> reformData) {
    HideGetItemInfo();
    if (!item || (item->EatableCnt < 1 && item->DecoPoint == 0)) return;
    VtUtil::SetActive(m_SizeAlignWidget.Get(), false);
    if (item->EatableCnt >= 1) return ShowFoodInfo(*item, parentRect);

    VtUtil::SetActive(m_DecoAlignWidget.Get(), true);
    if (m_DecoLabel) {
        m_DecoLabel->SetText(ItemTexts::GetSigned(ItemTexts::GetDecoPoint(*item, reformData)));
        // The test against the home's total points applies only while the current field is of type
        // Velmora.
        m_DecoLabel->SetColor(ItemTexts::GetDecoColor(*item, ObjectManager::GetCurFieldType() == FieldType::Velmora));
    }
    // Comes last, once the label has its new text.
    if (m_DecoAlignWidget) m_DecoAlignWidget->ReAlign();
}

// Expects HideGetItemInfo to have run, as SetGetItemInfo ensures. The reward widget and the icons
// that this function skips are therefore already hidden or empty.
void VtUIBaseItemSlotInfo::ShowFoodInfo(const DBC_ItemData& item, UIRect* parentRect) {
    VtUtil::SetActiveWithTweenPlayer(m_FoodInfoWidget.Get(), true);
    VtUtil::SetLabelText(m_FoodCountLabel.Get(), std::to_string(item.EatableCnt));
    const List<int32_t>& bonusIds = item.EFBonusItemIdArray;
    if (bonusIds.empty()) return;
    VtUtil::SetActiveWithTweenPlayer(m_FoodRewardInfoWidget.Get(), true);
    // The list isn't empty here, so fewer than 2 means exactly one bonus item.
    for (const Ref<Node>& widget : m_FoodGetItemTableWidgets) VtUtil::SetActive(widget.Get(), bonusIds.size() < 2);
    // The shorter list sets the limit: with 3 bonus items and 2 icons, the third item is not
    // shown. An id of 0 leaves its icon empty.
    for (size_t i = 0; i < std::min(bonusIds.size(), m_FoodGetItemIcons.size()); ++i)
        if (bonusIds[i] != 0 && m_FoodGetItemIcons[i]) m_FoodGetItemIcons[i]->SetItem(bonusIds[i], parentRect);
}

// Clears the servings and the decoration points but not the size, which its callers handle
// themselves. The icons are emptied because the next dish may have fewer bonus items than the last
// one.
void VtUIBaseItemSlotInfo::HideGetItemInfo() {
    VtUtil::SetActiveWithTweenPlayer(m_FoodInfoWidget.Get(), false);
    VtUtil::SetActiveWithTweenPlayer(m_FoodRewardInfoWidget.Get(), false);
    VtUtil::SetActive(m_DecoAlignWidget.Get(), false);
    for (const Ref<VtUIItemIcon>& icon : m_FoodGetItemIcons)
        if (icon) icon->EmptySlot();
}

// Call this after SetItemSlot. SetItemSlot runs SetGetItemInfo, which hides the size again for an
// item with servings or decoration points.
void VtUIBaseItemSlotInfo::SetItemSize(int32_t width, int32_t height) {
    HideGetItemInfo();
    VtUtil::SetLabelText(m_SizeLabel.Get(), ItemTexts::GetSize(width, height));
    VtUtil::SetActive(m_SizeAlignWidget.Get(), true);
    if (m_SizeAlignWidget) m_SizeAlignWidget->ReAlign();
}

void VtUIBaseItemSlotInfo::UpdateDyeInfo(Row<DBC_ItemData> dye, Row<DBC_ItemData> target, Row<DBC_ItemData> item) {
    // A misfit needs both sides: clothing of a dyed kind and a chosen potion that can't be used on
    // it. With no potion there is no lock.
    const auto isMisfit = [](Row<DBC_ItemData> clothing, Row<DBC_ItemData> potion) {
        return IsDyedKind(clothing) && potion && !IsUsableDyeToSkinItem(clothing, potion);
    };
    const bool isNeverDyed = item && !IsDyeableSkinItem(item);
    // The slot's item is tested as a potion against the chosen clothes here, and as clothing
    // against the chosen dye two lines below.
    VtUtil::SetActive(m_DyeUseLock.Get(), isMisfit(target, item));
    VtUtil::SetActive(m_ItemDyeLock.Get(), isNeverDyed);
    // Clothes that can never be dyed show only the lock above, not both.
    VtUtil::SetActive(m_ItemDyeApplyLock.Get(), !isNeverDyed && isMisfit(item, dye));
}

void VtUIBaseItemSlotInfo::SetFavorite(bool isFavorite) { VtUtil::SetActive(m_FavoriteWidget.Get(), isFavorite); }

void VtUIBaseItemSlotInfo::SetSpriteSize(int32_t wCount, int32_t hCount) {
    if (!m_ItemBGSprite) return;
    // The original size is taken once, on the first call, with 0 x 0 meaning "not taken yet".
    // Scaling from it keeps calls from adding up: 100 x 100 becomes 200 x 100 for (2, 1) and
    // returns to 100 x 100 for (1, 1).
    if (m_OrignSize == glm::ivec2(0)) m_OrignSize = m_ItemBGSprite->GetSize();
    m_ItemBGSprite->SetSize(m_OrignSize * glm::ivec2(wCount, hCount));
}

void VtUIBaseItemSlotInfo::UpdateAnchors() {
    if (m_ItemCountBGSprite) m_ItemCountBGSprite->UpdateAnchors();
}

// Slots are reused for other items, so this function also hides all marks of the previous item.
void VtUIBaseItemSlotInfo::EmptySlot() {
    // Hides the frame, grade and dye layers; the icon is hidden separately below. Furniture drawn
    // by ShowObject is in the caller's display and is not removed here. Calling ShowObject with a
    // null item does that.
    ShowIconOnly();
    HideGetItemInfo();
    Hide({m_ItemCountLabel.Get(), m_ItemIconSprite.Get(), m_SizeAlignWidget.Get()});
    for (const Ref<Node>& mark : {m_Itemalarm, m_BadgeEquip, m_ItemDyeLock, m_ItemDyeApplyLock, m_DyeUseLock,
                                  m_FreeInvenWidget, m_FreeDressRoomWidget, m_FavoriteWidget, m_newMarkWidget})
        VtUtil::SetActive(mark.Get(), false);
    for (const Ref<Label>& label : {m_BuildUpLabel, m_ItemNameLabel, m_ItemDescLabel})
        VtUtil::SetLabelText(label.Get(), "");
    VtUtil::SetActive(m_ItemEmptyBG.Get(), true);
}

// Unlike ShowIconOnly, this turns the icon on even if it was hidden, and it leaves the skin colour
// layers alone.
void VtUIBaseItemSlotInfo::OnlyIconShow() {
    if (m_ItemBGSprite) m_ItemBGSprite->SetEnabled(false);
    Hide({m_ItemGradeLabel.Get(), m_ItemCountLabel.Get(), m_ItemGradeBGSprite.Get()});
    VtUtil::SetActive(m_ItemIconSprite.Get(), true);
    VtUtil::SetActive(m_ItemEmptyBG.Get(), false);
}

void VtUIBaseItemSlotInfo::ShowIconOnly() {
    Hide({m_ItemBGSprite.Get(), m_ItemGradeLabel.Get(), m_ItemGradeBGSprite.Get(), m_SkinColorBGLayerA.Get(),
          m_SkinColorBGLayerB.Get()});
}

// The indicator belongs to the frame sprite, so DespawnIndicator must pass the same sprite with
// the option None.
void VtUIBaseItemSlotInfo::SpawnIndicator(eVtIndicatorOption option) { ShowIndicator(m_ItemBGSprite.Get(), option); }

void VtUIBaseItemSlotInfo::DespawnIndicator() { ShowIndicator(m_ItemBGSprite.Get(), eVtIndicatorOption::None); }
