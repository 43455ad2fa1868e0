// The local server's answers about crafting and workbench upgrades. They follow the game server's formulas.
#include "core/settings/VtServerConstants.h"
#include "core/time/VtTimeSystem.h"
#include "core/time/VtUtilTime.h"
#include "data/rules/CraftMath.h"
#include "game/devtools/localdb/LocalFieldObjects.h"
#include "game/devtools/localdb/LocalHome.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/enums/eFieldObjectState.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/localhome.h"
#include "generated/net/localitems.h"
#include "net/VtNetFunction.h"

using namespace LocalDB;

namespace {

using enum Ref_CmdResult;

// Runs the checks that Craft and Reform share, and returns the first refusal. It only reads the
// user, and Craft calls it before anything is paid or taken, so a refusal here costs the player
// nothing.
Ref_CmdResult CheckRecipe(const VtDBUser& user, const DBC_CraftingData& recipe, int32_t count) {
    if (!recipe.IsShow) return NOT_FOUND_CRAFTING_DATA;
    if (!VtUtil::IsAvailableByDateTime(recipe.StartDate, recipe.EndDate)) return CRAFTING_TIMEOVER;
    if (!VtNetFunction::IsCheckOpenCondition(user, recipe.OpenDataIdArray, recipe.OpenValueArray))
        return OPEN_CONDITION_FAIL;
    // The teaching item only has to be owned. It is counted here and not taken.
    if (IsTaughtByItem(recipe) && GetItemCount(user, recipe.CraftObjGroupId) == 0) return NOT_ENOUGH_ITEM;
    // The limit depends on the player's buff. If it comes to 10, counts 1 to 10 pass, and 0 or 11
    // is refused. Craft multiplies materials, products and experience by this count, so a count
    // below 1 must not get past this line.
    const int32_t most = MostCraftsAtOnce(recipe, GetBuffValue(user, Ref_BuffDesc::BN_CRAFTCOUNTMAX));
    return count < 1 || count > most ? CRAFTING_INVALID_MAX_COUNT : SUCCESS;
}

// Gives the price of the whole batch, not of one craft. The count goes into CraftingPrice together
// with the two server constants, and the buffs are then applied to that total. Don't multiply the
// result by the count again.
int32_t PriceOf(const VtDBUser& user, const DBC_CraftingData& recipe, int32_t count) {
    const VtServerConstants& constants = VtServerConstants::Get();
    const int32_t price = CraftingPrice(recipe, count, constants.CRAFTING_PRICE_MULTIVALUE_COUNT(),
                                        constants.CRAFTING_PRICE_MULTIVALUE_RATE());
    return BuffedCraftingPrice(price, GetBuffValue(user, Ref_BuffDesc::BN_CRAFTGOLD),
                               GetBuffValue(user, Ref_BuffDesc::BN_CRAFTGOLD_PERCENTAGE));
}

// Calls `visit` with each item's id and count.
template <class Visit>
void ForEachItem(const List<int32_t>& itemIds, const List<int32_t>& counts, const Visit& visit) {
    // Stops at the end of the shorter list, so an id without a count, or a count without an id, is
    // skipped. With three ids and two counts, `visit` runs twice.
    for (size_t i = 0; i < std::min(itemIds.size(), counts.size()); ++i) visit(itemIds[i], counts[i]);
}

// Adds the extra items of one crafting: rare items at random and, with a buff, more of the product. Skips items that
// don't fit into the bag.
void DrawExtras(VtDBUser& user, const DBC_CraftingData& recipe, RES_CRAFTING_MAKEITEM& res) {
    // Craft calls this once per craft, so the bonus counts each time: with a bonus of 2 and three
    // crafts, up to 6 more of the product are added.
    const int32_t bonus = GetBuffValue(user, Ref_BuffDesc::BN_CRAFTOUTPUT);
    if (bonus > 0 && IsAddItemToInventory(user, ProductOf(recipe), bonus)) {
        AddItemToInventory(user, ProductOf(recipe), bonus);
        // Entry 0 must already exist. Craft pushes it before the first call, and all crafts of the
        // batch add to this same entry.
        res.AddBaseItemCounts[0] += bonus;
    }
    for (int32_t draw = 0; draw < recipe.RareItemCnt; ++draw) {
        const int32_t hit = VtNetFunction::SelectChance(recipe.RareItemRateArray, recipe.RareItemRateMax, true);
        // A hit without an entry in both arrays gives null here, and that draw then yields
        // nothing. The remaining draws still take place.
        const int32_t *itemId = recipe.RareItemIdArray.At(hit), *count = recipe.RareItemValueArray.At(hit);
        if (!itemId || !count || !IsAddItemToInventory(user, *itemId, *count)) continue;
        AddItemToInventory(user, *itemId, *count);
        // Adds up over draws and crafts: the same item drawn once with 1 and once with 2 is
        // reported as 3.
        res.GetRareItems[*itemId] += *count;
    }
}

// Gives a plain piece of furniture its first reform grade. Higher grades need a guild.
Ref_CmdResult Reform(VtDBUser& user, const DBC_CraftingData& recipe, RES_CRAFTING_MAKEITEM& res) {
    // Craft comes here after CheckRecipe and before its own payment, so the price and materials
    // are those of the reform row, not of the recipe. One piece is reformed per request.
    const int32_t itemId = ProductOf(recipe);
    const Row<DBC_ReformItemData> reform = DBC_ReformItemData::GetData(NextReformItemId(itemId), false);
    if (!reform) return NOT_FOUND_CRAFTING_DATA;
    if (reform->OpenValue > 0) return OPEN_CONDITION_FAIL;
    if (!PayIfNotFree(*user.Profile, reform->PriceType, reform->PriceValue)) return NOT_ENOUGH_PRICE;
    // The plain piece is used up like a material, and the reformed item takes its place below.
    bool hasAll = SubtractItem(*user.Inventory, itemId);
    // `&=` doesn't short-circuit, so SubtractItem runs for each material even after one was
    // missing. A single miss is enough to make hasAll false.
    ForEachItem(reform->ReqItemIdArray, reform->ReqItemValueArray,
                [&](int32_t material, int32_t count) { hasAll &= SubtractItem(*user.Inventory, material, count); });
    if (!hasAll) return NOT_ENOUGH_ITEM;
    AddItemToInventory(user, reform->ItemId, 1);
    res.CraftingID = recipe.CraftId;
    NoteDeed(user, res, Ref_StepType::GET_REFORM_BY_GRADE, reform->ReformGrade);
    return SUCCESS;
}

// The order is check, pay, take the materials, add the products, draw the extras, give experience,
// and note the deeds. Reform recipes branch off after the checks, so they get no extras and no
// crafting experience.
VtCmdResult Craft(const REQ_CRAFTING_MAKEITEM& req) {
    return AnswerPlayer<RES_CRAFTING_MAKEITEM>(req, [&](VtDBUser& user, RES_CRAFTING_MAKEITEM& res) {
        const Row<DBC_CraftingData> recipe = DBC_CraftingData::GetData(req.MakeCraftingID, false);
        const int32_t count = req.MakeItemCount;
        if (!recipe) return NOT_FOUND_CRAFTING_DATA;
        if (const Ref_CmdResult refusal = CheckRecipe(user, *recipe, count); refusal != SUCCESS) return refusal;
        if (recipe->IsReform) return Reform(user, *recipe, res);
        if (!PayIfNotFree(*user.Profile, recipe->CraftPriceType, PriceOf(user, *recipe, count)))
            return NOT_ENOUGH_PRICE;

        bool hasAll = true, hasSpace = true;
        ForEachItem(recipe->ReqItemIdArray, recipe->ReqItemValueArray, [&](int32_t itemId, int32_t each) {
            // The recipe lists amounts for one craft: 3 of a material and a count of 4 take 12.
            hasAll &= SubtractItem(*user.Inventory, itemId, each * count);
        });
        if (!hasAll) return NOT_ENOUGH_ITEM;
        // The materials are gone by now, so the space test sees the bag without them. Each product
        // is tested and added before the next one is tested, so that every test includes the
        // products added so far. After the first one that doesn't fit, hasSpace stays false and
        // nothing more is added.
        ForEachItem(recipe->GetItemIdArray, recipe->GetItemValueArray, [&](int32_t itemId, int32_t each) {
            hasSpace &= IsAddItemToInventory(user, itemId, each * count);
            if (hasSpace) AddItemToInventory(user, itemId, each * count);
        });
        if (!hasSpace) return OVER_MAX_SLOT_SIZE;
        res.AddBaseItemCounts.push_back(0);
        // Runs per craft rather than once with a multiplied amount, so that each craft has its own
        // random draws. A RareItemCnt of 2 and a count of 3 make 6 draws.
        for (int32_t craft = 0; craft < count; ++craft) DrawExtras(user, *recipe, res);

        // Uses the level from before this crafting for the whole batch, even if the experience
        // then raises it.
        const int32_t exp = CraftingExp(*recipe, user.LevelInfo->UserLevel);
        // Only the part that the buff adds, and never less than 0. With 10 experience per craft,
        // 12 with the buff and a count of 3, the reply says 30 plus 6, and the player gets 36.
        res.AddUserBuffExp =
            std::max(0, BuffedCraftingExp(exp, GetBuffValue(user, Ref_BuffDesc::BN_CRAFTEXP)) - exp) * count;
        res.AddUserExp = exp * count;
        AddUserExp(user, res.AddUserExp + res.AddUserBuffExp, &res.LevelUpInfo.Make());
        res.IsUserLevelUp = res.LevelUpInfo->IsLevelUp;
        res.CraftingID = recipe->CraftId;
        NoteDeed(user, res, Ref_StepType::CRAFTING_COUNT, recipe->CraftId, count);
        NoteDeed(user, res, Ref_StepType::CRAFTINGTYPE_COUNT, int32_t(recipe->CraftType), count);
        NoteGains(user, res, Ref_StepType::GET_ITEM_FROM_CRAFTING);
        return SUCCESS;
    });
}

// The item that an object turns into at its next upgrade. Null if the object has no further upgrade.
Row<DBC_ItemData> NextGradeOf(const VtDBFieldObject& object) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.Item_ID, false);
    if (!item || !item->Upgradeable) return nullptr;
    // Accepts only the very next grade: an object of grade 2 needs a visible item of grade 3 in
    // its group, and grade 4 alone gives null. The first match wins.
    for (const int32_t itemId : GetGroupItemID(item->ItemGroupId, item->Grade + 1))
        if (const Row<DBC_ItemData> next = DBC_ItemData::GetData(itemId, false);
            next && next->IsShow && next->Grade == item->Grade + 1)
            return next;
    return nullptr;
}

