// The lines that edit mode draws round every tile on which the held object could stand. They are built once for each
// area of an open zone, and shown while the area suits the object. CameraCtrl makes the component from
// GridMaker.template.
#pragma once

#include "game/field/grid/VtFieldDepthChecker.h"
#include "game/field/grid/VtFieldTileInfo.h"

class Camera;
class LineRenderer;
class Material;
class VtFieldArea;
class VtFieldObject;
enum class eVtFieldAreaKind : int32_t;
enum class Type_ItemPlaceLocateType : int32_t;

// The grid lines of one area.
struct VtGridObject {
    // Whether an object with these options may stand on the area.
    bool CheckProper(eVtPlaceOption option) const { return HasAll(option, placeOption); }
    void SetActiveGrid(bool flag) const;
    void Destory() const;

    int32_t ZoneId = 0;
    eVtPlaceOption placeOption = eVtPlaceOption::None;
    Ref<LineRenderer> gridObject;
};

class VtRoomGridMaker final : public VtFieldDepthChecker {
    CLASS_TYPE(VtRoomGridMaker)

public:
    // The component whose `init` was called last, or null.
    static VtRoomGridMaker* Get() { return instance.Get(); }

    // Replaces all lines with those of the loaded field's open zones.
    void init();
    void CreateAllGrid();
    // Both add the lines of a zone that has been opened. CreateGridTask then waits a frame.
    void CreateGrid(int32_t zoneId);
    Routine CreateGridTask(int32_t zoneId);
    // Adds hidden lines for the areas of all zones on which an object may stand.
    void CreateObjectGrid(const VtFieldObject& obj);
    void RemoveAllGrid();

    // After a short delay, show the lines for the object held in edit mode, or hide all lines if `flag` is false.
    void SetGrid_Floor(bool flag);
    void SetGrid_Wall(bool flag);
    void EnableGrid_Floor(const VtFieldObject& obj) { ShowGrids(floorGrids, &obj); }
    void EnableGrid_Wall(const VtFieldObject& obj) { ShowGrids(wallGrids, &obj); }
    void DisableGrid_Floor() { ShowGrids(floorGrids, nullptr); }
    void DisableGrid_Wall() { ShowGrids(wallGrids, nullptr); }

    // The colour of the lines on floors or on walls, from DBC_FlatColorData. Transparent if the table has none.
    static Color GetGridColor(Type_ItemPlaceLocateType locateType);
    // One of five plain colours, to tell lines apart.
    static Color GetRandomColor();
    // The loaded field's areas of a kind, in whatever zone.
    static std::vector<VtFieldArea*> GetAreas(eVtFieldAreaKind kind);

    void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) override;
    eLayerKind GetRoomLayerKind() override { return eLayerKind::EditArea; }

    float lineWidth = 1;  // in pixels; set by the .template file
    std::vector<VtGridObject> floorGrids, wallGrids;

private:
    void OnDestroyed() override;
    void MakeGrid(const VtFieldArea& area, eVtPlaceOption placeOption);
    // Shows the lines of the areas that suit an object, and hides the others. For null, hides all.
    static void ShowGrids(const std::vector<VtGridObject>& grids, const VtFieldObject* obj);

    static inline Ref<VtRoomGridMaker> instance;
    Ref<Material> lineMat;
    Ref<Camera> MyCamera;
    Color floorColor{0}, wallColor{0};
};
