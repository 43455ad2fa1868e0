// Mails: sending them, and taking the items attached to them. A request to take an item must name the right item and
// amount. Taking the item deletes the mail.
#include "core/collections/VtKeyGenerator.h"
#include "core/settings/VtServerConstants.h"
#include "data/rules/KnownItems.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_LevelTable.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_PushData.h"
#include "generated/net/items.h"
#include "generated/net/onlinepush.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/Belongings.h"
#include "standin/game/player/DressRoom.h"
#include "standin/game/player/Levels.h"
#include "standin/game/player/Mails.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/trade/Goods.h"

namespace {
struct ItemMembers {
    using Self = PzItem;
    static constexpr Member all[] = {FIELD(itemId),       FIELD(itemCode),   FIELD(quantity),
                                     FIELD(validityTime), FIELD(expiryTime), FIELD(state)};
};
struct MessageMembers {
    using Self = PzMessage;
    static constexpr Member all[] = {FIELD(messageId), FIELD(messageBoxId), FIELD(state), FIELD(senderId),
                                     FIELD(title),     FIELD(body),         FIELD(items), FIELD(resourceMap),
                                     FIELD(readTime),  FIELD(expiryTime)};
};
}  // namespace
constinit const Type PzItem_type = describe::Class<PzItem, void>("PzItem", ItemMembers::all);
constinit const Type PzMessage_type = describe::Class<PzMessage, void>("PzMessage", MessageMembers::all);

Value AboutKind(Ref_MailBox kind) {
    Value::Members about;
    about.Set("mailboxSendingType", int32_t(kind));
    return Value(about);
}

Value AboutSender(Ref_MailBox kind, const UserProfile& sender) {
    Value about = AboutKind(kind);
    about["senderNickname"] = std::string(sender.nickname);
    // The mailbox shows a friend's name only beside a photo.
    about["senderProfile"] = sender.profileUrl.empty() ? "photo_player.png" : std::string(sender.profileUrl);
    return about;
}

static Ref_MailBox KindOf(const NewMail& mail) {
    return mail.about.IsNone() ? Ref_MailBox() : Ref_MailBox(mail.about["mailboxSendingType"].ToInt());
}

// Whether a mail brings things that already belong to the player, such as items that didn't fit into the bag.
static bool IsOwned(Ref_MailBox kind) {
    using enum Ref_MailBox;
    return kind == Mailbox_Request || kind == Mailbox_Inven_Fail || kind == Mailbox_Dressroom_Fail ||
           kind == PetReward_DefaultItem || kind == PetReward_RareItem;
}

static void Store(RequestContext& context, const NewMail& mail) {
    PzMessage message;
    message.messageId = std::to_string(VtKeyGenerator::Instance().NewKey());
    const Ref_MailBox kind = KindOf(mail);
    // When the system's mailbox is full, its oldest mails are deleted. So the player's own things don't go there.
    const bool isAdmin = mail.about.IsNone() || IsOwned(kind) || kind == Ref_MailBox::Mailbox_FriendPresent_Get ||
                         kind == Ref_MailBox::Mailbox_LaunchingPromotion;
    message.messageBoxId = isAdmin ? "adminMailBox" : "systemMailBox";
    message.senderId = isAdmin ? "admin" : "";
    message.body = mail.body;
    message.resourceMap = mail.about;
    if (!IsOwned(kind)) message.expiryTime = (context.now + std::chrono::days(30)).ToUnixMilliseconds();
    message.items = List<PzItem>::Empty();
    if (mail.itemId) message.items.push_back({.itemCode = std::to_string(mail.itemId), .quantity = mail.quantity});
    context.player.mails.insert(context.player.mails.begin(), std::move(message));
}

void SendMail(RequestContext& context, const NewMail& mail) {
    Store(context, mail);
    VtOnlinePush_Post push;
    push.mailboxSendingType = std::to_string(int32_t(KindOf(mail)));
    context.PushOnline(context.player.playerId, Ref_PushData::POSTBOX_PUSH_NOTICE, push);
}

