// The player's quest book.
#pragma once

#include "engine/bind/Context.h"

struct UserQuest;
struct VtDBQuest;

class CDQuest final : public Context {
    CLASS_TYPE(CDQuest)

public:
    // Replaces all quests.
    void SetByDB(const Dict<int32_t, UserQuest>& quests);
    void SetByDB(const VtDBQuest& record);
    // Recounts the items held for steps that ask the player to hand items over.
    void UpdateStepTypeGiveItem();
};
