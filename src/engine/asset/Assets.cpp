/*
 * Finds, reads and makes the assets of bundles, which are either packed files with an index or
 * plain folders. Opening a bundle only lists its entries; LoadEntry() reads one, makes the asset
 * and remembers its id, so later loads share the object while it exists. Loading can also be
 * queued as an AssetRequest, which RunRequests() advances during the input stage while workers
 * decode. These paths share the World from Here(), above all its list of open bundles.
 */
#include "engine/asset/Assets.h"

#include <filesystem>
#include <fstream>
#include <future>

#include "engine/asset/PackFile.h"
#include "engine/asset/Template.h"
#include "engine/asset/TextLines.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/scene/MainThread.h"

DESCRIBE(DataAsset, Asset, FIELD(content))
DESCRIBE_EMPTY(BundleManifest, Asset)

namespace {

std::unordered_map<std::string, AssetKind>& Kinds() {
    // A static inside the function is created on first use, so a kind can be registered during
    // static initialization, whichever source file is initialized first.
    static std::unordered_map<std::string, AssetKind> kinds;
    return kinds;
}

const bool registered = [] {
    AssetKinds::Register(".manifest", {&BundleManifest::type, BundleManifest::Make});
    return true;
}();

// `open` doesn't own its bundles: Close() and the destructor take them out of it. `builtIn` and
// the bundles listed in a request are owned.
struct World {
    std::vector<Bundle*> open;
    std::shared_ptr<Bundle> builtIn;
    std::deque<std::shared_ptr<AssetRequest>> requests;
    // The bundles of the AssetRequest that is loading now. FindOpen searches them first.
    const std::vector<std::shared_ptr<Bundle>>* reachable = nullptr;
};
World& Here() {
    static World* world = new World;  // bundles may outlive every static
    return *world;
}

// Finds an open bundle. If `name` has no quality (".high"), accepts any quality. Searches `reachable` first,
// and then all open bundles, beginning with the one that was opened last.
std::shared_ptr<Bundle> FindOpen(std::string_view name) {
    const std::string wanted = PackFile::Lower(name);
    if (wanted == "builtin") return Here().builtIn;
    auto isMeant = [&wanted](const auto& bundle) {
        const std::string& has = bundle->GetName();
        // Lets "ui" match "ui.high" but not "uimain", since the dot must follow directly.
        return has == wanted || (has.starts_with(wanted) && has[wanted.size()] == '.');
    };
    if (Here().reachable)
        for (const std::shared_ptr<Bundle>& bundle : *Here().reachable)
            if (isMeant(bundle)) return bundle;
    auto found = std::find_if(Here().open.rbegin(), Here().open.rend(), isMeant);
    return found == Here().open.rend() ? nullptr : (*found)->shared_from_this();
}

}  // namespace

// Of() looks endings up in lower case, so `ending` must be given that way. AddEntry() fixes the
// kind of each file, so a new ending has to be registered before a bundle that uses it is opened.
void AssetKinds::Register(std::string_view ending, const AssetKind& kind) { Kinds()[std::string(ending)] = kind; }

const AssetKind& AssetKinds::Of(std::string_view path) {
    static const AssetKind data{&DataAsset::type,
                                [](const AssetFile& file) -> Ref<Asset> { return new DataAsset(file.content); }};
    auto found = Kinds().find(PackFile::Lower(PackFile::Ending(path)));
    return found == Kinds().end() ? data : found->second;
}

std::shared_ptr<Bundle> Bundle::Open(const std::string& folder, std::string_view name) {
    // Names come from tables and from the server, so they must not lead out of this folder.
    if (name.empty() || name.starts_with('.') || name.find_first_of("/\\") != std::string_view::npos) return nullptr;
    std::shared_ptr<Bundle> bundle(new Bundle);
    // The lower-case name is also the file name, so on a case-sensitive file system the bundle's
    // file must be named in lower case.
    bundle->name = PackFile::Lower(name);
    bundle->location = folder + (folder.ends_with('/') ? "" : "/") + bundle->name;
    if (!bundle->ReadIndex()) return nullptr;
    Here().open.push_back(bundle.get());
    return bundle;
}

