// Knows the game's atlases by type. Tables name a picture and the type of its atlas; windows give both to
// SetSpriteInfo.
//
//     if (VtUIAtlasManager* atlases = VtUIAtlasManager::Get()) atlases->SetSpriteInfo(icon, row->AtlasType, row->Icon);
//
// Made from the template "Singleton/VtUIAtlasManager" once bundles can be used. A load that fails is tried again later.
#pragma once

#include "core/VtTask_Base.h"
#include "engine/scene/Asset.h"
#include "ui/render/UIAtlas.h"

enum class Type_AtlasType : int32_t;
enum class Ref_PriceType : int32_t;
enum class eBundleNameType : int32_t;

enum class eVtInstanceState : int32_t { Null = 0, Loading = 1, Complete = 2, Failed = 3 };

class VtUIAtlasManager final : public Component {
    CLASS_TYPE(VtUIAtlasManager)

public:
    static bool IsInstancing() { return bool(m_Instance); }
    // The manager, loaded if need be; none while that isn't possible.
    static VtUIAtlasManager* Get();
    // A task that loads the manager, for the way through start-up; none when there is nothing to load.
    static std::shared_ptr<VtTask_Base> MakeLoadAsyncTask();
    // What both do with the loaded template.
    static void OnLoadComplete(const Ref<Asset>& obj);
    static eVtInstanceState GetInstanceState() { return m_InstanceState; }

    const List<Ref<UIAtlas>>& SubIconAtlasList() const { return m_subIconAtlasList; }
    // The atlas of a type, or none.
    Ref<UIAtlas> GetAtlas(Type_AtlasType atlasType) const;
    // The same; where it is split, the child that holds a picture.
    Ref<UIAtlas> FindIconAtlas(Type_AtlasType atlasType, std::string_view spriteName) const;
    // A name if the atlas has such a picture, else the other one.
    std::string GetSpriteName(Type_AtlasType atlasType, const std::string& spriteName,
                              const std::string& defaultspriteName) const;
    // Shows a picture on a sprite, or "dummy_item_icon" when there is no such picture.
    void SetSpriteInfo(Sprite* sprite, Type_AtlasType atlasType, const std::string& spriteName) const;
    // Shows the small icon of a currency, from the atlas that the sprite has.
    void SetBuyPriceSpriteInfo(Sprite* sprite, Ref_PriceType priceType) const;
    // For an atlas of words painted as pictures, the one of the player's language; any other as it is.
    Ref<UIAtlas> GetTextAtlas(Ref<UIAtlas> atlas) const;

protected:
    void OnDestroyed() override { Forget(); }
    void OnQuit() override { Forget(); }

private:
    void Forget();

    static inline Ref<VtUIAtlasManager> m_Instance;
    static inline eVtInstanceState m_InstanceState = eVtInstanceState::Null;
    static inline std::weak_ptr<VtTask_Base> loadTask;  // that is on its way
    static inline bool loadingNow = false;              // the load itself may ask for the manager
    static inline double nextTry = 0;                   // after a failure

    Ref<UIAtlas> m_TextKorAtlas, m_TextEngAtlas;
    List<Ref<UIAtlas>> m_AtlasList;         // by type
    List<Ref<UIAtlas>> m_subIconAtlasList;  // further root atlases with icons
};
