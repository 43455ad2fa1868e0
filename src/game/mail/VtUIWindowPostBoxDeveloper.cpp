// The mailbox of the developer mode. Its mails are stored on the device.
#include "core/state/VtNetworkState.h"
#include "core/tasks/VtTask.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "game/dress/room/VtUIWindowDressRoomInventoryExtend.h"
#include "game/edit/CDEditModeInventory.h"
#include "game/hud/CDLevelInfo.h"
#include "game/items/CDInventory.h"
#include "game/items/CDInventoryItem.h"
#include "game/items/VtUIWindowPopupExtend.h"
#include "game/items/VtUtilItem.h"
#include "game/mail/CDPostBox.h"
#include "game/mail/MailItem.h"
#include "game/mail/VtUIWindowPostBox.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_MailBox.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/dbitems.h"
#include "generated/net/mailbox.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/window/VtUIMode.h"

namespace {

VtUIWindowPostBox* Window() { return VtUIMode::WindowPostBox(); }

// The PacketWait is a local of the coroutine, so it lasts until the request has been awaited. The
// reply itself goes to Res_PostBoxInfo of the window.
Routine _PostBoxInfo(int32_t nStart, int32_t nCount) {
    PacketWait wait(eVtLock::CheckOnce);
    REQ_POSTBOX_INFO req;
    req.nStart = nStart;
    req.nCount = nCount;
    co_await VtNetwork::Request(req, {Window(), &VtUIWindowPostBox::Res_PostBoxInfo});
}

// Takes the keys by value, because the coroutine can outlive the caller's list. The mails leave
// the mailbox only in Res_ReceivePost.
Routine _ReceivePost(List<int64_t> keys) {
    PacketWait wait(eVtLock::CheckOnce);
    REQ_POSTBOX_RECEIVE req;
    req.ReceivePostList = std::move(keys);
    co_await VtNetwork::Request(req, {Window(), &VtUIWindowPostBox::Res_ReceivePost});
}

Routine _DeletePost(List<int64_t> keys) {
    PacketWait wait(eVtLock::CheckOnce);
    REQ_POSTBOX_DELETE req;
    req.DeletePostList = std::move(keys);
    co_await VtNetwork::Request(req, {Window(), &VtUIWindowPostBox::Res_DeletePost});
}

// The value that a reply handler returns if the request has failed. After a success, this is nullopt.
std::optional<eCommonResponse> Failed(Ref_CmdResult cmdResult) {
    // Callers return early with the contained value. Timeouts and connection errors give
    // PassThrough, while a refusal by the server gives NextExecute.
    switch (cmdResult) {
        case Ref_CmdResult::SUCCESS:
            return {};
        case Ref_CmdResult::SERVER_TIMEOUT:
        case Ref_CmdResult::CONNECT_ERROR:
        case Ref_CmdResult::SERVER_CONNECT_FAILED:
            return eCommonResponse::PassThrough;
        default:
            return eCommonResponse::NextExecute;
    }
}

// A mail expires once its lifetime has less than one second left. With an ExpireTime of 100, it
// still counts after 99 seconds (100 - 99 = 1) and is expired after 100 (0 < 1). A mail whose row
// is missing, whose row has no IsExpire or whose date can't be read doesn't expire.
bool IsExpirePost(const CDPost& mail) {
    const Row<DBC_MailBox> row = DBC_MailBox::GetData(int32_t(mail.MailBoxType), true);
    const std::optional<Date> created = VtUtil::stringToDateTime(mail.CreateDate);
    if (!row || !row->IsExpire || !created) return false;
    return row->ExpireTime - WholeSeconds(VtNetworkState::CalculateServerLocalNow() - *created) < 1;
}

// Puts a mail's item into `bag`, a copy of the player's bag. Returns false if the bag is full or a limit is exceeded.
bool Unpack(const CDPost& mail, const CDUser& player, CDEditModeInventory& bag) {
    if (mail.Post_ValueKind != Ref_RewardType::ITEM) return true;
    if (mail.UniqItem) {
        // A unique item takes one slot. The count is updated after the item is added, so that the
        // check for the next mail takes this one into account.
        if (bag.RemainUniqueSlotCount < 1) return false;
        bag.AddItem(mail.UniqItem);
        bag.UpdateUniqueSlotCountInfo();
        return true;
    }
    CDInventoryStackItem stack;
    // StackItem must exist here. ReceiveAllPosts ensures this by calling IsEnableReceivePost
    // first, which refuses an item mail that has neither a UniqItem nor a StackItem with a table
    // row.
    stack.Item_ID = mail.StackItem->Item_ID;
    const Row<DBC_ItemData> item = stack.ItemData();
    if (!item->UseSlot) return true;
    if (!bag.IsCheck_InventorySlot(item, mail.Post_SubValue, stack.Item_ID)) return false;
    // What earlier mails of this run have already put into the copy. If the player owns 5 and the
    // copy holds 8, then 3 are unpacked, and a mail with 4 more is checked against the limit as 7.
    const int32_t unpacked = bag.GetStackItemCount(stack.Item_ID) - player.Inventory->GetStackItemCount(stack.Item_ID);
    if (!player.IsEnoughLimitCount(stack.Item_ID, unpacked + mail.Post_SubValue)) return false;
    // Splits the amount into full stacks and a rest: 250 pieces with a maximum stack of 99 become
    // 99, 99 and 52. The lower bound of 1 keeps the loop from running forever if the table gives a
    // maximum of 0.
    for (int32_t left = mail.Post_SubValue; left > 0; left -= stack.Item_Count()) {
        stack.SetItem_Count(std::min(left, std::max(1, VtUtil::GetItemMaxStack(item))));
        bag.AddItem(stack);
    }
    return true;
}

}  // namespace

