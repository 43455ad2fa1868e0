/*
 * Files each item for the mailbox as a post under a new key: both AddPost overloads let Post store
 * the common fields, then attach the item through the reference to the stored post.
 */
#include "game/devtools/localdb/LocalMails.h"

#include "core/collections/VtKeyGenerator.h"
#include "core/time/VtTimeSystem.h"
#include "generated/enums/ePostSenderKind.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/dbitems.h"
#include "generated/net/mailbox.h"

namespace LocalDB {

static VtDBPost& Post(VtDBPostBox& box, Ref_MailBox reason, int32_t itemId, int32_t count) {
    VtDBPost post;
    post.MailBoxType = reason;
    post.Post_SenderKind = ePostSenderKind::Sysop;
    post.Post_ValueKind = Ref_RewardType::ITEM;
    post.Post_Value = itemId;
    post.Post_SubValue = count;
    // The date is stored as text: 5 March 2024, 14:07:09 becomes 20240305140709.
    post.CreateDate = VtTimeSystem::Now().Format("yyyyMMddHHmmss");
    return box.PostDict.Set(VtKeyGenerator::Instance().NewKey(), post);
}

VtDBPost& AddPost(VtDBPostBox& box, Ref_MailBox reason, const VtDBUniqItem& item) {
    VtDBPost& post = Post(box, reason, item.Item_ID, 1);
    post.m_UniqItem = item;
    return post;
}

VtDBPost& AddPost(VtDBPostBox& box, Ref_MailBox reason, const VtDBItem& item, int32_t count) {
    VtDBPost& post = Post(box, reason, item.Item_ID, count);
    post.m_Stackitem = item;
    // The copied stack still has its old count, so it is set to the number mailed, which
    // Post_SubValue also holds.
    post.m_Stackitem->ItemStackCount = count;
    return post;
}

}  // namespace LocalDB
