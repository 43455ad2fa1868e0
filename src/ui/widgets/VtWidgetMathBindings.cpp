/*
 * Calculates with two watched numbers and hands the result to a subclass, which turns it into a
 * condition or a text. Bind finds and watches both properties, OnChange reads them and calls
 * Calculate, and the virtual ApplyNewValue receives the result. Nothing is applied until both
 * numbers are there.
 */
#include "ui/widgets/VtWidgetMathBindings.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/WidgetBindings.h"

ENUM_VALUES(VtWidgetMathBinding_eOperation, {"Plus", 0}, {"Minus", 1}, {"Multiply", 2}, {"Divide", 3}, {"Max", 4},
            {"Min", 5})
DESCRIBE(VtWidgetMathBinding, Binding, FIELD(FirstPath), FIELD(EditorSelectContextType_FirstPath),
         FIELD(EditorSelectDataContext_First), FIELD(SecondPath), FIELD(EditorSelctContextType_SecondPath),
         FIELD(EditorSelectDataContext_Second), FIELD(Operation))
ENUM_VALUES(VtWidgetMathBoolBinding_CHECK_TYPE, {"EQUAL_TO_REFERENCE", 0}, {"GREATER_THAN_REFERENCE", 1},
            {"LESS_THAN_REFERENCE", 2}, {"RANGE_IN_REFERENCE", 3})
ENUM_VALUES(VtWidgetMathBoolBinding_eExecuteType, {"SelfTween", 1}, {"GrayScale", 2}, {"ButtonEnable", 4})
DESCRIBE(VtWidgetMathBoolBinding, VtWidgetMathBinding, FIELD(CheckType), FIELD(Reference), FIELD(ReferenceMax),
         FIELD(DefaultValue), FIELD(Invert), FIELD(ExecuteType), FIELD(GrayscaleApplyChildAll))
ENUM_VALUES(VtWidgetMathTextBinding_eOutput, {"None", 0}, {"Ceiling", 1}, {"Round", 2}, {"Floor", 3}, {"Truncate", 4})
DESCRIBE(VtWidgetMathTextBinding, VtWidgetMathBinding, FIELD(Format), FIELD(Output))

void VtWidgetMathBinding::Bind() {
    Binding::Bind();
    const auto watchNumber = [this](Watched<ObservableBase>& number, const Watched<ObservableBase>& found) {
        const Kind kind = found ? found->GetValueType().kind : Kind::Other;
        // This relies on the order of Kind: the numeric kinds must stay together between Int8 and
        // Double. OnChange dereferences ToNumber without a test because of this check.
        const bool isNumber = kind >= Kind::Int8 && kind <= Kind::Double;
        if (isNumber) number = found;
        Watch(number);
    };
    watchNumber(first, FindProperty(FirstPath, EditorSelectContextType_FirstPath, EditorSelectDataContext_First));
    watchNumber(second, FindProperty(SecondPath, EditorSelctContextType_SecondPath, EditorSelectDataContext_Second));
}

void VtWidgetMathBinding::Unbind() {
    Binding::Unbind();
    Unwatch(first);
    Unwatch(second);
}

static double Calculate(VtWidgetMathBinding::eOperation operation, double a, double b) {
    using eOperation = VtWidgetMathBinding::eOperation;
    switch (operation) {
        case eOperation::Minus:
            return a - b;
        case eOperation::Multiply:
            return a * b;
        case eOperation::Divide:
            return b == 0 ? a : a / b;
        case eOperation::Max:
            return std::max(a, b);
        case eOperation::Min:
            return std::min(a, b);
        // Plus is handled here, together with values outside the enumeration.
        default:
            return a + b;
    }
}

void VtWidgetMathBinding::OnChange() {
    Binding::OnChange();
    // The flag stops a change that ApplyNewValue itself sets off from starting another round. The
    // values are kept as double, so integers beyond 2^53 may be rounded.
    if (isChanging || !first || !second) return;
    FirstValue = *first->ToNumber();
    SecondValue = *second->ToNumber();
    struct Changing {
        bool& flag;
        ~Changing() { flag = false; }
    } changing{isChanging = true};
    ApplyNewValue(Calculate(Operation, FirstValue, SecondValue));
}

void VtWidgetMathBoolBinding::OnCreated() {
    // ExecuteType must contain ButtonEnable by now; otherwise `button` stays null and
    // ApplyNewBoolean skips it.
    if (Has(eExecuteType::ButtonEnable)) button = Get<Button>();
}

bool VtWidgetMathBoolBinding::IsMet(double val) const {
    switch (CheckType) {
        case CHECK_TYPE::EQUAL_TO_REFERENCE:
            // The comparison is exact: with doubles, 0.1 + 0.2 doesn't equal 0.3.
            return val == Reference;
        case CHECK_TYPE::GREATER_THAN_REFERENCE:
            return val > Reference;
        case CHECK_TYPE::LESS_THAN_REFERENCE:
            return val < Reference;
        case CHECK_TYPE::RANGE_IN_REFERENCE:
            // Both ends belong to the range. If ReferenceMax is below Reference, no value fits.
            return Reference <= val && val <= ReferenceMax;
    }
    return DefaultValue;
}

// Invert is true by default, so a condition that is met then yields false. For example, 3 minus 3
// equals the default Reference 0, and SelfTween hides the node. DefaultValue is inverted in the
// same way.
void VtWidgetMathBoolBinding::ApplyNewValue(double val) { ApplyNewBoolean(IsMet(val) != Invert); }

void VtWidgetMathBoolBinding::ApplyNewBoolean(bool value) {
    // The flags are independent, so 5 both shows or hides the node and sets its button. Gray gets
    // the opposite value, as it marks the false state.
    if (Has(eExecuteType::SelfTween)) VtUtil::SetActiveWithTweenPlayer(&GetNode(), value);
    if (Has(eExecuteType::GrayScale)) VtUtil::SetGrayScale(&GetNode(), !value, GrayscaleApplyChildAll);
    if (Has(eExecuteType::ButtonEnable) && button) button->SetUsable(value);
}

void VtWidgetMathTextBinding::OnCreated() { label = Get<Label>(); }
std::string VtWidgetMathTextBinding::LocalizedFormat() const { return LocalizeFormat(Format); }

void VtWidgetMathTextBinding::ApplyNewValue(double val) {
    if (!label) return;
    // At most one of these applies. For -2.5, Ceiling, Round and Truncate give -2, and Floor gives
    // -3.
    if (Output == eOutput::Ceiling) val = std::ceil(val);
    if (Output == eOutput::Round) val = std::nearbyint(val);  // 2.5 becomes 2, and 3.5 becomes 4
    if (Output == eOutput::Floor) val = std::floor(val);
    if (Output == eOutput::Truncate) val = std::trunc(val);
    // Ceiling turns -0.4 into -0.0, and adding 0.0 makes that a plain 0.
    label->SetText(VtString::GetWithFormat(Text(LocalizedFormat()), val + 0.0));  // no "-0"
}