void VtUIWindowPostBox::RequestPostBoxInfo() { VtTask::Request(_PostBoxInfo(0, CDPostBox::DefaultMaxCount)); }

// Rebuilds PostList from PostDict with the newest mail first, and asks for the deletion of expired
// and surplus mails in one request. PostDict itself stays as it is until Res_DeletePost reports
// success.
void VtUIWindowPostBox::SortPost() {
    CDPostBox& postBox = *CDPostBox::Mine();
    List<int64_t> deleted;
    PostList.clear();
    for (auto& [key, mail] : postBox.PostDict) {
        // The mail carries its own key from here on. The sort below, the claim and the deletion
        // all read it from the mail.
        mail->Post_UniqueKey = key;
        if (IsExpirePost(*mail))
            deleted.push_back(key);
        else
            PostList.push_back(mail);
    }
    // CreateDate is compared as stored, without parsing. Mails with equal dates are ordered by
    // key, because the sort isn't stable and they could otherwise change places between two calls.
    std::ranges::sort(PostList, [](const auto& a, const auto& b) {
        return a->CreateDate != b->CreateDate ? a->CreateDate > b->CreateDate : a->Post_UniqueKey < b->Post_UniqueKey;
    });
    // A maximum of 0 or less means the default. With a limit of 100 and 103 mails, the indexes 100
    // to 102 are deleted, which are the three oldest because of the sort.
    const size_t limit = postBox.PostMaxCount() > 0 ? size_t(postBox.PostMaxCount()) : CDPostBox::DefaultMaxCount;
    for (size_t i = limit; i < PostList.size(); ++i) deleted.push_back(PostList[i]->Post_UniqueKey);
    if (!deleted.empty()) VtTask::Request(_DeletePost(std::move(deleted)));
}

void VtUIWindowPostBox::ReceivePost(const CDPost& mail) {
    if (IsEnableReceivePost(mail, true)) VtTask::Request(_ReceivePost({mail.Post_UniqueKey}));
}

// Claims all mails whose items fit into the bag, beginning with the oldest mail.
void VtUIWindowPostBox::ReceiveAllPosts() {
    const CDUser* player = CDUser::Mine();
    if (!player) return;
    // Claims are tried out on this copy, so that the mails are checked together and not each
    // against the same free slots. The player's real inventory changes only with the reply.
    CDEditModeInventory bag;
    bag.Init(*player->Inventory);
    List<int64_t> keys;
    // PostList has the newest mail first, so it is walked backwards. A mail that doesn't fit is
    // skipped, and the newer ones still get their chance. The order of the two checks matters,
    // because Unpack relies on the first.
    for (auto mail = PostList.rbegin(); mail != PostList.rend(); ++mail)
        if (IsEnableReceivePost(**mail, false) && Unpack(**mail, *player, bag)) keys.push_back((*mail)->Post_UniqueKey);
    // Must be computed before the keys are moved into the request, which leaves the list without
    // its contents.
    const bool areSomeLeft = keys.size() < PostList.size();
    if (!keys.empty()) VtTask::Request(_ReceivePost(std::move(keys)));
    if (areSomeLeft) VtString::MsgBox(Ref_MessageBox::MailBox_ConfirmAll_Failed);
}

