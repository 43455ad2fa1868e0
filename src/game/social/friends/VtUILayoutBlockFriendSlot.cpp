#include "game/social/friends/VtUILayoutBlockFriendSlot.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/friends/VtRequestRelation.h"
#include "game/timeline/images/VtUIUrlImageLoader.h"
#include "game/timeline/images/VtUtilPicture.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "generated/net/dbplayer.h"
#include "ui/widgets/VtUtilForeignText.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutBlockFriendSlot, VtUILayoutDrawItem, FIELD(m_NickName), FIELD(m_Level), FIELD(m_ProfileImage))
HANDLERS(VtUILayoutBlockFriendSlot, HANDLER(OnDrawItemClick))

VtUILayoutBlockFriendSlot::FriendSlotData::FriendSlotData(const VtFriendInfo& info)
    : friendInfo(std::make_shared<VtFriendInfo>(info)) {}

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
    const VtFriendInfo* local = data->friendInfo.get();
    VtUtil::SetLabelText(m_NickName.Get(), VtUtil::AsWritten(data->nickname()));
    VtUtil::SetLabelText(m_Level.Get(), std::to_string(local ? local->Level : data->nimboFriendInfo->level()));
    VtUtil::SetProfileImage(local ? local->ProfileURL : data->nimboFriendInfo->profileUrl(), m_ProfileImage.Get(),
                            nullptr);
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutBlockFriendSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_ProfileImage) m_ProfileImage->ReleaseLoadedTexture();
}

void VtUILayoutBlockFriendSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    OnDrawItemClick();
}

void VtUILayoutBlockFriendSlot::OnDrawItemClick() {
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    if (!data || data->playerId().empty()) return;
    // The row may show somebody else when the answer comes.
    const auto answered = [playerId = data->playerId(), nickname = data->nickname()](VtUIMessageBox*,
                                                                                     Type_MessageBoxResult answer) {
        if (answer == Type_MessageBoxResult::OkYes)
            VtTask::Request(VtRequest::_Edit_Friend(playerId, eEditState::RemoveBlock, nickname));
        if (answer == Type_MessageBoxResult::No)
            VtTask::Request(VtRequest::_Edit_Friend(playerId, UnblockAndFollow, nickname));
    };
    VtString::MsgBox(Ref_MessageBox::Block_User_Unblock_Ask, answered, VtUtil::AsWritten(data->nickname()));
}
