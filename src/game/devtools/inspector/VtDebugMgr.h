// The object inspector shows developers what is loaded: textures, data assets, bundles, cached assets, placed objects,
// and the number of objects of each class. It draws one page of lines in every frame.
#pragma once

#include "game/devtools/inspector/DOInfo.h"

class Node;

class VtDebugMgr {
public:
    enum class eShowKind : int32_t {
        None,
        Component,
        Object,
        Texture,
        TextAsset,
        Assetbundle,
        CashingObject,
        PlacementObject
    };
    // The inspector groups the loaded objects by these flags.
    enum class eHideFlags : int32_t { None = 0, DontUnload = 1, FromBundle = 2, Inactive = 4 };

    static void OnGUI();
    // Counts everything that is loaded, and writes the result to ObjectDebugInfos.xml.
    static void CollectObjectInfos();
    // Lists the names of all objects of the type DetailType, grouped by their eHideFlags.
    static void CollectObjectDetails();
    static std::string GetHideFlagsString(eHideFlags flags);
    // The page number after a step. It wraps round at both ends.
    static int32_t StepPage(int32_t page, int32_t step, int32_t last);
    static int32_t GetLastPage(int32_t totalCount) { return LineCount > 0 ? totalCount / LineCount + 1 : 1; }

    static inline eShowKind ShowKind = eShowKind::None;
    static inline int32_t LineCount = 30;
    static inline int32_t ComponentPageNum = 0, ObjectPageNum = 0, TexturePageNum = 0, TextAssetPageNum = 0,
                          AssetbundlePageNum = 0, CashingObjectPageNum = 0, PlacementObjectPageNum = 0;
    static inline int32_t DetailKindNum = -1;  // the selected row of the objects' page
    static inline const Type* DetailType = nullptr;
    static inline int32_t DetailPageNum = 0;
    static inline std::map<eHideFlags, std::vector<std::string>> DetailNameDic;
    static inline int32_t DetailTotalCount = 0;
    static inline int32_t DetailLineCount = 20;
    // The number of placed objects, by the name of their root node and by their flags.
    static inline std::map<std::string, std::map<eHideFlags, int32_t>> PlacementObjectDic;
    static inline DOInfo Info;

private:
    // One page of a long list. Tells whether a line of the list is on this page.
    class Page;

    static void CountNode(Node& node);
    static void DrawButtons();
    static void DrawPage();
    static void DrawObjects();
    static void DrawDetails();
    static void DrawBundles();
    static void DrawCashingObjects();
    static void DrawPlacementObjects();
    static void OnGUI_PageInfo(int32_t& currentPageNum, int32_t totalCount);
    static void OnGUI_DetailInfo();
    static void OnGUI_Text(const std::string& title, uint32_t color, bool isOutlined = false);
    static bool Button(const char* name, float width);
    template <class Entry>
    static void DrawLines(int32_t& page, const std::vector<Entry>& list);
};
using VtDebugMgr_eShowKind = VtDebugMgr::eShowKind;
ENUM_TYPE(VtDebugMgr_eShowKind)
