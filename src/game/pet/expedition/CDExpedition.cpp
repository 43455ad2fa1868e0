#include "game/pet/expedition/CDExpedition.h"

#include "core/time/VtUtilTime.h"
#include "data/rules/ExpeditionPoints.h"
#include "engine/base/Members.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/pet/expedition/CDAirBalloon.h"
#include "game/pet/expedition/CDVoyage.h"
#include "generated/enums/Ref_AnimationLists.h"

DESCRIBE_EMPTY(CDExpedition, Context)

namespace {

constexpr auto countingTime = std::chrono::hours(1);

}  // namespace

CDExpedition& CDExpedition::Of(ExpeditionKind kind) {
    if (kind == ExpeditionKind::Voyage) return *CDVoyage::Get();
    return *CDAirBalloon::Get();
}

void CDExpedition::SetSeason(std::optional<GmSeasonRecord> record) {
    season = std::move(record);
    if (!season) return;
    m_developPoint = season->developPoint;
    const Callback<> refresh(this, [this] { Refresh(); });
    if (VtUtil::IsAvailableByDateTime(seasonStartTime(), seasonEndTime()))
        seasonTimer.InitTimer(seasonEndTime(), refresh);
    else
        seasonTimer.Stop();
    m_seasonRewardTimer.InitTimer(VtUtil::UnixTimeStampToDateTime(season->rewardEndTime), refresh);
    // This timer starts last, because it may call Refresh at once, and Refresh needs the other timers.
    m_rewardWaitingTimer.InitTimer(seasonEndTime() + countingTime, refresh);
    RefreshBalloons();
}

void CDExpedition::StartDay() {
    if (mine) mine->todayECount = 0;
    Refresh();
}

Date CDExpedition::seasonStartTime() const { return VtUtil::UnixTimeStampToDateTime(season ? season->startTime : 0); }

Date CDExpedition::seasonEndTime() const { return VtUtil::UnixTimeStampToDateTime(season ? season->endTime : 0); }

int64_t CDExpedition::GetSeasonDevelopPoint(int32_t season) const {
    const std::optional<SeasonReward> reward = FindDevelopReward(kind, season);
    return reward ? reward->from : 0;
}

std::optional<SeasonReward::Item> CDExpedition::GetDevelopRewardItem(int32_t season) const {
    const std::optional<SeasonReward> reward = FindDevelopReward(kind, season);
    return reward && !reward->items.empty() ? std::optional(reward->items.front()) : std::nullopt;
}

double CDExpedition::GetDevelopPart() const {
    const int64_t goal = GetSeasonDevelopPoint(seasonId());
    return goal > 0 ? double(m_developPoint) / double(goal) : 0;
}

// Calculates in whole numbers, since 0.29 * 100 is less than 29.
int32_t CDExpedition::GetDevelopPercent() const {
    const int64_t goal = GetSeasonDevelopPoint(seasonId());
    return goal > 0 ? int32_t(std::min(m_developPoint, goal) * 100 / goal) : 0;
}

// Returns the player's record. Returns an empty record if the stored one is from an earlier season, or if the time for
// the season's rewards is over.
const UserSeasonRecord& CDExpedition::Mine() const {
    static const UserSeasonRecord nothing;
    const bool isOld = mine && season && (mine->seasonId != season->seasonId || isEndSeasonRewardTime());
    return mine && !isOld ? *mine : nothing;
}

bool CDExpedition::isCounted() const {
    const bool isOfThisSeason = expedition && season && expedition->startTime >= season->startTime;
    return isOfThisSeason && m_rewardWaitingTimer.IsRunning();
}

int32_t CDExpedition::rewardItemId() const {
    const int32_t* itemId = expedition ? expedition->rewardItemIdList.At(0) : nullptr;
    return itemId ? *itemId : 0;
}

int32_t CDExpedition::rewardItemCount() const {
    const int32_t* count = expedition ? expedition->rewardItemCountList.At(0) : nullptr;
    return count ? *count : 0;
}

