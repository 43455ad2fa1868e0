/*
 * Turns the server's replies into the data of the result window. The two functions for crafts
 * reduce their different replies to a Gain, and Fill writes the fields from it. The function for
 * reforms calls Fill with an empty Gain and then overwrites what differs, so this order must be
 * kept. Fill also runs SetRareItems, which replaces the rare items of the previous result.
 */
#include "game/craft/CDCraftingResult.h"

#include "data/rules/CraftMath.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "game/craft/reform/CDReformDetailSlot.h"
#include "game/craft/VtUIWindowCraftingResult.h"
#include "game/hud/CDLevelInfo.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUICommonItemInfo.h"
#include "game/items/VtUtilItem.h"
#include "game/player/CDUser.h"
#include "game/player/Saturate.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/localitems.h"
#include "generated/net/packets.h"

DESCRIBE(CDCraftingResult, Context, FIELD(MainGetItemInfo), OBSERVED(CraftingID), OBSERVED(ItemName),
         OBSERVED(NoticeMessage), OBSERVED(UserExp), OBSERVED(UserBuffExp), OBSERVED(IsReduceGetExp),
         OBSERVED(IsShowBuffExp), OBSERVED(IsShowBuffExpIcon), OBSERVED(IsShowDecoIcon), OBSERVED(DecoPoint),
         OBSERVED(GetMainItemBuffCount), OBSERVED(IsShowGetMainItemBuffCount), OBSERVED(IsShowRareItemWindow),
         OBSERVED(IsBtnShare))

CDCraftingResult::CDCraftingResult() : MainGetItemInfo(std::make_shared<CDCommonItemInfo>()) {}

void CDCraftingResult::SetCraftingResultContext(const CraftItemRes& res, VtUIWindowCraftingResult& window,
                                                int32_t makeCount) {
    const CDUser* me = CDUser::Mine();
    const Row<DBC_CraftingData> recipe = DBC_CraftingData::GetData(res.craftingId, false);
    // The extra items are keyed by item id, so the recipe's product is needed to find them. No
    // entry means no extra products.
    const int32_t* buffCount = recipe ? res.buffedItemInfo.Find(ProductOf(*recipe)) : nullptr;
    // This reply holds the player's new total, so the gain is the difference from the current one:
    // 1,250 after 1,200 gives 50. The lower limit of 0 prevents a negative gain if the player's
    // total is already as high or higher.
    Fill(window, res.craftingId,
         {.makeCount = makeCount,
          .exp = me ? std::max<int64_t>(0, res.userExp - me->LevelInfo->UserExp()) : 0,
          .buffExp = res.buffedExp,
          .buffCount = buffCount ? *buffCount : 0,
          .rareItems = res.gachaRareItems});
}

void CDCraftingResult::SetCraftingResultContext(const RES_CRAFTING_MAKEITEM& res, VtUIWindowCraftingResult& window,
                                                int32_t makeCount) {
    // This reply states the gain itself, so the player's current experience isn't needed. Only the
    // first extra count is used, and a reply without inventory information counts as not mailed.
    Fill(window, res.CraftingID,
         {.makeCount = makeCount,
          .exp = res.AddUserExp,
          .buffExp = res.AddUserBuffExp,
          .buffCount = res.AddBaseItemCounts.empty() ? 0 : res.AddBaseItemCounts[0],
          .rareItems = res.GetRareItems,
          .isPartlyMailed = res.InventoryModifiedInfo && res.InventoryModifiedInfo->IsAddPost});
}

