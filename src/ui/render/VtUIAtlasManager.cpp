/*
 * Loads a single manager on demand and uses its atlas lists to put pictures on sprites. Get and
 * the start-up task both set the state to Loading and finish in OnLoadComplete, which sets
 * Complete or Failed. A failed load returns to Null after a wait, and Forget returns to Null when
 * the manager goes away. Lookups run from SetSpriteInfo through FindIconAtlas to GetAtlas, which
 * uses the type as an index.
 */
#include "ui/render/VtUIAtlasManager.h"

#include "core/Hooks.h"
#include "core/scene/VtUtilTemplate.h"
#include "data/text/VtLanguage.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Sprite.h"
#include "generated/data/DBC_PriceType.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/Type_AtlasType.h"

DESCRIBE(VtUIAtlasManager, Component, FIELD(m_TextKorAtlas), FIELD(m_TextEngAtlas), FIELD(m_AtlasList),
         FIELD(m_subIconAtlasList))

namespace {
constexpr const char* Path = "Singleton/VtUIAtlasManager";
constexpr double SecondsToNextTry = 3;
constexpr const char* Dummy = "dummy_item_icon";
}  // namespace

// While the start-up task is alive and unfinished, the state stays Loading and the result is null,
// so the template isn't loaded twice.
VtUIAtlasManager* VtUIAtlasManager::Get() {
    if (m_Instance) return m_Instance.Get();
    // If the start-up task was deleted before it could load the manager, this function loads the manager.
    if (m_InstanceState == eVtInstanceState::Loading && loadTask.expired() && !loadingNow)
        m_InstanceState = eVtInstanceState::Null;
    // After a failure at second 10, nextTry is 13. A call at 12 returns null without loading, and
    // a call at 13 loads at once.
    if (m_InstanceState == eVtInstanceState::Failed && Clock::UnscaledTime() >= nextTry)
        m_InstanceState = eVtInstanceState::Null;
    if (!Engine::IsQuitting() && m_InstanceState == eVtInstanceState::Null && VtUtil::CanUseBundles()) {
        m_InstanceState = eVtInstanceState::Loading;
        // This load has no task, so loadTask is expired. Without the flag, a nested Get would
        // reset the state to Null and start a second load.
        loadingNow = true;
        OnLoadComplete(VtUtil::ResourcesLoad(Path, eBundleNameType::Singleton_UIAtlas, false, false, Template::type));
        loadingNow = false;
    }
    return m_Instance.Get();
}

// Gives a task only in the state Null, so a second call returns null. The caller must keep the
// task alive, because loadTask is only a weak pointer.
std::shared_ptr<VtTask_Base> VtUIAtlasManager::MakeLoadAsyncTask() {
    if (m_Instance || m_InstanceState != eVtInstanceState::Null) return nullptr;
    std::shared_ptr<VtTask_Base> task;
    if (Hooks::makeLoadTask)
        task = Hooks::makeLoadTask(1000, Path, eBundleNameType::Singleton_UIAtlas, OnLoadComplete);
    else
        task = std::make_shared<VtTask_ExecuteFunc>(
            1000, Path, std::vector<VtTask_Base::Void_Func>{[] {
                OnLoadComplete(
                    VtUtil::ResourcesLoad(Path, eBundleNameType::Singleton_UIAtlas, false, false, Template::type));
            }});
    // The state is still Null here, so Get can load the manager itself.
    if (!task) return nullptr;
    loadTask = task;
    m_InstanceState = eVtInstanceState::Loading;
    return task;
}