std::shared_ptr<Bundle> Bundle::OpenFolder(const std::string& folder, std::string_view name) {
    std::error_code error;
    std::shared_ptr<Bundle> bundle(new Bundle);
    bundle->name = PackFile::Lower(name);
    // The slash at the end marks a folder bundle; ReadContent() tests for it.
    bundle->location = folder + (folder.ends_with('/') ? "" : "/");
    std::vector<std::string> paths;
    std::filesystem::recursive_directory_iterator files(folder, error);
    if (error) return nullptr;
    for (const auto& file : files)
        if (file.symlink_status(error).type() == std::filesystem::file_type::regular)
            paths.push_back(file.path().lexically_relative(folder).generic_string());
    // The file system lists files in no fixed order. Sorting makes the entry indices repeatable,
    // and with them the order of LoadAll() and the choice in Find() between files of the same
    // name.
    std::sort(paths.begin(), paths.end());
    // Offset and length stay 0 because a folder's files are read by path.
    for (std::string& path : paths) bundle->AddEntry(std::move(path), 0, 0);
    Here().open.push_back(bundle.get());
    return bundle;
}

Bundle::~Bundle() { std::erase(Here().open, this); }

bool Bundle::ReadIndex() {
    file = std::make_unique<std::ifstream>(location, std::ios::binary | std::ios::ate);
    if (!*file) return false;
    const auto size = uint64_t(file->tellg());
    char head[sizeof(PackFile::Head) + 8];
    auto damaged = [this] {
        LogError("The bundle " + location + " is damaged");
        return false;
    };
    if (size < sizeof(head)) return damaged();
    file->seekg(0).read(head, sizeof(head));
    // The index length is compared with the file size before a string of that length is allocated.
    // The subtraction can't wrap, since the file holds at least the head.
    const uint64_t length = PackFile::GetNumber(head + sizeof(PackFile::Head));
    if (!std::equal(std::begin(PackFile::Head), std::end(PackFile::Head), head) || length > size - sizeof(head))
        return damaged();
    std::string index(length, '\0');
    if (!file->read(index.data(), std::streamsize(length))) return damaged();
    uint64_t offset = sizeof(head) + length;
    // A record is two 8-byte lengths, for the path and the contents, and then the path: "a.txt"
    // takes 16 + 5 = 21 bytes. The contents follow the index in the same order, so adding up their
    // lengths gives the offsets. `at` and `offset` never pass their limits, which keeps the
    // unsigned subtractions in the checks from wrapping.
    for (size_t at = 0; at < index.size();) {
        if (index.size() - at < 16) return damaged();
        const uint64_t pathLength = PackFile::GetNumber(&index[at]), fileLength = PackFile::GetNumber(&index[at + 8]);
        at += 16;
        if (pathLength > index.size() - at || fileLength > size - offset) return damaged();
        AddEntry(index.substr(at, pathLength), offset, fileLength);
        at += pathLength;
        offset += fileLength;
    }
    // The contents must end exactly at the end of the file; leftover bytes count as damage too.
    return offset == size || damaged();
}

void Bundle::AddEntry(std::string path, uint64_t offset, uint64_t length) {
    std::string key = PackFile::Lower(PackFile::WithoutEnding(path));
    // "UI/Icon.png" can be found as "ui/icon" and as "icon". A path without a folder gets one key,
    // because both would be equal. The index is that of the entry pushed below, so the keys must
    // be added first.
    byName.emplace(key, entries.size());
    if (key.find('/') != std::string::npos) byName.emplace(PackFile::LastPart(key), entries.size());
    const AssetKind& kind = AssetKinds::Of(path);
    entries.push_back({std::move(path), &kind, offset, length});
}

// Finds the asset of class `type` that has this name or path. If several files share the name, prefers a template.
size_t Bundle::Find(std::string_view asset, const Type& type) const {
    size_t best = none;
    auto [from, to] = byName.equal_range(PackFile::Lower(asset));
    for (; from != to; ++from) {
        const size_t index = from->second;
        if (!entries[index].kind->type->Is(type)) continue;
        // Pairs compare their first part first and false sorts before true, so a template wins,
        // and then the lower index.
        auto rank = [this](size_t i) { return std::pair(entries[i].kind->type != &Template::type, i); };
        if (best == none || rank(index) < rank(best)) best = index;
    }
    return best;
}

