/*
 * Brings the game to send certain requests, so that a Spoiler can make them fail. A scenario
 * function first changes the player's record on the server if it needs to, then plays script steps
 * or calls the client's request functions through Spoiler::Do. The table at the end ties each
 * function to a test name and to the requests it has to send. Building that table registers the
 * scenarios, from which the test suite is made. A listed request that is not sent fails the test,
 * so a function and its row must change together.
 */
#include "core/state/VtGameStatus.h"
#include "core/tasks/VtTask.h"
#include "game/craft/VtRequestCraft.h"
#include "game/dress/CDAvatar.h"
#include "game/dress/VtRequestAvatar.h"
#include "game/dress/VtRequestPerfume.h"
#include "game/edit/VtRequestEdit.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/objects/ObjectManager.h"
#include "game/items/VtRequestInventory.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/pet/house/VtRequestPet.h"
#include "game/platform/VtPlatformMgr.h"
#include "game/player/CDUser.h"
#include "game/shop/goods/VtRequestGoods.h"
#include "game/shop/lucky/VtRequestLuckyBox.h"
#include "game/shop/market/CDCaptcha.h"
#include "game/shop/market/VtRequestMarket.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/social/visit/VtRequestVisit.h"
#include "game/startup/VtRequestAccount.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/enums/eOrrinShareType.h"
#include "generated/enums/eVtLock.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/pet.h"
#include "net/VtNetworkEtcData.h"
#include "spoil/ShortScenario.h"
#include "spoil/Spoiler.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/Pets.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

// Queues a request in the running game.
template <class Make, class... Arguments>
void Ask(Spoiler& spoiler, Make make, Arguments... arguments) {
    // The request is made inside the step, so a trial that repeats the step queues a new request
    // instead of one that was already sent.
    spoiler.Do([=] { VtTask::Request(make(arguments...)); });
}

// Places an object in the player's field in the server's record and returns its key. Callers do
// this before their first step, because Do launches the game if it is not running yet, and the
// login then brings the object along. The key is fixed, so a second call in the same scenario
// would give two objects the same key.
int64_t Put(Spoiler& spoiler, int32_t itemId) {
    int64_t key = 0;
    spoiler.ChangePlayer([&](RequestContext& context) {
        UserFieldObject& object = context.player.fields->velmoraFieldObjects.emplace_back();
        object.zoneSeq = 1;
        object.id = key = 990'001;
        object.itemId = itemId;
        object.posX = object.posY = 21;
    });
    return key;
}

// The launch sends the first login. Setting this state brings the second one, which the table
// names as "Login2#2".
void Reconnection(Spoiler& spoiler) {
    spoiler.Do([] { VtGameStatus::Set(eVtGameStatus::ReConnect); });
    spoiler.Play("until Room_Hud_Menu");
}

void Background(Spoiler& spoiler) { spoiler.Play("pause 600"); }

void PlacedPurchase(Spoiler& spoiler) {
    spoiler.Play(R"(tap Room_Hud_Menu/Shop
                 tap Shop_Main/Tabs/Furniture
                 tap Shop_Main/Shop_LayoutItem[2]
                 until Menu_Focus_Edit_4B/Confirm
                 tap Menu_Focus_Edit_4B/Confirm)");
}

// If the game asks for a captcha, the script market.tour can't buy anything. This scenario turns the captcha off.
void MarketPurchase(Spoiler& spoiler) {
    spoiler.Play(R"(tap item:4123
                 until Market_Main
                 tap Market_Main/Tabs/Buy
                 tap Market_Main/Field
                 type Wheat
                 tap Market_Main/Find
                 tap Market_Main/ProductSlot
                 tap Market_Sale_Info/OfferSlot)");
    // This runs outside Do, so it relies on the steps above having launched the game. The trials
    // of the purchase are forked during the next step and inherit the setting.
    CDCaptcha::Get()->SetIsCheckCaptcha(false);
    spoiler.Play("tap popup_Market_Sale_Info/Buy");
}

