/*
 * Shows the friend list, sorts it by hearts, searches it by nickname and edits single rows.
 * Opening the window clears the list, and OnShowAfter then requests it, at once or after a wait
 * for the messenger friends. A ShowFriendWindow overload stores the data in CDFriend or
 * friendInfos, and IsLive decides from which of them ShowList builds FriendItemDatas. That vector
 * holds the unfiltered rows. A search passes a subset of its shared pointers to LayOut, which sets
 * the scroll view, notices and buttons.
 */
#include "game/social/friends/VtUIWindowFriend.h"

#include "core/settings/VtServerConstants.h"
#include "core/state/VtGameReset.h"
#include "core/tasks/VtTask.h"
#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/base/Flags.h"
#include "engine/ui/Toggle.h"
#include "game/platform/social/VtOrrinFriendInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/social/friends/CDFriend.h"
#include "game/social/friends/NimboFriendInfo.h"
#include "game/social/friends/VtRequestRelation.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/net/dbplayer.h"
#include "generated/net/player.h"
#include "ui/common/VtUIWindowSearchPopup.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowFriend, VtUIWindow, FIELD(FriendLayoutScrollView), FIELD(m_HeartToggle), FIELD(m_EmptyWidget),
         FIELD(m_NoMatchWidget), FIELD(m_SearchButton), FIELD(m_ShowAllButton))
HANDLERS(VtUIWindowFriend, HANDLER(OnButton_SortByHeart), HANDLER(OnButton_FriendSearch), HANDLER(OnButton_ShowAll))

namespace {

using SlotData = VtUILayoutFriendSlot::FriendSlotData;

// The setting is static and outlives the window, so a reset of the Player kind has to turn it off.
const VtGameReset reset(VtGameReset::Player, [] { VtUIWindowFriend::IsHeartSort = false; });

// Waits until the player's messenger friends are loaded, but only for a few seconds. Then requests the friend list.
Routine _WaitForOrrinFriends(Ref<VtUIWindowFriend> window) {
    co_await VtOrrinFriendInfo::WaitForResponse();
    // The window may be gone or closed after the wait, so both are checked before the request.
    if (window && window->IsShowWindow()) window->Get_Friend_List();
}

bool AreHeartsLeftToday() {
    const CDUser* me = CDUser::Mine();
    // Without a user, hearts count as left. With a daily maximum of 20, a count of 19 gives true
    // and 20 gives false.
    return !me || me->Profile->TodayHeartCount() < VtServerConstants::Get().DAILY_HEART_BALLOON_MAX_TOTAL();
}

}  // namespace

void VtUIWindowFriend::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    // LayOut reads this flag. While it is false, the empty list doesn't bring up m_EmptyWidget,
    // because the friends haven't arrived yet.
    IsOpenDone = false;
    FriendItemDatas.clear();
    LayOut({}, false);
}

void VtUIWindowFriend::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (VtOrrinFriendInfo::Get().IsResponseDone())
        Get_Friend_List();
    else
        VtTask::StartRoutine(_WaitForOrrinFriends(Ref(this)));
}

void VtUIWindowFriend::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    FriendItemDatas.clear();
    if (FriendLayoutScrollView) FriendLayoutScrollView->ClearLayout();
}

void VtUIWindowFriend::Get_Friend_List() { VtTask::Request(VtRequest::_Get_Friend_List()); }

void VtUIWindowFriend::ShowFriendWindow(const List<FriendInfo>& followInfos) {
    // This comes before the check in BeginFriendMode, so CDFriend gets the friends even if the
    // window has been closed.
    CDFriend::Get()->SetNimboFriend(followInfos);
    BeginFriendMode();
}

void VtUIWindowFriend::ShowFriendWindow(const List<VtFriendInfo>& infos) {
    friendInfos = infos;
    BeginFriendMode();
}

