// The base class of the ship's voyages (CDVoyage) and the hot-air balloon's trips (CDAirBalloon).
//
// After a season, the ranking is counted for an hour. Then players can take the reward for their rank, until the next
// season begins.
#pragma once

#include "data/rules/SeasonRewards.h"
#include "engine/bind/Context.h"
#include "engine/scene/Object.h"
#include "game/pet/expedition/CDSeasonTimer.h"
#include "generated/enums/eExploreState.h"
#include "generated/net/expedition.h"

class VtPlacementObject;
enum class Ref_AnimationLists : int32_t;

// A season's rewards: for the number of trips, for the points of all players together, and for the player's rank.
enum class DisplayStateRewardType : int32_t { Count_Reward = 0, Develop_Reward = 1, Ranking_Reward = 2, Max = 3 };

class CDExpedition : public Context {
    CLASS_TYPE(CDExpedition)

public:
    explicit CDExpedition(ExpeditionKind kind) : kind(kind) {}
    static CDExpedition& Of(ExpeditionKind kind);
    const ExpeditionKind kind;

    void SetSeasonDevelopPoint(int64_t points) { m_developPoint = points; }
    // Called when a new day begins. Resets the number of today's expeditions.
    void StartDay();

    int32_t seasonId() const { return season ? season->seasonId : 0; }
    Date seasonStartTime() const;
    Date seasonEndTime() const;  // 1970 without a season
    // The points that all players should reach together in a season, and the reward. 0 and nullopt if there is no goal.
    int64_t GetSeasonDevelopPoint(int32_t season) const;
    std::optional<SeasonReward::Item> GetDevelopRewardItem(int32_t season) const;
    // The points of all players, divided by the season's goal. Can be more than 1.
    double GetDevelopPart() const;
    int32_t GetDevelopPercent() const;  // at most 100

    // The player's own results in the current season. All are 0 once the season's rewards can no longer be claimed.
    int32_t seasonExploreCount() const { return Mine().ecount; }
    int64_t seasonExplorePoint() const { return Mine().epoint; }
    int32_t seasonExploreTodayCount() const { return Mine().todayECount; }
    // The rewards for expeditions are claimed in order. Returns how many expeditions the last claimed reward required,
    // or 0 if none was claimed.
    int32_t countRewardPoint() const { return Mine().countRewardPoint; }

    bool IsHaveExpedition() const { return expedition.has_value(); }
    bool isExploring() const { return expedition && expeditionTimer.IsRunning(); }
    int32_t expectPoint() const { return expedition ? expedition->expectEPoint : 0; }
    // Whether the expedition still earns points. When the season's ranking is final, an expedition brings only items.
    bool isCounted() const;
    // The id and the count of the item that the expedition brings. Without an expedition, both are 0.
    int32_t rewardItemId() const;
    int32_t rewardItemCount() const;
    eExploreState GetCurrentExploreState() const;

    CDExpeditionTimer expeditionTimer;
    CDSeasonTimer seasonTimer;
    bool isRemainSeasonTime() const { return seasonTimer.IsRunning(); }
    bool isWaitingRewardTime() const;  // the season is over, but its final ranking isn't ready yet
    int64_t getWaitingRemainSeconds() const { return int64_t(m_rewardWaitingTimer.RealRemainSeconds()); }
    bool isEndSeasonRewardTime() const { return !m_seasonRewardTimer.IsRunning(); }

    bool isTakeDevelopReward() const;
    bool isAbleTake(DisplayStateRewardType reward) const;
    bool isShowNoticeEStateTab() const;  // there is a reward to take
    bool isShowNoticeMainMenu() const;   // there is a reward to take, or a crew is back

    // The ship or the balloon on the player's field.
    VtPlacementObject* GetPlacement() const { return placement.Get(); }
    // Refreshes the windows, the menu's mark, and the signs over the ship and the balloon on the field.
    void Refresh() const;

protected:
    // Store a record from the server. Null clears the stored one.
    template <class Record>
    void TakeSeason(const Box<Record>& record) {
        SetSeason(record ? std::optional<GmSeasonRecord>(*record) : std::nullopt);
    }
    template <class Record>
    void TakeMine(const Box<Record>& record) {
        mine = record ? std::optional<UserSeasonRecord>(*record) : std::nullopt;
    }
    template <class Record>
    void TakeExpedition(const Box<Record>& record) {
        SetExpedition(record ? std::optional<UserExpedition>(*record) : std::nullopt);
    }

    void SetPlacement(VtPlacementObject* object);
    void PlayAnimation(Ref_AnimationLists animation);

private:
    virtual void RefreshWindows() const = 0;
    virtual void SetMenuMark(bool isNew) const = 0;
    // Animate the ship or the balloon on the field.
    virtual void ShowOnField() = 0;
    virtual void ShowSettingOut() { ShowOnField(); }
    virtual void ShowReturn() = 0;

    const UserSeasonRecord& Mine() const;
    void SetSeason(std::optional<GmSeasonRecord> record);
    void SetExpedition(std::optional<UserExpedition> record);
    void CompleteExpedition();
    void RefreshBalloons() const;
    bool isAbleTakeCountReward() const;
    bool isAbleTakeDevelopReward() const;
    bool isAbleTakeRankingReward() const;

    std::optional<GmSeasonRecord> season;
    std::optional<UserSeasonRecord> mine;
    std::optional<UserExpedition> expedition;
    int64_t m_developPoint = 0;
    CDSeasonRewardWaitingTimer m_rewardWaitingTimer;
    CDSeasonRewardTimer m_seasonRewardTimer;
    Ref<VtPlacementObject> placement;
};
