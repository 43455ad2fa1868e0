// Tooltips. VtUIWindowToolTip positions its window at a widget. Flags let the window follow the widget, stay within the
// screen, or close on the next touch. VtUIWindowTooltipString shows a text with an arrow that points at the widget:
//
//     VtUIMode::WindowTooltipString()->ShowTooltip(text, *slot, Pivot::Top, true, false);
#pragma once

#include "engine/bind/Context.h"
#include "engine/ui/UIWidget.h"
#include "ui/window/VtUIWindow.h"

class VtUIChildWidgetAlign;

// Flags.
enum class eVtUITooltipOption : int32_t {
    None = 0,
    Follow = 1,           // follows the widget when it moves
    TouchHider = 2,       // closes on the next touch outside the tooltip, or on the back key
    Pivot = 4,            // points at the given pivot of the widget's bounds, not at the node's position
    RestrictInCamera = 8  // stays within the screen
};
constexpr eVtUITooltipOption operator|(eVtUITooltipOption a, eVtUITooltipOption b) {
    return eVtUITooltipOption(int32_t(a) | int32_t(b));
}

class VtUIWindowToolTip : public VtUIWindow {
    CLASS_TYPE(VtUIWindowToolTip)

public:
    // Positions the window at a node, without showing it.
    void SetFollowTrans(Node& target, eVtUITooltipOption option, Pivot pivot = Pivot::Center);

    bool IsFollow() const { return Has(eVtUITooltipOption::Follow); }
    bool IsTouchHider() const { return Has(eVtUITooltipOption::TouchHider); }
    bool UsePivot() const { return Has(eVtUITooltipOption::Pivot); }
    bool IsRestrictInCamera() const { return Has(eVtUITooltipOption::RestrictInCamera); }
    // Whether the tooltip's board (its visible part) covers a part of a node's widgets.
    bool Covers(const Node& node) const;

    // Set by the layout. When the board is moved to fit into the screen, the tail still points at the widget.
    Ref<Node> m_Board, m_Tail;

    void OnUpdateUI() override;
    void OnHideBefore() override;

protected:
    // The area of the tooltip's board, in world coordinates. The board is the visible part of the tooltip.
    std::optional<Rect> GetBoardArea() const;
    // Returns the x position of a tail of this width. The tail is as near to the anchor as the width of the board
    // allows.
    float GetTailX(float anchorX, float width) const;
    // The place that the tooltip points to, in world coordinates.
    glm::vec3 GetAnchorPoint(const Node& target) const;
    // Positions the window at a point instead of a node.
    void MoveTo(glm::vec2 point);
    // Moves the window back to its anchor. KeepWithin or SetRestrictInCamera may have moved the window away.
    void ReturnToAnchor();
    // Moves the window so that the tooltip's board lies within the width of a list, and on the screen.
    void KeepWithin(const UIRect* list);

    Ref<Node> TargetTrans;  // the node that the tooltip follows, or null
    Pivot AttachPivot = Pivot::Center;
    eVtUITooltipOption CurrentOption = eVtUITooltipOption::None;

private:
    bool Has(eVtUITooltipOption flag) const { return int32_t(CurrentOption) & int32_t(flag); }
    void UpdateTransform(const Node& target);

    glm::vec2 anchor{0};
};

// The content of the most recent text tooltip.
class CDTooltipString final : public Context {
    CLASS_TYPE(CDTooltipString)

public:
    static const std::shared_ptr<CDTooltipString>& Get();
    void InitString(const std::string& text) { SetTooltipText(text); }

    OBSERVABLE(std::string, TooltipText, "")
    OBSERVABLE(bool, IsUpArrow, false)
    OBSERVABLE(bool, IsCustomColor, false)  // whether the text is the name of a palette with several colours
};

class VtUIWindowTooltipString : public VtUIWindowToolTip {
    CLASS_TYPE(VtUIWindowTooltipString)

public:
    // Shows a text at the widget's pivot: below that point if the arrow points up, else above it.
    void ShowTooltip(const std::string& text, Node& target, Pivot pivot, bool enableTouchHider, bool IsUpArrow);
    // Moves the window so that the tooltip's visible board is on the screen.
    void SetRestrictInCamera(Node& targetTrans, bool ignoreRoot) override;

    // Set by the layout.
    Ref<VtUIChildWidgetAlign> WidgetAlign;
    Ref<Node> m_UpArrow, m_DownArrow;
    float m_ArrowSize = 42;

    void OnShowAfter() override;
    void OnUpdateUI() override;

private:
    void UpdateArrowTransPosition();
};
