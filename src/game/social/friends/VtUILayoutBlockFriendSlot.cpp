/*
 * Fills a row of the block list and turns a tap into a question about the player shown. The row's
 * data holds one of two kinds of friend info, and playerId() and nickname() hide which one it is.
 * The answer to the message box decides which edit goes to VtRequest::_Edit_Friend; the row itself
 * changes no relation.
 */
#include "game/social/friends/VtUILayoutBlockFriendSlot.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/social/profile/VtUIFace.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "generated/net/dbplayer.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutBlockFriendSlot, VtUILayoutDrawItem, FIELD(m_NickName), FIELD(m_Face))
HANDLERS(VtUILayoutBlockFriendSlot, HANDLER(OnDrawItemClick))

VtUILayoutBlockFriendSlot::FriendSlotData::FriendSlotData(const VtFriendInfo& info)
    : friendInfo(std::make_shared<VtFriendInfo>(info)) {}

// One of the two pointers must be set: when friendInfo is null, nimboFriendInfo is read without a
// check. The same holds for nickname() and for the face in OnSpawnedDrawItem.
Text VtUILayoutBlockFriendSlot::FriendSlotData::playerId() const {
    return friendInfo ? friendInfo->UserId : nimboFriendInfo->playerId();
}

Text VtUILayoutBlockFriendSlot::FriendSlotData::nickname() const {
    return friendInfo ? friendInfo->NickName : nimboFriendInfo->nickname();
}

eVtLayoutSpawnResult VtUILayoutBlockFriendSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    VtUtil::SetLabelText(m_NickName.Get(), data->nickname());
    if (m_Face) data->friendInfo ? m_Face->Show(*data->friendInfo) : m_Face->Show(*data->nimboFriendInfo);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutBlockFriendSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    // Clears the face when the row leaves the screen, since the row may be used for another player
    // next.
    if (m_Face) m_Face->Clear();
}

void VtUILayoutBlockFriendSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    OnDrawItemClick();
}

void VtUILayoutBlockFriendSlot::OnDrawItemClick() {
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    // Without an id there is nobody to unblock, so the question isn't asked.
    if (!data || data->playerId().empty()) return;
    // Copies the id and the nickname, because the row may show another player when the answer comes.
    const auto answered = [playerId = data->playerId(), nickname = data->nickname()](VtUIMessageBox*,
                                                                                     Type_MessageBoxResult answer) {
        // OkYes only unblocks, and No unblocks and follows. Any other result, such as closing the
        // box, matches neither test and leaves the player blocked.
        if (answer == Type_MessageBoxResult::OkYes)
            VtTask::Request(VtRequest::_Edit_Friend(playerId, eEditState::RemoveBlock, nickname));
        if (answer == Type_MessageBoxResult::No)
            VtTask::Request(VtRequest::_Edit_Friend(playerId, UnblockAndFollow, nickname));
    };
    VtString::MsgBox(Ref_MessageBox::Block_User_Unblock_Ask, answered, data->nickname());
}
