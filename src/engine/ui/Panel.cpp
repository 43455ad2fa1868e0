/*
 * Collects the widgets below each panel into draw calls and gives these their meshes, pose, order
 * and clip region. UpdateAll runs the whole cycle: Update gathers, sorts and groups a panel's
 * widgets and refills stale meshes, then PlaceDraws and DrawOutlines position the result. Render
 * queues are handed out between the two steps, because they depend on the number of draw calls
 * that Update left. Setters mostly just raise flags or versions, such as membersChanged and
 * regionVersion, which the next cycle reads. Draw calls come from a pool that all panels share.
 */
#include "engine/ui/Panel.h"

#include "engine/asset/Fields.h"
#include "engine/gfx/Font.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Figures.h"
#include "engine/ui/UIRoot.h"
#include "engine/ui/UIWidget.h"
#include "engine/ui/WidgetSpace.h"

ENUM_VALUES(PanelClipping, {"None", 0}, {"Soft", 1}, {"ConstrainButDontClip", 2})
ENUM_VALUES(PanelOrder, {"Automatic", 0}, {"StartAt", 1}, {"Explicit", 2}, {"SortingOrder", 3})
DESCRIBE_EMPTY(PanelDraw, Renderer)
DESCRIBE(Panel, UIRect, PROPERTY(Depth), FIELD(order), FIELD(sortingLayer), FIELD(sortingOrder),
         FIELD(startingRenderQueue), PROPERTY(Clipping), PROPERTY(BaseClipRegion), PROPERTY(ClipOffset),
         PROPERTY(ClipSoftness), FIELD(clipTexture), FIELD(softBorderPadding), FIELD(anchorOffset),
         FIELD(widgetsLocked))

namespace {

// GetFirstOrder counts from this queue, so the first automatic panel begins at exactly its
// sortingOrder.
constexpr int FirstAutomaticQueue = 3000;

// Widgets whose alpha isn't above this get no draw call.
constexpr float Invisible = 0.002f;

// The list is allocated and not freed, so panels that are destroyed while the program exits can
// still remove themselves from it.
std::vector<Panel*>& Running() {
    static auto& all = *new std::vector<Panel*>;
    return all;
}
bool depthsChanged = false;
uint32_t regionVersion = 1;  // grows when the region of any panel changes
glm::ivec2 screenSeen{0};
bool keepsSpares = true;

// `holder` is the parent node of all draw calls. `spare` contains the draw calls that no panel uses now.
struct DrawObjects {
    Ref<Node> holder;
    std::vector<Ref<PanelDraw>> spare;
};
DrawObjects& Objects() {
    static auto& objects = *new DrawObjects;
    return objects;
}

// A spare draw call comes back with the mesh, order and clip region of its last user, so the
// caller must set all of these again.
Ref<PanelDraw> TakeDraw() {
    DrawObjects& objects = Objects();
    while (!objects.spare.empty()) {
        Ref<PanelDraw> draw = std::move(objects.spare.back());
        objects.spare.pop_back();
        if (!draw) continue;
        draw->GetNode().SetActive(true);
        return draw;
    }
    if (!objects.holder) {
        objects.holder = Node::Create("Panel draw calls");
        objects.holder->KeepAcrossScenes();
    }
    return Node::Create("Draw call", objects.holder.Get()).Add<PanelDraw>();
}

void GiveBack(const Ref<PanelDraw>& draw) {
    if (!draw) return;
    if (keepsSpares) {
        draw->GetNode().SetActive(false);
        Objects().spare.push_back(draw);
    } else {
        draw->GetNode().DestroyNow();
    }
}

// Exists for its initializer, which registers UpdateAll for the Depth stage when the program
// starts. The comma operator supplies the value.
const bool joined = (Engine::On(Engine::Stage::Depth, Panel::UpdateAll), true);

float PixelSizeAt(const Node& node) {
    const UIRoot* root = UIRoot::FindAbove(node);
    return root ? root->GetPixelSize() : 1;
}

}  // namespace

// Sorts only when a depth has changed or a panel was enabled; ids settle equal depths. The result
// is the live list, which OnEnabled and OnDisabled change.
const std::vector<Panel*>& Panel::GetAll() {
    std::vector<Panel*>& all = Running();
    if (std::exchange(depthsChanged, false))
        std::stable_sort(all.begin(), all.end(), [](Panel* a, Panel* b) {
            return a->depth != b->depth ? a->depth < b->depth : a->GetId() < b->GetId();
        });
    return all;
}

