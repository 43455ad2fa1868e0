#include "ui/window/VtUIWindowHeight.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIWidget.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

DESCRIBE_EMPTY(VtUIWindowHeight, Component)
DESCRIBE(VtUIWindowOverlay, Component, FIELD(windowName))

// In its first OpeningSeconds, a window jumps to the height that it needs. Later, it grows gradually.
constexpr float OpeningSeconds = 0.2f, GrowthSeconds = 0.2f;

// Whether an object is anchored to the body's lower and upper edges, so that the object grows with the body.
static bool GrowsWith(const Node& body, const Node& object) {
    for (const Node* node = &object; node != &body; node = node->GetParent()) {
        const UIRect* rect = node->Get<UIRect>();
        if (!rect || rect->bottom.target != node->GetParent() || rect->top.target != node->GetParent() ||
            rect->bottom.relative != 0 || rect->top.relative != 1)
            return false;
    }
    return true;
}

void VtUIWindowHeight::OnCreated() {
    body = Get<UIWidget>();
    below = body->bottom.absolute;
    above = -body->top.absolute;
    for (VtUILayoutScrollView* list : GetNode().GetAllBelow<VtUILayoutScrollView>(true))
        if (GrowsWith(GetNode(), list->GetNode())) lists.emplace_back(list);
}

void VtUIWindowHeight::OnEnabled() {
    wanted = 0;
    secondsOpen = 0;
    Apply();
}

void VtUIWindowHeight::OnLateFrame() {
    secondsOpen += Clock::UnscaledFrameTime();
    float hidden = 0;
    for (const Ref<VtUILayoutScrollView>& list : lists)
        if (list && list->IsRunning()) hidden = std::max(hidden, list->mMaxPosition().y);
    if (hidden > 0) wanted = std::max(wanted, body->GetHeight() + int32_t(std::ceil(hidden)));
    Apply();
}

// Sets the distances to the lower and the upper edge of the screen.
static void SetDistances(UIRect& rect, int32_t below, int32_t above) {
    if (rect.bottom.absolute == below && rect.top.absolute == -above) return;
    rect.bottom.absolute = below;
    rect.top.absolute = -above;
    rect.UpdateAnchors();
}

void VtUIWindowHeight::Apply() {
    const UIRoot* root = UIRoot::FindAbove(GetNode());
    const UIRect* screen = GetNode().GetParent()->Get<UIRect>();
    if (!root || !screen) return;
    const int32_t room = int32_t(screen->GetAnchorArea().height) - below - above;
    const int32_t least = std::min(root->GetManualHeight() - below - above, room);
    const float part = secondsOpen < OpeningSeconds ? 1 : Clock::UnscaledFrameTime() / GrowthSeconds;
    height =
        std::min(std::clamp(wanted, least, room), std::max(height, least) + int32_t(float(room - least) * part) + 1);
    const int32_t free = room - height;
    freeAbove = std::min((room - least) / 2, free);
    freeBelow = free - freeAbove;
    SetDistances(*body, below + freeBelow, above + freeAbove);
}

// Gives the overlay the window's height and position. Windows without VtUIWindowHeight are vertically centred.
void VtUIWindowOverlay::Follow() {
    const UIRoot* root = UIRoot::FindAbove(GetNode());
    const UIRect* screen = GetNode().GetParent()->Get<UIRect>();
    const VtUIWindowData* data = VtUIGlobalWindowMgr::Get()->GetWindowData(windowName);
    if (!root || !screen || !data || !data->Inst()) return;
    const int32_t free = std::max(0, int32_t(screen->GetAnchorArea().height) - root->GetManualHeight());
    const VtUIWindowHeight* body = data->Inst()->GetNode().GetBelow<VtUIWindowHeight>(true);
    SetDistances(*Get<UIWidget>(), body ? body->GetFreeBelow() : free / 2, body ? body->GetFreeAbove() : free / 2);
}
