// Makes the request that saves how the player has furnished the home or the guild's field.
#pragma once

#include "game/edit/CDEditModeField.h"
#include "game/edit/CDEditModeInventory.h"

class SkinChangeRecords;
struct FieldEditReq;
struct GuildFieldEditReq;
struct REQ_FIELD_EDIT;

struct LayoutChanges {
    const CDEditModeField& field;
    FieldChanges objects;
    InventoryChanges items;
    const SkinChangeRecords& skins;  // only confirmed changes
};

FieldEditReq MakeFieldEditReq(LayoutChanges changes);
// Leaves out sales, because players can't sell anything in the guild's field.
GuildFieldEditReq MakeGuildFieldEditReq(const LayoutChanges& changes, int64_t editTime);
REQ_FIELD_EDIT MakeDeveloperFieldEditReq(const LayoutChanges& changes);
