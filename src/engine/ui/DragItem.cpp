#include "engine/ui/DragItem.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Template.h"
#include "engine/physics/Collider.h"
#include "engine/ui/Arrange.h"
#include "engine/ui/UIRoot.h"

ENUM_VALUES(DragStart, {"AnyMove", 0}, {"Sideways", 1}, {"UpOrDown", 2}, {"Hold", 3})
DESCRIBE(DragItem, Component, FIELD(startsBy), FIELD(holdSeconds), FIELD(cloneOnDrag))

Ref<Node> DragItem::dragLayer;

// Dragged items move to the node of this component, where no list clips them. The node needs a Panel.
class DragLayer final : public Component {
    CLASS_TYPE(DragLayer)

    void OnEnabled() override { DragItem::dragLayer = GetNode(); }
};
DESCRIBE_EMPTY(DragLayer, Component)

// Keeps an item's dragged clone at the finger. The clone is drawn a little higher, so that the finger doesn't hide it.
class FollowsFingertip final : public Component {
    CLASS_TYPE(FollowsFingertip)

public:
    static constexpr float Height = 40;  // how far above the finger the clone is drawn, in local units

    // The vector from the node to the finger, in the space of the node's parent.
    static glm::vec2 FindWay(const Node& node, const TouchPoint& touch) {
        const UICamera* camera = UICamera::FindForLayer(node.GetLayer());
        if (!camera) return glm::vec2(0);
        const glm::vec3 finger = camera->GetCamera().ScreenToWorld({touch.position, 0});
        return glm::vec2((node.GetParent() ? node.GetParent()->ToLocal(finger) : finger) - node.GetLocalPosition());
    }
};
DESCRIBE_EMPTY(FollowsFingertip, Component)

namespace {

std::vector<Ref<DragItem>>& Dragged() {
    static auto& all = *new std::vector<Ref<DragItem>>;
    return all;
}

std::shared_ptr<TouchPoint> CurrentTouch() {
    for (const auto& touch : Touch::GetAll())
        if (touch.get() == &Touch::Current()) return touch;
    return nullptr;
}

void SwitchColliders(const Node& node, bool on) {
    for (Collider* collider : node.GetAllBelow<Collider>(true)) collider->SetEnabled(on);
}

// Lays a list out again after it has lost or gained an item.
void Rearrange(const Ref<Node>& list) {
    if (Arranger* arranger = list ? list->Get<Arranger>() : nullptr) arranger->RepositionLater();
}

}  // namespace

const std::vector<Ref<DragItem>>& DragItem::GetDragged() { return Dragged(); }

void DragItem::OnDisabled() {
    if (dragging) StopDragging(nullptr);
}

void DragItem::OnPress(bool pressed) {
    // If the drag began by holding and the finger never moved, Touch doesn't call OnDragEnd.
    if (dragging && !pressed && touch.get() == &Touch::Current()) OnDragEnd();
    if (!IsRunning() || dragging) return;
    touch = pressed ? CurrentTouch() : nullptr;
    if (touch && startsBy == DragStart::Hold) Start(WaitForHold());
}

Routine DragItem::WaitForHold() {
    const std::shared_ptr<TouchPoint> held = touch;
    co_await RealSeconds(holdSeconds);
    if (touch == held && held->phase < TouchPoint::Phase::Ended && !held->dragging && held->pressed == &GetNode())
        StartDragging();
}

void DragItem::OnDragStart() {
    if (!IsRunning() || dragging) return;
    const glm::vec2 way = glm::abs(Touch::Current().totalDelta);
    if (startsBy == DragStart::Hold || (startsBy == DragStart::Sideways && way.x <= way.y) ||
        (startsBy == DragStart::UpOrDown && way.y <= way.x))
        return;
    touch = CurrentTouch();
    StartDragging();
}

void DragItem::StartDragging() {
    if (dragging || !touch) return;
    touch->click = TouchPoint::Click::None;
    if (!cloneOnDrag) {
        dragging = true;
        Dragged().push_back(this);
        OnDragDropStart();
        if (dragging) OnDragDropMove(glm::vec2(0));
        return;
    }
    Node* clone = MakeDraggingClone(GetNode().GetParent(), GetNode());
    if (!clone) return;
    DragItem& item = clone->GetOrAdd<DragItem>();
    item.isClone = item.dragging = true;
    item.cloneOnDrag = true;
    item.touch = std::exchange(touch, nullptr);
    item.touch->pressed = item.touch->dragged = clone;  // from now on the clone gets the touch's events
    Dragged().push_back(&item);
    item.OnClone(GetNode());
    item.OnDragDropStart();
    if (!clone->Get<FollowsFingertip>()) return;
    for (Node* part : clone->GetChildren())
        part->SetLocalPosition(part->GetLocalPosition() + glm::vec3(0, FollowsFingertip::Height, 0));
}

Node* DragItem::MakeDraggingClone(Node* parent, Node& source) {
    Node& clone = CopyNode(source, parent);
    clone.SetLocalPosition(source.GetLocalPosition());
    clone.SetLocalRotation(source.GetLocalRotation());
    clone.SetLocalScale(source.GetLocalScale());
    return &clone;
}

// Disables the item's colliders, so that the touch finds the node behind the item.
void DragItem::OnDragDropStart() {
    SwitchColliders(GetNode(), false);
    home = GetNode().GetParent();
    homeIndex = GetNode().GetIndex();
    if (dragLayer) GetNode().SetParent(dragLayer.Get());
    if (!isClone) Rearrange(home);
}

void DragItem::OnDrag(glm::vec2 delta) {
    if (!dragging || !touch || touch.get() != &Touch::Current()) return;
    if (isClone && Get<FollowsFingertip>()) return OnDragDropMove(FollowsFingertip::FindWay(GetNode(), *touch));
    const UIRoot* root = UIRoot::FindAbove(GetNode());
    OnDragDropMove(delta * (root ? root->GetPixelSize() : 1));
}

void DragItem::OnDragDropMove(glm::vec2 delta) {
    GetNode().SetLocalPosition(GetNode().GetLocalPosition() + glm::vec3(delta, 0));
}

void DragItem::OnDragEnd() {
    if (!dragging || touch.get() != &Touch::Current()) return;
    if (touch->phase == TouchPoint::Phase::Cancelled)
        StopDragging(nullptr);
    else
        StopDragging();
}

void DragItem::StopDragging(Node* surface) {
    if (!dragging) return;
    dragging = false;
    if (touch && touch->dragged == &GetNode()) touch->dragged = nullptr;
    const Ref<DragItem> self = this;
    OnDragDropRelease(surface);
    if (self) OnDragDropEnd();
    std::erase_if(Dragged(), [&](auto& item) { return !item || item == self; });
    if (!self) return;
    touch = nullptr;
    if (isClone) GetNode().Destroy();
}

void DragItem::OnDragDropRelease(Node*) {
    if (isClone) return;
    SwitchColliders(GetNode(), true);
    if (home && GetNode().GetParent() != home) {
        GetNode().SetParent(home.Get());
        GetNode().SetIndex(homeIndex);
    }
    Rearrange(home);
}

void DragItem::OnDragDropEnd() {}
