// Marks a widget that reward icons fly to. If several enabled markers are of the same kind, the icons fly to the one on
// the highest panel. So a window with counters of its own takes over from the HUD while it is shown.
#pragma once

#include "engine/asset/Messages.h"

class Panel;

// Flags, which can be combined.
enum class eVtUIResultTargetKind : int32_t { Exp = 1, Gold = 2, Cash = 4, Heart = 8, Item = 16 };
ENUM_TYPE(eVtUIResultTargetKind)

class VtUIResultTargetHandler final : public Component {
    CLASS_TYPE(VtUIResultTargetHandler)

public:
    // Chooses where the icons of each kind of reward fly to, and tells VtUIPanelResultObjMgr.
    static void SelectHandler();
    static int32_t HandlerCount() { return int32_t(registry.size()); }
    void OnResultObjectArrive() { OnArrive(); }

    eVtUIResultTargetKind TargetKind{};
    bool IsFront = true;  // reward icons fly here rather than to other markers on panels of the same depth
    EventList OnArrive;

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    int32_t Score() const;

    static inline std::vector<Ref<VtUIResultTargetHandler>> registry;  // in the order in which they were enabled
    Ref<Panel> MyPanel;
};
