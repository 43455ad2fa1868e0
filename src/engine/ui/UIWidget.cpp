/*
 * Keeps a widget's size, pivot, colour and depth, and passes on what each change affects:
 * `changed` asks for new geometry, ShapeChanged reaches the rectangles anchored to it, and
 * MembersChanged informs the panel. A size that depends on content is computed only when someone
 * reads it. Changes of the draw call are queued, and TellListeners later fires their events
 * together.
 */
#include "engine/ui/UIWidget.h"

#include "engine/asset/Fields.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Panel.h"

ENUM_VALUES(Pivot, {"TopLeft", 0}, {"Top", 1}, {"TopRight", 2}, {"Left", 3}, {"Center", 4}, {"Right", 5},
            {"BottomLeft", 6}, {"Bottom", 7}, {"BottomRight", 8})
DESCRIBE(UIWidget, UIRect, PROPERTY(Pivot), PROPERTY(Width), PROPERTY(Height), PROPERTY(Depth), PROPERTY(Color),
         FIELD(mPiriorityLayerIndex), FIELD(mPiriorityAddValue), FIELD(fitsCollider))

namespace {
std::vector<Ref<UIWidget>>& Told() {
    static auto& told = *new std::vector<Ref<UIWidget>>;
    return told;
}
}  // namespace

void WidgetShape::Clear() {
    points.clear();
    places.clear();
    colors.clear();
}

void WidgetShape::Add(const glm::vec2 corners[4], const glm::vec2 texture[4], Color32 lower, Color32 upper) {
    points.insert(points.end(), corners, corners + 4);
    places.insert(places.end(), texture, texture + 4);
    // The colours follow the corner order, lower left, upper left, upper right, lower right, so
    // they form a vertical gradient.
    colors.insert(colors.end(), {lower, upper, upper, lower});
}

void WidgetShape::Add(const Rect& shape, const Rect& texture, Color32 lower, Color32 upper) {
    const glm::vec2 corners[4] = {
        {shape.x, shape.y}, {shape.x, shape.Top()}, {shape.Right(), shape.Top()}, {shape.Right(), shape.y}};
    const glm::vec2 within[4] = {{texture.x, texture.y},
                                 {texture.x, texture.Top()},
                                 {texture.Right(), texture.Top()},
                                 {texture.Right(), texture.y}};
    Add(corners, within, lower, upper);
}

Material* UIWidget::GetPlainMaterial() {
    static Ref<Material> plain;
    if (!plain) {
        plain = Material::Make("Sprite");
        plain->kept = true;
    }
    return plain.Get();
}

void UIWidget::SetSize(glm::ivec2 wanted) {
    // A pending UpdateSize has to run first. Otherwise the next GetSize would run it and could
    // replace the size set here.
    Settle();
    ApplySize(wanted);
}

void UIWidget::ApplySize(glm::ivec2 wanted) {
    wanted = glm::max(wanted, glm::ivec2(0));
    if (size == wanted) return;
    size = wanted;
    changed = true;
    ShapeChanged();
    FitCollider();
}

void UIWidget::SettleNow() {
    // Cleared first, so that UpdateSize can call GetSize or SetSize without ending up here again.
    unsettled = false;
    UpdateSize();
}

void UIWidget::SetPivot(Pivot wanted) {
    if (pivot == wanted) return;
    pivot = wanted;
    changed = true;
    ShapeChanged();
    FitCollider();
}

glm::vec2 UIWidget::PivotOffset(Pivot pivot) {
    // The enum runs row by row from the top left. Right is 5, so 5 % 3 = 2 gives x = 1, and 5 / 3
    // = 1 gives y = 0.5.
    return {float(int(pivot) % 3) * 0.5f, 1 - float(int(pivot) / 3) * 0.5f};
}

void UIWidget::SetDepth(int wanted) {
    if (depth == wanted) return;
    depth = wanted;
    if (drawnBy) drawnBy->MembersChanged();
}

void UIWidget::SetPriority(int layerIndex, int addValue) {
    // Only the layer affects how widgets share draw calls, so a new addValue alone doesn't concern
    // the panel.
    if (mPiriorityLayerIndex != layerIndex && drawnBy) drawnBy->MembersChanged();
    mPiriorityLayerIndex = layerIndex;
    mPiriorityAddValue = addValue;
}

