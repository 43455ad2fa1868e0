// Remembers which shop tabs are new to the player: a flag for each tab, and the goods that it has held so far. CDShop
// picks the store: the server's in the live mode, the device's in the developer mode.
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
    // Adds the ids to those of the tab. False if nothing was new.
    virtual bool Remember(int32_t tab, const std::vector<int32_t>& goodsIds) = 0;
    // The tabs that count for the main menu's badge.
    virtual std::span<const int32_t> ShopTabList() const = 0;
};

// The live mode's tags. Changes are stored on the server, and the next login loads them.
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

// The developer mode's tags, kept in the player's part of the device's ShopTagCheckInfo.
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
