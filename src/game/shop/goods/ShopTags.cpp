/*
 * Decides when a shop tab counts as new, and stores that flag together with the ids of the goods
 * already listed there. SetItemListByTab hands a tab's current ids to the virtual Remember, and
 * sets the tag only if Remember has found something new. ShopTagCheckEtcInfo keeps both records in
 * its own dictionaries and sends changes to the server. LocalShopTags keeps them per user in a
 * ShopTagCheckInfo on the device, and can also mark tabs by comparing the discounts with the
 * previous ones.
 */
#include "game/shop/goods/ShopTags.h"

#include "core/files/VtGlobalLocalDBMgr.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/Type_ShopTapType.h"
#include "net/EtcDataFormat.h"
#include "net/VtNetwork.h"
#include "net/VtNetworkEtcData.h"

using enum Type_ShopTapType;

void ShopTags::SetItemListByTab(int32_t tab, const std::vector<int32_t>& goodsIds) {
    if (Remember(tab, goodsIds)) SetTagValue(tab, true);
}

bool ShopTags::IsNewTagByShopTab() const {
    return std::ranges::any_of(ShopTabList(), [this](int32_t tab) { return IsNewTagByTab(tab); });
}

bool ShopTagCheckEtcInfo::IsNewTagByTab(int32_t tab) const {
    const bool* isNew = NewTagInfos.Find(tab);
    return isNew && *isNew;
}

void ShopTagCheckEtcInfo::SetTagValue(int32_t tab, bool isNew) {
    // Avoids a request when nothing changes. A tab without an entry differs from one stored as
    // false, so its first value is sent even if it is false.
    if (const bool* stored = NewTagInfos.Find(tab); stored && *stored == isNew) return;
    NewTagInfos.Set(tab, isNew);
    VtNetworkEtcData::RequestSetEtcData(eEtcDataType::ShopNewTag, std::to_string(tab), isNew ? "1" : "0");
}

bool ShopTagCheckEtcInfo::Remember(int32_t tab, const std::vector<int32_t>& goodsIds) {
    // Must come before the next line, whose operator[] creates the missing entry. A tab listed for
    // the first time is new even if goodsIds is empty.
    bool isNew = !ShopItemByTabInfos.Contains(tab);
    std::set<int32_t>& known = ShopItemByTabInfos[tab];
    // The |= does not short-circuit, so each id is inserted even after a new one was found. With
    // known {1, 2} and goodsIds {2, 3}, known becomes {1, 2, 3} and isNew is true.
    for (const int32_t id : goodsIds) isNew |= known.insert(id).second;
    if (!isNew) return false;
    // The tab SEASONOFF has two lists of sets, and goodsIds is only one of them. So the ids of both lists are stored.
    SetEtcItemsByTabId(tab, tab == int32_t(SEASONOFF) ? std::vector(known.begin(), known.end()) : goodsIds);
    return true;
}

void ShopTagCheckEtcInfo::SetEtcItemsByTabId(int32_t tab, const std::vector<int32_t>& goodsIds) {
    if (const eEtcDataType type = EtcDataFormat::GetShopItemsType(tab); type != eEtcDataType::None)
        VtNetworkEtcData::RequestSetEtcData(type, std::to_string(tab), EtcDataFormat::WriteList(goodsIds));
}

std::span<const int32_t> ShopTagCheckEtcInfo::ShopTabList() const {
    static constexpr int32_t tabs[] = {int32_t(TREE), int32_t(CRAFT), int32_t(SET)};
    return tabs;
}

// The device's record of the tags, or null while the application quits.
static ShopTagCheckInfo* Stored() {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    return files ? &files->ShopTagCheck() : nullptr;
}

static void Save() {
    if (VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get()) files->SaveShopTagCheckInfo();
}

bool LocalShopTags::IsNewTagByTab(int32_t tab) const {
    const Dict<int32_t, bool>* flags = Stored() ? Stored()->NewTagInfos.Find(VtNetwork::m_userID) : nullptr;
    return flags && flags->Contains(tab) && *flags->Find(tab);
}

void LocalShopTags::SetTagValue(int32_t tab, bool isNew) {
    if (!Stored()) return;
    Dict<int32_t, bool>& flags = Stored()->NewTagInfos[VtNetwork::m_userID];
    if (const bool* stored = flags.Find(tab); stored && *stored == isNew) return;
    flags.Set(tab, isNew);
    Save();
}

bool LocalShopTags::Remember(int32_t tab, const std::vector<int32_t>& goodsIds) {
    if (!Stored()) return false;
    auto& tabs = Stored()->ShopItemByTabInfos[VtNetwork::m_userID];
    const bool isFirst = !tabs.Contains(tab);
    Dict<int32_t, int32_t>& known = tabs[tab];
    const size_t before = known.size();
    for (const int32_t id : goodsIds) known.Set(id, id);
    if (!isFirst && known.size() == before) return false;
    Save();
    return true;
}

bool LocalShopTags::IsNewCheckDisCountInfo(const Dict<int32_t, int32_t>& discounts, int32_t tab, bool isAllTabs) {
    if (!Stored()) return false;
    // Makes the given discounts the baseline for the next call, so a second call with equal
    // discounts finds no change.
    const Dict<int32_t, int32_t> before = std::exchange(Stored()->PrevDisCountInfos[VtNetwork::m_userID], discounts);
    const auto hasChanged = [&](const auto& entry) {
        const Row<DBC_ShopGoods> goods = DBC_ShopGoods::GetData(entry.first, true);
        // The remembered ids are goods ids, but the discounts are keyed by item id. A rate that
        // goes from 10 to 20 is a change, while a rate that has disappeared is not.
        const int32_t* rate = goods ? discounts.Find(goods->ItemId) : nullptr;
        return rate && (!before.Contains(goods->ItemId) || *before.Find(goods->ItemId) != *rate);
    };
    const auto& tabs = Stored()->ShopItemByTabInfos[VtNetwork::m_userID];
    if (tab != 0 && !isAllTabs) return tabs.Contains(tab) && std::ranges::any_of(*tabs.Find(tab), hasChanged);
    for (const auto& [tabId, known] : tabs)
        if (std::ranges::any_of(known, hasChanged)) SetTagValue(tabId, true);
    // SetTagValue saves only when a flag changes, but the new baseline must be stored in any case.
    Save();
    return true;
}

std::span<const int32_t> LocalShopTags::ShopTabList() const {
    static constexpr int32_t tabs[] = {int32_t(TREE), int32_t(LIVESTOCK), int32_t(CRAFT), int32_t(SET)};
    return tabs;
}
