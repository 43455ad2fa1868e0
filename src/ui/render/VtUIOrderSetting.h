// Sorts non-widget renderers (effects, figures) behind or in front of a panel or a widget, and keeps them there when
// the panel's draw calls change.
//
// Use VtUISortingOrderSetting for panels that give each draw call a sorting order of its own, and
// VtUIRenderQueueSetting for all other panels.
#pragma once

#include "core/scene/VtSortingLayer.h"
#include "engine/gfx/Renderer.h"

class Panel;
class UIWidget;

enum class eSettingType : int32_t {
    None = 0,
    OnlyValue = 1,  // fixed values
    Panel_Back = 2,
    Panel_Front = 3,
    Widget_Back = 4,
    Widget_Front = 5
};
ENUM_TYPE(eSettingType)

class VtUIOrderSetting : public Component {
    CLASS_TYPE(VtUIOrderSetting)

public:
    eSettingType m_SettingType = eSettingType::Panel_Front;
    Ref<Panel> m_Panel;
    Ref<UIWidget> m_Widget;  // defaults to the nearest widget, on this node or above
    int32_t m_OnlyValueRenderQueue;
    // If true, the next CheckSetting searches for the renderers again.
    bool IsUpdateRenderer = false;

    // Whether the setting is complete. For example, Panel_Back needs m_Panel.
    bool IsValid() const;
    // Applies the drawing order if it has changed. This runs every frame; call it to apply a change at once.
    void CheckSetting();
    void OnDrawCallChanged();
    virtual void UpdateRenderer() { CollectingRenderers(GetNode()); }
    virtual void CollectingRenderers(const Node& target) = 0;
    bool IsHaveChildRenderer() const { return !m_ChildRendererList.empty(); }

protected:
    explicit VtUIOrderSetting(int32_t onlyValueRenderQueue) : m_OnlyValueRenderQueue(onlyValueRenderQueue) {}

    static constexpr int AboveAllPanels = 20000;  // a sorting order
    struct Place {
        int queue, order;
        SortingLayer layer;
    };
    // Finds the place directly behind or in front of m_Panel or m_Widget, as m_SettingType says. Returns nullopt if the
    // panel is missing or the widget isn't drawn.
    virtual std::optional<Place> FindPlace() const = 0;
    virtual Place FixedPlace() const = 0;
    virtual void Apply(const Place& place) = 0;
    virtual void ForgetApplied() = 0;
    bool IsByPanel() const {
        return m_SettingType == eSettingType::Panel_Back || m_SettingType == eSettingType::Panel_Front;
    }
    bool IsByWidget() const {
        return m_SettingType == eSettingType::Widget_Back || m_SettingType == eSettingType::Widget_Front;
    }
    int Side() const {
        return m_SettingType == eSettingType::Panel_Back || m_SettingType == eSettingType::Widget_Back ? -1 : 1;
    }

    void OnCreated() override;
    void OnEnabled() override { CheckSetting(); }
    void OnFirstFrame() override { CheckSetting(); }
    void OnBeforeDraw() override { CheckSetting(); }  // by now, panels have made their draw calls
    void OnDisabled() override { FollowWidget(nullptr); }

    std::vector<Ref<Renderer>> m_ChildRendererList;

private:
    void FollowWidget(const Ref<UIWidget>& widget);

    Ref<UIWidget> m_Current_Widget;  // this component listens to the widget's OnDrawChanged event
};

class VtUISortingOrderSetting final : public VtUIOrderSetting {
    CLASS_TYPE(VtUISortingOrderSetting)

public:
    VtUISortingOrderSetting() : VtUIOrderSetting(3000) {}

    int32_t m_OnlyValueSortingOrder = AboveAllPanels;
    int32_t m_AddSortingOrder = 0;
    // Fires after a new layer or order is applied.
    Event<const std::string&, int> OnChangeSortingOrder;
    // Returns the node whose renderers are sorted. If no function is set, the renderers of this component's node are
    // sorted.
    std::function<Node*()> GetUpdateRendererTarget;

    int Current_SortingOrder() const { return m_Current_SortingOrder; }
    const std::string& Current_SortingLayerName() const { return m_Current_SortingLayerName; }
    // Reapplies the order, optionally searching for the renderers again.
    void SortingOrderReSet(bool updateRenderer);

    void UpdateRenderer() override;
    void CollectingRenderers(const Node& target) override;

protected:
    std::optional<Place> FindPlace() const override;
    Place FixedPlace() const override;
    void Apply(const Place& place) override;
    void ForgetApplied() override;

private:
    int m_Current_RenderQueue = -1;
    int m_Current_SortingOrder = -1;
    std::string m_Current_SortingLayerName = VtSortingLayer::UI;
};

class VtUIRenderQueueSetting final : public VtUIOrderSetting {
    CLASS_TYPE(VtUIRenderQueueSetting)

public:
    VtUIRenderQueueSetting() : VtUIOrderSetting(20000) {}

    void RenderQueueReSet();
    void CollectingRenderers(const Node& target) override;

protected:
    std::optional<Place> FindPlace() const override;
    Place FixedPlace() const override { return {m_OnlyValueRenderQueue, AboveAllPanels, SortingLayer::UI}; }
    void Apply(const Place& place) override;
    void ForgetApplied() override { m_Current_RenderQueue = 0; }

private:
    int m_Current_RenderQueue = 0;
};
