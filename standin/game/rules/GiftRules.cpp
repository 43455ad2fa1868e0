// Lets players buy gifts for each other. The gifts arrive by mail.
#include "generated/data/DBC_PresentShopInfo.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/net/player.h"
#include "generated/net/shop.h"
#include "standin/game/Checks.h"
#include "standin/game/Day.h"
#include "standin/game/people/Friends.h"
#include "standin/game/people/Neighbours.h"
#include "standin/game/people/SecondVillage.h"
#include "standin/game/player/Mails.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/StandInGameServer.h"

// Keeps what a player has sent, for two uses: GetPresentHistory shows it page by page, and
// AwaitThanks searches it for earlier gifts of the day. BuyPresentGoods checks the present and the
// receiver, takes the money, sends the mails, arranges a possible gift in return, and only then
// adds the new entry. That order matters, since the entry would otherwise look like an earlier
// gift.
struct GiftRecord {
    List<UserPresentHistory> sent;  // the newest first
    RECORD_TYPE(GiftRecord)
};
DESCRIBE(GiftRecord, void, FIELD(sent))

namespace {

constexpr size_t longestMessage = 30;
// The most entries that one history request may ask for.
constexpr int32_t largestPage = 100;
constexpr int32_t thanksId = 8;  // the present that a made-up player gives in return

// A block by the receiver outweighs the setting, even between friends. A presentAllowType other
// than the two named here means that nothing is accepted.
bool Accepts(const RequestContext& context, const UserProfile& receiver) {
    if (Blocks(context, receiver.playerId, context.player.playerId)) return false;
    return receiver.presentAllowType == UserBriefProfile::PRESENT_ALL_ALLOW ||
           (receiver.presentAllowType == UserBriefProfile::PRESENT_FRIENDS_ALLOW &&
            AreFriends(context, receiver.playerId, context.player.playerId));
}

bool IsOnSale(const DBC_PresentShopInfo& present, Date now) {
    // A date that can't be parsed leaves its side of the period open: with a start but no end, the
    // sale goes on indefinitely. Both limits are inclusive and are compared with Korean time,
    // while now is in UTC.
    const std::optional<Date> start = Date::Parse(present.StartDate), end = Date::Parse(present.EndDate);
    return present.SaleGroup == 0 && (!start || *start <= now.UtcToKorean()) && (!end || now.UtcToKorean() <= *end);
}

// A made-up receiver gives something in return, but only once a day. Otherwise, players could live on such gifts.
void AwaitThanks(RequestContext& context, const Text& receiverId) {
    const int64_t today = StartOfDay(context.now);
    const bool isThanked = std::ranges::any_of(context.player.Own<GiftRecord>().sent, [&](const auto& gift) {
        return gift.receiverId == receiverId && gift.regTime >= today;
    });
    // Real receivers answer for themselves. The last condition stops two made-up players from
    // thanking each other without end, since each gift in return is itself a purchase.
    if (isThanked || !IsMadeUp(receiverId) || IsMadeUp(context.player.playerId)) return;
    BuyPresentGoodsReq thanks;
    thanks.presentShopId = thanksId;
    thanks.receiverId = context.player.playerId;
    // The gift in return is an ordinary request by the receiver, carried out half an hour later.
    context.server.ActAt(context.now + std::chrono::minutes(30), receiverId, thanks);
}

// The present goes to the receiver's mailbox and the bonus, if there is one, to the buyer's. This
// is why the first mail uses the receiver's context and the second the buyer's.
void Deliver(RequestContext& context, const DBC_PresentShopInfo& present, const BuyPresentGoodsReq& req) {
    RequestContext theirs = context.For(RequirePlayer(context, req.receiverId));
    SendMail(theirs, {.body = req.presentMessage,
                      .itemId = present.PresentItemId,
                      .quantity = present.PresentItemValue,
                      .about = AboutSender(Ref_MailBox::Mailbox_FriendPresent_Get, *context.player.info->profile)});
    // The request belongs to the buyer, so the change to the other player's state has to be
    // reported separately.
    context.players.MarkChanged(theirs.player);
    if (present.BonusItemId == 0) return;
    SendMail(context, {.itemId = present.BonusItemId,
                       .quantity = present.BonusItemValue,
                       .about = AboutKind(Ref_MailBox::Mailbox_FriendPresent_Bonus_Get)});
}

BuyPresentGoodsRes BuyPresentGoods(RequestContext& context, const BuyPresentGoodsReq& req) {
    Require(bool(context.player.info));
    if (!req.presentMessage.empty()) RequireText(req.presentMessage, longestMessage);
    const Row<DBC_PresentShopInfo> present = DBC_PresentShopInfo::GetData(req.presentShopId, false);
    const std::optional<UserProfile> receiver = FindProfile(context, req.receiverId);
    // Made-up players may also give presents that the shop doesn't show.
    const bool isForSale = present && (present->IsShow || IsMadeUp(context.player.playerId));
    // The order of the conditions matters: present and receiver are dereferenced only after the
    // earlier ones have shown that they exist. Gifts to oneself are refused as well.
    if (!isForSale || !IsOnSale(*present, context.now) || !receiver || req.receiverId == context.player.playerId ||
        !Accepts(context, *receiver))
        throw Refusal{Ref_CmdResult::PRESENT_SHOP_BUY_FAILED};
    RefuseUnless(MayPay(context.player, req.receiverId), Ref_CmdResult::OPEN_CONDITION_FAIL);
    UserGameData& wallet = *context.player.info->gameData;
    Charge(wallet, Ref_PriceType(present->BuyPriceType), present->BuyPriceValue);
    Deliver(context, *present, req);
    // Must run before the new entry joins the history. Otherwise this gift would count as one
    // already sent today, and no receiver would ever give anything in return.
    AwaitThanks(context, req.receiverId);

    List<UserPresentHistory>& sent = context.player.Own<GiftRecord>().sent;
    UserPresentHistory entry;
    // Numbers run from 1 by the length of the list: after two gifts the next gets 3. Inserting at
    // the front keeps the newest first.
    entry.seq = std::ssize(sent) + 1;
    entry.presentShopId = req.presentShopId;
    entry.senderId = context.player.playerId;
    entry.receiverId = req.receiverId;
    entry.message = req.presentMessage;
    entry.regTime = context.now.ToUnixMilliseconds();
    sent.insert(sent.begin(), entry);

    BuyPresentGoodsRes res;
    res.presentShopId = req.presentShopId;
    res.userMoney = GetMoney(wallet);
    return res;
}

GetPresentHistoryRes GetPresentHistory(RequestContext& context, const GetPresentHistoryReq& req) {
    Require(req.offset >= 0 && req.limit > 0 && req.limit <= largestPage);
    const List<UserPresentHistory>& sent = context.player.Own<GiftRecord>().sent;
    GetPresentHistoryRes res;
    // With 25 gifts, an offset of 20 and a limit of 10, this returns entries 20 to 24. An offset
    // past the end returns none. The offset was checked to be non-negative, so its conversion to
    // size_t can't turn it into a huge number.
    for (size_t i = req.offset; i < std::min(sent.size(), size_t(req.offset) + req.limit); ++i) {
        res.histories.push_back(sent[i]);
        // A gift stays in the history even if its receiver's profile can't be found; only the
        // profile is left out.
        if (const std::optional<UserProfile> receiver = FindProfile(context, sent[i].receiverId))
            res.receiverProfileInfo.Set(sent[i].receiverId, *receiver);
    }
    return res;
}

const Rules rules{BuyPresentGoods, GetPresentHistory};

}  // namespace
