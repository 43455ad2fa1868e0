// Crafting, upgrading workbenches, and reforming furniture. Each request is carried out whole or not at all.
#include "core/settings/VtServerConstants.h"
#include "core/time/VtUtilTime.h"
#include "data/rules/CraftMath.h"
#include "data/rules/ItemLimit.h"
#include "engine/base/Members.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"
#include "net/VtNetFunction.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Conditions.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/homes/Decoration.h"
#include "standin/game/homes/HomeFields.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/Buffs.h"
#include "standin/game/player/DressRoom.h"
#include "standin/game/player/Levels.h"
#include "standin/game/player/Mails.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/Rules.h"

namespace {

using enum Ref_CmdResult;

// HomeOf comes first although its result isn't used. Trade::CountOwned later reads the player's
// fields without a test of its own.
UserInfo& RequireInfo(RequestContext& context) {
    HomeOf(context);
    return InfoOf(context);
}

UserFieldObject& RequireObject(RequestContext& context, int64_t objectId) {
    return RequireHomeObject(context, objectId, NOT_HAVE_FIELD_OBJECT);
}

// Collects what a request takes from the player and what it gives. The player's records only change in Commit.
class Trade {
public:
    // The wallet is a copy, and Commit writes it back whole. Anything that changes the player's
    // gameData between this point and Commit would be lost, so such changes must wait until after
    // Commit.
    explicit Trade(RequestContext& context)
        : context(context), info(RequireInfo(context)), wallet(*info.gameData), bag(info) {}

    // The leading :: is needed, because the member's name hides the free function. The price comes
    // off the copied wallet.
    void Charge(Ref_PriceType currency, int64_t price) { ::Charge(wallet, currency, price); }
    // Pairs the lists by position and ignores what the longer one has left over. With counts 2 and
    // 1 and `times` 3, it takes 6 of the first item and 3 of the second.
    void Take(const List<int32_t>& itemIds, const List<int32_t>& counts, int32_t times = 1) {
        for (size_t i = 0; i < std::min(itemIds.size(), counts.size()); ++i) bag.Take(itemIds[i], counts[i] * times);
    }
    // For items that the request must deliver. A refusal ends the whole request before Commit, so
    // what was charged and taken so far has no effect on the player.
    void Give(int32_t itemId, int32_t count) {
        if (const std::optional<Ref_CmdResult> refusal = TryGive(itemId, count)) throw Refusal{*refusal};
    }
    // Gives an extra item, by mail if there is no space for it. Returns false if the player may not own more of it.
    bool GiveOrMail(int32_t itemId, int32_t count) {
        // Only a lack of space leads to mail. An unknown item or a reached limit gives false, and
        // the caller then leaves the item out of the reply.
        const std::optional<Ref_CmdResult> refusal = TryGive(itemId, count);
        if (refusal == OVER_MAX_SLOT_SIZE) mailed[itemId] += count;
        return !refusal || refusal == OVER_MAX_SLOT_SIZE;
    }

    // Returns the changes of the bag.
    ModifiedInfo<int32_t, UserStackItem> Commit() {
        // The bag, the clothes and the wallet are written first, and the mails go out last. Call
        // this once, when nothing more can be refused.
        ModifiedInfo<int32_t, UserStackItem> changes = bag.Commit();
        for (const auto& [key, piece] : clothes.added) info.dressroomItems.Set(key, piece);
        *info.gameData = wallet;
        // `mailed` adds up the counts by item, so three extras of the same item that found no
        // space arrive as one mail with a quantity of 3.
        for (const auto& [itemId, count] : mailed) {
            using enum Ref_MailBox;
            const bool isCloth = RequireItem(itemId).IsUnique;
            SendMail(context, {.itemId = itemId,
                               .quantity = count,
                               .about = AboutKind(isCloth ? Mailbox_Dressroom_Fail : Mailbox_Inven_Fail)});
        }
        return changes;
    }

