/*
 * Makes ordinary renderers fit in among widgets by changing the figure's transform, draw order and
 * clip rectangles. Fit works on the node alone, while Put and Clip write to the renderers found
 * below it at that moment. Nothing is remembered between calls, so a renderer added later needs
 * another call.
 */
#include "engine/ui/Figures.h"

#include "engine/ui/Panel.h"
#include "engine/ui/UIWidget.h"

void Figures::Fit(Node& figure, const Bounds& box, const UIRect& frame, bool keepMirrored) {
    const bool mirrored = keepMirrored && figure.GetLocalScale().x < 0;
    // Back to unit scale before measuring, so that repeated calls don't build on the last result.
    figure.SetLocalScale({mirrored ? -1 : 1, 1, 1});
    const std::array<glm::vec3, 4> corners = frame.GetWorldCorners();
    const glm::vec2 size(glm::length(corners[3] - corners[0]), glm::length(corners[1] - corners[0]));
    const Bounds seen = box.Moved(figure.GetMatrix());
    // The small margin keeps rounding errors from picking the width of a square. For a frame of
    // 200 by 100 and a figure 4 wide, the figure is scaled by 50, whatever its height.
    const int side = size.x > size.y * 1.0001f ? 0 : 1;  // the frame's longer side; for a square, the height
    if (const float own = seen.Size()[side]; own > 0 && size[side] > 0)
        figure.SetLocalScale(figure.GetLocalScale() * (size[side] / own));
    const glm::vec3 middle = (corners[0] + corners[2]) * 0.5f;
    // Measured again, because scaling has moved the centre of the box unless it lies on the node's
    // origin.
    const glm::vec3 way = middle - box.Moved(figure.GetMatrix()).Center();
    figure.SetPosition({figure.GetPosition().x + way.x, figure.GetPosition().y + way.y, middle.z});
}

namespace {
void SetPlace(Node& figure, SortingLayer layer, int queue, int order) {
    for (Renderer* renderer : figure.GetAllBelow<Renderer>(true)) {
        renderer->SetSortingLayer(layer);
        renderer->SetOrder(order);
        renderer->renderQueue = queue;
    }
}
}  // namespace

bool Figures::Put(Node& figure, const UIWidget& widget, bool inFront) {
    const PanelDraw* draw = widget.GetDraw();
    if (!draw) return false;
    const bool bySorting = draw->GetPanel() && draw->GetPanel()->order == PanelOrder::SortingOrder;
    const int way = inFront ? 1 : -1;
    // Only one of the two keys moves, by half a step: the order if the panel sorts by order,
    // otherwise the render queue.
    SetPlace(figure, draw->GetSortingLayer(), draw->GetRenderQueue() + (bySorting ? 0 : way * Panel::QueueStep / 2),
             draw->GetOrder() + (bySorting ? way * Panel::OrderStep / 2 : 0));
    return true;
}

void Figures::Put(Node& figure, const Panel& panel, bool inFront) {
    const bool bySorting = panel.order == PanelOrder::SortingOrder;
    const int count = int(panel.GetDraws().size());
    // With three draws, the front lies 3.5 steps after the panel's starting queue and the back
    // half a step before it.
    const int queue = inFront ? Panel::QueueStep * count + Panel::QueueStep / 2 : -Panel::QueueStep / 2;
    SetPlace(figure, panel.sortingLayer, panel.startingRenderQueue + (bySorting ? 0 : queue),
             panel.GetOrderStep() ? panel.GetOrderBeside(inFront) : panel.sortingOrder);
}

ClipRect Figures::ClipOf(const UIRect& rect, glm::vec2 softness) {
    const std::array<glm::vec3, 4> corners = rect.GetWorldCorners();
    const glm::vec3 across = corners[3] - corners[0], up = corners[1] - corners[0];
    const Rect local = rect.GetLocalRect();
    if (rect.GetType().Is(Panel::type)) softness = static_cast<const Panel&>(rect).GetClipSoftness();
    const glm::vec2 size(glm::length(across), glm::length(up));
    // Softness is scaled from local to world units: 10 on a rectangle 200 wide that measures 1 in
    // the world becomes 0.05. The lower limit avoids dividing by zero for an empty rectangle.
    return {glm::vec2(corners[0] + corners[2]) * 0.5f, size * 0.5f,
            softness * size / glm::max(local.Size(), glm::vec2(1e-6f)), glm::degrees(std::atan2(across.y, across.x))};
}

void Figures::Clip(Node& figure, std::span<const ClipRect> rects) {
    for (Renderer* renderer : figure.GetAllBelow<Renderer>(true)) renderer->SetClips(rects);
}
