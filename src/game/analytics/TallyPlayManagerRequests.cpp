// The analytics reports about the request board.
#include "engine/base/Format.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/player/CDUser.h"
#include "game/quest/board/CDRequest.h"
#include "game/quest/board/CDRequestItem.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_RequestData.h"
#include "generated/enums/TPEntity.h"
#include "generated/enums/TPQuestStatus.h"
#include "generated/net/player.h"

namespace {

constexpr const char* quest_category_slug_board = "의뢰 게시판";
constexpr const char* where_to_category_slug_request_ready = "의뢰등록";
constexpr const char* from_category_slug_request_cancel = "의뢰취소";
constexpr const char* where_to_category_slug_request_share = "광고하기";
constexpr const char* where_to_slug_quest_delivery = "납품하기";

// Accepting, giving up and delivering a request build the quest's name here, so the reports about
// one request agree as long as the requester's name, the item and the count do. For the requester
// Player1, the item Apple and a count of 3, the result is "Player1 Apple 3개 의뢰".
std::string GetQuestSlug(const std::string& nickname, const DBC_ItemData& item, int32_t itemCount) {
    return Format("{0} {1} {2}개 의뢰", nickname, TallyPlayManager::GetTPGameDataName(&item), itemCount);
}

// The name of the player or NPC who made a request. If the name is unknown, the request isn't reported.
std::optional<std::string> GetRequester(const CDRequestItem& request) {
    // A friend's name needs `nimboFriendInfo`, and an NPC's name needs two lookups, from the
    // request's row to the NPC's row. A gap in either gives an empty result, and so does a type
    // without a case here.
    switch (request.RequestType) {
        case eRequestType::Me:
            return CDUser::MyNickName();
        case eRequestType::Friend:
            if (request.nimboFriendInfo) return request.nimboFriendInfo->nickname();
            return {};
        case eRequestType::Npc: {
            const Row<DBC_RequestData> row = request.NpcRequestData();
            const Row<DBC_NpcData> npc = row ? DBC_NpcData::GetData(row->NpcId, true) : nullptr;
            if (npc) return npc->GetNpcName();
            return {};
        }
        default:
            return {};
    }
}

// The item's name is the slug, so the category alone tells a registered, a cancelled and a shared
// request for the same item apart.
TPSource ItemSource(const char* category, const DBC_ItemData& item) {
    return {TPEntity::PlayQuest, category, TallyPlayManager::GetTPGameDataName(&item)};
}

}  // namespace

void TallyPlayManager::TPStashSquare_ReadyUserRequest(const UserPlayerRequest& playerRequest,
                                                      const UserMoney& adjustMoney) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(playerRequest.itemId, true);
    if (!item) return;
    TPStash_UseCurrency(adjustMoney, ItemSource(where_to_category_slug_request_ready, *item));
    UploadData();
}

void TallyPlayManager::TPStashPet_MyRequestCancel(const UserPlayerRequest& myPlayerRequest,
                                                  const UserMoney& adjustMoney) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(myPlayerRequest.itemId, true);
    if (!item) return;
    // Cancelling gives money back, so this mirrors the report for registering a request, but as a
    // gain.
    TPStash_GetCurrency(adjustMoney, ItemSource(from_category_slug_request_cancel, *item));
    UploadData();
}

void TallyPlayManager::TPStashPet_RequestAccept(const CDRequestItem& requestItem) {
    StashRequest(requestItem, TPQuestStatus::Accept);
}

void TallyPlayManager::TPStashPet_RequestGiveUp(const CDRequestItem& requestItem) {
    StashRequest(requestItem, TPQuestStatus::Abandon);
}

void TallyPlayManager::TPStashPet_ShareTimelineRequest(Ref_PriceType priceType, int32_t priceValue,
                                                       const Text& requestId) {
    const CDRequest::Item* request = CDRequest::Get()->NimboMyRequests.Find(requestId);
    // Without a known request, `item` is null too, and the method goes on to a bare upload with no
    // payment stashed. A known request whose item has no row stops at the next line instead.
    const Row<DBC_ItemData> item = request ? DBC_ItemData::GetData((*request)->ItemId(), true) : nullptr;
    if (request && !item) return;
    if (item)
        TPStash_UseCurrencyByPriceType(priceType, float(priceValue),
                                       ItemSource(where_to_category_slug_request_share, *item));
    UploadData();
}

// The item and the requester are both looked up before the check, so nothing is stashed unless the
// quest's name can be built completely.
void TallyPlayManager::StashRequest(const CDRequestItem& request, TPQuestStatus status) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(request.ItemId(), true);
    const std::optional<std::string> requester = GetRequester(request);
    if (!item || !requester) return;
    TPStash_PlayQuest(GetQuestSlug(*requester, *item, request.ItemCount()), status, quest_category_slug_board);
    UploadData();
}

void TallyPlayManager::TPStashSquare_FinishUserRequest(const AccomplishUserPlayerRequestRes& res,
                                                       const UserMoney& adjustMoney) {
    const UserPlayerRequest* request = res.completedPlayerRequest.Get();
    const auto requester = request ? CDFriend::Get()->GetNimboFriendInfo(request->requester) : nullptr;
    // Each lookup runs only if the one before it succeeded. A non-null `item` therefore proves
    // that `request` and `requester` can be dereferenced below. A requester for whom CDFriend has
    // no info leaves the delivery unreported.
    const Row<DBC_ItemData> item = requester ? DBC_ItemData::GetData(request->itemId, true) : nullptr;
    if (item) StashDelivery(requester->nickname(), *item, request->itemCount, adjustMoney);
}

void TallyPlayManager::TPStashSquare_FinishNPCRequest(const AccomplishUserNpcRequestRes& res,
                                                      const UserMoney& adjustMoney) {
    const Row<DBC_RequestData> request =
        res.completedNpcRequest ? DBC_RequestData::GetData(res.completedNpcRequest->requestDataId, true) : nullptr;
    // The item and the count come from the table row of the request. The response supplies just
    // the id of that row.
    const Row<DBC_ItemData> item = request ? DBC_ItemData::GetData(request->RequestItemId, true) : nullptr;
    const Row<DBC_NpcData> npc = request ? DBC_NpcData::GetData(request->NpcId, true) : nullptr;
    if (item && npc) StashDelivery(npc->GetNpcName(), *item, request->RequestItemValue, adjustMoney);
}

// The common end of both kinds of delivery: the quest is cleared, the delivered items leave the
// player and the money arrives. The money, and items of a usable type, carry the quest's name as
// their slug, which ties them to the cleared quest. Other items are dismissed without a source.
void TallyPlayManager::StashDelivery(const std::string& requester, const DBC_ItemData& item, int32_t count,
                                     const UserMoney& adjustMoney) {
    const std::string quest = GetQuestSlug(requester, item, count);
    const TPSource source{TPEntity::PlayQuest, where_to_slug_quest_delivery, quest};
    TPStash_PlayQuest(quest, TPQuestStatus::Clear, quest_category_slug_board);
    if (GetTPIsUsableItemType(GetTPItemType(&item)))
        TPStash_UseItem(item.ItemId, float(count), source);
    else
        TPStash_DismissItem(item.ItemId, float(count));
    TPStash_GetCurrency(adjustMoney, source);
    UploadData();
}
