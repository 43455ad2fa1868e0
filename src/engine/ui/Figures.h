// How things that are no widgets (a character, a piece of furniture, an effect) stand among widgets. They are ordinary
// renderers on the layer of the interface, and three things make them part of a window:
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

// Scales and moves a figure so that a box in its own space fills a rectangle: the box's side that lies along the
// rectangle's longer one is as long as that. A mirrored figure (a negative x scale) stays so if wanted. Without a size
// of box or rectangle nothing changes but the place.
void Fit(Node& figure, const Bounds& box, const UIRect& frame, bool keepMirrored = true);

// Draws all renderers of a figure right behind or in front of a widget. False while the widget isn't drawn.
bool Put(Node& figure, const UIWidget& widget, bool inFront = true);
// The same for a whole panel.
void Put(Node& figure, const Panel& panel, bool inFront = true);

// A rectangle as renderers are cut by it. A panel has its own softness; that of a widget is given, in units.
ClipRect ClipOf(const UIRect& rect, glm::vec2 softness = glm::vec2(0));
// Cuts all renderers of a figure; none: not at all.
void Clip(Node& figure, std::span<const ClipRect> rects);

}  // namespace Figures
