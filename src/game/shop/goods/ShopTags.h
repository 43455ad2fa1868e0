// Remembers which shop tabs have new goods for the player. In the live mode, the server stores this data. In the
// developer mode, the device stores it.
#pragma once

#include <set>
#include <span>

#include "engine/base/Containers.h"

class ShopTags {
public:
    virtual ~ShopTags() = default;

    // Marks the tab as new if the tab or one of its goods is listed for the first time.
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
    // Stores the ids of the tab's goods. Returns true if the tab or one of the ids is new.
    virtual bool Remember(int32_t tab, const std::vector<int32_t>& goodsIds) = 0;
    // The main menu's shop button shows a badge if one of these tabs is marked as new.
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
    // Stores the discounts. If isAllTabs is true or `tab` is 0, marks each tab that has a new or changed discount.
    // Otherwise, only returns whether `tab` has such a discount.
    bool IsNewCheckDisCountInfo(const Dict<int32_t, int32_t>& discounts, int32_t tab, bool isAllTabs);

private:
    bool Remember(int32_t tab, const std::vector<int32_t>& goodsIds) override;
    std::span<const int32_t> ShopTabList() const override;
};
