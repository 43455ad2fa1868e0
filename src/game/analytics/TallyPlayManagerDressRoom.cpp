// Sends the analytics reports about the avatar, and about the home's zones and rooms.
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "game/items/CDInventory.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_UIString.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/TPEntity.h"
#include "generated/enums/TPEquipStatus.h"
#include "generated/enums/TPOperation.h"
#include "generated/enums/Type_CharPartType.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"

namespace {

constexpr const char* where_to_category_slug_zoneopen = "구역오픈";
// Fills the level argument of EquipCosmetic events, because faces, skin colours and other avatar
// parts are reported without an item level.
constexpr std::optional<int32_t> NoItemLevel;

// Looks the text up on every call, so the slug follows the current value of UseName_Kor. A missing
// row gives an empty slug, and the report is still sent.
std::string SlugOf(Ref_UIString text) { return TallyPlayManager::GetTPGameDataName(DBC_UIString::GetData(text, true)); }
std::string char_edit_category_slug() { return SlugOf(Ref_UIString::Btn_Character_Edit); }
std::string equip_category_slug() { return SlugOf(Ref_UIString::Title_Category_Clothes); }
std::string buff_category_slug() { return SlugOf(Ref_UIString::Title_Buff); }
std::string buy_room_category_slug() { return SlugOf(Ref_UIString::Title_BuyRoom); }

}  // namespace

// Queues one event for each changed part, but only one payment for the whole edit. The loop
// therefore also builds the source of that payment: two new parts named "A" and "B" give the slug
// "A_B". Once a body type has changed, the payment's entity stays ChangeCharacterArchetype,
// whatever parts follow.
void TallyPlayManager::TPStashZone_CharEdit(const UserMoney& adjustMoney,
                                            const TPCharPartsModifiedInfo& charModifiedInfo) {
    TPSource where{TPEntity::EquipCosmetic, char_edit_category_slug(), ""};
    for (const auto& [partType, change] : charModifiedInfo.partsType_PartsIdDic) {
        const Row<DBC_CharPartData> before = DBC_CharPartData::GetData(change.oldCharPartsId, true);
        const Row<DBC_CharPartData> after = DBC_CharPartData::GetData(change.newCharPartsId, true);
        // A part without both rows is left out of the events and of the joined slug. The payment
        // is still reported.
        if (!before || !after) continue;
        const std::string slug = GetTPGameDataName(after);
        if (Type_CharPartType(partType) == Type_CharPartType::BODYTYPE) {
            // The new body type comes first and the old one second. Other parts send only the new
            // name.
            Stash(TPOperation::ChangeCharacterArchetype, slug, GetTPGameDataName(before));
            where.entity = TPEntity::ChangeCharacterArchetype;
        } else {
            Stash(TPOperation::EquipCosmetic, slug, TPEquipStatus::Equip, character_level(), NoItemLevel);
        }
        where.slug += (where.slug.empty() ? "" : "_") + slug;
    }
    // Must follow the loop, because `where` has its final entity and slug only now.
    TPStash_UseCurrency(adjustMoney, where);
    UploadData();
}

void TallyPlayManager::TPStashZone_EquipItemChanged(const TPEquipItemModifiedInfo& equipModifiedInfo,
                                                    const TPBuffModifiedInfo* buffModifiedInfo) {
    // An ID of 0 or less means that the slot was empty on that side. The pair (0, 5) queues only
    // Equip for 5, (4, 0) only Unequip for 4, and (4, 5) queues both, with Unequip first.
    for (const auto& [oldItemId, newItemId] : equipModifiedInfo.equipChangeItemIdList) {
        if (oldItemId > 0) TPStash_EquipItem(oldItemId, TPEquipStatus::Unequip);
        if (newItemId > 0) TPStash_EquipItem(newItemId, TPEquipStatus::Equip);
    }
    // Each entry stands for one sold piece, so an ID that is listed twice is reported twice. The
    // income comes from the item's row, as this function isn't given the change of the wallet.
    for (const int32_t itemId : equipModifiedInfo.sellItemIdList) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
        if (!item) continue;
        TPStash_DismissItem(itemId, 1);
        TPStash_GetCurrencyByPriceType(
            item->SellPriceType, float(item->SellPriceValue),
            {GetTPDismissItemEntity(GetTPItemType(item)), equip_category_slug(), GetTPGameDataName(item)});
    }
    // Buffs that keep their value are skipped: 10 to 10 queues nothing, while 10 to 12 queues an
    // event with 12 before the category and 10 after it.
    if (buffModifiedInfo)
        for (const auto& [description, value] : buffModifiedInfo->buffDesc_ValuePairDic)
            if (value.beforeValue != value.afterValue)
                Stash(TPOperation::ChangeStat, description, value.afterValue, buff_category_slug(), value.beforeValue);
    UploadData();
}

void TallyPlayManager::TPStashZone_ExpandAvatarSlot(const UserAvatar& userAvatar, const UserMoney& adjustMoney) {
    const Row<DBC_CharData> body = DBC_CharData::GetData(userAvatar.characterId, true);
    const Row<DBC_CharPartData> face = DBC_CharPartData::GetData(userAvatar.faceSkinId, true);
    const Row<DBC_CharPartData> skin = DBC_CharPartData::GetData(userAvatar.bodyColorId, true);
    // All three rows are checked before anything is queued, so a missing one drops the whole
    // report, including the payment.
    if (!body || !face || !skin) return;
    const TPSource where{TPEntity::GetCharacter, characger_manage_category_slug, body->GetBodyTypeName()};
    // The body type's name is passed twice: first as the character that the player gets, and last
    // as the slug of the source. The payment below uses the same source, which ties the two
    // together.
    Stash(TPOperation::GetCharacter, where.slug, where.entity, where.category_slug, where.slug);
    for (const Row<DBC_CharPartData> part : {face, skin})
        Stash(TPOperation::EquipCosmetic, GetTPGameDataName(part), TPEquipStatus::Equip, character_level(),
              NoItemLevel);
    TPStash_UseCurrency(adjustMoney, where);
    UploadData();
}

// Reads the old colour from the item in the inventory, which is why the item must not have its new
// colour yet.
void TallyPlayManager::TPStashZone_DyeItem(const ItemChangeColorRes& itemChangeColor) {
    const CDUser* me = CDUser::Mine();
    const auto dyed = me ? me->Inventory->GetUniqItemByUniqueKey(itemChangeColor.dressroomItemId) : nullptr;
    // Covers a missing user too, since `dyed` is then null. The dye's row is only tested here; the
    // report itself needs just the ID.
    if (!DBC_ItemData::GetData(itemChangeColor.dyeItemId, true) || !dyed || !dyed->ItemData()) return;
    const std::string name = GetTPGameDataName(dyed->ItemData());
    const std::string area = itemChangeColor.dyeColorA ? "ColorA" : "ColorB";
    TPStash_UseItem(itemChangeColor.dyeItemId, 1, {TPEntity::ChangeCustomAbility, name, area});
    // The old colour must come from the same area as the new one. If dyeColorA is set, the event
    // carries "ColorA", the new colorId and SkinColorIdA.
    TPStash_ChangeCustomAbility(area, name, itemChangeColor.colorId,
                                itemChangeColor.dyeColorA ? dyed->SkinColorIdA() : dyed->SkinColorIdB());
    UploadData();
}

void TallyPlayManager::TPStashZone_OpenZone(const OpenZoneRes& res, const UserMoney& adjustMoney) {
    // A reply without a zone is treated like a missing row, and nothing is queued.
    const Row<DBC_ZoneList> zone = res.zone ? DBC_ZoneList::GetData(res.zone->zoneId, true) : nullptr;
    if (!zone) return;
    const TPSource where{TPEntity::EquipInfrastructure, where_to_category_slug_zoneopen, GetTPGameDataName(zone)};
    TPStash_UseCurrency(adjustMoney, where);
    TPStash_EquipInfrastructure(where.slug, TPEquipStatus::Equip);
    // The materials share the source of the payment, so both costs are assigned to the same zone.
    // This step needs the inventory as it was before the reply.
    TPStash_UseItemModified(res.stackItemInventory, where);
    UploadData();
}

void TallyPlayManager::TPStashZone_BuyRoom(int32_t fieldId, const UserMoney& adjustMoney) {
    const Row<DBC_FieldList> room = DBC_FieldList::GetData(fieldId, true);
    if (!room) return;
    TPStash_UseCurrency(adjustMoney,
                        {TPEntity::EquipInfrastructure, buy_room_category_slug(), GetTPGameDataName(room)});
    TPStash_EquipInfrastructure(GetTPGameDataName(room), TPEquipStatus::Equip);
    UploadData();
}
