#pragma once

#include "game/GameTest.h"
#include "generated/net/quest.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/player/PlayerState.h"

class QuestTest : public GameTest {
protected:
    // Finishes the first story, and opens its page, where the reward can then be taken.
    void OpenFinishedStory() {
        ChangePlayer([](RequestContext& context) {
            UserQuest& quest = context.player.info->quests.Set(1001, MakeQuest(context, 1001));
            quest.readState = UserQuest::READ_STATE;
            CompleteStep(context, quest, 100101);
        });
        Play(R"(tap Room_Hud_Quest/Story
                tap Room_Hud_Quest/Tap
                until Quest_main/Finish)");
    }
};
