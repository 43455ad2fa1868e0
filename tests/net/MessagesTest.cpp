// Messages must match the server's format exactly, even where it has misspelt names. There is one sample for each kind
// of member.
#include "generated/net/chat.h"
#include "generated/net/farming.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/quest.h"
#include "generated/net/requestboard.h"
#include "generated/net/reward.h"
#include "generated/net/session.h"
#include "generated/net/shop.h"
#include "net/VtNetFunction.h"

namespace {

// Reads the body into a REQ and writes it again. If REQ lacked a member or had a wrong type, the text would differ.
template <class REQ>
void ExpectSent(const std::string& address, const std::string& body) {
    REQ req = VtNetFunction::ToObject<REQ>(body).value();
    JsonWriter sent;
    JsonMapper::ToRequestJson(JsonMapper::MakeChildObjectDic(TypeOf<REQ>(), &req), sent);
    // The whole text is compared, so the order of the members, an explicit null and the form of a
    // number count as much as the values. A sample must list its members in the order in which the
    // request writes them.
    EXPECT_EQ(sent.ToString(), body);
    EXPECT_EQ(req.GetUrl(), address);
}

// The opposite direction: a reply is parsed into a RES and written again, so a member that RES
// lacks would be missing from the second text.
template <class RES>
void ExpectRead(const std::string& data) {
    std::optional<RES> res = JsonMapper::ReadReply<RES>(data);
    // A reply that can't be read becomes "lost", which equals none of the samples. The test then
    // fails with a readable difference, and the empty optional isn't dereferenced.
    EXPECT_EQ(res ? VtNetFunction::ToJson(*res) : "lost", data);
}

}  // namespace

TEST(Messages, RequestsTravelAsTheServerKnowsThem) {
    ExpectSent<CancelJoinGuildReq>("velmora_game://v1/guild/join/cancle", R"({"requestTime":101000000000000000})");
    // The id 5000000000 is above the 32-bit limit of 4294967295, so it must be held in 64 bits.
    // The password has to stay a list of numbers.
    ExpectSent<EatFoodReq>(
        "velmora_game://v1/field/food/eat",
        R"({"ownerId":"a","fieldObjectId":5000000000,"password":[1,2],"ignorePassword":true,"requestTime":1})");
    ExpectSent<SellItemReq>("velmora_game://v1/shop/sell/item",
                            R"({"sellUniqItems":[5000000000],"sellStackItems":{"20010":3},"requestTime":1})");
    ExpectSent<GetSquareRequestsReq>("velmora_game://v1/request/getSquareRequests",
                                     R"({"squarePlayerIds":["a","b"],"requestTime":1})");
    ExpectSent<DoQuestReq>("velmora_game://v1/quest/doQuest", R"({"stepId":7,"type":"showCutscene","requestTime":1})");
    ExpectSent<SetEtcDataReq>("velmora_game://v1/user/setEtcData",
                              R"({"key1":"ShopNewTag","key2Values":{"101":"1"},"requestTime":1})");
    // The Korean letter must be written as it is, without an escape, and the nested properties
    // must keep 1 as a whole number beside 0.5.
    ExpectSent<ChannelJoin2Req>(
        "velmora_chat2://v1/chat/channel/join",
        R"({"channelId":5000000000,"locationX":1,"locationY":2,"nickname":"별","properties":{"a":{"b":[1,0.5]}},"requestTime":1})");
    // Members without a value are sent as null and aren't left out.
    ExpectSent<SendAction2Req>("velmora_chat2://v1/chat/send/action",
                               R"({"channelId":1,"type":"Move","location":{"locationX":1,"locationY":2,"path":"1,2"},)"
                               R"("objectId":null,"emotionId":null,"targetPlayerId":null,"requestTime":1})");
    // A request inside another request is sent with its own address, in the member "Url".
    ExpectSent<ExchangeItemsReq>("velmora_game://v1/item/multi_exchange",
                                 R"({"reqList":[{"itemId":1,"dressroomItemId":5000000000,"count":2,"requestTime":0,)"
                                 R"("Url":"velmora_game://v1/item/exchange"}],"requestTime":1})");
    // A request type can have no address at all, and GetUrl then gives an empty text.
    EXPECT_EQ(ChangeFieldReq().GetUrl(), "");
}

TEST(Messages, RepliesAreReadAsTheServerSendsThem) {
    // Null and empty are different here: in `fieldObjects`, `added` is null while `updated` is an
    // empty map, and both must come back as they were.
    ExpectRead<FieldEditRes>(
        R"({"fieldSeq":1,"userField":null,"money":{"gold":5000000000,"heart":1,"starJewel":2,"cashFree":3,"cashPay":4,)"
        R"("mPoint":5,"dBadge":6},"decoInfo":{"usedDecoPoint":1,"totalTileCount":2,"filledTileCount":3,)"
        R"("decoBonusRate":4,"maxDecoPoint":5,"fieldComplexity":0.5,"currentDecoPoint":6},)"
        R"("stackItemInventory":{"added":{"20010":{"grade":1,"count":3,"id":0,"itemId":20010}},"updated":null,)"
        R"("removed":[20011]},"fieldObjects":{"added":null,"updated":{},"removed":[5000000000]},)"
        R"("changeSkin":[{"zoneSeq":1,"type":1,"skinItemId":3}]})");
    // In spite of its name, `reservedFarmDataList` is a map from an id to a list. Its key is above
    // 32 bits too.
    ExpectRead<UserFieldData>(
        R"({"playerId":"a","fields":[],"zones":null,"velmoraFieldObjects":null,"userFarmSlotDataMap":{"5000000000":)"
        R"({"userFieldObjectId":5000000000,"farmSlotId":1,"farmSlotIndex":2,"slotSize":3}},)"
        R"("reservedFarmDataList":{"5000000000":[]}})");
    // `delta` can be negative and below -2147483648, so it needs a signed 64-bit type.
    ExpectRead<ResourceResult>(
        R"({"changingMoneyInfoMap":{"1":{"priceType":1,"delta":-5000000000,"reason":null,"targetNpcId":3}},)"
        R"("deltaExp":1,"deltaNpcGF":2,"npcId":3})");
    ExpectRead<GetEtcDataMapRes>(
        R"({"userEtcDataMap":{"GameOption":[{"seq":5000000000,"playerId":"a","key1":"GameOption","key2":"Json","val":""}]}})");
    ExpectRead<UserInfoDto>(
        R"({"gameData":null,"currentSlotCountOfStackItemInventory":1,"stackItemInventory":null,"dressroomItems":null,)"
        R"("itemCountOnField":[{"a":1}],"userTutorials":null})");
    // The property "a" holds the text "{}", which must stay a text and not turn into a map, while
    // "b" holds real nested lists.
    ExpectRead<PlayerInfo2>(
        R"({"nickname":"별","properties":{"a":"{}","b":[[1]]},"joinTime":5000000000,"location":null,)"
        R"("playerId":"a","channelId":1,"sessionId":"s","sessionAddress":"t","modifyTime":2})");
}
