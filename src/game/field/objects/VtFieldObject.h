// The base of every object that stands on the tile grid: furniture, carpets, plots, stairs. It has a footprint, a flip,
// drawing parts, action spots and perhaps a surface on which other objects are stacked. The tiles of a stacked object
// are those of its parent's surface, not of the field.
//
// A field holds thousands of objects, so idle objects aren't updated. To wake an idle object, call RequestFrames.
#pragma once

#include "game/field/grid/IFieldPlane.h"
#include "game/field/grid/VtFieldAreaInfo.h"
#include "game/field/grid/VtFieldDepthTrigger.h"
#include "game/field/objects/VtPictureCover.h"
#include "game/field/objects/VtSortingOrderSettingInfo.h"

class VtFieldActionCtrl;
class VtFieldObjectUpdater;

enum class eVtFieldObjectKind : int32_t {
    Carpet = 0,
    Furniture_Wall = 1,
    Furniture_Floor = 2,
    Produce_Static = 3,
    Produce_Dynamic = 4,
    CollectFarm = 5
};
ENUM_TYPE(eVtFieldObjectKind)

enum class eVtFrontSide : int32_t { LEFT = 0, RIGHT = 1 };
ENUM_TYPE(eVtFrontSide)

// Objects of the kind Child can be put on objects of the kinds Floor and Wall.
enum class eVtPutonAreaKind : int32_t { None = 0, Floor = 1, Wall = 2, Child = 3 };
ENUM_TYPE(eVtPutonAreaKind)

// Marks a node as a surface on which objects can be stacked. The surface's tile grid lies in the node's x-y plane.
class VtFieldObjectPutOn final : public Component {
    CLASS_TYPE(VtFieldObjectPutOn)
};

class VtFieldObject : public VtFieldDepthTrigger, public IFieldPlane {
    CLASS_TYPE(VtFieldObject)

public:
    // Prepares a new copy for display in a window: hides its additive sprites, and disables its action spots.
    static void PrepareForUI(Node& copy);
    // VtPrefabPool calls this function for each object that a window shows. The id is an item id or a farm id.
    static void SetSpawnedForUI(Node& copy, int32_t SpawnUI_ItemID);

    void OnSpawned() override;
    void OnDespawned() override;
    // Makes the object update in every frame, until UpdateFrame returns false.
    void RequestFrames();

    // Calculate a footprint. On the floor, placeHeight runs along x and placeWidth along y. A flip swaps the two axes.
    static void SettingAreaInfo(eVtFieldObjectKind objectKind, VtFieldAreaInfo& areaInfo, bool isFlip,
                                TileCoord startCoord, int32_t placeWidth, int32_t placeHeight);
    static void SettingPutonAreaInfo(eVtPutonAreaKind putonAreaKind, VtFieldAreaInfo& areaInfo, bool isFlip,
                                     TileCoord startCoord, int32_t areaWidth, int32_t areaHeight);
    void CalculateAreaInfo() override;
    const VtFieldAreaInfo* GetMyAreaInfo() const override { return &AreaInfo; }
    const std::vector<TileCoord>& GetFloorTileCoords() const { return AreaInfo.GetTileCoords(); }
    TileCoord GetLeftTileCoordinate() const override { return AreaInfo.Mid0; }
    TileCoord GetRightTileCoordinate() const override { return AreaInfo.Mid1; }
    TileCoord GetLastTileCoordinate() const override { return AreaInfo.EndCoord; }
    TileCoord::eWallKind GetWallKind() const override { return AreaInfo.WallKind(); }
    int32_t GUIDraw_GridSizeX() const { return AreaInfo.EndCoord.x - AreaInfo.StartCoord.x; }
    int32_t GUIDraw_GridSizeY() const { return AreaInfo.EndCoord.y - AreaInfo.StartCoord.y; }
    int32_t GUIDraw_PutonAreaGridSizeX() const { return PutonAreaInfo.GridXCount(); }
    int32_t GUIDraw_PutonAreaGridSizeY() const { return PutonAreaInfo.GridYCount(); }
    // Where objects of this kind may stand, such as on floors or on walls.
    static eVtPlaceOption PlaceOptionOf(eVtFieldObjectKind objectKind);
    virtual eVtPlaceOption PlaceOption() const { return PlaceOptionOf(ObjectKind); }
    // Of the walkable tiles around the object, returns the tile closest to startCoord. For a stacked object, searches
    // around the parent.
    std::optional<TileCoord> FindNearSurroundCoord(eVtWalkableKind walkableKind, TileCoord startCoord) const;

    // A flip mirrors the object. IsRealFlip also considers the flip of the parent on which the object is stacked.
    bool IsFlip() const { return mIsFlip; }
    void SetIsFlip(bool flip);
    bool IsRealFlip() const { return mIsFlip != (mPutonParent && mPutonParent->mIsFlip); }
    virtual eVtFrontSide FrontSide() const { return mFrontSide; }

