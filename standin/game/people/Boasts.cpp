/*
 * Builds one game feed post from a fixed table of templates. MakeBoast takes the row that the turn
 * selects, copies it into the request and then replaces the values that depend on the writer, such
 * as the level, a dish or a market sale. If the writer has no dish, wish or zone to tell of, it
 * drops the half-filled post and starts again with the next turn. The tags come last, because
 * GetTags reads the item id from the finished gameFeedValue1.
 */
#include "standin/game/people/Boasts.h"

#include "data/rules/HashTags.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/enums/Type_FieldType.h"
#include "generated/net/feeds.h"
#include "generated/net/field.h"
#include "generated/net/market.h"
#include "generated/net/requestboard.h"
#include "generated/net/timeline.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/player/DressRoom.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/trade/Market.h"

namespace {

using enum Ref_GameFeed;

// These posts have the values that a player's game would send. MakeBoast fills in the values that depend on the writer.
constexpr struct {
    // value1 and value2 become gameFeedValue1 and gameFeedValue2. An empty string here is either
    // filled in later by MakeBoast or sent as it is. The order of the rows matters: the rows after
    // FOOD, REQUEST and ZONEOPEN are of kinds that MakeBoast never skips, so it moves on by one
    // row at most.
    Ref_GameFeed kind;
    const char *tags, *picture, *value1, *value2;
} boasts[] = {
    {FIELD_, "MyHome", "view_garden.png", "", ""},
    {AVATAR, "OOTD", "", "", ""},
    {CRAFT, "", "", "4003", R"({"ContentInfoList":[{"ID":1038,"Type":2}]})"},
    {LUCKYBOX, "Lucky", "", "2", R"({"LBGoodsIDs":[17,16,14,11]})"},
    {MARKET, "Market", "", "", ""},
    {LEVELUP, "LevelUp", "", "", R"({"ContentInfoList":[{"ID":4102,"Type":0},{"ID":831,"Type":1},{"ID":6,"Type":3}]})"},
    {FOOD, "Yummy", "", "", ""},
    {FIELD_, "MyHome,Sunset", "view_evening.png", "", ""},
    {DYE, "", "", "7002", R"({"SkinColorAId":115,"SkinColorBId":120,"ColorId":120})"},
    {REQUEST, "HelpMe", "", "", ""},
    {ACHIEVEMENT, "", "", "", ""},
    {BOX, "Surprise", "", "6064",
     R"({"GivenRewards":[{"rewardType":5,"itemId":1041,"itemCnt":2},{"rewardType":6,"gfNpcId":4,"gfValue":10}]})"},
    {GUILD, "MyGuild", "view_hall.png", "", ""},
    {ZONEOPEN, "NewLand", "", "", R"({"ContentInfoList":[]})"},
    {UPGRADE, "", "", "4502", R"({"ContentInfoList":[{"ID":4007,"Type":4}]})"},
    {FIELD_, "MyHome,Cosy", "view_room.png", "", ""},
    {CHATCHANNEL, "LetsPlay,Square", "", "1", ""}};

// Returns the post's tags. If the post is about an item, adds the item's name.
Text GetTags(const WriteGameFeedArticleReq& post, bool isAboutItem) {
    // Here gameFeedValue1 holds an item id as text, for example "4003" in the CRAFT row. An id
    // without a row in the table adds no name.
    const Row<DBC_ItemData> item =
        isAboutItem ? DBC_ItemData::GetData(std::atoi(post.gameFeedValue1.c_str()), true) : nullptr;
    const Text name = item ? Text(HashTags::FromName(item->GetName())) : Text("");
    // The comma is added only between two parts that aren't empty. FOOD gives "Yummy,<name>",
    // while CRAFT has no tags of its own and gives the name alone.
    return post.gameFeedTags + (post.gameFeedTags.empty() || name.empty() ? "" : ",") + name;
}

// Returns the name of the first field in the table that is both marked as the first square and of
// the type Square, or an empty text if there is none.
Text NameSquare() {
    for (const Row<DBC_FieldList> field : DBC_FieldList::GetAll())
        if (field->isFirstSquare && field->FieldType == Type_FieldType::Square) return field->GetName();
    return "";
}

// Returns the item id of a dish in the writer's home, or 0 if there is none.
int32_t FindDish(const PlayerState& writer) {
    // The first eatable object in the list wins. writer.fields must be set, as it isn't checked
    // here.
    for (const UserFieldObject& object : writer.fields->velmoraFieldObjects) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.itemId, true);
        if (item && item->Eatable) return item->ItemId;
    }
    return 0;
}

// DescribeWish and DescribeZone return false if the writer has nothing to tell. This is also the case if the writer's
// home hasn't been made yet.

