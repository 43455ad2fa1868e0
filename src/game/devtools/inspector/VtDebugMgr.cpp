/*
 * Takes snapshots of the loaded objects and draws them page by page over the game. In each frame
 * OnGUI draws the buttons, whose clicks act at once, and then the page that ShowKind selects. The
 * counted lists come from the last call of CollectObjectInfos and can be older than the scene,
 * whereas bundles and cached assets are read anew in each frame. The drawing methods share a pen
 * in unscaled units: text moves it down, a button moves it right, and NextRow ends a row, so the
 * order of the calls makes the layout.
 */
#include "game/devtools/inspector/VtDebugMgr.h"

#include <imgui.h>

#include "core/collections/VtUtilList.h"
#include "core/diagnostics/VtDebug.h"
#include "core/files/VtUtilPath.h"
#include "core/files/VtXmlFiles.h"
#include "core/scene/VtUtilObject.h"
#include "engine/asset/Assets.h"
#include "engine/base/Flags.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Engine.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/skeletons/SkeletonRenderer.h"
#include "game/startup/content/VtLoadAsset.h"

using eHideFlags = VtDebugMgr::eHideFlags;
ENUM_VALUES(VtDebugMgr_eShowKind, {"None", 0}, {"Component", 1}, {"Object", 2}, {"Texture", 3}, {"TextAsset", 4},
            {"Assetbundle", 5}, {"CashingObject", 6}, {"PlacementObject", 7})

namespace {

constexpr float StartX = 30, StartY = 30;
constexpr float LargeBtnWidth = 250, SmallButtonW = 80, ButtonHeight = 50;
constexpr float TextHeight = 24, XGap = 20, YGap = 20;
// 30 + 3 * (250 + 20) = 840. A screen 420 wide gets the scale 0.5, and one wider than 840 keeps
// the scale 1.
constexpr float WholeWidth = StartX + 3 * (LargeBtnWidth + XGap);  // on a narrower screen, everything is scaled down
constexpr uint32_t Yellow = IM_COL32(255, 235, 4, 255), Red = IM_COL32(255, 0, 0, 255), Black = IM_COL32(0, 0, 0, 255);
constexpr int MaxTextureSize = 4096;

constexpr std::pair<eHideFlags, const char*> FlagNames[] = {{eHideFlags::None, "None"},
                                                            {eHideFlags::DontUnload, "DontUnload"},
                                                            {eHideFlags::FromBundle, "FromBundle"},
                                                            {eHideFlags::Inactive, "Inactive"}};

ImVec2 pen;  // where the next line or button goes, before scaling
float scale = 1;
// rowEnd is the bottom of the last button drawn. OnGUI stores it, plus a gap, in pageEnd, because
// the height of the window must be set before the buttons are drawn. The window therefore uses the
// height of the previous frame.
float rowEnd = 0, pageEnd = 0;

// An asset with both kept and loaded set gives 1 | 2 = 3. The result serves as a dictionary key,
// so each combination of flags is a group of its own and an object falls into exactly one group.
eHideFlags Join(std::initializer_list<std::pair<bool, eHideFlags>> flags) {
    int32_t all = 0;
    for (const auto& [isSet, flag] : flags)
        if (isSet) all |= int32_t(flag);
    return eHideFlags(all);
}
eHideFlags FlagsOf(const Node& node) {
    return Join({{node.IsKeptAcrossScenes(), eHideFlags::DontUnload}, {!node.IsActiveInScene(), eHideFlags::Inactive}});
}
eHideFlags FlagsOf(const Asset& asset) {
    return Join({{asset.kept, eHideFlags::DontUnload}, {asset.loaded, eHideFlags::FromBundle}});
}

// Visits a node before its children. The inner lambda receives itself as `self`, because a lambda
// declared with auto can't use its own name in its body.
void ForEachNode(const std::function<void(Node&)>& visit) {
    const auto walk = [&](const auto& self, const std::vector<Node*>& nodes) -> void {
        for (Node* node : nodes) {
            visit(*node);
            self(self, node->GetChildren());
        }
    };
    walk(walk, Engine::GetRoots());
}

void NextRow(float height) {
    pen.x = StartX;
    pen.y += height;
}

}  // namespace

