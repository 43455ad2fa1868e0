// Handles the server's replies after the player has claimed mails: updates the player's money, level and items.
#include "core/text/ReadNumber.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/hud/RewardFlight.h"
#include "game/items/CDInventory.h"
#include "game/mail/MailItem.h"
#include "game/mail/VtUIWindowPostBox.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_MailBox.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"

namespace {

UserMoney GetCurrentMoney() {
    const CDUser* player = CDUser::Mine();
    return player ? player->Profile->GetCurrentMoney() : UserMoney();
}

// `before` has to be read before the reply changes the profile. If gold goes from 500 to 650, the
// gain is 150.
UserMoney GetGainSince(const UserMoney& before) {
    const UserMoney now = GetCurrentMoney();
    return {.gold = now.gold - before.gold,
            .heart = now.heart - before.heart,
            .starJewel = now.starJewel - before.starJewel,
            .cashFree = now.cashFree - before.cashFree,
            .cashPay = now.cashPay - before.cashPay};
}

// Returns nullptr if the benefit has no result or the result has no resources, so callers need
// only one check.
const ResourceResult* GetResources(const AttachedBenefit& benefit) {
    return benefit.addingUserItemResult ? benefit.addingUserItemResult->resourceResult.Get() : nullptr;
}

// Gives the player the item in `benefit`.
void SetAttachedBenefit_Nimbo(CDUser& player, const AttachedBenefit& benefit) {
    if (!benefit.addingUserItemResult) return;
    const AddingUserItemResult& added = *benefit.addingUserItemResult;
    // An item ID of 0 in the result means that the benefit's own ID applies.
    const int32_t itemId = added.itemId ? added.itemId : benefit.itemId;
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    if (!item || item->ItemType == Ref_ItemType::MONEYITEM) return;
    // Of these types, only GETGFITEM is handled here. For the others nothing happens, because
    // their money or experience is set from the totals in the reply.
    if (CDUser::IsItemTypeGET(item->ItemType)) {
        if (item->ItemType == Ref_ItemType::GETGFITEM && added.resourceResult)
            player.GFInfo->AddGFExp(added.resourceResult->npcId, added.resourceResult->deltaNpcGF);
    } else if (!item->IsUnique) {
        player.Inventory->AddDonateStackItem(itemId, added.itemCnt);
    } else {
        // Each ID is a separate piece, so three IDs add three clothes with the same itemId.
        for (int64_t id : added.ids) {
            UserDressroomItem cloth;
            cloth.id = id;
            cloth.itemId = itemId;
            player.Inventory->SetByModifiedInfo(&cloth);
        }
    }
}

// Gives the player the items in the reply's additionalUserStackItem and additionalUserDressroomItem.
void SetAdditionalItem(CDUser& player, const Dict<int32_t, UserStackItem>& stacks,
                       const Dict<int64_t, UserDressroomItem>& clothes) {
    // The items are added by the itemId inside the stack. The dictionary's key isn't used.
    for (const auto& [id, stack] : stacks) player.Inventory->AddDonateStackItem(stack.itemId, stack.count);
    for (const auto& [id, cloth] : clothes) player.Inventory->SetByModifiedInfo(&cloth);
}

}  // namespace

void VtUIWindowPostBox::ReceiveBenefit(const GetAttachedBenefitRes& result) {
    RewardFlight held;  // freezes the HUD's numbers until the rewards fly
    held.HoldAll();
    // Read before the reply is applied. The difference afterwards is the gain that goes to
    // NimboDeleteMessage.
    const UserMoney before = GetCurrentMoney();
    Res_GetAttachedBenefit_Nimbo(result);
    NimboDeleteMessage(result.attachedBenefit->messageId, &result, GetGainSince(before));
}

void VtUIWindowPostBox::Res_GetAttachedBenefit_Nimbo(const GetAttachedBenefitRes& result) {
    CDUser* player = CDUser::Mine();
    if (!player || !result.attachedBenefit) return;
    const AttachedBenefit& benefit = *result.attachedBenefit;
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(benefit.itemId, true);
    // An item without a table row gets the type Max, which matches none of the money or experience
    // types. It therefore takes the path of SetAttachedBenefit_Nimbo.
    const Ref_ItemType type = item ? item->ItemType : Ref_ItemType::Max;
    const bool isOnlyMoney = type == Ref_ItemType::MONEYITEM || type == Ref_ItemType::GETGOLDITEM ||
                             type == Ref_ItemType::GETCASHITEM || type == Ref_ItemType::GETHEARTITEM ||
                             type == Ref_ItemType::GETSTARJEWEL || type == Ref_ItemType::GETMPOINTITEM ||
                             type == Ref_ItemType::GETDBADGEITEM;
    // Chooses one of three ways. A benefit without resources, or of a type such as GETGFITEM, is
    // given as an item. Experience sets level and experience, and pure money sets the profile's
    // money. The last two take the totals from the reply, so no amount is added on the device.
    if (!GetResources(benefit) || !(isOnlyMoney || type == Ref_ItemType::GETEXPITEM))
        SetAttachedBenefit_Nimbo(*player, benefit);
    else if (type == Ref_ItemType::GETEXPITEM)
        player->SetLevelByReply(result.userLevel, result.userExp);
    else
        player->Profile->SetByDB(result.userMoney);
    // Has to run while the mail is still in `messages`, because it looks the mail up there.
    // ReceiveBenefit deletes the mail only after this method has returned.
    TPRecievePost(benefit);
    SetAdditionalItem(*player, result.additionalUserStackItem, result.additionalUserDressroomItem);
    player->LateUpdateInfo();
}

