// The tile grid of the loaded field. This component of the field's root node knows the status of each tile, the areas,
// the zones and the placed objects. docs/fields.md tells how a field's .template file is written.
#pragma once

#include <span>

#include "game/field/grid/IFieldPlane.h"
#include "game/field/grid/VtFieldAreaInfo.h"
#include "game/field/grid/VtFieldVisible.h"

class FootprintIndex;
class VtFieldActionCtrl;
class VtFieldArea;
class VtFieldObject;
class VtFieldStaticObject;
class VtPathfinder2D;
enum class eVtRayCastKind : int32_t;
enum class eVtUIMode : int32_t;
enum class Type_GatherFarmType : int32_t;

// The z that GetWorldPosByTileCoord returns: the tile's z, the field's z, or the z of placed objects.
enum class eVtFieldZValue : int32_t { Original = 0, Zero = 1, Object = 2 };

// A rectangle of tiles in a .template file. Both corners are inclusive.
struct VtTileRect {
    TileCoord Start, End;
    RECORD_TYPE(VtTileRect)
};

class VtFieldTileMgr final : public Component, public IFieldPlane {
    CLASS_TYPE(VtFieldTileMgr)

public:
    using Quad = std::array<glm::vec3, 4>;
    using AreaKinds = std::initializer_list<eVtFieldAreaKind>;
    using IgnoredObjects = std::span<const VtFieldObject* const>;

    VtFieldTileMgr();
    ~VtFieldTileMgr() override;

    // The loaded field's grid, or null.
    static VtFieldTileMgr* Get() { return current.Get(); }

    // Functions for the field's plane (VtFieldTileMgrPlane.cpp). After moving the field, call CalculateFieldPlane.
    void CalculateFieldPlane();
    void CalculateGridRectPos();
    Plane Field_Plane() override;
    glm::vec3 Field_LocalToWorld(const glm::vec3& localPos) override;
    glm::vec3 Field_WorldToLocal(const glm::vec3& worldPos) override;
    glm::vec3 Field_PlaneWorldPos() override;
    const glm::mat4& Field_LocalToWorldMatrix();
    const glm::mat4& Field_WorldToLocalMatrix();
    // The offset from a tile's bottom corner to its centre. Assumes that the field lies at the world's origin.
    glm::vec3 TileCenterDir();

    // The world position of a tile's bottom corner.
    glm::vec3 GetWorldPosByTileCoord(TileCoord coord, eVtFieldZValue zValueType);
    static TileCoord GetTileCoordByLocalPos(const glm::vec3& localPos);
    // Returns the tile at a local position. Sets x and y of `remainPos` to the position's offset within that tile.
    static TileCoord GetTileCoordByLocalPos(const glm::vec3& localPos, glm::vec3& remainPos);
    // The tile under a point of the screen. Without a camera, it is the tile of the world's origin.
    TileCoord GetTileCoordByScreenPos(glm::vec2 screenPos);
    // Returns the tile at a point of the field's plane. If the point may lie off the plane, set `shotRayCast`: then the
    // function returns the tile that has the same screen position.
    TileCoord GetTileCoordByWorldPos(const glm::vec3& worldPos, bool shotRayCast);
    VtFieldTileInfo* GetTileInfoByWorldPos(const glm::vec3& worldPos);
    // The tile at a point of the screen, or null. If the tile is on a wall, `floorCoord` is the floor tile below it.
    VtFieldTileInfo* GetTileInfoByScreenPos(glm::vec2 screenPos, TileCoord& tileCoord, TileCoord& floorCoord,
                                            bool ignoreZoneVisible);
    std::optional<glm::vec3> RayCastToPlane(const Ray& ray);
    // The point on the field's plane that has the same screen position as `worldPos`.
    std::optional<glm::vec3> RayCastToPlane(const glm::vec3& worldPos);

    // The corners of an area of tiles. Pass 1 as `expand` to include the last row and column.
    Quad GetAreaWorldCorners(const VtFieldAreaInfo& areaInfo, int32_t expand, bool localZValueIsZero);
    Quad GetAreaWorldCorners(bool isWall, TileCoord startCoord, TileCoord endCoord, int32_t expand,
                             bool localZValueIsZero);
    static Quad GetAreaWorldCorners(const glm::mat4& localToWorld, bool isWall, TileCoord startCoord,
                                    TileCoord endCoord, int32_t expand);
    Quad RealWorldCorners() { return GridCornersToWorld(RealStartCoord, RealEndCoord); }
    Quad EditWorldCorners() { return GridCornersToWorld(EditStartCoord, EditEndCoord); }
    // The two ends of the grid's x axis, and then the two ends of its y axis.
    Quad RealAxisXY();
    // The markers that limit the camera's scrolling: left top and right bottom. Either may be null.
    std::pair<Node*, Node*> GetScrollLimit() const { return {mScrollAreaLeftTop.Get(), mScrollAreaRightBottom.Get()}; }
    // The scroll area's corners, clockwise from the left top. All are zero if the field has no scroll area.
    Quad GetScrollLimitCorners() const;