// Tells whether the line with a given number is on the page.
class VtDebugMgr::Page {
public:
    explicit Page(int32_t page) : first(page * LineCount) {}
    bool Shows(int32_t number) const { return number >= first && number < first + LineCount; }

    int32_t first;
};

std::string VtDebugMgr::GetHideFlagsString(eHideFlags flags) {
    std::string names;
    for (const auto& [flag, name] : FlagNames)
        if (VtUtil::HasBitFlag(flags, flag)) names += (names.empty() ? "" : ", ") + std::string(name);
    return names;
}

// A step past an end lands on the opposite end, whatever its size: with last = 4, page 3 goes to 0
// for a step of 10, and to 4 for a step of -10.
int32_t VtDebugMgr::StepPage(int32_t page, int32_t step, int32_t last) {
    const int32_t next = page + step;
    return next < 0 ? last : next > last ? 0 : next;
}

void VtDebugMgr::CountNode(Node& node) {
    bool isPlaced = false;
    // Every component counts for its class, but the node adds at most one to PlacementObjectDic,
    // even if it has several VtPlacementObject components. Types are compared by address, so only
    // the exact class matches.
    for (const Component* component : node.GetComponents()) {
        Info.IncreaseComponent(component->GetType());
        isPlaced |= &component->GetType() == &VtPlacementObject::type;
    }
    if (!isPlaced) return;
    Node& root = node.GetRoot();
    // All root nodes share one key. Other nodes are grouped by the name of their root, so roots
    // with equal names are counted together. A new entry starts at 0, because std::map
    // value-initializes it.
    ++PlacementObjectDic[&root == &node ? "Root is this" : root.name][FlagsOf(node)];
}

void VtDebugMgr::CollectObjectInfos() {
    // These three describe a single moment and must start empty. ComponentList and ObjectList are
    // not cleared, since they keep the counts of earlier snapshots.
    Info.TexList.clear();
    Info.TextAssetList.clear();
    PlacementObjectDic.clear();
    ForEachNode(CountNode);
    for (const Asset* asset : Asset::GetAll()) {
        Info.IncreaseObject(asset->GetType());
        if (&asset->GetType() == &Texture::type) Info.AddTexture(static_cast<const Texture*>(asset));
        if (&asset->GetType() == &DataAsset::type) Info.AddTextAsset(*static_cast<const DataAsset*>(asset));
    }
    // Must follow all the counting, since the pages draw the OutputString that it fills in. It may
    // also move another class into the selected row, which DrawObjects notices by comparing types.
    Info.Sorting();
    const std::string path = VtUtil::pathForDocumentsFile("ObjectDebugInfos.xml");
    if (!VtNetConstants::StringToFile(path, Info.ToXml()))
        VtDebug::LogError(eVtDebug::Normal, "The object inspector can't write its file");
}

void VtDebugMgr::CollectObjectDetails() {
    // Only these two kinds list classes. For any other kind, the details collected before stay as
    // they are.
    if (ShowKind != eShowKind::Component && ShowKind != eShowKind::Object) return;
    DetailNameDic.clear();
    DetailTotalCount = 0;
    const auto add = [](eHideFlags flags, const std::string& name) {
        DetailNameDic[flags].push_back(name);
        ++DetailTotalCount;
    };
    // A node with two components of the type is added twice, so the total counts components and
    // not nodes. The flags and the name are those of the node.
    ForEachNode([&](Node& node) {
        for (const Component* component : node.GetComponents())
            if (&component->GetType() == DetailType) add(FlagsOf(node), node.name);
    });
    for (const Asset* asset : Asset::GetAll())
        if (&asset->GetType() == DetailType) add(FlagsOf(*asset), asset->name);
}