void VtUIWindowPostBox::Res_GetAttachedBenefits_Nimbo(const GetAttachedBenefitsRes& result) {
    RewardFlight held, gains;
    held.HoldAll();
    const UserMoney before = GetCurrentMoney();
    // Remembered before the reply is applied, so that a level-up can be noticed at the end.
    const int32_t level = MyLevel();
    List<PzMessage> received;
    if (CDUser* player = CDUser::Mine()) {
        // The totals already include all claimed mails, so they are set once, and the loop below
        // adds no money or player experience.
        if (result.userMoney) {
            player->Profile->SetByDB(result.userMoney);
            player->SetLevelByReply(result.userLevel, result.userExp);
        }
        for (const AttachedBenefit& benefit : result.attachedBenefits) {
            // A benefit that has not succeeded changes nothing, and its mail isn't put into
            // `received`.
            if (benefit.state != AttachedBenefit::State::success) continue;
            // This loop skips stackable items, which have no `ids`. SetAdditionalItem adds them after the loop.
            const Row<DBC_ItemData> item = DBC_ItemData::GetData(benefit.itemId, true);
            // Benefits such as money and experience have no `ids` either, but they must not be
            // skipped: their mails still have to be reported and deleted.
            const bool isAmount =
                item && (CDUser::IsItemTypeGET(item->ItemType) || item->ItemType == Ref_ItemType::MONEYITEM);
            if (!isAmount && (!benefit.addingUserItemResult || benefit.addingUserItemResult->ids.empty())) continue;
            SetAttachedBenefit_Nimbo(*player, benefit);
            // The mail is copied, and the deletion waits until after the loop. TPRecievePost still
            // searches `messages` for each benefit.
            const auto mail = std::ranges::find(messages, benefit.messageId, &PzMessage::messageId);
            if (mail != messages.end()) received.push_back(*mail);
            TPRecievePost(benefit);
        }
        SetAdditionalItem(*player, result.additionalUserStackItem, result.additionalUserDressroomItem);
    }
    if (!received.empty()) DeleteMessages(received);
    PostLoad();
    if (CDUser* player = CDUser::Mine()) player->LateUpdateInfo();
    // Taken after all changes to the profile, so it covers the claimed mails together.
    UserMoney gained = GetGainSince(before);
    if (MyLevel() > level) gained.cashFree = gained.cashPay = 0;  // the level-up window shows these gems
    gains.Add(gained);
    gains.Fly(GetNode().GetPosition());
}

// Reports a claimed mail to the play statistics. Nothing is reported if the mail is no longer in
// `messages`, has no items, or has a kind that is unknown or has no row in DBC_MailBox.
void VtUIWindowPostBox::TPRecievePost(const AttachedBenefit& benefit) const {
    const auto mail = std::ranges::find(messages, benefit.messageId, &PzMessage::messageId);
    if (mail == messages.end() || mail->items.empty()) return;
    const std::optional<Ref_MailBox> kind = GetMailKind(*mail);
    if (!kind || !DBC_MailBox::GetData(int32_t(*kind), true)) return;

    const MailItem item(*mail);
    int64_t amount = item.quantity;
    // How much of each currency this mail has brought.
    Dict<Ref_PriceType, int64_t> currencies;
    if (const ResourceResult* resources = GetResources(benefit))
        for (const auto& [priceType, change] : resources->changingMoneyInfoMap) currencies.Set(priceType, change.delta);
    // If the item stands for exactly one currency, its change is reported instead of the number of
    // items. A mail with 1 item that brings 500 gold counts as 500. With two currencies the amount
    // stays 1, since no single number would fit.
    if (item.row && item.row->ItemType != Ref_ItemType::MONEYITEM && currencies.size() == 1)
        amount = currencies.begin()->second;

    TallyPlayManager& tally = TallyPlayManager::Instance();
    switch (*kind) {
        case Ref_MailBox::Mailbox_Request:
            return tally.TPStashMail_Request_GetItem(item.itemId, amount);
        case Ref_MailBox::Mailbox_AttendanceReward:
            return tally.TPStashMail_GuildAttendance_GetItem(item.itemId, amount);
        case Ref_MailBox::Mailbox_DailyReward:
        case Ref_MailBox::Mailbox_MonthlyReward:
        case Ref_MailBox::Mailbox_RetentionReward:
            // dailyLoopCount is parsed as a number. If that fails, neither of the two reports is
            // sent, because both need the day.
            if (const std::optional<int32_t> day = ReadNumber<int32_t>(nimboMailBoxRes(*mail).dailyLoopCount)) {
                tally.TPStashMail_Promotion_GetBonus(*day, *kind);
                tally.TPStashMail_Promotion_GetItem(item.itemId, amount, *day, *kind, currencies);
            }
            return;
        default:
            return;
    }
}
