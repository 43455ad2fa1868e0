/*
 * Turns bound values into the state of a progress bar or into the visibility of a node. The bar's
 * binding watches two properties, the current number and the maximum, and OnChange recomputes the
 * ratio from both. The two boolean bindings act in ApplyNewValue.
 */
#include "ui/tween/VtWidgetProgressBindings.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Node.h"
#include "ui/tween/VtUtilTween.h"

DESCRIBE(VtWidgetProgressBarBinding, PathBinding, FIELD(MaxPath), FIELD(MaxEditorSelectContextType),
         FIELD(MaxEditorSelectDataContext), FIELD(MaxZeroIsProgressFull), FIELD(InvertProgressValue))
DESCRIBE(VtWidgetVisibilityProgressFGBinding, BoolBinding, FIELD(ProgressBar))
DESCRIBE_EMPTY(VtWidgetSelfTweenBinding, BoolBinding)

void VtWidgetProgressBarBinding::Bind() {
    PathBinding::Bind();
    MaxProp = FindProperty(MaxPath, MaxEditorSelectContextType, MaxEditorSelectDataContext);
    Watch(MaxProp);
}

void VtWidgetProgressBarBinding::Unbind() {
    PathBinding::Unbind();
    Unwatch(MaxProp);
}

static bool IsNumber(const Type& type) {
    return type.kind == Kind::Float || type.kind == Kind::Int32 || type.kind == Kind::Double ||
           type.kind == Kind::Int64;
}

void VtWidgetProgressBarBinding::OnChange() {
    PathBinding::OnChange();
    if (!_UiProgressBarReceiver) return;
    double ratio = 0;
    const Watched<ObservableBase>& current = GetProperty();
    // A missing property, different types or a type that is no number leave the ratio at 0, which
    // InvertProgressValue turns into a full bar.
    if (current && MaxProp && &current->GetValueType() == &MaxProp->GetValueType() &&
        IsNumber(current->GetValueType())) {
        const double most = *MaxProp->ToNumber();
        // 30 of 120 gives 0.25, or 0.75 when inverted. A maximum of 0 is never divided by, and its
        // result is inverted as well.
        ratio = most != 0 ? *current->ToNumber() / most : MaxZeroIsProgressFull ? 1 : 0;
    }
    _UiProgressBarReceiver->SetValue(std::clamp(float(InvertProgressValue ? 1 - ratio : ratio), 0.0f, 1.0f));
}

void VtWidgetVisibilityProgressFGBinding::ApplyNewValue(bool value) {
    GetNode().SetActive(value);
    UIWidget* widget = GetNode().Get<UIWidget>();
    if (!value || !ProgressBar || !widget) return;
    ProgressBar->foreground = widget;
    ProgressBar->ForceUpdate();
}

void VtWidgetSelfTweenBinding::Bind() {
    BoolBinding::Bind();
    isFirst = true;
}

void VtWidgetSelfTweenBinding::ApplyNewValue(bool value) {
    // The exchange must stand before the test of `value`: it clears isFirst even if the first
    // value is true. Otherwise a later hide would still count as the first and skip its animation.
    VtUtil::SetActiveWithTweenPlayer(&GetNode(), value, std::exchange(isFirst, false) && !value);
}