// The window ends at its last row of buttons. The text below isn't part of it, so touches there reach the game.
void VtDebugMgr::OnGUI() {
    const glm::vec2 screen = Screen::Size();
    scale = std::min(1.0f, screen.x / WholeWidth);
    ImGui::SetNextWindowPos({0, 0});
    // pageEnd is 0 in the first frame, so the window is then only StartY high.
    ImGui::SetNextWindowSize({screen.x, std::max(pageEnd, StartY) * scale});
    ImGui::Begin("Object Inspector", nullptr,
                 ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground | ImGuiWindowFlags_NoMove |
                     ImGuiWindowFlags_NoScrollWithMouse | ImGuiWindowFlags_NoSavedSettings);
    ImGui::SetWindowFontScale(scale);
    pen = {StartX, StartY};
    DrawButtons();
    DrawPage();
    pageEnd = rowEnd + YGap;
    ImGui::End();
}

void VtDebugMgr::DrawButtons() {
    if (Button("CollectObjectInfos", LargeBtnWidth)) CollectObjectInfos();
    if (Button("Toggle ShowKind", LargeBtnWidth)) {
        // ShowKind is public and could hold a number outside the enum. Such a value goes to
        // Component, while PlacementObject, the last kind, goes back to None.
        const bool isListed = ShowKind >= eShowKind::None && ShowKind < eShowKind::PlacementObject;
        const bool isLast = ShowKind == eShowKind::PlacementObject;
        ShowKind = isListed ? eShowKind(int32_t(ShowKind) + 1) : isLast ? eShowKind::None : eShowKind::Component;
    }
    if (Button("Delete ErrorTex", LargeBtnWidth))
        for (Asset* asset : Asset::GetAll()) {
            if (&asset->GetType() != &Texture::type) continue;
            Ref<Texture> texture = static_cast<Texture*>(asset);
            if (texture->GetWidth() > MaxTextureSize || texture->GetHeight() > MaxTextureSize)
                VtUtil::DestroyTexture(texture);
        }
    NextRow(ButtonHeight + YGap);
    // The label names the value that a click will set, not the present one.
    const char* const flip =
        SkeletonRenderer::UseLateUpdateLimit ? "UseLateUpdateLimit => false" : "UseLateUpdateLimit => true";
    if (Button(flip, LargeBtnWidth)) SkeletonRenderer::UseLateUpdateLimit = !SkeletonRenderer::UseLateUpdateLimit;
    NextRow(ButtonHeight + YGap);
}

void VtDebugMgr::DrawPage() {
    switch (ShowKind) {
        case eShowKind::None:
            return;
        case eShowKind::Component:
            return DrawLines(ComponentPageNum, Info.ComponentList);
        case eShowKind::Object:
            return DrawObjects();
        case eShowKind::Texture:
            return DrawLines(TexturePageNum, Info.TexList);
        case eShowKind::TextAsset:
            return DrawLines(TextAssetPageNum, Info.TextAssetList);
        case eShowKind::Assetbundle:
            return DrawBundles();
        case eShowKind::CashingObject:
            return DrawCashingObjects();
        case eShowKind::PlacementObject:
            return DrawPlacementObjects();
    }
}

template <class Entry>
void VtDebugMgr::DrawLines(int32_t& page, const std::vector<Entry>& list) {
    OnGUI_PageInfo(page, int32_t(list.size()));
    // Must come after OnGUI_PageInfo, which limits `page` to the list and handles the page
    // buttons. The lines then follow a click in the same frame.
    const Page shown(page);
    for (int32_t i = shown.first; i < int32_t(list.size()) && shown.Shows(i); ++i)
        OnGUI_Text(list[size_t(i)].OutputString, Yellow);
}

void VtDebugMgr::DrawObjects() {
    OnGUI_PageInfo(ObjectPageNum, int32_t(Info.ObjectList.size()));
    OnGUI_DetailInfo();
    const Page shown(ObjectPageNum);
    bool isSelected = false;
    for (int32_t i = shown.first; i < int32_t(Info.ObjectList.size()) && shown.Shows(i); ++i) {
        const DOData& data = Info.ObjectList[size_t(i)];
        OnGUI_Text(data.OutputString, Yellow);
        if (i - shown.first != DetailKindNum) continue;
        isSelected = true;
        // CollectObjectDetails walks through all nodes and assets, so it runs only when the type
        // in the selected row differs from the one remembered, and not in every frame.
        if (std::exchange(DetailType, data.objType) != data.objType) CollectObjectDetails();
        DrawDetails();
    }
    if (isSelected) return;
    // No line matched: DetailKindNum is -1, or the page has fewer lines. Forgetting the type makes
    // the next selection collect its names again, even for the same class.
    DetailType = nullptr;
    DetailNameDic.clear();
}

