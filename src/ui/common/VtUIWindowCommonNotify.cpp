/*
 * Shows a short message and moves it up or down to where it hides the fewest texts and buttons.
 * ShowNotify sets the message and lets ShowWhenSettled wait for the window in front; once the
 * toast is shown, OnShowAfter calls FindPlace. That method collects the areas to avoid, converted
 * to the toast's own coordinates, and compares heights around usualHeight, which is read from the
 * layout once and never changed by a move.
 */
#include "ui/common/VtUIWindowCommonNotify.h"

#include "engine/asset/Fields.h"
#include "engine/gfx/Camera.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Toggle.h"
#include "ui/widgets/VtUISmallWidgets.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

DESCRIBE(CDUICommonNotify, Context, OBSERVED(Message))
DESCRIBE(VtUIWindowCommonNotify, VtUIWindow, FIELD(Body), FIELD(Back))

namespace {

// The number of areas that the strip hides. An area that is partly hidden counts as a fraction.
float CountHidden(const Rect& strip, const std::vector<Rect>& areas) {
    float sum = 0;
    for (const Rect& area : areas) {
        const float width = std::min(strip.Right(), area.Right()) - std::max(strip.x, area.x),
                    height = std::min(strip.Top(), area.Top()) - std::max(strip.y, area.y);
        // If the strip hides a quarter of a 100 x 40 area, this adds 100 * 10 / 4000 = 0.25. A
        // small button thus weighs as much as a long text. An overlap above zero implies an area
        // above zero, so the division can't fail.
        if (width > 0 && height > 0) sum += width * height / (area.width * area.height);
    }
    return sum;
}

// The window that takes touches at a point of the screen.
VtUIWindow* FindFrontWindow(glm::vec2 screenPoint) {
    const Node* under = Touch::HitTest(screenPoint);
    return under ? under->GetAbove<VtUIWindow>() : nullptr;
}

bool IsReadOrTapped(const UIWidget& widget) {
    constexpr int HighestButton = 400;  // anything larger is a backdrop
    const Label* label = dynamic_cast<const Label*>(&widget);
    if (label) return !label->GetText().empty();
    const bool isTapped = widget.Get<Button>() || widget.Get<Toggle>() || widget.Get<VtUITapSound>();
    return isTapped && widget.GetHeight() < HighestButton;
}

}  // namespace

void VtUIWindowCommonNotify::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    SetContext(NotifyContext);
    if (Body) usualHeight = Body->GetLocalPosition().y;
}

void VtUIWindowCommonNotify::ShowNotify(const std::string& message) {
    constexpr double MostSeconds = 0.4;
    ForceCloseWindow();
    NotifyContext->SetMessage(message);
    // A second message may arrive while the first still waits. Without this, both waits would go
    // on, and each would show the window.
    CancelCalls("ShowWhenSettled");
    ShowWhenSettled(Clock::UnscaledTime() + MostSeconds);
}

// Waits until the window in front has finished opening or closing, but not beyond the time `latest`. Then shows the
// toast. Without the wait, FindPlace might avoid the texts and buttons of a window that is about to disappear.
void VtUIWindowCommonNotify::ShowWhenSettled(double latest) {
    const auto look = [this, latest] {
        // Looks again every 0.02 seconds, so about 20 times within the 0.4 seconds. If no window
        // is in front, the toast appears at the first look.
        const VtUIWindow* front = FindFrontWindow(GetUsualPoint());
        const bool isMoving = front && front->CurUIState() != UIState::Show;
        isMoving&& Clock::UnscaledTime() < latest ? ShowWhenSettled(latest) : ShowWindow();
    };
    CallLater(0.02f, look, "ShowWhenSettled");
}

void VtUIWindowCommonNotify::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    FindPlace();
}

glm::vec2 VtUIWindowCommonNotify::GetUsualPoint() const {
    const Camera* camera = BaseCamera();
    return camera ? glm::vec2(camera->WorldToScreen(GetNode().ToWorld({0, usualHeight, 0}))) : glm::vec2(0);
}

