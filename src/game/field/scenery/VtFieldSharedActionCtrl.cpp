/*
 * Keeps a static table of action spots by index, filled when spots are created and cleared when
 * they are destroyed. If the player's own character wants a spot while the channel is connected to
 * the chat server, the request goes to the channel and the character stands still instead of
 * attaching at once.
 */
#include "game/field/scenery/VtFieldSharedActionCtrl.h"

#include "game/channel/VtChannelMgr.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/objects/ObjectManager.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/SendActionType.h"

DESCRIBE(VtFieldSharedActionCtrl, VtFieldActionCtrl, FIELD(Index))

void VtFieldSharedActionCtrl::OnCreated() {
    VtFieldActionCtrl::OnCreated();
    // The first spot with an index keeps it. A later one with the same index is disabled and never
    // enters the table.
    if (GetActionCtrl(Index))
        SetEnabled(false);
    else
        IndexToObjectDic[Index] = this;
}

void VtFieldSharedActionCtrl::OnDestroyed() {
    const VtFieldSharedActionCtrl* registered = GetActionCtrl(Index);
    // A disabled duplicate must not erase the entry of the spot that holds the index.
    if (!registered || registered == this) IndexToObjectDic.erase(Index);
}

VtFieldSharedActionCtrl* VtFieldSharedActionCtrl::GetActionCtrl(int32_t index) {
    const auto found = IndexToObjectDic.find(index);
    return found == IndexToObjectDic.end() ? nullptr : found->second.Get();
}

bool VtFieldSharedActionCtrl::IsAttachImmediate(VtObjectHandler& handler) {
    VtChannelMgr* channel = VtChannelMgr::Current();
    const bool isAlone = !channel || !channel->IsChatServerConnecting;
    if (isAlone || VtObjectHandler::UniqueRoomCharHandler != &handler) return true;
    channel->_SendActionCheck(TileCoord::zero, Index, SendActionType::CheckIn);
    handler.SettingStartAnimInfo(Ref_AnimationLists::stand01);
    return false;
}