std::optional<std::string> Bundle::ReadContent(const Entry& entry) {
    std::string content;
    if (location.ends_with('/')) {
        if (Files::Read(location + entry.path, content) != FileResult::Done) return std::nullopt;
        return content;
    }
    if (!file) return std::nullopt;
    content.resize(entry.length);
    // Resets the error state that an earlier failed read may have left; with it set, this read
    // would fail as well.
    file->clear();
    if (!file->seekg(std::streamoff(entry.offset)).read(content.data(), std::streamsize(entry.length)))
        return std::nullopt;
    return content;
}

Ref<Asset> Bundle::LoadEntry(size_t index, std::any decoded) {
    Entry& entry = entries[index];
    // An asset that has been destroyed is no longer found by its id, and is made again below.
    if (Asset* loaded = Asset::Find(entry.loaded)) return loaded;
    // A file that failed once isn't tried again, so its error is logged once.
    if (entry.damaged) return nullptr;
    AssetFile source;
    source.path = name + "/" + entry.path;
    source.name = PackFile::LastPart(PackFile::WithoutEnding(entry.path));
    // Resolves the references of an asset: a path with "@" names a bundle, and other paths are
    // looked up in this one. The function holds a weak pointer, so it doesn't keep the bundle
    // alive, and returns null once the bundle is gone.
    source.load = [weak = weak_from_this()](std::string_view path, const Type& type) -> Ref<Asset> {
        if (path.starts_with('@')) return Assets::Load(path, type);
        std::shared_ptr<Bundle> self = weak.lock();
        const size_t wanted = self ? self->Find(path, type) : none;
        return wanted == none ? nullptr : self->LoadEntry(wanted);
    };
    Ref<Asset> made;
    source.decoded = std::move(decoded);
    Engine::Guard(source.path.c_str(), [&] {
        // A request may pass in contents that a worker has already decoded. Otherwise the file is
        // read and decoded here.
        if (!source.decoded.has_value()) {
            std::optional<std::string> content = ReadContent(entry);
            if (!content) return;
            if (entry.kind->decode)
                source.decoded = entry.kind->decode(*content);
            else
                source.content = std::move(*content);
        }
        made = entry.kind->make(source);
    });
    if (!made) {
        entry.damaged = true;
        LogError("The asset " + source.path + " can't be read");
        return nullptr;
    }
    made->name = source.name;
    made->loaded = true;
    // The id must be set before link() runs. If two assets refer to each other, the second then
    // finds this one instead of loading it again without end.
    entry.loaded = made->GetId();
    if (entry.kind->link) Engine::Guard(source.path.c_str(), [&] { entry.kind->link(*made, source); });
    return made;
}

Ref<Asset> Bundle::Load(std::string_view asset, const Type& type) {
    const size_t index = CanLoad() ? Find(asset, type) : none;
    return index == none ? nullptr : LoadEntry(index);
}

std::vector<Ref<Asset>> Bundle::LoadAll(const Type& type, std::string_view folder) {
    // The added slash keeps "Icons" from matching "IconsOld/a.png". An empty folder name gives an
    // empty prefix, which matches every path.
    const std::string prefix = PackFile::Lower(folder) + (folder.empty() || folder.ends_with('/') ? "" : "/");
    std::vector<Ref<Asset>> all;
    // `open` is tested in each round, so the loop ends if loading an asset closes this bundle.
    for (size_t i = 0; i < entries.size() && open; ++i)
        if (entries[i].kind->type->Is(type) && PackFile::Lower(entries[i].path).starts_with(prefix))
            if (Ref<Asset> asset = LoadEntry(i)) all.push_back(std::move(asset));
    return all;
}

// A closed bundle still serves the requests that began before it was closed.
bool Bundle::CanLoad() const {
    const auto* reachable = Here().reachable;
    return open || (reachable &&
                    std::any_of(reachable->begin(), reachable->end(), [this](auto& b) { return b.get() == this; }));
}

void Bundle::FreeFile() {
    // A closed bundle keeps its file while a queued request lists it, since that request may still
    // read from it. FinishNow() calls this again after leaving the queue.
    const bool isAwaited = std::any_of(Here().requests.begin(), Here().requests.end(), [this](auto& request) {
        return std::any_of(request->bundles.begin(), request->bundles.end(),
                           [this](auto& b) { return b.get() == this; });
    });
    if (!open && !isAwaited) file.reset();
}

void Bundle::Close(bool destroyLoaded) {
    std::erase(Here().open, this);
    // Must be cleared before FreeFile(), which leaves the file of an open bundle alone.
    open = false;
    FreeFile();
    if (!destroyLoaded) return;
    for (const Entry& entry : entries)
        if (Asset* asset = Asset::Find(entry.loaded)) asset->Destroy();
}