// Pays and starts the timer, but leaves Item_ID as it is. FinishUpgrade relies on this, since it
// calls NextGradeOf on the object again to find the same target.
VtCmdResult BeginUpgrade(const REQ_ITEM_UPGRADE& req) {
    return AnswerPlayer<RES_ITEM_UPGRADE>(req, [&](VtDBUser& user, RES_ITEM_UPGRADE& res) {
        VtDBField* field = GetFieldByFieldID(*user.Home, req.Field_ID);
        VtDBFieldObject* object = field ? field->FieldObjectDic.Find(req.FieldObject_Uniquekey) : nullptr;
        const Row<DBC_ItemData> next = object ? NextGradeOf(*object) : nullptr;
        // `next` can only be set if the object was found, so the object needs no null test of its
        // own. An upgrade that is already running is refused before a second payment.
        if (!next || object->FieldObjectState == eFieldObjectState::UpgradeProgress) return INVALID_FIELD_OBJECT;
        if (!VtNetFunction::IsCheckOpenCondition(user, next->OpenDataIdArray, next->OpenValueArray))
            return OPEN_CONDITION_FAIL;
        if (!PayIfNotFree(*user.Profile, next->BuyPriceType, next->BuyPriceValue)) return NOT_ENOUGH_PRICE;
        bool hasAll = true;
        ForEachItem(next->ReqItemIdArray, next->ReqItemValueArray,
                    [&](int32_t itemId, int32_t count) { hasAll &= SubtractItem(*user.Inventory, itemId, count); });
        if (!hasAll) return NOT_ENOUGH_ITEM;
        object->FieldObjectState = eFieldObjectState::UpgradeProgress;
        // Stores the time of completion in UTC, not a duration. GrowthTime is in seconds, so 600
        // means ten minutes from now.
        object->UpgradeTime = VtTimeSystem::UtcNow() + std::chrono::seconds(next->GrowthTime);
        res.FieldObject_Uniquekey = req.FieldObject_Uniquekey;
        res.Field_ID = req.Field_ID;
        res.GrowthTime = next->GrowthTime;
        return SUCCESS;
    });
}