void VtDebugMgr::DrawDetails() {
    const int32_t first = DetailPageNum * DetailLineCount;
    // Numbers the names across all groups; the headings don't count. With 20 lines to a page and
    // DetailPageNum = 1, the names 20 to 39 appear, but the heading of every group is drawn on
    // each page.
    int32_t number = 0;
    for (const auto& [flags, names] : DetailNameDic) {
        pen.x = StartX + 20;
        OnGUI_Text(GetHideFlagsString(flags), Yellow);
        pen.x = StartX + 30;
        for (const std::string& name : names) {
            if (number >= first && number < first + DetailLineCount)
                OnGUI_Text(Format("[{0}]{1}", number, name), Yellow);
            ++number;
        }
    }
    pen.x = StartX;
}

void VtDebugMgr::DrawBundles() {
    const auto& created = VtAssetBundlesMgr::m_AssetBundleCreateCountDic;
    OnGUI_PageInfo(AssetbundlePageNum, int32_t(created.size()));
    const Page shown(AssetbundlePageNum);
    // Starts at -1 because the loop increments it before the test. Bundles on other pages must be
    // counted too, or the numbers of the later ones would shift.
    int32_t number = -1;
    for (const auto& [name, count] : created) {
        if (!shown.Shows(++number)) continue;
        std::string line = Format("{0} : {1} CreateCount = {2}", number, name, count);
        // A bundle that has been created may not be in the loaded list now. Its line then ends
        // after the CreateCount.
        const auto loaded = VtAssetBundlesMgr::m_LoadedAssetBundles.find(name);
        if (loaded != VtAssetBundlesMgr::m_LoadedAssetBundles.end())
            line += loaded->second.m_AssetBundle ? Format(" ReferencedCount = {0}", loaded->second.m_ReferencedCount)
                                                 : " Bundle is null. ]";
        OnGUI_Text(line, Yellow);
    }
}

void VtDebugMgr::DrawCashingObjects() {
    // std::map sorts bundles and assets by name, so the order of the lines doesn't depend on the
    // order in CashingAssetObjectDic.
    std::map<std::string, std::map<std::string, bool>> groups;  // for each bundle, whether each asset still exists
    int32_t total = 0;
    if (VtLoadAsset::IsInstancing())
        for (const auto& [bundle, assets] : VtLoadAsset::Get()->CashingAssetObjectDic)
            for (const auto& [name, kept] : assets) {
                groups[bundle][name] = bool(kept.object);
                ++total;
            }
    OnGUI_PageInfo(CashingObjectPageNum, total);
    const Page shown(CashingObjectPageNum);
    int32_t number = 0;
    for (const auto& [bundle, assets] : groups) {
        if (shown.Shows(number)) {
            OnGUI_Text(Format("[ {0}={1} ]", bundle, assets.size()), Red);
            ++number;
        }
        int32_t inGroup = 0;
        for (const auto& [name, isThere] : assets) {
            if (shown.Shows(number)) OnGUI_Text(Format("{0}.{1}{2}", inGroup, name, isThere ? "" : " = null"), Yellow);
            ++number;
            ++inGroup;
        }
    }
}

void VtDebugMgr::DrawPlacementObjects() {
    std::vector<std::string> lines;
    for (const auto& [root, counts] : PlacementObjectDic)
        for (const auto& [flags, count] : counts)
            lines.push_back(Format("{0}.{1} = {2}", root, GetHideFlagsString(flags), count));
    OnGUI_PageInfo(PlacementObjectPageNum, int32_t(lines.size()));
    const Page shown(PlacementObjectPageNum);
    for (int32_t i = shown.first; i < int32_t(lines.size()) && shown.Shows(i); ++i)
        OnGUI_Text(lines[size_t(i)], Yellow);
}

