// Holds small sprites, such as hearts and stars, that windows can show as icons.
#pragma once

#include "game/sound/BundledSingleton.h"

class kit2dSpriteCollectionData;

class VtGlobalCollectionMgr final
    : public BundledSingleton<VtGlobalCollectionMgr, eBundleNameType::Singleton_Collection> {
    CLASS_TYPE(VtGlobalCollectionMgr)

public:
    enum class CollectionKind : int32_t { Icon = 0 };

    // The sprite collection for this kind of picture. Null for an unknown kind.
    kit2dSpriteCollectionData* GetCollection(CollectionKind kind) const;

    Ref<kit2dSpriteCollectionData> iconCollection;  // set by VtGlobalCollectionMgr.template
};