// Finishes an upgrade. The player pays a price if the upgrade is still running. The reply contains the balances from
// before the payment, because the client subtracts the price itself.
VtCmdResult FinishUpgrade(const REQ_ITEM_UPGRADE_RESULT& req) {
    return AnswerPlayer<RES_ITEM_UPGRADE_RESULT>(req, [&](VtDBUser& user, RES_ITEM_UPGRADE_RESULT& res) {
        VtDBField* field = GetFieldByFieldObjectUniqueKey(*user.Home, req.FieldObject_Uniquekey);
        VtDBFieldObject* object = field ? field->FieldObjectDic.Find(req.FieldObject_Uniquekey) : nullptr;
        const Row<DBC_ItemData> next = object ? NextGradeOf(*object) : nullptr;
        if (!next || object->FieldObjectState != eFieldObjectState::UpgradeProgress) return INVALID_FIELD_OBJECT;
        // The time that is left, zero or negative once the upgrade is done. With 30 seconds left,
        // the request needs IsPass. With none left, it succeeds at no price, even if IsPass is
        // set.
        const float seconds = std::chrono::duration<float>(object->UpgradeTime - VtTimeSystem::UtcNow()).count();
        if (seconds > 0 && !req.IsPass) return NOT_YET_UPGRADE_DATE;
        object->Item_ID = next->ItemId;
        object->FieldObjectState = eFieldObjectState::None;
        object->UpgradeTime = {};
        field->ModifiedInfo.Make();
        UpdateFieldObject(*field, *object);
        UpdateUserInfo(user, eVtDBUpdate::DecoPoint, false);
        res.Profile = user.Profile;
        if (seconds > 0) {
            res.IsPass = true;
            res.PriceType = next->PassPriceType;
            // The price is worked out from the remaining seconds and the full GrowthTime, both in
            // seconds.
            res.PriceValue = UpgradePassPrice(seconds, next->PassPriceValue, float(next->GrowthTime));
            if (!PayIfNotFree(*user.Profile, res.PriceType, res.PriceValue)) return NOT_ENOUGH_PRICE;
        }
        res.FieldObject_Uniquekey = req.FieldObject_Uniquekey;
        res.Field_UniqueKey = field->Field_UniqueKey;
        res.Zone_UniqueKey = object->Zone_UniqueKey;
        res.FieldModifiedInfo = field->ModifiedInfo;
        res.FieldModifiedInfo->Field_UniqueKey = field->Field_UniqueKey;
        res.FieldModifiedInfo->Field_ID = field->Field_ID;
        NoteDeed(user, res, Ref_StepType::UPGRADE_COUNT, next->ItemId);
        return SUCCESS;
    });
}

// The handlers are local to this file and are passed on only through this object, which is built
// at program start. A new handler has to be added to this list to be reachable.
const LocalRules rules{Craft, BeginUpgrade, FinishUpgrade};

}  // namespace