void Panel::SetDepth(int wanted) {
    if (depth == wanted) return;
    depth = wanted;
    depthsChanged = true;
}

int Panel::GetFirstOrder() const {
    if (order != PanelOrder::Automatic) return sortingOrder;
    // Turns the queue that UpdateAll assigned into a sorting order. A panel that starts two
    // QueueSteps after the first queue begins two OrderSteps above its sortingOrder.
    return sortingOrder + (startingRenderQueue - FirstAutomaticQueue) / QueueStep * OrderStep;
}

int Panel::GetOrderBeside(bool inFront) const {
    if (!inFront) return GetFirstOrder() - OrderStep / 2;
    // With PanelOrder::Automatic, the next panel may begin one step above this panel's last draw call. So a figure in
    // front of this panel gets the order halfway between that draw call and the next panel.
    const int steps = order == PanelOrder::Automatic ? std::max(0, int(draws.size()) - 1) : int(draws.size());
    // With three draw calls, an automatic panel gives 2.5 steps, between its last draw call at 2
    // and a next panel at 3. The other orders give 3.5 steps, which is also in front of the
    // outlines at 3.
    return GetFirstOrder() + OrderStep * steps + OrderStep / 2;
}

// True if this panel is in front of `other`: the greater sorting layer wins, then the greater
// order, queue, depth and id. A panel is not before itself, so this can serve as a sort's
// comparison, with the frontmost panel first.
bool Panel::IsBefore(const Panel& other) const {
    const auto place = [](const Panel& panel) {
        return std::tuple(panel.sortingLayer, panel.sortingOrder, panel.startingRenderQueue, panel.depth,
                          panel.GetId());
    };
    return place(*this) > place(other);
}

void Panel::SetClipping(PanelClipping wanted) {
    if (clipping == wanted) return;
    clipping = wanted;
    RegionChanged(false);
}

void Panel::SetBaseClipRegion(glm::vec4 region) {
    // Negative sizes become 0 before the comparison, so setting the same negative size twice
    // counts as no change the second time.
    region.z = std::max(region.z, 0.0f), region.w = std::max(region.w, 0.0f);
    if (baseRegion == region) return;
    baseRegion = region;
    RegionChanged(true);
}

void Panel::SetClipOffset(glm::vec2 offset) {
    if (clipOffset == offset) return;
    clipOffset = offset;
    RegionChanged(true);
}

void Panel::SetClipSoftness(glm::vec2 wanted) {
    if (softness == wanted) return;
    softness = wanted;
    RegionChanged(false);
}

void Panel::RegionChanged(bool moved) {
    // All panels share this version, so each of them collects its clip regions again in its next
    // PlaceDraws. Nested panels need this, as they are also clipped by the panels above them.
    ++regionVersion;
    ShapeChanged();
    if (moved) clipMoved(*this);
}

// Returns the centre in x and y and half the size in z and w: a region of {10, 0, 200, 100} gives
// {10, 0, 100, 50}.
glm::vec4 Panel::GetDrawClipRange() const {
    const glm::vec4 region = GetFinalClipRegion();
    return {region.x, region.y, region.z * 0.5f, region.w * 0.5f};
}

