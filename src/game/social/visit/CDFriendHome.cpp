/*
 * Holds the data of the visited home and answers questions about its owner, market stand and
 * requests. Two SetByDB overloads take the two kinds of server reply: one fills the Nimbo lists of
 * sales and requests, the other fills Market, VisitFriendInfo and FriendRequests. Both fill the
 * profile first, because later steps read the owner's id or main field from it. The queries then
 * choose a source by IsLive() or by whether VisitFriendInfo is set. Purchases are written into the
 * stored sales, so that the answers stay right without another visit reply.
 */
#include "game/social/visit/CDFriendHome.h"

#include "game/dress/CDChar.h"
#include "game/field/objects/ObjectManager.h"
#include "game/hud/CDLevelInfo.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/quest/board/CDRequestItem.h"
#include "game/server/IsLive.h"
#include "game/shop/market/CDMarket.h"
#include "game/shop/market/MarketSale.h"
#include "game/social/friends/CDFriend.h"
#include "game/startup/VtGlobalUserMgr.h"
#include "generated/data/DBC_MarketExpandData.h"
#include "generated/net/dbplayer.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/localaccount.h"
#include "generated/net/player.h"
#include "generated/net/social.h"

DESCRIBE(CDFriendHome, Context, FIELD(Profile), FIELD(Char), FIELD(Home), FIELD(LevelInfo))

CDFriendHome::CDFriendHome()
    : Profile(std::make_shared<CDProfile>()),
      Char(std::make_shared<CDChar>()),
      Home(std::make_shared<CDHome>()),
      LevelInfo(std::make_shared<CDLevelInfo>()),
      Market(std::make_shared<CDMarket>()) {}

CDFriendHome::~CDFriendHome() = default;

// The stored owner outlives the visit, so a matching id is not enough. After the player has gone
// elsewhere the id still matches, and the field type is what makes the answer false.
bool CDFriendHome::IsVisiting(const std::string& hostId) {
    const CDFriendHome* host = VtGlobalUserMgr::Get()->FriendData();
    return ObjectManager::GetCurFieldType() == FieldType::FriendHome && host && host->Friend_UserId() == hostId;
}

void CDFriendHome::SetByDB(const VisitToOtherHomeRes& res) {
    IsInit = true;
    const UserProfile* full = res.info ? res.info->profile.Get() : nullptr;
    const UserBriefProfile* brief = res.info ? res.info->briefProfile.Get() : nullptr;
    // The full profile wins over the brief one. If the reply has neither, Profile keeps its
    // content, and the steps below work with that id.
    if (full)
        Profile->SetByDB(*full);
    else if (brief)
        Profile->SetByDB(*brief);
    // An NPC's avatar is built from the id alone. For a player, full may be null here and is
    // passed on as it is.
    if (Profile->UserID().starts_with("npc."))
        Char->SetByNpcPlayerID(Profile->UserID());
    else
        Char->SetByDB(full, res.equipments);
    Profile->SetMusicObjectKey(res.bgmObjectId);
    Profile->SetMainHomeFieldUniqueKey(res.mainFieldId);
    Profile->SetParkingObjectUniqueKey(res.garageObjectId);
    Home->SetCurrentField(nullptr);  // drops the previous host's field
    // Without field data the current field stays null, and Res_UserVisit_Nimbo then refuses the
    // visit.
    if (res.userFieldData) Home->SetByDB(*res.userFieldData, {}, true, res.mainFieldId);
    if (brief) LevelInfo->SetUserLevel(brief->level);
    SetNimboFriendSales(res.sales, res.visiteeMarketId);
    SetNimboFriendRequest(Profile->UserID(), res.playerRequests);
}

// VisitFriendInfo, once set by SetFriendRequest, takes precedence over the profile's id.
Text CDFriendHome::Friend_UserId() const { return VisitFriendInfo ? VisitFriendInfo->UserId : Profile->UserID(); }

