/*
 * Keeps track of which recipe in a chain of crafts is open, and how many of its product are still
 * needed. SettingStep either starts a new chain or adds a step after the current one, and MoveStep
 * and CheckStepAfterCrafting move along the chain through ShowStep. These paths end in
 * SetContextByCurrentStepIdx, which copies the counts of the current step into the shared
 * CDCraftingMake data and updates the item previews. While `steps` isn't empty, m_CurrentStepIdx
 * must be a valid index into it, since most methods use it unchecked.
 */
#include "game/craft/VtCraftingStepMgr.h"

#include "data/rules/CraftMath.h"
#include "data/text/VtString.h"
#include "game/craft/CDCraftingDetailSlot.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/craft/VtUIWindowCraftingMake.h"
#include "game/field/model/CDFieldObject.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/player/CDUser.h"
#include "game/player/Saturate.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/book/CDQuestStepInfo.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/window/VtUIMode.h"

namespace {

// The current UI mode tells what the product is wanted for. Other modes give None, and then
// CheckStepAfterCrafting does nothing for the chain.
CraftingTarget TargetOf(eVtUIMode mode) {
    switch (mode) {
        case eVtUIMode::ZoneOpen:
            return CraftingTarget::ZoneOpen;
        case eVtUIMode::Request:
            return CraftingTarget::Request;
        case eVtUIMode::Quest:
        case eVtUIMode::Quest_Retention:
            return CraftingTarget::Quest;
        case eVtUIMode::Upgrade_Ready:
            return CraftingTarget::Upgrade;
        default:
            return CraftingTarget::None;
    }
}

}  // namespace

void VtCraftingStepMgr::SettingStep(std::shared_ptr<CDCraftingDetailSlot> slot,
                                    const std::shared_ptr<CDFieldObject>& workbench, bool IsCheckSettingTarget,
                                    bool IsRecipeCrafting) {
    // Read before `slot` is moved into the step on the next line, which leaves it null.
    const int32_t itemId = ProductOf(*slot->dbcCraftingData);
    VtCraftingStepInfo step{std::move(slot), workbench, IsRecipeCrafting, itemId};
    // The mode is consulted only if there was no chain yet. `steps.empty()` is evaluated before
    // SetMainStep clears the steps, so an unrelated recipe opened in the middle of a chain starts
    // a new one without a target.
    if (!IsContainRequireItem(itemId)) return SetMainStep(std::move(step), IsCheckSettingTarget && steps.empty());
    // The order matters: GetRequireCount reads the step that needs the material, so it must run
    // before the index moves on. RemoveStep then cuts the tail, so that the new step lands on the
    // new index. At index 1 of 4 steps, 2 steps remain and the new one gets index 2.
    step.RequireCount = GetRequireCount(itemId);
    RemoveStep();
    ++m_CurrentStepIdx;
    AddStep(std::move(step));
}

void VtCraftingStepMgr::SetMainStep(VtCraftingStepInfo step, bool IsCheckSettingTarget) {
    ClearStep();
    // ClearStep also resets the target, so the new target can only be set after it.
    if (IsCheckSettingTarget) target = TargetOf(VtUIMode::Current());
    CDCraftingMake::Get()->SetMainStepContext(step.ItemId, target);
    // SetMainStepContext has to run first, since the required number is read back from the data it
    // was called on.
    step.RequireCount = CDCraftingMake::Get()->MainRequireTargetCount();
    AddStep(std::move(step));
}

void VtCraftingStepMgr::AddStep(VtCraftingStepInfo step) {
    steps.push_back(std::move(step));
    SetContextByCurrentStepIdx();
}

bool VtCraftingStepMgr::IsContainRequireItem(int32_t itemId) const {
    return !steps.empty() && GetCraftingCountPerUnit(steps[m_CurrentStepIdx], itemId) > 0;
}

void VtCraftingStepMgr::MoveStep(bool IsForward) {
    // Both bounds are checked before the index changes. The index is unsigned, so going back from
    // 0 would wrap around.
    if (IsForward ? m_CurrentStepIdx + 1 < steps.size() : m_CurrentStepIdx > 0)
        ShowStep(IsForward ? m_CurrentStepIdx + 1 : m_CurrentStepIdx - 1);
}

void VtCraftingStepMgr::CheckStepAfterCrafting() {
    if (!IsSettingTarget() || steps.empty()) return;
    // The step and its state are saved now, because ShowStep below may change the current index
    // before the message is built.
    const VtCraftingStepInfo made = steps[m_CurrentStepIdx];
    const bool isDone = IsDone(m_CurrentStepIdx);
    // Walks back past finished steps. If steps 2 and 1 are done and step 0 isn't, it stops at 0;
    // if step 2 itself isn't done, it stays there.
    size_t index = m_CurrentStepIdx;
    while (index > 0 && IsDone(index)) --index;
    // The loop stops at an unfinished step or at step 0, so a finished step here means that the
    // final product is done.
    if (IsDone(index))
        VtUIMode::EndList(VtUIMode::useWindowTask, {eVtUIMode::Craft_Ready, eVtUIMode::Craft_Select});
    else
        ShowStep(index);
    if (!isDone) return;
    const Row<DBC_ItemData> item = made.CraftingTarget->GetItem();
    VtString::MsgBox(Ref_MessageBox::Craft_Autoclosemsg, {}, item ? item->GetName() : "", made.RequireCount,
                     made.RequireCount);
}