void VtUIWindowFriend::BeginFriendMode() {
    if (!IsShowWindow()) return;  // the player has closed the window meanwhile
    VtUtil::SetToggle(m_HeartToggle.Get(), IsHeartSort);
    // Must be set before ShowList, because LayOut shows m_EmptyWidget only if this is true.
    IsOpenDone = true;
    ShowList(IsHeartSort);
    SetContext(CDFriend::Get());
    VtUIMode::Begin(eVtUIMode::Friend, VtUIMode::useWindowTask);
}

void VtUIWindowFriend::ShowList(bool isHeartSort) {
    FriendItemDatas.clear();
    const auto add = [this](const auto& friends) {
        for (const auto& one : friends) FriendItemDatas.push_back(std::make_shared<SlotData>(one));
    };
    if (IsLive()) {
        CDFriend& lists = *CDFriend::Get();
        CDFriend::SortFriend(lists.NimboFriends, isHeartSort);
        // NPCs come first, then recommendations, then friends. A recommended player who is already
        // a friend or is blocked gets no row, so that a friend isn't listed twice.
        add(lists.NimboNpcFriends);
        for (const CDFriend::Friend& one : lists.NimboRecommendFriends)
            if (!lists.IsNimboFriend(one->playerId()) && !lists.IsBlockNimboFriend(one->playerId()))
                FriendItemDatas.push_back(std::make_shared<SlotData>(one));
        add(lists.NimboFriends);
    } else {
        CDFriend::SortFriend(friendInfos, isHeartSort);
        add(friendInfos);
    }
    LayOut(FriendItemDatas, false);
}

void VtUIWindowFriend::LayOut(const std::vector<Row>& rows, bool keepPosition) {
    if (FriendLayoutScrollView) FriendLayoutScrollView->AutoSettingLayout(keepPosition, int(rows.size()), rows);
    // Fewer rows than in FriendItemDatas means that a search has left some out. With 10 friends, 3
    // matches replace the search button with m_ShowAllButton, and 0 matches show m_NoMatchWidget
    // as well. If all 10 match, the list counts as unfiltered.
    const bool isFiltered = rows.size() < FriendItemDatas.size();
    VtUtil::SetActive(m_EmptyWidget.Get(), IsOpenDone && FriendItemDatas.empty());
    VtUtil::SetActive(m_NoMatchWidget.Get(), rows.empty() && isFiltered);
    VtUtil::SetActive(m_SearchButton.Get(), !isFiltered);
    VtUtil::SetActive(m_ShowAllButton.Get(), isFiltered);
}

void VtUIWindowFriend::OnButton_SortByHeart() {
    if (!IsOpenDone || !m_HeartToggle) return;
    // Keeps the player's choice even when no hearts are left today. Only the order of the list
    // built here then ignores it.
    IsHeartSort = m_HeartToggle->GetValue();
    ShowList(IsHeartSort && AreHeartsLeftToday());
}

void VtUIWindowFriend::OnButton_FriendSearch() {
    if (auto* popup = VtUIGlobalWindowMgr::Get()->GetWindow<VtUIWindowSearchPopup>(eVtWindowType::Popup_Common_Search))
        popup->ShowSearchPopup({this, &VtUIWindowFriend::OnFriendNickSearch});
}

void VtUIWindowFriend::OnFriendNickSearch(const std::string& keyword) {
    if (keyword.empty()) return LayOut(FriendItemDatas, true);
    // The keyword is trimmed, and the comparison is in lower case, so " An " finds "Hannah". A row
    // without a nickname never matches.
    const std::string wanted = VtUtil::ToLower(VtUtil::Trim(keyword));
    std::vector<Row> found;
    for (const Row& row : FriendItemDatas) {
        const Text nickname = row->nickname();
        if (!nickname.empty() && VtUtil::ToLower(nickname).find(wanted) != std::string::npos) found.push_back(row);
    }
    LayOut(found, false);
}

