/*
 * Keeps a list of blocked players in step with what the window displays. OnShowBefore requests the
 * data, and the SetBlockFriendList overloads rebuild BlockFriendItemDatas from what they are
 * given. They and UpdateBlockFriendList end in UpdateLayoutScrollView, which sets the count, the
 * empty notice and the scroll view from that vector, so a new method that edits the vector must
 * call it too.
 */
#include "game/social/friends/VtUIWindowBlockFriend.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/friends/VtRequestRelation.h"
#include "generated/net/dbplayer.h"
#include "generated/net/player.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowBlockFriend, VtUIWindow, FIELD(BlockFriendLayoutScrollView), FIELD(m_EmptyBlockFriendWidget),
         FIELD(m_BlockFriendCountLabel))

using SlotData = VtUILayoutBlockFriendSlot::FriendSlotData;

void VtUIWindowBlockFriend::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    // Until the list arrives, neither the empty notice nor a count from an earlier opening should
    // show.
    VtUtil::SetActive(m_EmptyBlockFriendWidget.Get(), false);
    VtUtil::SetLabelText(m_BlockFriendCountLabel.Get(), "");
    VtTask::Request(VtRequest::_Get_BlockFriend_List());
}

void VtUIWindowBlockFriend::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    BlockFriendItemDatas.clear();
    if (BlockFriendLayoutScrollView) BlockFriendLayoutScrollView->ClearLayout();
}

void VtUIWindowBlockFriend::SetBlockFriendList(List<UserBriefProfile> profiles) {
    // Puts higher levels first, and equal levels in ascending order of playerId. Levels 12 and 40
    // are compared as -12 and -40, so 40 comes first. The cast precedes the negation so that it
    // happens in a wide signed type.
    std::ranges::stable_sort(profiles, {}, [](const UserBriefProfile& one) {
        return std::tuple(-int64_t(one.level), std::string_view(one.playerId));
    });
    BlockFriendItemDatas.clear();
    List<Text> ids = List<Text>::Empty();
    for (const UserBriefProfile& profile : profiles) {
        ids.push_back(profile.playerId);
        BlockFriendItemDatas.push_back(std::make_shared<SlotData>(
            std::make_shared<NimboFriendInfo>(profile, NimboSocialEntity::RelationType::BLOCK)));
    }
    // A list that is None leaves the ids in CDFriend as they were. An empty list that isn't None
    // replaces them with an empty one.
    if (!profiles.IsNone()) CDFriend::Get()->SetBlockNimboPlayerIds(ids);
    UpdateLayoutScrollView(false);
}

void VtUIWindowBlockFriend::SetBlockFriendList(const List<VtFriendInfo>& infos) {
    BlockFriendItemDatas.clear();
    for (const VtFriendInfo& info : infos) BlockFriendItemDatas.push_back(std::make_shared<SlotData>(info));
    UpdateLayoutScrollView(false);
}

void VtUIWindowBlockFriend::UpdateBlockFriendList(const Text& playerId) {
    const auto row = std::ranges::find(BlockFriendItemDatas, playerId, [](const auto& one) { return one->playerId(); });
    // Without a matching row nothing is erased, but the layout is still refreshed.
    if (row != BlockFriendItemDatas.end()) BlockFriendItemDatas.erase(row);
    UpdateLayoutScrollView(true);
}

void VtUIWindowBlockFriend::UpdateLayoutScrollView(bool keepPosition) {
    const int count = int(BlockFriendItemDatas.size());
    // With 3 rows and a maximum of 50, the label reads "3/50".
    VtUtil::SetLabelText(m_BlockFriendCountLabel.Get(),
                         Format("{0}/{1}", count, VtServerConstants::Get().USER_BLOCK_MAX()));
    VtUtil::SetActive(m_EmptyBlockFriendWidget.Get(), count == 0);
    if (BlockFriendLayoutScrollView)
        BlockFriendLayoutScrollView->AutoSettingLayout(keepPosition, count, BlockFriendItemDatas);
}
