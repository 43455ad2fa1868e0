// Counts a player's items, friends and so on, for the conditions of quests, achievements and missions.
#pragma once

#include "data/rules/StepProgress.h"
#include "generated/net/items.h"
#include "generated/net/pet.h"
#include "generated/net/player.h"

struct RequestContext;

// Returns a function that counts what the requesting player has. Its parameters say what to count, such as HAVE_ITEM
// and an item's id. The function must not outlive the context.
Belongings GetBelongings(const RequestContext& context);
// The record of an NPC's affection for the player. It begins with one point, as in the game.
UserGFInfo& AffectionOf(UserInfo& info, int32_t npcId);
int32_t GetAffectionLevel(const UserInfo& info, int32_t npcId);
// Enters the player's new items in the collection books.
void NoteCollectedItems(RequestContext& context);
// Makes a record for every villager, and marks those whom the player has met through a quest or an item.
void MeetVillagers(RequestContext& context);

// Whether a piece of clothing is free to be handed over: neither worn nor dyed.
bool CanBeHandedOver(const UserDressroomItem& cloth);
