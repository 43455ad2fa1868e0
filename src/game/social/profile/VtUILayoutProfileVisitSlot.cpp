/*
 * Turns visit records into list rows and draws one row per slot. MakeRows wraps each visit in a
 * FriendSlotData, OnSpawnedDrawItem reads it back to fill the face, and a tap reads it again to
 * choose the request. The data holds either a visit or a friendInfo, so a missing visit is taken
 * to mean that friendInfo is set.
 */
#include "game/social/profile/VtUILayoutProfileVisitSlot.h"

#include "core/collections/VtUtilList.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/player/Me.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/profile/VtRequestProfile.h"
#include "game/social/profile/VtUIFace.h"
#include "game/social/visit/VtRequestVisit.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUILayoutProfileVisitSlot, VtUILayoutDrawItem, FIELD(m_Face), FIELD(m_OrrinFriendWidget))

std::vector<PagedList::Row> VtUILayoutProfileVisitSlot::MakeRows(List<UserVisitHistoryEx> visits) {
    // The last value of a row joins the id and the time, so two visits by one player at 100 and
    // 200 still get different strings.
    std::vector<PagedList::Row> rows;
    for (const UserVisitHistoryEx& visit : VtUtil::SortUserVisitHistory(visits))
        if (!CDFriend::Get()->IsBlockNimboFriend(visit.playerId))
            rows.push_back({&type, std::make_shared<FriendSlotData>(visit),
                            visit.playerId + "/" + std::to_string(visit.visitTime)});
    return rows;
}

eVtLayoutSpawnResult VtUILayoutProfileVisitSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    if (!data) return eVtLayoutSpawnResult::None;
    const UserVisitHistoryEx* visit = data->UserVisit.Get();
    if (m_Face) visit ? m_Face->Show(*visit) : m_Face->Show(*data->friendInfo);
    // Set both ways, because a reused slot may still have the mark from its previous row. A row
    // made from friendInfo doesn't get the mark.
    VtUtil::SetActive(m_OrrinFriendWidget.Get(), visit && VtOrrinFriendInfo::Get().IsOrrinFriend(visit->playerId));
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutProfileVisitSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_Face) m_Face->Clear();
}

void VtUILayoutProfileVisitSlot::OnClick() {
    VtUILayoutDrawItem::OnClick();
    OnDrawItemClick();
}

void VtUILayoutProfileVisitSlot::OnDrawItemClick() {
    const FriendSlotData* data = GetDrawData<FriendSlotData>();
    if (!data) return;
    if (const UserVisitHistoryEx* visit = data->UserVisit.Get()) {
        const bool isMyVisitor = VtUIMode::WindowProfile().IsShown();
        // The player's own face sends no request.
        if (!IsMe(visit->playerId)) VtTask::Request(VtRequest::_GetUserProfile(visit->playerId, "", isMyVisitor));
    } else if (!IsMe(data->friendInfo->UserId)) {
        VtRequest::UserVisit(data->friendInfo->UserId, false);
    }
}
