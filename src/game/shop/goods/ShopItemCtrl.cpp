/*
 * Fills an entry of a plain item list with a title and a picture, and finds the entry component
 * for the list. The picture's first scale is saved on creation, so that init can return to it.
 */
#include "game/shop/goods/ShopItemCtrl.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/base/Log.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/field/objects/VtPlacementObject.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(ShopItemCtrl, Component, FIELD(spriteName), FIELD(prefabName), FIELD(itemTitle), FIELD(itemSprite),
         FIELD(defaultScale))
HANDLERS(ShopItemCtrl, HANDLER(PopItem))
DESCRIBE(ShopItemListManager, Component, FIELD(items), FIELD(count))
DESCRIBE(itemIdViewer, Component, FIELD(itemId))
DESCRIBE_EMPTY(GoToShopExample, Component)
HANDLERS(GoToShopExample, HANDLER(GoToShop))

void ShopItemCtrl::OnCreated() {
    if (itemSprite) defaultScale = itemSprite->GetNode().GetLocalScale();
}

void ShopItemCtrl::init(const std::string& itemName, const std::string& sprite, const std::string& templateName) {
    constexpr float widest = 0.3f, tallest = 0.4f, shrink = 0.7f;
    spriteName = sprite;
    prefabName = templateName;
    VtUtil::SetLabelText(itemTitle.Get(), itemName);
    if (!itemSprite) return;
    VtUtil::SetSpriteName(itemSprite.Get(), sprite);
    Node& picture = itemSprite->GetNode();
    // The absolute value lets a mirrored picture, with a negative scale, count with its real size.
    // A sprite of 2 by 1 at scale 0.2 measures 0.4 by 0.2 and is large, because 0.4 reaches
    // `widest`.
    const glm::vec2 size = glm::vec2(itemSprite->GetSize()) * glm::abs(glm::vec2(picture.GetScale()));
    const bool isLarge = size.x >= widest || size.y > tallest;
    // A picture that isn't large gets the saved scale, which undoes the shrinking for an earlier
    // item.
    picture.SetLocalScale(isLarge ? glm::vec3(glm::vec2(picture.GetLocalScale()) * shrink, 1) : defaultScale);
}

ShopItemCtrl* ShopItemListManager::SetItemData(Node& entry, int32_t, int32_t) {
    // Neither index is used. The count is refreshed only here, so it can lag behind `items`
    // between calls.
    count = int32_t(items.size());
    return entry.Get<ShopItemCtrl>();
}

void GoToShopExample::GoToShop() {
    if (const itemIdViewer* viewer = Get<itemIdViewer>()) LogInfo("itemId: " + std::string(viewer->itemId));
}