void Mine(Spoiler& spoiler) {
    // The first step taps item 2401, so the object must be in the record before the game is
    // launched.
    Put(spoiler, 2401);
    spoiler.Play(R"(tap item:2401
                 drag Farming_Bottom_List/Card Mine_MultiSlot/Slot1/Card Mine_MultiSlot/Slot2/Card
                 until !Farming_Bottom_List
                 tap Mine_MultiSlot/Slot3/Locked
                 tap invenroty_popup_expand/Gold
                 tap Mine_MultiSlot/Slot1/Content
                 drag Farming_Bottom_List/Card Mine_MultiSlot/Slot1/Card
                 wait 2
                 tap Mine_MultiSlot/Slot1/Content
                 tap Mine_Progress/Finish
                 tap Cash_Pay_Ask/Ok
                 tap Mine_MultiSlot/Slot1/Content
                 wait 2)");
}

void Avatars(Spoiler& spoiler) {
    constexpr int32_t Perfume = 6011;
    const auto second = std::make_shared<CDAvatar>();
    second->SetAvatarName("Tom");
    // The parts are given in the order of the part types, counted from 0: type 0 gets 1201, type 1
    // gets 2200, and so on up to type 6, which gets 200.
    for (int32_t type = 0; const int32_t part : {1201, 2200, 3201, 4201, 5201, 6201, 200})
        second->SetPartId(Type_CharPartType(type++), part);
    // The order matters: the perfume is used before it is removed, and the second avatar is added
    // before the change to number 2. Seven requests are queued here but the table lists five, so
    // the others are answered without a fault.
    Ask(spoiler, VtRequest::_DressRoom_Inven_Extend);
    Ask(spoiler, VtRequest::_UsePerfume, Perfume, 0);
    Ask(spoiler, VtRequest::_RemovePerfume, Perfume);
    Ask(spoiler, VtRequest::_AvatarSlotExpand, second);
    Ask(spoiler, VtRequest::_AvatarNameChange, 1, "Mori");
    Ask(spoiler, VtRequest::_UnequipAllAvatarEquipedItem, 1);
    Ask(spoiler, VtRequest::_CharChange, 2);
}

void Offers(Spoiler& spoiler) {
    // The last request below needs the key of an object that the player owns, so the car is placed
    // before the first Ask launches the game.
    const int64_t car = Put(spoiler, 4301);
    Ask(spoiler, VtRequest::_GetGoodsDiscountRate, false);
    Ask(spoiler, VtRequest::_LuckyBox_GetLuckyBox);
    Ask(spoiler, VtRequest::_Get_Market_MyList);
    Ask(spoiler, VtRequest::_DailyReset_MarketPurchaseCount);
    Ask(spoiler, VtRequest::_ParkingObjectChange, car);
}

void Messenger(Spoiler& spoiler) {
    constexpr int32_t Planks = 5101;
    // The profile request below asks about this player, so the server needs an account with the
    // same id.
    spoiler.game.World().MakeHome("yuri", Account::Known, "Yuri");
    Ask(spoiler, [] {
        // The list is filled in the same step that makes the request, so a repeated step asks for
        // the same profile again.
        VtPlatformMgr::Get()->notFollowOrrinFriendPlayerIdList = {"yuri"};
        return VtPlatformMgr::Get()->_GetBrifeUserProfile();
    });
    Ask(spoiler, [] { return VtPlatformMgr::Get()->_CheckInviteFriendPromotion(eEtcDataType::FriendInvite); });
    // This goes through Do instead of Ask, because the function is called for its effect and hands
    // no request to VtTask.
    spoiler.Do([] { VtPlatformMgr::Get()->CheckOrrinSharePromotionReward(eOrrinShareType::Room_Feed); });
    spoiler.Do([] {
        // In a friend's home, the game sends CraftItemVisitedReq instead of CraftItemReq.
        ObjectManager::instance->SetCurFieldType(FieldType::FriendHome);
        VtTask::Request(VtRequest::_MakeItem({DBC_CraftingData::GetData(Planks, true)}));
        ObjectManager::instance->SetCurFieldType(FieldType::Velmora);
    });
}

void Relations(Spoiler& spoiler) {
    // One neighbour goes through all the changes below, so each change builds on the ones before
    // it.
    const Text stranger = GetNeighbours().back();
    spoiler.Do([=] { VtRequest::BlockedFriendByPush(stranger); });
    spoiler.Do([=] { VtRequest::UnBlockedFriendByPush(stranger); });
    spoiler.Do(VtRequest::RefreshRelation);
    // Each change needs the state that an earlier one leaves: the stranger becomes a friend before
    // becoming a favourite and being removed, and is blocked before being unblocked.
    for (const eEditState edit : {eEditState::AddFriend, eEditState::AddFavorite, eEditState::RemoveFriend,
                                  eEditState::AddBlock, eEditState::RemoveBlock})
        Ask(spoiler, VtRequest::_Edit_Friend, stranger, edit, "them");
}

