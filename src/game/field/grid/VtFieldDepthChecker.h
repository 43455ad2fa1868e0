// The base class of everything that is drawn on the tile grid: placed objects, characters, areas and markers. The depth
// sort decides in which order these objects are drawn.
#pragma once

#include <span>

#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"
#include "game/field/grid/TileCoord.h"
#include "generated/enums/eVtSpawnType.h"
#include "ui/render/VtWidgetDrawRect.h"

class VtFieldAreaInfo;
class VtFieldTileMgr;
class VtRendererClippingByWidget;
class VtUIFieldBalloonInfo;

// An object's tint is the product of two colours. The colour `Field` depends on the zones, for example on whether the
// object's zone is open. The colour `InGame` is for effects on the object itself, for example to let it fade away.
enum class eVisibleColor : int32_t { Field = 0, InGame = 1, Max = 2 };
// Which objects a ray can hit: any object, or only farms that can be planted, treated with an ampoule or harvested.
enum class eVtRayCastKind : int32_t { Normal = 0, FarmingSelect = 1, FarmingAmplue = 2, FarmingHarvest = 3 };

class VtFieldDepthChecker : public Component, public VtDrawRectOwner {
    CLASS_TYPE(VtFieldDepthChecker)

public:
    // The groups in which the field is drawn, from back to front.
    enum class eLayerKind : int32_t {
        None = 0,
        NoSetting = 1,
        NoSettingChar = 2,
        TouchTrigger = 3,
        Image_Background = 4,
        Image_YDepth = 5,
        Image_FloorEdge = 6,
        Area_OutsideWall = 7,
        Image_Window = 8,
        Area_Wall = 9,
        Image_WallOver = 10,
        Area_Floor = 11,
        Image_FloorOver = 12,
        EditArea = 13,
        FlatTile = 14,
        Furniture_Wall = 15,
        Image_Roof = 16,
        Image_Stair = 17,
        CharacterOnStair = 18,
        Image_StairOver = 19,
        Furniture_Carpets = 20,
        Image_Light = 21,
        Furniture_Flat = 22,
        Furniture_Floor = 23,
        Furniture_Puton = 24,
        Area_Region = 25,
        EditMode_EditArea = 26,
        EditMode_AttachObject = 27
    };
    // The parts of a depth sort. CalculateLayerKind updates each object's eLayerKind. With Field, all objects in front
    // of the background are sorted. With DynamicObject, only the objects that can move are sorted.
    enum eSettingDepthOption : int32_t { Background = 1, Field = 2, CalculateLayerKind = 4, DynamicObject = 8 };
    friend constexpr eSettingDepthOption operator|(eSettingDepthOption a, eSettingDepthOption b) {
        return eSettingDepthOption(int32_t(a) | int32_t(b));
    }

    // Requests a depth sort (VtGlobalSettingDepthMgr.cpp). All requests of a frame lead to one sort, late in the frame.
    // With `immediate`, the sort runs at once. A request that is made during a sort is ignored.
    static void SettingDepth(eSettingDepthOption option, std::string_view debugString = {}, bool immediate = false);
    static void UpdateSettingDepth();
    // When one object has been put down, updates the drawing order at once. Sorts the whole field only if necessary.
    static void SettingDepthOf(VtFieldDepthChecker& depthChecker);
    // Updates an object's layer kind, and moves the object to the sorting group of this kind, without waiting for the
    // next depth sort.
    static bool AddToSettingDepthDic(VtFieldDepthChecker* depthChecker);
    // Gives the balloons the same drawing order as their objects.
    static void SettingBalloonDepth(std::string_view debugString = {});
    // Compares two objects by drawing order: negative when `left` is drawn first. Null comes last.
    static int32_t SortFunc(const VtFieldDepthChecker* left, const VtFieldDepthChecker* right);
    // Whether the object `range` lies behind the object `target` on the floor.
    static bool CheckIn_Range_Floor(const VtFieldDepthChecker& target, const VtFieldDepthChecker& range,
                                    int32_t expand);
    // Whether two objects on the same wall overlap horizontally.
    static bool CheckIn_Range_Wall(const VtFieldDepthChecker& target, const VtFieldDepthChecker& range);
    static inline bool ForceFieldOption = false;  // if true, every move of a character sorts the whole field

    // Find the objects at a point of the screen. ShotRayCastToDepthCheker returns only the best match. Objects whose
    // picture covers the point come first, then objects that have only a collider there. The functions search only the
    // groups in `shotKinds`, in the order of this list. By default, each function searches its own groups.
    static VtFieldDepthChecker* ShotRayCastToDepthCheker(glm::vec2 screenPos, eVtRayCastKind kind,
                                                         std::span<const eLayerKind> shotKinds = {});
    static std::vector<VtFieldDepthChecker*> ShotRayCastToDepthChekerList(glm::vec2 screenPos, eVtRayCastKind kind,
                                                                          std::span<const eLayerKind> shotKinds = {});

