// One quest of a returning player, with its steps and rewards and all of their buttons.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class CDQuestRetention;
class VtObjectHandler;
class VtUIRewardInfoSetter;
struct FinishedQuest;

class VtUILayoutQuestRetentionSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutQuestRetentionSlot)

public:
    struct ItemSlotData final : VtUILayoutItem::DrawData {
        explicit ItemSlotData(std::shared_ptr<CDQuestRetention> page) : Context(std::move(page)) {}
        std::shared_ptr<CDQuestRetention> Context;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    void OnClickShortCut1() { OnClickShortCut(0); }
    void OnClickShortCut2() { OnClickShortCut(1); }
    void OnClickShortCut3() { OnClickShortCut(2); }
    void OnClickPassStep1() { SetPopupPass(0); }
    void OnClickPassStep2() { SetPopupPass(1); }
    void OnClickPassStep3() { SetPopupPass(2); }
    void OnClickQuestComplete();

    // Lets the handed-in items fly away from the quest's steps. Returns how many seconds the rewards should wait.
    float ActionMinusItem();
    // Lets the quest's rewards fly to the HUD.
    void PlayReward(FinishedQuest& done);

    // Set by the layout.
    List<Ref<VtObjectHandler>> ObjectHandlerStepIcon;
    List<Ref<VtUIRewardInfoSetter>> RewardInfos;
    List<Ref<Node>> objMinusItem;

private:
    CDQuestRetention* Page() const;
    void OnClickShortCut(int32_t index);
    void SetPopupPass(int32_t index);
};
