// Measures the cost of having many open quests: for each change of the bag, and for each frame in which the HUD lists
// the quests.
#include <benchmark/benchmark.h>

#include "bench/game/Compare.h"
#include "bench/game/DrawnGame.h"
#include "engine/scene/Engine.h"
#include "game/items/CDInventory.h"
#include "game/player/CDUser.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/book/VtUIWindowRoomQuest.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/quest.h"
#include "ui/window/VtUIMode.h"

namespace {

// Every quest of the tables, each with all steps that it has.
Dict<int32_t, UserQuest> AllQuests() {
    Dict<int32_t, UserQuest> quests;
    for (const Row<DBC_QuestStepTable> step : DBC_QuestStepTable::GetAll()) {
        UserQuest& quest = quests[step->QuestId];
        quest.questId = step->QuestId;
        quest.readState = UserQuest::READ_STATE;
        UserQuestStep& record = quest.userQuestSteps.emplace_back();
        record.stepId = step->StepId;
        record.stepType = int32_t(Ref_StepType::GIVE_ITEM);  // the slowest type: the game counts items in the bag
    }
    return quests;
}

void OpenQuests(benchmark::State& state) {
    DrawnGame game;
    game.LogIn(Account::Rich);
    game.Launch();
    game.RunToFirstInput();
    CDUser& me = *CDUser::Mine();
    const Dict<int32_t, UserQuest> all = AllQuests(), none;
    const auto change = [&](const Dict<int32_t, UserQuest>& quests) {
        me.Quest->SetByDB(quests);
        return Seconds([&] {
            for (int i = 0; i < 20; ++i) {
                me.Inventory->AddStackItem(1001, 1);
                me.LateUpdateInfo();
            }
        });
    };
    const auto frames = [&](bool isListOpen) {
        VtUIWindowRoomQuest& list = *VtUIMode::WindowRoomQuest();
        isListOpen ? list.OnClcikQuestListOpen() : list.OnClcikQuestListClose();
        game.Settle();
        return Seconds([] {
            for (int i = 0; i < 500; ++i) Engine::Frame(ScriptedGame::FrameSeconds);
        });
    };
    for (auto _ : state) {
        std::printf("%zu quests\n", all.size());
        Compare(
            "a changed stack with open quests", "none", 2, [&] { return change(all); }, [&] { return change(none); });
        me.Quest->SetByDB(all);
        Compare(
            "a frame with the list of quests", "one without", 1.1, [&] { return frames(true); },
            [&] { return frames(false); });
    }
    game.Close();
}
BENCHMARK(OpenQuests)->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace
