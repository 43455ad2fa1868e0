/*
 * Lists the season's expedition count rewards, works out the state of each row and lets the player
 * take the next one. Get and IfShown pick the window by kind, so both kinds share this code.
 * OnShowWindow and ShowReceived both end in UpdateScrollView, which rebuilds the rows from
 * CDExpedition, so the window keeps no reward state of its own.
 */
#include "game/pet/expedition/VtUIWindowExploreCountReward.h"

#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/hud/RewardFlight.h"
#include "game/pet/expedition/CDExpedition.h"
#include "game/pet/expedition/VtRequestExpedition.h"
#include "game/pet/expedition/VtUILayoutExploreSlots.h"
#include "ui/layout/ListRows.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowExploreCountReward, VtUIWindow, FIELD(m_scrollView))
HANDLERS(VtUIWindowExploreCountReward, HANDLER(OnButton_Confirm))
DESCRIBE_EMPTY(VtUIWindowExploreCountRewardPopup, VtUIWindowExploreCountReward)
DESCRIBE_EMPTY(VtUIWindowVoyExploreCountRewardPopup, VtUIWindowExploreCountReward)

VtUIWindowExploreCountReward* VtUIWindowExploreCountReward::Get(ExpeditionKind kind) {
    if (kind == ExpeditionKind::Voyage) return VtUIMode::WindowVoyExploreCountReward().Get();
    return VtUIMode::WindowExploreCountReward().Get();
}

VtUIWindowExploreCountReward* VtUIWindowExploreCountReward::IfShown(ExpeditionKind kind) {
    if (kind == ExpeditionKind::Voyage) return VtUIMode::WindowVoyExploreCountReward().IfShown();
    return VtUIMode::WindowExploreCountReward().IfShown();
}

void VtUIWindowExploreCountReward::OnShowWindow() {
    ShowWindow();
    UpdateScrollView();
}

void VtUIWindowExploreCountReward::UpdateScrollView() {
    using Slot = VtUILayoutExploreCountRewardSlot;
    using enum Slot::Reward_State;
    const CDExpedition& expedition = CDExpedition::Of(kind);
    const std::vector<SeasonReward> rewards =
        GetSeasonRewardListByType(kind, expedition.seasonId(), SeasonRewardType::Expedition_Count_Reward);
    // The loop below compares addresses with this pointer, so it must go through rewards by
    // reference. A copied element would never match.
    const SeasonReward* next = FindNextCountReward(rewards, expedition.countRewardPoint());
    std::vector<std::pair<SeasonReward, Slot::Reward_State>> rows;
    for (const SeasonReward& reward : rewards) {
        const bool isNext = &reward == next && expedition.seasonExploreCount() >= reward.from;
        // The order of these cases matters. With rewards at 5, 10 and 20, the next one at 10 and
        // 25 expeditions done, 5 is Received, 10 is isAbleReceive and 20 stays disable until its
        // turn comes. Once the time for taking rewards is over, even the row at 5 turns to
        // disable, unless no reward is left to take.
        rows.emplace_back(reward, !next                                ? Received
                                  : expedition.isEndSeasonRewardTime() ? disable
                                  : reward.from < next->from           ? Received
                                  : isNext                             ? isAbleReceive
                                                                       : disable);
    }
    FillList<Slot::SlotData>(m_scrollView.Get(), true, rows, this);
}

void VtUIWindowExploreCountReward::RequestReceiveReward() {
    VtTask::Request(VtRequest::_ReceiveReward(kind, SeasonRewardType::Expedition_Count_Reward));
}

void VtUIWindowExploreCountReward::ShowReceived(int32_t rewardId, RewardFlight& gains) {
    // The icons start from the window's own position if no drawn row has this reward. The row is
    // looked up before UpdateScrollView refills the list.
    glm::vec3 from = GetNode().GetPosition();
    if (m_scrollView)
        for (const auto* slot : m_scrollView->FindDrawItems<VtUILayoutExploreCountRewardSlot>(true, false))
            if (slot->GetRewardId() == rewardId) from = slot->GetIconPosition();
    gains.Fly(from);
    UpdateScrollView();
}