void UIWidget::SetColor(const Color& wanted) {
    if (glm::vec3(color) != glm::vec3(wanted)) changed = true;
    // Alpha also applies to the rectangles below, so it goes through the shared version instead of
    // `changed`.
    if (color.a != wanted.a) AlphaChanged();
    color = wanted;
}

Panel* UIWidget::GetPanel() const { return GetNode().GetAbove<Panel>(); }

bool UIWidget::IsBefore(const UIWidget& other) const {
    Panel *own = GetPanel(), *others = other.GetPanel();
    // A widget in a panel comes before one without. If neither has a panel, the result is false in
    // both directions.
    if (!own || !others) return own != nullptr;
    if (own != others) return own->IsBefore(*others);
    own->GetWidgets();  // updates materialRank and treeOrder, which are compared below
    const auto place = [](const UIWidget& widget) {
        return std::tuple(widget.depth, widget.materialRank, widget.treeOrder);
    };
    return place(*this) > place(other);
}

Rect UIWidget::GetLocalRect() const {
    // With a size of 100 x 40 and the pivot Right, the corner is (-100, -20), which puts the pivot
    // at the origin.
    const glm::vec2 extent(GetSize()), corner = -GetPivotOffset() * extent;
    return {corner.x, corner.y, extent.x, extent.y};
}

void UIWidget::SetRect(const Rect& area) {
    SetSize({int(std::lround(area.width)), int(std::lround(area.height))});
    // The node goes to the pivot's place in the area: x = 20 and a width of 80 with a centred
    // pivot give 60. If anchors cross and the width is negative, it counts as 0, as in ApplySize.
    const glm::vec2 position = area.Corner() + GetPivotOffset() * glm::max(area.Size(), glm::vec2(0));
    GetNode().SetLocalPosition({position, GetNode().GetLocalPosition().z});
}

void UIWidget::Invalidate(bool allBelow) {
    changed = true;
    UIRect::Invalidate(allBelow);
}

void UIWidget::OnEnabled() {
    UIRect::OnEnabled();
    if (Panel* panel = GetPanel()) panel->MembersChanged();
}

void UIWidget::OnDisabled() {
    UIRect::OnDisabled();
    LeavePanel();
}

void UIWidget::OnParentChanged() {
    UIRect::OnParentChanged();
    // drawnBy still refers to the old panel, while GetPanel already searches from the new parent.
    // A widget that isn't running only leaves, and joins a panel in OnEnabled.
    LeavePanel();
    if (!IsRunning()) return;
    if (Panel* panel = GetPanel()) panel->MembersChanged();
}

void UIWidget::LeavePanel() {
    if (drawnBy) drawnBy->Forget(*this);
    drawnBy = nullptr;
    ChangeDraw(nullptr);
}

void UIWidget::ChangeDraw(PanelDraw* wanted) {
    if (draw == wanted) return;
    draw = wanted;
    TellDrawChanged();
}

void UIWidget::TellDrawChanged() {
    // However often the draw call changes before TellListeners runs, the widget is queued once.
    if (tellsDraw || drawChanged.IsEmpty()) return;
    tellsDraw = true;
    Told().push_back(this);
}

void UIWidget::TellListeners() {
    // The exchange empties the queue before any listener runs, so changes that listeners cause
    // wait for the next call instead of growing the list in this loop. For the same reason,
    // tellsDraw is reset before the event. A widget that was destroyed in the meantime is skipped.
    for (const Ref<UIWidget>& widget : std::exchange(Told(), {})) {
        if (!widget) continue;
        widget->tellsDraw = false;
        widget->drawChanged();
    }
}

void UIWidget::FitCollider() {
    if (!fitsCollider) return;
    const Rect area = GetLocalRect();
    // Any write counts as a movement of the collider, so only changed values are written.
    if (BoxCollider* box = GetNode().Get<BoxCollider>()) {
        // A widget has no thickness, so the box keeps its own z values.
        const glm::vec3 center(area.Center(), box->GetCenter().z), extent(area.Size(), box->GetSize().z);
        if (box->GetCenter() != center) box->SetCenter(center);
        if (box->GetSize() != extent) box->SetSize(extent);
    } else if (FlatBoxCollider* flat = GetNode().Get<FlatBoxCollider>()) {
        if (flat->GetCenter() != area.Center()) flat->SetCenter(area.Center());
        if (flat->GetSize() != area.Size()) flat->SetSize(area.Size());
    }
}
