// The roads on which every request of the game is spoiled: tours where they send it, and short ones for the rest.
#include <gtest/gtest.h>

#include "engine/device/Files.h"
#include "script/RunScript.h"
#include "spoil/Requests.h"
#include "spoil/ShortRoads.h"
#include "spoil/Spoiler.h"

namespace {

struct Road {
    std::string name;
    std::vector<std::string> requests;  // to spoil on it
    void (*play)(Spoiler&) = nullptr;   // by a rich player in English; null for the tour of this name
};

const Road Roads[] = {
    {"known_account", {"AppLogin", "GetLoadingImage", "Login2", "LoginExtra"}},
    {"hud", {"LinkOrrinAccount", "GetEtcDataMap", "GetTodayInGamePromotions", "SetEtcDatum", "GetAttachedBenefit"}},
    {"summon", {"GetSetGoods", "GetSeasonShopSet", "GetGuildShopSet", "SetEtcData", "GetNpcShopGoods"}},
    {"camera", {"ReplaceEtcData", "GetEtcData", "CheckInGamePromotion"}},
    {"new_account", {"Login2", "CheckNickname", "CreateUser", "Login2#2", "UpdateOrrinAccount"}},
    {"bag", {"SellItem", "ExpandStackItemInventory"}},
    {"balloons", {"ChangeMusicObject"}},
    {"boxes", {"OpenRandomBox", "SelectBox"}},
    {"craft", {"CraftItem", "BeginUpgradeFieldObject", "CompleteUpgradeFieldObject"}},
    {"dress",
     {"CharChangeEquip", "CharChangePart", "GetAvatarList", "AvatarSlotExpand", "UseItemBuff",
      "DisplayItemBuffExpired"}},
    {"dye", {"ItemChangeColor"}},
    {"farm",
     {"SelectFarmObject", "UseAmpouleFarmObject", "GetSimpleNotice", "CompleteFarmingObject", "HarvestFarmedObject"}},
    {"friends", {"GetRelations", "GetInviteFriendPromotion", "SearchFriend", "GetBlockInfos"}},
    {"furnish", {"FieldEdit"}},
    {"gift", {"BuyPresentGoods", "GetPresentHistory"}},
    {"lucky",
     {"GetDailyLuckyBoxRewardCount", "BuyFreeLuckyBox", "BuyLuckyBoxMoney", "BuyLuckyBoxGoods", "BuyLuckyBoxTicket"}},
    {"mailbox", {"GetAttachedBenefits"}},
    {"market",
     {"GetRecentMarketSaleSummary", "GetSalesByItemId", "RegisterSale", "CompleteSale", "CancelMySale",
      "ExpandSaleTable", "SearchSaleSummary", "GetProfile"}},
    {"npc_shop", {"BuyGoods", "SetStockTimeOfNpcShop"}},
    {"options", {"ChangeNickname", "SetPresentAllowType"}},
    {"promotions", {"ResetDailyUserGameData", "GetWelcomeEventPromotion", "CheckWelcomeEventPromotion"}},
    {"reform", {"ReformItem"}},
    {"rooms", {"OpenZone", "BuyField", "FieldNameChange", "FieldUpgrade", "GetFieldObjectList", "SwapZone"}},
    {"sets", {"BuySetGoods", "BuySeasonShopSetItems"}},
    {"shop", {"BuyGoods", "ContinuousBuyGoods", "BuyCashGoods"}},
    {"skins", {"FieldEdit"}},
    {"square", {"GetChatStatus"}},
    {"villa", {"ChangeMainFieldId"}},
    {"placed_purchase", {"ContinuousBuyGoods"}, ShortRoads::PlacedPurchase},
    {"market_purchase", {"BuySale"}, ShortRoads::MarketPurchase},
    {"reconnection", {"Login2#2"}, ShortRoads::Reconnection},
    {"background", {"GoBackground", "GetLastLoginInfo"}, ShortRoads::Background},
    {"mine",
     {"SelectFarmObjectWithReservation", "ExpandFarmSlotSize", "UseAmpouleFarmObjectWithReservation",
      "CompleteReservedFarmingObject", "HarvestFarmedObjectWithReservation"},
     ShortRoads::Mine},
    {"avatars",
     {"AvatarNameChange", "UnequipAllAvatarEquipedItem", "CharChange", "RemoveItemBuff", "ExpandDressroom"},
     ShortRoads::Avatars},
    {"offers",
     {"GetGoodsDiscountRate", "GetLuckyBox", "GetMySales", "GetUserMarketUseLimitCount", "ChangeGarageObject"},
     ShortRoads::Offers},
    {"messenger",
     {"GetBriefUserProfiles", "CheckInviteFriendPromotion", "CheckOrrinFeedPromotion", "CraftItemVisited"},
     ShortRoads::Messenger},
    {"profile", {"GetFriendInfo"}},
    {"relations",
     {"Blocked", "Unblocked", "RefreshRelations", "Follow", "SetFavoriteFollowing", "Unfollow", "Block", "Unblock"},
     ShortRoads::Relations},
    {"visit", {"VisitToOtherHome", "HarvestHeart", "GetVisitHistory"}, ShortRoads::FriendsHome},
    {"guild", {"GuildFieldEdit", "BuyGuildShopSetItems"}, ShortRoads::GuildWithoutMembership},
    {"leaving", {"GetEtcDatum", "RemoveEtcData", "LeaveMustDo"}, ShortRoads::Leaving},
};

void PrintTo(const Road* road, std::ostream* out) { *out << road->name; }

struct SpoiledRequests : testing::TestWithParam<const Road*> {};

std::vector<const Road*> ListRoads() {
    std::vector<const Road*> roads;
    for (const Road& road : Roads) roads.push_back(&road);
    return roads;
}

}  // namespace

TEST_P(SpoiledRequests, LeaveAUsableScreenAndLoseNothing) {
    const Road& road = *GetParam();
    std::string tour = "# --account rich --language en";
    if (!road.play) ASSERT_EQ(Files::Read("tests/tours/" + road.name + ".tour", tour), FileResult::Done);
    Spoiler spoiler(road.requests);
    PrepareForScript(spoiler.game, tour);
    if (road.play) road.play(spoiler);
    spoiler.Play(tour);
}
INSTANTIATE_TEST_SUITE_P(, SpoiledRequests, testing::ValuesIn(ListRoads()),
                         [](const auto& info) { return info.param->name; });

TEST(Roads, ReachEveryRequest) {
    std::map<std::string, std::string> left = ListRequests();
    for (const Road& road : Roads)
        for (const std::string& name : road.requests) left.erase(name);
    for (const auto& [name, address] : left) ADD_FAILURE() << "No road spoils " << name;
}
