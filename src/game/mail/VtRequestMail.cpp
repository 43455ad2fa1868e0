/*
 * Sends the claims for mail attachments and passes the replies on to the mailbox window. The two
 * public functions only start a task. Its coroutine holds a PacketWait, fills in the request and
 * gives RequestNimbo a handler, which updates the window if it exists and shows a message for what
 * wasn't granted.
 */
#include "game/mail/VtRequestMail.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/mail/VtUIWindowPostBox.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/reward.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

namespace {

eCommonResponse OnRes_GetAttachedBenefit_Nimbo(Ref_CmdResult cmdResult, GetAttachedBenefitRes& data) {
    // A refused mail arrives inside a successful reply, as a state. Only a failure of the whole
    // command takes this path, and then the data isn't read.
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    if (!data.attachedBenefit) return eCommonResponse::PassThrough;
    VtUIWindowPostBox* window = VtUIMode::WindowPostBox();
    switch (data.attachedBenefit->state) {
        case AttachedBenefit::State::success:
            if (window) window->ReceiveBenefit(data);
            break;
        case AttachedBenefit::State::notEnoughSace:
            VtString::MsgBox(Ref_MessageBox::MailBox_Failed_No_Space);
            break;
        default:
            VtString::MsgBox(Ref_MessageBox::MailBox_ConfirmAll_Failed);
            if (window) window->OnClickRefresh();  // the mail has expired, or was claimed on another device
    }
    return eCommonResponse::PassThrough;
}

eCommonResponse OnRes_GetAttachedBenefits_Nimbo(Ref_CmdResult cmdResult, GetAttachedBenefitsRes& data) {
    if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
    if (!data.attachedBenefits.IsNone())
        if (VtUIWindowPostBox* window = VtUIMode::WindowPostBox()) window->Res_GetAttachedBenefits_Nimbo(data);
    // This check doesn't depend on the one above, since one reply can hold both results. If two of
    // three mails are granted, the window gets the two and the message tells of the third.
    if (!data.failedMessageIds.empty()) VtString::MsgBox(Ref_MessageBox::MailBox_ConfirmAll_Failed);
    return eCommonResponse::PassThrough;
}

// The parameters are taken by value because the coroutine can outlive the caller's variables; a
// reference could dangle after the first wait.
Routine _GetAttachedBenefitReq(std::string messageId, int32_t ItemID, int32_t ItemCount) {
    // The wait is a local of the coroutine, so it lasts until the reply has been handled. Both
    // kinds of claim use the same lock.
    PacketWait wait(eVtLock::CheckOnce);
    GetAttachedBenefitReq req;
    req.messageId = messageId;
    req.itemId = ItemID;
    req.amount = ItemCount;
    co_await VtNetwork::RequestNimbo(req, OnRes_GetAttachedBenefit_Nimbo);
}

Routine _GetAttachedBenefitsReq(List<Text> messageIds, List<int32_t> itemIds, List<int32_t> amounts) {
    PacketWait wait(eVtLock::CheckOnce);
    GetAttachedBenefitsReq req;
    req.messageIds = std::move(messageIds);
    req.itemIds = std::move(itemIds);
    req.amounts = std::move(amounts);
    co_await VtNetwork::RequestNimbo(req, OnRes_GetAttachedBenefits_Nimbo);
}

}  // namespace

void VtRequest::GetAttachedBenefitReq(const std::string& messageId, int32_t ItemID, int32_t ItemCount) {
    VtTask::Request(_GetAttachedBenefitReq(messageId, ItemID, ItemCount));
}

void VtRequest::GetAttachedBenefitsReq(List<Text> messageIds, List<int32_t> itemIds, List<int32_t> amounts) {
    VtTask::Request(_GetAttachedBenefitsReq(std::move(messageIds), std::move(itemIds), std::move(amounts)));
}