namespace {

// Gives items to the player, and records in the reply what the player has received.
class Grant {
public:
    Grant(RequestContext& context, AttachedBenefit& benefit)
        : context(context), info(*context.player.info), data(info.gameData.Make()), benefit(benefit) {}

    // Gives an item. Stackable items are also listed in `beside`, which may be null.
    void Add(int32_t itemId, int32_t amount, Dict<int32_t, UserStackItem>* beside) {
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
        AddingUserItemResult& added = benefit.addingUserItemResult.Make();
        added.itemId = itemId;
        added.itemCnt = amount;
        if (!item || AddAmount(*item, amount)) return;
        if (item->ItemType == Ref_ItemType::MONEYITEM) return Open(*item, amount, beside);
        if (item->IsUnique) {
            for (int32_t i = 0; i < amount; ++i) added.ids.push_back(StoreCloth(info, itemId).id);
            return;
        }
        AddStack(itemId, amount);
        if (beside) TellBeside(*beside, itemId, amount);
    }

private:
    void Change(Ref_PriceType priceType, int64_t delta) {
        if (delta == 0) return;
        ChangingMoneyInfo& change = benefit.addingUserItemResult->resourceResult.Make().changingMoneyInfoMap[priceType];
        change.priceType = priceType;
        change.delta += delta;
    }
    bool AddAmount(const DBC_ItemData& item, int32_t amount) {
        switch (item.ItemType) {
            case Ref_ItemType::GETGOLDITEM:
                Change(Ref_PriceType::GOLD, AddTo(data.gold, amount));
                return true;
            case Ref_ItemType::GETCASHITEM:
                Change(Ref_PriceType::CASH, AddTo(data.cashFree, amount));
                return true;
            case Ref_ItemType::GETHEARTITEM: {
                const int32_t before = data.heart;
                GiveHearts(data, amount);
                Change(Ref_PriceType::HEART, data.heart - before);
                return true;
            }
            case Ref_ItemType::GETMPOINTITEM:
                Change(Ref_PriceType::MPOINT, AddTo(data.mPoint, amount));
                return true;
            case Ref_ItemType::GETDBADGEITEM:
                Change(Ref_PriceType::DBADGE, AddTo(data.dBadge, amount));
                return true;
            case Ref_ItemType::GETSTARJEWEL:
                Change(Ref_PriceType::STARJEWEL, AddTo(data.starJewel, amount));
                return true;
            case Ref_ItemType::GETEXPITEM:
                GiveExp(context, amount);
                benefit.addingUserItemResult->resourceResult.Make().deltaExp = amount;
                return true;
            case Ref_ItemType::GETGFITEM: {
                AffectionOf(info, item.GFTargetNpcId).gfExp += amount;
                ResourceResult& told = benefit.addingUserItemResult->resourceResult.Make();
                told.npcId = item.GFTargetNpcId;
                told.deltaNpcGF = amount;
                return true;
            }
            default:
                return false;
        }
    }
    // Gives what is in a bundle: currencies and items.
    void Open(const DBC_ItemData& bundle, int32_t amount, Dict<int32_t, UserStackItem>* beside) {
        benefit.addingUserItemResult->resourceResult.Make();
        const auto add = [&](auto& balance, Ref_PriceType priceType, int64_t each) {
            Change(priceType, AddTo(balance, each * amount));
        };
        add(data.gold, Ref_PriceType::GOLD, bundle.GetGoldValue);
        add(data.heart, Ref_PriceType::HEART, bundle.GetHeartValue);
        add(data.starJewel, Ref_PriceType::STARJEWEL, bundle.GetStarJewelValue);
        add(data.cashPay, Ref_PriceType::CASH, bundle.GetPayCashValue);
        add(data.cashFree, Ref_PriceType::CASH, bundle.GetFreeCashValue);
        for (size_t i = 0; i < std::min(bundle.GetItemIdArray.size(), bundle.GetItemValueArray.size()); ++i) {
            AddStack(bundle.GetItemIdArray[i], bundle.GetItemValueArray[i] * amount);
            if (beside) TellBeside(*beside, bundle.GetItemIdArray[i], bundle.GetItemValueArray[i] * amount);
        }
    }
    void AddStack(int32_t itemId, int32_t amount) {
        UserStackItem& stack = info.stackItemInventory[itemId];
        stack.itemId = itemId;
        stack.count += amount;
    }
    // Tells the client, through `beside`, that the player gets an item. The client adds each `count` in `beside` to the
    // bag, so `count` is the amount received, not the player's total.
    static void TellBeside(Dict<int32_t, UserStackItem>& beside, int32_t itemId, int32_t amount) {
        UserStackItem& stack = beside[itemId];
        stack.itemId = itemId;
        stack.count += amount;
    }