    // Stacking (VtFieldObjectStacking.cpp). SetPutonParent updates the old and the new parent's lists of children.
    VtFieldObject* PutonParent() const { return mPutonParent.Get(); }
    void SetPutonParent(VtFieldObject* parent);
    // A new list of the objects that stand on this one.
    std::vector<VtFieldObject*> PutonChildren() const;
    bool IsPutonChild(const VtFieldObject& child) const;
    bool AddPutonChild(VtFieldObject& child);
    void DelPutonChild(const VtFieldObject& child);
    // Puts the children on their tiles. Must be called after each move, except while the player holds the object.
    void UpdatePutonChildren();
    // Whether this object has space for a child on the given tiles.
    bool CheckAddPutonChild(const VtFieldObject& child, const VtFieldAreaInfo& areaInfo) const;
    bool CheckAddPutonChild2(const VtFieldObject& child, TileCoord putonTileCoord) const;
    // Returns a tile with space for the child: the given tile or a neighbour.
    std::optional<TileCoord> CheckPutonChildByExpand(const VtFieldObject& child, TileCoord putonTileCoord) const;

    // Whether other objects can be stacked on this one. If not, the functions below return zero positions and no hits.
    bool HasPutonArea() const {
        return PutonAreaKind == eVtPutonAreaKind::Floor || PutonAreaKind == eVtPutonAreaKind::Wall;
    }
    // Creates the surface for stacked objects if it is missing. Adapts the surface if the object has been mirrored.
    void InitPutonTrans();
    bool RemovePutonTrans();
    Node* PutonTrans();
    glm::vec3 PutonPosition() { return Field_PlaneWorldPos(); }
    void SettingPutonAreaRotation(const glm::vec3& eulerAngles);
    // Four points of the surface for stacked objects. Field_Plane returns the plane through these points.
    std::array<glm::vec3, 4> PutonAreaWorldCorners();
    Plane Field_Plane() override;
    glm::vec3 Field_LocalToWorld(const glm::vec3& localPos) override;
    glm::vec3 Field_WorldToLocal(const glm::vec3& worldPos) override;
    glm::vec3 Field_PlaneWorldPos() override;
    // The tile's bottom corner, at the object's own z.
    glm::vec3 GetPutonPosByTileCoord(TileCoord putonCoord);
    // The surface's tile at a point. With `shotRayCast`, the point is first moved onto the surface along the camera's
    // line of sight. Otherwise the point must already lie on the surface.
    TileCoord GetPutonTileCoordByWorldPos(const glm::vec3& worldPos, bool shotRayCast);
    // Whether the ray hits the surface. Even if it misses, `resultCoord` may change.
    bool RayCastPutonArea(const Ray& ray, bool wallMousePick, TileCoord& resultCoord);