// Checks one mail against the player's real inventory. With bMsgBox, a refusal for lack of space
// or because of a limit is also explained to the player, which ReceiveAllPosts avoids for its many
// mails.
bool VtUIWindowPostBox::IsEnableReceivePost(const CDPost& mail, bool bMsgBox) {
    if (mail.Post_ValueKind != Ref_RewardType::ITEM)
        return mail.Post_SubValue > 0 &&
               (mail.Post_ValueKind == Ref_RewardType::EXP || mail.Post_ValueKind == Ref_RewardType::GOLD ||
                mail.Post_ValueKind == Ref_RewardType::HEART || mail.Post_ValueKind == Ref_RewardType::CASH);

    const CDUser* player = CDUser::Mine();
    if (!player) return false;
    const CDInventory& inventory = *player->Inventory;
    if (mail.UniqItem) {
        if (inventory.RemainUniqueSlotCount > 0) return true;
        if (!bMsgBox) return false;
        // The offer is for the row after the current one, so after ID 3 it is ID 4. The window
        // opens only if SetDressRoomExtendContext accepts that ID.
        if (!inventory.IsDressRoomInvenExpand())
            VtString::MsgBox(Ref_MessageBox::MailBox_Failed_No_Space);
        else if (CDDressRoomInventoryExtend::Get()->SetDressRoomExtendContext(inventory.DressRoomExpandDataID() + 1))
            VtUIGlobalWindowMgr::Get()->ShowWindow(eVtWindowType::DressRoom_invenroty_popup_expand, true);
        return false;
    }

    const Row<DBC_ItemData> item = mail.StackItem ? mail.StackItem->ItemData() : nullptr;
    if (!item) return false;
    if (item->IsLimit && !player->IsEnoughLimitCount(item->ItemId, mail.Post_SubValue)) {
        if (!bMsgBox) return false;

        const int32_t limit = player->GetItemLimitCount(item->LimitCntLevelArray, item->LimitCntArray);
        // The player can answer by having the mail deleted. The answer comes later, so the lambda
        // keeps a copy of the key and no reference to the mail.
        VtString::MsgBox(Ref_MessageBox::MailBox_Failed_Possession_Limit,
                         OnOkYes([key = mail.Post_UniqueKey] { VtTask::Request(_DeletePost({key})); }), limit);
        return false;
    }
    if (player->IsEnoughInventorySlotCount(item->ItemId, mail.Post_SubValue)) return true;
    if (bMsgBox) VtUIWindowPopupExtend::OfferLargerBag(Ref_MessageBox::MailBox_Failed_No_Space);
    return false;
}

eCommonResponse VtUIWindowPostBox::Res_PostBoxInfo(Ref_CmdResult cmdResult, RES_POSTBOX_INFO& data) {
    if (const auto failed = Failed(cmdResult)) return *failed;
    CDPostBox::Mine()->SetByDB(data.PostDict);
    CDPostBox::Mine()->SetNewPostState(false);  // all listed mails count as read
    UpdataPostlistInfo();
    return eCommonResponse::PassThrough;
}

eCommonResponse VtUIWindowPostBox::Res_ReceivePost(Ref_CmdResult cmdResult, RES_POSTBOX_RECEIVE& data) {
    if (const auto failed = Failed(cmdResult)) return *failed;
    CDPostBox& postBox = *CDPostBox::Mine();
    // Removes the mails that the reply lists, which need not be all that were requested. This
    // happens even if there is no player to update.
    for (int64_t key : data.ReceivePostList) postBox.RemovePost(key);
    if (CDUser* me = CDUser::Mine()) {
        me->Profile->SetByDB(data.Profile);
        if (data.LevelInfo) me->LevelInfo->SetByDB(*data.LevelInfo);
        me->Inventory->SetByModifiedInfo(data.InventoryModifiedInfo.Get(), &postBox);
        me->LateUpdateInfo();
    }
    postBox.RefreshPostBoxObject();
    UpdataPostlistInfo();
    return eCommonResponse::PassThrough;
}

eCommonResponse VtUIWindowPostBox::Res_DeletePost(Ref_CmdResult cmdResult, RES_POSTBOX_DELETE& data) {
    if (const auto failed = Failed(cmdResult)) return *failed;
    for (int64_t key : data.DeletePostList) CDPostBox::Mine()->RemovePost(key);
    UpdataPostlistInfo();
    return eCommonResponse::PassThrough;
}
