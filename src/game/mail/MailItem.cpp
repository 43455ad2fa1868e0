/*
 * Reads the attachment and the metadata out of a platform mail, falling back to zero or null where
 * the item can't be read.
 */
#include "game/mail/MailItem.h"

#include "core/text/ReadNumber.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MailBox.h"
#include "net/VtNetFunction.h"

DESCRIBE(nimboMailBoxRes, void, FIELD(mailboxSendingType), FIELD(dailyLoopCount), FIELD(dDayCount), FIELD(inviteCount),
         FIELD(senderProfile), FIELD(mailText), FIELD(senderNickname), FIELD(dailyCount))

MailItem::MailItem(const PzMessage& mail) {
    if (mail.items.empty()) return;
    const PzItem& item = mail.items[0];
    quantity = item.quantity;
    // An unreadable code becomes 0, which skips the lookup and leaves row null.
    itemId = ReadNumber<int32_t>(item.itemCode).value_or(0);
    row = itemId ? DBC_ItemData::GetData(itemId, true) : nullptr;
}

nimboMailBoxRes::nimboMailBoxRes(const PzMessage& mail)
    : nimboMailBoxRes(VtNetFunction::ToObject<nimboMailBoxRes>(mail.resourceMap)) {}

std::optional<Ref_MailBox> GetMailKind(const PzMessage& mail) {
    // Without this check, the default 0 would pass for a kind.
    if (!mail.resourceMap.Contains("mailboxSendingType")) return {};
    return Ref_MailBox(nimboMailBoxRes(mail).mailboxSendingType);
}
