// The functions that open the window for a post about an event in the game, and fill in the post's data.
#include "engine/base/JsonMapper.h"
#include "game/dress/CDChar.h"
#include "game/hud/CDHudDisplay.h"
#include "game/items/boxes/VtUIWindowTreasureBox.h"
#include "game/player/CDUser.h"
#include "game/player/Saturate.h"
#include "game/player/VtUtilOpenContents.h"
#include "game/quest/board/CDRequestItem.h"
#include "game/shop/market/MarketSale.h"
#include "game/timeline/write/VtUIWindowTimelineWrite.h"
#include "generated/enums/Ref_OpenType.h"
#include "generated/net/feeds.h"
#include "generated/net/market.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "ui/window/VtUIMode.h"

namespace {

// Gives the JSON that level, zone, upgrade and craft posts carry as value2.
std::string ToFeed(const std::vector<ContentInfo>& contents) {
    GameFeed_OpenContent opened;
    opened.ContentInfoList.assign(contents.begin(), contents.end());
    return JsonMapper::ToJson(opened);
}

}  // namespace

// The level goes into value1 and so into GetPurpose, which means that text left unsent for level
// 12 does not turn up in a post about level 13.
void VtUIWindowTimelineWrite::SetGameFeedWrite_Levelup(Ref_GameFeed kind, int32_t level) {
    std::vector<ContentInfo> opened;
    VtUtil::FindOpenContents(Ref_OpenType::USERLEVEL, opened, level, 0, true);
    SetGameFeedWrite(kind, std::to_string(level), ToFeed(opened));
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_ZoneOpen(Ref_GameFeed kind, int32_t zoneId) {
    // No opened contents are listed for a zone, but value2 keeps the same JSON form as in a level
    // post.
    SetGameFeedWrite(kind, std::to_string(zoneId), ToFeed({}));
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Achieve(Ref_GameFeed kind, int32_t achieveId) {
    // The id says everything here, so value2 stays empty.
    SetGameFeedWrite(kind, std::to_string(achieveId), {});
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Upgrade(Ref_GameFeed kind, int32_t itemId,
                                                       const std::vector<ContentInfo>& list) {
    SetGameFeedWrite(kind, std::to_string(itemId), ToFeed(list));
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Craft(Ref_GameFeed kind, int32_t itemId,
                                                     const std::vector<ContentInfo>& list) {
    SetGameFeedWrite(kind, std::to_string(itemId), ToFeed(list));
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Dye(Ref_GameFeed kind, int32_t itemId,
                                                   const GameFeed_DyeColor& dyeColor) {
    SetGameFeedWrite(kind, std::to_string(itemId), JsonMapper::ToJson(dyeColor));
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Avatar(Ref_GameFeed kind) {
    const CDUser* me = CDUser::Mine();
    // Without a user there is no outfit to describe, and the window stays closed.
    if (!me) return;
    // With an empty value1, all posts of this kind share one purpose, so unsent text survives a
    // change of clothes.
    SetGameFeedWrite(kind, {}, JsonMapper::ToJson(me->Char->GetGameFeedAvatar()));
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_LuckBox_Nimbo(Ref_GameFeed kind, int32_t luckyBoxId,
                                                             const List<int32_t>& goodsIds) {
    GameFeed_LuckBox prizes;
    prizes.LBGoodsIDs = goodsIds;
    SetGameFeedWrite(kind, std::to_string(luckyBoxId), JsonMapper::ToJson(prizes));
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Box(Ref_GameFeed kind, const List<Reward>& rewards) {
    const VtUIWindowTreasureBox* box = VtUIMode::WindowTreaseurBox();
    GameFeed_Box found;
    found.GivenRewards = rewards;
    // The rewards come from the caller, but the box's id is known only to the window that showed
    // it. Without that window the id is 0, and the post opens all the same.
    SetGameFeedWrite(kind, std::to_string(box ? box->GetItemId() : 0), JsonMapper::ToJson(found));
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Request(Ref_GameFeed kind, const CDRequestItem& request) {
    GameFeed_Request wanted;
    wanted.ItemID = request.ItemId();
    // A reward beyond the int32 range stops at the limit instead of wrapping round, so
    // 3,000,000,000 becomes 2,147,483,647.
    wanted.ItemPrictValue = SaturateToInt32(request.RewardValue());
    wanted.ItemCount = request.ItemCount();
    // UserRequest takes precedence over LocalRequest, whose numeric key is turned into text. With
    // neither, the id is empty and the post still opens.
    const Text id = request.UserRequest    ? request.UserRequest->id
                    : request.LocalRequest ? Text(std::to_string(request.LocalRequest->UniqueKey))
                                           : Text("");
    SetGameFeedWrite(kind, id, JsonMapper::ToJson(wanted));
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Market_Nimbo(Ref_GameFeed kind, const UserMarketSale& sale) {
    // Both market functions convert through MarketSale, so value2 has the same form for either
    // source. Only the id differs: the dressroom item here, the market item's UniqueKey in the
    // function below.
    SetGameFeedWrite(kind, std::to_string(sale.dressroomItemId), JsonMapper::ToJson(MarketSale(sale).ToFeed()));
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Market(Ref_GameFeed kind, const CDMarketItem& marketItem) {
    SetGameFeedWrite(kind, std::to_string(marketItem.UniqueKey), JsonMapper::ToJson(MarketSale(marketItem).ToFeed()));
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Food(Ref_GameFeed kind, int32_t itemId, int32_t count) {
    // The count is not stored in value1 or value2. It is passed on to Prepare, which uses it only
    // for the tags.
    SetGameFeedWrite(kind, std::to_string(itemId), {}, count);
}

void VtUIWindowTimelineWrite::SetGameFeedWrite_Square_Nimbo(Ref_GameFeed kind, int64_t channel) {
    const CDHudDisplay* hud = CDHudDisplay::Get();
    // Without the HUD the post still carries the channel, just without the name of the square.
    SetGameFeedWrite(kind, std::to_string(channel), hud ? hud->SquareFieldName() : Text(""));
}
