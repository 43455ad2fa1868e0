/*
 * Creates managers from a stored template or on an empty node, and destroys those whose removal
 * flags match.
 */
#include "core/state/Singleton.h"

ENUM_VALUES(AutoRemove, {"None", 0}, {"InitEditor", 1}, {"ScriptReload", 2}, {"EditorToPlay", 4}, {"PlayToEditor", 8})
DESCRIBE(VtManagerSingleton, Component, FIELD(mAutoRemoveType))
DESCRIBE_EMPTY(VtKeepAcrossScenes, Component)

void MakeSingleton(const Type& manager, void (*introduce)(Component& made)) {
    const std::string name = manager.name;
    const auto introduceIn = [&](Node& made) {
        const auto& own = made.GetComponents();
        // The template may already hold the manager; a second one must not be added.
        const auto found = std::find_if(own.begin(), own.end(), [&](auto* one) { return one->GetType().Is(manager); });
        introduce(found == own.end() ? *made.Add(manager) : **found);
    };
    if (const Ref<Template> stored = Assets::Load<Template>("Singleton/" + name)) {
        stored->CopyAs(name, nullptr, introduceIn).KeepAcrossScenes();
        return;
    }
    // Stays inactive until introduceIn has stored the manager, since activation runs OnCreated.
    Node& made = Node::CreateInactive(name);
    introduceIn(made);
    made.KeepAcrossScenes();
    made.SetActive(true);
}

void VtManagerSingleton::ExecuteAutoRemove(AutoRemove removeType, const Type& managers) {
    for (VtManagerSingleton* manager : Engine::FindAll<VtManagerSingleton>(true))
        if (!manager->GetNode().IsDestroyed() && manager->GetType().Is(managers) && manager->IsAutoRemove(removeType))
            manager->GetNode().DestroyNow();
}