void VtCraftingStepMgr::ClearStep() {
    steps.clear();
    m_CurrentStepIdx = 0;
    target = CraftingTarget::None;
}

int32_t VtCraftingStepMgr::GetCraftingCountPerUnit(const VtCraftingStepInfo& step, int32_t itemId) {
    return CountOf(itemId, step.CraftingTarget->dbcCraftingData->ReqItemIdArray,
                   step.CraftingTarget->dbcCraftingData->ReqItemValueArray);
}

// Rounds the number of crafts up. If 10 are required, 3 are owned and a craft yields 3, then 7 are
// missing, which takes (7 + 2) / 3 = 3 crafts; at 4 of the material per craft, the result is 12.
// At least one craft is assumed even if nothing is missing, and the lower limit of 1 on the yield
// prevents a division by zero.
int32_t VtCraftingStepMgr::GetRequireCount(int32_t itemId) const {
    const VtCraftingStepInfo& step = steps[m_CurrentStepIdx];
    const int64_t missing = int64_t(step.RequireCount) - CurrentCount(m_CurrentStepIdx);
    const int64_t yield = std::max(1, YieldOf(*step.CraftingTarget->dbcCraftingData));
    const int64_t crafts = std::max<int64_t>(1, (missing + yield - 1) / yield);
    return SaturateToInt32(crafts * GetCraftingCountPerUnit(step, itemId));
}

int32_t VtCraftingStepMgr::CurrentCount(size_t index) const {
    const CDUser* me = CDUser::Mine();
    if (!me) return 0;
    // Progress is the number owned, except for step 0 of a quest chain, which uses the progress of
    // the quest step instead.
    if (index > 0 || !IsQuestStep())
        return steps[index].ItemId ? me->GetItemCurrentCount(steps[index].ItemId, true, true) : 0;
    const std::shared_ptr<CDQuestStepInfo> questStep = me->Quest->GetShortCutInfo();
    return questStep ? questStep->ProgressValue : 0;
}

void VtCraftingStepMgr::ShowStep(size_t index) {
    m_CurrentStepIdx = index;
    SetContextByCurrentStepIdx();
    const VtCraftingStepInfo step = steps[index];
    // The step holds the workbench weakly, so it may be gone by now. The crafting window then gets
    // null, and the crafting list is left alone.
    const std::shared_ptr<CDFieldObject> workbench = step.CraftingObject.lock();
    if (VtUIWindowCraftingMake* make = VtUIMode::WindowCraftingMake())
        make->SetCraftingMakeWindow(
            step.CraftingTarget, workbench,
            {.IsUpdateOnly = true, .UseMoveBtn = true, .IsRecipeCrafting = step.IsRecipeCrafting});
    if (VtUIWindowCraftingDetail* list = workbench ? VtUIMode::WindowCraftingDetail().Get() : nullptr) {
        const DBC_CraftingData& recipe = *step.CraftingTarget->dbcCraftingData;
        list->SetCraftingDetail(recipe.CraftType, workbench->Item_ID(), workbench, true, true);
        list->FocusCraftId = recipe.CraftId;
    }
}

void VtCraftingStepMgr::SetContextByCurrentStepIdx() const {
    const size_t index = m_CurrentStepIdx;
    const bool hasPrev = index > 0, hasNext = index + 1 < steps.size();
    CDCraftingMake& data = *CDCraftingMake::Get();
    // The first step shows the main count; later steps show the counts of the previous and the
    // current step together.
    data.SetActiveTargetCount(IsSettingTarget(), !hasPrev, hasPrev, hasPrev);
    data.SetActiveTargetMoveButton(hasPrev, hasNext);
    if (hasPrev) {
        data.SetPrevTargetCount(CurrentCount(index - 1), steps[index - 1].RequireCount);
        data.SetSubTargetCount(CurrentCount(index), steps[index].RequireCount);
    } else {
        data.SetMainTargetCount(CurrentCount(0), steps[0].RequireCount);
    }

    // The counts above are set even if the window isn't open; only the previews need it.
    const VtUIWindowCraftingMake* make = VtUIMode::WindowCraftingMake();
    if (!make) return;
    if (VtUIItemIcon* preview = make->m_OrignItemSlotInfo.Get())
        hasPrev ? preview->SetItem(steps[index - 1].ItemId, nullptr) : preview->EmptySlot();
    if (VtUIItemIcon* preview = make->m_CurrentTargetItemSlotInfo.Get())
        hasNext ? preview->SetItem(steps[index + 1].ItemId, nullptr) : preview->EmptySlot();
}
