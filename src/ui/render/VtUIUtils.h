// Sets the depths of a panel's widgets so that widgets with the same atlas or font share a draw call. Sprites are drawn
// first, each over its parent. Pre-rendered text and labels follow.
//
// In a widget's name such as "2#3.Title", 2 is the layer, and 3 moves the widget forward within the layer.
#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"

enum class eVtWindowType : int32_t;
enum class eVtWindowGroup : int32_t;
enum class eVtUIMode : int32_t;
enum class eVtUISubState : int32_t;
class Label;
class Node;
class Panel;
class UIWidget;

class VtUIUtils {
public:
    // Sets the depths of a panel's widgets. With bUseOverlaps, overlapping widgets of one atlas get successive depths.
    static void ExecuteWidgetDepthInPanel(Panel& panel, bool bUseOverlaps);
    // Sets the depths of the widgets in the panel and in all panels below it, including inactive panels.
    static void ExecuteWidgetDepthInPanelAll(Panel& panel, bool bUseOverlaps);
    static void ExecuteWidgetDepthInPanels(const std::vector<Panel*>& panels, bool bUseOverlaps);
    // Takes the widgets' layers and levels from their names, and then sets the depths in the panel.
    static void ExecuteWidgetPriorityByName(Panel& panel);

    // Gets the rectangle with these corners, clockwise from the bottom left. Returns false if the rectangle is empty.
    static bool CornersToRect(const std::array<glm::vec3, 4>& corners, Rect& rect);

    // Convert window types, groups, UI modes and sub-states to and from the names that layouts and tables use. Unknown
    // values give "None".
    static eVtWindowType eVtWindowType_GetValue(std::string_view name);
    static eVtWindowGroup eVtWindowGroup_GetValue(std::string_view name);
    static eVtUIMode eVtUIMode_GetValue(std::string_view name);
    static eVtUISubState eVtUISubState_GetValue(std::string_view name);
    static const std::string& eVtWindowType_GetName(eVtWindowType value);
    static const std::string& eVtWindowGroup_GetName(eVtWindowGroup value);
    static const std::string& eVtUIMode_GetName(eVtUIMode value);
    static const std::string& eVtUISubState_GetName(eVtUISubState value);

private:
    // Widgets on one level that use the same atlas. `material` is the atlas's id, or 0 for widgets without an atlas.
    struct Group {
        int32_t material;
        std::vector<UIWidget*> widgets;
    };
    using WidgetMap = std::map<int, std::vector<Group>>;     // by level
    using FontMap = std::map<int32_t, std::vector<Label*>>;  // by font
    struct DepthInPanelInfo {
        WidgetMap widgetDepthDic;
        WidgetMap imageTextDepthDic;  // widgets whose atlas has a name that starts with "TEXT_"
        FontMap fontDics;
    };

    static void ExecuteWidgetDepthSetting(const Node& node, int depth, std::map<int, DepthInPanelInfo>& layers);
    // Set the depths of widgets and labels from startDepth on, and return the next free depth.
    static int SettingWidgetDepth(int startDepth, const WidgetMap& widgets, bool bUseOverlaps);
    static int SettingLabelDepth(int startDepth, const FontMap& fonts);
    static void ExecuteWidgetDepthByOverlaps(const WidgetMap& widgets);
};
