// Shows figures (a character, a piece of furniture, an effect) among widgets. They are ordinary renderers on the UI
// layer, and three things make them part of a window:
//
//  - Place: fitted to a widget with Fit.
//  - Order: panels leave gaps of Panel::OrderStep between the sorting orders of their draw calls, so Put can draw a
//    figure right behind or in front of a widget. Adjacent widgets with the same material share a draw call; if one of
//    them must be on the other side of the figure, give it another priority layer (UIWidget::SetPriority). Draw calls
//    change with what is shown, so call Put again when UIWidget::OnDrawChanged fires.
//  - Edges: clipped like the widgets of its panel (Panel::GetClips), or by any widget (ClipOf).
#pragma once

#include "engine/gfx/Renderer.h"

class Panel;
class UIRect;
class UIWidget;

namespace Figures {

// Centres a figure on `frame`, and scales its `box` (in local space) to a wide frame's width or a tall frame's height.
// A negative x scale is kept if keepMirrored is set. If the box or the frame has no size, only the position changes.
void Fit(Node& figure, const Bounds& box, const UIRect& frame, bool keepMirrored = true);

// Draws all renderers of a figure right behind or in front of a widget. False while the widget isn't drawn.
bool Put(Node& figure, const UIWidget& widget, bool inFront = true);
// Draws all renderers of a figure right behind or in front of a whole panel.
void Put(Node& figure, const Panel& panel, bool inFront = true);

// Converts a rectangle to a clip rectangle. A panel uses its own softness; a widget uses the given one, in units.
ClipRect ClipOf(const UIRect& rect, glm::vec2 softness = glm::vec2(0));
// Clips all renderers of a figure. An empty span removes the clipping.
void Clip(Node& figure, std::span<const ClipRect> rects);

}  // namespace Figures