void CDCraftingResult::SetReformResultContext(const ReformItemRes& res, VtUIWindowCraftingResult& window,
                                              const CDReformDetailSlot& entry) {
    const DBC_ReformItemData& reform = *entry.dbcReformData;
    // Sets the common fields first, with a count of one craft and no gains. The calls below
    // replace the recipe's name, the experience text and the icon flags.
    Fill(window, entry.dbcCraftingData->CraftId, {});
    // Replaces the plain product with the reformed piece, identified by its new item id and reform
    // row. The name below is read from this info, so it must be filled first.
    MainGetItemInfo->SetItemDataInfo(*window.m_MainGetItemSlot, entry.GetItem(), 1, res.newItemId, &reform);
    SetItemName(MainGetItemInfo->ItemName());
    SetUserExp(Format("+{0}", CDReformDetailSlot::GetDecoGain(reform)));
    SetDecoPoint(ItemTexts::GetSigned(reform.DecoPoint));
    SetIsShowBuffExpIcon(true);
    SetIsShowDecoIcon(true);
}

void CDCraftingResult::Fill(VtUIWindowCraftingResult& window, int32_t craftId, const Gain& gain) {
    const Row<DBC_CraftingData> recipe = DBC_CraftingData::GetData(craftId, true);
    // The id, the gain and the rare items are updated even if the recipe is unknown; the other
    // fields then keep their previous values.
    GetMainItemId = recipe ? ProductOf(*recipe) : 0;
    GetCurrentAddExp = gain.exp;
    SetRareItems(window, gain.rareItems);
    if (!recipe) return;
    // Three crafts with a yield of 2 give 6. The product is calculated in 64 bits and limited, so
    // large counts can't overflow.
    GetMainItemCount = SaturateToInt32(int64_t(gain.makeCount) * YieldOf(*recipe));
    const Row<DBC_ItemData> product = VtUtil::GetCraftingGetItemData(recipe);
    MainGetItemInfo->SetItemDataInfo(*window.m_MainGetItemSlot, product, GetMainItemCount);
    window.m_MainGetItemSlot->SetContext(MainGetItemInfo);

    SetCraftingID(craftId);
    SetItemName(recipe->GetName());
    const bool isClothing = product && product->IsUnique;
    // The first match wins: a unique item gets the message about the mail, not the one about the
    // wardrobe, if part of the craft was mailed.
    SetNoticeMessage(gain.isPartlyMailed ? VtString::Get(Ref_GameString::Item_Sent_MessageBox_Part)
                     : isClothing        ? VtString::Get(Ref_UIString::Dsc_Craft_To_Wardrobe)
                                         : VtString::Get(Ref_GameString::Item_Sent_Inventory_All));
    SetUserExp(Format("+{0}", gain.exp));
    SetUserBuffExp(Format("(+{0})", gain.buffExp));
    SetIsReduceGetExp(gain.exp < recipe->UserExp);
    SetIsShowBuffExp(gain.buffExp > 0);
    // Separate from the flag above because a reform shows this icon without a bonus text.
    SetIsShowBuffExpIcon(gain.buffExp > 0);
    // Resets what an earlier reform may have turned on, since the same object serves both kinds of
    // result.
    SetIsShowDecoIcon(false);
    SetGetMainItemBuffCount(gain.buffCount);
    SetIsShowGetMainItemBuffCount(gain.buffCount > 0);
}

void CDCraftingResult::SetRareItems(VtUIWindowCraftingResult& window, const Dict<int32_t, int32_t>& items) {
    const List<Ref<VtUICommonItemInfo>>& panels = window.m_RareGetItemSlots;
    RareGetItemInfoList.clear();
    for (const auto& [itemId, count] : items) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
        if (!item || RareGetItemInfoList.size() == panels.size()) break;
        // The size of the list is the index of the next free panel. It must be read before
        // emplace_back makes the list longer.
        VtUICommonItemInfo& panel = *panels[RareGetItemInfoList.size()];
        const auto info = RareGetItemInfoList.emplace_back(std::make_shared<CDCommonItemInfo>());
        info->SetItemDataInfo(panel, item, count);
        panel.SetContext(info);
    }
    // Also hides panels that an earlier result used: with two items and five panels, 0 and 1 stay
    // active and 2 to 4 are hidden.
    for (size_t i = 0; i < panels.size(); ++i) panels[i]->GetNode().SetActive(i < RareGetItemInfoList.size());
    SetIsShowRareItemWindow(!RareGetItemInfoList.empty());
}
