// The game's own data bindings. For texts, plain colours and lists see WidgetBindings.h.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/ui/UIRect.h"
#include "ui/widgets/WidgetBindings.h"

class UIWidget;

// Shows an object while the value is true. If Invert is set, shows it while the value is false.
class VtWidgetActiveBinding final : public PathBinding {
    CLASS_TYPE(VtWidgetActiveBinding)

public:
    Ref<Node> Object;
    bool Invert = false;

protected:
    void OnChange() override;
    bool ListensWhileOff() const override { return Object == &GetNode(); }
};

// If the bound value is true when this binding is enabled, realigns the children of `Align` one frame later.
class VtWidgetAlignBinding final : public PathBinding {
    CLASS_TYPE(VtWidgetAlignBinding)

public:
    Ref<VtUIChildWidgetAlign> Align;

protected:
    void OnEnabled() override;

private:
    Routine ReAlignLater();
};

// Updates a rectangle's anchors whenever the value changes.
class VtWidgetUpdateAnchorBinding final : public PathBinding {
    CLASS_TYPE(VtWidgetUpdateAnchorBinding)

public:
    Ref<UIRect> updateAnchorTarget;

protected:
    void OnChange() override;
};

// The colours for one value of an enumeration.
struct VtEnumColor {
    std::string EnumName;
    Color TintColor{1}, TopColor{1}, BottomColor{1}, EffectColor{1};
    bool isValid = true;  // used only by the layout's editor
    RECORD_TYPE(VtEnumColor)
};

// Colours the node's sprite and label. Uses the first entry of EnumColorDatas whose EnumName matches the value.
class VtWidgetEnumColorBinding final : public PathBinding {
    CLASS_TYPE(VtWidgetEnumColorBinding)

public:
    using Rows = Dict<std::string, VtEnumColor>;

    List<VtEnumColor> EnumColorDatas;
    // Convert between the list and a dictionary whose keys are the names. ListToDic returns whether a name occurred
    // twice.
    bool ListToDic(Rows& dictionary) const;
    void DicToList(const Rows& dictionary);

protected:
    void OnCreated() override;
    void OnChange() override;

private:
    Rows EnumColorDataDic;
    Ref<Sprite> sprite;
    Ref<Label> label;
    bool isChanging = false;
};

class VtWidgetBoolColorBinding final : public BoolBinding {
    CLASS_TYPE(VtWidgetBoolColorBinding)

public:
    enum class eApplyType : int32_t { None = 0, True = 1, False = 2, TrueFalse = 3 };
    // For which values the colours are applied: true, false or both.
    eApplyType ColorApplyType = eApplyType::True;
    ::Color Color{1}, EffectColor{1}, FalseColor{0}, FalseEffectColor{0};

protected:
    void OnCreated() override;
    void ApplyNewValue(bool value) override;

private:
    Ref<UIWidget> widget;
    Ref<Label> label;
};
using VtWidgetBoolColorBinding_eApplyType = VtWidgetBoolColorBinding::eApplyType;
ENUM_TYPE(VtWidgetBoolColorBinding_eApplyType)

// Makes the button usable while the value is true.
class VtWidgetButtonEnableBinding final : public BoolBinding {
    CLASS_TYPE(VtWidgetButtonEnableBinding)

protected:
    void OnCreated() override;
    void ApplyNewValue(bool value) override;

private:
    Ref<Button> button;
};

// A particle effect among widgets. VtEffectControl implements it.
class VtWidgetEffect {
public:
    virtual ~VtWidgetEffect() = default;
    virtual bool IsLoopEffect() const = 0;
    virtual void PlayParticles() = 0;
    virtual void StopParticles() = 0;
};

// Starts the effect when the value becomes true. When the value becomes false, a looping effect stops.
class VtWidgetEffectPlayBinding final : public BoolBinding {
    CLASS_TYPE(VtWidgetEffectPlayBinding)

protected:
    void ApplyNewValue(bool value) override;
    bool ListensWhileOff() const override { return true; }
};

// Turns the node's sprite gray while the value is true. If ApplyChildAll is false, all sprites below the node turn gray
// as well. The flag's name suggests the opposite, but layouts rely on this behaviour.
class VtWidgetGrayscaleBinding final : public BoolBinding {
    CLASS_TYPE(VtWidgetGrayscaleBinding)

public:
    bool ApplyChildAll = false;

protected:
    void ApplyNewValue(bool value) override;
};

// Shows some objects while the value is true and others while it is false, with their animations.
class VtWidgetToggleBinding final : public BoolBinding {
    CLASS_TYPE(VtWidgetToggleBinding)

public:
    List<Ref<Node>> activate, deactivate;
    bool SetToggleByEditor(bool value) { return true; }

protected:
    void ApplyNewValue(bool value) override;
    bool ListensWhileOff() const override;
};

// Shows an item icon. The value is the icon's name.
class VtWidgetIconSpriteBinding final : public SpriteBinding {
    CLASS_TYPE(VtWidgetIconSpriteBinding)

protected:
    void SetSpriteName(const std::string& name) override;
};

// Shows the sprite whose name is the value. The value at atlasPath is a Type_AtlasType and selects the atlas.
class VtWidgetSpriteBinding final : public SpriteBinding {
    CLASS_TYPE(VtWidgetSpriteBinding)

public:
    std::string atlasPath;
    std::string atlasEditorSelectContextType;
    Ref<ContextHolder> atlasEditorSelectDataContext;

protected:
    void Bind() override;
    void Unbind() override;
    void OnChange() override;

private:
    Watched<ObservableBase> atlasType;
};
