// Shows figures (a character, a piece of furniture, an effect) among widgets. Figures are ordinary renderers on the UI
// layer. Three functions make a figure part of a window:
//
//  - Fit centres the figure on a widget and scales it to the widget's size.
//  - Put draws the figure right behind or in front of a widget. Call Put again when UIWidget::OnDrawChanged fires.
//    Adjacent widgets with the same material share a draw call, so a figure can't be drawn between them. To separate
//    two such widgets, give one of them another priority layer (UIWidget::SetPriority).
//  - Clip cuts the figure off at the edges of its panel (Panel::GetClips) or of any widget (ClipOf).
#pragma once

#include "engine/gfx/Renderer.h"

class Panel;
class UIRect;
class UIWidget;

namespace Figures {

// Centres a figure on `frame`, and scales the figure to the longer side of `frame`. `box` is the figure's local bounds.
void Fit(Node& figure, const Bounds& box, const UIRect& frame, bool keepMirrored = true);

// Draws all renderers of a figure directly behind or in front of a widget. Returns false if the widget isn't drawn now.
bool Put(Node& figure, const UIWidget& widget, bool inFront = true);
// Draws all renderers of a figure directly behind or in front of a whole panel.
void Put(Node& figure, const Panel& panel, bool inFront = true);

// Converts a rectangle to a clip rectangle. If `rect` is a panel, the panel's own softness replaces `softness`.
ClipRect ClipOf(const UIRect& rect, glm::vec2 softness = glm::vec2(0));
// Clips all renderers of a figure. An empty span removes the clipping.
void Clip(Node& figure, std::span<const ClipRect> rects);

}  // namespace Figures
