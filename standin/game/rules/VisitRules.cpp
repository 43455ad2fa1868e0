// Visits to other homes, and the hearts that a visitor takes there.
#include "core/settings/VtServerConstants.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/social.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/goals/RequestBoard.h"
#include "standin/game/homes/Dishes.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Greetings.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/trade/Market.h"

namespace {

// The most entries that one request for the visit history may ask for. Larger limits are refused,
// not cut down.
constexpr int32_t largestPage = 100;

// Tells quests about the visit. Further visits to the same home on one day count as repeated ones.
void NoteVisit(RequestContext& context, const PlayerState& host) {
    // Has to run before AddVisitor. Afterwards the visitor would find their own current visit in
    // the list, and even a first visit would count as repeated.
    const bool isRepeated =
        std::ranges::count(GetVisitors(host, context.now), context.player.playerId, &UserVisitHistory::visitorId) > 0;
    const auto note = [&](Ref_StepType kind, int32_t subject) {
        isRepeated ? NoteRepeated(context, kind, subject) : Note(context, kind, subject);
    };
    note(Ref_StepType::VISIT_FRIEND, 0);
    // NpcIdOf gives 0 for a home that belongs to no NPC, and then only the VISIT_FRIEND step is
    // noted.
    if (const int32_t npcId = NpcIdOf(host.playerId)) note(Ref_StepType::NPC_VISIT, npcId);
}

// First changes the state (quests, visitor list, meal), then fills the response from the result.
// Moving a change below the line that reads it would show the visitor an outdated home.
VisitToOtherHomeRes VisitToOtherHome(RequestContext& context, const VisitToOtherHomeReq& req) {
    PlayerState& host = RequireHost(context, req.targetUserId);
    NoteVisit(context, host);
    AddVisitor(host, context.player.playerId, context.now);
    // The visit changes the host's state as well as that of the player who sent the request, so
    // the host is marked separately.
    context.players.MarkChanged(host);
    DineAsGuest(context, host);

    const UserGameData& home = *host.info->gameData;
    VisitToOtherHomeRes res;
    res.info = *DescribeFriend(context, req.targetUserId, Detail::Full);
    res.visiteeMarketId = home.userMarketId;
    // Read after AddVisitor, so that the number takes the present visit into account.
    res.todayVisitCount = int32_t(ListVisitors(context, host).size());
    res.userFieldData = host.fields;
    // Keeps the passwords of the host's field objects out of the visitor's response.
    for (UserFieldObject& object : res.userFieldData->velmoraFieldObjects) object.password = List<int32_t>::Empty();
    res.equipments = List<UserDressroomItem>::Empty();
    for (const auto& [id, clothes] : host.info->equipedDressroomItems) res.equipments.push_back(clothes);
    // This is the visitor's own list and covers the hearts taken from all hosts, not just from
    // this one.
    res.harvestedFriendHeart = context.player.Own<FollowRecord>().heartsToday;
    res.foodTable = ListMealsToday(context, host, context.player.playerId);
    res.playerRequests = ListRequestsOf(context, host.playerId);
    // Leaves out the requests that this player can't fulfil yet.
    std::erase_if(res.playerRequests, [&places = LookAtBoard(context).friendRequests](const UserPlayerRequest& wish) {
        const auto place = std::ranges::find(places, wish.id, &UserPlayerRequest::id);
        // Only requests that the board shows as waiting are dropped. A request that isn't on the
        // board at all stays in the response.
        return place != places.end() && place->state == CommonUserRequest::STATE_WAIT;
    });
    res.sales = GetStall(context, host);
    res.greetings = ListGreetings(host);
    res.bgmObjectId = home.bgmObjectId;
    res.garageObjectId = home.garageObjectId;
    res.mainFieldId = home.mainFieldId;
    return res;
}

GetVisitHistoryRes GetVisitHistory(RequestContext& context, const GetVisitHistoryReq& req) {
    InfoOf(context);
    // The lower bound on the offset matters for the loop below, which converts it to an unsigned
    // type; a negative offset would become a huge index.
    Require(req.offset >= 0 && req.limit > 0 && req.limit <= largestPage);
    // A block is answered with LEAVED_PLAYER, so the refusal doesn't mention the block.
    RefuseUnless(!Blocks(context, req.playerId, context.player.playerId), Ref_CmdResult::LEAVED_PLAYER);
    const List<UserVisitHistory> visitors = ListVisitors(context, RequirePlayer(context, req.playerId));
    GetVisitHistoryRes res;
    res.offset = req.offset;
    res.limit = req.limit;
    res.historys = List<UserVisitHistoryEx>::Empty();
    // Stops at the end of the page or of the list, whichever comes first. With 25 visitors, offset
    // 20 and limit 10, it reads the indexes 20 to 24; an offset of 25 or more gives an empty page.
    // Adding as size_t keeps a large offset from overflowing int32_t.
    for (size_t i = req.offset; i < std::min(visitors.size(), size_t(req.offset) + req.limit); ++i) {
        const std::optional<UserProfile> profile = FindProfile(context, visitors[i].visitorId);
        // A visitor without a profile still takes up a place in the page. A page can therefore
        // hold fewer entries than the limit although more visitors follow.
        if (!profile) continue;
        UserVisitHistoryEx& entry = res.historys.emplace_back();
        // Assigns just the brief part of the profile; visitTime belongs to the entry itself and is
        // set separately.
        static_cast<UserBriefProfile&>(entry) = *profile;
        entry.visitTime = visitors[i].regTime;
    }
    return res;
}

// An object is a heart if its farming row says so. Objects without such a row count as having
// none.
bool HasHeart(const UserFieldObject& object) {
    const Row<DBC_FarmData> crop = DBC_FarmData::GetData(object.farmingDataId, false);
    return crop && crop->IsHeartBalloon;
}

// Whether visitors see an object. They see the main field only.
bool IsSeen(const PlayerState& host, const UserFieldObject& object) {
    // Both conditions must hold for the same zone: the object stands in it, and it belongs to the
    // host's main field. An object whose zone isn't in the list is unseen.
    return std::ranges::any_of(host.fields->zones, [&](const UserZone& zone) {
        return zone.zoneSeq == object.zoneSeq && zone.fieldSeq == host.info->gameData->mainFieldId;
    });
}

// Looks for a visible heart that `record` doesn't list as taken. It compares host and object id
// together, because heartsToday mixes the hearts of all hosts. HarvestHeart must add the new heart
// first, or that heart would still count as left.
bool HasHeartLeft(const PlayerState& host, const Text& hostId, const FollowRecord& record) {
    return std::ranges::any_of(host.fields->velmoraFieldObjects, [&](const UserFieldObject& object) {
        return HasHeart(object) && IsSeen(host, object) &&
               std::ranges::none_of(record.heartsToday, [&](const UserHarvestFriendHeart& taken) {
                   return taken.friendId == hostId && taken.friendFieldObjectId == object.id;
               });
    });
}

// Makes all its checks before it records the heart, so a refused request leaves the counters and
// the wallet as they were.
HarvestHeartRes HarvestHeart(RequestContext& context, const HarvestHeartReq& req) {
    PlayerState& host = RequireHost(context, req.ownerId);
    FollowRecord& record = context.player.Own<FollowRecord>();
    // Hearts of NPC homes can be taken without following the owner.
    RefuseUnless(IsNpcPlayer(req.ownerId) || record.followedIds.Contains(req.ownerId),
                 Ref_CmdResult::SOCIAL_NOT_FOUND_FRIEND);
    const auto object = std::ranges::find(host.fields->velmoraFieldObjects, req.fieldObjectId, &UserFieldObject::id);
    RefuseUnless(object != host.fields->velmoraFieldObjects.end() && HasHeart(*object),
                 Ref_CmdResult::INVALID_FIELD_OBJECT);

    const VtServerConstants& limits = VtServerConstants::Get();
    UserGameData& data = *InfoOf(context).gameData;
    // heartCount is the number of hearts taken, over all hosts, and is checked against the daily
    // total. data.heart is the balance in the wallet, which has its own maximum below.
    RefuseUnless(data.heartCount < limits.DAILY_HEART_BALLOON_MAX_TOTAL(), Ref_CmdResult::MAX_COUNT_OVER);
    // Counts heartsToday, because todayHeartCount can be higher than the real number.
    const int64_t taken = std::ranges::count(record.heartsToday, req.ownerId, &UserHarvestFriendHeart::friendId);
    RefuseUnless(taken < limits.DAILY_HEART_BALLOON_MAX_PER_FRIEND(), Ref_CmdResult::FRIEND_NO_MORE_HEART);
    RefuseUnless(std::ranges::none_of(record.heartsToday,
                                      [&](const UserHarvestFriendHeart& heart) {
                                          return heart.friendId == req.ownerId &&
                                                 heart.friendFieldObjectId == req.fieldObjectId;
                                      }),
                 Ref_CmdResult::ALREADY_HARVEST_HEART);

    UserHarvestFriendHeart heart;
    heart.friendId = req.ownerId;
    heart.friendFieldObjectId = req.fieldObjectId;
    heart.heartCnt = data.heart < limits.USER_HEART_MAX() ? 1 : 0;  // a full wallet takes no more
    // Recorded even if heartCnt is 0. With a full wallet the heart is still used up and counts
    // towards both daily limits, but the balance doesn't change.
    record.heartsToday.push_back(heart);
    // If the limit per friend were 5 and two hearts had been taken before, todayHeartCount would
    // become 3 while the home has more hearts, and 5 if this was the last one.
    NimboSocialContents& about = record.about[req.ownerId];
    // If the home has no hearts left, pretends that the player has taken all of today's hearts from this host. The game
    // then hides the host's heart mark.
    about.todayHeartCount =
        HasHeartLeft(host, req.ownerId, record) ? int32_t(taken) + 1 : limits.DAILY_HEART_BALLOON_MAX_PER_FRIEND();
    about.heartTime = context.now.ToUnixMilliseconds();
    ++data.heartCount;
    // Adds 0 or 1, and 1 only below the maximum, so this step can't lift the balance above
    // USER_HEART_MAX.
    data.heart += heart.heartCnt;

    HarvestHeartRes res;
    res.heartCountOnToday = data.heartCount;
    res.harvestHeartInfo = heart;
    Note(context, Ref_StepType::GET_HEART);
    res.money = GetMoney(data);
    res.stackItemInventory.Make();
    return res;
}

const Rules rules{VisitToOtherHome, GetVisitHistory, HarvestHeart};

}  // namespace
