// What a player has, as far as quests, achievements and missions ask for it.
#pragma once

#include "data/rules/StepProgress.h"
#include "generated/net/items.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"

struct RequestContext;

// Returns a function that counts what the requesting player has for a kind of step and its subject. The function must
// not outlive the context.
Belongings GetBelongings(const RequestContext& context);
// What an NPC feels for the player. It begins with one point, as the game counts.
UserGFInfo& AffectionOf(UserInfo& info, int32_t npcId);
int32_t GetAffectionLevel(const UserInfo& info, int32_t npcId);
// Enters what the player has got into the collection books.
void NoteCollectedItems(RequestContext& context);
// Marks the villagers as met whose stories have begun, or whose items the player has. The others get a record, too,
// which the game itself marks when a story arrives.
void MeetVillagers(RequestContext& context);

// Whether a piece of clothing is free to be handed over: neither worn nor dyed.
bool CanBeHandedOver(const UserDressroomItem& cloth);