    // Drawing (VtFieldObjectDrawing.cpp).
    bool IsSpriteActive() const { return mIsSpriteActive; }
    virtual void SetSpriteActive(bool active);
    eVtFieldObjectDrawKind CurrentDrawKind() const { return mCurrentDrawKind; }
    void SetCurrentDrawKind(eVtFieldObjectDrawKind kind);
    void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) override;
    void SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) override;
    Color GetSpriteVisibleColor(eVisibleColor kind) const override;
    void SetSpriteVisibleColor(eVisibleColor kind, const Color& newVisibleColor) override;
    bool IsHideRendererByUI(const Node& object) const override;
    // MyRenderer returns the main part's renderer or, if there is none, a skeleton's. kit2dSpriteObject returns the
    // main part's sprite. Both can return null.
    Renderer* MyRenderer() const;
    SpriteRenderer* kit2dSpriteObject();
    bool IsCheckMyRenderer(const Node& object);
    // All sprites of the object and its descendants, hidden ones included.
    std::vector<SpriteRenderer*> ChildSprites() const;

    // The depth sort and the touch handling call these functions. RayCast doesn't hit objects in closed zones.
    bool IsUseDepthChecker() const override { return SpawnType() == eVtSpawnType::Field; }
    bool IsDynamicObject() const override { return ObjectKind == eVtFieldObjectKind::Produce_Dynamic; }
    eLayerKind GetRoomLayerKind() override;
    VtFieldDepthChecker* GetParentDepthChecker() const override { return mPutonParent.Get(); }
    bool RayCast(eVtRayCastKind kind, const Ray& ray, Physics::Hit& hit) override;
    VtFieldDepthChecker* RayCastOver(eVtRayCastKind kind, const Ray& ray, Physics::Hit& hit) override;
    bool ShowsAt(const Physics::Hit& hit) const override;

    // Whether a point lies within `reach` of the plant's current picture. The collider fits only the full-grown plant.
    bool HasGrownTo(const glm::vec3& point, float reach) const;
    static constexpr float FingerReach = 0.3f;  // a touch this far beside a plant still hits the plant

    // GetUsableActionCtrls returns only the action spots that are enabled and free.
    std::vector<VtFieldActionCtrl*> ActionCtrls() const;
    std::vector<VtFieldActionCtrl*> GetUsableActionCtrls() const;
    // Picks a spot at random from a list that must not be empty.
    static VtFieldActionCtrl* GetRandomUsableActionCtrl(const std::vector<VtFieldActionCtrl*>& noHandlerList);
    // Detaches the characters from all action spots.
    void InitActionCtrls();
    bool isMultiChair() const { return ActionCtrls().size() > 1; }

    // The .template file sets these members.
    eVtFieldObjectKind ObjectKind = eVtFieldObjectKind::Furniture_Floor;
    int32_t PlaceWidth = 1, PlaceHeight = 1;          // in tiles; on a floor, the width runs along y
    int32_t PresetItemID = 0, PresetCreateIndex = 0;  // the ids of an object placed by a field's template
    bool IsFlatFloor = false;                         // drawn below everything that stands upright
    bool IsUseDirSkin = false;                        // there are skins that end in "_left" and "_right"
    List<Ref<Node>> underDrawObjects;                 // drawn behind MyDrawObject
    VtPictureCover Cover;                             // the parts of the picture that can be tapped
    Ref<Node> MyDrawObject;
    Ref<Node> MyFoodEmptyObject;  // takes the place of MyDrawObject when the dish is eaten up
    List<Ref<Node>> overDrawObjects;
    List<Ref<Node>> overEffectDrawObjects;  // drawn in front of the object and everything that stands on it
    Ref<Node> UpgradeEffectObject;          // shown while an upgrade runs
    Ref<Node> MirroredObject;               // corrects the light and shade of a mirrored object
    Ref<Node> CameraTargetTrans;            // what the camera moves to on a tap, if not the object itself
    eVtPutonAreaKind PutonAreaKind = eVtPutonAreaKind::None;
    int32_t PutonAreaWidth = 1, PutonAreaHeight = 1;
    Ref<Node> m_PutonRoot, m_PutonTrans;  // the surface for other objects; a missing Floor surface is created

    VtFieldAreaInfo AreaInfo, PutonAreaInfo;
    Ref<VtFieldObject> mPutonParent;  // change it with SetPutonParent
    // The object's parent before the player lifted the object. RevertPosition restores this parent.
    Ref<VtFieldObject> LastPutonParent;
    int64_t LastParentClientKey = 0, LastParentUniqueKey = 0;
    int32_t CurrentLockZoneID = 0;        // the closed zone in which the object stands, or 0
    int32_t SpawnUI_ItemID = 0;           // the item id or farm id of an object in a window
    bool IsIgnoreSetSpriteDepth = false;  // the depth sort leaves the object alone, for example during a harvest

protected:
    using DrawParts = std::vector<VtSortingOrderSettingInfo>;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnDestroyed() override;
    void OnInitSkelAnimControl() override;
    void SettingDirLeftByLocalScale(bool isDirLeft) override;

    // Does the object's work for one frame. False if it needs no more frames.
    virtual bool UpdateFrame();

    bool IsHeld() const;
    void InitSortingOrderInfos();
    // Returns the layer FieldFlat for a flat object on the floor, and the given layer for all other objects.
    const std::string& OwnSortingLayer(const std::string& sortinglayerName) const;

    DrawParts underDrawSortingOrderInfos, myDrawSortingOrderInfos, overDrawSortingOrderInfos,
        overEffectDrawSortingOrderInfos;

private:
    friend class VtFieldObjectUpdater;

    template <class Visit>
    void ForEachDrawPart(Visit visit);
    void FindPutonTrans();
    const std::vector<Ref<VtFieldObject>>& SortedPutonChildren();

    bool mIsFlip = false;
    bool isShownFlipped = false;
    eVtFrontSide mFrontSide = eVtFrontSide::LEFT;
    bool mIsSpriteActive = true;
    bool areDrawPartsListed = false;
    eVtFieldObjectDrawKind mCurrentDrawKind = eVtFieldObjectDrawKind::AlwaysDraw;
    Color FieldVisibleColor{1}, InGameVisibleColor{1};
    std::vector<Ref<VtFieldObject>> mPutonChildArray;
    bool mPutonChildIsDirty = false;  // the children need sorting
    glm::vec3 InitPutonTransLocalPos{0};
    std::vector<Ref<VtFieldActionCtrl>> mActionCtrls;
    Ref<VtFieldObjectUpdater> updater;
};
