// What drawing uses and several may hold: a texture, a material, a mesh, a font. It belongs to nobody and lives until
// someone destroys it; who still refers to it then reads none, and what used it is drawn without it.
#pragma once

#include "engine/scene/Object.h"

class Asset : public Object {
    CLASS_TYPE(Asset)

public:
    std::string name;
    // DestroyUnused spares it also while nobody refers to it.
    bool kept = false;
    // Whether it came from a bundle or the built-in resources, where others may find it, too.
    bool loaded = false;

    void Destroy() { delete this; }
    // Goes when the frame has been drawn.
    void DestroyLater();

    // Destroys every asset that no Ref leads to, also those that only such assets used. Returns how many there were.
    static int DestroyUnused();
    // Destroys those that were to go later; called at the end of drawing.
    static void DestroyLeft();
    // All assets, in the order in which they were made.
    static std::vector<Asset*> GetAll();
    // An asset by its number, for who must know it without keeping it alive. Null once it is gone.
    static Asset* Find(int32_t id);

protected:
    Asset();
    ~Asset() override;
};
