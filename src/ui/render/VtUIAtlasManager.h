// Finds the game's atlases by type. Tables contain the name of a picture and the type of its atlas. Windows pass these
// two values to SetSpriteInfo.
//
//     if (VtUIAtlasManager* atlases = VtUIAtlasManager::Get()) atlases->SetSpriteInfo(icon, row->AtlasType, row->Icon);
//
// Get loads the manager from the template "Singleton/VtUIAtlasManager". If this fails, Get tries again later.
#pragma once

#include "core/tasks/VtTask_Base.h"
#include "engine/scene/Asset.h"
#include "ui/render/UIAtlas.h"

enum class Type_AtlasType : int32_t;
enum class Ref_PriceType : int32_t;

enum class eVtInstanceState : int32_t { Null = 0, Loading = 1, Complete = 2, Failed = 3 };

class VtUIAtlasManager final : public Component {
    CLASS_TYPE(VtUIAtlasManager)

public:
    static bool IsInstancing() { return bool(m_Instance); }
    // The manager, loaded on first use; null while it can't be loaded.
    static VtUIAtlasManager* Get();
    // A start-up task that loads the manager; null if there is nothing to load.
    static std::shared_ptr<VtTask_Base> MakeLoadAsyncTask();
    // Creates the manager from its template. Called by Get() and by the start-up task, after the template has been
    // loaded.
    static void OnLoadComplete(const Ref<Asset>& obj);
    static eVtInstanceState GetInstanceState() { return m_InstanceState; }

    const List<Ref<UIAtlas>>& SubIconAtlasList() const { return m_subIconAtlasList; }
    // The atlas of a type, or null.
    Ref<UIAtlas> GetAtlas(Type_AtlasType atlasType) const;
    // Returns the atlas of a type. For a root atlas, returns the child atlas that contains the picture.
    Ref<UIAtlas> FindIconAtlas(Type_AtlasType atlasType, std::string_view spriteName) const;
    // Returns spriteName if the atlas has it, else the default.
    std::string GetSpriteName(Type_AtlasType atlasType, const std::string& spriteName,
                              const std::string& defaultspriteName) const;
    // Shows a picture on a sprite, or "dummy_item_icon" when there is no such picture.
    void SetSpriteInfo(Sprite* sprite, Type_AtlasType atlasType, const std::string& spriteName) const;
    // Shows the small icon of a currency. Doesn't change the sprite's atlas, which must contain the icon.
    void SetBuyPriceSpriteInfo(Sprite* sprite, Ref_PriceType priceType) const;
    // For an atlas of pre-rendered text, returns the atlas for the current language: the Korean one for Korean, the
    // English one for all other languages. Returns any other atlas unchanged.
    Ref<UIAtlas> GetTextAtlas(Ref<UIAtlas> atlas) const;

protected:
    void OnDestroyed() override { Forget(); }
    void OnQuit() override { Forget(); }

private:
    void Forget();

    static inline Ref<VtUIAtlasManager> m_Instance;
    static inline eVtInstanceState m_InstanceState = eVtInstanceState::Null;
    static inline std::weak_ptr<VtTask_Base> loadTask;  // the pending load
    static inline bool loadingNow = false;              // true while Get loads the manager; a nested Get returns null
    static inline double nextTry = 0;                   // when a failed load is tried again

    Ref<UIAtlas> m_TextKorAtlas, m_TextEngAtlas;
    List<Ref<UIAtlas>> m_AtlasList;         // by type
    List<Ref<UIAtlas>> m_subIconAtlasList;  // further atlases with icons
};
