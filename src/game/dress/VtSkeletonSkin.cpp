/*
 * Looks up the skin name for the current field type at each spawn, and applies it to the skeletons
 * at or below the object's node.
 */
#include "game/dress/VtSkeletonSkin.h"

#include "engine/asset/Messages.h"
#include "engine/scene/Node.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/skeletons/SkeletonAnimation.h"

DESCRIBE(VtSkeletonSkin, Component, FIELD(SettingSkinName), FIELD(IsEqualSKin), FIELD(SkinNames))
HANDLERS(VtSkeletonSkin, HANDLER(OnSpawned))

void VtSkeletonSkin::OnSpawned() {
    const std::string* skinName = SettingSkinName.At(int(ObjectManager::GetCurFieldType()));
    // Without an entry for this field type, the skeletons keep the skin they have.
    if (!skinName) return;
    for (SkeletonAnimation* skeleton : GetNode().GetAllBelow<SkeletonAnimation>(true)) {
        // The name has to be set before the reset, which puts it into effect.
        skeleton->initialSkinName = *skinName;
        skeleton->ResetSkin(false);
    }
}