// The part may be drawn by another camera, so its corners go through the viewport, which both
// cameras have in common. If a camera is missing, the result is an empty area, which CountHidden
// ignores.
Rect VtUIWindowCommonNotify::AreaOf(const UIRect& part) const {
    const Camera *own = BaseCamera(), *other = part.GetAbove<Camera>();
    if (!own || !other) return {};
    const auto corners = part.GetWorldCorners();
    const auto toOwn = [&](const glm::vec3& point) {
        return glm::vec2(GetNode().ToLocal(own->ViewportToWorld(other->WorldToViewport(point))));
    };
    const glm::vec2 low = toOwn(corners[0]), high = toOwn(corners[2]);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

// Lists the areas of texts and buttons that the toast should not cover. Leaves out texts and buttons behind the front
// window.
std::vector<Rect> VtUIWindowCommonNotify::FindAreasToSpare() const {
    std::vector<Rect> areas;
    VtUIWindow* front = FindFrontWindow(GetUsualPoint());
    if (!front || !front->basePanel()) return areas;
    const auto add = [&](const VtUIWindow& window) {
        for (const UIWidget* widget : window.GetNode().GetAllBelow<UIWidget>()) {
            const Panel* panel = widget->GetPanel();
            if (!panel || panel->GetDepth() < front->basePanel()->GetDepth() || !IsReadOrTapped(*widget)) continue;
            Rect area = AreaOf(*widget);
            // In a clipping panel, only the visible height counts. An area from 0 to 50 in a panel
            // that begins at 30 becomes 30 to 50. If it is scrolled out of view, its height isn't
            // positive, and CountHidden skips it.
            if (panel->Clips()) {
                const Rect seen = AreaOf(*panel);
                const float top = std::min(area.Top(), seen.Top());
                area.y = std::max(area.y, seen.y);
                area.height = top - area.y;
            }
            areas.push_back(area);
        }
    };
    add(*front);
    VtUIGlobalWindowMgr* manager = VtUIGlobalWindowMgr::Get();
    if (!manager || front->BaseCamera() != manager->GetHudCamera()) return areas;
    for (const eVtWindowType type : manager->GetShowWindowList())
        if (const VtUIWindow* window = manager->GetWindow(type); window && window != front) add(*window);
    return areas;
}

void VtUIWindowCommonNotify::FindPlace() {
    constexpr float Step = 20, Margin = 6;
    const Camera* camera = BaseCamera();
    if (!camera || !Body || !Back) return;
    Back->UpdateAnchors();  // fits the background to the text
    const std::vector<Rect> areas = FindAreasToSpare();
    const glm::vec2 size = glm::vec2(Back->GetSize()) + 2 * Margin;
    const auto hidden = [&](float height) {
        return CountHidden({-size.x / 2, height - size.y / 2, size.x, size.y}, areas);
    };
    // The limits apply to the middle of the strip, so half its height is taken off at both screen
    // edges.
    const float lowest = GetNode().ToLocal(camera->ViewportToWorld({0, 0, 0})).y + size.y / 2,
                highest = GetNode().ToLocal(camera->ViewportToWorld({0, 1, 0})).y - size.y / 2;
    float place = usualHeight, least = hidden(place);
    const auto offer = [&](float height) {
        const float area = hidden(std::clamp(height, lowest, highest));
        if (area < least) least = area, place = std::clamp(height, lowest, highest);
    };
    // Searches outward in steps of 20, first below and then above the usual height, and stops as
    // soon as nothing is hidden. Only a strictly better height replaces the last one, so on a tie
    // the nearer one wins, then the lower. The extra step lets the search reach both limits, where
    // `offer` clamps the height.
    for (float way = 0; least > 0 && way < highest - lowest + Step; way += Step)
        offer(usualHeight - way), offer(usualHeight + way);
    Body->SetLocalPosition({0, place, 0});
}
