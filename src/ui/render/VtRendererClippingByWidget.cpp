/*
 * Clips a renderer in one of two ways. If FindRenderer finds a VtClippedSprite with its own
 * material block on the node, OnBeforeDraw leaves the work to it, and the sprite calls back into
 * SettingClipping for the values. Otherwise OnBeforeDraw gives the clip rectangles directly to
 * MyRenderer. The static functions share one table that maps a material's id to its clones with
 * clipping shaders. An entry stays until RemoveInfo deletes it or ForgetLost finds that the source
 * material is gone.
 */
#include "ui/render/VtRendererClippingByWidget.h"

#include "core/scene/VtUtilObject.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Figures.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIWidget.h"

DESCRIBE(VtRendererClippingByWidget, Component, FIELD(FirstRect), FIELD(FirstSoftness), FIELD(SecondRect),
         FIELD(SecondSoftness), FIELD(MyRenderer))
HANDLERS(VtRendererClippingByWidget, HANDLER(OnDespawned))

namespace {

constexpr std::string_view Hidden = "Hidden/";

// A material's clipping variants, by the number of clip rectangles. Each is made when it is first needed.
struct VtClipping_MatData {
    // The index is the clip count, so there are three slots: 0 for unclipped, then 1 and 2. A slot
    // is null until FindSharedMaterial fills it.
    Ref<Material> clipMaterial[VtRendererClippingByWidget::MaxClippingCount + 1];
};
std::map<int32_t, VtClipping_MatData>& SharedMatDataDic() {
    // The map is never deleted, so its Refs aren't released during static destruction, when other
    // statics may already be gone.
    static auto& all = *new std::map<int32_t, VtClipping_MatData>;
    return all;
}

// Turns "Hidden/Leaf 2" into "Leaf".
std::string RemoveShaderNameNumber(std::string_view name) {
    // Only a space and one digit from 1 to 9 count as a variant number. "Leaf 12" stays as it is,
    // because its second last character is '1'.
    if (name.size() > 2 && name[name.size() - 2] == ' ' && name.back() >= '1' && name.back() <= '9')
        name.remove_suffix(2);
    if (name.starts_with(Hidden)) name.remove_prefix(Hidden.size());
    return std::string(name);
}

// For "Leaf" and 2, tries "Hidden/Leaf 2", then "Leaf 2". A count of 0 adds no number. Null if
// neither shader exists.
const Shader* FindVariant(const std::string& base, int clipCount) {
    const std::string name = clipCount > 0 ? base + " " + std::to_string(clipCount) : base;
    const Shader* hidden = Shader::Find(std::string(Hidden) + name);
    return hidden ? hidden : Shader::Find(name);
}

// Whether a shader has variants for one and for two clip rectangles.
bool CheckClippingShaderProperty(const Shader& shader) {
    const std::string base = RemoveShaderNameNumber(shader.GetName());
    if (!Shader::Find(base)) return false;
    for (int count = 1; count <= VtRendererClippingByWidget::MaxClippingCount; ++count) {
        const Shader* variant = FindVariant(base, count);
        if (!variant) return false;
        // SettingClipping numbers the rectangles from 0, so the variant for two rectangles needs
        // the properties with index 0 and 1.
        for (int i = 0; i < count; ++i)
            if (!variant->Has(Property::ClipRange[i]) || !variant->Has(Property::ClipArgs[i])) return false;
    }
    return true;
}

// Starts from the shader's base name, so `current` may itself use a numbered variant. The clone
// keeps the values of `current`, and `kept` protects it from DestroyUnused until ForgetLost clears
// the flag.
Ref<Material> MakeMaterial(const Material& current, int clipCount) {
    const Shader* shader = FindVariant(RemoveShaderNameNumber(current.GetShader().GetName()), clipCount);
    if (!shader) return nullptr;
    const Ref<Material> made = current.Clone();
    made->name = RemoveShaderNameNumber(current.name) + " " + std::to_string(clipCount);
    made->kept = true;
    made->SetShader(shader);
    return made;
}

// Lets DestroyUnused free the clipping variants of materials that were destroyed.
void ForgetLost() {
    std::erase_if(SharedMatDataDic(), [](auto& entry) {
        if (Asset::Find(entry.first)) return false;
        // Clear the flag before the entry is erased, because the table is the way to reach these
        // variants. Slots that were never filled are null.
        for (const Ref<Material>& variant : entry.second.clipMaterial)
            if (variant) variant->kept = false;
        return true;
    });
}

// A Panel counts only if its clipping is on. Any other rectangle counts as soon as it is set.
bool IsClippingRect(const Ref<UIRect>& rect) {
    if (!rect) return false;
    return !rect->GetType().Is(Panel::type) ||
           static_cast<const Panel*>(rect.Get())->GetClipping() != PanelClipping::None;
}

// For each rectangle that clips, calls `tell` with the values of the shader's properties ClipRange and ClipArgs.
template <class F>
void ForEachClip(const VtRendererClippingByWidget& clipping, F&& tell) {
    // Counts only the rectangles that clip. If FirstRect is null, SecondRect gets index 0, which
    // fits the variant for one rectangle.
    int index = 0;
    const std::pair<const Ref<UIRect>*, glm::vec2> rects[] = {{&clipping.FirstRect, clipping.FirstSoftness},
                                                              {&clipping.SecondRect, clipping.SecondSoftness}};
    for (const auto& [rect, given] : rects) {
        if (!IsClippingRect(*rect)) continue;
        glm::vec2 softness = given, extent = (*rect)->GetLocalRect().Size();
        if ((*rect)->GetType().Is(Panel::type)) {
            const Panel& panel = static_cast<const Panel&>(**rect);
            const glm::vec4 range = panel.GetDrawClipRange();
            softness = panel.GetClipSoftness();
            extent = {range.z, range.w};
        }
        // Corners 0 and 3 span the width, 0 and 1 the height, and 0 and 2 are opposite, so their
        // average is the centre. The lower limit of 1e-6 prevents a division by zero for an empty
        // rectangle.
        const std::array<glm::vec3, 4> corners = (*rect)->GetWorldCorners();
        const float width = std::max(glm::length(corners[3] - corners[0]), 1e-6f),
                    height = std::max(glm::length(corners[1] - corners[0]), 1e-6f);
        // The negative angle turns a point back into the rectangle's own axes. For a rectangle
        // turned by 90 degrees, `across` is (0, 1, 0), so the sine is -1 and the cosine is 0.
        const glm::vec3 across = (*rect)->GetNode().GetRotation() * glm::vec3(1, 0, 0);
        const float turn = -std::atan2(across.y, across.x);
        // The range holds the centre and 2 / size. With a width of 4, an edge is 2 from the
        // centre, and 2 * 0.5 gives 1. The first two args are size / softness: 200 / 10 gives 20,
        // while no softness gives 1000, an almost hard edge.
        tell(index++,
             glm::vec4((corners[0].x + corners[2].x) / 2, (corners[0].y + corners[2].y) / 2, 2 / width, 2 / height),
             glm::vec4(softness.x > 0 ? extent.x / softness.x : 1000, softness.y > 0 ? extent.y / softness.y : 1000,
                       std::sin(turn), std::cos(turn)));
    }
}

}  // namespace

