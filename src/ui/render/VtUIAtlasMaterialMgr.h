// Loads the material of an atlas when its first user registers, and destroys the material some time after the last user
// has unregistered. Sprites register automatically. Other code can register an atlas or the name of an icon. Every
// Register needs an UnRegister.
#pragma once

#include "engine/scene/Callback.h"
#include "engine/scene/Component.h"

class Material;
class UIAtlas;
struct VtUIAtlasMaterialInfo;

class VtUIAtlasMaterialMgr final : public Component {
    CLASS_TYPE(VtUIAtlasMaterialMgr)

public:
    // The manager, created on first use; null once the application quits.
    static VtUIAtlasMaterialMgr* Get();
    static bool IsInstancing() { return bool(m_Instance); }

    // Set during the panorama mode, so that the hidden UI keeps its materials.
    static inline bool IsPanoramaMode = false;
    static bool IsAllowRegister() { return !IsPanoramaMode; }
    // How long an unused material is kept; 0 or less keeps it forever.
    static inline float UnLoadWaitSeconds = 1;

    static void Register(UIAtlas* atlas);
    static void UnRegister(UIAtlas* atlas);
    // Register and unregister the icon atlas that holds a picture.
    static void Register(std::string_view spriteName);
    static void UnRegister(std::string_view spriteName);

    // Loads an atlas's material if need be. If this fails, further calls do nothing until ClearAll.
    static void LoadMaterial(VtUIAtlasMaterialInfo& info);
    static Ref<Material> InstantiateMaterial(const Ref<Material>& mat, std::string_view shaderName);
    static void ClearAll();
    // Fires after a material is destroyed. The arguments are the material's bundle and path.
    static Event<const std::string&, const std::string&>& OnReleased();

protected:
    void OnFrame() override;
    void OnQuit() override;

private:
    static Ref<VtUIAtlasMaterialMgr> m_Instance;
    static std::vector<Ref<UIAtlas>> ZeroUserInfoList;  // atlases whose material is unused
    static std::set<std::string> LoadFailHashSet;       // "bundle/path"
};