    // MyCoord is the lowest corner of the object's footprint. GetLastTileCoordinate is the opposite corner.
    TileCoord MyCoord() const { return mMyCoord; }
    void SetMyCoord(TileCoord coord);
    virtual TileCoord GetFirstTileCoordinate() const { return mMyCoord; }
    virtual TileCoord GetLeftTileCoordinate() const { return mMyCoord; }
    virtual TileCoord GetRightTileCoordinate() const { return mMyCoord; }
    virtual TileCoord GetLastTileCoordinate() const { return mMyCoord; }
    bool IsTileCountOne() const;
    virtual const VtFieldAreaInfo* GetMyAreaInfo() const { return nullptr; }
    virtual TileCoord::eWallKind GetWallKind() const { return TileCoord::eWallKind::None; }
    // Updates the footprint after a change of the tile, the size or the flip.
    virtual void CalculateAreaInfo() {}
    // The loaded field's tile manager, or null.
    VtFieldTileMgr* MyTileMgr() const;

    // The depth sort uses these properties.
    virtual bool IsUseDepthChecker() const { return true; }
    virtual eLayerKind GetRoomLayerKind() { return eLayerKind::NoSetting; }
    virtual bool IsDynamicObject() const { return false; }
    // The object at which this character works, or null. The depth sort keeps the character in front of that object.
    virtual const VtFieldDepthChecker* WorksAt() const { return nullptr; }
    virtual VtFieldDepthChecker* GetParentDepthChecker() const { return nullptr; }          // what this stands on
    virtual bool IsOverTileCoord(const VtFieldDepthChecker& other) const { return false; }  // is `other` on this one?
    // Objects with a lower priority are drawn first.
    int32_t DepthPriority() const;
    // The group in which this object is sorted by depth. Call ResetRoomLayerKind when GetRoomLayerKind() may have
    // changed.
    eLayerKind CurrentRoomLayerKind() const { return m_CurrentRoomLayerKind; }
    void SetCurrentRoomLayerKind(eLayerKind kind);
    void ResetRoomLayerKind() { SetCurrentRoomLayerKind(GetRoomLayerKind()); }

