// Bindings for the value and the foreground of a progress bar, and a binding that plays a node's animations when it
// shows or hides the node.
#pragma once

#include "engine/ui/Binding.h"
#include "engine/ui/Slider.h"

class VtWidgetProgressBarBinding final : public PathBinding {
    CLASS_TYPE(VtWidgetProgressBarBinding)

public:
    // The bar shows the number at Path divided by the number at MaxPath. Both numbers must have the same C++ type.
    std::string MaxPath;
    std::string MaxEditorSelectContextType;
    Ref<ContextHolder> MaxEditorSelectDataContext;
    bool MaxZeroIsProgressFull = true;  // the bar is full when the maximum is 0
    bool InvertProgressValue = false;

    std::vector<std::string> ReferencedPaths() const override { return {Path, MaxPath}; }
    std::vector<Ref<ContextHolder>> ReferencedContexts() const override {
        return {EditorSelectDataContext, MaxEditorSelectDataContext};
    }

protected:
    void OnCreated() override { _UiProgressBarReceiver = Get<ProgressBar>(); }
    void Bind() override;
    void Unbind() override;
    void OnChange() override;

private:
    Ref<ProgressBar> _UiProgressBarReceiver;
    Watched<ObservableBase> MaxProp;
};

// Shows its node while the value is true. The node's widget then becomes the foreground of ProgressBar.
class VtWidgetVisibilityProgressFGBinding final : public BoolBinding {
    CLASS_TYPE(VtWidgetVisibilityProgressFGBinding)

public:
    Ref<::ProgressBar> ProgressBar;

protected:
    void ApplyNewValue(bool value) override;
    bool ListensWhileOff() const override { return true; }
};

// Shows and hides its node, with the node's animations if there are any.
class VtWidgetSelfTweenBinding final : public BoolBinding {
    CLASS_TYPE(VtWidgetSelfTweenBinding)

protected:
    void Bind() override;
    void ApplyNewValue(bool value) override;
    bool ListensWhileOff() const override { return true; }

private:
    bool isFirst = true;  // if the first value is false, the node disappears without an animation
};
