/*
 * Loads the player's mails, trims them and turns them into the rows on screen. Showing or
 * refreshing the window empties the list and starts a load. On the live service, pages are
 * collected in messages, then LoadMessageComplate drops surplus and expired mails and rebuilds the
 * rows. The developer mode takes its rows from PostList instead. Later removals change messages
 * first and then rebuild, so m_ItemDatas merely mirrors the mails. Counts and flags go to the
 * shared CDPostBox, whose limit must be set before a load ends.
 */
#include "game/mail/VtUIWindowPostBox.h"

#include <unordered_set>

#include "core/settings/VtServerConstants.h"
#include "core/state/VtNetworkState.h"
#include "core/time/VtUtilTime.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Slider.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/mail/CDPostBox.h"
#include "game/mail/MailItem.h"
#include "game/mail/VtNetNimboMsg_Post.h"
#include "game/mail/VtRequestMail.h"
#include "game/mail/VtUILayoutPostSlot.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtUIWindowPostBox, VtUIWindow, FIELD(PostSlotLayout), FIELD(m_PostSlotProgressBar))
HANDLERS(VtUIWindowPostBox, HANDLER(OnClickRefresh), HANDLER(OnClickAllReceive))

namespace {

bool IsSystemMail(const PzMessage& mail) { return mail.messageBoxId == VtNetNimboMsg_Post::SystemMessageBoxId; }

// Mails without an expiry time stay for ever.
bool IsExpired(const PzMessage& mail) {
    // Compares with the server's time, so a wrong device clock expires nothing. The comparison is
    // strict: a mail expiring exactly now still counts as valid.
    return mail.expiryTime > 0 &&
           VtUtil::UnixTimeStampToDateTime(mail.expiryTime) < VtNetworkState::CalculateServerUtcNow();
}

}  // namespace

void VtUIWindowPostBox::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    const std::shared_ptr<CDPostBox>& postBox = CDPostBox::Mine();
    const int32_t limit = VtServerConstants::Get().POSTBOX_SLOT_MAX();
    // Must precede PostLoad, because MessageStateCheck and the progress bar use this limit. A
    // constant of zero or less selects the default.
    postBox->SetPostMaxCount(limit > 0 ? limit : CDPostBox::DefaultMaxCount);
    SetContext(postBox);
    if (PostSlotLayout && !WindowReturn::IsNow()) PostSlotLayout->SetShowPosition({});  // scroll up to the new mail
    PostLoad();
}

void VtUIWindowPostBox::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    ClearLayoutScrollView(true);
    CDPostBox::Mine()->NewPostState(false);
}

// Drops only the rows. The mails in messages stay until PostLoad clears them.
void VtUIWindowPostBox::ClearLayoutScrollView(bool withDrawData) {
    m_ItemDatas.clear();
    if (PostSlotLayout) PostSlotLayout->ClearLayout(withDrawData);
}

// On the live service, sorts the mails into three groups: claimable ones go into one request, ones
// without an attachment are deleted, and the rest stay listed. Requested mails also stay in
// messages here.
void VtUIWindowPostBox::OnClickAllReceive() {
    if (!IsLive()) return ReceiveAllPosts();
    List<Text> messageIds = List<Text>::Empty();
    List<int32_t> itemIds = List<int32_t>::Empty(), amounts = List<int32_t>::Empty();
    List<PzMessage> withoutItems;
    bool areSomeLeft = false;
    for (const PzMessage& mail : messages) {
        if (mail.items.empty()) {
            withoutItems.push_back(mail);
            continue;
        }
        const MailItem item(mail);
        if (!item.CanBeAskedFor()) {
            areSomeLeft = true;
            continue;
        }
        // The three lists run in parallel: the same index must describe the same mail in each, so
        // always append to all of them together.
        messageIds.push_back(mail.messageId);
        itemIds.push_back(item.itemId);
        amounts.push_back(int32_t(item.quantity));
    }
    VtRequest::GetAttachedBenefitsReq(std::move(messageIds), std::move(itemIds), std::move(amounts));
    if (areSomeLeft) VtString::MsgBox(Ref_MessageBox::MailBox_ConfirmAll_Failed);
    if (withoutItems.empty()) return;
    VtNetNimboMsg_Post::PostDelete(withoutItems);
    // Runs after the loop because it erases from messages, which the loop iterates over.
    DeleteMessages(withoutItems);
}

void VtUIWindowPostBox::PostLoad() {
    // AddMessage skips ids that are already listed, so without this a reload would keep the old
    // copies.
    messages.clear();
    if (m_PostSlotProgressBar) m_PostSlotProgressBar->SetValue(0);
    if (IsLive()) return VtNetNimboMsg_Post::LoadMessages();
    CDPostBox::Mine()->PostDict.clear();
    RequestPostBoxInfo();
}

