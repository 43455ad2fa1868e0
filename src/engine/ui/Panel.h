// Draws the widgets below it: sorts them, joins neighbours that are drawn with the same material into draw calls, and
// cuts them at the edges of its region. Widgets below another panel belong to that one.
//
// A figure, an effect or any other renderer finds its place between widgets by the sorting layer and order of these
// draw calls, which leave room: see Figures.h.
#pragma once

#include <span>

#include "engine/gfx/Renderer.h"
#include "engine/ui/UIRect.h"

class Panel;
class UIWidget;

enum class PanelClipping : uint8_t {
    None = 0,
    Soft = 1,                 // cuts, with soft edges if there is a softness
    ConstrainButDontClip = 2  // has a region that lists and anchors go by, but cuts nothing
};
ENUM_TYPE(PanelClipping)

enum class PanelOrder : uint8_t {
    Automatic = 0,    // behind the panels of greater depth, before those of smaller
    StartAt = 1,      // render queues from the starting one on
    Explicit = 2,     // all draw calls in the starting render queue
    SortingOrder = 3  // the same, and sorting orders from the panel's own on, in steps
};
ENUM_TYPE(PanelOrder)

// One draw call of a panel. Shown by an object of its own beside the tree.
class PanelDraw final : public Renderer {
    CLASS_TYPE(PanelDraw)

public:
    Panel* GetPanel() const { return panel.Get(); }
    Ref<Material> GetMaterial() const { return GetSharedMaterial(); }
    int GetRenderQueue() const { return renderQueue.value_or(0); }

private:
    friend class Panel;
    Ref<Panel> panel;
    size_t first = 0, count = 0;  // of the panel's drawn widgets
    bool stale = true;
    bool placed = false;
};

class Panel : public UIRect {
    CLASS_TYPE(Panel)

public:
    // Between two draw calls: in the sorting orders (PanelOrder::SortingOrder) or in the render queues (otherwise).
    static constexpr int OrderStep = 100, QueueStep = 2;

    int GetDepth() const { return depth; }
    void SetDepth(int wanted);
    PanelOrder order = PanelOrder::Automatic;
    SortingLayer sortingLayer = SortingLayer::UI;
    int32_t sortingOrder = 0;
    // The sorting order of its first draw call, and from each to the next. Those of automatic panels run on from panel
    // to panel, so that a figure with several orders of its own fits between any two.
    int GetFirstOrder() const;
    int GetOrderStep() const {
        return order == PanelOrder::Automatic || order == PanelOrder::SortingOrder ? OrderStep : 0;
    }
    // Half a step behind its first draw call, or in front of its last.
    int GetOrderBeside(bool inFront) const;
    int32_t startingRenderQueue = 3000;
    // Whether it covers another panel.
    bool IsBefore(const Panel& other) const;
    // Running panels by depth, from back to front.
    static const std::vector<Panel*>& GetAll();
    static int NextUnusedDepth();

    // The region. Centre and size in the panel's space; the offset moves it, as a list does that scrolls its panel
    // the other way.
    PanelClipping GetClipping() const { return clipping; }
    void SetClipping(PanelClipping wanted);
    bool Clips() const { return clipping == PanelClipping::Soft; }
    const glm::vec4& GetBaseClipRegion() const { return baseRegion; }
    void SetBaseClipRegion(glm::vec4 region);
    const glm::vec2& GetClipOffset() const { return clipOffset; }
    void SetClipOffset(glm::vec2 offset);
    glm::vec4 GetFinalClipRegion() const {
        return {baseRegion.x + clipOffset.x, baseRegion.y + clipOffset.y, baseRegion.z, baseRegion.w};
    }
    const glm::vec2& GetClipSoftness() const { return softness; }
    void SetClipSoftness(glm::vec2 wanted);
    // Centre and half size, as its draw calls are cut.
    glm::vec4 GetDrawClipRange() const;
    // A picture over the region, whose alpha the widgets take where the panel clips.
    Ref<Texture> clipTexture;
    // What holds on to the panel keeps clear of its soft edges.
    bool softBorderPadding = false;
    // Its own anchors give the region without the clip offset.
    bool anchorOffset = false;
    // Told after the region has moved.
    Event<Panel&> clipMoved;
    // Whether a point of the world is seen through this panel and those above it.
    bool Shows(glm::vec3 worldPoint) const;
    // The rectangles that cut what lies in this panel, nearest first, as renderers take them. At most two.
    std::span<const ClipRect> GetClips() const;

    float GetAlpha() const override { return alpha; }
    void SetAlpha(float value) override;

    // The draw calls, from back to front, as of the last frame or Rebuild.
    const std::vector<Ref<PanelDraw>>& GetDraws() const { return draws; }
    // Its widgets in the order in which they are drawn.
    const std::vector<UIWidget*>& GetWidgets();
    // Sorts and draws everything anew, now.
    void Rebuild();
    // While locked, sprites don't change their atlas.
    bool widgetsLocked = false;

    // Pushes an object of the panel inside its region. False when it was there already.
    bool KeepInside(Node& content);

    Rect GetLocalRect() const override;
    void SetRect(const Rect& area) override;
    Rect GetAnchorArea() const override;
    void Invalidate(bool allBelow = false) override;

    // Brings all panels up to date. Part of every frame, after the late hooks.
    static void UpdateAll();
    // Whether the objects of draw calls that no panel needs now are kept for the next ones.
    static void KeepSpareDraws(bool keep);

    // The next panel above, or null.
    Panel* GetPanelAbove() const;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnParentChanged() override;

private:
    friend class UIWidget;
    void RegionChanged(bool moved);
    void MembersChanged() { membersChanged = true; }
    void Forget(UIWidget& widget);
    void Update();
    void Gather();
    void Arrange();
    void Group();
    void FillDraw(PanelDraw& draw);
    void PlaceDraws();
    void Place(PanelDraw& draw, std::span<const ClipRect> region) const;
    void DrawOutlines();

    int depth = 0;
    PanelClipping clipping = PanelClipping::None;
    glm::vec4 baseRegion{0, 0, 300, 200};
    glm::vec2 clipOffset{0};
    glm::vec2 softness{4, 4};
    float alpha = 1;

    std::vector<UIWidget*> widgets;  // in the order of drawing
    std::vector<UIWidget*> drawn;    // those that show something
    std::vector<Ref<PanelDraw>> draws;
    Ref<PanelDraw> outlines;
    mutable ClipRect clips[2];
    mutable int clipCount = 0;
    uint32_t poseSeen = 0, regionSeen = 0;
    bool membersChanged = true;
};
