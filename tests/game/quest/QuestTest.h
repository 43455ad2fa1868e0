#pragma once

#include "game/GameTest.h"
#include "generated/net/quest.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/player/PlayerState.h"

class QuestTest : public GameTest {
protected:
    // Opens the page of the first story, when all is done and the reward can be taken.
    void OpenFinishedStory() {
        ChangePlayer([](Visit& visit) {
            UserQuest& quest = visit.player.info->quests.Set(1001, MakeQuest(visit, 1001));
            quest.readState = UserQuest::READ_STATE;
            CompleteStep(visit, quest, 100101);
        });
        Play(R"(tap Room_Hud_Quest/Story
                tap Room_Hud_Quest/Tap
                until Quest_main/Finish)");
    }
};
