// Shows the reward of a tutorial, what a pet has found, or what came out of a box. When it closes, the rewards fly from
// their slots to the HUD.
#pragma once

#include "game/items/rewards/VtUILayoutRewardSlot.h"
#include "generated/net/reward.h"
#include "ui/window/VtUIWindow.h"

class VtUIChildWidgetAlign;
class VtUILayoutScrollView;
template <class K, class V>
struct ModifiedInfo;

class VtUIWindowTutorialReward final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTutorialReward)

public:
    // The caller applies the reply: the tutorial's before this call, the pet's after it.
    void ShowTutorialRewardWindow(const SaveTutorialRes& result);
    void ShowPetExploreResult(const ConfirmExplorePetRes& res);
    // This one applies the rewards and the changes of the inventory itself.
    void ShowTreasureBoxReward(const List<GivenReward>& rewards,
                               const ModifiedInfo<int32_t, UserStackItem>* modifiedStackItems,
                               const ModifiedInfo<int64_t, UserDressroomItem>* modifiedDressroomItems,
                               bool isSelectBox);

    void OnHideActionStart() override;
    void OnHideAfter() override;

    void OnButton_TutorialRewardWindow();
    // Shares a box's rewards, the rarest first.
    void OnClick_GameFeed();
    void SetAnimation();
    // The cell that shows a reward, or null.
    Node* GetLayoutObject(Ref_RewardType rewardType, int32_t itemId) const;

    // Set by the layout.
    Ref<VtObjectHandler> m_ObjectHandler, PetHandler;
    Ref<Sprite> BoxIcon;
    Ref<VtUILayoutScrollView> RewardScrollView;
    Ref<Label> Label_Title, Label_Reward;
    Ref<Node> Button_Share;
    Ref<VtUIChildWidgetAlign> ButtonAlign;

private:
    using SlotData = VtUILayoutRewardSlot::ItemSlotData;
    enum class Source { Tutorial, Pet, Box };
    struct Flight {
        Ref_RewardType type;
        int64_t amount;
        int32_t itemId = 0;
    };

    void Begin(Source from, const std::string& title, const std::string& caption);
    SlotData& AddRow();
    void AddAmount(Ref_RewardType type, int64_t amount, bool flies = true);
    void AddStackRow(int32_t itemId, int32_t count);
    void AddBoxReward(const GivenReward& given);
    void Present();

    Source source = Source::Tutorial;
    std::vector<std::shared_ptr<SlotData>> rows;
    std::vector<Flight> flights;
    List<Reward> m_rewards;  // of a box, for sharing
};