void VtUIWindowPostBox::UpdataPostlistInfo() {
    std::vector<std::shared_ptr<VtUILayoutPostSlot::ItemSlotData>> rows;
    if (IsLive()) {
        // Each row gets its own copy of the mail, so it stays readable after the mail is erased
        // from messages.
        for (const PzMessage& mail : messages) rows.push_back(std::make_shared<VtUILayoutPostSlot::ItemSlotData>(mail));
    } else {
        SortPost();
        for (const std::shared_ptr<CDPost>& mail : PostList)
            rows.push_back(std::make_shared<VtUILayoutPostSlot::ItemSlotData>(mail));
    }
    CDPostBox& postBox = *CDPostBox::Mine();
    if (PostSlotLayout) {
        m_ItemDatas = PostSlotLayout->AutoSettingLayout(true, int(rows.size()), rows);
        PostSlotLayout->RefreshScrollView(true);
    }
    // On the live service, only system mails count towards the limit, as in MessageStateCheck.
    postBox.SetPostCurCount(
        int32_t(IsLive() ? std::ranges::count_if(messages, IsSystemMail) : int64_t(postBox.PostDict.size())));
    // True from half full. Multiplying avoids rounding: with a limit of 5, 2 mails give 4 and stay
    // below, 3 give 6 and reach it.
    postBox.SetIsFillingUp(postBox.PostCurCount() * 2 >= postBox.PostMaxCount());
    postBox.SetPostBoxStateClose(m_ItemDatas.empty());
    if (m_PostSlotProgressBar && postBox.PostMaxCount() > 0)
        m_PostSlotProgressBar->SetValue(std::min(1.0f, float(postBox.PostCurCount()) / float(postBox.PostMaxCount())));
}

void VtUIWindowPostBox::ShowItemInfo(const CDPost& mail) {
    if (mail.Post_ValueKind == Ref_RewardType::ITEM) ShowItemInfo(mail.Post_Value);
}

void VtUIWindowPostBox::ShowItemInfo(int32_t itemId) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    if (item && CDUser::IsItemTypeGET(item->ItemType)) return;
    if (VtUIWindowItemInfo* window = VtUIMode::WindowItemInfo())
        window->ShowItemInfo(itemId, Ref_UIString::Btn_Item_Get);
}

void VtUIWindowPostBox::AddMessage(const List<PzMessage>& page) {
    // When new mail arrives during the load, older mails move to the next page. Skip those that are already listed.
    std::unordered_set<std::string> known;
    for (const PzMessage& mail : messages) known.insert(mail.messageId);
    // Inserting while checking also catches repeats within the page: with a and b listed, a page
    // of b, c, c adds c once.
    for (const PzMessage& mail : page)
        if (known.insert(mail.messageId).second) messages.push_back(mail);
}

void VtUIWindowPostBox::LoadMessageComplate(const std::string& messageBoxId) {
    MessageStateCheck();
    UpdataPostlistInfo();
}

// Keeps the first system mails up to the limit, in list order; other mails are dropped only when
// expired. With a limit of 2, system A, other B, system C, system D keeps A, B and C. Expired
// mails take up no place, since they are skipped before the count rises.
void VtUIWindowPostBox::MessageStateCheck() {
    CDPostBox& postBox = *CDPostBox::Mine();
    const int32_t limit = postBox.PostMaxCount() > 0 ? postBox.PostMaxCount() : CDPostBox::DefaultMaxCount;
    int32_t count = 0;
    List<PzMessage> kept, dropped, unread;
    for (const PzMessage& mail : messages) {
        const bool isSystem = IsSystemMail(mail);
        if ((isSystem && count >= limit) || IsExpired(mail)) {
            dropped.push_back(mail);
            continue;
        }
        count += isSystem;
        kept.push_back(mail);
        if (mail.state & PzMessageState::Unread) unread.push_back(mail);
    }
    messages = std::move(kept);
    if (!dropped.empty()) VtNetNimboMsg_Post::PostDelete(dropped);
    postBox.SetPostCurCount(count);
    if (!unread.empty()) return VtNetNimboMsg_Post::ReadMessages(unread);
    postBox.SetNewPostState(false);  // the new mail has expired, or was read on another device
}

// Changes only the local list; the caller sends the deletion itself, as OnClickAllReceive does.
// Unknown ids are ignored.
void VtUIWindowPostBox::DeleteMessages(const List<PzMessage>& deleted) {
    std::unordered_set<std::string> ids;
    for (const PzMessage& mail : deleted) ids.insert(mail.messageId);
    std::erase_if(messages, [&](const PzMessage& mail) { return ids.contains(mail.messageId); });
    UpdataPostlistInfo();
}

void VtUIWindowPostBox::NimboDeleteMessage(const std::string& messageId) { NimboDeleteMessage(messageId, nullptr, {}); }

// Erases the mail, then finds its row through the row's own copy. ReceiveAction must run before
// UpdataPostlistInfo, which replaces the rows the rewards start from. Don't pass a messageId that
// refers into messages, as it is still needed after the erase.
void VtUIWindowPostBox::NimboDeleteMessage(const std::string& messageId, const GetAttachedBenefitRes* result,
                                           const UserMoney& gained) {
    const auto mail = std::ranges::find(messages, messageId, &PzMessage::messageId);
    if (mail != messages.end()) messages.erase(mail);
    for (const VtUILayout::Item& item : m_ItemDatas) {
        const auto* data = item->GetDrawData<VtUILayoutPostSlot::ItemSlotData>();
        if (!data || !data->QvPost() || data->QvPost()->messageId != messageId) continue;
        // Without a result or a draw item for the row, the mail disappears without the reward
        // animation.
        if (auto* slot = result ? item->GetDrawItem<VtUILayoutPostSlot>() : nullptr)
            slot->ReceiveAction(*data->QvPost(), *result, gained);
        break;
    }
    UpdataPostlistInfo();
}
