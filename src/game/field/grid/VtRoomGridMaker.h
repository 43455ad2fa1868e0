// Shows grid lines in edit mode, around all tiles on which the player can put the selected object. CameraCtrl makes the
// component from GridMaker.template.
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
    // CreateGrid adds the lines of an open zone. CreateGridTask calls CreateGrid, and then waits for a frame.
    void CreateGrid(int32_t zoneId);
    Routine CreateGridTask(int32_t zoneId);
    // Adds lines for all areas on which `obj` may stand, even in closed zones. The lines are hidden at first.
    void CreateObjectGrid(const VtFieldObject& obj);
    void RemoveAllGrid();

    // After a short delay, show or hide the lines for the held object.
    void SetGrid_Floor(bool flag);
    void SetGrid_Wall(bool flag);
    // Show the lines for `obj`, or hide all lines, without a delay.
    void EnableGrid_Floor(const VtFieldObject& obj) { ShowGrids(floorGrids, &obj); }
    void EnableGrid_Wall(const VtFieldObject& obj) { ShowGrids(wallGrids, &obj); }
    void DisableGrid_Floor() { ShowGrids(floorGrids, nullptr); }
    void DisableGrid_Wall() { ShowGrids(wallGrids, nullptr); }

    // The colour of the lines on floors or on walls, from DBC_FlatColorData. Transparent if the table has none.
    static Color GetGridColor(Type_ItemPlaceLocateType locateType);
    // One of five plain colours, to tell lines apart.
    static Color GetRandomColor();
    // All areas of a kind in the loaded field, even those in closed zones.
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
