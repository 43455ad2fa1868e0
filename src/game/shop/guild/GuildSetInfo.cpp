/*
 * Reads a guild set from two sources that may each be null. Texts and the banner come from the
 * table row alone, while numbers come from the server's entry whenever there is one.
 */
#include "game/shop/guild/GuildSetInfo.h"

#include "generated/data/DBC_GuildShopSetInfo.h"
#include "generated/net/guild.h"

namespace {

// Takes a member pointer for each source, so the two members may differ in type; both are cast to
// int32_t. The server's value wins even if it is 0: a saleRate of 0 hides a SaleRate of 20 in the
// row.
template <class A, class B>
int32_t Choose(const GuildSetInfo& set, A GuildShopSet::* sent, B DBC_GuildShopSetInfo::* column) {
    if (set.guildSet) return int32_t((*set.guildSet).*sent);
    return set.dbcGuildSetInfo ? int32_t((*set.dbcGuildSetInfo).*column) : 0;
}

}  // namespace

Text GuildSetInfo::Name() const { return dbcGuildSetInfo ? Text(dbcGuildSetInfo->GetName()) : Text(""); }
Text GuildSetInfo::Desc() const { return dbcGuildSetInfo ? Text(dbcGuildSetInfo->GetDesc()) : Text(""); }
Text GuildSetInfo::BannerResName() const { return dbcGuildSetInfo ? dbcGuildSetInfo->BannerResName : Text(""); }

int32_t GuildSetInfo::GuildSetId() const {
    return Choose(*this, &GuildShopSet::seasonSetId, &DBC_GuildShopSetInfo::SeasonSetId);
}
int32_t GuildSetInfo::SetItemType() const {
    return Choose(*this, &GuildShopSet::setItemType, &DBC_GuildShopSetInfo::SetItemType);
}
int32_t GuildSetInfo::IconTag() const { return Choose(*this, &GuildShopSet::iconTag, &DBC_GuildShopSetInfo::IconTag); }
int32_t GuildSetInfo::SaleRate() const {
    return Choose(*this, &GuildShopSet::saleRate, &DBC_GuildShopSetInfo::SaleRate);
}
int32_t GuildSetInfo::SortIndex() const {
    return Choose(*this, &GuildShopSet::sortIndex, &DBC_GuildShopSetInfo::SortIndex);
}
// A server entry is enough to show the set, even if the row's IsShow is false.
bool GuildSetInfo::IsShow() const { return guildSet || (dbcGuildSetInfo && dbcGuildSetInfo->IsShow); }
