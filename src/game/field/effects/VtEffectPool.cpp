/*
 * Finds effect templates by name, lends copies of them and takes them back. Spawning by name goes
 * through IsHaveEffect, which loads a template on first use, and then Lend, which makes sure that
 * the copy has a VtEffectControl. Copies given back late wait in lateDespawnList until OnFrame
 * returns them.
 */
#include "game/field/effects/VtEffectPool.h"

#include "core/scene/VtUtilTemplate.h"
#include "core/state/VtGameReset.h"
#include "engine/asset/Fields.h"
#include "engine/asset/ObjectPool.h"
#include "game/field/effects/VtEffectControl.h"
#include "generated/enums/eBundleNameType.h"

DESCRIBE(VtEffectPool, VtManagerSingleton, FIELD(HarvestRareGetEffectName))

static const VtGameReset reset(VtGameReset::Player, [] {
    // IsInstancing is asked first, because Get would otherwise make a pool just to destroy it.
    if (VtEffectPool::IsInstancing()) VtEffectPool::Get()->GetNode().DestroyNow();
});

VtEffectPool* VtEffectPool::Get() {
    if (Engine::IsQuitting()) return nullptr;
    if (m_Instance) return m_Instance.Get();
    const auto stored =
        VtUtil::ResourcesLoad<Template>("Singleton/VtEffectPool", eBundleNameType::Singleton_EffectPool);
    if (!stored || !stored->Has<VtEffectPool>()) return nullptr;
    Node& made = stored->CopyAs(type.name);
    made.KeepAcrossScenes();
    m_Instance = made.Get<VtEffectPool>();
    return m_Instance.Get();
}

void VtEffectPool::OnCreated() { Pool = GetNode().GetOrAdd<ObjectPool>(); }

bool VtEffectPool::IsHaveEffect(const std::string& name) {
    if (!Pool) return false;
    if (Pool->Has(name)) return true;
    if (FindFailedNameDic.contains(name)) return false;
    // A successful search also adds the template to the pool, so that a later call with the same
    // name can end at the first test.
    const auto stored = VtUtil::ResourcesLoad<Template>(name, eBundleNameType::effect);
    if (stored)
        Pool->Add(*stored);
    else
        FindFailedNameDic.insert(name);
    return bool(stored);
}

VtEffectControl* VtEffectPool::Spawn_Effect(Template* source, glm::vec3 pos, glm::quat rot) {
    return Pool ? Lend(Pool->Spawn(source), pos, rot) : nullptr;
}

VtEffectControl* VtEffectPool::Spawn_Effect(const std::string& name, glm::vec3 pos, glm::quat rot) {
    if (!IsHaveEffect(name)) return nullptr;
    if (Pool->Has(name)) return Lend(Pool->Spawn(name), pos, rot);
    // Names are case-sensitive in the pool, but not in the bundle. So look the template up in the bundle.
    return Spawn_Effect(VtUtil::ResourcesLoad<Template>(name, eBundleNameType::effect).Get(), pos, rot);
}

VtEffectControl* VtEffectPool::Spawn_Effect(eVtCommonEffect kind, glm::vec3 pos, glm::quat rot, glm::vec3 scale,
                                            bool xMirror) {
    if (kind != eVtCommonEffect::HarvestRareGet || HarvestRareGetEffectName.empty()) return nullptr;
    return VtEffect::Spawn(HarvestRareGetEffectName, pos, rot, scale, xMirror);
}

// Adds the VtEffectControl before rotating the copy, because VtEffectControl::OnCreated saves the template's rotation.
VtEffectControl* VtEffectPool::Lend(Node* copy, glm::vec3 pos, glm::quat rot) {
    if (!copy) return nullptr;
    VtEffectControl* control = copy->Get<VtEffectControl>();
    if (!control) {
        control = &copy->Add<VtEffectControl>();
        control->Lend();
        // The component was added after the pool had spawned the copy, so OnSpawned is called by
        // hand. Without this, IsSpawndByPool would stay false, and End would hide the copy instead
        // of returning it.
        control->OnSpawned();
    }
    copy->SetPosition(pos);
    copy->SetRotation(rot);
    return control;
}

void VtEffectPool::DeSpawn_Effect(Node& copy, bool lateDespawn) {
    VtEffectControl* control = copy.Get<VtEffectControl>();
    // Cleared at once even for a late despawn, so that the copy no longer counts as spawned while
    // it waits.
    if (control) control->IsSpawned = false;
    if (lateDespawn) return lateDespawnList.push_back(copy);
    // The pool's OnDespawned message doesn't reach an inactive copy.
    if (control && !copy.IsActiveInScene()) control->OnDespawned();
    if (Pool) Pool->Despawn(copy);
}

void VtEffectPool::OnFrame() {
    // The list is emptied before the loop. A late despawn requested during the loop goes into the
    // new list and waits for the next frame, without disturbing the iteration.
    for (const Ref<Node>& copy : std::exchange(lateDespawnList, {}))
        if (copy) DeSpawn_Effect(*copy, false);
}
