// Components for a plain list of items in a shop. The game's own shop windows use VtUILayoutShopSlot instead.
#pragma once

#include "engine/scene/Node.h"

class Label;
class Sprite;
class VtPlacementObject;

// One entry: a title and a picture.
class ShopItemCtrl final : public Component {
    CLASS_TYPE(ShopItemCtrl)

public:
    // A large picture is shrunk to fit the entry.
    void init(const std::string& itemName, const std::string& sprite, const std::string& templateName);
    // Called when the entry is tapped; does nothing.
    void PopItem() {}

    Text spriteName, prefabName;
    Ref<Label> itemTitle;
    Ref<Sprite> itemSprite;
    glm::vec3 defaultScale{1};

private:
    void OnCreated() override;
};

// The list whose entries are ShopItemCtrls.
class ShopItemListManager final : public Component {
    CLASS_TYPE(ShopItemListManager)

public:
    static inline Ref<ShopItemListManager> instance;

    // Returns the component of `entry`, or null. A list can call this function when it reuses an entry for another
    // index.
    ShopItemCtrl* SetItemData(Node& entry, int32_t wrapIndex, int32_t realIndex);
    void init() {}

    List<Ref<VtPlacementObject>> items;
    int32_t count = 0;

private:
    void OnCreated() override { instance = this; }
};

// Stores which item a scene node represents.
class itemIdViewer final : public Component {
    CLASS_TYPE(itemIdViewer)

public:
    Text itemId;
};

// Logs the item id of the itemIdViewer on the same scene node.
class GoToShopExample final : public Component {
    CLASS_TYPE(GoToShopExample)

public:
    void GoToShop();
};
