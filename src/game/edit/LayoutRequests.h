// Turns all changes of a furnishing edit into the one request that saves them.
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
// Leaves out sales, since nothing is sold in the guild's field.
GuildFieldEditReq MakeGuildFieldEditReq(const LayoutChanges& changes, int64_t editTime);
REQ_FIELD_EDIT MakeDeveloperFieldEditReq(const LayoutChanges& changes);