    // Functions for tiles. GetTileInfo returns null for a tile outside the grid.
    int32_t FieldWidth() const { return mGapCoord.x; }
    int32_t FieldHeight() const { return mGapCoord.y; }
    TileCoord RealCenterCoord() const;
    bool CheckInRealArea(TileCoord coord) const {
        const TileCoord cell = coord.Sub(RealStartCoord);
        return uint32_t(cell.x) < uint32_t(mGapCoord.x) && uint32_t(cell.y) < uint32_t(mGapCoord.y);
    }
    const VtFieldTileInfo* GetTileInfo(TileCoord coord) const {
        const TileCoord cell = coord.Sub(RealStartCoord);
        return CheckInRealArea(coord) ? &TileInfos[size_t(cell.x + cell.y * mGapCoord.x)] : nullptr;
    }
    VtFieldTileInfo* GetTileInfo(TileCoord coord) {
        return const_cast<VtFieldTileInfo*>(std::as_const(*this).GetTileInfo(coord));
    }
    VtFieldTileInfo* GetTileInfo(int32_t tileCoordX, int32_t tileCoordY) {
        return GetTileInfo(TileCoord{tileCoordX, tileCoordY});
    }
    VtFieldTileInfo* GetTileInfo(int32_t arrayNum);
    eVtTileStatus GetTileStatus(TileCoord coord, bool withBase, bool withArea, bool withFieldObject) const;
    // Whether a character can stand on a tile. The second function ignores placed objects.
    bool IsWalkableTile(TileCoord coord) const;
    bool GetTileWalkableWithArea(TileCoord coord) const;
    // Returns the status bits that placed objects add to a tile. Unlike StatusByObject, this includes objects next to
    // the tile.
    eVtTileStatus GetTileStatusByFieldObject(TileCoord coord, bool includeInActive);

    // Rebuild the tiles' status. If withProduceDynamic is true, wandering animals occupy tiles, too.
    void CalculateStatusByArea(bool ignoreZoneVisible);
    void CalculateStatusByFieldObject(bool withProduceDynamic);
    // Rebuilds the status of the tiles in a footprint, and of all outdated tiles.
    void CalculateStatusByFieldObject(const VtFieldAreaInfo& footprint, bool withProduceDynamic);
    void ApplyStatusByFieldObject(VtFieldObject& fieldObject, bool withProduceDynamic);
    // Rebuilds StatusByArea of all tiles, and updates the path finder.
    void UpdatePathFinder();
    // Rebuilds StatusByObject of all tiles, and then calls UpdatePathFinder.
    void SettingPathFinder_Walkables(bool withProduceDynamic);
    VtPathfinder2D& PathFinder();

    // Add and remove placed objects. Return false if the object was already added or already removed.
    bool RegistFieldObject(VtFieldObject& fieldObject, bool immediateUpdateStatus);
    bool UnRegistFieldObject(VtFieldObject& fieldObject, bool immediateUpdateStatus);
    void ClearFieldObjects();
    // Call this whenever the footprint of a registered object has changed.
    void OnFootprintChanged(VtFieldObject& fieldObject);
    // The placed objects, in the order of registration. Objects in locked zones are included only with
    // `ignoreZoneVisible`. Copy the list if your loop adds or removes objects.
    const std::vector<Ref<VtFieldObject>>& GetFieldObjects(bool ignoreZoneVisible);
    // Returns the first registered object that a ray hits, or null.
    VtFieldObject* RayCastToObject(eVtRayCastKind kind, const Ray& ray, bool includeInActive);
    // Returns the first registered object whose surface for stacking is hit by a ray, or null.
    VtFieldObject* RayCastToPutonArea(const Ray& ray, bool includeInActive, TileCoord& resultCoord);
    // The objects whose footprints contain the tile `coord`.
    std::vector<VtFieldObject*> CheckInFieldObjets(TileCoord coord, bool includeInActive, bool wallMousePick);

    // Whether any VtFieldActionCtrl of the field opens this window mode.
    bool IsExistUIModeObject(eVtUIMode uiMode) const;
    // Whether any VtFieldActionCtrl of the field is a workbench of this item group and at least this grade.
    bool IsExistCraftingObject(int32_t CraftObjGroupId, int32_t Grade) const;
    // The first spot from which the player can drive to another field of the same home, or null.
    VtFieldActionCtrl* IsExistVisitMainFieldObject() const;
    // Sets MyCoord of each character below the field's root node, according to the character's position.
    void UpdateChildChar_TileCoord();

