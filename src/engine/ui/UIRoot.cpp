/*
 * Scales each UIRoot so that its active height in units fills a camera view two world units high,
 * and keeps the lists of enabled roots and UI cameras. The camera that UICamera adds has a
 * matching view. The active height follows from the screen's shape, so UpdateAll has to run again
 * after the screen changes.
 */
#include "engine/ui/UIRoot.h"

#include "engine/gfx/Screen.h"
#include "engine/scene/Node.h"

DESCRIBE(UIRoot, Component, FIELD(manualWidth), FIELD(manualHeight), FIELD(fitWidth), FIELD(fitHeight))
DESCRIBE(UICamera, Component, FIELD(takesTouches), FIELD(inWorld), FIELD(touchLayers), FIELD(mouseDragThreshold),
         FIELD(fingerDragThreshold), FIELD(longPressSeconds))

namespace {

std::vector<UIRoot*>& Roots() {
    static auto& all = *new std::vector<UIRoot*>;
    return all;
}
std::vector<UICamera*>& Cameras() {
    static auto& all = *new std::vector<UICamera*>;
    return all;
}

}  // namespace

int UIRoot::GetActiveHeight() const {
    const glm::vec2 screen = glm::max(Screen::Size(), glm::ivec2(1));
    const float byWidth = float(manualWidth) * screen.y / screen.x;
    // The larger height wins, so neither dimension of the design is cut off. For a design of 720 x
    // 1280, a screen of 1080 x 2400 gives max(1280, 1600) = 1600, and one of 1920 x 1080 gives
    // max(1280, 405) = 1280.
    if (fitWidth && fitHeight) return std::max(manualHeight, int(std::lround(byWidth)));
    return fitWidth ? int(std::lround(byWidth)) : manualHeight;
}

float UIRoot::GetPixelSize() const { return float(GetActiveHeight()) / float(std::max(Screen::Size().y, 1)); }

UIRoot* UIRoot::FindAbove(const Node& object) { return object.GetAbove<UIRoot>(); }

bool UIRoot::GetUIRootHeightInfo(const Node* object, float& manualHeight, float& activeHeight) {
    const UIRoot* root = object ? FindAbove(*object) : nullptr;
    if (!root) return false;
    manualHeight = float(root->GetManualHeight());
    activeHeight = float(root->GetActiveHeight());
    return true;
}

// Fits the interface into its camera's view, which is two world units high.
void UIRoot::UpdateScale() { GetNode().SetLocalScale(glm::vec3(2.0f / float(std::max(GetActiveHeight(), 1)))); }

void UIRoot::UpdateAll() {
    for (UIRoot* root : Roots()) root->UpdateScale();
}

void UIRoot::OnEnabled() {
    Roots().push_back(this);
    UpdateScale();
}

void UIRoot::OnDisabled() { std::erase(Roots(), this); }

const std::vector<UICamera*>& UICamera::GetAll() {
    // Sorting at each call picks up changed depths. Callers get the shared list itself, so they
    // must not enable or disable a UICamera while they loop over it.
    std::stable_sort(Cameras().begin(), Cameras().end(),
                     [](UICamera* a, UICamera* b) { return a->camera->depth > b->camera->depth; });
    return Cameras();
}

UICamera* UICamera::FindForLayer(int layer) {
    for (UICamera* camera : GetAll())
        if (camera->camera->Shows(layer)) return camera;
    return nullptr;
}

void UICamera::OnCreated() {
    camera = Get<Camera>();
    if (camera) return;
    camera = GetNode().Add<Camera>();
    camera->clear = Camera::Clear::Depth;
    // This makes the view two world units high, which UpdateScale relies on.
    camera->orthographicSize = 1;
    camera->nearClip = -100;
    camera->farClip = 100;
}

void UICamera::OnEnabled() { Cameras().push_back(this); }
void UICamera::OnDisabled() { std::erase(Cameras(), this); }
