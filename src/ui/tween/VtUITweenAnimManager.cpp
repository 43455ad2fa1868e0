/*
 * Serves shared animation sets from dictionaries that ArrayToDic builds out of the stored lists
 * when the manager is created. A lookup through Find also marks the set as used, and DicToArray
 * relies on those marks when it writes the sets back. Edits to a set therefore reach the lists
 * only through DicToArray.
 */
#include "ui/tween/VtUITweenAnimManager.h"

#include "core/scene/VtUtilTemplate.h"
#include "core/text/VtEnum.h"
#include "generated/enums/eBundleNameType.h"

DESCRIBE(VtUITweenAnimManager, VtManagerSingleton, FIELD(UITweenButtonDatas), FIELD(UITweenWidgetDatas),
         FIELD(UITweenCustomDatas))

// The first call of Get, from VtTask_PreLoadingGameData, creates the manager.

VtUITweenAnimManager* VtUITweenAnimManager::Get() {
    // The conditions block just the creation; an existing manager is returned regardless. After a
    // failed attempt m_Instance is still null, so the next call tries again.
    if (m_Instance || Engine::IsQuitting() || !VtUtil::CanUseBundles()) return m_Instance.Get();
    if (Node* made =
            VtUtil::InstantiateTemplate("Singleton/VtUITweenAnimManager", eBundleNameType::Singleton_UITweenAnim)) {
        m_Instance = made->Get<VtUITweenAnimManager>();
        made->KeepAcrossScenes();
    }
    return m_Instance.Get();
}

void VtUITweenAnimManager::OnDestroyed() {
    // Another instance that is destroyed must not clear the reference to the current one.
    if (m_Instance == this) m_Instance = nullptr;
}

// Even a plain lookup clears IsEditorRemove and so keeps the set in the next DicToArray. IsDirty
// is set just for a new entry, as the lists don't contain it yet.
template <class T>
const T* VtUITweenAnimManager::Find(Sets<T>& sets, const std::string& name, bool forceMake) {
    auto found = sets.find(name);
    if (found == sets.end()) {
        if (!forceMake) return nullptr;
        auto made = std::make_shared<T>();
        made->TweenName = name;
        sets[name] = std::move(made);
        IsDirty = true;
        found = sets.find(name);
    }
    (*found).second->IsEditorRemove = false;
    return (*found).second.get();
}

const VtUITweenButtonData* VtUITweenAnimManager::GetButtonData(const std::string& name, bool forceMake) {
    return Find(UITweenButtonDataDic, name, forceMake);
}
const VtUITweenWidgetData* VtUITweenAnimManager::GetWidgetData(const std::string& name, bool forceMake) {
    return Find(UITweenWidgetDataDic, name, forceMake);
}
const VtUITweenSelfData* VtUITweenAnimManager::GetSelfData(const std::string& name, bool forceMake) {
    return Find(UITweenCustomDataDic, name, forceMake);
}
// The name of the enumeration value is the key, so it must equal the TweenName of the stored set.
const VtUITweenButtonData* VtUITweenAnimManager::GetButtonData(eVtUITweenButton set, bool forceMake) {
    return GetButtonData(VtEnum::eVtUITweenButton_GetName(set), forceMake);
}
const VtUITweenWidgetData* VtUITweenAnimManager::GetWidgetData(eVtUITweenWidget set, bool forceMake) {
    return GetWidgetData(VtEnum::eVtUITweenWidget_GetName(set), forceMake);
}
const VtUITweenSelfData* VtUITweenAnimManager::GetSelfData(eVtUITweenSelf set, bool forceMake) {
    return GetSelfData(VtEnum::eVtUITweenSelf_GetName(set), forceMake);
}

// Copies the stored animation sets into a dictionary, with their names as keys. If several sets have the same name,
// only the first is copied.
template <class T>
void VtUITweenAnimManager::Fill(Sets<T>& sets, const List<T>& stored) {
    // Releases the old sets, so pointers from earlier lookups must not be used after ArrayToDic.
    sets = {};
    for (const T& set : stored) {
        if (sets.find(set.TweenName) != sets.end()) continue;
        auto named = std::make_shared<T>(set);
        // Counts as unused until Find returns it.
        named->IsEditorRemove = true;
        sets[set.TweenName] = std::move(named);
    }
}

// If three sets are stored and one was looked up, the list shrinks to that one. If none was used,
// the list stays as it is, so that a call before any lookup doesn't empty it.
template <class T>
void VtUITweenAnimManager::Store(const Sets<T>& sets, List<T>& stored) {
    List<T> wanted;
    for (auto& [name, set] : sets)
        if (!set->IsEditorRemove) wanted.push_back(*set);
    if (!wanted.empty()) stored = std::move(wanted);
}

void VtUITweenAnimManager::ArrayToDic() {
    Fill(UITweenButtonDataDic, UITweenButtonDatas);
    Fill(UITweenWidgetDataDic, UITweenWidgetDatas);
    Fill(UITweenCustomDataDic, UITweenCustomDatas);
}

void VtUITweenAnimManager::DicToArray() {
    const auto isUnused = [](const auto& sets) {
        return std::any_of(sets.begin(), sets.end(), [](const auto& entry) { return entry.second->IsEditorRemove; });
    };
    // Unused sets remain in the dictionaries after a store, so while there are any, later calls
    // write the lists again even if IsDirty is false.
    if (!IsDirty && !isUnused(UITweenButtonDataDic) && !isUnused(UITweenWidgetDataDic) &&
        !isUnused(UITweenCustomDataDic))
        return;
    Store(UITweenButtonDataDic, UITweenButtonDatas);
    Store(UITweenWidgetDataDic, UITweenWidgetDatas);
    Store(UITweenCustomDataDic, UITweenCustomDatas);
    IsDirty = false;
}
