// The quest book's requests that aren't sent by any script in tests/tours.
#include "core/tasks/VtTask.h"
#include "game/quest/book/VtRequestQuest.h"
#include "generated/net/quest.h"
#include "spoil/ShortScenario.h"
#include "spoil/Spoiler.h"

namespace {

constexpr int32_t FirstCarrots = 1001, Harvest = 100'101, NoGroup = 1;

// The server accepts the first request, which resets a quest, and refuses the other three. For example, this quest's
// harvest can't be skipped for gems.
void Quests(Spoiler& spoiler) {
    spoiler.game.AllowError("");
    spoiler.Do([] { VtTask::Request(VtRequest::_ResetQuest(FirstCarrots)); });
    spoiler.Do([] { VtTask::Request(VtRequest::_DoQuest(Harvest, DoQuestReq::Type::showCutscene)); });
    spoiler.Do([] { VtTask::Request(VtRequest::_CompleteQuestStepUsingMoneyReq(FirstCarrots, Harvest)); });
    spoiler.Do([] { VtTask::Request(VtRequest::_CompleteQuestRewardExtra(NoGroup, {FirstCarrots})); });
}

const ShortScenario scenario{
    "quest_steps", {"ResetQuest", "DoQuest", "CompleteQuestStepUsingMoney", "CompleteQuestRewardextra"}, Quests};

}  // namespace
