// The analytics reports about crafting and upgrades.
#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/TPEntity.h"
#include "generated/enums/TPEquipStatus.h"
#include "generated/enums/TPOperation.h"
#include "generated/enums/Type_ItemUseAloneType.h"

namespace {

using Tally = TallyPlayManager;

// Names the item being upgraded as the reason for a payment or for used materials. It takes the
// row from before the upgrade, so all costs of one upgrade share a slug.
TPSource UpgradeOf(Row<DBC_ItemData> item) {
    return {Tally::GetTPItemLevelUpEntity(item), Tally::craft_category_slug(), Tally::GetTPGameDataName(item)};
}

// The category is left to the caller: a workbench supplies its own name, a recipe the inventory's
// category.
TPSource CraftOf(Row<DBC_ItemData> product, std::string category) {
    return {Tally::GetTPGetItemEntity(Tally::GetTPItemType(product)), std::move(category),
            Tally::GetTPGameDataName(product)};
}

void StashMaterials(Tally& tally, const TPCraftInfo& info, const TPSource& where) {
    for (const auto& [itemId, count] : info.materialItemID_CountDic) {
        // Materials are not always of the type Material. One without a `use` event, such as a
        // piece of equipment, is reported as dismissed, since TPStash_UseItem would drop it
        // silently.
        if (Tally::GetTPIsUsableItemType(Tally::GetTPItemType(DBC_ItemData::GetData(itemId, true))))
            tally.TPStash_UseItem(itemId, float(count), where);
        else
            tally.TPStash_DismissItem(itemId, float(count));
    }
}

}  // namespace

// The types listed here are the same five as in the table of TPStashWork_UpgradeComplete. Keep the
// two in step, or an upgrade would be reported with Etc as its source.
TPEntity TallyPlayManager::GetTPItemLevelUpEntity(Row<DBC_ItemData> itemData) {
    switch (GetTPItemType(itemData)) {
        case ItemType::Equipment:
            return TPEntity::LevelUpEquipment;
        case ItemType::Consumable:
            return TPEntity::LevelUpConsumable;
        case ItemType::Cosmetic:
            return TPEntity::LevelUpCosmetic;
        case ItemType::Material:
            return TPEntity::LevelUpMaterial;
        case ItemType::Infrastructure:
            return TPEntity::LevelUpInfrastructure;
        default:
            return TPEntity::Etc;
    }
}

void TallyPlayManager::TPStashWork_UpgradeStart(const TPCraftInfo& upgradeCraftInfo, int32_t priceValue,
                                                Ref_PriceType priceType) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(upgradeCraftInfo.itemId, true);
    if (!item) return;
    // The price is passed as a positive amount and the payment is stashed before the materials,
    // both with the same source.
    StashCurrency(TPOperation::UseCurrency, priceType, float(priceValue), UpgradeOf(item));
    StashMaterials(*this, upgradeCraftInfo, UpgradeOf(item));
    UploadData();
}

void TallyPlayManager::TPStashWork_UpgradePass(int32_t itemId, int64_t priceValue, Ref_PriceType priceType) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    if (!item) return;
    // Only the payment is reported here; the materials belong to the start of the upgrade and the
    // new level to its completion.
    StashCurrency(TPOperation::UseCurrency, priceType, float(priceValue), UpgradeOf(item));
    UploadData();
}

void TallyPlayManager::TPStashWork_UpgradeComplete(int32_t itemId, int32_t upgradedItemId) {
    // Built once, on the first call. A type missing from this table has no level-up event, and its
    // upgrade isn't reported at all.
    static const std::map<ItemType, TPOperation> levelUps = {
        {ItemType::Equipment, TPOperation::LevelUpEquipment},
        {ItemType::Consumable, TPOperation::LevelUpConsumable},
        {ItemType::Cosmetic, TPOperation::LevelUpCosmetic},
        {ItemType::Material, TPOperation::LevelUpMaterial},
        {ItemType::Infrastructure, TPOperation::LevelUpInfrastructure}};
    const Row<DBC_ItemData> before = DBC_ItemData::GetData(itemId, true),
                            after = DBC_ItemData::GetData(upgradedItemId, true);
    // A missing row and a type without an event both lead to end(), so one test covers both cases.
    const auto levelUp = before && after ? levelUps.find(GetTPItemType(before)) : levelUps.end();
    if (levelUp == levelUps.end()) return;
    const std::string slug = GetTPGameDataName(before);
    // The new level comes before the old one. Both are plain integers, so the compiler wouldn't
    // notice a swap.
    Stash(levelUp->second, slug, GetTPItemLevel(upgradedItemId), GetTPItemLevel(itemId));
    // An upgrade replaces one item id by another, so it is reported as taking off the old item and
    // putting on the new one. With 30 decoration points before and 45 after, this gives a use of
    // 30 and a gain of 45, a net change of 15. Both use the old item's slug, which links them to
    // the level-up event.
    TPStash_EquipItem(itemId, TPEquipStatus::Unequip);
    TPStash_DecoModify(-GetTPDecoPoint(itemId), {GetTPEquipEntity(before), craft_category_slug(), slug});
    TPStash_EquipItem(upgradedItemId, TPEquipStatus::Equip);
    TPStash_DecoModify(GetTPDecoPoint(upgradedItemId), {GetTPItemLevelUpEntity(after), craft_category_slug(), slug});
    UploadData();
}

void TallyPlayManager::TPStashWork_Crafting(const TPCraftInfo& craftInfo, const UserMoney& adjustMoney) {
    if (craftInfo.craftObjItemId == 0) return;  // public workbenches aren't reported
    const Row<DBC_ItemData> product = DBC_ItemData::GetData(craftInfo.itemId, true);
    const Row<DBC_ItemData> workbench = DBC_ItemData::GetData(craftInfo.craftObjItemId, true);
    if (!product || !workbench) return;
    // A recipe is an item from the bag and not a placed workbench, so it takes a path with a
    // different category and source.
    if (workbench->UseAloneType == Type_ItemUseAloneType::RECIPE) {
        TPStashWarehouse_RecipeCrafting(craftInfo, adjustMoney);
    } else {
        // The workbench's name becomes the category and the product the slug, so the costs and the
        // gained product can be matched to each other.
        const TPSource craft = CraftOf(product, GetTPGameDataName(workbench));
        TPStash_UseCurrency(adjustMoney, craft);
        StashMaterials(*this, craftInfo, craft);
        TPStash_GetItem(craftInfo.itemId, float(craftInfo.itemCount), craft);
    }
    UploadData();
}

void TallyPlayManager::TPStashWarehouse_RecipeCrafting(const TPCraftInfo& craftInfo, const UserMoney& adjustMoney) {
    const Row<DBC_ItemData> product = DBC_ItemData::GetData(craftInfo.itemId, true);
    const Row<DBC_ItemData> recipe = DBC_ItemData::GetData(craftInfo.craftObjItemId, true);
    if (!product || !recipe) return;
    const TPSource craft = CraftOf(product, inventory_category_slug());
    TPStash_UseCurrency(adjustMoney, craft);
    StashMaterials(*this, craftInfo, craft);
    // The product's source is the recipe that was used, while the costs above name the product.
    // The two therefore share only the category.
    TPStash_GetItem(craftInfo.itemId, float(craftInfo.itemCount),
                    {TPEntity::UseConsumable, craft.category_slug, GetTPGameDataName(recipe)});
    UploadData();
}
