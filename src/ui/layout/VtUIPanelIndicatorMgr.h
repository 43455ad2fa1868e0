// Draws the player's eye to a widget: to a new entry of a list, or to what a tutorial wants touched.
//
//     if (VtUIPanelIndicatorMgr* indicators = VtUIPanelIndicatorMgr::Get())
//         indicators->SpawnIndicator(icon, eVtIndicatorOption::DespawnByTouch);
//
// All signs lie over one panel, that of their widgets, and are cut where it is. One for another panel removes them.
#pragma once

#include "ui/layout/VtUIIndicator.h"
#include "ui/widgets/VtUIPool.h"

class Panel;

// When a sign goes by itself, and whether it is seen beyond the edges of its widget's panel.
enum class eVtIndicatorOption : int32_t {
    None = 0,
    Normal = 1,
    DespawnByTouch = 2,
    DespawnByTargetInActive = 4,
    IgnorePanelClipping = 8
};
constexpr eVtIndicatorOption operator|(eVtIndicatorOption a, eVtIndicatorOption b) {
    return eVtIndicatorOption(int32_t(a) | int32_t(b));
}
enum class TArrowType : int32_t { TAP = 1, HOLD = 2, ARROW = 3, UI_DEFAULT = 4 };
enum class TArrowDirection : int32_t { LEFT = 1, RIGHT = 2 };

// How a tutorial points at something.
struct TIndicatorOption {
    TIndicatorOption();
    TArrowType ArrowType = TArrowType::TAP;
    TArrowDirection Arrowdirection = TArrowDirection::LEFT;
    float ArrowAngle = 0;      // degrees
    eTweenSelfState AniState;  // Loop
};

class VtUIPanelIndicatorMgr final : public Component {
    CLASS_TYPE(VtUIPanelIndicatorMgr)

public:
    // The one that a layout has brought, or null.
    static VtUIPanelIndicatorMgr* Get() { return m_instance.Get(); }

    Ref<Template> IndicatorDefault, IndicatorDefault_Shop, Indicator_Touch, Indicator_Hold, Indicator_Arrow;

    // Takes the place of the widget's sign. None without a widget, template or option.
    VtUIIndicator* SpawnIndicator(UIWidget* targetWidget, eVtIndicatorOption option);
    // The tutorial's: takes the place of all signs.
    VtUIIndicator* SpawnIndicator(UIWidget* targetWidget, eVtIndicatorOption option,
                                  const TIndicatorOption* tutoOption);
    bool DeSpawnIndicator(const UIWidget* targetWidget);
    bool DeSpawnIndicator(int32_t id);  // of the widget
    // Those that have all these options.
    void DespawnByOption(eVtIndicatorOption option);
    void DespawnAll();
    Routine Init_Indicator(Ref<VtUIIndicator> indicator, Ref<UIWidget> target);

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    struct Entry {
        Ref<VtUIIndicator> mIndicator;
        eVtIndicatorOption mOption;
    };
    VtUIIndicator* Spawn(UIWidget& target, eVtIndicatorOption option, const Ref<Template>& source, int kind);
    void SetTargetPanel(Panel* target, eVtIndicatorOption option);
    void CopyRegion();
    void GiveBack(const Entry& entry);
    void OnPressAnywhere(Node&, bool pressed);
    template <class F>
    void DespawnIf(F&& goes);

    static inline Ref<VtUIPanelIndicatorMgr> m_instance;
    Ref<Panel> MyPanel, TargetPanel;
    VtUIPool IndicatorPool;
    Dict<int32_t, Entry> CurrentIndicatorDic;  // by the widget's number
};
