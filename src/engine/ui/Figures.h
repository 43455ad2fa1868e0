// Shows figures (a character, a piece of furniture, an effect) among widgets. They are ordinary renderers on the UI
// layer, and three things make them part of a window:
//
//  - Place: fitted to a widget with Fit.
//  - Order: the draw calls of panels leave room between each other. Their sorting orders are Panel::OrderStep apart,
//    so that a figure is drawn right behind or in front
//    of a widget with Put. A widget is drawn together with its neighbours of the same material; where one of them must
//    be on the other side of the figure, give it another priority layer (UIWidget::SetPriority). Draw calls change with
//    what is shown: put the figure again when UIWidget::OnDrawChanged tells so.
//  - Edges: cut like the widgets of the panel that it is in (Panel::GetClips), or by any widget (ClipOf).
#pragma once

#include "engine/gfx/Renderer.h"

class Panel;
class UIRect;
class UIWidget;

namespace Figures {

// Scales and moves a figure so that a box in its local space matches a rectangle along the rectangle's longer side. A
// negative x scale is kept if keepMirrored is set. If the box or the rectangle has no size, only the position changes.
void Fit(Node& figure, const Bounds& box, const UIRect& frame, bool keepMirrored = true);

// Draws all renderers of a figure right behind or in front of a widget. False while the widget isn't drawn.
bool Put(Node& figure, const UIWidget& widget, bool inFront = true);
// The same for a whole panel.
void Put(Node& figure, const Panel& panel, bool inFront = true);

// Converts a rectangle to a clip rectangle. A panel uses its own softness; a widget uses the given one, in units.
ClipRect ClipOf(const UIRect& rect, glm::vec2 softness = glm::vec2(0));
// Clips all renderers of a figure. An empty span removes the clipping.
void Clip(Node& figure, std::span<const ClipRect> rects);

}  // namespace Figures
