// Shows the reward of a tutorial, what a pet has found, or what came out of a treasure box. When the window closes, the
// rewards fly from their slots to the HUD.
#pragma once

#include "game/hud/RewardFlight.h"
#include "game/items/rewards/VtUILayoutRewardSlot.h"
#include "ui/window/VtUIWindow.h"

class Label;
class Sprite;
class VtObjectHandler;
class VtUIChildWidgetAlign;
class VtUILayoutScrollView;
struct ConfirmExplorePetRes;
struct GivenReward;
struct RES_CONFIRM_EXPLORE_PET;
struct Reward;
struct SaveTutorialRes;
struct UserDressroomItem;
struct UserStackItem;
template <class K, class V>
struct ModifiedInfo;

class VtUIWindowTutorialReward final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTutorialReward)

public:
    // Show the rewards of a reply. Call these functions before you apply the reply to the player's data. They freeze
    // the HUD's numbers until the rewards fly to the HUD.
    void ShowTutorialRewardWindow(const SaveTutorialRes& result);
    void ShowPetExploreResult(const ConfirmExplorePetRes& res);
    void ShowPetExploreResult(const RES_CONFIRM_EXPLORE_PET& res);  // the reply's type in the developer mode
    // Shows the rewards from a treasure box. This function itself applies the rewards and the changes of the inventory.
    void ShowTreasureBoxReward(const List<GivenReward>& rewards,
                               const ModifiedInfo<int32_t, UserStackItem>* modifiedStackItems,
                               const ModifiedInfo<int64_t, UserDressroomItem>* modifiedDressroomItems,
                               bool isSelectBox);

    void OnHideActionStart() override;
    void OnHideAfter() override;

    void OnButton_TutorialRewardWindow();
    // Opens the window for a timeline post about the rewards from a treasure box. The post lists the rarest rewards
    // first.
    void OnClick_GameFeed();
    void HideShareButton();  // called after the player has shared the rewards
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

    void Begin(Source from, const std::string& title, const std::string& caption);
    // Shows a reward and lets it fly to the HUD. AddRow only shows it.
    void Add(const Reward& reward);
    // Shows all that the pet has found. Items fly to the HUD only if the bag has gained them.
    void ShowFinds(const Dict<int32_t, int64_t>& gained, const Dict<int32_t, int32_t>& found);
    void AddRow(const Reward& reward);
    void AddBoxReward(GivenReward given);
    void Present();

    Source source = Source::Tutorial;
    std::vector<std::shared_ptr<SlotData>> rows;
    RewardFlight flight;
    List<Reward> m_rewards;  // a treasure box's rewards, kept so that the player can share them
};
