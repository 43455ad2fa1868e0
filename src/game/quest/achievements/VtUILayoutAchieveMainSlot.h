// A row that shows an achievement, its progress and its reward. When the player has reached the achievement, a button
// claims the reward. Until then, a secret achievement shows no details. If there is a time limit, the row shows the
// remaining time.
#pragma once

#include "engine/base/Geometry.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class ProgressBar;
class Sprite;
class UIWidget;
class VtUIRewardInfoSetter;
class VtUISubState;
struct CDAchievementInfo;

class VtUILayoutAchieveMainSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutAchieveMainSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClickGetReward();

    // Set by the layout. SubState switches between the looks of the row.
    Ref<UIWidget> Slot_Body;
    Ref<Sprite> Icon_Medal;
    Ref<Label> Label_Title, Label_Info, Label_Status_Value, Label_TimeInfo;
    Ref<ProgressBar> Progress_Status;
    Ref<VtUIRewardInfoSetter> RewardInfo;
    Ref<VtUISubState> SubState;
    Color ColorTimeNormal{1}, ColorTimeAlarm{1};

private:
    void SetAchieveMainSlot(const CDAchievementInfo& info);
    void ShowRemainTime();
};
