// Lends out copies of effect templates and takes them back. There is one pool, made from the template
// "Singleton/VtEffectPool" and kept until the player logs out. Other code uses it through VtEffect.
#pragma once

#include "core/state/Singleton.h"
#include "game/field/effects/VtEffect.h"

class ObjectPool;

class VtEffectPool final : public VtManagerSingleton {
    CLASS_TYPE(VtEffectPool)

public:
    // Makes the pool at the first call. Returns null if the pool's template is missing, or if the application quits.
    static VtEffectPool* Get();
    static bool IsInstancing() { return m_Instance && !Engine::IsQuitting(); }

    // Whether the bundle "effect" has a template of that name. A name that wasn't found is not looked up again.
    bool IsHaveEffect(const std::string& name);

    // Lends a copy, which the caller then starts with VtEffectControl::Init. Null if there is no template.
    VtEffectControl* Spawn_Effect(Template* source, glm::vec3 pos, glm::quat rot);
    VtEffectControl* Spawn_Effect(const std::string& name, glm::vec3 pos, glm::quat rot);
    // Lends a copy of the template for this kind of effect, and starts it.
    VtEffectControl* Spawn_Effect(eVtCommonEffect kind, glm::vec3 pos, glm::quat rot, glm::vec3 scale, bool xMirror);

    // Gives a copy back to the pool, now or in the next frame. Does nothing if the copy is already there.
    void DeSpawn_Effect(Node& copy, bool lateDespawn);

    std::string HarvestRareGetEffectName;

protected:
    void OnCreated() override;
    void OnFrame() override;

private:
    static VtEffectControl* Lend(Node* copy, glm::vec3 pos, glm::quat rot);

    static inline Ref<VtEffectPool> m_Instance;
    Ref<ObjectPool> Pool;
    std::set<std::string> FindFailedNameDic;
    std::vector<Ref<Node>> lateDespawnList;
};
