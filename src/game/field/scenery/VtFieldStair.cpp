/*
 * Draws a stair together with the characters on it. Characters register when they step on, and the
 * stair then hands out sorting orders to its own parts and to them in one pass, so they end up
 * between the steps and the rail. The layer name and starting order of the last pass are stored,
 * which lets a new arrival be sorted without waiting for the next pass over the field.
 */
#include "game/field/scenery/VtFieldStair.h"

#include "core/settings/Constants.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Node.h"
#include "game/characters/VtObjectChar.h"
#include "game/field/objects/FurnitureColliderCtrl.h"

DESCRIBE_EMPTY(VtFieldStair, VtFieldStaticObject)

void VtFieldStair::OnCreated() {
    VtFieldStaticObject::OnCreated();
    // Gives each node with a collider below the stair a FurnitureColliderCtrl, unless it already
    // has one.
    for (const Collider* collider : GetNode().GetAllBelow<Collider>(true))
        collider->GetNode().GetOrAdd<FurnitureColliderCtrl>();
}

bool VtFieldStair::IsOverTileCoord(const VtFieldDepthChecker& other) const {
    const VtFieldAreaInfo* feet = other.GetType().Is(VtObjectChar::type) ? other.GetMyAreaInfo() : nullptr;
    // Comparing the counts first rejects feet that can't fit: a character on 4 tiles is never
    // wholly on a stair of 2, so its tiles needn't be checked.
    return feet && feet->TileCount() <= AreaInfo.TileCount() &&
           std::ranges::all_of(feet->GetTileCoords(), [this](TileCoord tile) { return AreaInfo.CheckInArea(tile); });
}

void VtFieldStair::RegisterObjectChar(VtObjectChar& character) {
    // A character that registers twice is kept once, or it would be given sorting orders twice in
    // a pass.
    if (std::ranges::count(OnOverCharList, &character, &Ref<VtObjectChar>::Get)) return;
    OnOverCharList.emplace_back(character);
    if (MyLastSortingLayerName.empty()) return;  // not sorted yet
    // Starts again from the stored order with a local copy, because SetSpriteDepth advances the
    // variable it gets.
    int32_t depth = MyStartSortingOrder;
    SetSpriteDepth(std::string(MyLastSortingLayerName), depth);
}

void VtFieldStair::UnRegisterObjectChar(const VtObjectChar& character) { std::erase(OnOverCharList, &character); }

void VtFieldStair::ChangeSkin(const std::string& spriteName) {
    if (SpriteRenderer* sprite = kit2dSpriteObject()) sprite->SetSprite(spriteName);
}

// Visits the parts in drawing order: the steps, the characters from the back to the front, and the rail.
template <class Part, class Characters>
void VtFieldStair::InDrawingOrder(Part part, Characters characters) {
    InitSortingOrderInfos();
    std::ranges::for_each(underDrawSortingOrderInfos, part);
    std::ranges::for_each(myDrawSortingOrderInfos, part);
    // Drops characters that were destroyed without stepping off, since the sort and the visits
    // below use the pointers unchecked.
    std::erase(OnOverCharList, nullptr);
    if (OnOverCharList.size() > 1)
        std::ranges::stable_sort(OnOverCharList,
                                 [](const auto& a, const auto& b) { return SortFunc(a.Get(), b.Get()) < 0; });
    characters();
    std::ranges::for_each(overDrawSortingOrderInfos, part);
}

void VtFieldStair::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    MyLastSortingLayerName = sortinglayerName;
    MyStartSortingOrder = depth;
    InDrawingOrder([&](const auto& part) { part.SetSpriteDepth(sortinglayerName, depth, false); },
                   [&] {
                       // An empty stair still uses up one order between steps and rail. If the
                       // steps end with depth at 12, the rail starts from 13.
                       if (OnOverCharList.empty()) ++depth;
                       for (const auto& character : OnOverCharList) character->SetSpriteDepth(sortinglayerName, depth);
                   });
    MyLastSortingOrder = depth;
    depth += Constants::FIELD_OBJECT_SPRITE_DEPTH_GAP;
}

void VtFieldStair::SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) {
    MyLastSortingLayerName = sortinglayerName;
    // Here depth is passed by value, so the first and the last order are the same.
    MyStartSortingOrder = MyLastSortingOrder = depth;
    InDrawingOrder([&](const auto& part) { part.SetSpriteZPos(sortinglayerName, depth, zPos); },
                   [&] {
                       for (const auto& character : OnOverCharList)
                           character->SetSpriteZPos(sortinglayerName, depth, zPos);
                   });
}
