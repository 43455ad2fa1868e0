// The quest book. A page shows one quest with its villager, rewards and steps, and is updated when CDQuest changes.
// The book opens from the HUD's list, when a villager brings a quest, and after a cut scene.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDQuestInfo;
class VtObjectHandler;
class VtUIRewardInfoSetter;

class VtUIWindowQuestMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowQuestMain)

public:
    enum class eSetQuestInfoResult : int32_t { None = 0, QuestMode = 1, CutSceneMode = 2 };

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

    // Opens a quest. A new quest begins with its cut scene, if any. Returns None if the quest isn't in the book.
    eSetQuestInfoResult SetQuestInfo(int32_t QuestID);
    void SetQuestInfo(const std::shared_ptr<CDQuestInfo>& QuestInfo);
    void UpdateQuestInfo();  // if the window is shown
    int32_t QuestID() const { return mQuestID; }

    void OnClickShortCut1() { SetShortCut(0); }
    void OnClickShortCut2() { SetShortCut(1); }
    void OnClickShortCut3() { SetShortCut(2); }
    void OnClickPassStep1() { SetPopupPass(0); }
    void OnClickPassStep2() { SetPopupPass(1); }
    void OnClickPassStep3() { SetPopupPass(2); }
    void OnClickPrevQuest();
    void OnClickNextQuest();
    void OnClickCutScene();
    void OnClickExit();
    void OnClickQuestComplete();
    // Closes the purchase popup, and pays for the step whose skip button the player tapped last.
    void Call_StepComplete();

    // Called when the cut scene of the shown quest has ended.
    void QuestStepCheck();
    // Returns how many of this item are needed for the quest step whose shortcut button the player tapped last.
    int32_t CurrentQuestRequireCount(int32_t CurrentTargetItemId) const;
    // Sends the quest's villager away.
    void OutQuestNpc();
    // Lets the handed-in items fly away. Returns how many seconds the result window should wait.
    float ActionMinusItem(const CDQuestInfo& quest);

    // Set by the layout.
    Ref<VtObjectHandler> ObjectHandler;  // the villager
    List<Ref<VtObjectHandler>> ObjectHandlerStepIcon;
    List<Ref<VtUIRewardInfoSetter>> RewardInfos;
    List<Ref<Node>> objMinusItem;  // for each step, where the handed-in items start to fly

private:
    std::shared_ptr<CDQuestInfo> GetQuest() const;
    void ShowNpc(const CDQuestInfo& quest);
    void QuestShortCut();
    void MoveToQuest(int32_t questId);
    void SetShortCut(int32_t nIndex);
    void SetPopupPass(int32_t nIndex);

    int32_t mQuestID = 0;           // the quest that was opened last; 0 after OnClickExit
    int32_t PassStepId = 0;         // the step that the player chose to finish by paying
    bool isBeforeCutScene = false;  // the new quest's cut scene hasn't ended yet
};