    RequestContext& context;
    UserInfo& info;
    UserGameData& data;
    AttachedBenefit& benefit;
};

// Refuses a request that names the wrong item or amount for a mail. A missing mail is no error: it may have expired, or
// another device may have taken it.
void RequireAsInMail(const RequestContext& context, const Text& messageId, int32_t itemId, int32_t amount) {
    Require(!messageId.empty() && itemId > 0 && amount >= 0);
    const auto mail = std::ranges::find(context.player.mails, std::string(messageId), &PzMessage::messageId);
    if (mail == context.player.mails.end()) return;
    Require(!mail->items.empty() && mail->items[0].itemCode == std::to_string(itemId) &&
            mail->items[0].quantity == amount);
}

// Whether the wallet has room for a mail's hearts. The server checks this only when several mails are taken at once.
// For a single mail, the game asks the player whether to lose the hearts above the limit.
bool FitsWallet(const UserGameData& data, const PzItem& attached) {
    return attached.itemCode != std::to_string(VtNetConstants::HeartItem) ||
           data.heart + attached.quantity <= VtServerConstants::Get().USER_HEART_MAX();
}

// Whether the player can take a mail's items without owning more of them than allowed. The server checks this only when
// several mails are taken at once. For a single mail, the game itself checks it.
bool FitsLimit(const PlayerState& player, const PzItem& attached) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(std::atoi(attached.itemCode.c_str()), false);
    return !item || MayTake(player, *item, attached.quantity);
}

// Whether the bag has room for a mail's items. Money and bundles take no slot, so they always fit.
bool FitsBag(UserInfo& info, const PzItem& attached) {
    const int32_t itemId = std::atoi(attached.itemCode.c_str());
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    if (!item || !item->UseSlot) return true;
    if (item->IsUnique) return attached.quantity <= CountFreeDressSlots(info);
    Bag bag(info);
    bag.Add(itemId, int32_t(attached.quantity));
    return bag.HasSpace();
}

// Takes the item out of a mail, and the mail out of its mailbox.
AttachedBenefit Take(RequestContext& context, const Text& messageId, bool isAlone,
                     Dict<int32_t, UserStackItem>& beside) {
    AttachedBenefit benefit;
    benefit.messageId = messageId;
    List<PzMessage>& mails = context.player.mails;
    const auto mail = std::ranges::find(mails, std::string(messageId), &PzMessage::messageId);
    const bool isThere = mail != mails.end() && !mail->items.empty() &&
                         (mail->expiryTime == 0 || mail->expiryTime >= context.now.ToUnixMilliseconds());
    if (!isThere || !context.player.info ||
        (!isAlone &&
         !(FitsWallet(*context.player.info->gameData, mail->items[0]) && FitsLimit(context.player, mail->items[0])))) {
        benefit.state = AttachedBenefit::State::fail;
        return benefit;
    }
    if (!FitsBag(*context.player.info, mail->items[0])) {
        benefit.state = AttachedBenefit::State::notEnoughSace;
        return benefit;
    }
    benefit.itemId = std::atoi(mail->items[0].itemCode.c_str());
    benefit.itemAmount = int32_t(mail->items[0].quantity);
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(benefit.itemId, true);
    // If the player takes a single mail instead of all mails at once, the client itself adds the item to the bag. If
    // `beside` listed the item, too, the client would add it twice. But the client doesn't unpack a bundle (MONEYITEM),
    // so `beside` must list the bundle's contents.
    const bool isBeside = !isAlone || (item && item->ItemType == Ref_ItemType::MONEYITEM);
    Grant(context, benefit).Add(benefit.itemId, benefit.itemAmount, isBeside ? &beside : nullptr);
    mails.erase(mail);
    return benefit;
}

