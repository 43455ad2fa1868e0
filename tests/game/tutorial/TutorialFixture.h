// The fixture for tests of tutorials.
#pragma once

#include "core/settings/Constants.h"
#include "core/state/VtGameStatus.h"
#include "engine/base/JsonMapper.h"
#include "game/field/camera/VtInputManager.h"
#include "game/field/HomeTest.h"
#include "game/tutorial/CDTutorial.h"
#include "game/tutorial/VtTutorialData.h"
#include "game/tutorial/VtTutorialManager.h"
#include "generated/data/DBC_TutorialSavePoint.h"
#include "ui/widgets/VtTutorialState.h"
#include "ui/window/VtUIMode.h"

class TutorialTest : public HomeTest {
protected:
    static constexpr int32_t Mine = 9000;  // a tutorial that only these tests have

    static VtTutorialManager& Tutorials() { return *VtTutorialManager::GET(); }
    static CDTutorial& Progress() { return *CDUser::Mine()->Tutorial; }

    // Creates a tutorial. {"Ready", ",\"SavePointId\":5"} makes a VtTask_TutorialStep_Ready with this SavePointId.
    static VtTutorialData& Write(const std::vector<std::pair<std::string, std::string>>& steps) {
        auto list = List<TutorialJsonData>::Empty();
        int32_t id = Mine;
        for (const auto& [kind, members] : steps)
            list.push_back({"VtTask_TutorialStep_" + kind,
                            "{\"TutorialId\":9000,\"TutorialStepId\":" + std::to_string(++id) + members + "}"});
        if (Node* last = Tutorials().GetNode().Find("Mine")) last->DestroyNow();
        VtTutorialData& made = Node::Create("Mine", &Tutorials().GetNode()).Add<VtTutorialData>();
        made.tutorialID = Mine;
        made.tutorialJsonString = JsonMapper::ToJson(list);
        Tutorials().Init();
        return made;
    }
    // Whether the player can touch everything again.
    static bool IsFree() {
        return !Constants::IsStartTutorial && !Constants::TUTO_LOCK_CAMERADRAG && !VtTutorialState::IsStopClick &&
               !VtInputManager::instance->GetStopTouch() && !Tutorials().LockItemDrag && !Tutorials().ClickMask;
    }
    // Marks only these save points as reached. At its next start, the game continues the main tutorial after them.
    void BeginAt(std::vector<int32_t> savePoints) {
        Player().tutorials = List<UserTutorial>::Empty();
        for (const int32_t id : savePoints)
            Player().tutorials.push_back({.playerId = Player().playerId,
                                          .savePointId = id,
                                          .tutorialId = VtTutorialManager::MainTutorialBaseID});
        ServerWallet().completedAllTutorial = UserGameData::TUTORIAL_STATE_PROGRESSING;
    }
    static std::vector<int32_t> MainSavePoints() {
        std::vector<int32_t> ids;
        for (const Row<DBC_TutorialSavePoint> row : DBC_TutorialSavePoint::GetAll())
            if (row->TutorialId == VtTutorialManager::MainTutorialBaseID) ids.push_back(row->SavePointId);
        return ids;
    }
    // Whether a tutorial waits for the player's action. Also true if no tutorial is running.
    static bool IsPlayersTurn() {
        return Tutorials().CurrentCompleteType != TCompleteType::None || (IsFree() && !Engine::FindNode("ClickMask"));
    }
};
