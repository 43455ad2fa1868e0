/*
 * Plays a balloon trip from the season record to the season's reward, as one short scenario. The
 * order matters: the pets and the trip count are set on the player first, then the trip is
 * started, completed and followed by the ranking and the reward.
 */
#include "core/tasks/VtTask.h"
#include "data/rules/SeasonRewards.h"
#include "game/pet/expedition/VtRequestExpedition.h"
#include "generated/net/expedition.h"
#include "generated/net/pet.h"
#include "spoil/ShortScenario.h"
#include "spoil/Spoiler.h"
#include "standin/game/player/Pets.h"
#include "standin/game/player/PlayerState.h"

namespace {

// The balloon sets out with three new pets, and the player pays to end the trip at once. As the third trip of the
// season, it brings a reward.
void Balloon(Spoiler& spoiler) {
    // Static, so that the lambdas can use it without a capture. It outlives the call, so without
    // the clear() a second run would send the old uids along with the three new ones.
    static List<int64_t> petUids;
    petUids.clear();
    spoiler.ChangePlayer([](RequestContext& context) {
        for (int i = 0; i < 3; ++i) {
            const UserPetInfo pet = MakePet(context, 7, 1);
            context.player.info->userPetInfo.Set(pet.petUid, pet);
            petUids.push_back(pet.petUid);
        }
    });
    spoiler.Play("wait 1");
    // With two trips counted already, the one completed below makes 2 + 1 = 3.
    spoiler.ChangePlayer([](RequestContext& context) { context.player.info->userHabSeasonRecord->ecount = 2; });
    spoiler.Play("restart");
    spoiler.Do([] { VtTask::Request(VtRequest::_GetHabSeasonRecord()); });
    spoiler.Do([] { VtTask::Request(VtRequest::_GoHabExpedition(petUids)); });
    spoiler.Do([] { VtTask::Request(VtRequest::_CompleteHabExpedition(true)); });
    spoiler.Play("tap AirBalloon_SeasonEnd_Result/Close\n wait 3");
    spoiler.Do([] { VtTask::Request(VtRequest::_GetHabEPointRank()); });
    spoiler.Play("tap AirBalloon_Ranking/Close");
    spoiler.Do(
        [] { VtTask::Request(VtRequest::_ReceiveSeasonReward(int32_t(SeasonRewardType::Expedition_Count_Reward))); });
}

const ShortScenario scenario{
    "balloon",
    {"GoHabExpedition", "CompleteHabExpedition", "GetHabEPointRank", "GetGmHabSeasonRecord", "GiveHabSeasonReward"},
    Balloon};

}  // namespace
