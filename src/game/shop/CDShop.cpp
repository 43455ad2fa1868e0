/*
 * Lists the goods of the shop's tabs for the player's level, answers searches in these lists, and
 * keeps the tabs' "new" tags. SetShopItemInfo rebuilds m_ShopTabList and m_ShopItemDict from the
 * data tables, passes the lists to the tags, and then updates the main menu's badge. Reads and
 * changes of tags go through ShopTagCheck(), which picks the storage by IsLive(), except that
 * SetTagsByEtcData writes to the server's tags directly. The observed flags are separate copies:
 * they change only in SetShopTagTab and ChangeShopNewTagTab.
 */
#include "game/shop/CDShop.h"

#include "data/indexes/VtNetGameData.h"
#include "game/hud/CDMainMenu.h"
#include "game/player/CDUser.h"
#include "game/player/ContextUtills.h"
#include "game/player/Me.h"
#include "game/server/IsLive.h"
#include "game/shop/VtUIWindowShop.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_OpenData.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/data/DBC_ShopInfo.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_OpenType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/enums/Type_ShopType.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDShop, Context, OBSERVED(IsNewGoldTab), OBSERVED(IsNewHeartTab), OBSERVED(IsNewStarJewelTab),
         OBSERVED(IsNewTreeTab), OBSERVED(IsNewLiveStockTab), OBSERVED(IsNewCraftTab), OBSERVED(IsNewSetTab),
         OBSERVED(IsNewDyeTab), OBSERVED(IsNewPotionTab), OBSERVED(IsNewSeasonOffTab))

namespace {

using Tab = Type_ShopTapType;

constexpr int lockedLevelsShown = 2;

// Links a tab to its flag by a pointer to the member. SetShopTagTab and ChangeShopNewTagTab find
// flags only through this table, so a new flag needs an entry here.
constexpr std::pair<Tab, Observable<bool> CDShop::*> tabFlags[] = {
    {Tab::GOLD, &CDShop::IsNewGoldTabProperty},
    {Tab::HEART, &CDShop::IsNewHeartTabProperty},
    {Tab::STARJEWEL, &CDShop::IsNewStarJewelTabProperty},
    {Tab::TREE, &CDShop::IsNewTreeTabProperty},
    {Tab::LIVESTOCK, &CDShop::IsNewLiveStockTabProperty},
    {Tab::CRAFT, &CDShop::IsNewCraftTabProperty},
    {Tab::SET, &CDShop::IsNewSetTabProperty},
    {Tab::DYE, &CDShop::IsNewDyeTabProperty},
    {Tab::POTION, &CDShop::IsNewPotionTabProperty},
    {Tab::SEASONOFF, &CDShop::IsNewSeasonOffTabProperty}};

// The order of a tab's goods. Those without an item row come last among goods with the same ShopSortIndex.
auto SortKey(Row<DBC_ShopGoods> goods) {
    // False sorts before true, so `!item` puts goods with an item row first. ShopID comes last to
    // give ties a fixed order, since the sort isn't stable.
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(goods->ItemId, false);
    return std::tuple(goods->ShopSortIndex, !item, item ? item->SortIndex : 0, goods->ShopID);
}

// Needs `byLevel` in ascending order of level, because the loop stops at the first level beyond
// the preview.
CDShop::Goods ListGoods(const GameDataShops::GoodsByLevel& byLevel, int32_t playerLevel) {
    CDShop::Goods listed;
    for (int lockedLevels = 0; const auto& [level, goods] : byLevel) {
        // Counts only locked levels that have goods, not level numbers. For a player at level 5
        // and goods at levels 3, 6, 9 and 12, the goods of 3, 6 and 9 are listed, and 12 ends the
        // loop.
        if (level > playerLevel && ++lockedLevels > lockedLevelsShown) break;
        listed.insert(listed.end(), goods.begin(), goods.end());
    }
    std::ranges::sort(listed, {}, SortKey);
    return listed;
}

bool Contains(const List<int32_t>& values, int32_t value) { return std::ranges::find(values, value) != values.end(); }

bool Produces(const DBC_ItemData& producer, int32_t itemId) {
    if (producer.ItemType != Ref_ItemType::PLACEITEM || producer.PlaceType != Type_ItemPlaceType::PRODUCETYPE)
        return false;
    // A producer with its own farm row is judged by that row alone. Otherwise, one match among the
    // rows found by its item id is enough.
    if (producer.FarmId != 0) {
        const Row<DBC_FarmData> farm = DBC_FarmData::GetData(producer.FarmId, true);
        return farm && (Contains(farm->GetItemIdArray, itemId) || farm->ItemId == itemId);
    }
    const RowList<DBC_FarmData> crops = VtNetGameData::Get().GetFarmDatasByItemID(producer.ItemId);
    return crops &&
           std::ranges::any_of(*crops, [&](Row<DBC_FarmData> crop) { return Contains(crop->GetItemIdArray, itemId); });
}

// Covers rare finds, which Produces doesn't look at. In IsContainItem, such a producer is a
// candidate but not a hit.
bool FindsNowAndThen(const DBC_ItemData& producer, int32_t itemId) {
    const Row<DBC_FarmData> farm = producer.FarmId != 0 ? DBC_FarmData::GetData(producer.FarmId, false) : nullptr;
    return farm && Contains(farm->RareItemIdArray, itemId);
}

// Whether an item that the shop sells, such as a tree or a workbench, makes the wanted item.
bool Makes(Tab tab, const DBC_ItemData& sold, int32_t itemId) {
    if (tab == Tab::TREE || tab == Tab::LIVESTOCK) return Produces(sold, itemId);
    // Skips items without a group, since group 0 would match every recipe.
    return tab == Tab::CRAFT && sold.ItemGroupId != 0 &&
           VtNetGameData::Get().InContainItemInCraftingReward(itemId, sold.ItemGroupId);
}

// Whether the workbench makes the item by a recipe that is still locked for the player.
bool IsTooEarly(const DBC_ItemData& workbench, int32_t itemId) {
    if (workbench.ItemGroupId == 0) return false;
    // Without a recipe for the item, nothing is locked, and the result is false.
    const Row<DBC_CraftingData> recipe =
        VtNetGameData::Get().InContainItemInCraftingReward(itemId, workbench.ItemGroupId);
    constexpr bool forgetsGrade = true;  // the workbench's grade doesn't matter: the player can upgrade it later
    return recipe &&
           !ContextUtills::IsCheckOpenCondition(recipe->OpenDataIdArray, recipe->OpenValueArray, nullptr, forgetsGrade);
}

}  // namespace

