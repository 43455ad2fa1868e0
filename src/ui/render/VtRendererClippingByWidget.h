// Cuts a renderer that is no widget, such as a chair or a figure shown in a list, at the same rectangles as the widgets
// around it: up to two panels or widgets. Field objects put one on each of their renderers and say which rectangles
// count.
//
// Skeletons and field sprites look after their materials themselves: they take a variant of each that cuts with so many
// rectangles (FindSharedMaterial, shared by all who draw it) and the values of the rectangles (SettingClipping). Any
// other renderer is cut by this component.
#pragma once

#include "engine/gfx/Renderer.h"

class Panel;
class UIRect;

// A sprite that has values of its own for its materials, and brings them up to date when it is asked to.
class VtClippedSprite {
public:
    virtual ~VtClippedSprite() = default;
    virtual bool HasMaterialBlock() const = 0;
    virtual void UpdateClippingMaterial() = 0;  // takes FindSharedMaterial of its material
    virtual void OnUpdateClippping() = 0;       // writes SettingClipping into its values
};

class VtRendererClippingByWidget final : public Component {
    CLASS_TYPE(VtRendererClippingByWidget)

public:
    static constexpr int MaxClippingCount = 2;

    // In units of the interface; a panel has its own softness.
    Ref<UIRect> FirstRect, SecondRect;
    glm::vec2 FirstSoftness{0}, SecondSoftness{0};
    Ref<Renderer> MyRenderer;
    // Off where the object's sprite or skeleton takes the clipped materials itself.
    bool IsAllowUpdateMaterial = true;

    // How many rectangles cut, from 0 to 2. A panel that doesn't clip doesn't count.
    int ClipCount() const;
    // After the rectangles have changed.
    void UpdateMaterial();
    void OnDespawned() {}

    // The variant of a material that cuts with so many rectangles. None for none, and where its shader is missing.
    static Ref<Material> FindSharedMaterial(const Ref<Material>& current, int newClipCount);
    // Writes the rectangles as shaders read them.
    void SettingClipping(PropertyBlock& matPropBlock) const;
    void SettingClipping(const std::vector<Ref<Material>>& matList) const;
    // Gives the variants of a material the textures of one that was loaded anew.
    static void ApplySharedMaterialProperties(const Ref<Material>& current, const Ref<Material>& newMat);
    static void SettingTexture(const Ref<Material>& curMat, const Ref<Material>& newMat);
    // Destroys the variants of a material.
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
