/*
 * Fills the crafting window with product, materials, price and experience, and shows what the item
 * is needed for. SetProduct and SetValues are private overrides, reached through CDMakeBase: the
 * first sets what depends on the recipe alone, the second what changes with the number of crafts.
 * SetMainStepContext works apart from them and asks the window behind the target how many items it
 * requires.
 */
#include "game/craft/CDCraftingMake.h"

#include "core/settings/VtServerConstants.h"
#include "data/rules/CraftMath.h"
#include "data/text/VtString.h"
#include "game/craft/CDCraftEntry.h"
#include "game/craft/upgrade/VtUIWindowItemUpgrade.h"
#include "game/craft/VtUIWindowMakeBase.h"
#include "game/edit/zones/VtUIWindowZoneOpenReady.h"
#include "game/hud/CDLevelInfo.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUIBuffInfo.h"
#include "game/items/slots/VtUICommonItemInfo.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/player/Saturate.h"
#include "game/quest/board/VtUIWindowRequestInfo.h"
#include "game/quest/book/VtUIWindowQuestMain.h"
#include "game/quest/book/VtUIWindowQuestRetentionMain.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(CDCraftingMake, CDMakeBase)

namespace {

int32_t AskRequireCount(int32_t itemId, CraftingTarget target) {
    // Gives 0 if the window doesn't exist. The arguments are a pack because the request window's
    // question takes none, while the others take the item id.
    const auto ask = [](auto handle, auto question, auto... arguments) {
        auto* window = handle.Get();
        return window ? (window->*question)(arguments...) : 0;
    };
    switch (target) {
        case CraftingTarget::Request:
            return ask(VtUIMode::WindowRequestInfo(), &VtUIWindowRequestInfo::CurrentRequestRequireCount);
        case CraftingTarget::ZoneOpen:
            return ask(VtUIMode::WindowZoneOpenReady(), &VtUIWindowZoneOpenReady::CurrentZoneOpenRequireCount, itemId);
        case CraftingTarget::Upgrade:
            return ask(VtUIMode::WindowItemUpgrade(), &VtUIWindowItemUpgrade::CurrentUpgradeOpenRequireCount, itemId);
        case CraftingTarget::Quest:
            // Two windows can show quests. In Quest mode the main quest window answers, otherwise
            // the retention window does.
            if (VtUtil::IsExistModeNow({eVtUIMode::Quest}))
                return ask(VtUIMode::WindowQuestMain(), &VtUIWindowQuestMain::CurrentQuestRequireCount, itemId);
            return ask(VtUIMode::WindowQuestRetentionMain(), &VtUIWindowQuestRetentionMain::CurrentQuestRequireCount,
                       itemId);
        case CraftingTarget::None:
            return 0;
    }
}

}  // namespace

int32_t VtNetFunction::GetCraftingPrice(Row<DBC_CraftingData> recipe, int32_t makeCount) {
    const VtServerConstants& constants = VtServerConstants::Get();
    return recipe ? CraftingPrice(*recipe, makeCount, constants.CRAFTING_PRICE_MULTIVALUE_COUNT(),
                                  constants.CRAFTING_PRICE_MULTIVALUE_RATE())
                  : 0;
}

void CDCraftingMake::SetMainStepContext(int32_t itemId, CraftingTarget target) {
    SetIsShowRequestIcon(target == CraftingTarget::Request);
    SetIsShowZoneOpenIcon(target == CraftingTarget::ZoneOpen);
    SetIsShowQuestIcon(target == CraftingTarget::Quest);
    SetIsShowUpgradeIcon(target == CraftingTarget::Upgrade);
    // Without an item the owned count is 0, and the player's items aren't counted.
    SetMainTargetCount(itemId ? CountMine(itemId, true, true) : 0, AskRequireCount(itemId, target));
}

void CDCraftingMake::SetProduct(VtUIWindowMakeBase& window, const CDCraftEntry& entry) {
    const DBC_CraftingData& recipe = *entry.dbcCraftingData;
    TopItemInfo->SetCraftingDataInfo(*window.m_TopDataInfo, &recipe, 1);
    // If the product info has no description, the product's own text is used. The check reads what
    // the previous call has set, so it has to come after it.
    if (const Row<DBC_ItemData> product = entry.GetItem(); product && TopItemInfo->ItemDesc().empty())
        TopItemInfo->SetItemDesc(ItemTexts::GetDescription(*product));
    SetMaterials(window, recipe.ReqItemIdArray, recipe.ReqItemValueArray);
    SetBuyPriceIconName(recipe.CraftPriceType);
}

// Needs a current recipe. Without a user, all values stay as they are.
void CDCraftingMake::SetValues(int32_t makeCount) {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // At a count of 0, the window still shows the price of a single craft instead of 0.
    const int32_t shownCount = std::max(makeCount, 1);
    const int32_t price = VtNetFunction::GetCraftingPrice(m_CurrentCraftingData, shownCount);
    // The second argument is the discount, not the discounted price: a price of 1000 that buffs
    // lower to 900 passes 1000 and 100.
    SetPrice(price, price - BuffedCraftingPrice(price, me->GetBuffValue(Ref_BuffDesc::BN_CRAFTGOLD),
                                                me->GetBuffValue(Ref_BuffDesc::BN_CRAFTGOLD_PERCENTAGE)));
    SetIsShowReducePrice(EnoughPrice() && ReducePriceValue() > 0);

    const int32_t exp = CraftingExp(*m_CurrentCraftingData, me->LevelInfo->UserLevel());
    const int32_t buffedExp = BuffedCraftingExp(exp, me->GetBuffValue(Ref_BuffDesc::BN_CRAFTEXP));
    // Multiplies in 64 bits and then limits the result: 3,000 crafts of 1,000,000 experience would
    // be 3,000,000,000, which doesn't fit into int32_t, so 2,147,483,647 is shown.
    SetGetUserExpValue(SaturateToInt32(int64_t(shownCount) * exp));
    SetGetUserBuffExpValue(SaturateToInt32(int64_t(makeCount) * buffedExp));
    // The buffed value is a total that includes the normal experience, so a buff has an effect
    // only if that total is larger.
    SetIsShowBuffExp(GetUserBuffExpValue() > GetUserExpValue());
    // Compares the values of one craft. If the recipe is worth 50 and the player's level lets 30
    // through, the gain counts as reduced.
    SetIsReduceGetExp(exp < m_CurrentCraftingData->UserExp);
    SetIsShowTooltipExp(IsReduceGetExp() || IsShowBuffExp());
    // The line separates the two tooltip texts, so it is only needed when both appear.
    SetIsShowTooltipDotLine(IsReduceGetExp() && IsShowBuffExp());
    SetReduceExpText(VtString::Get(Ref_MessageBox::CraftingExp_Limit_Alarm));
    if (const Row<DBC_BuffDesc> buff = DBC_BuffDesc::GetData(Ref_BuffDesc::BN_CRAFTEXP, true))
        SetBuffExpText(BuffWords(*buff, buff->GetDesc(), me->GetBuffValue(Ref_BuffDesc::BN_CRAFTEXP)).name);

    // A count of 0 is treated as the minimum too, just like 1.
    SetIsMinCount(makeCount < 2);
    // Using >= also covers a maximum of 0, when nothing can be made.
    SetIsMaxCount(CraftingSetMakeCount() >= CraftingMaxMakeCount());
}
