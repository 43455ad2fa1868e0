/*
 * Stores the board's requests by id and selects the ones that a caller may see. Server data fills
 * the three Nimbo dictionaries, while RequestItems serves the developer mode, and IsLive decides
 * which source is read. Requests from the square share NimboFriendRequests with those of friends
 * and differ only in RequestPlaceType, so replacing the friends' list removes them too unless
 * UpdateNimboRequests has set them aside. Waiting items call ReloadSoon when their countdown ends,
 * which leads to a single delayed request for a new list.
 */
#include "game/quest/board/CDRequest.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "game/field/objects/ObjectManager.h"
#include "game/quest/board/VtRequestBoard.h"
#include "game/server/IsLive.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/friends/VtUtilFriend.h"
#include "game/social/visit/CDFriendHome.h"
#include "game/startup/VtGlobalUserMgr.h"

DESCRIBE(CDRequest, Context, OBSERVED(IsSquareFieldType), OBSERVED(IsFriendHome), OBSERVED(CurrentFieldType),
         OBSERVED(EnableEvent), OBSERVED(StartTimeText), OBSERVED(EndTimeText))

namespace {

template <class K>
CDRequest::Items ValuesOf(const Dict<K, CDRequest::Item>& requests) {
    CDRequest::Items items;
    for (const auto& [id, item] : requests) items.push_back(item);
    return items;
}

template <class K>
void Put(Dict<K, CDRequest::Item>& requests, const K& id, const CDRequest::Item& item) {
    // The first item with an id wins, so a repeated id leaves the stored item and its countdown
    // untouched.
    if (!requests.Contains(id)) requests.Set(id, item);
}

// A request that is waiting or done isn't open, and neither is one from the square.
// IsPossibleGiveUpRequest therefore ignores these.
bool IsOpen(const CDRequest::Item& item) {
    return item->RequestState == eOtherRequestState::Normal && item->RequestPlaceType == eRequestPlaceType::Room;
}

}  // namespace

CDRequest::Items CDRequest::GetRequests(eRequestType type) const {
    if (!IsLive()) {
        const Dict<int64_t, Item>* local = RequestItems.Find(type);
        return local ? ValuesOf(*local) : Items();
    }
    if (type == eRequestType::Npc) return ValuesOf(NimboNpcRequests);
    // Any type other than Npc and Me gets the friends' dictionary.
    return ValuesOf(type == eRequestType::Me ? NimboMyRequests : NimboFriendRequests);
}

CDRequest::Items CDRequest::GetFriendRequests() const {
    if (ObjectManager::GetCurFieldType() != FieldType::FriendHome) return GetRequests(eRequestType::Friend);
    const CDFriendHome* host = VtGlobalUserMgr::Get()->FriendData();
    // Without the host's data the result is empty. Falling back to GetRequests would show the
    // requests of the player's own friends in somebody else's home.
    if (!host) return {};
    return IsLive() ? ValuesOf(host->NimboFriendRequests) : ValuesOf(host->FriendRequests);
}

void CDRequest::SetNimboMyRequests(const List<UserPlayerRequest>& myRequests,
                                   const List<UserPlayerRequest>& friendRequests,
                                   const List<UserNpcRequest>& npcRequests) {
    // An empty list that isn't null still clears the old requests. The new empty dictionary also
    // counts as loaded, so IsNone() becomes false even if no request follows.
    if (!myRequests.IsNone()) NimboMyRequests = Dict<Text, Item>::Empty();
    if (!friendRequests.IsNone()) NimboFriendRequests = Dict<Text, Item>::Empty();
    if (!npcRequests.IsNone()) NimboNpcRequests = Dict<int64_t, Item>::Empty();
    for (const UserPlayerRequest& request : myRequests) AddNimboMyRequest(request);
    for (const UserPlayerRequest& request : friendRequests) AddNimboFriendRequest(request, eRequestPlaceType::Room);
    for (const UserNpcRequest& request : npcRequests) AddNimboNpcRequest(request);
}

void CDRequest::UpdateNimboRequests(const List<UserPlayerRequest>& myRequests,
                                    const List<UserPlayerRequest>& friendRequests,
                                    const List<UserNpcRequest>& npcRequests) {
    // Must be read before SetNimboMyRequests, which replaces the dictionary that holds these
    // items. On any other field nothing is set aside, so the square's requests disappear with the
    // next list of friends' requests.
    const Items square = ObjectManager::GetCurFieldType() == FieldType::Square ? GetSquareRequests() : Items();
    SetNimboMyRequests(myRequests, friendRequests, npcRequests);
    // Comes last so that the new list has priority: if it already contains an id from the square,
    // Put keeps the new item.
    AddSquareRequests(square);
}

