/*
 * Keeps the request board stored in `user.Request`, where each kind of request has its own list,
 * keyed by the request's unique key. CheckRequestItems builds the lists or refreshes them, and the
 * other functions find, add, fulfil or drop single entries. A friend's entry on the board is a
 * copy of a request that the asker stores under Me, so whether it is still open is read from the
 * asker's own board. RequestAccept changes both players' records, but saves only the asker's. Done
 * or dropped requests of villagers are remembered by table id until the daily rebuild.
 */
#include "game/devtools/localdb/LocalBoard.h"

#include "core/collections/VtKeyGenerator.h"
#include "core/settings/VtServerConstants.h"
#include "core/time/VtTimeSystem.h"
#include "core/time/VtUtilTime.h"
#include "data/rules/LevelLimits.h"
#include "data/rules/RequestTerms.h"
#include "game/devtools/localdb/LocalFriends.h"
#include "game/devtools/localdb/LocalGoodFeeling.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalMails.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "generated/data/DBC_RequestData.h"
#include "generated/enums/eOtherRequestState.h"
#include "generated/enums/eRequestType.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/localprogress.h"
#include "generated/net/mailbox.h"
#include "generated/net/packets.h"
#include "net/VtNetRandom.h"

namespace LocalDB {

namespace {

constexpr int32_t VillagersRequest = 3;  // a value of DBC_RequestData::RequestType
using Requests = Dict<int64_t, VtDBRequestItem>;

// Returns null both when the board has no lists at all and when it has none of this kind, and
// never creates one. The const_cast lets readers and writers share this lookup, so a caller with a
// const board can still change its entries.
Requests* FindList(const VtDBRequest& board, eRequestType kind) {
    return board.RequestItems.IsNone() ? nullptr : const_cast<Requests*>(board.RequestItems.Find(kind));
}

// A player level below 1 is checked as 1. The good feeling is the one for the villager who makes
// the request, not a total.
bool IsPossibleNpcRequest(const VtDBUser& user, const DBC_RequestData& row) {
    return row.RequestType == VillagersRequest &&
           IsWithinLimits(std::max(1, user.LevelInfo->UserLevel), row.RequestMinLv, row.RequestMaxLv) &&
           IsWithinLimits(GetGFLevelByNPCId(*user.GFInfo, row.NpcId), row.NpcGFMinLv, row.NpcGFMaxLv);
}

// Stores only the table id. GetProduct and RewardNpcRequest read the item, count and rewards from
// the table row when they need them.
VtDBRequestItem& AddNpcRequest(VtDBRequest& board, int32_t requestDataId) {
    VtDBRequestItem request;
    request.RequestType = eRequestType::Npc;
    request.RequestState = eOtherRequestState::Normal;
    request.UniqueKey = VtKeyGenerator::Instance().NewKey();
    request.RequestDataId = requestDataId;
    return board.RequestItems[eRequestType::Npc].Set(request.UniqueKey, request);
}

// `ids` must not be empty, or the iterator would point past the end. The upper bound of the draw
// is exclusive, so three ids give an index from 0 to 2. The drawn id is erased so that repeated
// calls can't pick it twice.
int32_t TakeOne(std::vector<int32_t>& ids) {
    const auto drawn = ids.begin() + VtNetRandom::CreateRandomNumber(0, int32_t(ids.size()));
    const int32_t id = *drawn;
    ids.erase(drawn);
    return id;
}

// Adds one request of each followed player, up to the server's limit.
void GatherFriendRequests(VtDBUser& user) {
    VtDBRequest& board = *user.Request;
    // A negative limit is raised to 0 before the cast, because -1 as size_t would be a huge number
    // and lift the limit.
    const size_t most = size_t(std::max(0, VtServerConstants::Get().REQUEST_FRIEND_LIMIT_COUNT()));
    for (const VtDBRequestItem& request : GetSearchFriendRequest(user)) {
        Requests& list = board.RequestItems[eRequestType::Friend];
        // The limit counts what is already on the list, since a refresh calls this again on the
        // same board. With a limit of 5 and 3 listed requests, at most 2 are added.
        if (list.size() >= most) return;
        list.Add(request.UniqueKey, request);
    }
}

// The DBC_RequestData ids of the villagers' requests that can be added to the board now.
std::vector<int32_t> ListNpcRequests(const VtDBUser& user) {
    const VtDBRequest& board = *user.Request;
    const Requests* listed = FindList(board, eRequestType::Npc);
    // Compares table ids, not the list's keys, because AddNpcRequest gives a new key to every
    // request it adds.
    const auto isListed = [listed](int32_t id) {
        return listed &&
               std::ranges::any_of(*listed, [id](const auto& each) { return each.second.RequestDataId == id; });
    };
    std::vector<int32_t> possible;
    for (const Row<DBC_RequestData> row : DBC_RequestData::GetAll())
        if (IsPossibleNpcRequest(user, *row) && !board.EndNpcRequestIds.Contains(row->RequestId) &&
            !isListed(row->RequestId))
            possible.push_back(row->RequestId);
    return possible;
}

// Picks at random what villagers ask for today. False if none of them has a request for the player.
bool DrawNpcRequests(VtDBUser& user) {
    std::vector<int32_t> possible = ListNpcRequests(user);
    const bool hasAny = !possible.empty();
    const size_t most = size_t(std::max(0, VtServerConstants::Get().REQUEST_NPC_LIMIT_COUNT()));
    // With 2 possible requests and a limit of 3, both are added without a draw. With 10 possible,
    // three different ones are drawn.
    if (possible.size() <= most)
        for (const int32_t requestDataId : possible) AddNpcRequest(*user.Request, requestDataId);
    else
        for (size_t i = 0; i < most; ++i) AddNpcRequest(*user.Request, TakeOne(possible));
    return hasAny;
}

// Makes the board of a new day. The player's own requests stay, since they have been paid for.
void SetRequestItems(VtDBUser& user) {
    VtDBRequest& board = *user.Request;
    if (board.RequestItems.IsNone()) board.RequestItems = decltype(board.RequestItems)::Empty();
    // The old lists must go before the new requests are gathered, because GatherFriendRequests
    // counts existing entries against its limit. The ended ids must be cleared before
    // DrawNpcRequests, or yesterday's requests would still be left out.
    board.RequestItems.Remove(eRequestType::Friend);
    board.RequestItems.Remove(eRequestType::Npc);
    board.EndFriendRequestKeys.clear();
    board.EndNpcRequestIds.clear();
    GatherFriendRequests(user);
    DrawNpcRequests(user);
    // Holds the time when this board expires, not the time when it was made. CheckRequestItems
    // compares it with the current time.
    board.UpdateTime = VtUtil::GetNextDailyResetTime(eStandardTime::Kst);
}

// The item that a request asks for, and its count. None if a villager's request has no row in the tables.
std::optional<std::pair<int32_t, int32_t>> GetProduct(const VtDBRequestItem& request) {
    if (request.RequestType != eRequestType::Npc) return std::pair(request.ItemId, request.ItemCount);
    const Row<DBC_RequestData> row = DBC_RequestData::GetData(request.RequestDataId, false);
    if (!row) return {};
    return std::pair(row->RequestItemId, RequestTerms::GetAskedCount(row->RequestItemValue, 1));
}

int32_t WithBuffs(const VtDBUser& user, Ref_RewardType kind, int32_t value) {
    using enum Ref_BuffDesc;
    const bool isGold = kind == Ref_RewardType::GOLD;
    // Only gold and experience are raised by buffs. Other kinds, and values below 1, pass through
    // unchanged.
    if (value < 1 || (!isGold && kind != Ref_RewardType::EXP)) return value;
    const auto buff = [&user](Ref_BuffDesc desc) { return GetBuffValue(user, desc); };
    // The max keeps buffs from lowering a reward: if GetReward gave 80 for a value of 100, the
    // player would still get 100.
    return std::max(value, RequestTerms::GetReward(value, {.flat = buff(isGold ? BN_NPCREQUESTGOLD : BN_NPCREQUESTEXP),
                                                           .percent = buff(isGold ? BN_NPCREQUESTGOLD_PERCENTAGE
                                                                                  : BN_NPCREQUESTEXP_PERCENTAGE)}));
}

void RewardNpcRequest(VtDBUser& user, const DBC_RequestData& row, ResLevelUpInfo* levelUpInfo) {
    // Each kind of reward reads its own columns: items use the id and count, good feeling uses the
    // last value, and everything else uses the status value. Good feeling goes to the villager who
    // made the request.
    const auto pay = [&](Ref_RewardType kind, int32_t value, int32_t itemId, int32_t itemCount, int32_t feeling) {
        if (kind == Ref_RewardType::ITEM)
            AddItemToInventory(user, itemId, itemCount, false, levelUpInfo);
        else if (kind == Ref_RewardType::GOODFEELING)
            AddGFExp(*user.GFInfo, row.NpcId, feeling);
        else
            GetRewardValue(user, levelUpInfo, kind, WithBuffs(user, kind, value));
    };
    pay(row.RewType1, row.RewStatusValue1, row.RewItemId1, row.RewItemCnt1, row.RewGfValue1);
    pay(row.RewType2, row.RewStatusValue2, row.RewItemId2, row.RewItemCnt2, row.RewGfValue2);
    pay(row.RewType3, row.RewStatusValue3, row.RewItemId3, row.RewItemCnt3, row.RewGfValue3);
}

void Mail(VtDBUser& user, int32_t itemId, int32_t count) {
    // Each unique item needs its own record, so a count of 3 sends three posts. Other items go as
    // one post that carries the count.
    if (IsUniqueItem(itemId)) {
        for (int32_t i = 0; i < count; ++i) AddPost(*user.PostBox, Ref_MailBox::Mailbox_Request, MakeUniqItem(itemId));
        return;
    }
    VtDBItem stack;
    stack.Item_ID = itemId;
    AddPost(*user.PostBox, Ref_MailBox::Mailbox_Request, stack, count);
}

// Takes a request off its list, and remembers it so that it isn't offered again today.
void RemoveRequest(VtDBRequest& board, const VtDBRequestItem& request) {
    if (request.RequestType == eRequestType::Npc)
        board.EndNpcRequestIds.Set(request.RequestDataId, request.RequestDataId);
    if (request.RequestType == eRequestType::Friend)
        board.EndFriendRequestKeys.Set(request.UniqueKey, request.UniqueKey);
    // The cast passes a separate value of the key, so Remove doesn't depend on a field of the
    // entry that it deletes.
    if (Requests* list = FindList(board, request.RequestType)) list->Remove(int64_t(request.UniqueKey));
}

}  // namespace

bool CheckRequestItems(VtDBUser& user, bool isUpdateOnly) {
    VtDBRequest& board = *user.Request;
    const Date now = VtTimeSystem::UtcNow();
    // A board that expires exactly now is rebuilt too. The rebuild drops the waits of friends' and
    // villagers' requests along with the requests.
    if (board.RequestItems.IsNone() || board.UpdateTime <= now) {
        SetRequestItems(user);
        return true;
    }
    if (!isUpdateOnly) GatherFriendRequests(user);
    // If no villager's request is on the board, look for new ones. The player may have reached a new level.
    const Requests* villagers = FindList(board, eRequestType::Npc);
    // The draw runs only when the villagers' list is missing or empty. Requests done earlier today
    // stay excluded, so the draw can find nothing, and then the board doesn't count as changed.
    bool isChanged = (!villagers || villagers->empty()) && DrawNpcRequests(user);
    for (auto& [kind, list] : board.RequestItems)
        for (auto& [key, request] : list) {
            // A wait that ends exactly now is over, and the request can be fulfilled again.
            if (request.RequestState != eOtherRequestState::Wait || request.WaitEndTime > now) continue;
            request.RequestState = eOtherRequestState::Normal;
            isChanged = true;
        }
    return isChanged;
}

// The result points into the board even though the board is const, so changes made through it
// change the board. Don't use it after the entry has been removed.
VtDBRequestItem* FindRequest(const VtDBRequest& board, eRequestType kind, int64_t requestKey) {
    Requests* list = FindList(board, kind);
    return list ? list->Find(requestKey) : nullptr;
}

VtDBRequestItem* FindMyRequestItem(const VtDBRequest& board) {
    Requests* list = FindList(board, eRequestType::Me);
    return list && !list->empty() ? &(*list->begin()).second : nullptr;
}

namespace {

// A request that can be fulfilled, and the friend who has made it.
struct Wish {
    // A copy, because RequestAccept removes the asker's entry and still reads the request
    // afterwards.
    VtDBRequestItem request;
    // Empty for a villager's request. RequestAccept uses this to choose between the two ways of
    // paying.
    std::optional<VtDBUser> asker;
};

// Finds a request that can be fulfilled. A friend's request is read from the friend's own board.
std::optional<Wish> FindWish(const VtDBUser& user, eRequestType kind, int64_t requestKey, const Text& hostId,
                             bool& isAlreadyDone) {
    // If `hostId` is given, the player's own board and `kind` play no part: the key is looked up
    // among the host's own requests.
    const VtDBRequestItem* listed = hostId.empty() ? FindRequest(*user.Request, kind, requestKey) : nullptr;
    isAlreadyDone = hostId.empty() && !listed;  // a request that is no longer on the board counts as done
    if (isAlreadyDone || (listed && listed->RequestState == eOtherRequestState::Wait)) return {};
    if (hostId.empty() && kind == eRequestType::Npc) return Wish{*listed, {}};
    // A player can't fulfil a request that they made themselves.
    if (hostId.empty() && kind != eRequestType::Friend) return {};
    std::optional<VtDBUser> asker = VtNetFunction::GetUserInfo(hostId.empty() ? listed->UserId : hostId, false);
    const VtDBRequestItem* own = asker ? FindRequest(*asker->Request, eRequestType::Me, requestKey) : nullptr;
    isAlreadyDone = !own || own->RequestState == eOtherRequestState::AlreadyDone;
    if (isAlreadyDone) return {};
    // The braces are evaluated from left to right, so `*own` is copied before `asker`, which it
    // belongs to, is moved away.
    Wish wish{*own, std::move(asker)};
    // The asker's board stores this as Me. On this player's side it must count as Friend, so that
    // RemoveRequest looks in the right list and remembers the key.
    wish.request.RequestType = eRequestType::Friend;
    return wish;
}

}  // namespace

bool RequestAccept(VtDBUser& user, eRequestType kind, int64_t requestKey, const Text& hostId,
                   RES_REQUEST_ACCEPT& response) {
    std::optional<Wish> wish = FindWish(user, kind, requestKey, hostId, response.IsAlreadyDone);
    if (!wish) return false;
    const VtDBRequestItem& request = wish->request;
    const auto product = GetProduct(request);
    // This is the last step that can fail, and it comes before any payment or change to a board.
    // If it fails, nothing has to be undone.
    if (!product || !SubtractItem(*user.Inventory, product->first, product->second)) return false;
    if (std::optional<VtDBUser>& asker = wish->asker) {
        AddGold(*user.Profile, request.RewardValue);
        MyRequestAccept(*asker->Request, requestKey);
        Mail(*asker, product->first, product->second);
        VtNetFunction::SaveUserInfo(*asker, false);
    } else {
        // The row can't be null here, since GetProduct has already looked it up and would have
        // returned none.
        const DBC_RequestData& row = *DBC_RequestData::GetData(request.RequestDataId, false);
        RewardNpcRequest(user, row, &response.LevelUpInfo.Make());
        Meet(*user.GFInfo, row.NpcId);
        response.NpcId = row.NpcId;
        // Read after the reward has been paid, so that the response includes any good feeling just
        // earned.
        response.CurrentNpcGFExp = GetGFExp(*user.GFInfo, row.NpcId);
    }
    RemoveRequest(*user.Request, request);
    response.Remove_RequestType = request.RequestType;
    response.Remove_RequestUniqueKey = requestKey;
    response.Remove_RequestDataId = request.RequestDataId;
    return true;
}

void ForgetRequest(VtDBRequest& board, eRequestType kind, int64_t requestKey) {
    // Passes a copy, so that the request outlives the entry that RemoveRequest deletes. An unknown
    // key changes nothing, and isn't remembered.
    if (const VtDBRequestItem* request = FindRequest(board, kind, requestKey))
        RemoveRequest(board, VtDBRequestItem(*request));
}

bool MyRequestAccept(VtDBRequest& board, int64_t requestKey) {
    Requests* list = FindList(board, eRequestType::Me);
    return list && list->Remove(requestKey);
}

// Only records the request. The reward and commission are stored as given, and no gold is taken
// here.
VtDBRequestItem* AddRequest(VtDBUser& user, int32_t itemId, int32_t itemCount, int32_t rewardValue,
                            int32_t commissionValue) {
    VtDBRequest& board = *user.Request;
    if (board.RequestItems.IsNone()) return nullptr;
    VtDBRequestItem request;
    request.RequestType = eRequestType::Me;
    request.RequestState = eOtherRequestState::Normal;
    request.UserId = user.Profile->UserID;
    request.UniqueKey = VtKeyGenerator::Instance().NewKey();
    request.ItemId = itemId;
    request.ItemCount = itemCount;
    request.RewardValue = rewardValue;
    request.CommissionValue = commissionValue;
    return &board.RequestItems[eRequestType::Me].Set(request.UniqueKey, request);
}

VtDBRequestItem* AddNewRequest(VtDBUser& user, eRequestType kind) {
    VtDBRequest& board = *user.Request;
    if (board.RequestItems.IsNone()) return nullptr;
    if (kind == eRequestType::Friend) {
        // Takes the first open request for a friend, but draws a villager's at random. Neither
        // path checks the limits that the daily rebuild uses.
        const std::vector<VtDBRequestItem> open = GetSearchFriendRequest(user);
        return open.empty() ? nullptr : &board.RequestItems[kind].Set(open.front().UniqueKey, open.front());
    }
    if (kind != eRequestType::Npc) return nullptr;
    std::vector<int32_t> possible = ListNpcRequests(user);
    return possible.empty() ? nullptr : &AddNpcRequest(board, TakeOne(possible));
}

void SetWaitEndTime(VtDBRequestItem& request) {
    request.WaitEndTime =
        VtTimeSystem::UtcNow() + std::chrono::seconds(VtServerConstants::Get().REQUEST_WAIT_TIME_SECOND());
}

bool CheckFriendRequest(VtDBUser& user, const VtDBRequestItem& request, VtDBRequestItem*& replacement) {
    replacement = nullptr;
    const std::optional<VtDBUser> asker = VtNetFunction::GetUserInfo(request.UserId, false);
    const VtDBRequestItem* own = asker ? FindRequest(*asker->Request, eRequestType::Me, request.UniqueKey) : nullptr;
    // A request that waits on the asker's board still counts as open. Only a missing or finished
    // one is replaced.
    if (own && own->RequestState != eOtherRequestState::AlreadyDone) return true;
    replacement = AddNewRequest(user, eRequestType::Friend);
    return replacement != nullptr;
}

Dict<int64_t, VtFriendInfo> GetRequestFriendInfo(VtDBUser& user) {
    auto owners = Dict<int64_t, VtFriendInfo>::Empty();
    // Friends whose info can't be found are left out, so the result can be smaller than the list.
    // Without a list, it is empty.
    if (const Requests* list = FindList(*user.Request, eRequestType::Friend))
        for (const auto& [key, request] : *list)
            if (std::optional<VtFriendInfo> owner = GetFriendInfo(user, request.UserId))
                owners.Set(key, std::move(*owner));
    return owners;
}

}  // namespace LocalDB
