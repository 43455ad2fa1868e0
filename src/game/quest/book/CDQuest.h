// The player's quest book.
#pragma once

#include "engine/bind/Context.h"

struct PeriodicEvent;
struct UserQuest;
struct VtDBQuest;
struct VtDBQuestInfo;
class CDCompleteCallbackTimer;

// One step of a quest.
struct CDQuestStepInfo {
    int32_t ProgressValue = 0;
};

class CDQuest final : public Context {
    CLASS_TYPE(CDQuest)

public:
    // Replaces all quests.
    void SetByDB(const Dict<int32_t, UserQuest>& quests);
    void SetByDB(const VtDBQuest& record);
    // Recounts the items held for steps that ask the player to hand items over.
    void UpdateStepTypeGiveItem();
    // The step whose shortcut was taken last, or null.
    std::shared_ptr<CDQuestStepInfo> GetShortCutInfo() const;

    void SetByDB(const List<PeriodicEvent>& periodicQuests);
    // Applies the changes that a reply reports. The second form is the developer mode's.
    void SetQuestInfo(const Dict<int32_t, UserQuest>& quests);
    void SetQuestInfo(const Dict<int32_t, VtDBQuestInfo>& quests);

    // The quests for returning players: their icon in the HUD, and the time that is left. Null without such quests.
    OBSERVABLE(bool, QuestRetentionIconShow, false)
    std::shared_ptr<CDCompleteCallbackTimer> RetentionQuestEndTimer;
};
