// The lists that the shops ask for. Nothing special is on offer: the shops then show what the tables hold.
#include "standin/game/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

GetSetGoodsRes GetSetGoods(Visit&, const GetSetGoodsReq&) {
    GetSetGoodsRes res;
    res.shopSetItems = List<UserShopSetItem>::Empty();
    res.shopSetInfos = List<UserShopSetInfo>::Empty();
    return res;
}

GetSeasonShopSetRes GetSeasonShopSet(Visit&, const GetSeasonShopSetReq&) {
    GetSeasonShopSetRes res;
    res.seasonShopSetList = List<SeasonShopSet>::Empty();
    return res;
}

GetGuildShopSetRes GetGuildShopSet(Visit&, const GetGuildShopSetReq&) {
    GetGuildShopSetRes res;
    res.guildShopSetList = List<GuildShopSet>::Empty();
    return res;
}

GetNpcShopGoodsRes GetNpcShopGoods(Visit&, const GetNpcShopGoodsReq&) {
    GetNpcShopGoodsRes res;
    res.npcShopItems = List<UserNpcShopItem>::Empty();
    return res;
}

const Rules rules{GetSetGoods, GetSeasonShopSet, GetGuildShopSet, GetNpcShopGoods};

}  // namespace
