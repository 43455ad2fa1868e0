/*
 * Works out one Place (render queue, sorting order and layer) for a component's renderers, and
 * writes it to them only when it differs from what was applied last. CheckSetting settles which
 * widget to listen to and then calls OnDrawCallChanged, which the widget's event also calls. That
 * function gets a place from FindPlace or FixedPlace and hands it to the subclass's Apply. The
 * renderer list is a snapshot, so renderers added later are left alone until the list is collected
 * again.
 */
#include "ui/render/VtUIOrderSetting.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIWidget.h"

ENUM_VALUES(eSettingType, {"None", 0}, {"OnlyValue", 1}, {"Panel_Back", 2}, {"Panel_Front", 3}, {"Widget_Back", 4},
            {"Widget_Front", 5})
DESCRIBE(VtUIOrderSetting, Component, FIELD(m_SettingType), FIELD(m_Panel), FIELD(m_Widget),
         FIELD(m_OnlyValueRenderQueue))
DESCRIBE(VtUISortingOrderSetting, VtUIOrderSetting, FIELD(m_OnlyValueSortingOrder), FIELD(m_AddSortingOrder))
DESCRIBE_EMPTY(VtUIRenderQueueSetting, VtUIOrderSetting)

void VtUIOrderSetting::OnCreated() {
    if (!m_Widget) m_Widget = GetAbove<UIWidget>();
    UpdateRenderer();
}

bool VtUIOrderSetting::IsValid() const {
    if (IsByPanel()) return bool(m_Panel);
    if (IsByWidget()) return bool(m_Widget);
    return m_SettingType == eSettingType::OnlyValue;
}

// Keeps at most one subscription: the old widget's handler is removed before the new one is added.
// A null widget just unsubscribes, as OnDisabled does.
void VtUIOrderSetting::FollowWidget(const Ref<UIWidget>& widget) {
    if (m_Current_Widget == widget) return;
    if (m_Current_Widget) m_Current_Widget->OnDrawChanged().Remove({this, &VtUIOrderSetting::OnDrawCallChanged});
    m_Current_Widget = widget;
    if (widget) widget->OnDrawChanged().Add({this, &VtUIOrderSetting::OnDrawCallChanged});
}

void VtUIOrderSetting::CheckSetting() {
    FollowWidget(IsByWidget() && IsRunning() ? m_Widget : nullptr);
    OnDrawCallChanged();
}

void VtUIOrderSetting::OnDrawCallChanged() {
    // The flag is cleared as it is read, so one request causes one search. ForgetApplied is needed
    // too, or Apply could find the place unchanged and skip the newly found renderers.
    if (std::exchange(IsUpdateRenderer, false)) {
        UpdateRenderer();
        ForgetApplied();
    }
    if (m_ChildRendererList.empty() || m_SettingType == eSettingType::None) return;
    // A missing panel or an undrawn widget also ends up at FixedPlace, just like OnlyValue.
    const std::optional<Place> place = m_SettingType == eSettingType::OnlyValue ? std::nullopt : FindPlace();
    Apply(place ? *place : FixedPlace());
}

std::optional<VtUIOrderSetting::Place> VtUISortingOrderSetting::FindPlace() const {
    // Half a step puts the renderers between two draw calls whose orders are a whole step apart.
    constexpr int half = Panel::OrderStep / 2;
    if (IsByPanel()) {
        if (!m_Panel) return std::nullopt;
        return Place{m_Panel->startingRenderQueue, m_Panel->GetOrderBeside(Side() > 0), m_Panel->sortingLayer};
    }
    const PanelDraw* draw = m_Widget ? m_Widget->GetDraw() : nullptr;
    if (!draw) return std::nullopt;
    return Place{draw->GetRenderQueue(), draw->GetOrder() + Side() * half, draw->GetSortingLayer()};
}

VtUIOrderSetting::Place VtUISortingOrderSetting::FixedPlace() const {
    // Keeps the layer applied last, so losing the panel or the widget doesn't move the renderers
    // to another layer. An unknown name gives the UI layer.
    const std::optional<int64_t> layer = TypeOf<SortingLayer>().ValueOf(m_Current_SortingLayerName);
    return {m_OnlyValueRenderQueue, m_OnlyValueSortingOrder, SortingLayer(layer.value_or(int64_t(SortingLayer::UI)))};
}