std::shared_ptr<AssetRequest> Bundle::LoadLater(std::string_view asset, const Type& type) {
    // A closed bundle or an unknown name gives a request without entries, which finishes without
    // assets.
    const size_t index = open ? Find(asset, type) : none;
    return Begin(index == none ? std::vector<size_t>() : std::vector{index});
}

std::shared_ptr<AssetRequest> Bundle::LoadAllLater(const Type& type) {
    std::vector<size_t> wanted;
    for (size_t i = 0; i < entries.size() && open; ++i)
        if (entries[i].kind->type->Is(type)) wanted.push_back(i);
    return Begin(std::move(wanted));
}

std::shared_ptr<AssetRequest> Bundle::Begin(std::vector<size_t> wanted) {
    // The initializer of a static runs once, so the first request hooks RunRequests() into the
    // input stage and later ones don't add it again.
    static const bool installed = (Engine::On(Engine::Stage::Input, RunRequests), true);
    static_cast<void>(installed);
    auto request = std::make_shared<AssetRequest>();
    // This bundle must come first, because the entries are indices into bundles.front(). The other
    // open bundles follow, newest first. The shared pointers keep them all alive until the request
    // finishes, even if they are closed meanwhile.
    request->bundles.push_back(shared_from_this());
    for (auto bundle = Here().open.rbegin(); bundle != Here().open.rend(); ++bundle)
        if (*bundle != this) request->bundles.push_back((*bundle)->shared_from_this());
    request->entries = std::move(wanted);
    Here().requests.push_back(request);
    return request;
}

void AssetRequest::FinishNow() {
    if (IsDone()) return;
    while (next < entries.size()) LoadNext();
    // Leaving the queue comes before FreeFile(), which would otherwise count this request as still
    // waiting. The queue may hold the last other reference, so a caller needs its own shared
    // pointer during this call.
    std::erase_if(Here().requests, [this](auto& request) { return request.get() == this; });
    for (const std::shared_ptr<Bundle>& bundle : std::exchange(bundles, {})) bundle->FreeFile();
    Finish();
}

// The pending result for entries[next]. An exception from the decoder is stored in the future and
// thrown by get() in LoadNext().
struct AssetRequest::Decoding {
    std::future<std::any> result;
};

bool AssetRequest::IsNextReady() {
    if (!decoding) {
        const Bundle::Entry& entry = bundles.front()->entries[entries[next]];
        // True here means that nothing can be decoded ahead. LoadEntry() then handles the entry
        // itself, whether it is already loaded, damaged or of a kind without a decoder.
        if (!entry.kind->decode || entry.damaged || Asset::Find(entry.loaded)) return true;
        std::optional<std::string> content = bundles.front()->ReadContent(entry);
        if (!content) return true;
        // The contents move into the task, so the worker doesn't touch the bundle. A packaged_task
        // can't be copied; holding it by shared pointer makes the lambda for Workers::Run()
        // copyable.
        const auto work = std::make_shared<std::packaged_task<std::any()>>(
            [decode = entry.kind->decode, content = std::move(*content)] { return decode(content); });
        decoding = std::make_shared<Decoding>(work->get_future());
        Workers::Run([work] { (*work)(); });
    }
    // A wait of zero seconds only polls, so the frame isn't held up.
    return decoding->result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}

void AssetRequest::LoadNext() {
    std::any decoded;
    // get() blocks if the worker is still busy, which can happen when FinishNow() comes here
    // without asking IsNextReady(). Without a pending result, `decoded` stays empty and
    // LoadEntry() decodes the file.
    if (const std::shared_ptr<Decoding> finished = std::exchange(decoding, nullptr))
        Engine::Guard("decoding an asset", [&] { decoded = finished->result.get(); });
    // The old value is restored afterwards, because making an asset can finish another request
    // within this one.
    const auto* before = std::exchange(Here().reachable, &bundles);
    if (Ref<Asset> asset = bundles.front()->LoadEntry(entries[next++], std::move(decoded)))
        assets.push_back(std::move(asset));
    Here().reachable = before;
    SetProgress(float(next) / float(entries.size()));
}