    // Stays filled after Commit, so that Make can copy the new clothes into its reply.
    ModifiedInfo<int64_t, UserDressroomItem> clothes;

private:
    // Puts the items into the trade and returns nothing, or returns the reason why they can't be
    // given. After a refusal the trade is as it was before, so the caller may go on with other
    // items.
    std::optional<Ref_CmdResult> TryGive(int32_t itemId, int32_t count) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
        if (!item) return NOT_FOUND_CRAFTING_DATA;
        const int32_t limit = VtUtil::GetItemLimitCount(wallet.level, item->LimitCntLevelArray, item->LimitCntArray);
        // The limit depends on the player's level and applies only to items marked IsLimit. It is
        // tested before the space, so an item over its limit is never mailed.
        if (item->IsLimit && CountOwned(itemId) + count > limit) return MAX_COUNT_OVER;
        if (item->ItemType != Ref_ItemType::CLOTHITEM) {
            // Whether the items fit is found out by trying: they are added, and taken out again if
            // the bag has become too full.
            bag.Add(itemId, count);
            if (bag.HasSpace()) return std::nullopt;
            bag.Take(itemId, count);
            return OVER_MAX_SLOT_SIZE;
        }
        // The pieces already in this trade count too, since the player's dress room doesn't have
        // them until Commit. With 2 free slots and 1 piece added, 2 more are refused, because 3 is
        // more than 2.
        if (item->UseSlot && int64_t(clothes.added.size()) + count > CountFreeDressSlots(info))
            return OVER_MAX_SLOT_SIZE;
        // Clothes don't stack. Each piece becomes a record with its own id, so a count of 3 adds
        // three records.
        for (; count > 0; --count) {
            const UserDressroomItem piece = MakeCloth(itemId);
            clothes.added.Set(piece.id, piece);
        }
        return std::nullopt;
    }
    // Counts the bag, the dress room and the furniture placed at home. Putting an item up at home
    // therefore doesn't make room for another one under its limit.
    int64_t CountOwned(int32_t itemId) const {
        int64_t count = bag.Count(itemId);
        for (const auto& [key, piece] : info.dressroomItems) count += piece.itemId == itemId;
        return count + std::ranges::count(context.player.fields->velmoraFieldObjects, itemId, &UserFieldObject::itemId);
    }

    RequestContext& context;
    // Members are initialized in the order of their declaration. The wallet and the bag are built
    // from `info`, so it must stay above them.
    UserInfo& info;
    UserGameData wallet;
    Bag bag;
    Dict<int32_t, int32_t> mailed;
};

// Checks all that doesn't depend on the workbench or the count. A hidden recipe is reported as if
// it didn't exist, and a reform recipe is refused because Reform has its own request.
const DBC_CraftingData& RequireRecipe(RequestContext& context, int32_t craftId) {
    const UserInfo& info = RequireInfo(context);
    const Row<DBC_CraftingData> recipe = DBC_CraftingData::GetData(craftId, false);
    RefuseUnless(recipe && recipe->IsShow, NOT_FOUND_CRAFTING_DATA);
    RefuseUnless(!recipe->IsReform, CRAFTING_INVALID_TYPE);
    RefuseUnless(VtUtil::IsAvailableByDateTime(recipe->StartDate, recipe->EndDate), CRAFTING_TIMEOVER);
    RefuseUnless(IsOpen(context.player, recipe->OpenDataIdArray, recipe->OpenValueArray), OPEN_CONDITION_FAIL);
    // For a recipe taught by an item, CraftObjGroupId is the id of that item, which must be in the
    // bag. For other recipes it is the group of the workbench, which Craft compares.
    RefuseUnless(!IsTaughtByItem(*recipe) || info.stackItemInventory.Contains(recipe->CraftObjGroupId),
                 NOT_ENOUGH_ITEM);
    return *recipe;
}

