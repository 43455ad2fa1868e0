// The quests of a returning player: a group with an end and an extra reward. Each is shown with its steps and finished
// in the list; when all are done, the extra reward can be taken.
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

// Who greets a kind of returning player, and how.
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

    void UpdateQuestList();  // if the window is shown
    void OnClickRewardComplete();
    // Whether the group can still be played.
    bool IsOpen() const;

    // Let the handed-in items fly off a quest's steps, which takes the returned seconds, and its rewards off its row.
    float ActionMinusItem(const CDQuestInfo& quest);
    void PlayRewardAction(FinishedQuest& done);
    // How many of an item are needed by the step whose shortcut was taken last.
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