eExploreState CDExpedition::GetCurrentExploreState() const {
    if (expedition && m_rewardWaitingTimer.IsRunning())
        return expeditionTimer.IsRunning() ? eExploreState::Exploring : eExploreState::Complete;
    if (isWaitingRewardTime() || !VtUtil::IsRemainTime(seasonEndTime())) return eExploreState::SeasonEnd;
    return seasonExploreTodayCount() < ExpeditionPoints::TodayLimitCount ? eExploreState::FreeExplorable
                                                                         : eExploreState::CashExplorable;
}

// Checks the timers as well as the season's dates. When a timer has just run out, the estimated server time can still
// be slightly before the timer's end.
bool CDExpedition::isWaitingRewardTime() const {
    return season && VtUtil::IsAvailableByDateTime(seasonStartTime(), seasonEndTime() + countingTime) &&
           !isRemainSeasonTime() && m_rewardWaitingTimer.IsRunning();
}

bool CDExpedition::isAbleTakeCountReward() const {
    const std::vector<SeasonReward> rewards =
        GetSeasonRewardListByType(kind, seasonId(), SeasonRewardType::Expedition_Count_Reward);
    const SeasonReward* next = FindNextCountReward(rewards, countRewardPoint());
    return next && seasonExploreCount() >= next->from;
}

bool CDExpedition::isTakeDevelopReward() const {
    return season && !isEndSeasonRewardTime() && m_developPoint != 0 && Mine().developRewardPoint > 0;
}

bool CDExpedition::isAbleTakeDevelopReward() const {
    return season && !isEndSeasonRewardTime() && GetDevelopPart() >= 1 && !isTakeDevelopReward() &&
           seasonExploreCount() > 0;
}

bool CDExpedition::isAbleTakeRankingReward() const {
    return !Mine().isTakeRankReward && seasonExplorePoint() >= 1 && !VtUtil::IsRemainTime(seasonEndTime()) &&
           !m_rewardWaitingTimer.IsRunning() && !isEndSeasonRewardTime();
}

bool CDExpedition::isAbleTake(DisplayStateRewardType reward) const {
    switch (reward) {
        case DisplayStateRewardType::Count_Reward:
            return isAbleTakeCountReward();
        case DisplayStateRewardType::Develop_Reward:
            return isAbleTakeDevelopReward();
        case DisplayStateRewardType::Ranking_Reward:
            return isAbleTakeRankingReward();
        default:
            return false;
    }
}

bool CDExpedition::isShowNoticeEStateTab() const {
    return isAbleTakeCountReward() || isAbleTakeDevelopReward() || isAbleTakeRankingReward();
}

bool CDExpedition::isShowNoticeMainMenu() const {
    return GetCurrentExploreState() == eExploreState::Complete || isShowNoticeEStateTab();
}

void CDExpedition::SetExpedition(std::optional<UserExpedition> record) {
    expedition = std::move(record);
    if (expedition) {
        expeditionTimer.InitTimer(VtUtil::UnixTimeStampToDateTime(expedition->endTime),
                                  {this, &CDExpedition::CompleteExpedition});
        ShowSettingOut();
    } else {
        expeditionTimer.Stop();
        ShowOnField();
    }
    RefreshBalloons();
}

void CDExpedition::CompleteExpedition() {
    if (!expedition) return;
    RefreshWindows();
    SetMenuMark(true);
    ShowReturn();
    RefreshBalloons();
}

void CDExpedition::Refresh() const {
    RefreshWindows();
    SetMenuMark(isShowNoticeMainMenu());
    RefreshBalloons();
}

void CDExpedition::RefreshBalloons() const {
    VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get();
    if (balloons && ObjectManager::instance) balloons->SettingExploreBalloons(ObjectManager::instance->isEditMode);
}

void CDExpedition::SetPlacement(VtPlacementObject* object) {
    if (!object) return;
    placement = object;
    ShowOnField();
}

void CDExpedition::PlayAnimation(Ref_AnimationLists animation) {
    if (placement) placement->SetAniState(animation);
}
