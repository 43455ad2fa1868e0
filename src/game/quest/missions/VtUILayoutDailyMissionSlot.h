// A row for a daily mission, with its progress and its rewards. SubState shows whether the mission is open, can be
// claimed or has been claimed.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class ProgressBar;
class VtUIItemIcon;
class VtUIRewardInfoSetter;
class VtUISubState;
struct CDDailyMission;
struct FinishedQuest;

class VtUILayoutDailyMissionSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutDailyMissionSlot)

public:
    struct ItemSlotData final : VtUILayoutItem::DrawData {
        explicit ItemSlotData(std::shared_ptr<CDDailyMission> mission) : MissionData(std::move(mission)) {}
        std::shared_ptr<CDDailyMission> MissionData;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    CDDailyMission* Mission() const;  // null while the row is unused
    // Lets the mission's rewards fly to the HUD, and shows that the player has taken them.
    void PlayReward(FinishedQuest& done);

    void OnClick_Goto();
    void OnClick_GetReward();

    // Set by the layout.
    Ref<Label> Label_Mission_Title, Label_Mission_Desc, Label_status_value;
    Ref<ProgressBar> Progress_Status;
    Ref<Node> Btn_goto_collect, Btn_claim;
    Ref<Node> Reward_Effect;  // a glow behind the rewards, for new and returning players
    Ref<VtUISubState> SubState;
    Ref<VtUIItemIcon> ItemSlot;
    List<Ref<VtUIRewardInfoSetter>> RewardInfos;

private:
    void UpdateLayout();
    void ShowState();
    void ShowIcon();
};