// Gives extra items for a craft: random rare items and, if the player has a buff, more of the first product.
void DrawExtras(const DBC_CraftingData& recipe, int32_t bonus, Trade& trade, CraftItemRes& res) {
    if (bonus > 0 && trade.GiveOrMail(ProductOf(recipe), bonus)) res.buffedItemInfo[ProductOf(recipe)] += bonus;
    for (int32_t draw = 0; draw < recipe.RareItemCnt; ++draw) {
        // The result is a position in the arrays of rare items. If there is no entry at that
        // position, At gives null and the draw brings nothing.
        const int32_t hit = VtNetFunction::SelectChance(recipe.RareItemRateArray, recipe.RareItemRateMax, true);
        const int32_t *itemId = recipe.RareItemIdArray.At(hit), *count = recipe.RareItemValueArray.At(hit);
        if (itemId && count && trade.GiveOrMail(*itemId, *count)) res.gachaRareItems[*itemId] += *count;
    }
}

void NoteCrafted(RequestContext& context, const DBC_CraftingData& recipe, int32_t count, const CraftItemRes& res) {
    using enum Ref_StepType;
    Note(context, CRAFTING_COUNT, recipe.CraftId, count);
    Note(context, CRAFTINGTYPE_COUNT, int32_t(recipe.CraftType), count);
    for (size_t i = 0; i < std::min(recipe.GetItemIdArray.size(), recipe.GetItemValueArray.size()); ++i)
        Note(context, GET_ITEM_FROM_CRAFTING, recipe.GetItemIdArray[i], recipe.GetItemValueArray[i] * count);
    // These counts are already totals over all crafts, so unlike the regular products they aren't
    // multiplied by `count`.
    for (const auto* extras : {&res.buffedItemInfo, &res.gachaRareItems})
        for (const auto& [itemId, extra] : *extras) Note(context, GET_ITEM_FROM_CRAFTING, itemId, extra);
}

// Both kinds of crafting end here, after their own checks. The order is to charge, take, give,
// draw extras, commit, and only then grant experience.
CraftItemRes Make(RequestContext& context, const DBC_CraftingData& recipe, int32_t count) {
    using enum Ref_BuffDesc;
    static const VtServerConstants constants;
    const std::vector<Buff> buffs = GetBuffs(context);
    // The count is bounded on both sides before it is used as a factor for prices, ingredients and
    // products.
    Require(count >= 1);
    RefuseUnless(count <= MostCraftsAtOnce(recipe, SumOf(buffs, BN_CRAFTCOUNTMAX)), CRAFTING_INVALID_MAX_COUNT);

    Trade trade(context);
    const int32_t price = CraftingPrice(recipe, count, constants.CRAFTING_PRICE_MULTIVALUE_COUNT(),
                                        constants.CRAFTING_PRICE_MULTIVALUE_RATE());
    trade.Charge(recipe.CraftPriceType,
                 BuffedCraftingPrice(price, SumOf(buffs, BN_CRAFTGOLD), SumOf(buffs, BN_CRAFTGOLD_PERCENTAGE)));
    // The ingredients go before the products come, so space that they free in the bag can be used.
    trade.Take(recipe.ReqItemIdArray, recipe.ReqItemValueArray, count);
    for (size_t i = 0; i < std::min(recipe.GetItemIdArray.size(), recipe.GetItemValueArray.size()); ++i)
        trade.Give(recipe.GetItemIdArray[i], recipe.GetItemValueArray[i] * count);
    CraftItemRes res;
    // The extras come after all regular products. A product without space refuses the whole craft,
    // while an extra can be mailed, so extras mustn't take the space first.
    for (int32_t craft = 0; craft < count; ++craft) DrawExtras(recipe, SumOf(buffs, BN_CRAFTOUTPUT), trade, res);
    res.modifiedStackItems = trade.Commit();
    res.modifiedDressroomItems = trade.clothes;

    // A reference to the live record, not a copy. The level and experience in the reply are
    // therefore those after GiveExp, while `exp` is worked out from the level before it.
    const UserGameData& data = *context.player.info->gameData;
    const int32_t exp = CraftingExp(recipe, data.level);
    // Only the part that the buff adds. If one craft gives 10, or 13 with the buff, 4 crafts have
    // a buffedExp of 12 and give 52 in all. The max keeps this part from going below 0.
    res.buffedExp = std::max(0, BuffedCraftingExp(exp, SumOf(buffs, BN_CRAFTEXP)) - exp) * count;
    // Must follow Commit, which would otherwise overwrite the new experience with the older copy
    // in the wallet.
    GiveExp(context, int64_t(exp) * count + res.buffedExp);
    NoteCrafted(context, recipe, count, res);
    res.craftingId = recipe.CraftId;
    res.userLevel = data.level;
    res.userExp = data.exp;
    res.money = GetMoney(data);
    return res;
}

