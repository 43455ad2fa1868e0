// One step of a quest in the player's book.
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"

struct DBC_QuestStepTable;
struct UserQuestStep;

class CDQuestStepInfo final : public Context {
    CLASS_TYPE(CDQuestStepInfo)

public:
    void SetByDB(const UserQuestStep& record);

    // The step's row in the tables; null for an unknown step.
    Row<DBC_QuestStepTable> StepData() const;
    // Whether the step asks for items that the player has to own or to hand in.
    bool IsGiveItemStep() const;
    // The id of the item, villager, zone or farm that the step is about. The item may depend on the avatar's gender.
    // StepData must not be null.
    int32_t KeyItemId() const;
    // Sets how many of the step's items the player has. Returns whether this changes the step.
    bool SetGiveItemCount(int32_t held);
    bool IsDone() const { return IsComplete || IsGiveTypeComplete; }
    int32_t Target() const;

    // The price for finishing the step at once. For some steps, the price falls with the progress.
    int32_t GetPassPriceValue() const;

    int32_t StepId = 0;
    int32_t StepType = 0;             // as the server sent it
    int32_t ProgressValue = 0;        // equals the target once the step is finished
    bool IsComplete = false;          // according to the server
    bool IsGiveTypeComplete = false;  // the player has all items that the step asks for
};
