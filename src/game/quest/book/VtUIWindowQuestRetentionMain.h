// A group of quests for a returning player, with a time limit. The player finishes each quest here in the list, and
// then takes an extra reward for the whole group.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDQuestInfo;
class CDQuestRetention;
class VtObjectHandler;
class VtUILayoutQuestRetentionSlot;
class VtUILayoutScrollView;
class VtUIRewardInfoSetter;
enum class Ref_UIString : int32_t;
struct FinishedQuest;

// The villager who greets one kind of player, and what the villager says.
struct VtUIQuestRetentionNpc {
    int32_t DisplayNpcID = 0;
    Ref_UIString dialogText{};
    RECORD_TYPE(VtUIQuestRetentionNpc)
};

class VtUIWindowQuestRetentionMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowQuestRetentionMain)

public:
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

    void UpdateQuestList();  // does nothing if the window is hidden
    void OnClickRewardComplete();
    // Whether the player still has time to finish the quests.
    bool IsOpen() const;

    // ActionMinusItem lets the handed-in items fly off a quest's steps, and returns how many seconds the rewards should
    // wait. PlayRewardAction then lets the rewards fly from the quest's row to the HUD.
    float ActionMinusItem(const CDQuestInfo& quest);
    void PlayRewardAction(FinishedQuest& done);
    // Returns how many of this item are needed for the quest step whose shortcut button the player tapped last.
    int32_t CurrentQuestRequireCount(int32_t CurrentTargetItemId) const;

    // Set by the layout.
    Ref<VtObjectHandler> objectHandler;
    Ref<VtUILayoutScrollView> scrollView;
    VtUIQuestRetentionNpc npcNewUser, npcComebackUser, npcNormalUser;
    List<Ref<VtUIRewardInfoSetter>> RewardInfos;

private:
    void SetNPC();
    void ShowExtraReward();
    void StartCountdown();
    VtUILayoutQuestRetentionSlot* FindSlot(int32_t questId) const;

    std::vector<std::shared_ptr<CDQuestRetention>> m_QuestList;
    int32_t m_RewExtraGroupID = 0, m_LastRewExtraGroupID = 0;
};
