/*
 * Carries values from bound data over to nodes, sprites, labels, buttons and effects. Bindings
 * based on PathBinding read the property themselves in OnChange, while those based on BoolBinding
 * get a finished bool in ApplyNewValue. Components on the same node are looked up once in
 * OnCreated and may be null, so each use tests them. A binding that can hide its own node
 * overrides ListensWhileOff, because it must still hear the change that shows the node again.
 */
#include "ui/widgets/VtWidgetBindings.h"

#include "core/Hooks.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "generated/enums/Type_AtlasType.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/tween/VtUtilTween.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"

// Only the fields that a layout sets are listed. Members found at run time, such as `sprite`,
// `button` or `atlasType`, are left out and filled by OnCreated or Bind.
DESCRIBE(VtWidgetActiveBinding, PathBinding, FIELD(Object), FIELD(Invert))
DESCRIBE(VtWidgetAlignBinding, PathBinding, FIELD(Align))
DESCRIBE(VtWidgetUpdateAnchorBinding, PathBinding, FIELD(updateAnchorTarget))
DESCRIBE(VtEnumColor, void, FIELD(EnumName), FIELD(TintColor), FIELD(TopColor), FIELD(BottomColor), FIELD(EffectColor),
         FIELD(isValid))
DESCRIBE(VtWidgetEnumColorBinding, PathBinding, FIELD(EnumColorDatas))
ENUM_VALUES(VtWidgetBoolColorBinding_eApplyType, {"None", 0}, {"True", 1}, {"False", 2}, {"TrueFalse", 3})
DESCRIBE(VtWidgetBoolColorBinding, BoolBinding, FIELD(ColorApplyType), FIELD(Color), FIELD(EffectColor),
         FIELD(FalseColor), FIELD(FalseEffectColor))
DESCRIBE_EMPTY(VtWidgetButtonEnableBinding, BoolBinding)
DESCRIBE_EMPTY(VtWidgetEffectPlayBinding, BoolBinding)
DESCRIBE(VtWidgetGrayscaleBinding, BoolBinding, FIELD(ApplyChildAll))
DESCRIBE(VtWidgetToggleBinding, BoolBinding, FIELD(activate), FIELD(deactivate))
DESCRIBE_EMPTY(VtWidgetIconSpriteBinding, SpriteBinding)
DESCRIBE(VtWidgetSpriteBinding, SpriteBinding, FIELD(atlasPath), FIELD(atlasEditorSelectContextType),
         FIELD(atlasEditorSelectDataContext))

// Returns the value of a bool property. If the property is missing or has another type, returns nullopt.
static std::optional<bool> ReadBool(const Watched<ObservableBase>& property) {
    if (!property || property->GetValueType().kind != Kind::Bool) return std::nullopt;
    return property->ToBool();
}

void VtWidgetActiveBinding::OnChange() {
    PathBinding::OnChange();
    // A value equal to Invert hides the object: true with Invert set gives false. Without a
    // readable bool, the object stays as it is.
    if (const std::optional<bool> value = ReadBool(GetProperty()); value && Object) Object->SetActive(*value != Invert);
}

void VtWidgetAlignBinding::OnEnabled() {
    PathBinding::OnEnabled();
    if (Align && Align->GetNode().IsActive() && ReadBool(GetProperty()).value_or(false)) Start(ReAlignLater());
}
Routine VtWidgetAlignBinding::ReAlignLater() {
    co_await NextFrame();
    // Both conditions are tested again, since the aligner may have gone or been switched off
    // during the frame of waiting.
    if (Align && Align->GetNode().IsActive()) Align->ReAlign();
}

void VtWidgetUpdateAnchorBinding::OnChange() {
    PathBinding::OnChange();
    if (updateAnchorTarget) updateAnchorTarget->UpdateAnchors();
}

bool VtWidgetEnumColorBinding::ListToDic(Rows& dictionary) const {
    dictionary = Rows::Empty();
    bool isRepeated = false;
    // Add refuses a name that is already there, so the first row wins. It has to run for every
    // row, which |= ensures even after a repeat was found.
    for (const VtEnumColor& row : EnumColorDatas) isRepeated |= !dictionary.Add(row.EnumName, row);
    return isRepeated;
}

void VtWidgetEnumColorBinding::DicToList(const Rows& dictionary) {
    EnumColorDatas = List<VtEnumColor>::Empty();
    for (const auto& [name, row] : dictionary) EnumColorDatas.push_back(row);
}

void VtWidgetEnumColorBinding::OnCreated() {
    sprite = Get<Sprite>();
    label = Get<Label>();
    // The dictionary is built only here, so later changes to EnumColorDatas don't affect the
    // colours shown.
    ListToDic(EnumColorDataDic);
}

