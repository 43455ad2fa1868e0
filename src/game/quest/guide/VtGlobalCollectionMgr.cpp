/*
 * Maps a kind of picture to its sprite collection, which the layout supplies; Icon is the one kind
 * handled.
 */
#include "game/quest/guide/VtGlobalCollectionMgr.h"

#include "engine/asset/Fields.h"
#include "game/field/sprites/kit2dSpriteCollectionData.h"

DESCRIBE(VtGlobalCollectionMgr, Component, FIELD(iconCollection))

kit2dSpriteCollectionData* VtGlobalCollectionMgr::GetCollection(CollectionKind kind) const {
    return kind == CollectionKind::Icon ? iconCollection.Get() : nullptr;
}
