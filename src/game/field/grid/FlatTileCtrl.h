// A coloured shape that covers exactly an object's footprint. In the flat view, it represents the object. In edit mode,
// it shows whether the object fits. In the tutorial, it marks tiles. It is made from Etc/FlatTile.template.
#pragma once

#include "engine/ui/Touch.h"
#include "game/field/grid/VtFieldAreaInfo.h"
#include "game/field/grid/VtFieldDepthChecker.h"

class CDFieldObject;
class VtKit2dFieldSprite;
class VtPlacementObject;

class FlatTileCtrl final : public VtFieldDepthChecker, public TouchReceiver {
    CLASS_TYPE(FlatTileCtrl)

public:
    // Gives the tile the shape of an unflipped object of this kind and size. Does nothing without a field.
    void SetFlatTile(eVtFieldObjectKind objectKind, int32_t width, int32_t height);
    // The footprint of an unflipped object of this size, at tile (0, 0).
    static const VtFieldAreaInfo& GetFieldAreaInfo(eVtFieldObjectKind kind, int32_t width, int32_t height);

    // Gives the tile the colour of the object's item. A carpet's tile is transparent, so that the carpet can be seen.
    void SetTileColor(const CDFieldObject* fieldObject);
    void SetColor(const Color& color);
    void SetOriginColor() { SetColor(originColor); }
    // Colour the tile in edit mode. SetEditModeColor shows that the object fits there, and SetDisableColor shows that
    // it doesn't.
    void SetEditModeColor();
    void SetDisableColor();

    void SetAngle(float x, float y, float z);
    // The corners of the collider's bounding box, anticlockwise from the lower left.
    std::array<glm::vec3, 4> GetColliderBounds() const;

    void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) override;
    void SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) override;
    eLayerKind GetRoomLayerKind() override { return layerKind; }
    void SetLayerKind(eLayerKind kind) { layerKind = kind; }

    // Pass the player's drags and zooms to the field's camera if they begin on the tile.
    void FurnitureDragHandler(glm::vec2 delta);
    void ZoomHandler(float delta);

    // For diagnostics: how many flat tiles exist, and how many have been made for placed objects.
    static inline int32_t Debug_Count = 0, Make_Count = 0;

    Ref<VtKit2dFieldSprite> tile;  // set by the .template file
    Ref<VtPlacementObject> furniture;
    Color originColor{0};
    bool ableFlatMode = true;         // the tile replaces the object in the flat view
    bool IsForTutorialArrow = false;  // if true, the depth sort skips the tile

private:
    void OnCreated() override;
    void OnDestroyed() override;
    void OnDrag(glm::vec2 delta) override { FurnitureDragHandler(delta); }
    void OnScroll(float amount) override { ZoomHandler(amount); }

    eLayerKind layerKind = eLayerKind::FlatTile;
};

// Tells parentObject when other colliders enter or leave this node's collider. By default, parentObject is the nearest
// VtFieldDepthChecker, on this node or above it.
class FlatTileColliderCtrl final : public Component {
    CLASS_TYPE(FlatTileColliderCtrl)

public:
    Ref<VtFieldDepthChecker> parentObject;

private:
    void OnCreated() override;
    void OnEntered(Collider& other);
    void OnLeft(Collider& other);
};

// An empty component, with which .template files can mark an object.
class AreaTileCtrl final : public Component {
    CLASS_TYPE(AreaTileCtrl)
};