bool CDFriendHome::IsFriend() const {
    if (IsLive()) return CDFriend::Get()->IsNimboFriend(Profile->UserID());
    return VisitFriendInfo ? VisitFriendInfo->IsFriend : CDFriend::Get()->IsFriend(Profile->UserID());
}

void CDFriendHome::SetNimboFriendSales(const List<UserMarketSale>& sales, int32_t CurrentMarketExpandId) {
    NimboFriendSales = sales;
    // If the table has no row for this id, the slot limit becomes 0.
    const Row<DBC_MarketExpandData> size = DBC_MarketExpandData::GetData(CurrentMarketExpandId, false);
    SignUpMaxSlotCount = size ? size->MaxCnt : 0;
}

bool CDFriendHome::IsExistSale() const {
    if (!IsLive()) return Market->HasSale(eMarketSlotState::Normal);
    return std::ranges::count(NimboFriendSales, SaleOnOffer, &UserMarketSale::state) > 0;
}

// Sold offers stay in the list and still take up a slot. With 8 slots and 5 sales the result is 3;
// with a limit of 0 and 5 sales, the difference of -5 is raised to 0.
int32_t CDFriendHome::GetEmptyMyMarketSlot() const {
    return std::max(0, SignUpMaxSlotCount - int32_t(NimboFriendSales.size()));
}

// Replaces the stored sale that has the same id and moves it to the end of the list. A sale that
// was not stored is added.
void CDFriendHome::UpdateBuySale(const UserMarketSale& sale) {
    std::erase_if(NimboFriendSales, [&](const UserMarketSale& old) { return old.saleId == sale.saleId; });
    NimboFriendSales.push_back(sale);
}

void CDFriendHome::UpdateBuySaleById(const std::string& saleId) {
    for (UserMarketSale& sale : NimboFriendSales)
        if (sale.saleId == saleId) sale.state = SaleSold;
}

void CDFriendHome::SetNimboFriendRequest(const Text& playerId, const List<UserPlayerRequest>& requests) {
    if (requests.IsNone()) return;
    // Cleared before the lookup, so that an owner who isn't found among the friends is left with
    // no requests.
    NimboFriendRequests.clear();
    const CDFriend::Friend requester = CDFriend::Get()->GetNimboFriendInfo(playerId);
    if (!requester) return;
    for (const UserPlayerRequest& request : requests)
        if (!NimboFriendRequests.Contains(request.id))
            NimboFriendRequests.Set(request.id, std::make_shared<CDRequestItem>(request, eRequestType::Friend,
                                                                                requester, eRequestPlaceType::Room));
}

bool CDFriendHome::RemoveNimboFriendRequest(const Text& requestId) { return NimboFriendRequests.Remove(requestId); }

// A part that the reply lacks leaves the old content in place. Profile has to come before Home,
// which takes the main field's key from it.
void CDFriendHome::SetByDB(const RES_VISIT_USER& res) {
    IsInit = true;
    if (res.Profile) Profile->SetByDB(*res.Profile);
    if (res.Char) Char->SetByDB(*res.Char);
    if (res.Home) Home->SetByDB(*res.Home, Profile->MainHomeFieldUniqueKey());
    if (res.LevelInfo) LevelInfo->SetByDB(*res.LevelInfo);
    if (res.Market) Market->SetByDB(*res.Market);
    SetFriendRequest(res.VisitFriendInfo, res.FriendRequests);
}

void CDFriendHome::SetFriendRequest(const Box<VtFriendInfo>& owner, const Dict<int64_t, VtDBRequestItem>& requests) {
    // Set before the loop, because the request items share this copy of the owner. It is null if
    // the reply names no owner.
    VisitFriendInfo = owner ? std::make_shared<VtFriendInfo>(*owner) : nullptr;
    FriendRequests.clear();
    for (const auto& [uniqueKey, request] : requests)
        FriendRequests.Set(uniqueKey, std::make_shared<CDRequestItem>(request, eRequestType::Friend, VisitFriendInfo));
}
