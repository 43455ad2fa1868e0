// A shared resource, such as a texture, a material, a mesh or a font. It has no owner. When it is destroyed, all Refs
// to it become null, and objects that need it are no longer drawn.
#pragma once

#include "engine/scene/Object.h"

class Asset : public Object {
    CLASS_TYPE(Asset)

public:
    std::string name;
    // Exempts the asset from DestroyUnused.
    bool kept = false;
    // Whether the asset was loaded from a bundle or the built-in resources, and so may be shared.
    bool loaded = false;

    void Destroy() { delete this; }
    // Destroys the asset after this frame is drawn.
    void DestroyLater();

    // Destroys all assets that nothing refers to, until no such asset is left. Returns how many were destroyed.
    static int DestroyUnused();
    // Carries out the pending DestroyLater calls, at the end of drawing.
    static void DestroyLeft();
    // All assets, in the order in which they were made.
    static std::vector<Asset*> GetAll();
    // Finds an asset by id, for weak references. Null once it is destroyed.
    static Asset* Find(int32_t id);

protected:
    Asset();
    ~Asset() override;
};
