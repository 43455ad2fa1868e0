// Guild requests that no script in tests/tours sends.
#include "core/tasks/VtTask.h"
#include "data/rules/GuildTerms.h"
#include "game/guild/office/CDGuild.h"
#include "game/guild/office/VtRequestGuild.h"
#include "generated/enums/Ref_PriceType.h"
#include "spoil/ShortScenario.h"
#include "spoil/Spoiler.h"
#include "standin/game/Checks.h"
#include "standin/game/people/GuildMembership.h"

namespace {

void Founding(Spoiler& spoiler) {
    // The creation below names GOLD as its means of payment, so the player gets the founding price
    // in gold beforehand.
    spoiler.ChangePlayer([](RequestContext& context) { InfoOf(context).gameData->gold = GuildTerms::FoundingPrice; });
    spoiler.Do([] { VtTask::Request(VtRequest::_CreateGuild("NightOwls", Ref_PriceType::GOLD)); });
}

void Membership(Spoiler& spoiler) {
    // Founds the guild in the player's state, so that the three steps below have a guild to ask
    // about and this scenario can run on its own.
    spoiler.ChangePlayer([](RequestContext& context) { FoundGuild(context, "NightOwls"); });
    spoiler.Do([] { VtTask::Request(VtRequest::_RequestGuildGameData(false)); });
    // Unlike its neighbours, this step leaves the sending to CDGuild and only passes it the Join
    // command.
    spoiler.Do([] { CDGuild::Get()->RequestItemList(CDGuild::RequestItemListCommand::Join); });
    spoiler.Do([] { VtTask::Request(VtRequest::_RequestConfirmChangeMaster()); });
}

void AfterTheEnd(Spoiler& spoiler) {
    // Sets up the rejected state that the following step confirms. Without it, there would be no
    // rejection to confirm.
    spoiler.ChangePlayer([](RequestContext& context) { EndMembership(context, GuildMember::UserGuildState::reject); });
    spoiler.Do([] { VtTask::Request(VtRequest::_ConfirmRejectJoinGuild()); });
}

const ShortScenario scenarios[] = {
    {"guild_founding", {"CreateGuild"}, Founding},
    {"guild_membership", {"GetGuildGameData", "StackItemGet", "ConfirmChangedMaster"}, Membership},
    {"guild_end", {"ConfirmRejectJoinGuild"}, AfterTheEnd},
};

}  // namespace