void VtUISortingOrderSetting::Apply(const Place& place) {
    if (place.queue != m_Current_RenderQueue) {
        for (const Ref<Renderer>& renderer : m_ChildRendererList)
            if (renderer) renderer->renderQueue = place.queue;
        m_Current_RenderQueue = place.queue;
    }
    // The offset applies to fixed places too: the default order 20000 with an offset of 5 gives
    // 20005.
    const int order = place.order + m_AddSortingOrder;
    const char* layer = TypeOf<SortingLayer>().NameOf(int64_t(place.layer));
    if (order == m_Current_SortingOrder && layer == m_Current_SortingLayerName) return;
    for (const Ref<Renderer>& renderer : m_ChildRendererList) {
        if (!renderer) continue;
        renderer->SetSortingLayer(place.layer);
        renderer->SetOrder(order);
    }
    m_Current_SortingOrder = order;
    m_Current_SortingLayerName = layer;
    // The fields are updated first, so a listener that reads Current_SortingOrder gets the new
    // value.
    OnChangeSortingOrder(m_Current_SortingLayerName, order);
}

void VtUISortingOrderSetting::ForgetApplied() {
    m_Current_RenderQueue = m_Current_SortingOrder = -1;
    m_Current_SortingLayerName = VtSortingLayer::UI;
}

void VtUISortingOrderSetting::SortingOrderReSet(bool updateRenderer) {
    if (updateRenderer) IsUpdateRenderer = true;
    // This also puts the remembered layer back to UI, which FixedPlace then uses.
    ForgetApplied();
    OnDrawCallChanged();
}

void VtUISortingOrderSetting::UpdateRenderer() {
    // If the function returns null, the list is emptied, and OnDrawCallChanged does nothing until
    // a later search finds renderers.
    const Node* target = GetUpdateRendererTarget ? GetUpdateRendererTarget() : &GetNode();
    if (target)
        CollectingRenderers(*target);
    else
        m_ChildRendererList.clear();
}

void VtUISortingOrderSetting::CollectingRenderers(const Node& target) {
    const std::vector<Renderer*> found = target.GetAllBelow<Renderer>(true);
    m_ChildRendererList.assign(found.begin(), found.end());
}

std::optional<VtUIOrderSetting::Place> VtUIRenderQueueSetting::FindPlace() const {
    constexpr int half = Panel::QueueStep / 2;
    if (IsByPanel()) {
        if (!m_Panel) return std::nullopt;
        // The front is half a step past one whole step per draw call. With 3 draw calls, it is 3.5
        // steps above startingRenderQueue, and the back is half a step below startingRenderQueue.
        const int queue = Side() < 0 ? -half : Panel::QueueStep * int(m_Panel->GetDraws().size()) + half;
        return Place{m_Panel->startingRenderQueue + queue,
                     m_Panel->GetOrderStep() ? m_Panel->GetOrderBeside(Side() > 0) : m_Panel->sortingOrder,
                     m_Panel->sortingLayer};
    }
    const PanelDraw* draw = m_Widget ? m_Widget->GetDraw() : nullptr;
    if (!draw) return std::nullopt;
    return Place{draw->GetRenderQueue() + Side() * half, draw->GetOrder(), draw->GetSortingLayer()};
}

void VtUIRenderQueueSetting::Apply(const Place& place) {
    if (place.queue == m_Current_RenderQueue) return;
    for (const Ref<Renderer>& renderer : m_ChildRendererList) {
        if (!renderer) continue;
        renderer->renderQueue = place.queue;
        renderer->SetOrder(place.order);  // renderers are sorted by order first, then by renderQueue
    }
    m_Current_RenderQueue = place.queue;
}

void VtUIRenderQueueSetting::RenderQueueReSet() {
    ForgetApplied();
    OnDrawCallChanged();
}

void VtUIRenderQueueSetting::CollectingRenderers(const Node& target) {
    const std::vector<Renderer*> found = target.GetAllBelow<Renderer>();
    m_ChildRendererList.assign(found.begin(), found.end());
}
