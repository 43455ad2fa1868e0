// A VtGameReset must clear the static variables of the features before the next player logs in. This test reads the
// source files and reports variables that are never cleared. It skips types that clear themselves, such as Ref. It also
// skips containers inside functions, since these are only caches.
#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>
#include <regex>
#include <set>

namespace {

// Variables that need no reset, grouped by the reason. "PatchVersion::" means all variables of that class.
const std::set<std::string> Lasting = {
    // Variables that are restored by a guard object's destructor.
    "ClickSound::running", "LayoutSave::isUnderWay", "NextScreen::due", "Plan::isShowingWindows", "ScreenLock.holders",
    "VtRequest::m_isAddInventoryEditMode", "WindowReturn::isNow",
    // Variables that list the existing objects, or count the objects that exist or were ever created.
    "EditAreaCtrl::Debug_Count", "FlatTileCtrl::Debug_Count", "OutlineCtrl::Debug_Count", "TextDraft.drafts",
    "VtAssetBundlesMgr::m_AssetBundleCreateCountDic", "VtAssetBundlesMgr::m_InProgressOperations",
    "VtKit2dMeshInfo::", "VtUILayoutDrawItem::Debug_Count", "VtUIPressSignal::list", "VtUISpeechObstacle::all",
    "VtUIWindowFrame::all",
    // Counters whose values must never repeat.
    "CDFieldObject::uniqueKeyChanges", "CDTimer.msLastKey", "VtCustomIndexColor::LastKeyIndex",
    "VtSkelAnimControl::BuffTypeUniqueKey", "VtSkinEffectInfo::LastUniqueKey",
    // Variables of the device or the application.
    "PatchVersion::", "TallyPlayManager::UseName_Kor", "TsNotificationBridge::", "VtPatcher::mVersionPath",
    "VtPrefabPool::mUseSpawnPool", "VtSettings::", "VtSkeletonMeshCashingMgr::IsCashingMode",
    // Variables that are always set before they are read.
    "CameraCtrl::PIXEL_SIZE", "CameraCtrl::UI_PIXELSIZE", "ShopNpcMarks.discarded", "VtNPCAICtrl::viewBefore",
    "VtObjectHandler::IsDirtyDespawnProcess", "VtObjectHandler::IsModified_ZValueAutoSettingList",
    "VtUIAtlasManager::", "VtUIGlobalWindowMgr::mBuildLimitOption"};

// One variable, function or class of a file, without its comments.
struct Block {
    // Prefixes for the names in this block. In class CDTimer, `file` is "CDTimer." and `scope` is "CDTimer::". At file
    // level, both are "CDTimer.".
    std::string file, scope;
    std::string function;  // the name with the scope, if the block is a function
    std::string text;
    bool isInHeader;
};

void ReadBlocks(const std::filesystem::path& path, std::vector<Block>& blocks) {
    static const std::regex opening("(class|struct|namespace) ([\\w:]+).*");
    const bool isHeader = path.extension() == ".h";
    const std::string file = path.stem().string() + ".";
    std::string outer = file, scope = file;
    std::ifstream text(path);
    for (std::string line; std::getline(text, line);) {
        line.resize(line.find_last_not_of(' ', line.find("//") - 1) + 1);
        if (line.empty() || line[0] == '#') continue;
        const size_t open = line.find('('), start = line.find_last_of(" *&", open) + 1;
        const std::string name = open == std::string::npos ? "" : line.substr(start, open - start);
        if (std::isalpha(uint8_t(line[0])) && !line.ends_with(':')) {
            std::smatch found;
            const bool opens = line.ends_with('{') && std::regex_match(line, found, opening);
            scope = opens ? found[2].str() + "::" : outer;
            if (opens && found[1] == "namespace") outer = scope;
            blocks.push_back({file, scope, name.find(':') == std::string::npos ? scope + name : name, "", isHeader});
        } else if (scope != outer && line.ends_with('}') && !name.empty()) {
            blocks.insert(blocks.end() - 1, {file, scope, scope + name, line, isHeader});
        }
        if (!blocks.empty()) blocks.back().text += line + "\n";
    }
}

std::vector<Block> ReadSources() {
    std::vector<Block> blocks;
    for (const char* folder : {"src/core/settings", "src/core/state", "src/ui", "src/game", "src/script"})
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if (entry.is_regular_file() && !entry.path().string().starts_with("src/game/devtools"))
                ReadBlocks(entry.path(), blocks);
    return blocks;
}

// The names in declarations such as "static inline bool IsOpen = false, IsNew = true;".
std::vector<std::string> ListVariables(const Block& block) {
    static const std::regex declaration(
        "\\s*(inline |static |extern |constinit )*(?!class|concept|enum|friend|namespace|return|struct|using)"
        "([\\w:]+(?:<[^()\n]*(?:\\([^()\n]*\\)[^()\n]*)*>)?)[ *&]+(\\w+)((?: =|[{[,])[^;]*)?;");
    static const std::regex clearsItself("\\b(Event|Ref|weak_ptr)\\b"), further(",\\s+[*&]?(\\w+)(?= =|[{[,]|$)");
    std::vector<std::string> names;
    for (size_t at = 0; at != std::string::npos; at = block.text.find("\n    static ", at + 1)) {
        std::smatch found;
        if (!std::regex_search(block.text.begin() + at, block.text.end(), found, declaration,
                               std::regex_constants::match_continuous))
            continue;
        const std::string type = found[2], otherNames = found[4];
        const bool isLocal = at > 0 && !block.isInHeader && found[1] != "inline ";
        if (std::regex_search(type, clearsItself) || (isLocal && (type.starts_with("std::") || type == "auto")))
            continue;
        names.push_back(block.scope + found[3].str());
        for (std::sregex_iterator next(otherNames.begin(), otherNames.end(), further), end; next != end; ++next)
            names.push_back(block.scope + (*next)[1].str());
    }
    return names;
}

// Lists all names in the code that resets the game, and in the functions that this code calls.
std::set<std::string> ListResets(const std::vector<Block>& blocks) {
    std::set<std::string> names;
    const auto add = [&](const Block& block) {
        static const std::regex name("(\\w+::)*\\w+");
        const std::string scope = block.function.substr(0, block.function.find_last_of(":.") + 1);
        for (std::sregex_iterator found(block.text.begin(), block.text.end(), name), end; found != end; ++found)
            for (const std::string& in : {std::string(), scope, block.scope, block.file})
                names.insert(in + found->str());
    };
    for (const Block& block : blocks)
        // GameStatusComponents.cpp and GlobalState.cpp also clear some variables without a VtGameReset.
        if (block.text.find("VtGameReset::") != std::string::npos || block.file == "GameStatusComponents." ||
            block.file == "GlobalState.")
            add(block);
    const std::set<std::string> called = names;
    for (const Block& block : blocks)
        if (called.contains(block.function)) add(block);
    return names;
}

TEST(VtGameResetTest, ClearsWhatTheFeaturesKeep) {
    const std::vector<Block> blocks = ReadSources();
    const std::set<std::string> resets = ListResets(blocks);
    std::set<std::string> unused = Lasting;
    for (const Block& block : blocks)
        for (const std::string& name : ListVariables(block)) {
            if (resets.contains(name)) continue;
            EXPECT_TRUE(Lasting.contains(name) || Lasting.contains(block.scope))
                << name << " outlives the player. Clear it in a VtGameReset, or say in this test why it may stay.";
            unused.erase(name);
            unused.erase(block.scope);
        }
    for (const std::string& name : unused) ADD_FAILURE() << name << " needs no mention here any more.";
}

}  // namespace