CraftItemRes Craft(RequestContext& context, const CraftItemReq& req) {
    const DBC_CraftingData& recipe = RequireRecipe(context, req.craftingId);
    // A recipe taught by an item needs no workbench, so the request's fieldObjectId isn't looked
    // at.
    if (!IsTaughtByItem(recipe)) {
        const UserFieldObject& workbench = RequireObject(context, req.fieldObjectId);
        const DBC_ItemData& item = *DBC_ItemData::GetData(workbench.itemId, false);
        // The workbench must be of the recipe's type and group. Its grade isn't compared.
        RefuseUnless(item.CraftObjType == recipe.CraftType && item.ItemGroupId == recipe.CraftObjGroupId,
                     CRAFTING_INVALID_TYPE);
        // A workbench can't be used while it is being upgraded.
        RefuseUnless(workbench.state == UserFieldObject::STATE_NORMAL, INVALID_FIELD_OBJECT);
    }
    return Make(context, recipe, req.count);
}

// Crafts at a friend's workbench or at one in the square. The request doesn't say which, so the server can't check the
// workbench.
CraftItemVisitedRes CraftOnVisit(RequestContext& context, const CraftItemVisitedReq& req) {
    CraftItemVisitedRes res;
    // The crafting is the same as at home. Only the type of the reply differs, so the result is
    // copied over.
    CopyTo(res, Make(context, RequireRecipe(context, req.craftingId), req.count));
    return res;
}

// The client names the target at the start and again at the end of an upgrade, and both times it
// must be exactly one grade up in the same group. From grade 2 only grade 3 is accepted, not 4.
const DBC_ItemData& RequireNextGrade(const UserFieldObject& object, int32_t targetItemId) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.itemId, false),
                            next = DBC_ItemData::GetData(targetItemId, false);
    RefuseUnless(item->Upgradeable, INVALID_FIELD_OBJECT);
    Require(next && next->ItemId == targetItemId && next->IsShow && next->ItemGroupId == item->ItemGroupId &&
            next->Grade == item->Grade + 1);
    return *next;
}

BeginUpgradeFieldObjectRes BeginUpgrade(RequestContext& context, const BeginUpgradeFieldObjectReq& req) {
    UserFieldObject& object = RequireObject(context, req.fieldObjectId);
    const DBC_ItemData& next = RequireNextGrade(object, req.targetItemId);
    RefuseUnless(object.state == UserFieldObject::STATE_NORMAL, INVALID_FIELD_OBJECT);
    RefuseUnless(IsOpen(context.player, next.OpenDataIdArray, next.OpenValueArray), OPEN_CONDITION_FAIL);
    Trade trade(context);
    trade.Charge(next.BuyPriceType, next.BuyPriceValue);
    trade.Take(next.ReqItemIdArray, next.ReqItemValueArray);

    BeginUpgradeFieldObjectRes res;
    // The object changes only after the trade is through, so a player who can't pay keeps a normal
    // workbench.
    res.modifiedStackItems = trade.Commit();
    object.state = UserFieldObject::STATE_ON_UPGRADING;
    // The time at which the upgrade will be done. GrowthTime is in seconds, so 90 adds 90000
    // milliseconds, and the cast makes the product 64 bits wide. The itemId stays the old one
    // until CompleteUpgrade.
    object.upgradeTime = context.now.ToUnixMilliseconds() + int64_t(next.GrowthTime) * 1000;
    res.updatedFieldObject = object;
    res.money = GetMoney(*context.player.info->gameData);
    return res;
}

