// Where assets come from: packed files, one for each bundle, and the built-in resources beside the program, which are
// there before any bundle is. What is loaded is an Asset (a template, a texture, a sound...) that belongs to nobody:
// keep it in a Ref, and Asset::DestroyUnused takes what nothing refers to.
//
//     Ref<Template> splash = Assets::Load<Template>("Prefabs/VtSplash");
//     std::shared_ptr<Bundle> field = Bundle::Open(Files::Folders().persistent, "Field");
//     Ref<Texture> grass = field->Load<Texture>("grass");
//
// Names of assets are compared without regard to case and without their ending. A path in an asset's own data is
// looked up in its bundle; "@ui/Common" names an asset of another open bundle, "@builtin/Prefabs/Star" a built-in one.
#pragma once

#include <any>
#include <iosfwd>

#include "engine/scene/Asset.h"
#include "engine/scene/Routine.h"

// A file with no kind of its own, as it is: texts, tables, rows of bytes.
class DataAsset final : public Asset {
    CLASS_TYPE(DataAsset)

public:
    DataAsset() = default;
    explicit DataAsset(std::string content) : content(std::move(content)) {}
    std::string content;
};

// The file that an asset is made from.
struct AssetFile {
    std::string name;  // without folders and ending
    std::string path;  // "bundle/Folder/Name.ending", for messages
    std::string content;
    // Finds another asset by a path that stands in this one's data; none when there is no such thing.
    std::function<Ref<Asset>(std::string_view path, const Type& type)> load;
    mutable std::any decoded;  // for a kind that decodes: the result, instead of the content. It may be moved from

    template <class T>
    Ref<T> Load(std::string_view wanted) const {
        return Ref<T>(static_cast<T*>(load(wanted, T::type).Get()));
    }
};

// How files of an ending become assets. Rooms above register theirs at start; other files are DataAssets.
struct AssetKind {
    const Type* type;
    Ref<Asset> (*make)(const AssetFile& file);                   // none when the file is damaged
    void (*link)(Asset& made, const AssetFile& file) = nullptr;  // then finds what it refers to, perhaps in circles
    // Slow work before `make`, which a request leaves to a worker. It may touch no object.
    std::any (*decode)(std::string_view content) = nullptr;
};

class AssetKinds {
public:
    static void Register(std::string_view ending, const AssetKind& kind);  // ".png"
    static const AssetKind& Of(std::string_view path);
};

// Assets on their way in. Goes on when its bundle, or one that this needs, is closed meanwhile.
class AssetRequest : public Operation {
public:
    // Once it is done: the asset that was asked for, or none; or all of them.
    Ref<Asset> GetAsset() const { return assets.empty() ? nullptr : assets.front(); }
    template <class T>
    Ref<T> Get() const {
        Asset* asset = GetAsset().Get();
        return asset && asset->GetType().Is(T::type) ? static_cast<T*>(asset) : nullptr;
    }
    const std::vector<Ref<Asset>>& GetAll() const { return assets; }
    // Loads what is left within this call.
    void FinishNow();

private:
    friend class Bundle;
    struct Decoding;
    // False while a worker decodes the next asset; the first call starts it.
    bool IsNextReady();
    void LoadNext();

    std::shared_ptr<Decoding> decoding;
    std::vector<std::shared_ptr<class Bundle>> bundles;  // its own, and those that the assets may refer to
    std::vector<size_t> entries;
    size_t next = 0;
    std::vector<Ref<Asset>> assets;
};

class Bundle : public std::enable_shared_from_this<Bundle> {
public:
    // Opens the file of a folder that has the name in lower case. Null when it is missing or damaged.
    static std::shared_ptr<Bundle> Open(const std::string& folder, std::string_view name);
    // Files that lie loose in a folder and those below it.
    static std::shared_ptr<Bundle> OpenFolder(const std::string& folder, std::string_view name);
    ~Bundle();

    const std::string& GetName() const { return name; }
    bool IsOpen() const { return open; }
    // Closes the file. What was loaded stays usable, or is destroyed with it. A closed bundle loads nothing more.
    void Close(bool destroyLoaded = false);

    // By name ("Chair") or by path ("Wood/Chair"). None when the bundle has no such asset of that class.
    Ref<Asset> Load(std::string_view asset, const Type& type = Asset::type);
    template <class T>
    Ref<T> Load(std::string_view asset) {
        return Ref<T>(static_cast<T*>(Load(asset, T::type).Get()));
    }
    std::vector<Ref<Asset>> LoadAll(const Type& type = Asset::type);
    bool Has(std::string_view asset, const Type& type = Asset::type) const { return open && Find(asset, type) != none; }

    // The same over the next frames, with pictures decoded on a worker.
    std::shared_ptr<AssetRequest> LoadLater(std::string_view asset, const Type& type = Asset::type);
    std::shared_ptr<AssetRequest> LoadAllLater(const Type& type = Asset::type);

private:
    friend class AssetRequest;
    struct Entry {
        std::string path;  // "Wood/Chair.template"
        const AssetKind* kind;
        uint64_t offset = 0, length = 0;
        int32_t loaded = 0;  // the asset's number, which doesn't keep it alive
        bool damaged = false;
    };
    static constexpr size_t none = size_t(-1);

    Bundle() = default;
    bool CanLoad() const;
    void FreeFile();
    bool ReadIndex();
    void AddEntry(std::string path, uint64_t offset, uint64_t length);
    size_t Find(std::string_view asset, const Type& type) const;
    Ref<Asset> LoadEntry(size_t index, std::any decoded = {});
    std::optional<std::string> ReadContent(const Entry& entry);
    std::shared_ptr<AssetRequest> Begin(std::vector<size_t> wanted);
    static void RunRequests();

    std::string name;
    std::string location;  // the file or, ending with "/", the folder
    std::unique_ptr<std::ifstream> file;
    std::vector<Entry> entries;                           // in the order of their paths
    std::unordered_multimap<std::string, size_t> byName;  // by key, and by its last part
    bool open = true;
};

// The list of all bundles, itself an asset: what each needs, and which exist in several qualities.
class BundleManifest final : public Asset {
    CLASS_TYPE(BundleManifest)

public:
    // Every bundle that must be open for a bundle's assets, directly or not; empty for an unknown name.
    const std::vector<std::string>& GetDependencies(std::string_view bundle) const;
    // The names that end with a quality: "raw_icon.high", "raw_icon.low".
    const std::vector<std::string>& GetNamesWithVariant() const { return variants; }

    static Ref<Asset> Make(const AssetFile& file);

private:
    std::map<std::string, std::vector<std::string>, std::less<>> dependencies;
    std::vector<std::string> variants;
};

namespace Assets {

// Where the built-in resources are: a packed file or, while the game is worked on, a folder.
bool UseBuiltIn(const std::string& path);
// A built-in resource by its path. None when it is missing.
Ref<Asset> Load(std::string_view path, const Type& type = Asset::type);
template <class T>
Ref<T> Load(std::string_view path) {
    return Ref<T>(static_cast<T*>(Load(path, T::type).Get()));
}

// From now on scenes are templates "Scenes/<name>" of the open bundles, or else of the built-in resources.
void ProvideScenes();

// Closes everything and destroys what was loaded: for tests.
void Reset();

}  // namespace Assets
