// Clips a renderer that isn't a widget to one or two panels or widgets. For example, a figure in a list is clipped to
// the list's panel.
//
// Skeletons and field sprites with a shared mesh clip themselves. They take the clip rectangles from this component.
#pragma once

#include "engine/gfx/Renderer.h"

class UIRect;

// The interface of sprites that manage their own clipping materials and values.
class VtClippedSprite {
public:
    virtual ~VtClippedSprite() = default;
    virtual bool HasMaterialBlock() const = 0;
    virtual void UpdateClippingMaterial() = 0;  // picks the material variant that fits the number of clip rectangles
    virtual void OnUpdateClippping() = 0;       // calls SettingClipping to update the rectangles
};

class VtRendererClippingByWidget final : public Component {
    CLASS_TYPE(VtRendererClippingByWidget)

public:
    static constexpr int MaxClippingCount = 2;

    // The rectangles that clip the renderer, and the softness of their edges. If a rectangle is a Panel, the Panel's
    // own softness is used instead.
    Ref<UIRect> FirstRect, SecondRect;
    glm::vec2 FirstSoftness{0}, SecondSoftness{0};
    Ref<Renderer> MyRenderer;
    // Whether this component clips the renderer. False if the node's sprite or skeleton does so by itself.
    bool IsAllowUpdateMaterial = true;

    // The number of clip rectangles, from 0 to 2. A panel that doesn't clip has no such rectangle.
    int ClipCount() const;
    // Gives the node's sprite the material variants for the current number of clip rectangles. Call it after changing
    // FirstRect or SecondRect.
    void UpdateMaterial();
    void OnDespawned() {}

    // The variant of a material for this many clip rectangles. Null for a null material or a missing shader.
    static Ref<Material> FindSharedMaterial(const Ref<Material>& current, int newClipCount);
    // Pass the clip rectangles to the shaders.
    void SettingClipping(PropertyBlock& matPropBlock) const;
    void SettingClipping(const std::vector<Ref<Material>>& matList) const;
    // Copies a reloaded material's textures to its clipping variants.
    static void ApplySharedMaterialProperties(const Ref<Material>& current, const Ref<Material>& newMat);
    static void SettingTexture(const Ref<Material>& curMat, const Ref<Material>& newMat);
    // Destroys the clipping variants of the material with this id (GetId).
    static void RemoveInfo(int32_t instanceID);

protected:
    void OnCreated() override { FindRenderer(); }
    void OnEnabled() override { UpdateMaterial(); }
    void OnBeforeDraw() override;
    void OnDisabled() override;

private:
    void FindRenderer();

    Ref<VtClippedSprite> MySprite;
};
