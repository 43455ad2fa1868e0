// A group of tiles with one meaning, such as a floor, a wall, a door or a beach. The tiles form a rectangle or a strip
// of wall. Some kinds of areas show a picture.
#pragma once

#include "game/field/grid/VtFieldAreaInfo.h"
#include "game/field/grid/VtFieldDepthChecker.h"

class SpriteRenderer;
class VtFieldColor;
class VtFieldTileMgr;
class VtKit2dFieldSprite;

class VtFieldArea final : public VtFieldDepthChecker {
    CLASS_TYPE(VtFieldArea)

public:
    // Finds the area's sprites. Sprites without RectPoints are fitted to the area's tiles. The tile manager calls this
    // function, because OnCreated doesn't run for hidden areas.
    void Prepare(VtFieldTileMgr& field);
    // Returns the id of the zone that contains the area. For an area outside all zones, returns the zone that must be
    // open to show the area, or -1 if there is no such zone.
    int32_t MyControlZoneID() const;

    // Shows a wall or floor skin; the empty name means the area's own picture.
    void SetAreaSprite(const std::string& spriteName);
    // Whether the picture is ready. False while its material is loading.
    bool IsAreaSpriteLoadingCompleate() const;
    void SaveDefaultSpriteName();
    void SetColor(const Color& color);
    void ResetColor() { SetColor(Color(1)); }

    // Functions for authoring a field. SetInfo also gives the node a name with the area's kind and corners.
    void SetInfo(VtFieldAreaInfo info);
    void SetInfo(TileCoord start, TileCoord end);
    void UpdateKit2dSprite();

    void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) override;
    void SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) override;
    void SetSpriteVisibleColor(eVisibleColor kind, const Color& newVisibleColor) override;
    eLayerKind GetRoomLayerKind() override;
    TileCoord::eWallKind GetWallKind() const override { return Info.WallKind(); }

    // The .template file sets these members.
    VtFieldAreaInfo Info;
    Color TintColor{1}, VisibleColor{1};
    std::string DefaultFieldSpriteName;

    Ref<VtKit2dFieldSprite> FieldSprite;  // on the area's own node
    int32_t SortingOrder = 0;

private:
    void OnCreated() override;
    void FindParts();
    void LaySprite(VtKit2dFieldSprite& sprite, VtFieldTileMgr& field) const;
    int32_t SetOrders(const std::string& sortinglayerName, int32_t depth, int32_t step);

    Ref<SpriteRenderer> mSprite;
    std::vector<Ref<VtKit2dFieldSprite>> ChildFieldSprites;  // FieldSprite included
    std::vector<Ref<VtFieldColor>> ChildFieldColors;
};
