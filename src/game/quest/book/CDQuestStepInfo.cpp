/*
 * Combines the server's record of a quest step with the step's table row and with the items that
 * the player holds. SetByDB rebuilds the step from a record, and SetGiveItemCount then changes
 * only the item count.
 */
#include "game/quest/book/CDQuestStepInfo.h"

#include "data/rules/StepProgress.h"
#include "game/dress/CDChar.h"
#include "game/player/CDUser.h"
#include "game/player/Saturate.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/quest.h"

DESCRIBE_EMPTY(CDQuestStepInfo, Context)

void CDQuestStepInfo::SetByDB(const UserQuestStep& record) {
    StepId = record.stepId;
    StepType = record.stepType;
    ProgressValue = SaturateToInt32(record.val);
    IsComplete = record.state == UserQuestStep::STATE_COMPLETED;
    // Cleared first, since the early return below skips the recount. A completed step doesn't need
    // this flag, because IsDone also accepts IsComplete.
    IsGiveTypeComplete = false;
    const Row<DBC_QuestStepTable> row = StepData();
    // A finished step shows its full target, whatever value the record carries.
    if (row && IsComplete) ProgressValue = row->Value2;
    if (!row || IsComplete || row->StepType != Ref_StepType::GIVE_ITEM) return;
    const CDUser* me = CDUser::Mine();
    if (me) SetGiveItemCount(me->GetItemCurrentCount(KeyItemId(), true, true));
}

Row<DBC_QuestStepTable> CDQuestStepInfo::StepData() const { return DBC_QuestStepTable::GetData(StepId, true); }

bool CDQuestStepInfo::IsGiveItemStep() const {
    const Row<DBC_QuestStepTable> row = StepData();
    return row && (row->StepType == Ref_StepType::HAVE_ITEM || row->StepType == Ref_StepType::GIVE_ITEM);
}

int32_t CDQuestStepInfo::KeyItemId() const {
    const Row<DBC_QuestStepTable> row = StepData();
    return row->IsGenderCheck && !CDChar::IsGenderGirl() ? row->Value6 : row->Value1;
}

int32_t CDQuestStepInfo::Target() const {
    const Row<DBC_QuestStepTable> row = StepData();
    return row ? row->Value2 : 0;
}

bool CDQuestStepInfo::SetGiveItemCount(int32_t held) {
    // With a target of 5, holding 7 stores 5 and sets the flag, and holding 3 stores 3 and clears
    // it. The flag is compared too, because a record may already carry 5 while the flag is still
    // false.
    const int32_t count = std::min(held, Target());
    const bool isEnough = held >= Target();
    if (count == ProgressValue && isEnough == IsGiveTypeComplete) return false;
    ProgressValue = count;
    IsGiveTypeComplete = isEnough;
    return true;
}

int32_t CDQuestStepInfo::GetPassPriceValue() const {
    const Row<DBC_QuestStepTable> row = StepData();
    return row ? StepPassPrice(*row, ProgressValue) : 0;
}