// Loads assets for the requests, for a few milliseconds per frame. Skips a request while a worker decodes its asset.
void Bundle::RunRequests() {
    constexpr double secondsPerFrame = 0.004;
    const double end = Clock::RealTime() + secondsPerFrame;
    // The time is checked between steps, so one slow asset can exceed the limit. `i` moves on just
    // when a request has to wait: a finished one leaves the queue and the next takes its place,
    // and a ready one continues.
    for (size_t i = 0; i < Here().requests.size() && Clock::RealTime() < end;) {
        // This copy keeps the request alive when FinishNow() removes it from the queue.
        const std::shared_ptr<AssetRequest> request = Here().requests[i];
        if (request->next == request->entries.size()) {
            request->FinishNow();
        } else if (request->IsNextReady()) {
            request->LoadNext();
            if (request->next == request->entries.size()) request->FinishNow();
        } else {
            ++i;
        }
    }
}

Ref<Asset> BundleManifest::Make(const AssetFile& file) {
    auto* manifest = new BundleManifest;
    for (const TextLine& line : TextLines::Parse(file.content, [](int, const std::string&) {})) {
        // A line "ui.high fonts common" makes "ui.high" depend on "fonts" and "common" and adds it
        // to the variants. A bundle without dependencies still gets an entry, and a repeated one
        // collects the words of all its lines.
        std::vector<std::string>& needs = manifest->dependencies[line.word];
        std::string_view rest = line.rest;
        for (std::string need; !rest.empty() && TextLines::TakeWord(rest, need);) needs.push_back(need);
        if (line.word.ends_with(".high") || line.word.ends_with(".low")) manifest->variants.push_back(line.word);
    }
    return manifest;
}

const std::vector<std::string>& BundleManifest::GetDependencies(std::string_view bundle) const {
    static const std::vector<std::string> nothing;
    auto found = dependencies.find(bundle);
    return found == dependencies.end() ? nothing : found->second;
}

bool Assets::UseBuiltIn(const std::string& path) {
    std::shared_ptr<Bundle> bundle = Files::IsFolder(path)
                                         ? Bundle::OpenFolder(path, "builtin")
                                         : Bundle::Open(Files::Parent(path), PackFile::LastPart(path));
    if (!bundle) return false;
    // The old bundle is closed after the new one has opened, so a failure leaves it in use. Its
    // loaded assets aren't destroyed.
    if (Here().builtIn) Here().builtIn->Close();
    Here().builtIn = std::move(bundle);
    return true;
}

Ref<Asset> Assets::Load(std::string_view path, const Type& type) {
    std::shared_ptr<Bundle> bundle = Here().builtIn;
    if (path.starts_with('@')) {
        // "@ui/Icon" means the asset "Icon" in the bundle "ui". Without a slash, as in "@ui",
        // `slash` is the length 3: the bundle is still "ui", and the rest of the path is empty.
        const size_t slash = std::min(path.find('/'), path.size());
        bundle = FindOpen(path.substr(1, slash - 1));
        path.remove_prefix(std::min(slash + 1, path.size()));
    }
    return bundle ? bundle->Load(path, type) : nullptr;
}

std::vector<Ref<Asset>> Assets::LoadAll(std::string_view folder, const Type& type) {
    return Here().builtIn ? Here().builtIn->LoadAll(type, folder) : std::vector<Ref<Asset>>();
}

void Assets::ProvideScenes() {
    Engine::SetSceneProvider([](const std::string& name) -> Engine::SceneSource {
        const std::string path = "Scenes/" + name;
        // The bundle opened last wins if several have the scene. Its request starts now and can
        // progress over several frames; fill() loads whatever is left in one go and then copies
        // the template.
        for (auto bundle = Here().open.rbegin(); bundle != Here().open.rend(); ++bundle) {
            if (!(*bundle)->Has(path, Template::type)) continue;
            std::shared_ptr<AssetRequest> request = (*bundle)->LoadLater(path, Template::type);
            auto fill = [name, request] {
                request->FinishNow();
                if (Ref<Template> scene = request->Get<Template>()) scene->CopyAs(name);
            };
            return {fill, request};
        }
        return {};
    });
}

void Assets::Reset() {
    // The requests go first, so that FreeFile() finds none waiting and closes the files. Each
    // Close() takes its bundle out of `open`, which ends the loop.
    Here().requests.clear();
    while (!Here().open.empty()) Here().open.back()->Close(true);
    Here().builtIn.reset();
}
