// Remembers which shop tabs are new to the player: a flag for each tab, and the goods that it has held so far. The
// server keeps them in the live mode, and the device in the developer mode.
#pragma once

#include <set>
#include <span>

#include "engine/base/Containers.h"

class ShopTags {
public:
    virtual ~ShopTags() = default;

    // Marks the tab as new if its goods are listed for the first time, or include an id that the tab never had.
    void SetItemListByTab(int32_t tab, const std::vector<int32_t>& goodsIds);
    template <class Entries, class IdOf>
    void SetItemListByTab(int32_t tab, const Entries& entries, IdOf idOf) {
        std::vector<int32_t> ids;
        for (const auto& entry : entries) ids.push_back(std::invoke(idOf, entry));
        SetItemListByTab(tab, ids);
    }
    virtual bool IsNewTagByTab(int32_t tab) const = 0;
    virtual void SetTagValue(int32_t tab, bool isNew) = 0;
    // Whether the main menu's shop button shows its badge.
    bool IsNewTagByShopTab() const;

private:
    // Adds the ids to those known for the tab. False if the tab and all the ids were known already.
    virtual bool Remember(int32_t tab, const std::vector<int32_t>& goodsIds) = 0;
    // The tabs that count for the main menu's badge.
    virtual std::span<const int32_t> ShopTabList() const = 0;
};

// Keeps the tags on the server; each login loads them. The developer mode has LocalShopTags instead.
class ShopTagCheckEtcInfo final : public ShopTags {
public:
    bool IsNewTagByTab(int32_t tab) const override;
    void SetTagValue(int32_t tab, bool isNew) override;

    Dict<int32_t, bool> NewTagInfos;
    Dict<int32_t, std::set<int32_t>> ShopItemByTabInfos;

private:
    bool Remember(int32_t tab, const std::vector<int32_t>& goodsIds) override;
    std::span<const int32_t> ShopTabList() const override;
    void SetEtcItemsByTabId(int32_t tab, const std::vector<int32_t>& goodsIds);
};

// Keeps the tags on the device, for the developer mode.
class LocalShopTags final : public ShopTags {
public:
    bool IsNewTagByTab(int32_t tab) const override;
    void SetTagValue(int32_t tab, bool isNew) override;
    // Remembers the discounts, and looks for goods whose rate is new or has changed. For one tab it only returns
    // whether the tab has such goods. For tab 0 or with isAllTabs, it marks every tab with such goods as new, and
    // returns true.
    bool IsNewCheckDisCountInfo(const Dict<int32_t, int32_t>& discounts, int32_t tab, bool isAllTabs);

private:
    bool Remember(int32_t tab, const std::vector<int32_t>& goodsIds) override;
    std::span<const int32_t> ShopTabList() const override;
};
