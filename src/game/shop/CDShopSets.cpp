// The shop's sets of goods, which the server offers.
#include "data/indexes/VtNetGameData.h"
#include "game/server/IsLive.h"
#include "game/shop/CDShop.h"
#include "game/shop/sets/SetOffers.h"
#include "generated/enums/Type_ShopTapType.h"
#include "generated/net/guild.h"
#include "generated/net/localitems.h"
#include "generated/net/shop.h"

// Keeps the goods sets that can be bought now apart from the guild and season offers, which are
// replaced by their own server replies. shopSetInfos holds the sets in the order received, and
// shopSetItemDict maps a set's id to its goods. StoreSetGoods changes these two together, so each
// stored set has an entry in the dict.
struct CDShop::Sets {
    List<UserShopSetInfo> shopSetInfos;
    Dict<int32_t, List<UserShopSetItem>> shopSetItemDict;
    SetOffers<DBC_GuildShopSetInfo> guild;
    SetOffers<DBC_SeasonShopSetInfo> seasonOff;
};

CDShop::CDShop() : sets(std::make_unique<Sets>()) {}

CDShop::~CDShop() = default;

// Replaces the sets and their goods together, or changes nothing if either list is none.
void CDShop::StoreSetGoods(const List<UserShopSetInfo>& infos, const List<UserShopSetItem>& items) {
    if (infos.IsNone() || items.IsNone()) return;
    sets->shopSetInfos = infos;
    sets->shopSetItemDict.clear();
    // Gives each set an empty list first, because the next loop adds only to lists that it finds.
    // With sets 1 and 2 and goods for sets 1, 1 and 3, set 1 gets two goods, set 2 keeps an empty
    // list, and the goods of set 3 are dropped.
    for (const UserShopSetInfo& info : infos) sets->shopSetItemDict.Set(info.shopSetId, List<UserShopSetItem>::Empty());
    for (const UserShopSetItem& item : items)
        if (List<UserShopSetItem>* ofSet = sets->shopSetItemDict.Find(item.shopSetId)) ofSet->push_back(item);
    ShopTagCheck().SetItemListByTab(int32_t(Type_ShopTapType::SET), infos, &UserShopSetInfo::shopSetId);
}

void CDShop::SettingSetGoods(const GetSetGoodsRes& res) { StoreSetGoods(res.shopSetInfos, res.shopSetItems); }

void CDShop::SettingSetGoods(const Res_GetSetGoods& res) { StoreSetGoods(res.shopSetInfos, res.shopSetItems); }

const List<UserShopSetInfo>& CDShop::GetShopSetInfo() const { return sets->shopSetInfos; }

// The pointer leads into shopSetInfos, so don't keep it across the next StoreSetGoods. Null if no
// set has the id.
const UserShopSetInfo* CDShop::GetSetInfoByShopSetId(int32_t setId) const {
    const auto found = std::ranges::find(sets->shopSetInfos, setId, &UserShopSetInfo::shopSetId);
    return found != sets->shopSetInfos.end() ? &*found : nullptr;
}

// Null means an unknown set; a known set without goods gives an empty list.
const List<UserShopSetItem>* CDShop::GetSetGoodsByShopSetId(int32_t setId) const {
    return sets->shopSetItemDict.Find(setId);
}

void CDShop::SettingGuildSetInfos(const GetGuildShopSetRes& res) {
    sets->guild.Replace(res.guildShopSetList, GuildSetInfo::FromServer<GuildShopSet>);
}

void CDShop::SettingSeasonOffInfos(const GetSeasonShopSetRes& res) {
    sets->seasonOff.Replace(res.seasonShopSetList, SeasonOffShopInfo::FromServer<SeasonShopSet>);
}

// In the developer mode, no server sends the sets, so the shop offers all sets in the table.
template <class SetRow>
static void FillFromTable(SetOffers<SetRow>& offers, const RowList<SetRow>& rows) {
    if (IsDeveloperMode() && offers.IsEmpty() && rows) offers.Replace(*rows, SetOffer<SetRow>::FromRow);
}

// Fills the offers with sets of all kinds before it filters, so a first call for one kind doesn't
// leave the others out.
std::vector<GuildSetInfo> CDShop::GetGuildSetInfoData(Type_SetItemType kind) {
    FillFromTable(sets->guild, VtNetGameData::Get().GetGuildSetInfoData(Type_SetItemType::NONE));
    return sets->guild.Get(kind);
}

std::vector<SeasonOffShopInfo> CDShop::GetSeasonShopSetInfoData(Type_SetItemType kind) {
    FillFromTable(sets->seasonOff, VtNetGameData::Get().GetSeasonShopSetInfoData(Type_SetItemType::NONE));
    return sets->seasonOff.Get(kind);
}

bool CDShop::IsShowGuildOffToggleTab() const { return sets->guild.HasSeveralKinds(); }

bool CDShop::IsShowSeasonOffToggleTab() const { return sets->seasonOff.HasSeveralKinds(); }

// Asks for NONE, so the tags cover the sets of all kinds, whatever filter the window shows.
void CDShop::TagSeasonOffSets() {
    ShopTagCheck().SetItemListByTab(int32_t(Type_ShopTapType::SEASONOFF),
                                    GetSeasonShopSetInfoData(Type_SetItemType::NONE), &SeasonOffShopInfo::SetId);
}
