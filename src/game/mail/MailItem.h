// A platform mail's attachment and metadata. Both are parsed from untrusted text.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Date.h"
#include "engine/device/Services.h"

struct DBC_ItemData;
enum class Ref_MailBox : int32_t;

// The item that a mail carries. There is never more than one.
struct MailItem {
    int32_t itemId = 0;  // 0 if the mail names no valid item
    int64_t quantity = 0;
    Row<DBC_ItemData> row = nullptr;  // may be null

    explicit MailItem(const PzMessage& mail);
    // Whether the item can be requested from the server, which takes 32-bit numbers.
    bool CanBeAskedFor() const { return itemId > 0 && quantity == int32_t(quantity) && quantity >= 0; }
};

// A mail's metadata. The members are named like the keys in PzMessage::resourceMap.
struct nimboMailBoxRes {
    int64_t mailboxSendingType = 0;  // a Ref_MailBox
    Text dailyLoopCount, dDayCount, inviteCount;
    Text senderProfile;         // the address of a picture
    Dict<Text, Text> mailText;  // by language
    Text senderNickname, dailyCount;
    RECORD_TYPE(nimboMailBoxRes)

    explicit nimboMailBoxRes(const PzMessage& mail);
    nimboMailBoxRes() = default;
};

// The kind of a mail, if it has one.
std::optional<Ref_MailBox> GetMailKind(const PzMessage& mail);

// A mail's age and remaining time are counted in whole seconds.
inline int64_t WholeSeconds(TimeSpan span) { return std::chrono::duration_cast<std::chrono::seconds>(span).count(); }