// Completes an upgrade. Costs nothing if the upgrade has finished by itself meanwhile.
CompleteUpgradeFieldObjectRes CompleteUpgrade(RequestContext& context, const CompleteUpgradeFieldObjectReq& req) {
    UserFieldObject& object = RequireObject(context, req.fieldObjectId);
    RefuseUnless(object.state == UserFieldObject::STATE_ON_UPGRADING, INVALID_FIELD_OBJECT);
    const DBC_ItemData& next = RequireNextGrade(object, req.targetItemId);
    UserInfo& info = *context.player.info;
    CompleteUpgradeFieldObjectRes res;
    // Time left must be paid for, and only if the request asks for it with isPass. Once the time
    // is up, isPass in the request has no effect and the reply doesn't set it.
    if (const int64_t remaining = object.upgradeTime - context.now.ToUnixMilliseconds(); remaining > 0) {
        RefuseUnless(req.isPass, NOT_YET_UPGRADE_DATE);
        // The price depends on the seconds left, so 1500 milliseconds count as 1.5.
        const int32_t price = UpgradePassPrice(float(remaining) / 1000, next.PassPriceValue, float(next.GrowthTime));
        // Charges the player directly, without a Trade. It comes before the object changes, so if
        // it throws, the upgrade is still running.
        Charge(*info.gameData, next.PassPriceType, price);
        res.isPass = true;
    }
    object.itemId = next.ItemId;
    object.state = UserFieldObject::STATE_NORMAL;
    object.upgradeTime = 0;
    res.updatedFieldObject = object;
    res.money = GetMoney(*info.gameData);
    // Worked out after the itemId has changed, so that it counts the new grade.
    res.decoInfo = CalculateDecoInfo(info, *context.player.fields);
    Note(context, Ref_StepType::UPGRADE_COUNT, next.ItemId);
    return res;
}

ReformItemRes Reform(RequestContext& context, const ReformItemReq& req) {
    Trade trade(context);
    const UserInfo& info = *context.player.info;
    // An item that has no next reform has no row here and is refused.
    const Row<DBC_ReformItemData> reform = DBC_ReformItemData::GetData(NextReformItemId(req.itemId), false);
    RefuseUnless(reform, NOT_FOUND_CRAFTING_DATA);
    // A player without a guild counts as guild level 0, so only reforms with an OpenValue of 0 or
    // less are open to them.
    const PlayerState* guild = info.gameData->guildId.empty() ? nullptr : FindGuildMaster(context);
    RefuseUnless(reform->OpenValue <= (guild ? GetGuildLevel(guild->Own<GuildHall>()) : 0), OPEN_CONDITION_FAIL);
    trade.Charge(reform->PriceType, reform->PriceValue);
    // The old item is taken before the new one is given, so the new one can use its space.
    trade.Take({req.itemId}, {1});
    trade.Take(reform->ReqItemIdArray, reform->ReqItemValueArray);
    trade.Give(reform->ItemId, 1);

    ReformItemRes res;
    res.modifiedUserStackItem = trade.Commit();
    // `info` refers to the player's own record, so after Commit this is the money that is left.
    res.userMoney = GetMoney(*info.gameData);
    res.newItemId = reform->ItemId;
    Note(context, Ref_StepType::GET_REFORM_BY_GRADE, reform->ItemId / ReformGradeStep);
    return res;
}

const Rules rules{Craft, CraftOnVisit, BeginUpgrade, CompleteUpgrade, Reform};

}  // namespace
