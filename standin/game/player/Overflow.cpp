/*
 * Tries to put items where they belong and falls back to a mail when there is no room. Stacks go
 * through the caller's Bag and reach the record only with its Commit, while clothes are stored at
 * once.
 */
#include "standin/game/player/Overflow.h"

#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/net/items.h"
#include "standin/game/player/Bag.h"
#include "standin/game/player/DressRoom.h"
#include "standin/game/player/Mails.h"
#include "standin/game/player/PlayerState.h"

static void Mail(RequestContext& context, int32_t itemId, int32_t count, Ref_MailBox kind) {
    SendMail(context, {.itemId = itemId, .quantity = count, .about = AboutKind(kind)});
}

bool GiveStack(RequestContext& context, Bag& bag, int32_t itemId, int32_t count) {
    bag.Add(itemId, count);
    if (bag.HasSpace()) return true;
    // Only a trial shows whether the stack fits, so it is added first and taken back here. The
    // stack is never split: if part of it doesn't fit, the whole count goes by mail.
    bag.Take(itemId, count);
    Mail(context, itemId, count, Ref_MailBox::Mailbox_Inven_Fail);
    return false;
}

const UserDressroomItem* GiveCloth(RequestContext& context, int32_t itemId) {
    UserInfo& info = *context.player.info;
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, false);
    // Pieces that need no slot are stored even in a full dress room.
    if (!item || !item->UseSlot || CountFreeDressSlots(info) > 0) return &StoreCloth(info, itemId);
    Mail(context, itemId, 1, Ref_MailBox::Mailbox_Dressroom_Fail);
    return nullptr;
}