bool DescribeWish(const PlayerState& writer, WriteGameFeedArticleReq& post) {
    // Tells of the writer's first request, but only if an object that links to the request board
    // stands in their home.
    const auto isBoard = [](const UserFieldObject& object) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(object.itemId, true);
        return item && item->UiLinkType == Ref_UiLinkType::REQUESTBOARD;
    };
    const UserPlayerRequest* request = writer.requests ? writer.requests->myRequests.At(0) : nullptr;
    if (!request || !writer.fields || std::ranges::none_of(writer.fields->velmoraFieldObjects, isBoard)) return false;
    GameFeed_Request wish;
    wish.ItemID = request->itemId;
    wish.ItemCount = request->itemCount;
    // The price is that of the whole request: 3 items at 50 each give 150.
    wish.ItemPrictValue = int32_t(request->unitPrice * request->itemCount);
    post.gameFeedValue1 = request->id;
    post.gameFeedValue2 = JsonMapper::ToJson(wish);
    return true;
}

// Tells of the last zone in the writer's list. Returns false for a zone whose price types include
// DEFAULT. gameFeedValue1 is already set by then, which does no harm because MakeBoast drops the
// post.
bool DescribeZone(const PlayerState& writer, WriteGameFeedArticleReq& post) {
    if (!writer.fields || writer.fields->zones.empty()) return false;
    const int32_t zoneId = writer.fields->zones.back().zoneId;
    post.gameFeedValue1 = std::to_string(zoneId);
    return !DBC_ZoneList::GetData(zoneId, true)->BuyPriceTypeArray.Contains(Ref_PriceType::DEFAULT);
}

// Describes the first sale of the writer's stall, with the price of the whole lot. With an empty
// stall the post is still made, and gameFeedValue2 keeps the empty text from the table.
void DescribeSale(RequestContext& context, const PlayerState& writer, WriteGameFeedArticleReq& post) {
    const List<UserMarketSale> stall = GetStall(context, writer);
    if (stall.empty()) return;
    const UserMarketSale& sale = stall.front();
    GameFeed_Market offer;
    offer.ItemID = sale.itemId;
    offer.ItemCount = sale.itemCount;
    offer.ItemPrictValue = int32_t(sale.itemPrice * sale.itemCount);
    offer.SkinColorAId = sale.skinColorIdA;
    offer.SkinColorBId = sale.skinColorIdB;
    post.gameFeedValue2 = JsonMapper::ToJson(offer);
}

}  // namespace

WriteGameFeedArticleReq MakeBoast(RequestContext& context, const Text& writerId, size_t turn) {
    // The table has 17 rows and the turn wraps around: turn 20 gives row 20 % 17 = 3, LUCKYBOX.
    const auto& [kind, tags, picture, value1, value2] = boasts[turn % std::size(boasts)];
    WriteGameFeedArticleReq post;
    post.gameFeedType = int32_t(kind);
    post.gameFeedTags = tags;
    post.imageUrl = picture;
    post.gameFeedValue1 = value1;
    post.gameFeedValue2 = value2;
    if (kind == LEVELUP) post.gameFeedValue1 = std::to_string(FindProfile(context, writerId)->level);
    if (kind == ACHIEVEMENT) post.gameFeedValue1 = std::to_string(FindProfile(context, writerId)->titleId);
    if (kind == AVATAR) post.gameFeedValue2 = JsonMapper::ToJson(DescribeLook(*RequirePlayer(context, writerId).info));
    if (kind == FOOD) {
        const int32_t dish = FindDish(RequirePlayer(context, writerId));
        // Starting again builds a new post, so nothing of the FOOD row remains: turn 6 becomes
        // turn 7, a FIELD_ post.
        if (dish == 0) return MakeBoast(context, writerId, turn + 1);  // the writer's home has no dish
        post.gameFeedValue1 = std::to_string(dish);
    }
    // The parts of this state may be null, which DescribeWish and DescribeZone check themselves.
    const PlayerState& writer = context.players.Get(writerId);
    if ((kind == REQUEST && !DescribeWish(writer, post)) || (kind == ZONEOPEN && !DescribeZone(writer, post)))
        return MakeBoast(context, writerId, turn + 1);
    if (kind == CHATCHANNEL) post.gameFeedValue2 = NameSquare();
    if (kind == MARKET) DescribeSale(context, RequirePlayer(context, writerId), post);
    // These are the kinds whose gameFeedValue1 is an item id. Leave out the others: the "2" of
    // LUCKYBOX or a level would be looked up as an item.
    post.gameFeedTags = GetTags(post, kind == CRAFT || kind == DYE || kind == UPGRADE || kind == FOOD || kind == BOX);
    return post;
}