// The panel's region. Without clipping, this is the whole screen, so that widgets can be anchored to the screen's
// edges.
Rect Panel::GetLocalRect() const {
    const glm::vec4 region = GetFinalClipRegion();
    if (clipping != PanelClipping::None)
        return {region.x - region.z * 0.5f, region.y - region.w * 0.5f, region.z, region.w};
    const UIRoot* root = UIRoot::FindAbove(GetNode());
    if (!root) return {region.x - region.z * 0.5f, region.y - region.w * 0.5f, region.z, region.w};
    const glm::vec2 screen = glm::vec2(Screen::Size()) * root->GetPixelSize();
    const glm::mat4 place = WidgetSpace::Between(GetNode(), &root->GetNode());
    // Converts the screen's edges, which lie around the root's origin, into the panel's space by
    // undoing its offset and scale. Rotation isn't considered. If the screen is 800 units wide and
    // the panel is at x = 100 with scale 2, the edges are (-400 - 100) / 2 = -250 and (400 - 100)
    // / 2 = 150.
    const glm::vec2 low = (-screen * 0.5f - glm::vec2(place[3])) / glm::vec2(place[0][0], place[1][1]);
    const glm::vec2 high = (screen * 0.5f - glm::vec2(place[3])) / glm::vec2(place[0][0], place[1][1]);
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

Rect Panel::GetAnchorArea() const {
    const Rect area = GetLocalRect();
    if (!softBorderPadding || !Clips()) return area;
    return {area.x + softness.x, area.y + softness.y, area.width - 2 * softness.x, area.height - 2 * softness.y};
}

void Panel::SetRect(const Rect& area) {
    if (clipping == PanelClipping::None) return;
    // Takes out the parts of the centre that the node's position and the clip offset already
    // supply. With the area's centre at 100, the node at 30 and an offset of 20, the base region's
    // centre becomes 50. With anchorOffset, the clip offset isn't taken out.
    const glm::vec2 center =
        area.Center() - glm::vec2(GetNode().GetLocalPosition()) - (anchorOffset ? glm::vec2(0) : clipOffset);
    SetBaseClipRegion({center, std::max(area.width, 0.0f), std::max(area.height, 0.0f)});
}

// The point must lie inside this panel's region and that of every clipping panel above it. Points
// exactly on an edge count as inside.
bool Panel::Shows(glm::vec3 worldPoint) const {
    for (const Panel* panel = this; panel; panel = panel->GetPanelAbove()) {
        if (!panel->Clips()) continue;
        const glm::vec4 range = panel->GetDrawClipRange();
        const glm::vec3 local = panel->GetNode().ToLocal(worldPoint);
        if (std::abs(local.x - range.x) > range.z || std::abs(local.y - range.y) > range.w) return false;
    }
    return true;
}

Panel* Panel::GetPanelAbove() const {
    return GetNode().GetParent() ? GetNode().GetParent()->GetAbove<Panel>() : nullptr;
}

// Collects the regions of the nearest two clipping panels, beginning with this one; those further
// up are left out. The span points into this panel's own `clips`, so the next call overwrites it.
// PlaceDraws calls this just to refill that array.
std::span<const ClipRect> Panel::GetClips() const {
    clipCount = 0;
    for (const Panel* panel = this; panel && clipCount < 2; panel = panel->GetPanelAbove())
        if (panel->Clips()) clips[clipCount++] = Figures::ClipOf(*panel);
    return {clips, size_t(clipCount)};
}

void Panel::SetAlpha(float value) {
    if (alpha == value) return;
    alpha = value;
    AlphaChanged();
}

// Moves `content` so that its widgets lie within the panel, inside the soft border if the panel
// clips. Returns whether it moved anything; content without bounds stays where it is.
bool Panel::KeepInside(Node& content) {
    const Bounds bounds = WidgetSpace::BoundsBelow(content, &GetNode());
    if (bounds.IsEmpty()) return false;
    Rect area = GetLocalRect();
    if (Clips())
        area = {area.x + softness.x, area.y + softness.y, area.width - 2 * softness.x, area.height - 2 * softness.y};
    const glm::vec2 offset =
        WidgetSpace::OffsetInto(area, {bounds.min.x, bounds.min.y, bounds.Size().x, bounds.Size().y});
    if (offset == glm::vec2(0)) return false;
    // The offset is in the panel's space. The 3x3 part of the matrix turns and scales it into the
    // world without adding the panel's position.
    content.SetPosition(content.GetPosition() + glm::mat3(GetNode().GetMatrix()) * glm::vec3(offset, 0));
    return true;
}

void Panel::OnEnabled() {
    UIRect::OnEnabled();
    Running().push_back(this);
    depthsChanged = true;
    ++regionVersion;
    membersChanged = true;
    if (Panel* above = GetPanelAbove()) above->MembersChanged();  // `above` no longer draws this panel's widgets
}

void Panel::OnDisabled() {
    UIRect::OnDisabled();
    std::erase(Running(), this);
    ++regionVersion;
    // The widgets must let go of this panel and its draw calls before these return to the pool,
    // where another panel may take them. The list is emptied first, so nothing that ChangeDraw
    // sets off can alter it during the loop.
    for (UIWidget* widget : std::exchange(widgets, {})) {
        if (!widget) continue;
        widget->drawnBy = nullptr;
        widget->ChangeDraw(nullptr);
    }
    drawn.clear();
    for (const Ref<PanelDraw>& draw : draws) GiveBack(draw);
    draws.clear();
    GiveBack(outlines);
    outlines = nullptr;
}

void Panel::OnParentChanged() {
    UIRect::OnParentChanged();
    // The node may now be below other clipping panels, so the clip regions must be collected
    // again.
    ++regionVersion;
}

void Panel::KeepSpareDraws(bool keep) {
    keepsSpares = keep;
    if (keep) return;
    for (const Ref<PanelDraw>& draw : std::exchange(Objects().spare, {}))
        if (draw) draw->GetNode().DestroyNow();
}

// Puts null in the widget's place instead of erasing it, because Update may be walking through the
// list by index. The raised flag makes Update regroup before it fills meshes, so `drawn` no longer
// holds the widget by then.
void Panel::Forget(UIWidget& widget) {
    membersChanged = true;
    std::replace(widgets.begin(), widgets.end(), &widget, static_cast<UIWidget*>(nullptr));
}

void Panel::Invalidate(bool allBelow) {
    membersChanged = true;
    UIRect::Invalidate(allBelow);
}

// Does at once for this panel what UpdateAll does for all of them, but keeps the starting queue it
// has and leaves the outlines alone.
void Panel::Rebuild() {
    membersChanged = true;
    Update();
    PlaceDraws();
    UIWidget::TellListeners();
}

const std::vector<UIWidget*>& Panel::GetWidgets() {
    if (membersChanged) Update();
    return widgets;
}

// Collects this panel's widgets in tree order, but not the widgets of nested panels.
void Panel::Gather() {
    widgets.clear();
    const Material* letters = Font::GetMaterial().Get();
    auto visit = [this, letters](auto& self, const Node& node) -> void {
        for (Component* component : node.GetComponents()) {
            if (!component->IsRunning() || !component->GetType().Is(UIWidget::type)) continue;
            UIWidget* widget = static_cast<UIWidget*>(component);
            // The position in the tree, before sorting. Arrange uses it to order widgets of equal
            // depth.
            widget->treeOrder = int(widgets.size());
            // While a text was hidden, the font's texture may have been cleared and filled again. The text's letters
            // may then be at other places in the texture.
            if (widget->drawnBy != this && widget->seenMaterial == letters) widget->changed = true;
            widget->drawnBy = this;
            widget->FitCollider();
            widgets.push_back(widget);
        }
        // A child with a panel ends the walk along its whole branch. This panel's own node isn't
        // tested, since the walk starts there.
        for (const Node* child : node.GetChildren())
            if (child->IsActiveInScene() && !child->Get<Panel>()) self(self, *child);
    };
    visit(visit, GetNode());
}

// Sorts the widgets by depth. Groups widgets of the same depth by material, so that they need fewer draw calls.
void Panel::Arrange() {
    std::stable_sort(widgets.begin(), widgets.end(), [](UIWidget* a, UIWidget* b) {
        return a->depth != b->depth ? a->depth < b->depth : a->treeOrder < b->treeOrder;
    });
    // Ranks materials in the order in which they first appear at one depth. Widgets with materials
    // A, B, A get the ranks 0, 1, 0 and become A, A, B, which needs two draw calls instead of
    // three. Widgets that must be drawn in a certain order despite different materials therefore
    // need different depths.
    std::vector<const Material*> met;
    for (size_t first = 0, last; first < widgets.size(); first = last) {
        met.clear();
        for (last = first; last < widgets.size() && widgets[last]->depth == widgets[first]->depth; ++last) {
            auto known = std::find(met.begin(), met.end(), widgets[last]->seenMaterial);
            widgets[last]->materialRank = int(known - met.begin());
            if (known == met.end()) met.push_back(widgets[last]->seenMaterial);
        }
        if (met.size() > 1)
            std::stable_sort(widgets.begin() + ptrdiff_t(first), widgets.begin() + ptrdiff_t(last),
                             [](UIWidget* a, UIWidget* b) { return a->materialRank < b->materialRank; });
    }
}

// Makes one draw call from each run of neighbours in `drawn` with the same material and
// mPiriorityLayerIndex. Materials A, A, B, A give three draw calls, which begin at 0, 2 and 3.
// Widgets that show nothing are left out first, so they don't split a run.
void Panel::Group() {
    drawn.clear();
    for (UIWidget* widget : widgets) {
        if (widget->seenMaterial && !widget->shape.points.empty() && widget->seenAlpha > Invisible)
            drawn.push_back(widget);
        else
            widget->ChangeDraw(nullptr);
    }
    size_t count = 0;
    for (size_t first = 0, last; first < drawn.size(); first = last, ++count) {
        const UIWidget& begin = *drawn[first];
        for (last = first + 1; last < drawn.size(); ++last)
            if (drawn[last]->seenMaterial != begin.seenMaterial ||
                drawn[last]->mPiriorityLayerIndex != begin.mPiriorityLayerIndex)
                break;
        // Draw calls are reused by position. An entry is null if it is new or its object is gone;
        // both cases take one from the pool.
        if (count == draws.size()) draws.emplace_back();
        if (!draws[count]) {
            draws[count] = TakeDraw();
            draws[count]->placed = false;  // a reused PanelDraw still stands where its last panel was
        }
        PanelDraw& draw = *draws[count];
        draw.panel = this;
        draw.first = first, draw.count = last - first;
        draw.stale = true;
        draw.SetSharedMaterial(const_cast<Material*>(begin.seenMaterial));
        for (size_t i = first; i < last; ++i) drawn[i]->ChangeDraw(&draw);
    }
    for (size_t i = count; i < draws.size(); ++i) GiveBack(draws[i]);
    draws.resize(count);
}

// Writes the corners of the widgets from `first` to `first + count` in `drawn` into one mesh, in
// the panel's space. Relies on Group having set that range and on shapes that consist of quads,
// four corners each.
void Panel::FillDraw(PanelDraw& draw) {
    draw.stale = false;
    Mesh& mesh = draw.GetOwnMesh();
    size_t corners = 0;
    for (size_t i = draw.first; i < draw.first + draw.count; ++i) corners += drawn[i]->shape.points.size();
    mesh.vertices.resize(corners);
    mesh.uvs.resize(corners);
    mesh.colors.resize(corners);
    size_t at = 0;
    for (size_t i = draw.first; i < draw.first + draw.count; ++i) {
        const UIWidget& widget = *drawn[i];
        const WidgetShape& shape = widget.shape;
        const glm::vec3 x(widget.place[0]), y(widget.place[1]), origin(widget.place[3]);
        // Uses 0 to 256 rather than 0 to 255, so that the shift by 8 keeps full alpha exact: 255 *
        // 256 >> 8 is 255. An alpha of 0.5 gives 128, and 255 becomes 127.
        const int opacity = int(std::clamp(widget.seenAlpha, 0.0f, 1.0f) * 256 + 0.5f);
        for (size_t corner = 0; corner < shape.points.size(); ++corner, ++at) {
            mesh.vertices[at] = origin + x * shape.points[corner].x + y * shape.points[corner].y;
            mesh.uvs[at] = shape.places[corner];
            mesh.colors[at] = shape.colors[corner];
            mesh.colors[at].a = uint8_t(mesh.colors[at].a * opacity >> 8);
        }
    }
    std::vector<int32_t>& triangles = mesh.Triangles();
    // A quad's indices depend only on its number, so the existing ones stay. Growing from three
    // quads to five writes only quads 3 and 4; quad 3 gets 12, 13, 14, 12, 14, 15. With fewer
    // quads, the resize is enough.
    const size_t known = triangles.size() / 6;
    triangles.resize(corners / 4 * 6);
    for (size_t quad = known; quad < corners / 4; ++quad) {
        const int32_t first = int32_t(quad * 4);
        std::copy_n(std::initializer_list<int32_t>{first, first + 1, first + 2, first, first + 2, first + 3}.begin(), 6,
                    &triangles[quad * 6]);
    }
    mesh.MarkChanged();
}

void Panel::Update() {
    // Clears the flag before the work begins. If a widget is disabled meanwhile, Forget raises it
    // again, and the test after the loop sees that.
    const bool gathered = std::exchange(membersChanged, false);
    if (gathered) Gather();
    bool arrange = gathered;
    const Node& node = GetNode();
    float pixel = 0;  // the size of a screen pixel, looked up when first needed
    for (size_t i = 0; i < widgets.size(); ++i) {
        UIWidget* widget = widgets[i];
        if (!widget) continue;  // null if the widget was disabled during this loop
        bool stale = false;
        const Material* material = widget->GetMaterial();
        if (material != widget->seenMaterial) {
            widget->seenMaterial = material;
            widget->changed = arrange = true;
        }
        if (widget->changed) {
            // Settle runs before the flag is cleared, so changes that it makes itself are covered
            // by this fill. A change raised during Fill stays for the next update.
            widget->Settle();
            widget->changed = false;
            const bool wasEmpty = widget->shape.points.empty();
            widget->shape.Clear();
            if (material) widget->Fill(widget->shape);
            // Empty shapes get no draw call, so the groups change when a shape becomes empty or
            // stops being empty. The same goes for crossing the Invisible limit below.
            if (wasEmpty != widget->shape.points.empty()) arrange = true;
            stale = true;
        }
        if (const float seen = widget->GetFinalAlpha(); seen != widget->seenAlpha) {
            if ((seen > Invisible) != (widget->seenAlpha > Invisible)) arrange = true;
            widget->seenAlpha = seen;
            stale = true;
        }
        if (!material) {
            widget->seenPose = 0;  // so that the widget is placed as soon as it has a material
        } else if (const uint32_t pose = widget->GetNode().GetPoseVersion(); pose != widget->seenPose || gathered) {
            // After gathering, even an unchanged pose is handled again, because the widget may
            // have come from another panel and its place is relative to this one.
            widget->seenPose = pose;
            glm::mat4 place = WidgetSpace::Between(widget->GetNode(), &node);
            const bool plain = place[0][0] == 1 && place[1][1] == 1;  // false if the widget is scaled or turned
            if (plain && widget->IsSharp()) {
                if (pixel == 0) pixel = PixelSizeAt(node);
                // Moves the origin to whole screen pixels, measured from the panel's origin. With
                // a pixel size of 0.5, 10.3 becomes round(20.6) * 0.5 = 10.5.
                place[3] = glm::vec4(glm::round(glm::vec2(place[3]) / pixel) * pixel, place[3].z, 1);
            }
            // If the panel moves together with its widgets, their relative places stay the same
            // and the mesh needn't be filled again; PlaceDraws moves the draw call instead.
            if (place != widget->place) stale = true;
            widget->place = place;
        }
        if (stale && widget->draw) widget->draw->stale = true;
    }
    // A draw call that is gone or has lost its material forces a regrouping, which replaces it.
    // The last loop can therefore use each entry without a null check.
    for (const Ref<PanelDraw>& draw : draws)
        if (!draw || !draw->GetMaterial()) arrange = true;
    // Null entries must go before sorting, since Arrange and Group read every widget.
    if (arrange || membersChanged) {
        std::erase(widgets, nullptr);
        Arrange();
        Group();
    }
    for (const Ref<PanelDraw>& draw : draws)
        if (draw->stale) FillDraw(*draw);
}

// Gives the draw calls their order, their pose in the world and their clip region.
void Panel::PlaceDraws() {
    const uint32_t pose = GetNode().GetPoseVersion();
    const bool moved = pose != poseSeen || regionSeen != regionVersion;
    if (pose != poseSeen && Clips()) ++regionVersion;  // nested panels must update their clipping, too
    poseSeen = pose;
    // Stored after the version may have been raised above, so this panel doesn't react to its own
    // change. Panels later in the list follow in the same pass, earlier ones in the next.
    regionSeen = regionVersion;
    if (moved) GetClips();
    // With these two orders, all draw calls of the panel share one render queue, and only the
    // sorting order can separate them.
    const int queueStep = order == PanelOrder::SortingOrder || order == PanelOrder::Explicit ? 0 : QueueStep;
    for (size_t i = 0; i < draws.size(); ++i) {
        PanelDraw& draw = *draws[i];
        const int queue = startingRenderQueue + queueStep * int(i), sorting = GetFirstOrder() + GetOrderStep() * int(i);
        if (draw.renderQueue != queue || draw.GetOrder() != sorting || draw.GetSortingLayer() != sortingLayer) {
            draw.renderQueue = queue;
            draw.SetOrder(sorting);
            draw.SetSortingLayer(sortingLayer);
            for (size_t w = draw.first; w < draw.first + draw.count; ++w) drawn[w]->TellDrawChanged();
        }
        if (draw.GetNode().GetLayer() != GetNode().GetLayer()) draw.GetNode().SetLayer(GetNode().GetLayer());
        if (const Ref<Texture> mask = Clips() ? clipTexture : nullptr; draw.clipTexture != mask)
            draw.clipTexture = mask;
        // A draw call fresh from the pool must be placed even if the panel stands still.
        if (moved || !draw.placed) Place(draw, {clips, size_t(clipCount)});
    }
}

// Draws outlines around the rectangles whose `debug` is set, for debugging layouts. The outlines are in front of
// everything else in the panel.
void Panel::DrawOutlines() {
    std::vector<const UIRect*> outlined;
    if (debug) outlined.push_back(this);
    for (const UIWidget* widget : widgets)
        if (widget && widget->debug) outlined.push_back(widget);
    if (outlined.empty()) {
        if (outlines) GiveBack(std::exchange(outlines, nullptr));
        return;
    }
    if (!outlines) outlines = TakeDraw();
    outlines->SetSharedMaterial(UIWidget::GetPlainMaterial());
    outlines->SetSortingLayer(sortingLayer);
    // One step after the last draw call, which has the number draws.size() - 1.
    outlines->SetOrder(GetFirstOrder() + OrderStep * int(draws.size()));
    outlines->renderQueue = startingRenderQueue + QueueStep * int(draws.size());
    Mesh& mesh = outlines->GetOwnMesh();
    // The mesh may still hold the last frame's outlines or, if the draw call came from the pool,
    // another panel's widgets.
    mesh.Clear();
    for (const UIRect* rect : outlined) {
        const glm::mat4 place = WidgetSpace::Between(rect->GetNode(), &GetNode());
        const std::array<glm::vec3, 4> corners = rect->GetLocalCorners();
        for (size_t i = 0; i < 4; ++i) {
            const glm::vec2 from(place * glm::vec4(corners[i], 1)), to(place * glm::vec4(corners[(i + 1) % 4], 1));
            // Each edge becomes a bar 2 units thick that reaches 1 unit past both ends, so the
            // corners close. An edge from (0, 0) to (100, 0) starts at (-1, -1) and measures 102
            // by 2.
            const glm::vec2 low = glm::min(from, to) - 1.0f, size = glm::abs(to - from) + 2.0f;
            mesh.AddRect({low.x, low.y, size.x, size.y}, {0, 0, 1, 1}, Color32(255, 0, 160));
        }
    }
    mesh.MarkChanged();
    outlines->GetNode().SetLayer(GetNode().GetLayer());
    // Passes no clip regions, so outlines also show where the panel would cut off its widgets.
    Place(*outlines, {});
}

void Panel::Place(PanelDraw& draw, std::span<const ClipRect> region) const {
    draw.placed = true;
    draw.SetClips(region);
    Node& object = draw.GetNode();
    // The mesh is in the panel's space, so the draw call takes the panel's pose in the world.
    // Setting it as the local pose relies on the holder node staying at the origin, unturned and
    // unscaled.
    object.SetLocalPosition(GetNode().GetPosition());
    object.SetLocalRotation(GetNode().GetRotation());
    object.SetLocalScale(GetNode().GetScale());
}

void Panel::UpdateWidgets(bool drawAll) {
    for (Panel* panel : GetAll()) {
        if (drawAll)
            for (UIWidget* widget : panel->widgets)
                if (widget) widget->changed = true;
        panel->Update();
    }
}

void Panel::UpdateAll() {
    UIRoot::UpdateAll();
    UIRect::FollowAnchors();
    // screenSeen starts at 0, so the first pass also fills every widget.
    UpdateWidgets(std::exchange(screenSeen, Screen::Size()) != Screen::Size());
    // Clearing the texture moves letters that are already in meshes, so all widgets are filled a
    // second time, not just those that lacked letters.
    if (Font::ResetFullTexture()) UpdateWidgets(true);  // some letters had no room in the texture
    int nextQueue = FirstAutomaticQueue;
    for (Panel* panel : GetAll()) {
        if (panel->order == PanelOrder::Automatic) {
            panel->startingRenderQueue = nextQueue;
            // A panel without draw calls still takes one step, so automatic panels don't share a
            // starting queue. Panels with 2, 0 and 1 draw calls begin at steps 0, 2 and 3.
            nextQueue += QueueStep * int(std::max<size_t>(panel->draws.size(), 1));
        }
        panel->PlaceDraws();
        panel->DrawOutlines();
    }
    // Comes after the loop, so that listeners find every panel with its final order and place.
    UIWidget::TellListeners();
}