void VtUIAtlasManager::OnLoadComplete(const Ref<Asset>& obj) {
    // A load that finishes late must not create a second manager.
    if (m_Instance) return;
    if (obj && obj->GetType().Is(Template::type)) {
        Node& copy = static_cast<Template*>(obj.Get())->Copy();
        if (VtUIAtlasManager* manager = copy.Get<VtUIAtlasManager>()) {
            m_Instance = manager;
            copy.KeepAcrossScenes();
            m_InstanceState = eVtInstanceState::Complete;
            return;
        }
        // The template has no manager component, so its copy must not stay in the scene.
        copy.Destroy();
    }
    m_InstanceState = eVtInstanceState::Failed;
    nextTry = Clock::UnscaledTime() + SecondsToNextTry;
}

void VtUIAtlasManager::Forget() {
    // Only the current manager may reset the state. After OnQuit, the call from OnDestroyed does
    // nothing, because m_Instance is already null.
    if (m_Instance != this) return;
    m_Instance = nullptr;
    m_InstanceState = eVtInstanceState::Null;
}

Ref<UIAtlas> VtUIAtlasManager::GetAtlas(Type_AtlasType atlasType) const {
    // A negative type becomes a huge index and gives null, like a type past the end of the list.
    const size_t index = size_t(atlasType);
    return index < m_AtlasList.size() ? m_AtlasList[index] : nullptr;
}

// A reference atlas with a root and a root atlas are searched for the child with the picture. Any
// other atlas is returned even if it lacks the picture, so callers must check with GetSprite.
Ref<UIAtlas> VtUIAtlasManager::FindIconAtlas(Type_AtlasType atlasType, std::string_view spriteName) const {
    const Ref<UIAtlas> atlas = GetAtlas(atlasType);
    if (!atlas) return nullptr;
    if (atlas->atlasType == AtlasType::Kit2DReference && atlas->rootAtlas)
        return atlas->rootAtlas->FindChildAtlasBySpriteName(spriteName);
    return atlas->atlasType == AtlasType::RootAtlas ? atlas->FindChildAtlasBySpriteName(spriteName) : atlas;
}

std::string VtUIAtlasManager::GetSpriteName(Type_AtlasType atlasType, const std::string& spriteName,
                                            const std::string& defaultspriteName) const {
    Ref<UIAtlas> atlas = GetAtlas(atlasType);
    if (atlas && atlas->atlasType == AtlasType::RootAtlas) atlas = atlas->FindChildAtlasBySpriteName(spriteName);
    return atlas && atlas->GetSprite(spriteName) ? spriteName : defaultspriteName;
}

void VtUIAtlasManager::SetSpriteInfo(Sprite* sprite, Type_AtlasType atlasType, const std::string& spriteName) const {
    if (!sprite) return;
    const Ref<UIAtlas> atlas = FindIconAtlas(atlasType, spriteName);
    const bool isThere = atlas && atlas->GetSprite(spriteName);
    sprite->SetSpriteName("");  // so that SetAtlas doesn't search for the old picture
    // The dummy picture is looked up in the ICONATLAS atlas, so a missing picture changes the
    // atlas too. The name comes last, so that it is searched for in the new atlas.
    sprite->SetAtlas(isThere ? atlas : GetAtlas(Type_AtlasType::ICONATLAS));
    sprite->SetSpriteName(isThere ? spriteName : Dummy);
}

void VtUIAtlasManager::SetBuyPriceSpriteInfo(Sprite* sprite, Ref_PriceType priceType) const {
    if (!sprite) return;
    // An unknown price type leaves the sprite's old picture.
    if (const Row<DBC_PriceType> row = DBC_PriceType::GetData(int32_t(priceType), true))
        sprite->SetSpriteName(row->SmallIcon);
}

Ref<UIAtlas> VtUIAtlasManager::GetTextAtlas(Ref<UIAtlas> atlas) const {
    // Only the two text atlases are exchanged. The English one becomes the Korean one if the
    // language is Korean, and the reverse.
    if (!atlas || (atlas != m_TextKorAtlas && atlas != m_TextEngAtlas)) return atlas;
    return VtLanguage::CurrentLanguage == VtLanguage::_Kor ? m_TextKorAtlas : m_TextEngAtlas;
}
