// Highlights widgets, such as a new list entry or a tutorial's target.
//
//     if (VtUIPanelIndicatorMgr* indicators = VtUIPanelIndicatorMgr::Get())
//         indicators->SpawnIndicator(icon, eVtIndicatorOption::DespawnByTouch);
//
// Only one panel can have highlights at a time. Highlighting a widget in another panel removes the old highlights.
#pragma once

#include "generated/enums/TArrowDirection.h"
#include "generated/enums/TArrowType.h"
#include "ui/layout/VtUIIndicator.h"
#include "ui/widgets/VtUIPool.h"

class Panel;

// Options for a highlight: when it is removed automatically, and whether it is visible outside the panel's clip region.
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

// How a tutorial points at something.
struct TIndicatorOption {
    TIndicatorOption();
    TArrowType ArrowType = TArrowType::TAP;
    TArrowDirection Arrowdirection = TArrowDirection::LEFT;
    glm::vec2 ArrowOffset{0};  // only for arrows in the game world; arrows at widgets ignore it
    float ArrowAngle = 0;      // degrees
    eTweenSelfState AniState;  // Loop by default
};

class VtUIPanelIndicatorMgr final : public Component {
    CLASS_TYPE(VtUIPanelIndicatorMgr)

public:
    // The instance created by a layout, or null.
    static VtUIPanelIndicatorMgr* Get() { return m_instance.Get(); }

    Ref<Template> IndicatorDefault, IndicatorDefault_Shop, Indicator_Touch, Indicator_Hold, Indicator_Arrow;

    // Highlights a widget. With the option None, only removes the widget's highlight and returns null.
    VtUIIndicator* SpawnIndicator(UIWidget* targetWidget, eVtIndicatorOption option);
    // Highlights a tutorial's target and removes all other highlights.
    VtUIIndicator* SpawnIndicator(UIWidget* targetWidget, eVtIndicatorOption option,
                                  const TIndicatorOption* tutoOption);
    bool DeSpawnIndicator(const UIWidget* targetWidget);
    bool DeSpawnIndicator(int32_t id);  // by widget id
    // Removes the highlights that have all these options.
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
    Dict<int32_t, Entry> CurrentIndicatorDic;  // by widget id
};
