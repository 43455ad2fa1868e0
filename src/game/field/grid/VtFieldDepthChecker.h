// The root component of everything drawn on the tile grid: placed objects, characters, areas and markers. It decides
// the order in which they are drawn, and prepares them for being shown in a window.
#pragma once

#include "engine/scene/Component.h"
#include "game/field/grid/TileCoord.h"
#include "generated/enums/eVtSpawnType.h"
#include "ui/render/VtWidgetDrawRect.h"

class VtRendererClippingByWidget;

// An object is tinted with the product of two colours: one from the field, one from the game's code.
enum class eVisibleColor : int32_t { Field = 0, InGame = 1, Max = 2 };

class VtFieldDepthChecker : public Component, public VtDrawRectOwner {
    CLASS_TYPE(VtFieldDepthChecker)

public:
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
    enum eSettingDepthOption : int32_t { Background = 1, Field = 2, CalculateLayerKind = 4, DynamicObject = 8 };
    // Asks for a depth sort in the next pass, or at once.
    static void SettingDepth(eSettingDepthOption option, const std::string& debugString = {}, bool immediate = false);
    TileCoord MyCoord() const { return mMyCoord; }
    void SetMyCoord(TileCoord coord);
    // After the tile has changed.
    virtual void CalculateAreaInfo() {}
    virtual TileCoord::eWallKind GetWallKind() const { return TileCoord::eWallKind::None; }
    virtual eLayerKind GetRoomLayerKind() { return eLayerKind::NoSetting; }
    virtual bool IsUseDepthChecker() const { return true; }
    // Takes the sorting orders from `depth` on, and advances it past them.
    virtual void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {}
    // Gives everything one order.
    virtual void SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) {}

    virtual Color GetSpriteVisibleColor(eVisibleColor kind) const { return Color(1); }
    virtual void SetSpriteVisibleColor(eVisibleColor kind, const Color& newVisibleColor) {}
    virtual void SetLayerRecursively(int layer);
    void SetObjectActive(bool active);

    // In a window the renderers can be clipped, and those that IsHideRendererByUI names are off.
    eVtSpawnType SpawnType() const { return mSpawnType; }
    void SetSpawnType(eVtSpawnType spawnType);
    virtual bool IsHideRendererByUI(const Node& object) const { return false; }
    // With `init` they are made where they are missing. Otherwise the lists are empty before the first time.
    const std::vector<Ref<VtRendererClippingByWidget>>& GetClippingByWidgets(bool init);
    const std::vector<Ref<Node>>& GetHideChildByUI(bool init);
    void InitClippingByWidgets();

    // A draw rectangle frames what a window shows of the object. Each operation does nothing without one of its kind.
    VtWidgetDrawRectInfo* GetWidgetDrawRectInfo(eWidgetRectKind kind, bool make) override;
    bool RemoveWidgetDrawRect(eWidgetRectKind kind);
    int32_t WidgetDrawRectInfoCount() const { return int32_t(WidgetDrawRectInfoList.size()); }
    void SetWidgetDrawRectByBound(eWidgetRectKind kind);
    void SetWidgetDrawRectByLocalMinMax(eWidgetRectKind kind, const glm::vec3& localMin, const glm::vec3& localMax);
    // The four corners from the lower left on, clockwise, and the centre.
    std::array<glm::vec3, 5> GetWidgetDrawRectWorldCorners(eWidgetRectKind kind);
    glm::vec3 GetWidgetDrawRectWorldOffset(eWidgetRectKind kind);
    // Scales and moves the object so that the rectangle fills a widget.
    void SetTransformByWidgetRect(eWidgetRectKind kind, const UIRect& rect, bool isSaveScaleX);
    // Works out the offset and size factor that give the rectangle as it is. True when it stored them.
    bool GetAutoSettingValueByWidgetDrawRect(eWidgetRectKind kind, bool force);

    // What the last sort gave: the layer, the first order, and the one after the object's own.
    std::string MyLastSortingLayerName;
    int32_t MyStartSortingOrder = 0, MyLastSortingOrder = 0;

    List<VtWidgetDrawRectInfo> WidgetDrawRectInfoList;  // set by the template

protected:
    // After every SetSpawnType, changed or not.
    virtual void OnChangeSpawnType(eVtSpawnType spawnType) {}

private:
    Component& GetDrawRectComponent() override { return *this; }
    void SetPreviewDepth(const std::string& sortinglayerName, int depth) override {
        SetSpriteDepth(sortinglayerName, depth);
    }
    std::vector<Renderer*> GetRenderersShownInUI() const;

    TileCoord mMyCoord;
    eVtSpawnType mSpawnType = eVtSpawnType::Field;
    bool isClippingMade = false;
    std::vector<Ref<VtRendererClippingByWidget>> mClippingWidgetRects;
    std::vector<Ref<Node>> mHideRendererByUI;
};