// Runs on creation, and again from UpdateMaterial when MyRenderer is null. The first matching
// sprite wins.
void VtRendererClippingByWidget::FindRenderer() {
    if (!MyRenderer) MyRenderer = Get<Renderer>();
    if (MyRenderer) MyRenderer->ClearProperties();
    for (Component* component : GetNode().GetComponents())
        if (VtClippedSprite* sprite = dynamic_cast<VtClippedSprite*>(component); sprite && sprite->HasMaterialBlock()) {
            // VtClippedSprite doesn't derive from Component, so the Ref is made from both the
            // interface and the component that implements it.
            MySprite = Ref<VtClippedSprite>(sprite, *component);
            IsAllowUpdateMaterial = false;
            break;
        }
}

int VtRendererClippingByWidget::ClipCount() const {
    // With a clipping panel as FirstRect and no SecondRect, this is 1. It is 0 while the game
    // isn't running, whatever the rectangles are.
    return IsRunning() ? int(IsClippingRect(FirstRect)) + int(IsClippingRect(SecondRect)) : 0;
}

void VtRendererClippingByWidget::UpdateMaterial() {
    if (!MyRenderer) FindRenderer();  // MyRenderer is null after the node was in a pool
    // An inactive node is skipped here. OnEnabled calls UpdateMaterial again later. Without a
    // sprite there is nothing to pick, because OnBeforeDraw sets the clips itself.
    if (GetNode().IsActiveInScene() && !IsAllowUpdateMaterial && MySprite) MySprite->UpdateClippingMaterial();
}

