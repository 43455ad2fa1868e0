/*
 * Fits an interface of a chosen height in units to the screen, and keeps the enabled interface
 * cameras in order of depth. Enabling a UiRoot or UiCamera adds it to a shared list and disabling
 * takes it out, so the lists hold plain pointers to enabled components. UpdateAll rescales the
 * listed roots from the current screen size.
 */
#include "engine/ui/UiRoot.h"

#include "engine/gfx/Screen.h"
#include "engine/scene/Node.h"

DESCRIBE(UiRoot, Component, FIELD(manualWidth), FIELD(manualHeight), FIELD(fitWidth), FIELD(fitHeight))
DESCRIBE(UiCamera, Component, FIELD(takesTouches), FIELD(inWorld), FIELD(touchLayers), FIELD(mouseDragThreshold),
         FIELD(fingerDragThreshold), FIELD(mouseClickThreshold), FIELD(fingerClickThreshold), FIELD(longPressSeconds))

namespace {

// Allocated once and not freed, so a component that is disabled while the program exits still
// finds a living list.
std::vector<UiRoot*>& Roots() {
    static auto& all = *new std::vector<UiRoot*>;
    return all;
}
std::vector<UiCamera*>& Cameras() {
    static auto& all = *new std::vector<UiCamera*>;
    return all;
}

}  // namespace

int UiRoot::GetActiveHeight() const {
    const glm::vec2 screen = glm::max(Screen::Size(), glm::ivec2(1));
    const float byWidth = float(manualWidth) * screen.y / screen.x;
    // The larger height wins, so that both manual sizes fit. With 1280 x 720 on a 1024 x 768
    // screen, byWidth is 1280 * 768 / 1024 = 960, which beats 720.
    if (fitWidth && fitHeight) return std::max(manualHeight, int(std::lround(byWidth)));
    return fitWidth ? int(std::lround(byWidth)) : manualHeight;
}

float UiRoot::GetPixelSize() const { return float(GetActiveHeight()) / float(std::max(Screen::Size().y, 1)); }

UiRoot* UiRoot::FindAbove(const Node& object) { return object.GetAbove<UiRoot>(); }

bool UiRoot::GetUIRootHeightInfo(const Node* object, float& manualHeight, float& activeHeight) {
    const UiRoot* root = object ? FindAbove(*object) : nullptr;
    if (!root) return false;
    manualHeight = float(root->GetManualHeight());
    activeHeight = float(root->GetActiveHeight());
    return true;
}

// The view of an interface's camera is two units of the world high.
void UiRoot::UpdateScale() { GetNode().SetLocalScale(glm::vec3(2.0f / float(std::max(GetActiveHeight(), 1)))); }

void UiRoot::UpdateAll() {
    for (UiRoot* root : Roots()) root->UpdateScale();
}

void UiRoot::OnEnabled() {
    Roots().push_back(this);
    UpdateScale();
}

void UiRoot::OnDisabled() { std::erase(Roots(), this); }

const std::vector<UiCamera*>& UiCamera::GetAll() {
    // Sorted again at each call, because a depth may have changed since. Cameras of equal depth
    // keep their order.
    std::stable_sort(Cameras().begin(), Cameras().end(), [](UiCamera* a, UiCamera* b) { return a->camera->depth > b->camera->depth; });
    return Cameras();
}

UiCamera* UiCamera::FindForLayer(int layer) {
    for (UiCamera* camera : GetAll())
        if (camera->camera->Shows(layer)) return camera;
    return nullptr;
}

void UiCamera::OnCreated() {
    camera = Get<Camera>();
    if (camera) return;
    camera = GetNode().Add<Camera>();
    // A camera that was already on the node keeps its own settings.
    camera->clear = Camera::Clear::Depth;
    camera->orthographicSize = 1;
    camera->nearClip = -100;
    camera->farClip = 100;
}

void UiCamera::OnEnabled() { Cameras().push_back(this); }
void UiCamera::OnDisabled() { std::erase(Cameras(), this); }
