// A panel draws the widgets below it in the node tree, and can clip them to a region. Neighbours with the same material
// share a draw call. Widgets inside a nested panel are drawn by the nested panel.
//
// The draw calls leave gaps in their sorting orders, so that figures and effects fit between widgets: see Figures.h.
#pragma once

#include <span>

#include "engine/gfx/Renderer.h"
#include "engine/ui/UIRect.h"

class Panel;
class UIWidget;

enum class PanelClipping : uint8_t {
    None = 0,
    Soft = 1,                 // clips, with soft edges if a softness is set
    ConstrainButDontClip = 2  // has a region for lists and anchors, but doesn't clip
};
ENUM_TYPE(PanelClipping)

enum class PanelOrder : uint8_t {
    Automatic = 0,    // higher depths are in front of lower ones
    StartAt = 1,      // the first draw call uses startingRenderQueue, and the others use later queues
    Explicit = 2,     // all draw calls have the render queue startingRenderQueue
    SortingOrder = 3  // like Explicit, but each draw call's sorting order is OrderStep above the previous one's
};
ENUM_TYPE(PanelOrder)

// One draw call of a panel, on a node of its own outside the UI tree.
class PanelDraw final : public Renderer {
    CLASS_TYPE(PanelDraw)

public:
    Panel* GetPanel() const { return panel.Get(); }
    Ref<Material> GetMaterial() const { return GetSharedMaterial(); }
    int GetRenderQueue() const { return renderQueue.value_or(0); }

private:
    friend class Panel;
    Ref<Panel> panel;
    size_t first = 0, count = 0;  // a range of the panel's drawn widgets
    bool stale = true;
    bool placed = false;
};

class Panel : public UIRect {
    CLASS_TYPE(Panel)

public:
    // The distances between successive draw calls, in the sorting order and in the render queue. `order` decides which
    // of them apply.
    static constexpr int OrderStep = 100, QueueStep = 2;

    int GetDepth() const { return depth; }
    void SetDepth(int wanted);
    PanelOrder order = PanelOrder::Automatic;
    SortingLayer sortingLayer = SortingLayer::UI;
    int32_t sortingOrder = 0;
    // The sorting order of the panel's first draw call.
    int GetFirstOrder() const;
    // How far apart the sorting orders of two successive draw calls are.
    int GetOrderStep() const {
        return order == PanelOrder::Automatic || order == PanelOrder::SortingOrder ? OrderStep : 0;
    }
    // The sorting order for a figure that is drawn right in front of the panel or right behind it.
    int GetOrderBeside(bool inFront) const;
    int32_t startingRenderQueue = 3000;
    // Whether this panel is drawn in front of another.
    bool IsBefore(const Panel& other) const;
    // All active panels by depth, from back to front.
    static const std::vector<Panel*>& GetAll();

    // The base clip region is a centre (x, y) and a size (z, w) in the panel's space. The clip offset moves the region.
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
    // The centre and half the size of the region that clips the panel's draw calls.
    glm::vec4 GetDrawClipRange() const;
    // An alpha mask over the clip region.
    Ref<Texture> clipTexture;
    // Whether widgets that are anchored to the panel stay clear of its soft edges.
    bool softBorderPadding = false;
    // Whether the clip offset also moves an anchored clip region. If false, such a region stays where its anchors put
    // it.
    bool anchorOffset = false;
    // Fires when the clip region moves or is resized.
    Event<Panel&> clipMoved;
    // Whether a world point is inside the clip regions of this panel and its ancestors.
    bool Shows(glm::vec3 worldPoint) const;
    // The clip rectangles that apply inside this panel, the innermost first. At most two.
    std::span<const ClipRect> GetClips() const;

    float GetAlpha() const override { return alpha; }
    void SetAlpha(float value) override;

    // The draw calls, from back to front, as of the last frame or Rebuild.
    const std::vector<Ref<PanelDraw>>& GetDraws() const { return draws; }
    // The panel's widgets in the order in which they are drawn.
    const std::vector<UIWidget*>& GetWidgets();
    // Sorts the widgets and rebuilds all draw calls now.
    void Rebuild();
    // If true, the panel's sprites can't switch to another atlas.
    bool widgetsLocked = false;

    // Moves content into the clip region. Returns false if the content was already inside.
    bool KeepInside(Node& content);

    Rect GetLocalRect() const override;
    void SetRect(const Rect& area) override;
    Rect GetAnchorArea() const override;
    void Invalidate(bool allBelow = false) override;

    // Brings all panels up to date. Runs in every frame, after the components' OnLateFrame.
    static void UpdateAll();
    // If `keep` is false, panels destroy the draw calls that they no longer need, instead of keeping them for reuse.
    static void KeepSpareDraws(bool keep);

    // The panel on the nearest ancestor that has one, or null.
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
    static void UpdateWidgets(bool drawAll);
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
    std::vector<UIWidget*> drawn;    // the widgets that show something
    std::vector<Ref<PanelDraw>> draws;
    Ref<PanelDraw> outlines;
    mutable ClipRect clips[2];
    mutable int clipCount = 0;
    uint32_t poseSeen = 0, regionSeen = 0;
    bool membersChanged = true;
};
