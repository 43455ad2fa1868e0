// Counts who shows the material of each atlas: loads it for the first user, takes it off the atlas when the last one
// has left, and destroys it when nobody came back for a while. Sprites register by themselves; screens that show icons
// in other ways register them by their name. Every Register needs its UnRegister.
#pragma once

#include "engine/scene/Callback.h"
#include "engine/scene/Component.h"

class Material;
class UIAtlas;
struct VtUIAtlasMaterialInfo;

class VtUIAtlasMaterialMgr final : public Component {
    CLASS_TYPE(VtUIAtlasMaterialMgr)

public:
    // The manager, made on first use; none once the application quits.
    static VtUIAtlasMaterialMgr* Get();
    static bool IsInstancing() { return bool(m_Instance); }

    // While the interface is hidden for a photo, leaving users don't take materials away.
    static inline bool IsPanoramaMode = false;
    static bool IsAllowRegister() { return !IsPanoramaMode; }
    // How long a material stays without users; 0 or less: for ever.
    static inline float UnLoadWaitSeconds = 1;

    static void Register(UIAtlas* atlas);
    static void UnRegister(UIAtlas* atlas);
    // The same for the icon atlas that holds a picture.
    static void Register(std::string_view spriteName);
    static void UnRegister(std::string_view spriteName);

    // A material that can't be loaded isn't tried again until ClearAll.
    static void LoadMaterial(VtUIAtlasMaterialInfo& info);
    static Ref<Material> InstantiateMaterial(const Ref<Material>& mat, std::string_view shaderName);
    static void ClearAll();
    // Told after a material was destroyed, with its bundle and the path in it.
    static Event<const std::string&, const std::string&>& OnReleased();

protected:
    void OnFrame() override;
    void OnQuit() override;

private:
    static Ref<VtUIAtlasMaterialMgr> m_Instance;
    static std::vector<Ref<UIAtlas>> ZeroUserInfoList;  // whose materials nobody uses
    static std::set<std::string> LoadFailHashSet;       // "bundle/path"
};
