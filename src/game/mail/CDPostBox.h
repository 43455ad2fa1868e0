// The state of the player's mailbox: how full it is, and whether there is new mail. The mailbox window, the badges and
// the mailbox objects at home show this state. Only the developer mode stores its mails here. On the live service, the
// mailbox window loads the mails from the platform.
#pragma once

#include "core/state/Properties.h"
#include "engine/bind/Context.h"
#include "generated/enums/ePostSenderKind.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_RewardType.h"

class CDInventoryItem;
class CDInventoryUniqItem;
class VtPlacementObject;
struct VtDBPost;
struct VtDBPostBox;

// A mail of the developer mode.
class CDPost final : public Context {
    CLASS_TYPE(CDPost)

public:
    int64_t Post_UniqueKey = 0;
    int32_t Post_Value = 0;     // the item's id
    int32_t Post_SubValue = 0;  // the count, or the amount of a currency
    int32_t Post_DailyRewardDay = 0;
    int32_t MailboxID = 0;
    ePostSenderKind Post_SenderKind = ePostSenderKind::None;
    Ref_RewardType Post_ValueKind = Ref_RewardType::ITEM;
    Text Post_SenderName = "";
    Text Post_Message = "";
    Text CreateDate;  // the server's time in the device's time zone, as yyyyMMddHHmmss
    Ref_MailBox MailBoxType{};
    // The attachment. At most one of these two is set.
    std::shared_ptr<CDInventoryUniqItem> UniqItem;
    std::shared_ptr<CDInventoryItem> StackItem;
};

class CDPostBox final : public Context {
    CLASS_TYPE(CDPostBox)

public:
    // CDUser::PostBox, or an unused object while there is no player. Never null.
    static const std::shared_ptr<CDPostBox>& Mine();

    static constexpr int32_t DefaultMaxCount = 100;
    OBSERVABLE(int32_t, PostCurCount, 0)  // the number of mails; the operators' mails don't count
    OBSERVABLE(int32_t, PostMaxCount, 0)
    OBSERVABLE(bool, IsFillingUp, false)  // at least half full
    OBSERVABLE(bool, IsNewPost, false)
    OBSERVABLE(bool, IsEmpyt, false)
    Dict<int64_t, std::shared_ptr<CDPost>> PostDict = Dict<int64_t, std::shared_ptr<CDPost>>::Empty();

    // Load the mails stored on the device. The second overload adds to the existing ones.
    void SetByDB(const VtDBPostBox& record);
    void SetByDB(const Dict<int64_t, VtDBPost>& mails);
    // Removes a mail. The window updates the counts and flags when it next lists the mails.
    void RemovePost(int64_t key) { PostDict.Remove(key); }

    void SetNewPostState(bool bNew);         // sets IsNewPost, and shows it on the mailbox objects
    void SetPostBoxStateClose(bool bEmpty);  // sets IsEmpyt, and makes all mailboxes look empty or full

    // These update the mailbox objects on the field.
    void RefreshPostBoxObject();
    void NewPostState(bool bNew);  // shows or removes the balloon for new mail
    // Makes a mailbox look empty or full. If placementObject is null, changes all mailboxes.
    void PostBoxObjectState(bool bEmpty, VtPlacementObject* placementObject);
};