void CDShop::SetShopItemInfo() {
    const int32_t level = MyLevel();
    // Without a valid level, the earlier lists stay as they are.
    if (level <= 0) return;
    m_ShopTabList.clear();
    m_ShopItemDict.clear();
    for (const Row<DBC_ShopInfo> tab : DBC_ShopInfo::GetAll()) {
        if (tab->ShopType != Type_ShopType::NORMALSHOP) continue;
        m_ShopTabList.push_back(tab);
        // A tab without goods stays in m_ShopTabList but gets no entry here, so
        // GetShopItemDictByTab returns null for it.
        if (const auto byLevel = VtNetGameData::Get().GetShopGoodsDataByTabID(tab->TabID); byLevel && !byLevel->empty())
            m_ShopItemDict[tab->TabID] = ListGoods(*byLevel, level);
    }
    // The tags must be updated before the badge, which is computed from them.
    for (const auto& [tabId, goods] : m_ShopItemDict) SetItemListByTab(tabId, goods);
    UpdateMainMenuBadge();
}

void CDShop::CheckShopItemInfo() {
    if (!m_ShopTabList.empty() && !m_ShopItemDict.empty()) return;
    SetShopItemInfo();
    if (IsDeveloperMode()) TagSeasonOffSets();
}

void CDShop::SetShopItemInfoByLevelUp() {
    SetShopItemInfo();
    // If the menu already shows a new shop tab, the limits aren't checked.
    if (CDMainMenu::Get()->IsNewShopTab()) return;
    const auto isLimitRising = [level = MyLevel()](Row<DBC_ShopGoods> goods) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(goods->ItemId, true);
        // The array holds the levels at which the limit rises. With 5 and 10 in it, reaching level
        // 5 tags the tab, and reaching level 6 doesn't. Level 1 is left out.
        return item && item->IsLimit && level != 1 && Contains(item->LimitCntLevelArray, level);
    };
    for (const auto& [tabId, goods] : m_ShopItemDict)
        if (std::ranges::any_of(goods, isLimitRising)) ShopTagCheck().SetTagValue(tabId, true);
    UpdateMainMenuBadge();
}

int32_t CDShop::GetFirstTabID() const { return m_ShopTabList.empty() ? 0 : m_ShopTabList[0]->TabID; }

const CDShop::Goods* CDShop::GetShopItemDictByTab(int32_t tabId) const {
    const auto found = m_ShopItemDict.find(tabId);
    return found != m_ShopItemDict.end() ? &found->second : nullptr;
}

