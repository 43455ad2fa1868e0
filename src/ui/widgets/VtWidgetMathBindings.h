// Bindings that calculate with two numbers from data contexts, for example add or divide them. The result is shown as a
// text, or checked against a condition.
#pragma once

#include "engine/ui/Binding.h"

class Button;
class Label;

class VtWidgetMathBinding : public Binding {
    CLASS_TYPE(VtWidgetMathBinding)

public:
    enum class eOperation : int32_t { Plus = 0, Minus = 1, Multiply = 2, Divide = 3, Max = 4, Min = 5 };

    std::string FirstPath, SecondPath;
    std::string EditorSelectContextType_FirstPath, EditorSelctContextType_SecondPath;
    Ref<ContextHolder> EditorSelectDataContext_First, EditorSelectDataContext_Second;
    eOperation Operation = eOperation::Plus;  // division by 0 returns the first value

    std::vector<std::string> ReferencedPaths() const override { return {FirstPath, SecondPath}; }
    std::vector<Ref<ContextHolder>> ReferencedContexts() const override {
        return {EditorSelectDataContext_First, EditorSelectDataContext_Second};
    }
    double FirstValue = 0, SecondValue = 0;  // the values as last read

protected:
    void Bind() override;
    void Unbind() override;
    void OnChange() override;
    virtual void ApplyNewValue(double val) {}

private:
    Watched<ObservableBase> first, second;
    bool isChanging = false;
};
using VtWidgetMathBinding_eOperation = VtWidgetMathBinding::eOperation;
ENUM_TYPE(VtWidgetMathBinding_eOperation)

// Checks whether the result meets a condition. Depending on this, shows or hides the node, enables or disables its
// button, or makes the node coloured or gray. ExecuteType selects which of these happen. Invert reverses the condition.
class VtWidgetMathBoolBinding : public VtWidgetMathBinding {
    CLASS_TYPE(VtWidgetMathBoolBinding)

public:
    enum class CHECK_TYPE : int32_t {
        EQUAL_TO_REFERENCE = 0,
        GREATER_THAN_REFERENCE = 1,
        LESS_THAN_REFERENCE = 2,
        RANGE_IN_REFERENCE = 3
    };
    enum class eExecuteType : int32_t { SelfTween = 1, GrayScale = 2, ButtonEnable = 4 };

    CHECK_TYPE CheckType = CHECK_TYPE::EQUAL_TO_REFERENCE;
    double Reference = 0, ReferenceMax = 0;
    bool DefaultValue = false;  // IsMet() returns this value if CheckType is unknown
    bool Invert = true;
    eExecuteType ExecuteType = eExecuteType::SelfTween;  // flags
    bool GrayscaleApplyChildAll = false;                 // also turns all child sprites gray

protected:
    void OnCreated() override;
    void ApplyNewValue(double val) override;
    virtual void ApplyNewBoolean(bool value);
    bool ListensWhileOff() const override { return Has(eExecuteType::SelfTween); }

private:
    bool Has(eExecuteType part) const { return (int(ExecuteType) & int(part)) != 0; }
    bool IsMet(double val) const;

    Ref<Button> button;
};
using VtWidgetMathBoolBinding_CHECK_TYPE = VtWidgetMathBoolBinding::CHECK_TYPE;
using VtWidgetMathBoolBinding_eExecuteType = VtWidgetMathBoolBinding::eExecuteType;
ENUM_TYPE(VtWidgetMathBoolBinding_CHECK_TYPE)
ENUM_TYPE(VtWidgetMathBoolBinding_eExecuteType)

// Shows the calculated number.
class VtWidgetMathTextBinding final : public VtWidgetMathBinding {
    CLASS_TYPE(VtWidgetMathTextBinding)

public:
    enum class eOutput : int32_t { None = 0, Ceiling = 1, Round = 2, Floor = 3, Truncate = 4 };

    std::string Format = "{0}";
    eOutput Output = eOutput::None;
    std::string LocalizedFormat() const;

protected:
    void OnCreated() override;
    void ApplyNewValue(double val) override;

private:
    Ref<Label> label;
};
using VtWidgetMathTextBinding_eOutput = VtWidgetMathTextBinding::eOutput;
ENUM_TYPE(VtWidgetMathTextBinding_eOutput)
