// The base class of sprites, pictures and labels: a rectangle with a size, a colour and a place in the drawing order. A
// plain UIWidget shows nothing, and serves as a frame. Each widget is drawn by the nearest panel, which is on the same
// node or an ancestor.
#pragma once

#include "engine/gfx/Material.h"
#include "engine/ui/UIRect.h"

class Panel;
class PanelDraw;

// The fixed point of a widget: it lies at the node's position, and stays there when the widget is resized.
enum class Pivot : uint8_t { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };
ENUM_TYPE(Pivot)

// A widget's geometry: textured quads in local space.
struct WidgetShape {
    std::vector<glm::vec2> points;  // four per quad: lower left, upper left, upper right, lower right
    std::vector<glm::vec2> places;  // UVs, from 0 to 1
    std::vector<Color32> colors;

    void Clear();
    void Add(const glm::vec2 corners[4], const glm::vec2 texture[4], Color32 lower, Color32 upper);
    void Add(const Rect& shape, const Rect& texture, Color32 lower, Color32 upper);
    void Add(const Rect& shape, const Rect& texture, Color32 color) { Add(shape, texture, color, color); }
};

class UIWidget : public UIRect {
    CLASS_TYPE(UIWidget)

public:
    int GetWidth() const { return GetSize().x; }
    int GetHeight() const { return GetSize().y; }
    glm::ivec2 GetSize() const { return Settle(), size; }
    void SetWidth(int width) { SetSize({width, GetHeight()}); }
    void SetHeight(int height) { SetSize({GetWidth(), height}); }
    virtual void SetSize(glm::ivec2 wanted);

    Pivot GetPivot() const { return pivot; }
    void SetPivot(Pivot wanted);
    // The pivot as fractions of the size, from the lower left corner.
    glm::vec2 GetPivotOffset() const { return PivotOffset(pivot); }
    static glm::vec2 PivotOffset(Pivot pivot);

    // In a panel, widgets with a higher depth are in front. Widgets of equal depth are grouped by material.
    int GetDepth() const { return depth; }
    void SetDepth(int wanted);
    // Widgets in different priority layers don't share a draw call. VtUIUtils puts higher layers in front.
    int32_t mPiriorityLayerIndex = 0;
    int32_t mPiriorityAddValue = 0;  // VtUIUtils brings the widget and its children forward by this many levels
    void SetPriority(int layerIndex, int addValue);

    const Color& GetColor() const { return color; }
    void SetColor(const Color& wanted);
    float GetAlpha() const override { return color.a; }
    void SetAlpha(float value) override { SetColor({color.r, color.g, color.b, value}); }

    // Whether a box collider on the same node is resized with the widget. False if the collider has its own size.
    bool fitsCollider = true;

    Panel* GetPanel() const;
    // Whether this widget is drawn in front of `other`, which may be in another panel.
    bool IsBefore(const UIWidget& other) const;
    // The draw call that shows the widget, or null. OnDrawChanged fires when the draw call or its order changes.
    PanelDraw* GetDraw() const { return draw.Get(); }
    Event<>& OnDrawChanged() { return drawChanged; }

    Rect GetLocalRect() const override;
    void SetRect(const Rect& area) override;
    void Invalidate(bool allBelow = false) override;
    // Resizes the widget to its picture's native size, if it has a picture.
    virtual void MakePixelPerfect() {}

    // The material, or null to draw nothing. Called every frame, so it must be cheap.
    virtual Material* GetMaterial() const { return nullptr; }
    // The material for plain colours, without a texture.
    static Material* GetPlainMaterial();

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnParentChanged() override;

    // Rebuilds the geometry. After MarkChanged, the panel calls this function before it draws the widget.
    virtual void Fill(WidgetShape& shape) {}
    void MarkChanged() { changed = true; }
    // Whether the widget must be snapped to whole pixels.
    virtual bool IsSharp() const { return false; }
    // For widgets whose size depends on their content: call this when the content changes. GetSize then calls
    // UpdateSize.
    void SizeMayChange() {
        unsettled = true;
        changed = true;
    }
    virtual void UpdateSize() {}
    void ApplySize(glm::ivec2 wanted);

private:
    friend class Panel;
    void Settle() const {
        if (unsettled) const_cast<UIWidget*>(this)->SettleNow();
    }
    void SettleNow();
    void LeavePanel();
    void FitCollider();
    void ChangeDraw(PanelDraw* wanted);
    void TellDrawChanged();
    static void TellListeners();  // fires the drawChanged events of this frame

    glm::ivec2 size{100, 100};
    Pivot pivot = Pivot::Center;
    int depth = 0;
    Color color{1};

    // Used by the panel that draws the widget.
    WidgetShape shape;
    glm::mat4 place{1};  // in the panel's space
    Ref<Panel> drawnBy;
    Ref<PanelDraw> draw;
    Event<> drawChanged;
    uint32_t seenPose = 0;
    float seenAlpha = -1;
    const Material* seenMaterial = nullptr;
    int treeOrder = 0, materialRank = 0;
    bool changed = true;
    bool unsettled = false;
    bool tellsDraw = false;  // a draw-changed event is pending
};