    // Zones and areas (VtFieldTileMgrZones.cpp).
    void CollectChildZones();
    const VtFieldZoneMap& FieldZones() const { return mZoneDic; }
    // Finds a zone by its id in DBC_ZoneList. Null if the field has no such zone.
    VtFieldZone* GetFieldZone(int32_t zoneId) const;
    std::vector<VtFieldZone*> GetZoneList() const;
    std::vector<int32_t> GetOpenZoneIdList() const;
    std::vector<VtFieldArea*> GetZoneAreaList(int32_t zoneID) const;
    // These functions change only the state. Call UpdateZoneVisible and UpdatePathFinder afterwards.
    void SetZonePresetState(int32_t zoneID, eVtZoneState state);
    void SetZoneState(int32_t zoneID, eVtZoneState state);
    // Shows, hides or tints scenery and placed objects, depending on the states of their zones.
    void UpdateZoneVisible();
    const std::vector<Ref<VtFieldArea>>& FieldAreas();
    // Leaves out the areas of locked zones, unless `ignoreZoneVisible` is set.
    std::vector<VtFieldArea*> GetAreaList(bool ignoreZoneVisible, AreaKinds areaKinds);
    // The areas that contain the tile `coord`. If `searchKinds` is empty, returns areas of all kinds.
    std::vector<VtFieldArea*> CheckInAreas(TileCoord coord, bool ignoreZoneVisible, bool wallMousePick,
                                           AreaKinds searchKinds = {});
    // Returns MyControlZoneID of the area that covers the most tiles of an object, or 0 if no area covers any.
    int32_t FindFieldObjectZoneID(VtFieldObject& fieldObj);
    // The tiles of the first door area, even if it lies in a locked zone.
    std::vector<TileCoord> GetDoorTileCoords();

    // Whether an object may stand at its place. `ignoreObjects` must contain the object itself. If `includeInActive` is
    // set, objects in locked zones are in the way, too.
    bool CheckFieldObjectPosition(VtFieldObject& fieldObject, bool includeInActive, IgnoredObjects ignoreObjects);
    bool CheckFieldObjectPosition(VtFieldObject& fieldObject, bool includeInActive);
    // Whether a dragged object may stand at its place. Faster than CheckFieldObjectPosition, but StatusByObject of the
    // tiles must be up to date.
    bool CheckFieldObjectMove(VtFieldObject& fieldObject, bool includeInActive);
    bool CheckFieldObjectMove(eVtFieldObjectKind objectKind, eVtPlaceOption placeOption,
                              const VtFieldAreaInfo& areaInfo, bool includeInActive, IgnoredObjects ignoreObjects = {});
    // Checks only the ground, not the other objects.
    bool CheckDynamicObjectPosition(VtFieldObject& fieldObject) const;

    // Finds a walkable tile that is `minFindSide` to `maxFindSide` tiles away from `coord`. Returns `coord` itself if
    // possible. Otherwise, searches outwards from `coord` until more than `matchingCount` tiles are found. Sorts these
    // tiles by their distance from `nearCheckStartCoord`, and returns the one at the index `matchingCount`.
    std::optional<TileCoord> GetNearWalkableTileCoord(eVtWalkableKind kind, TileCoord coord,
                                                      TileCoord nearCheckStartCoord, int32_t minFindSide,
                                                      int32_t maxFindSide, int32_t matchingCount = 0) const;
    // The nearest tile on which a character can stand.
    std::optional<TileCoord> GetNearWalkableTileCoord(TileCoord coord, int32_t maxFindSide) const {
        return GetNearWalkableTileCoord(eVtWalkableKind::CharObject, coord, coord, 0, maxFindSide);
    }
    // Returns a walkable tile in or near a random area of `areaKinds`. If there is no such area, characters get a
    // door's tile, and animals get null.
    std::optional<TileCoord> GetRandomWalkableTileCoord(eVtWalkableKind kind, bool ignoreZoneVisible,
                                                        AreaKinds areaKinds);
    // At most `count` free spots on beaches or in forests. Leaves out locked zones.
    std::vector<TileCoord> GetNewGatherFarmTileCoords(Type_GatherFarmType gatherFarmType, int32_t count);