void VtRendererClippingByWidget::OnBeforeDraw() {
    if (MySprite) return MySprite->OnUpdateClippping();
    if (!IsAllowUpdateMaterial || !MyRenderer) return;
    ClipRect clips[MaxClippingCount];
    size_t count = 0;
    // Fills the array without gaps, so a lone SecondRect comes first. If nothing clips, the count
    // is 0 and SetClips gets an empty list.
    if (IsClippingRect(FirstRect)) clips[count++] = Figures::ClipOf(*FirstRect, FirstSoftness);
    if (IsClippingRect(SecondRect)) clips[count++] = Figures::ClipOf(*SecondRect, SecondSoftness);
    MyRenderer->SetClips({clips, count});
}

void VtRendererClippingByWidget::OnDisabled() {
    if (!MyRenderer) return;
    MyRenderer->ClearProperties();
    // Without this, the last rectangles would stay on the renderer. A sprite that clips itself
    // never got clips from this component.
    if (IsAllowUpdateMaterial) MyRenderer->SetClips({});
}

Ref<Material> VtRendererClippingByWidget::FindSharedMaterial(const Ref<Material>& current, int newClipCount) {
    if (!current) return nullptr;
    // Any other count, such as 3, becomes 0, so the index below stays in range.
    if (newClipCount != 1 && newClipCount != 2) newClipCount = 0;
    auto known = SharedMatDataDic().find(current->GetId());
    if (known == SharedMatDataDic().end()) {
        // Runs only when a new material is about to be added, so known materials don't pay for the
        // search through the table.
        ForgetLost();
        known = SharedMatDataDic().emplace(current->GetId(), VtClipping_MatData()).first;
        // A shader that can't clip needs only one material, whatever the clip count.
        if (!CheckClippingShaderProperty(current->GetShader()))
            std::fill(std::begin(known->second.clipMaterial), std::end(known->second.clipMaterial),
                      MakeMaterial(*current, 0));
    }
    // A reference, so that a new variant is stored in the table. If its shader is missing, the
    // slot stays null and the next call tries again.
    Ref<Material>& variant = known->second.clipMaterial[newClipCount];
    if (!variant) variant = MakeMaterial(*current, newClipCount);
    return variant;
}

// Writes only the indexes in use. Values of a higher index from an earlier call stay in the block.
void VtRendererClippingByWidget::SettingClipping(PropertyBlock& matPropBlock) const {
    ForEachClip(*this, [&](int index, const glm::vec4& range, const glm::vec4& args) {
        matPropBlock.SetVector(Property::ClipRange[index], range);
        matPropBlock.SetVector(Property::ClipArgs[index], args);
    });
}

// Writes to the materials themselves, so everything drawn with them gets the same rectangles. The
// other overload keeps the values in a property block.
void VtRendererClippingByWidget::SettingClipping(const std::vector<Ref<Material>>& matList) const {
    ForEachClip(*this, [&](int index, const glm::vec4& range, const glm::vec4& args) {
        for (const Ref<Material>& material : matList) {
            if (!material) continue;
            material->SetVector(Property::ClipRange[index], range);
            material->SetVector(Property::ClipArgs[index], args);
        }
    });
}

void VtRendererClippingByWidget::ApplySharedMaterialProperties(const Ref<Material>& current,
                                                               const Ref<Material>& newMat) {
    const auto known = current ? SharedMatDataDic().find(current->GetId()) : SharedMatDataDic().end();
    if (known == SharedMatDataDic().end()) return;
    // Slots without a variant are skipped.
    for (const Ref<Material>& variant : known->second.clipMaterial) SettingTexture(variant, newMat);
}

// A property that newMat lacks, or whose texture is null, leaves the texture of curMat unchanged.
void VtRendererClippingByWidget::SettingTexture(const Ref<Material>& curMat, const Ref<Material>& newMat) {
    if (!curMat || !newMat) return;
    for (const int property : {Property::MainTex, Property::MaskTex})
        if (const Ref<Texture> texture = newMat->Has(property) ? newMat->GetTexture(property) : nullptr)
            curMat->SetTexture(property, texture);
}

void VtRendererClippingByWidget::RemoveInfo(int32_t instanceID) {
    const auto known = SharedMatDataDic().find(instanceID);
    if (known == SharedMatDataDic().end()) return;
    // Copy the Refs first, because erase destroys the entry that `known` points to.
    const VtClipping_MatData data = known->second;
    SharedMatDataDic().erase(known);
    // Several entries of clipMaterial can refer to the same material. Once it is destroyed, these entries count as
    // null, so it isn't destroyed twice.
    for (const Ref<Material>& variant : data.clipMaterial)
        if (variant) variant->Destroy();
}
