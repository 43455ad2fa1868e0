// Marks a widget as the target of reward icons. If several markers of the same kind are enabled, the icons fly to the
// marker on the highest panel. For example, they fly to the counters of an open window instead of the HUD.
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
    // If a panel has several markers of the same kind, the icons fly to one whose IsFront is true.
    bool IsFront = true;
    EventList OnArrive;

private:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    int32_t Score() const;

    static inline std::vector<Ref<VtUIResultTargetHandler>> registry;  // in the order in which they were enabled
    Ref<Panel> MyPanel;
};
