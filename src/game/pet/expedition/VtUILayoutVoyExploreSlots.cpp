/*
 * Fills two kinds of list rows: avatars who may join a voyage crew, and badges for a season's
 * grades. When an avatar row spawns, it keeps the item ids of the clothes that suit the season in
 * buffItems and dresses a figure in the avatar's clothes. The buff icons and the tooltip work from
 * that list later, so UpdateMarks can run again without a new search of the inventory. A badge row
 * copies its texts and icon from one table row.
 */
#include "game/pet/expedition/VtUILayoutVoyExploreSlots.h"

#include "data/rules/ExpeditionPoints.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDAvatar.h"
#include "game/dress/CDChar.h"
#include "game/items/CDInventory.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/pet/expedition/CDVoyage.h"
#include "game/pet/expedition/VtUIWindowVoyageMain.h"
#include "game/pet/expedition/VtUIWindowVoyageTooltip.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_VoyGradeDesc.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutVoyExplorePetSlot, VtUILayoutDrawItem, FIELD(m_petName), FIELD(m_starPetIcon), FIELD(m_selectIcon),
         FIELD(normalIcon), FIELD(m_petHandler))
HANDLERS(VtUILayoutVoyExplorePetSlot, HANDLER(OnButton_Buff))
DESCRIBE(VtUILayoutVoyExploreBadgeInfoSlot, VtUILayoutDrawItem, FIELD(m_labelBadgeName), FIELD(m_labelRanking),
         FIELD(m_spriteBadgeIcon))

static int32_t BuffIconOf(Type_ItemCharSkinType skin) {
    using enum Type_ItemCharSkinType;
    // 0 stands for a skin type without a buff icon, and ShowBuffs then sets no sprite name. EYE
    // gives 3, for example.
    return skin == HAIR ? 1 : skin == CLOTHES ? 2 : skin == EYE ? 3 : skin == ZACC ? 4 : 0;
}

eVtLayoutSpawnResult VtUILayoutVoyExplorePetSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const SlotData* data = GetDrawData<SlotData>();
    const CDUser* me = CDUser::Mine();
    if (!data || !me) return eVtLayoutSpawnResult::None;
    std::vector<CDInventory::Unique> clothes = me->Inventory->GetUniqItemByAvatarID(data->avatar->AvatarId);
    // The order set here carries over to buffItems, and so to the icons and the names in the
    // tooltip. Items with an equal SortIndex keep their inventory order, and an item without table
    // data counts as 0.
    std::ranges::stable_sort(clothes, {}, [](const CDInventory::Unique& item) {
        return item->ItemData() ? item->ItemData()->SortIndex : 0;
    });
    // Emptied first, because a second spawn of the same row would otherwise add to the earlier
    // avatar's items.
    buffItems.clear();
    for (const CDInventory::Unique& item : clothes)
        if (ExpeditionPoints::IsSpecialCloth(CDVoyage::Get()->seasonId(), item->Item_ID))
            buffItems.push_back(item->Item_ID);
    VtUtil::SetLabelText(m_petName.Get(), data->avatar->AvatarName());
    if (m_petHandler) {
        const auto look = std::make_shared<CDChar>();
        look->SetByDB(data->avatar.get(), clothes);
        m_petHandler->SetClippingRect(GetListRect(*this));
        m_petHandler->SetDisplayType(VtObjectHandler::eDisplay::CustomCharWithID);
        m_petHandler->InitCustomObject(look);
    }
    // Must follow the filling of buffItems, which ShowBuffs reads.
    UpdateMarks();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutVoyExplorePetSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_petHandler) m_petHandler->DespawnObject();
}

void VtUILayoutVoyExplorePetSlot::UpdateMarks() {
    const SlotData* data = GetDrawData<SlotData>();
    const VtUIWindowVoyageMain* window = data ? VtUIMode::WindowVoyageMain().Get() : nullptr;
    if (!window) return;
    const int32_t avatarId = data->avatar->AvatarId;
    VtUtil::SetActive(m_selectIcon.Get(), window->IsContainsAvatar(avatarId));
    VtUtil::SetActive(m_starPetIcon.Get(), window->IsCaptainAvatar(avatarId));
    ShowBuffs(window->IsCaptainAvatar(avatarId));
}

void VtUILayoutVoyExplorePetSlot::ShowBuffs(bool isCaptain) {
    // Goes through the icons, not the items, so that surplus icons are hidden: with 4 icons and 2
    // items, icons 2 and 3 are switched off. Items beyond the last icon appear in the tooltip
    // only.
    for (size_t i = 0; i < normalIcon.size(); ++i) {
        Sprite* mark = normalIcon[i].Get();
        VtUtil::SetActive(mark, i < buffItems.size());
        const Row<DBC_ItemData> item =
            mark && i < buffItems.size() ? DBC_ItemData::GetData(buffItems[i], false) : nullptr;
        // A found item implies a non-null mark, because the lookup above is skipped without one.
        // CLOTHES gives icon_TreasureShip_buff_2_2 for the captain and icon_TreasureShip_buff_2_1
        // for others.
        if (const int32_t icon = item ? BuffIconOf(item->SkinType) : 0)
            mark->SetSpriteName(Format("icon_TreasureShip_buff_{0}_{1}", icon, isCaptain ? 2 : 1));
    }
}

void VtUILayoutVoyExplorePetSlot::OnButton_Buff() {
    std::vector<Text> names;
    // Items without a table row are left out, so the tooltip may name fewer pieces than buffItems
    // holds.
    for (const int32_t itemId : buffItems)
        if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false)) names.push_back(item->GetName());
    if (VtUIWindowVoyageTooltipBuff* tooltip = VtUIMode::WindowVoyageTooltipBuff())
        tooltip->ShowTooltipInfo(GetNode(), names);
}

eVtLayoutSpawnResult VtUILayoutVoyExploreBadgeInfoSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const SlotData* data = GetDrawData<SlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    VtUtil::SetLabelText(m_labelBadgeName.Get(), data->dbGradeDesc->GetName());
    VtUtil::SetLabelText(m_labelRanking.Get(), data->dbGradeDesc->GetDesc());
    if (m_spriteBadgeIcon) m_spriteBadgeIcon->SetSpriteName(data->dbGradeDesc->IconId);
    return eVtLayoutSpawnResult::None;
}
