/*
 * Keeps a registry of the enabled markers and repeats the choice of targets whenever one joins or
 * leaves, so the icon manager holds the best marker for each kind, or null if there is none. A
 * marker without a panel never registers.
 */
#include "game/hud/VtUIResultTargetHandler.h"

#include "engine/asset/Fields.h"
#include "engine/base/Flags.h"
#include "engine/ui/Panel.h"
#include "game/hud/VtUIPanelResultObjMgr.h"

ENUM_VALUES(eVtUIResultTargetKind, {"Exp", 1}, {"Gold", 2}, {"Cash", 4}, {"Heart", 8}, {"Item", 16})
DESCRIBE(VtUIResultTargetHandler, Component, FIELD(TargetKind), FIELD(IsFront), FIELD(OnArrive))

void VtUIResultTargetHandler::SelectHandler() {
    using enum eVtUIResultTargetKind;
    VtUIPanelResultObjMgr* icons = VtUIPanelResultObjMgr::Get();
    if (!icons) return;
    icons->ClearTargetObject();
    for (const eVtUIResultTargetKind kind : {Exp, Gold, Cash, Heart, Item}) {
        VtUIResultTargetHandler* best = nullptr;
        for (const Ref<VtUIResultTargetHandler>& marker : registry) {
            if (!marker || !marker->MyPanel || !HasFlag(marker->TargetKind, kind)) continue;
            // The comparison is strict, so on a tie the marker that was enabled first stays.
            if (!best || marker->Score() > best->Score()) best = marker.Get();
        }
        icons->SetTargetObject(kind, best);
    }
}

// On depth 5, a front marker scores 6 and another one 4.
int32_t VtUIResultTargetHandler::Score() const { return MyPanel->GetDepth() + (IsFront ? 1 : -1); }

void VtUIResultTargetHandler::OnCreated() { MyPanel = GetAbove<Panel>(); }

void VtUIResultTargetHandler::OnEnabled() {
    if (!MyPanel) return;
    registry.emplace_back(this);
    SelectHandler();
}

void VtUIResultTargetHandler::OnDisabled() {
    // Also drops references whose marker is gone.
    std::erase_if(registry, [this](const Ref<VtUIResultTargetHandler>& marker) { return !marker || marker == this; });
    SelectHandler();
}
