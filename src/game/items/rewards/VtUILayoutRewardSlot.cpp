#include "game/items/rewards/VtUILayoutRewardSlot.h"

#include "core/settings/VtServerConstants.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UIRect.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/VtUtilShopDisplay.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/eWidgetRectKind.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/items.h"
#include "generated/net/pet.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutRewardSlot, VtUILayoutDrawItem, FIELD(Group_Item), FIELD(Icon_Item), FIELD(Label_Item_Amount),
         FIELD(Obejct_Gold), FIELD(Icon_Gold_s), FIELD(Label_Gold_Amount), FIELD(ItemIcon), FIELD(Group_NPC),
         FIELD(Label_GF_Amount), FIELD(Sprite_NPC), FIELD(m_ObjectHandler), FIELD(mRect))

eVtLayoutSpawnResult VtUILayoutRewardSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (!mRect) mRect = GetListRect(*this);
    SetData(GetDrawData<ItemSlotData>());
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutRewardSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject();
}

void VtUILayoutRewardSlot::SetData(const ItemSlotData* data) {
    if (!data) return;
    if (data->m_rect) mRect = data->m_rect;
    const CDUser* player = CDUser::Mine();
    const bool isReturning = data->isDailyShow && player && player->Profile->RetentionType() > 0;
    const int64_t rate = isReturning ? VtServerConstants::Get().MISSIONBOARD_NEW_RETURN_REWARD_RATE() : 1;

    if (data->gold > 0) return ShowAmount(Ref_RewardType::GOLD, data->gold * float(rate));
    if (data->heart >= 1) return ShowAmount(Ref_RewardType::HEART, double(data->heart * rate));
    if (data->cash >= 1) return ShowAmount(Ref_RewardType::CASH, double(data->cash * rate));
    if (data->exp >= 1) return ShowAmount(Ref_RewardType::EXP, double(data->exp * rate));
    if (data->npcId != 0 && data->gfPoint >= 1) return ShowAffection(data->npcId, data->gfPoint);
    if (data->item) return ShowItem(data->item->itemId, data->item->count);
    if (data->dressroomItem) return ShowItem(data->dressroomItem->itemId, 1);
    if (data->pet) ShowPet(data->pet->petId);
}

// Of the reward before nothing stays.
void VtUILayoutRewardSlot::Reset(bool isAffection) {
    VtUtil::SetActive(Group_Item.Get(), !isAffection);
    VtUtil::SetActive(Group_NPC.Get(), isAffection);
    VtUtil::SetActive(Obejct_Gold.Get(), false);
    VtUtil::SetActive(Label_Item_Amount.Get(), false);
    if (ItemIcon) ItemIcon->EmptySlot();
    if (m_ObjectHandler) m_ObjectHandler->DespawnObject();
}

void VtUILayoutRewardSlot::ShowAmount(Ref_RewardType type, double amount) {
    Reset(false);
    const bool isMoney = type != Ref_RewardType::EXP;
    Label* label = isMoney ? Label_Gold_Amount.Get() : Label_Item_Amount.Get();
    VtUtil::SetActive(label, true);
    VtUtil::SetLabelText(label, Format("{0:#,0}", amount));
    VtUtil::SetActive(Obejct_Gold.Get(), isMoney);
    VtUtil::SetActive(Icon_Gold_s.Get(), isMoney);
    if (isMoney) VtUtil::SetRewardIcon(Icon_Gold_s.Get(), type, true);
    VtUtil::SetActive(Icon_Item.Get(), true);
    VtUtil::SetRewardIcon(Icon_Item.Get(), type, false);
}

void VtUILayoutRewardSlot::ShowAffection(int32_t npcId, int32_t points) {
    Reset(true);
    VtUtil::SetLabelText(Label_GF_Amount.Get(), ItemTexts::GetSigned(points));
    if (const Row<DBC_NpcData> npc = DBC_NpcData::GetData(npcId, true))
        VtUtil::SetAtlasSprite(Sprite_NPC.Get(), npc->AtlasType, npc->NpcIcon);
}

void VtUILayoutRewardSlot::ShowItem(int32_t itemId, int32_t count) {
    Reset(false);
    if (!ItemIcon) return;
    ItemIcon->SetItemSlot(itemId, count, mRect.Get());
    ItemIcon->ShowObject(m_ObjectHandler.Get(), DBC_ItemData::GetData(itemId, false), mRect.Get());
}

void VtUILayoutRewardSlot::ShowPet(int32_t petId) {
    Reset(false);
    if (!m_ObjectHandler) return;
    m_ObjectHandler->SetDisplayType(VtObjectHandler::eDisplay::Pet);
    m_ObjectHandler->SetClippingRect(mRect.Get());
    m_ObjectHandler->SpawnPetObjectInUI(petId, 1, eWidgetRectKind::Small);
}