void VtWidgetEnumColorBinding::OnChange() {
    PathBinding::OnChange();
    if (isChanging || !GetProperty() || Path.empty()) return;
    // Setting colours could lead back into OnChange, which the flag then stops. The destructor
    // clears it on every way out, including the early return for a value without a row, which
    // leaves the old colours in place.
    struct Changing {
        bool& flag;
        ~Changing() { flag = false; }
    } changing{isChanging = true};
    const VtEnumColor* row = EnumColorDataDic.Find(GetProperty()->ToText());
    if (!row) return;
    if (label) {
        label->SetColor(row->TintColor);
        if (label->GetEffect() != LabelEffect::None) label->SetEffectColor(row->EffectColor);
        if (label->GetGradient()) {
            label->SetBottomColor(row->BottomColor);
            label->SetTopColor(row->TopColor);
        }
    }
    if (sprite) {
        sprite->SetColor(row->TintColor);
        // The sprite's gradient is switched on here, whereas a label gets the top and bottom
        // colours only if its gradient is already on.
        sprite->SetGradient(true);
        sprite->SetTopColor(row->TopColor);
        sprite->SetBottomColor(row->BottomColor);
    }
}

void VtWidgetBoolColorBinding::OnCreated() {
    widget = Get<UIWidget>();
    label = Get<Label>();
}
void VtWidgetBoolColorBinding::ApplyNewValue(bool value) {
    // The type is a set of bits: True is 1, False is 2 and TrueFalse is both. With True alone, a
    // false value gives 1 & 2 = 0 and returns, so the colours of the last true value stay.
    if ((int(ColorApplyType) & int(value ? eApplyType::True : eApplyType::False)) == 0) return;
    if (widget) widget->SetColor(value ? Color : FalseColor);
    if (label) label->SetEffectColor(value ? EffectColor : FalseEffectColor);
}

void VtWidgetButtonEnableBinding::OnCreated() { button = Get<Button>(); }
void VtWidgetButtonEnableBinding::ApplyNewValue(bool value) {
    if (button) button->SetUsable(value);
}

void VtWidgetEffectPlayBinding::ApplyNewValue(bool value) {
    VtWidgetEffect* effect = GetNode().Get<VtWidgetEffect>();
    if (!effect) effect = Hooks::addWidgetEffect(GetNode());
    if (!effect) return;
    if (value) {
        // The node is activated before the effect plays, and stopping first makes a running effect
        // start again. On false, an effect that doesn't loop is left to finish.
        GetNode().SetActive(true);
        effect->StopParticles();
        effect->PlayParticles();
    } else if (effect->IsLoopEffect()) {
        effect->StopParticles();
    }
}

void VtWidgetGrayscaleBinding::ApplyNewValue(bool value) { VtUtil::SetGrayScale(&GetNode(), value, !ApplyChildAll); }

void VtWidgetToggleBinding::ApplyNewValue(bool value) {
    // A node in both lists ends up as the second loop sets it: hidden for true, shown for false.
    for (const Ref<Node>& object : List(activate)) VtUtil::SetActiveWithTweenPlayer(object.Get(), value);
    for (const Ref<Node>& object : List(deactivate)) VtUtil::SetActiveWithTweenPlayer(object.Get(), !value);
}

bool VtWidgetToggleBinding::ListensWhileOff() const {
    const auto hasOwn = [this](const List<Ref<Node>>& objects) {
        return std::find(objects.begin(), objects.end(), &GetNode()) != objects.end();
    };
    return hasOwn(activate) || hasOwn(deactivate);
}

void VtWidgetIconSpriteBinding::SetSpriteName(const std::string& name) {
    if (!GetSprite()) return;
    if (const VtUIAtlasManager* atlases = VtUIAtlasManager::Get())
        atlases->SetSpriteInfo(GetSprite(), Type_AtlasType::ICONATLAS, name);
    if (makePixelPerfect) GetSprite()->MakePixelPerfect();
}

void VtWidgetSpriteBinding::Bind() {
    SpriteBinding::Bind();
    atlasType = FindProperty(atlasPath, atlasEditorSelectContextType, atlasEditorSelectDataContext);
    // A property of another type is dropped here, because OnChange casts the raw value to
    // Type_AtlasType without a check of its own.
    if (atlasType && &atlasType->GetValueType() != &TypeOf<Type_AtlasType>()) atlasType = {};
    Watch(atlasType);
}
void VtWidgetSpriteBinding::Unbind() {
    SpriteBinding::Unbind();
    Unwatch(atlasType);
}
void VtWidgetSpriteBinding::OnChange() {
    // The base class goes first, because the atlas is looked up by the name that the sprite has
    // afterwards. If the type is Max or no atlas is found, the sprite keeps its atlas.
    SpriteBinding::OnChange();
    if (!atlasType || !GetSprite()) return;
    const Type_AtlasType type = *static_cast<const Type_AtlasType*>(atlasType->GetValue());
    const VtUIAtlasManager* atlases = type == Type_AtlasType::Max ? nullptr : VtUIAtlasManager::Get();
    if (const Ref<UIAtlas> atlas = atlases ? atlases->FindIconAtlas(type, GetSprite()->GetSpriteName()) : nullptr)
        GetSprite()->SetAtlas(atlas);
}