void FriendsHome(Spoiler& spoiler) {
    // The visit is started by a direct call. The steps after it must first wait for the friend's
    // home to appear, because its buttons and objects exist only there.
    spoiler.Do([] { VtRequest::UserVisit("2000001.standin", false); });
    spoiler.Play(R"(until Friend_home_main
                 tap item:2106
                 tap Friend_home_main/Friends
                 tap Friend_home_main/Visitors)");
}

void PetExploring(Spoiler& spoiler) {
    // The exploring is started in the server's record and only for the pet that is equipped,
    // because the confirmation below asks for exactly that pet. If no pet were equipped, nothing
    // would be started.
    spoiler.ChangePlayer([](RequestContext& context) {
        constexpr int32_t finder = 1;
        for (auto& [petUid, pet] : context.player.info->userPetInfo) {
            if (!pet.isEquip) continue;
            pet.buffId = finder;
            StartExploring(pet, context.now);
        }
    });
    spoiler.Play("skip 7300");
    // The pet's id is read when the step runs, from the data that the client got at login.
    spoiler.Do([] { VtTask::Request(VtRequest::_ConfirmExplorePet(CDUser::Mine()->PetHouse->mEquipPetUid)); });
}

// The player is in no guild, so the server refuses this request.
void GuildWithoutMembership(Spoiler& spoiler) {
    // This comes before the request, because Do throws a ScriptFailure for each error that the
    // game hands it, which would end the scenario.
    spoiler.game.AllowError("");
    Ask(spoiler, [] {
        return VtRequest::_Guild_Edit_Nimbo(GuildFieldEditReq(), std::make_unique<LayoutSave>(eVtLock::CheckOnce));
    });
}

void Leaving(Spoiler& spoiler) {
    // The value is requested before it is removed, and leaving comes last, because the requests
    // before it need the account.
    spoiler.Do([] { VtNetworkEtcData::RequestGetEtcData(eEtcDataType::FavoriteItem, "1001", {}); });
    spoiler.Do([] { VtNetworkEtcData::RequestRemoveEtcData(eEtcDataType::FavoriteItem, "1001"); });
    spoiler.Do(VtRequest::Do_Leave);
}

// Constructing the elements is what registers them; nothing reads the array afterwards. The order
// of the names in a row is free, since the Spoiler looks requests up by address and turn. A number
// after '#' picks a later arrival of the same request.
const ShortScenario scenarios[] = {
    {"placed_purchase", {"ContinuousBuyGoods"}, PlacedPurchase},
    {"market_purchase", {"BuySale"}, MarketPurchase},
    {"reconnection", {"Login2#2"}, Reconnection},
    {"background", {"GoBackground", "GetLastLoginInfo"}, Background},
    {"mine_slots",
     {"SelectFarmObjectWithReservation", "ExpandFarmSlotSize", "UseAmpouleFarmObjectWithReservation",
      "CompleteReservedFarmingObject", "HarvestFarmedObjectWithReservation"},
     Mine},
    {"avatars",
     {"AvatarNameChange", "UnequipAllAvatarEquipedItem", "CharChange", "RemoveItemBuff", "ExpandDressroom"},
     Avatars},
    {"offers",
     {"GetGoodsDiscountRate", "GetLuckyBox", "GetMySales", "GetUserMarketUseLimitCount", "ChangeGarageObject"},
     Offers},
    {"messenger",
     {"GetBriefUserProfiles", "CheckInviteFriendPromotion", "CheckOrrinFeedPromotion", "CraftItemVisited"},
     Messenger},
    {"relations",
     {"Blocked", "Unblocked", "RefreshRelations", "Follow", "SetFavoriteFollowing", "Unfollow", "Block", "Unblock"},
     Relations},
    {"pet_exploring", {"ConfirmExplorePet"}, PetExploring},
    {"friends_home", {"VisitToOtherHome", "HarvestHeart", "GetVisitHistory"}, FriendsHome},
    {"guild", {"GuildFieldEdit"}, GuildWithoutMembership},
    {"leaving", {"GetEtcDatum", "RemoveEtcData", "LeaveMustDo"}, Leaving},
};

}  // namespace
