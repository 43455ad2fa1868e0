// Guild requests that no tour sends.
#include "core/tasks/VtTask.h"
#include "data/rules/GuildTerms.h"
#include "game/guild/office/CDGuild.h"
#include "game/guild/office/VtRequestGuild.h"
#include "generated/enums/Ref_PriceType.h"
#include "spoil/ShortRoad.h"
#include "spoil/Spoiler.h"
#include "standin/game/Checks.h"
#include "standin/game/people/GuildMembership.h"

namespace {

void Founding(Spoiler& road) {
    // Sets the gold to exactly the founding price, since the guild is paid for in gold in the next
    // step.
    road.ChangePlayer([](RequestContext& context) { InfoOf(context).gameData->gold = GuildTerms::FoundingPrice; });
    road.Do([] { VtTask::Request(VtRequest::_CreateGuild("NightOwls", Ref_PriceType::GOLD)); });
}

void Membership(Spoiler& road) {
    // Puts the player into a guild without sending a request, so this road doesn't depend on
    // guild_founding having been played.
    road.ChangePlayer([](RequestContext& context) { FoundGuild(context, "NightOwls"); });
    road.Do([] { VtTask::Request(VtRequest::_RequestGuildGameData(false)); });
    // Goes through CDGuild, which issues the request itself, so no task is queued here.
    road.Do([] { CDGuild::Get()->RequestItemList(CDGuild::RequestItemListCommand::Join); });
    road.Do([] { VtTask::Request(VtRequest::_RequestConfirmChangeMaster()); });
}

void AfterTheEnd(Spoiler& road) {
    // The membership has to end with `reject` first, as the next step confirms a rejection.
    road.ChangePlayer([](RequestContext& context) { EndMembership(context, GuildMember::UserGuildState::reject); });
    road.Do([] { VtTask::Request(VtRequest::_ConfirmRejectJoinGuild()); });
}

// Constructing an element is enough to register it: the ShortRoad constructor adds a copy to the
// list from which the tests are made.
const ShortRoad roads[] = {
    {"guild_founding", {"CreateGuild"}, Founding},
    {"guild_membership", {"GetGuildGameData", "StackItemGet", "ConfirmChangedMaster"}, Membership},
    {"guild_end", {"ConfirmRejectJoinGuild"}, AfterTheEnd},
};

}  // namespace
