/*
 * Shows what a season has earned the player. CompleteSeason keeps the new balance and the gains
 * and opens the popup, and OnButton_Confirm then applies the balance and lets the gains fly. In
 * the separate reward window, the list is only cleared.
 */
#include "game/guild/ranking/VtUIWindowGuildRankingRewards.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "game/characters/VtObjectHandler.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/net/reward.h"
#include "ui/layout/VtUILayoutScrollView.h"

DESCRIBE(VtUiWindowGuildRankingRewardInfo, VtUIWindow, FIELD(m_rewardList))
DESCRIBE(VtUIGuildRankingResultPopup, VtUIWindow, FIELD(m_myCharHandler), FIELD(m_itemSlots))
HANDLERS(VtUIGuildRankingResultPopup, HANDLER(OnButton_Confirm))

void VtUiWindowGuildRankingRewardInfo::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    if (m_rewardList) m_rewardList->ClearLayout();
}

void VtUIGuildRankingResultPopup::CompleteSeason(int32_t seasonRewardId, const UserMoney& adjustValue,
                                                 const UserMoney& currentValue) {
    m_currentValue = currentValue;
    // Starts from an empty RewardFlight, so gains of an earlier call aren't added to these.
    gains = RewardFlight();
    gains.Add(adjustValue);
    List<Reward> rewards;
    for (const RewardActionInfo& gain : gains.rewards)
        rewards.push_back({.rewardType = int32_t(gain.rewardType), .statusValue = int32_t(gain.itemAmount)});
    ShowRewards(m_itemSlots, rewards);
    ShowWindow();
}

void VtUIGuildRankingResultPopup::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    EventExecuteUpdateInfo();
    if (!m_myCharHandler) return;
    m_myCharHandler->SettingStartAnimInfo(Ref_AnimationLists::stand01);
    m_myCharHandler->SpawnObject();
}

void VtUIGuildRankingResultPopup::OnButton_Confirm() {
    // This class leaves the profile unchanged until here. It passes on currentValue and not the
    // gains, which serve only for display.
    if (CDUser* me = CDUser::Mine()) me->Profile->SetByDB(m_currentValue);
    gains.Fly(GetNode().GetPosition());
    CloseWindow();
}
