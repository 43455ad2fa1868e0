// A set in the guild's shop: what the server says of it and its row. Either may be missing.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"

struct DBC_GuildShopSetInfo;
struct GuildShopSet;

struct GuildSetInfo {
    Row<DBC_GuildShopSetInfo> dbcGuildSetInfo;
    std::shared_ptr<const GuildShopSet> guildSet;

    // Empty without a row.
    Text Name() const;
    Text Desc() const;
    Text BannerResName() const;
    // The server's, else the row's.
    int32_t GuildSetId() const;
    int32_t SetItemType() const;
    int32_t IconTag() const;
    int32_t SaleRate() const;
    int32_t SortIndex() const;
    bool IsShow() const;
};
