// Shows particle effects. VtEffectPool lends copies of the templates in the bundle "effect". A one-shot effect returns
// to the pool at its end. A looping effect returns when it is despawned, or when its owner is destroyed. Keep an effect
// in a Ref, because the Ref becomes null when the effect returns to the pool.
//
//     VtEffect::Spawn("eff_Poof", object.GetPosition());
//
// Spawn returns null if there is no pool, or no template with that name.
#pragma once

#include "engine/scene/Node.h"

class Panel;
class Template;
class UIWidget;
class VtEffectControl;
enum class eSettingType : int32_t;

// Effects that are spawned by kind instead of by name. VtEffectPool has their names.
enum class eVtCommonEffect : int32_t { HarvestRareGet = 0 };

class VtEffect {
public:
    enum class ePool : int32_t { GameEffect = 0, HudEffect = 1 };

    // How an effect is attached to its object. The values combine as bits.
    enum class eAttachType : int32_t {
        None = 0,
        FollowPos = 1,
        FollowRot = 2,
        FollowPosRot = 3,
        FollowScale = 4,
        FollowAll = 7,
        Child = 8,
        AutoHudScale = 20,  // includes FollowScale
        FollowPos_AutoHudScale = 21,
        FollowPosRot_AutoHudScale = 23,
        Child_AutoHudScale = 28,
        PosY_Zero = 32,
        Template_Rot = 64
    };
    // Whether `type` has any of `bits`.
    static constexpr bool Has(eAttachType type, eAttachType bits) { return (int32_t(type) & int32_t(bits)) != 0; }

    // Whether there is a template of that name. A name that wasn't found is not looked up again.
    static bool IsHaveEffect(const std::string& objName);

    // Spawn an effect in the field, at a position and rotation in the world.
    static VtEffectControl* Spawn(const std::string& name, glm::vec3 pos, glm::quat rot = {1, 0, 0, 0},
                                  glm::vec3 scale = glm::vec3(1), bool xMirror = false);
    static VtEffectControl* Spawn(Template* source, glm::vec3 pos, glm::quat rot = {1, 0, 0, 0},
                                  glm::vec3 scale = glm::vec3(1), bool xMirror = false);
    // Spawn an effect in the field, at an object. The offset grows with the scale.
    static VtEffectControl* Spawn(const std::string& name, Node& trans, eAttachType attachType,
                                  glm::vec3 vecOffset = glm::vec3(0), glm::vec3 scale = glm::vec3(1),
                                  bool xMirror = false);
    static VtEffectControl* Spawn(Template* source, Node& trans, eAttachType attachType,
                                  glm::vec3 vecOffset = glm::vec3(0), glm::vec3 scale = glm::vec3(1),
                                  bool xMirror = false);

    // Spawn an effect over the interface. Angles are in degrees.
    static VtEffectControl* SpawnHudBase(Template* source, ePool poolType, glm::vec3 pos, glm::vec3 angle,
                                         glm::vec3 scale, bool xMirror, Node* trans = nullptr,
                                         eAttachType attachType = eAttachType::None);
    static VtEffectControl* SpawnHud(Template* source, glm::vec3 pos, glm::vec3 angle, glm::vec3 scale, bool xMirror,
                                     Node* trans = nullptr, eAttachType attachType = eAttachType::None);
    // Spawn an effect in the interface, and draw it behind or in front of a panel or a widget.
    static VtEffectControl* SpawnHud_RenderQueueSetting(Template* source, Panel* panel, UIWidget* widget,
                                                        eSettingType setting, Node* trans, glm::vec3 pos,
                                                        glm::vec3 angle, glm::vec3 scale, bool xMirror,
                                                        eAttachType attachType = eAttachType::FollowPos_AutoHudScale,
                                                        int32_t renderQueueValue = 20000);
    static VtEffectControl* SpawnHud_SortingOrderSetting(Template* source, Panel* panel, UIWidget* widget,
                                                         eSettingType setting, Node* trans, glm::vec3 pos,
                                                         glm::vec3 angle, glm::vec3 scale, bool xMirror,
                                                         eAttachType attachType = eAttachType::FollowPos_AutoHudScale,
                                                         int32_t sortingOrder = 20000);

    // Gives an effect back to the pool: now, or in the pool's next frame.
    static void DeSpawn(VtEffectControl* effect, bool lateDespawn = false);
    // Clears the reference and despawns the effect. But with OnlyLoop, an effect that doesn't loop plays to its end.
    static void DeSpawnEffectCtrl(Ref<VtEffectControl>& effect, bool OnlyLoop = true, bool lateDespawn = false);
    static void DeSpawnEffectCtrl(VtEffectControl* effect, bool OnlyLoop = true);
};
using VtEffect_eAttachType = VtEffect::eAttachType;
ENUM_TYPE(VtEffect_eAttachType)
