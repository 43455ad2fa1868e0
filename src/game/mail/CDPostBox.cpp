/*
 * Turns stored mails into CDPost objects and keeps the look of the mailboxes on the field in step
 * with the mailbox state. Loading fills PostDict and the observable properties, then calls
 * RefreshPostBoxObject, which hands the flags to NewPostState and PostBoxObjectState. Both find
 * their mailboxes anew through FindMailboxes on each call, so no pointer to a placed object is
 * kept here.
 */
#include "game/mail/CDPostBox.h"

#include "core/settings/Constants.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/CDInventoryItem.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/player/SharedContext.h"
#include "game/server/IsLive.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/net/dbitems.h"
#include "generated/net/mailbox.h"
#include "net/VtNetFunction.h"

DESCRIBE(CDPost, Context, FIELD(Post_UniqueKey), FIELD(Post_Value), FIELD(Post_SubValue), FIELD(Post_DailyRewardDay),
         FIELD(MailboxID), FIELD(Post_SenderKind), FIELD(Post_ValueKind), FIELD(Post_SenderName), FIELD(Post_Message),
         FIELD(CreateDate), FIELD(MailBoxType), FIELD(UniqItem), FIELD(StackItem))
DESCRIBE(CDPostBox, Context, OBSERVED(PostCurCount), OBSERVED(PostMaxCount), OBSERVED(IsFillingUp), OBSERVED(IsNewPost),
         OBSERVED(IsEmpyt))

namespace {

template <class Item, class Stored>
std::shared_ptr<Item> MakeItem(const Stored& stored) {
    auto item = std::make_shared<Item>();
    VtNetFunction::CopyTo(*item, stored);
    // Set after the copy, so that the item counts as filled whatever CopyTo wrote.
    item->IsEmpty = false;
    return item;
}

// The displayed mailboxes of the current field.
std::vector<VtPlacementObject*> FindMailboxes() {
    const CDUser* me = CDUser::Mine();
    const CDHome* home = me ? me->Home.get() : nullptr;
    // Without a player, home, field or object manager the list is empty, and the callers' loops do
    // nothing.
    if (!home || !home->CurrentField() || !ObjectManager::instance) return {};
    std::vector<VtPlacementObject*> mailboxes;
    for (const auto& record : home->CurrentField()->GetFieldObjectListByUILinkeType(Ref_UiLinkType::MAILBOX))
        if (VtPlacementObject* object =
                ObjectManager::instance->GetFurnitureByFieldObjectUniqueKey(record->FieldObject_UniqueKey()))
            mailboxes.push_back(object);
    return mailboxes;
}

}  // namespace

const std::shared_ptr<CDPostBox>& CDPostBox::Mine() {
    const CDUser* me = CDUser::Mine();
    return me ? me->PostBox : SharedContext<CDPostBox>::Get();
}

void CDPostBox::SetByDB(const VtDBPostBox& record) {
    // The other overload only sets keys, so mails from an earlier load would stay without this.
    PostDict.clear();
    SetByDB(record.PostDict);
}

void CDPostBox::SetByDB(const Dict<int64_t, VtDBPost>& mails) {
    SetPostCurCount(int32_t(mails.size()));
    SetPostMaxCount(DefaultMaxCount);
    for (const auto& [key, stored] : mails) {
        auto mail = std::make_shared<CDPost>();
        VtNetFunction::CopyTo(*mail, stored);
        // If a record has both attachments, the unique item wins, which keeps at most one pointer
        // set.
        if (stored.m_UniqItem)
            mail->UniqItem = MakeItem<CDInventoryUniqItem>(*stored.m_UniqItem);
        else if (stored.m_Stackitem)
            mail->StackItem = MakeItem<CDInventoryItem>(*stored.m_Stackitem);
        PostDict.Set(key, std::move(mail));
    }
    SetIsEmpyt(PostDict.empty());
    // An empty dictionary gives false, so a mailbox without mails never counts as having new ones.
    SetIsNewPost(std::ranges::any_of(mails, [](const auto& entry) { return !entry.second.IsRead; }));
    // Must come last, because it reads the flags set above.
    RefreshPostBoxObject();
}

void CDPostBox::SetNewPostState(bool bNew) {
    SetIsNewPost(bNew);
    NewPostState(bNew);
}

void CDPostBox::SetPostBoxStateClose(bool bEmpty) {
    SetIsEmpyt(bEmpty);
    PostBoxObjectState(bEmpty, nullptr);
}

void CDPostBox::RefreshPostBoxObject() {
    NewPostState(IsNewPost());
    if (!IsLive())
        SetPostBoxStateClose(PostDict.empty());
    else if (!IsNewPost())
        PostBoxObjectState(IsEmpyt(), nullptr);
}

void CDPostBox::NewPostState(bool bNew) {
    VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get();
    if (!balloons) return;
    // Removed before the checks below, so that repeated calls don't pile up balloons and the
    // tutorial also clears old ones.
    balloons->RemoveBalloon(Ref_BalloonIconType::MAILBOXNEW);
    if (!bNew || Constants::IsStartTutorial) return;
    for (VtPlacementObject* mailbox : FindMailboxes()) {
        // New mail implies a mailbox that isn't empty, whatever IsEmpyt says.
        PostBoxObjectState(false, mailbox);
        balloons->AddDefaultBalloon(Ref_BalloonIconType::MAILBOXNEW, *mailbox, false);
    }
}

void CDPostBox::PostBoxObjectState(bool bEmpty, VtPlacementObject* placementObject) {
    const Ref_AnimationLists look =
        bEmpty ? Ref_AnimationLists::so_state01_stand01 : Ref_AnimationLists::so_state02_stand01;
    // A given mailbox changes alone; null falls through to all of them.
    if (placementObject) return placementObject->SetAniState(look);
    for (VtPlacementObject* mailbox : FindMailboxes()) mailbox->SetAniState(look);
}