void VtDebugMgr::OnGUI_PageInfo(int32_t& currentPageNum, int32_t totalCount) {
    const int32_t last = GetLastPage(totalCount);
    // The list may have become shorter since the last frame, and the page would then lie beyond
    // its end.
    currentPageNum = std::min(currentPageNum, last);
    OnGUI_Text(Format("ShowKind = {0} [Page = {1} / {2}] [Count = {3}]", TypeOf<eShowKind>().NameOf(int64_t(ShowKind)),
                      currentPageNum, last, totalCount),
               Yellow, true);
    NextRow(YGap);
    // The text above is already drawn, so the header shows a new page number one frame after the
    // click.
    if (Button("Reset", SmallButtonW)) currentPageNum = 0;
    for (const auto& [name, step] : {std::pair("-1", -1), {"+1", 1}, {"-10", -10}, {"+10", 10}})
        if (Button(name, SmallButtonW)) currentPageNum = StepPage(currentPageNum, step, last);
    NextRow(ButtonHeight + YGap);
}

void VtDebugMgr::OnGUI_DetailInfo() {
    const int32_t last = DetailTotalCount / DetailLineCount;
    OnGUI_Text(Format("DetailKindNum = {0}, DetailType = {1}, DetailPage = {2} / {3}", DetailKindNum,
                      DetailType ? DetailType->name : "null", DetailPageNum, last + 1),
               Yellow, true);
    NextRow(YGap);
    // ImGui identifies a button by its whole label but shows only the part before ##.
    // OnGUI_PageInfo has a Reset button in the same window, and the suffix keeps the two apart.
    if (Button("Reset##Kind", SmallButtonW)) DetailKindNum = -1;
    // Stepping also works while no row is selected: with 30 lines to a page, Kind-1 goes from -1
    // to 29, and Kind+1 goes from -1 to 0.
    if (Button("Kind-1", SmallButtonW)) DetailKindNum = StepPage(DetailKindNum, -1, LineCount - 1);
    if (Button("Kind+1", SmallButtonW)) DetailKindNum = StepPage(DetailKindNum, 1, LineCount - 1);
    if (Button("Page-1", SmallButtonW)) DetailPageNum = StepPage(DetailPageNum, -1, last);
    if (Button("Page+1", SmallButtonW)) DetailPageNum = StepPage(DetailPageNum, 1, last + 1);
    NextRow(ButtonHeight + YGap);
}

// Writes a line of text with a shadow at its lower right. With isOutlined, the shadow is wider.
void VtDebugMgr::OnGUI_Text(const std::string& title, uint32_t color, bool isOutlined) {
    // The foreground list isn't clipped to the inspector's window, which ends above the lines of
    // the page.
    ImDrawList& screen = *ImGui::GetForegroundDrawList();
    const float size = 20 * scale;
    const auto draw = [&](float shift, uint32_t ink) {
        screen.AddText(ImGui::GetFont(), size, {pen.x * scale + shift, pen.y * scale + shift}, ink, title.c_str());
    };
    const ImVec2 extent = ImGui::GetFont()->CalcTextSizeA(size, FLT_MAX, 0, title.c_str());
    screen.AddRectFilled({pen.x * scale - 4, pen.y * scale - 1},
                         {pen.x * scale + extent.x + 4, pen.y * scale + TextHeight * scale}, IM_COL32(0, 0, 0, 150));
    // Later calls cover earlier ones, so the coloured text must come last. It is drawn one pixel
    // up and left of the pen, which leaves the black copies visible at its lower right.
    draw(0, Black);
    if (isOutlined) draw(1, Black);
    draw(-1, color);
    pen.y += TextHeight;
}

bool VtDebugMgr::Button(const char* name, float width) {
    ImGui::SetCursorScreenPos({pen.x * scale, pen.y * scale});
    // Successive calls form a row: small buttons start at x = 30, 130 and 230. pen.y stays, so the
    // caller has to end the row with NextRow.
    pen.x += width + XGap;
    rowEnd = pen.y + ButtonHeight;
    return ImGui::Button(name, {width * scale, ButtonHeight * scale});
}