template <class RES>
void TellPlayer(const RequestContext& context, RES& res) {
    if (!context.player.info || !context.player.info->gameData) return;
    const UserGameData& data = *context.player.info->gameData;
    res.userMoney = GetMoney(data);
    res.userExp = data.exp;
    res.userLevel = data.level;
}

GetAttachedBenefitRes GetAttachedBenefit(RequestContext& context, const GetAttachedBenefitReq& req) {
    RequireAsInMail(context, req.messageId, req.itemId, req.amount);
    GetAttachedBenefitRes res;
    res.additionalUserStackItem = Dict<int32_t, UserStackItem>::Empty();
    res.attachedBenefit = Take(context, req.messageId, true, res.additionalUserStackItem);
    TellPlayer(context, res);
    return res;
}

GetAttachedBenefitsRes GetAttachedBenefits(RequestContext& context, const GetAttachedBenefitsReq& req) {
    const size_t count = req.messageIds.size();
    Require(!req.messageIds.IsNone() && req.itemIds.size() == count && req.amounts.size() == count);
    for (size_t i = 0; i < count; ++i) RequireAsInMail(context, req.messageIds[i], req.itemIds[i], req.amounts[i]);
    GetAttachedBenefitsRes res;
    res.attachedBenefits = List<AttachedBenefit>::Empty();
    res.failedMessageIds = List<Text>::Empty();
    res.additionalUserStackItem = Dict<int32_t, UserStackItem>::Empty();
    for (const Text& messageId : req.messageIds) {
        AttachedBenefit benefit = Take(context, messageId, false, res.additionalUserStackItem);
        if (benefit.state == AttachedBenefit::State::success)
            res.attachedBenefits.push_back(std::move(benefit));
        else
            res.failedMessageIds.push_back(messageId);
    }
    TellPlayer(context, res);
    return res;
}

const Rules rules{GetAttachedBenefit, GetAttachedBenefits};

constexpr int32_t plankItem = 1041, lampItem = 4010;

// Sends the first mail to a new account. The mail has no body, so the game shows its own text for this kind of mail.
void SendWelcome(RequestContext& context) {
    Store(context, {.itemId = VtNetConstants::GoldItem,
                    .quantity = 500,
                    .about = AboutKind(Ref_MailBox::Mailbox_LaunchingPromotion)});
}

// Sends mails with presents to the ready-made rich account. Both of its mailboxes, admin and system, get some.
void SendPresents(RequestContext& context) {
    const UserGameData& data = *context.player.info->gameData;
    if (const Row<DBC_LevelTable> next = DBC_LevelTable::GetData(data.level + 1, false))
        Store(context, {.itemId = VtNetConstants::ExpItem,
                        .quantity = int32_t(next->UserExp - data.exp + 500),
                        .about = AboutKind(Ref_MailBox::Mailbox_dDay)});
    Value thanks = AboutKind(Ref_MailBox::Mailbox_FriendInvite);
    thanks["inviteCount"] = std::to_string(friendsInvitedByRich);
    Store(context, {.about = thanks});
    Store(context,
          {.itemId = VtNetConstants::GoldItem, .quantity = 300, .about = AboutKind(Ref_MailBox::Mailbox_Regular_Get)});
    Store(context, {.itemId = plankItem, .quantity = 10, .about = AboutKind(Ref_MailBox::Mailbox_Inven_Fail)});
    Value fromFriend = AboutKind(Ref_MailBox::Mailbox_FriendPresent_Get);
    fromFriend["senderNickname"] = "Yuri";
    fromFriend["senderProfile"] = "photo_fox.png";
    Store(context, {.itemId = lampItem, .quantity = 1, .about = fromFriend});
}

const StartsWith welcome(Account::New, SendWelcome), presents(Account::Rich, SendPresents);

}  // namespace