    // Functions for authoring a field. `end` is exclusive, except in MakeArea and ChangeArea. SettingRealArea resizes
    // the grid. It returns false if the new grid would be empty or too large.
    bool SettingRealArea(TileCoord start, TileCoord end);
    static void GetBrushCoord(TileCoord coord, TileCoord& start, TileCoord& end, int32_t size);
    // Makes the tiles of a rectangle walkable or unwalkable. Returns false if none of these tiles is on the grid.
    bool SettingWalkable(bool walkable, TileCoord start, TileCoord end);
    void CalculateStatusByBase();
    bool IsOutOfXMinusYLimit(int32_t coordx, int32_t coordy) const;
    void CalculateStatusByAreaInEditor() { CalculateStatusByArea(IsAuthoring); }
    // Adds an area to the field. Null when it would clash with another area.
    VtFieldArea* MakeArea(eVtFieldAreaKind kind, TileCoord start, TileCoord end);
    bool CheckDuplicateArea(const VtFieldAreaInfo& areaInfo, std::span<const VtFieldArea* const> ignoreAreas = {});
    // Returns whether the area could have these corners. Doesn't change the area.
    bool ChangeArea(const VtFieldArea& targetArea, TileCoord start, TileCoord end);
    // The positions of the handles with which a tool drags an area's corners.
    glm::vec3 GetAreaKnobStartPos(const VtFieldAreaInfo& info);
    glm::vec3 GetAreaKnobEndPos(const VtFieldAreaInfo& info, int32_t expand);
    glm::vec3 GetAreaKnobMid0Pos(const VtFieldAreaInfo& info, int32_t expand);
    glm::vec3 GetAreaKnobMid1Pos(const VtFieldAreaInfo& info, int32_t expand);
    // The lowest free PresetCreateIndex for a new object in this field.
    int32_t GetCreateIndex() const;
    bool IsCheckStaticFieldObjectTileCoord(TileCoord coord) const;

    // The .template file sets these members.
    int32_t FieldID = 0;  // the field's id in DBC_FieldList
    glm::vec3 FieldRotation{60, 0, 45};
    TileCoord RealStartCoord, RealEndCoord;  // the end is exclusive
    int32_t XMinusY_LimitMin = -100, XMinusY_LimitMax = 100;
    // The tiles that can't be walked on: as rectangles, and as 'x' in rows of text that begin at RealStartCoord.
    List<VtTileRect> UnwalkableRects;
    List<std::string> UnwalkableRows;
    Ref<Node> mScrollAreaLeftTop, mScrollAreaRightBottom;
    // Settings for the camera. If a value is 0, the camera uses its own setting instead.
    float Field_Zoomfactor = 0;
    glm::vec2 Field_ZoomLimit{0}, Field_ZoomBuffer{0}, Field_CameraStart{0};

    // True in a tool for authoring fields. There, objects can also be placed in closed zones.
    bool IsAuthoring = false;
    // If both IsAuthoring and DontDestoryObject are true, objects can be moved to any kind of ground. Furniture for
    // walls still needs a wall.
    bool DontDestoryObject = false;
    TileCoord EditStartCoord{-10, -10}, EditEndCoord{10, 10};
    std::string GamePrefabSavePath;
    glm::vec2 Capture_Pos{0}, Capture_Size{0};

    std::vector<VtFieldTileInfo> TileInfos;  // row by row
    std::vector<Ref<VtFieldStaticObject>> FieldStaticObjectList;
    std::vector<Ref<VtFieldActionCtrl>> FieldActionCtrlList;
    bool IsChanged_FieldObjects = true;  // GetFieldObjects has to rebuild its lists

private:
    void OnCreated() override;
    void BuildTiles();
    void CollectStaticObjects();
    glm::vec3 GridPointToWorld(TileCoord point);
    Quad GridCornersToWorld(TileCoord start, TileCoord end);
    bool IsLocked(const VtFieldArea& area) const;
    void Mark(std::span<const TileCoord> tiles, eVtTileStatus VtFieldTileInfo::* word, eVtTileStatus bits);
    bool CheckGround(const VtFieldAreaInfo& footprint, eVtPlaceOption placeOption, bool withStatusByObject) const;
    bool OverlapsObject(const VtFieldAreaInfo& footprint, eVtFieldObjectKind kind, const VtFieldObject* parent,
                        bool includeInActive, IgnoredObjects ignoreObjects);

    static Ref<VtFieldTileMgr> current;

    bool InitFieldPlane = false;
    glm::mat4 localToWorld{1}, worldToLocal{1};
    Plane FieldPlane;
    TileCoord mGapCoord;  // the size of TileInfos
    Ref<VtPathfinder2D> mPathFinder;

    Dict<int64_t, Ref<VtFieldObject>> FieldObjectDic;  // the placed objects, by the component's id
    std::vector<Ref<VtFieldObject>> PlayingFieldObjectsAll, PlayingFieldObjectsWithZone;
    std::unique_ptr<FootprintIndex> footprints;
    // Whether StatusByObject includes wandering animals. Has no value while StatusByObject is outdated.
    std::optional<bool> objectStatusKind;

    std::optional<std::vector<Ref<VtFieldArea>>> mFieldAreas;
    VtFieldZoneMap mZoneDic;
    std::vector<Ref<VtFieldVisible>> Visibles;
};
