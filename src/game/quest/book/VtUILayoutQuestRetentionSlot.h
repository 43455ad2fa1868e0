// One quest of a returning player, with its steps and rewards and all of their buttons.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class CDQuestRetention;
class UIRect;
class VtObjectHandler;
class VtUIRewardInfoSetter;

class VtUILayoutQuestRetentionSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutQuestRetentionSlot)

public:
    struct ItemSlotData final : VtUILayoutItem::DrawData {
        ItemSlotData(std::shared_ptr<CDQuestRetention> page, UIRect* rect)
            : Context(std::move(page)), FirstRect(rect) {}
        std::shared_ptr<CDQuestRetention> Context;
        Ref<UIRect> FirstRect;  // cuts off furniture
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

    // Shows the handed-in items fly off their steps. Answers the seconds that this takes.
    float ActionMinusItem();

    // Set by the layout.
    List<Ref<VtObjectHandler>> ObjectHandlerStepIcon;
    List<Ref<VtUIRewardInfoSetter>> RewardInfos;
    List<Ref<Node>> objMinusItem;

private:
    CDQuestRetention* Page() const;
    void OnClickShortCut(int32_t index);
    void SetPopupPass(int32_t index);
};
