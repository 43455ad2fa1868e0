// What is attached to a mail of the platform, and what the mail says of itself beside its text. Both come as texts from
// outside.
#pragma once

#include "data/Row.h"
#include "engine/base/Date.h"
#include "engine/device/Services.h"

struct DBC_ItemData;
enum class Ref_ItemType : int32_t;
enum class Ref_MailBox : int32_t;

// The first item of a mail. Others are never sent.
struct MailItem {
    int32_t itemId = 0;  // 0 when the mail names none that could be
    int64_t quantity = 0;
    Row<DBC_ItemData> row = nullptr;  // may be missing

    explicit MailItem(const PzMessage& mail);
    // Whether the server can be asked for it: its numbers have 32 bits.
    bool CanBeAskedFor() const { return itemId > 0 && quantity == int32_t(quantity) && quantity >= 0; }
};

// By the names under which mails carry it.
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

// The kind of a mail; none for mails that have none.
std::optional<Ref_MailBox> GetMailKind(const PzMessage& mail);

// How long a mail still stays, and how long it has been there, count in whole seconds.
inline int64_t WholeSeconds(TimeSpan span) { return std::chrono::duration_cast<std::chrono::seconds>(span).count(); }