Row<DBC_ShopGoods> CDShop::IsContainItem(int32_t itemId) {
    if (m_ShopItemDict.empty()) SetShopItemInfo();
    const Row<DBC_ItemData> wanted = DBC_ItemData::GetData(itemId, true);
    const CDUser* me = CDUser::Mine();
    // The window stays null if the item or the player is missing, so the next check covers all
    // three cases.
    const VtUIWindowShop* window = wanted && me ? VtUIMode::WindowShop().Get() : nullptr;
    if (!window) return nullptr;
    Row<DBC_ShopGoods> best = nullptr;
    // The lowest possible value lets a first candidate win even if its grade is 0 or negative.
    int32_t bestGrade = INT32_MIN;
    for (const auto& [tabId, listed] : m_ShopItemDict) {
        // Goods in a tab that the window doesn't have active are not offered.
        if (!window->IsActiveTab(Tab(tabId))) continue;
        for (const Row<DBC_ShopGoods> goods : listed) {
            const Row<DBC_ItemData> sold = DBC_ItemData::GetData(goods->ItemId, true);
            if (!sold) continue;
            const bool isOfGroup = wanted->ItemGroupId != 0 && sold->ItemGroupId == wanted->ItemGroupId;
            const bool isMaker = Makes(Tab(tabId), *sold, itemId);
            // A hit ends the search: the item itself if it has no group, or a maker whose recipe
            // isn't locked. Goods of the wanted group and makers with a locked recipe only compete
            // by grade for `best`.
            const bool isHit =
                (wanted->ItemGroupId == 0 && goods->ItemId == itemId) || (isMaker && !IsTooEarly(*sold, itemId));
            // Counting what the player holds is the costly test, so it comes last.
            if (!(isHit || isMaker || isOfGroup || FindsNowAndThen(*sold, itemId)) ||
                !me->IsEnoughLimitCount(goods->ItemId, 1))
                continue;
            // The first hit wins over any candidate found before, whatever its grade. Tabs are
            // searched in the order of their ids.
            if (isHit) return goods;
            // Only a higher grade replaces the candidate, so with grades 1, 3 and 3 the first one
            // of grade 3 stays.
            if (sold->Grade > bestGrade) best = goods, bestGrade = sold->Grade;
        }
    }
    return best;
}

bool CDShop::IsCheckOpenConditionByShop(const List<int32_t>& openDataIds, const List<int32_t>& openValues) {
    // The lists are read in pairs, and surplus entries of the longer one are ignored.
    for (size_t i = 0; i < std::min(openDataIds.size(), openValues.size()); ++i) {
        const Row<DBC_OpenData> condition = DBC_OpenData::GetData(openDataIds[i], true);
        // At level 9, a condition for level 10 passes and one for level 11 fails. Other kinds of
        // conditions and unknown ids don't affect the result.
        if (condition && condition->OpenType == Ref_OpenType::USERLEVEL && openValues[i] > MyLevel() + 1) return false;
    }
    return true;
}

void CDShop::SetDisCountInfos(const Dict<int32_t, int32_t>& infos) {
    m_DisCountInfos = infos;
    if (!IsLive()) localTags.IsNewCheckDisCountInfo(infos, 0, false);
}

int32_t CDShop::GetDisCountByItemId(int32_t itemId) const {
    const int32_t* percent = m_DisCountInfos.Find(itemId);
    return percent ? *percent : 0;
}

ShopTags& CDShop::ShopTagCheck() {
    if (IsLive()) return m_ShopTagCheckInfo;
    return localTags;
}

// Replaces both parts as a whole, so tags set on the server's copy before this call are lost.
void CDShop::SetTagsByEtcData(const Dict<int32_t, bool>& newTags, const Dict<int32_t, std::set<int32_t>>& seenGoods) {
    m_ShopTagCheckInfo.NewTagInfos = newTags;
    m_ShopTagCheckInfo.ShopItemByTabInfos = seenGoods;
}

void CDShop::SetItemListByTab(int32_t ShopTabID, const Goods& GoodsList) {
    // The goods are told apart by ShopID, not by ItemId.
    ShopTagCheck().SetItemListByTab(ShopTabID, GoodsList, &DBC_ShopGoods::ShopID);
}

// Changes the tag and its flag together. The main menu's badge isn't updated here, so a caller
// that needs it must call UpdateMainMenuBadge afterwards.
void CDShop::ChangeShopNewTagTab(int32_t tabId, bool isNew) {
    ShopTagCheck().SetTagValue(tabId, isNew);
    for (const auto& [tab, flag] : tabFlags)
        if (int32_t(tab) == tabId) (this->*flag).Set(isNew);
}

void CDShop::SetShopTagTab() {
    for (const auto& [tab, flag] : tabFlags) (this->*flag).Set(ShopTagCheck().IsNewTagByTab(int32_t(tab)));
}

void CDShop::UpdateMainMenuBadge() { CDMainMenu::Get()->SetIsNewShopTab(ShopTagCheck().IsNewTagByShopTab()); }
