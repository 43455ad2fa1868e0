// Loads assets from bundles (one pack file each) and from the built-in resources that ship with the program. A loaded
// Asset (a template, a texture, a sound...) has no owner: keep it in a Ref, because Asset::DestroyUnused destroys
// whatever is unreferenced.
//
//     Ref<Template> splash = Assets::Load<Template>("Prefabs/VtSplash");
//     std::shared_ptr<Bundle> field = Bundle::Open(Files::Folders().persistent, "Field");
//     Ref<Texture> grass = field->Load<Texture>("grass");
//
// Asset names ignore case and have no extension. A path in an asset's own data is looked up in its bundle; "@ui/Common"
// names an asset of another open bundle, "@builtin/Prefabs/Star" a built-in one.
#pragma once

#include <any>
#include <iosfwd>

#include "engine/scene/Asset.h"
#include "engine/scene/Routine.h"

// The raw bytes of a file whose extension has no registered kind: texts, tables, binary data.
class DataAsset final : public Asset {
    CLASS_TYPE(DataAsset)

public:
    DataAsset() = default;
    explicit DataAsset(std::string content) : content(std::move(content)) {}
    std::string content;
};

// The file that an asset is made from.
struct AssetFile {
    std::string name;  // without folders and extension
    std::string path;  // "bundle/Folder/Name.ending", for messages
    std::string content;
    // Loads another asset that this file refers to by path. Null if it is missing.
    std::function<Ref<Asset>(std::string_view path, const Type& type)> load;
    mutable std::any decoded;  // the result of AssetKind::decode, if any; `content` is then empty

    template <class T>
    Ref<T> Load(std::string_view wanted) const {
        return Ref<T>(static_cast<T*>(load(wanted, T::type).Get()));
    }
};

// How files with a certain extension become assets. At start-up, libraries register the extensions that they can read.
// All other files become DataAssets.
struct AssetKind {
    const Type* type;
    Ref<Asset> (*make)(const AssetFile& file);                   // returns null if the file is damaged
    void (*link)(Asset& made, const AssetFile& file) = nullptr;  // resolves references; assets may refer to each other
    // Does slow work before `make` is called. Asynchronous loads run this function on a worker thread. It must not
    // touch any Object.
    std::any (*decode)(std::string_view content) = nullptr;
};

class AssetKinds {
public:
    static void Register(std::string_view ending, const AssetKind& kind);  // `ending` is a text such as ".png"
    static const AssetKind& Of(std::string_view path);
};

// An asynchronous load. It continues even if its bundle or a dependency is closed meanwhile.
class AssetRequest : public Operation {
public:
    // The requested asset. Null before the load is done, or if the asset is missing. After LoadAllLater, use GetAll.
    Ref<Asset> GetAsset() const { return assets.empty() ? nullptr : assets.front(); }
    template <class T>
    Ref<T> Get() const {
        Asset* asset = GetAsset().Get();
        return asset && asset->GetType().Is(T::type) ? static_cast<T*>(asset) : nullptr;
    }
    const std::vector<Ref<Asset>>& GetAll() const { return assets; }
    // Finishes the load synchronously.
    void FinishNow();

private:
    friend class Bundle;
    struct Decoding;
    // Whether LoadNext can load the next asset now. If the asset must be decoded first, starts the decoding.
    bool IsNextReady();
    void LoadNext();

    std::shared_ptr<Decoding> decoding;
    std::vector<std::shared_ptr<class Bundle>> bundles;  // the assets' bundle, and then all other open bundles
    std::vector<size_t> entries;
    size_t next = 0;
    std::vector<Ref<Asset>> assets;
};

class Bundle : public std::enable_shared_from_this<Bundle> {
public:
    // Opens a bundle's file, which has the bundle's name in lower case. Null if the file is missing or damaged.
    static std::shared_ptr<Bundle> Open(const std::string& folder, std::string_view name);
    // Opens a folder of unpacked files, subfolders included, as a bundle.
    static std::shared_ptr<Bundle> OpenFolder(const std::string& folder, std::string_view name);
    ~Bundle();

    const std::string& GetName() const { return name; }
    bool IsOpen() const { return open; }
    // Closes the bundle. Any load in progress still finishes. Loaded assets stay usable unless destroyLoaded is set.
    void Close(bool destroyLoaded = false);

    // Loads an asset by name ("Chair") or by path ("Wood/Chair"). Null if the bundle has no such asset of that class.
    Ref<Asset> Load(std::string_view asset, const Type& type = Asset::type);
    template <class T>
    Ref<T> Load(std::string_view asset) {
        return Ref<T>(static_cast<T*>(Load(asset, T::type).Get()));
    }
    std::vector<Ref<Asset>> LoadAll(const Type& type = Asset::type, std::string_view folder = {});
    bool Has(std::string_view asset, const Type& type = Asset::type) const { return open && Find(asset, type) != none; }

    // Loads asynchronously, decoding images on a worker thread.
    std::shared_ptr<AssetRequest> LoadLater(std::string_view asset, const Type& type = Asset::type);
    std::shared_ptr<AssetRequest> LoadAllLater(const Type& type = Asset::type);

private:
    friend class AssetRequest;
    struct Entry {
        std::string path;  // "Wood/Chair.template"
        const AssetKind* kind;
        uint64_t offset = 0, length = 0;
        int32_t loaded = 0;  // the loaded asset's id, kept even after the asset is destroyed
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
    std::string location;  // the path of the bundle's file or folder; a folder's path ends with "/"
    std::unique_ptr<std::ifstream> file;
    std::vector<Entry> entries;                           // in the order of their paths
    std::unordered_multimap<std::string, size_t> byName;  // each entry's index, under both "wood/chair" and "chair"
    bool open = true;
};

// An asset that lists all bundles, their dependencies and their quality variants.
class BundleManifest final : public Asset {
    CLASS_TYPE(BundleManifest)

public:
    // A bundle's direct and indirect dependencies; empty for an unknown name.
    const std::vector<std::string>& GetDependencies(std::string_view bundle) const;
    // All bundle names that end with a quality: "raw_icon.high", "raw_icon.low".
    const std::vector<std::string>& GetNamesWithVariant() const { return variants; }

    static Ref<Asset> Make(const AssetFile& file);

private:
    std::map<std::string, std::vector<std::string>, std::less<>> dependencies;
    std::vector<std::string> variants;
};

namespace Assets {

// Sets where the built-in resources are: a pack file or, during development, a folder.
bool UseBuiltIn(const std::string& path);
// Loads an asset, or returns null if it is missing. The path "Prefabs/Star" leads to the built-in resources, and
// "@ui/Common" leads to the open bundle "ui".
Ref<Asset> Load(std::string_view path, const Type& type = Asset::type);
template <class T>
Ref<T> Load(std::string_view path) {
    return Ref<T>(static_cast<T*>(Load(path, T::type).Get()));
}

// All built-in resources of this class that a folder or its subfolders hold.
std::vector<Ref<Asset>> LoadAll(std::string_view folder, const Type& type);
// From now on, a scene is loaded from the template "Scenes/<name>" of an open bundle or of the built-in resources.
void ProvideScenes();

// For tests: closes everything and destroys what was loaded.
void Reset();

}  // namespace Assets
