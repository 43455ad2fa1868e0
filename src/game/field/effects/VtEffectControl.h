// The component on every copy of an effect. It plays the particle systems below it, follows the object that it is
// attached to, and ends the effect when its time is over. An effect from the pool then goes back to the pool. An effect
// that is a fixed part of a layout or a field object is hidden instead.
#pragma once

#include "engine/gfx/Renderer.h"
#include "game/field/effects/VtEffect.h"
#include "game/field/effects/VtEffectOwner.h"
#include "ui/widgets/VtWidgetBindings.h"

class ParticleSystem;
class VtUIRenderQueueSetting;
class VtUISortingOrderSetting;

class VtEffectControl final : public Component, public VtWidgetEffect {
    CLASS_TYPE(VtEffectControl)

public:
    // Places the effect and starts it. `pos` and `angle` (degrees) are relative to `trans`, if it is given. Returns
    // whether the effect loops.
    bool Init(VtEffect::ePool pool, std::string name, Node* trans, VtEffect::eAttachType attachType, glm::vec3 pos,
              glm::vec3 angle, glm::vec3 scale, bool xMirror);
    const std::string& GetTemplateName() const { return TemplateName; }
    glm::quat GetTemplateRotation() const { return templateRotation; }

    // The effect's owner, or null. When the owner is destroyed, a looping effect ends.
    VtEffectOwner* MyOwner() const { return mWeakMyOwner.Get(); }
    void SetMyOwner(VtEffectOwner* owner);

    void PlayParticles() override;
    // Stops emitting new particles. The existing ones stay until they expire.
    void StopParticles() override;
    // Pauses the particles and the lifetime, or resumes them.
    void OnPauseMode(bool pause);
    // Starts the lifetime anew.
    void InitLifeTime();
    bool IsLoopEffect() const override { return m_IsLoopEffect; }
    float maxLifeTime() const { return m_maxLifeTime; }
    // The longest duration among the particle systems. A looping system's duration is that of one cycle.
    float GetMaxDuration() const;
    // Whether any of the effect's particle systems is alive.
    bool IsActive() const;

    // Scales the effect, relative to its original size.
    void ApplyCurrentScale(glm::vec3 scale, bool force);
    // UpdateAttachInfo moves the effect along with its object. UpdateMirrorMaterial applies xMirror to the materials.
    void UpdateAttachInfo();
    void UpdateMirrorMaterial();

    // Puts the effect on an object's layer, so that the same cameras draw both.
    void SettingLayer(const Node& owner);
    // Sets the sorting order. Does nothing while a panel or a widget determines the effect's order.
    void SettingSortingOrder(std::string_view sortinglayerName, int32_t sortingOrder);
    // Does nothing, since particles have no depth of their own.
    void SettingSpriteZPos(std::string_view sortinglayerName, int32_t sortingOrder, glm::vec3 zPos) {}
    // These components are added on first use.
    VtUIRenderQueueSetting& MyRenderQueueSetting();
    VtUISortingOrderSetting& MySortingOrderSetting();

    // Called by the pool.
    void OnSpawned();
    void OnDespawned();

    bool IsSpawned = false;  // true from Init until the effect is despawned
    VtEffect::ePool poolType = VtEffect::ePool::GameEffect;
    // If true, a one-shot effect ends only after its last particle has disappeared.
    bool DespawnByParticleAlive = true;

protected:
    void OnCreated() override;
    void OnEnabled() override { InitLifeTime(); }
    void OnLateFrame() override;

private:
    // The effect's particle systems and renderers, with their values in the template.
    struct ParticleInfo {
        Ref<ParticleSystem> ps;
        float playbackSpeed;
    };
    struct RendererInfo {
        Ref<Renderer> renderer;
        SortingLayer layer;
        int order;
    };

    void FindParts();
    void Place(glm::vec3 pos, glm::vec3 angle);
    glm::vec3 GetHudScale() const;
    bool IsDone() const;
    void End();

    std::string TemplateName;
    bool IsSpawndByPool = false;
    bool IsHaveOwner = false;
    Ref<VtEffectOwner> mWeakMyOwner;

    std::vector<ParticleInfo> ParticleInfos;
    std::vector<RendererInfo> MyRenderers;
    std::vector<Ref<Material>> MirrorMaterials;
    glm::vec3 TemplateLocalScale{1};
    glm::quat templateRotation{1, 0, 0, 0};
    int templateLayer = 0;

    bool m_IsLoopEffect = false;
    bool isPause = false;
    float m_maxLifeTime = 0, elapedLifeTime = 0;

    Ref<Node> AttachTrans;
    VtEffect::eAttachType AttachType = VtEffect::eAttachType::None;
    glm::vec3 m_posOffset{0}, m_rotOffset{0};
    glm::vec3 m_initScale{0}, m_currentScale{1};  // m_currentScale also includes the template's own scale
    bool m_xMirror = false;
};