void CDRequest::SetNimboSquareRequests(const Dict<Text, UserBriefProfile>& squareUserInfos,
                                       const List<UserPlayerRequest>& squareRequests) {
    using enum NimboSocialEntity::RelationType;
    // The profiles must be in place before the requests are added, because AddNimboFriendRequest
    // looks up each requester here and drops a request whose requester it can't find.
    NimboSquareUserInfos.clear();
    for (const auto& [playerId, profile] : squareUserInfos)
        NimboSquareUserInfos.Set(playerId, std::make_shared<NimboFriendInfo>(profile, NO_RELATION));
    for (const UserPlayerRequest& request : squareRequests) AddNimboFriendRequest(request, eRequestPlaceType::Square);
}

CDRequest::Item CDRequest::AddNimboMyRequest(const UserPlayerRequest& request) {
    const auto item = std::make_shared<CDRequestItem>(request, eRequestType::Me, nullptr, eRequestPlaceType::Room);
    Put(NimboMyRequests, request.id, item);
    // If the id was already on the board, this item is a separate one that the board doesn't hold.
    return item;
}

CDRequest::Item CDRequest::AddNimboFriendRequest(const UserPlayerRequest& request, eRequestPlaceType placeType) {
    if (VtUtil::IsBlockOrBlocker(request.requester)) return nullptr;
    // The place decides where the requester is looked up: among the profiles of the square or
    // among the friends. A friend's request that arrives as a Square request thus still needs a
    // profile from the square.
    const CDFriend::Friend requester = placeType == eRequestPlaceType::Square
                                           ? GetSquareUserInfo(request.requester)
                                           : CDFriend::Get()->GetNimboFriendInfo(request.requester);
    if (!requester) return nullptr;
    const auto item = std::make_shared<CDRequestItem>(request, eRequestType::Friend, requester, placeType);
    Put(NimboFriendRequests, request.id, item);
    return item;
}

CDRequest::Item CDRequest::AddNimboNpcRequest(const UserNpcRequest& request) {
    const auto item = std::make_shared<CDRequestItem>(request);
    Put(NimboNpcRequests, request.id, item);
    return item;
}

void CDRequest::RemoveNimboFriendRequestByPlayerId(const Text& playerId) {
    // Loops over a copy of the items, because the body removes entries from the dictionary.
    for (const Item& item : ValuesOf(NimboFriendRequests))
        if (item->UserRequest->requester == playerId) NimboFriendRequests.Remove(item->UserRequest->id);
}

CDRequest::Items CDRequest::GetSquareRequests() const {
    Items items = ValuesOf(NimboFriendRequests);
    std::erase_if(items, [](const Item& item) { return item->RequestPlaceType != eRequestPlaceType::Square; });
    return items;
}

std::shared_ptr<NimboFriendInfo> CDRequest::GetSquareUserInfo(const Text& playerId) const {
    const CDFriend::Friend* player = NimboSquareUserInfos.Find(playerId);
    return player ? *player : nullptr;
}

void CDRequest::AddSquareRequests(const Items& requests) {
    for (const Item& item : requests) Put(NimboFriendRequests, item->UserRequest->id, item);
}

void CDRequest::SetSkinByFieldType() {
    const FieldType field = ObjectManager::GetCurFieldType();
    SetIsSquareFieldType(field == FieldType::Square);
    SetIsFriendHome(field == FieldType::FriendHome);
    // The board needs the look of some field, so Velmora stands in while no field is current.
    SetCurrentFieldType(field == FieldType::None ? FieldType::Velmora : field);
}

bool CDRequest::IsPossibleRequestSignUp() const {
    // Before the first list arrives, the count would be 0 and the board would seem to have room.
    // With a limit of 3, for example, two own requests allow another one and three don't.
    const bool hasList = IsLive() ? !NimboMyRequests.IsNone() : !RequestItems.IsNone();
    return hasList && std::ssize(GetRequests(eRequestType::Me)) < VtServerConstants::Get().REQUEST_MY_LIMIT_COUNT();
}

bool CDRequest::IsPossibleGiveUpRequest() const {
    return std::ranges::any_of(GetRequests(eRequestType::Friend), IsOpen) ||
           std::ranges::any_of(GetRequests(eRequestType::Npc), IsOpen);
}

void CDRequest::ReloadSoon(bool hasJustEnded) {
    // Without this reset the pauses go on growing: 1, 2, 4, 8, 16, 32 and then 60 seconds, since
    // 64 exceeds the maximum. If a reload is already pending, the reset only affects the one after
    // it.
    if (hasJustEnded) reloadPause = {};
    // A pending reload covers this call too, so several countdowns that end together cause one
    // network request.
    if (reload.RealRemainSeconds() > 0) return;
    // With "Soon" added, this network request has a name of its own. Otherwise, VtTask would drop a reload that the
    // player starts while this one is queued.
    reload.InitTimer(reloadPause.Next(),
                     [] { VtTask::Request(VtRequest::_Get_Request_List(false), VtTask::ALLOW_SAME_NAME, "Soon"); });
}