    // Gives sorting orders to the object's parts, beginning with `depth`. Afterwards, `depth` is the next free order.
    virtual void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {}
    // Gives all parts the sorting order `depth`. Called instead of SetSpriteDepth if Constants::UseSortingOrder is
    // false.
    virtual void SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) {}
    virtual Color GetSpriteVisibleColor(eVisibleColor kind) const { return Color(1); }
    virtual void SetSpriteVisibleColor(eVisibleColor kind, const Color& newVisibleColor) {}
    virtual void SetLayerRecursively(int layer);
    void SetObjectActive(bool active);

    // The object's colliders call these functions when another object begins or ceases to overlap this object.
    void OnOverlapEnter(VtFieldDepthChecker* other);
    void OnOverlapExit(VtFieldDepthChecker* other);
    bool IsStayTrigger(const VtFieldDepthChecker* other) const;
    // The objects that overlap this object now. The list can contain null for a destroyed object.
    const std::vector<Ref<VtFieldDepthChecker>>& StayTriggerList() const { return StayTriggerDic; }
    void ClearStayTriggerByDespawn();
    // The object's own colliders, without those of other field objects that are attached to it.
    const std::vector<Ref<Collider>>& MyColliders();

    // Whether a ray hits the object.
    virtual bool RayCast(eVtRayCastKind kind, const Ray& ray, Physics::Hit& hit);
    // Finds an object that stands on this one and is hit by the ray.
    virtual VtFieldDepthChecker* RayCastOver(eVtRayCastKind kind, const Ray& ray, Physics::Hit& hit) { return nullptr; }
    // Whether the object is drawn at the point where a ray has hit its collider.
    virtual bool ShowsAt(const Physics::Hit& hit) const { return true; }
    virtual bool CheckRayCastKind(eVtRayCastKind kind) { return false; }
    // Return whether the object reacts to the touch.
    virtual bool OnDownObject() { return false; }
    virtual bool OnReleaseObject(bool isCancel) { return false; }

    // The balloon over the object, or null.
    VtUIFieldBalloonInfo* UIBalloonInfo() const { return mWeakBalloon.Get(); }
    void SetUIBalloonInfo(VtUIFieldBalloonInfo* balloon);
    bool IsHaveBalloon() const { return bool(mWeakBalloon); }
    virtual void OnClicked_UIBalloon() {}

    // Whether the object is in the field, in a window or in a pool.
    eVtSpawnType SpawnType() const { return mSpawnType; }
    void SetSpawnType(eVtSpawnType spawnType);
    // Whether a part of the object is hidden while a window shows the object.
    virtual bool IsHideRendererByUI(const Node& object) const { return false; }
    // The object's parts that a window clips, and those that a window hides. With `init`, InitClippingByWidgets is
    // called first.
    const std::vector<Ref<VtRendererClippingByWidget>>& GetClippingByWidgets(bool init);
    const std::vector<Ref<Node>>& GetHideChildByUI(bool init);
    void InitClippingByWidgets();  // makes the lists of clipped and hidden parts

    // A draw rectangle is a frame around the object. A window scales the object so that this frame fills a widget. With
    // `make`, GetWidgetDrawRectInfo adds a missing rectangle.
    VtWidgetDrawRectInfo* GetWidgetDrawRectInfo(eWidgetRectKind kind, bool make) override;
    bool RemoveWidgetDrawRect(eWidgetRectKind kind);
    int32_t WidgetDrawRectInfoCount() const { return int32_t(WidgetDrawRectInfoList.size()); }
    void SetWidgetDrawRectByBound(eWidgetRectKind kind);
    void SetWidgetDrawRectByLocalMinMax(eWidgetRectKind kind, const glm::vec3& localMin, const glm::vec3& localMax);
    // The four corners clockwise from the lower left, followed by the centre.
    std::array<glm::vec3, 5> GetWidgetDrawRectWorldCorners(eWidgetRectKind kind);
    glm::vec3 GetWidgetDrawRectWorldOffset(eWidgetRectKind kind);
    // Scales and moves the object so that its draw rectangle fills a widget.
    void SetTransformByWidgetRect(eWidgetRectKind kind, const UIRect& rect, bool isSaveScaleX);
    // Calculates the draw rectangle's OffsetRatio and SizeMultiply from its corners. Returns false if there is no such
    // rectangle. Without `force`, also returns false if both values stay the same.
    bool GetAutoSettingValueByWidgetDrawRect(eWidgetRectKind kind, bool force);

    // The last sort's result: a layer, and the sorting orders from MyStartSortingOrder to MyLastSortingOrder - 1.
    std::string MyLastSortingLayerName;
    int32_t MyStartSortingOrder = 0, MyLastSortingOrder = 0;
    eLayerKind LastApplyRoomLayerKind = eLayerKind::NoSetting;  // the group in which the object is drawn
    // The sort key, which is compared value by value. If it is empty, DepthPriority is the key.
    std::vector<int32_t> FinalDepthPriorityArray;
    int32_t StaticFinalDepthPriority = 0;  // the first value of the sort key

    // Not used. CDEditModeField::Wanderer has these values instead.
    glm::vec3 DynamicObjBackupPosition{0};
    TileCoord DynamicObjBackupCoord;
    bool DynamicObjBackupIsFlip = false;

    List<VtWidgetDrawRectInfo> WidgetDrawRectInfoList;  // set by the .template file

protected:
    // Overrides of these three must first call the base class's function.
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    // Called after every SetSpawnType, even if the type stays the same.
    virtual void OnChangeSpawnType(eVtSpawnType spawnType) {}
    virtual void OnChanged_UIBalloonInfo(VtUIFieldBalloonInfo* balloon) {}

private:
    friend class VtGlobalSettingDepthMgr;

    Component& GetDrawRectComponent() override { return *this; }
    void SetPreviewDepth(const std::string& sortinglayerName, int depth) override {
        SetSpriteDepth(sortinglayerName, depth);
    }
    std::vector<Renderer*> GetRenderersShownInUI() const;
    void Register();
    void Unregister();

    TileCoord mMyCoord;
    eVtSpawnType mSpawnType = eVtSpawnType::Field;
    eLayerKind m_CurrentRoomLayerKind = eLayerKind::None;
    bool IsRegistered = false;
    std::vector<Ref<VtFieldDepthChecker>> StayTriggerDic;
    Ref<VtUIFieldBalloonInfo> mWeakBalloon;

    // Temporary values of the depth sort.
    std::vector<VtFieldDepthChecker*> tempBackObjectList;
    bool isPriorityKnown = false;
    uint32_t lastVisit = 0;

    // Lists of the object's parts, filled on first use. While the lists are valid, collidersLoan and clippingLoan refer
    // to this object. Both become null when the object returns to its pool.
    std::vector<Ref<Collider>> mMyColliders;
    std::vector<Ref<VtRendererClippingByWidget>> mClippingWidgetRects;
    std::vector<Ref<Node>> mHideRendererByUI;
    Ref<VtFieldDepthChecker> collidersLoan, clippingLoan;
    bool isClippingMade = false;
};
