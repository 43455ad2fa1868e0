// The line round a placed object's footprint, on the floor or on the wall. The object makes the line from
// Etc/Outline.template. All outlines are in one layer, so that ShowAll can show or hide them together.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"

class LineRenderer;
class VtFieldAreaInfo;
class VtFieldTileMgr;
struct DBC_ItemData;

class OutlineCtrl final : public Component {
    CLASS_TYPE(OutlineCtrl)

public:
    // Sets up the line around a footprint, but leaves it hidden. Returns the line's node, or null if the member `line`
    // isn't set.
    Node* DrawFloorGrid(const VtFieldAreaInfo& areaInfo, const DBC_ItemData* itemData, VtFieldTileMgr& MyTileMgr);
    // Moves the outline to another footprint.
    void SetOutline(const VtFieldAreaInfo& areaInfo, VtFieldTileMgr& MyTileMgr);
    void SetActive(bool flag);
    static void ShowAll(bool flag);
    void SetSortingOrder(const std::string& sortinglayerName, int32_t depth);
    void SetSpriteZPos(const std::string& sortinglayerName, int32_t depth) { SetSortingOrder(sortinglayerName, depth); }
    // Destroys the outline at once, instead of at the end of the frame.
    void RemoveOutline();

    static inline int32_t Debug_Count = 0;  // how many outlines exist

    // Set by the .template file.
    Ref<LineRenderer> line;
    float lineWidth = 3;  // in pixels

    Color outlineColor{1};

private:
    void OnCreated() override { ++Debug_Count; }
    void OnDestroyed() override { --Debug_Count; }
};
