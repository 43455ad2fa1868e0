// A shared resource: a texture, a material, a mesh, a font. It has no owner and lives until it is destroyed. Refs to it
// then read null, and its users are drawn without it.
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

    // Destroys every unreferenced asset, including those that only such assets used. Returns their number.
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
