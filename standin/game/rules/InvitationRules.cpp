// Invitations to messenger friends. The server counts a player's invitations, and mails a reward when the count reaches
// certain numbers.
#include "core/settings/VtServerConstants.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/net/reward.h"
#include "standin/game/Checks.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/player/Mails.h"
#include "standin/game/player/PlayerState.h"

struct InvitationRecord {
    int32_t count = 0;
    int64_t day = 0;  // the day of the last invitation; countOfDay counts that day's invitations
    int32_t countOfDay = 0;
    RECORD_TYPE(InvitationRecord)
};
DESCRIBE(InvitationRecord, void, FIELD(count), FIELD(day), FIELD(countOfDay))

namespace {

constexpr struct {
    int32_t count, itemId, amount;
} steps[] = {{5, 103, 30}, {10, 6031, 1}, {20, 102, 20}, {40, 4010, 1}};

GetInviteFriendPromotionRes GetInviteFriendPromotion(RequestContext& context, const GetInviteFriendPromotionReq&) {
    GetInviteFriendPromotionRes res;
    for (const auto& [count, itemId, amount] : steps) {
        PromotionReward& reward = res.inviteFriendRewardMaster.emplace_back();
        reward.rewardCondition = std::to_string(count);
        reward.rewardItemId = itemId;
        reward.rewardAmount = amount;
    }
    res.invitingCount = context.player.Own<InvitationRecord>().count;
    return res;
}

// Counts one more invitation for today. At the daily limit, refuses the request instead. The day begins at midnight
// UTC, as in the client.
void RequireMoreToday(const RequestContext& context, InvitationRecord& record) {
    const int64_t today = context.now.StartOfDay().ToUnixMilliseconds();
    if (std::exchange(record.day, today) != today) record.countOfDay = 0;
    RefuseUnless(record.countOfDay < VtServerConstants::Get().ORRIN_INVITE_DAY_MAX(), Ref_CmdResult::MAX_COUNT_OVER);
    ++record.countOfDay;
}

// Counts an invitation, or a message with which the player asks an inactive friend to come back.
CheckInviteFriendPromotionRes CheckInviteFriendPromotion(RequestContext& context,
                                                         const CheckInviteFriendPromotionReq&) {
    RequireMoreToday(context, context.player.Own<InvitationRecord>());
    int32_t& count = context.player.Own<InvitationRecord>().count;
    CheckInviteFriendPromotionRes res;
    if (count < VtServerConstants::Get().ORRIN_INVITE_EVENT_MAX()) {
        ++count;
        const auto* step = std::ranges::find(steps, count, [](const auto& each) { return each.count; });
        if (step != std::end(steps)) {
            UserPromotionHistory& reward = res.reward.Make();
            reward.rewardItemId = step->itemId;
            reward.rewardAmount = step->amount;
            reward.rewardCondition = std::to_string(count);
            Value about = AboutKind(Ref_MailBox::Mailbox_FriendInvite);
            about["inviteCount"] = std::to_string(count);
            SendMail(context, {.itemId = step->itemId, .quantity = step->amount, .about = about});
        }
    }
    res.invitingCount = count;
    return res;
}

const StartsWith invited(Account::Rich, [](RequestContext& context) {
    context.player.Own<InvitationRecord>().count = friendsInvitedByRich;
});

const Rules rules{GetInviteFriendPromotion, CheckInviteFriendPromotion};

}  // namespace