void VtUIWindowFriend::UpdateEditNimboFriend(const Text& playerId, eEditState state, const FriendInfo* added) {
    // The row stays null, and ApplyEdit adds nothing, unless `added` has a profile and CDFriend
    // already holds that player. CDFriend must therefore be updated before this call.
    Row row;
    if (added && added->briefProfile)
        // The row shares the entry of CDFriend, so that later changes reach the row.
        if (const CDFriend::Friend entry = CDFriend::Get()->GetNimboFriendInfo(added->briefProfile->playerId))
            row = std::make_shared<SlotData>(entry);
    ApplyEdit(playerId, state, row);
}

void VtUIWindowFriend::UpdateEditFriend(const Text& playerId, eEditState state, const VtFriendInfo* added) {
    ApplyEdit(playerId, state, added ? std::make_shared<SlotData>(*added) : nullptr);
    // Copies the edited rows back, because ShowList fills the list from friendInfos.
    friendInfos.clear();
    for (const Row& row : FriendItemDatas) friendInfos.push_back(*row->friendInfo);
}

// Several flags can be set in `state`. If the player has no row, only `added` has an effect. A new
// row goes to the end, without sorting. Finally LayOut gets the full list, which ends a search
// filter.
void VtUIWindowFriend::ApplyEdit(const Text& playerId, eEditState state, Row added) {
    const auto has = [state](eEditState flag) { return HasFlag(state, flag); };
    const auto target =
        std::ranges::find_if(FriendItemDatas, [&](const Row& row) { return row->playerId() == playerId; });
    if (target != FriendItemDatas.end()) {
        // `local` is used only when `info` is null, so a row needs at least one of the two.
        NimboFriendInfo* info = (*target)->nimbofriendInfo.get();
        VtFriendInfo* local = (*target)->friendInfo.get();
        const bool isRecommended = info ? info->IsRecommand : local->IsRecommand;
        // The favorite is set before the erase below, because erasing the row may free the object
        // behind `info` or `local`.
        if (has(eEditState::AddFavorite) || has(eEditState::RemoveFavorite)) {
            const bool isFavorite = has(eEditState::AddFavorite);
            (info ? info->SocialContents().favorite : local->IsFavorite) = isFavorite;
        }
        // When the player follows a recommended player, remove the recommendation. `added` is the new friend's row.
        if (has(eEditState::AddBlock) || (has(eEditState::AddFriend) ? isRecommended : has(eEditState::RemoveFriend)))
            FriendItemDatas.erase(target);
        else if (has(eEditState::RemoveBlock) && info)
            info->SocialInfo().relationType = NimboSocialEntity::RelationType::NO_RELATION;
    }
    if (added) FriendItemDatas.push_back(std::move(added));
    LayOut(FriendItemDatas, true);
}

void VtUIWindowFriend::SetFriendSlotByOrrinId(const std::string& uuid, int32_t code) {
    for (const Row& row : FriendItemDatas) {
        NimboFriendInfo* info = row->nimbofriendInfo.get();
        if (!info || info->uuid != uuid) continue;
        if (code == 0) info->IsCheckWakeUpTime = false;
        if (code != PzResultCode::MessageBlocked) continue;
        info->IsAllowMsg = false;
        VtOrrinFriendInfo::Get().AddOrrinFriendByErrorCode(uuid, code);
    }
    if (!FriendLayoutScrollView) return;
    // The loop above changes only the data, so the slots on display have to be updated separately.
    for (VtUILayoutFriendSlot* slot : FriendLayoutScrollView->FindDrawItems<VtUILayoutFriendSlot>(true, true))
        slot->UpdateSlotAfterWakeUp();
}

void VtUIWindowFriend::UpdateMarks() {
    if (!FriendLayoutScrollView) return;
    for (VtUILayoutFriendSlot* slot : FriendLayoutScrollView->FindDrawItems<VtUILayoutFriendSlot>(true, true))
        slot->UpdateMarks();
}
