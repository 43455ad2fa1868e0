/*
 * Maps each address to one shared load, and brings its picture from the disk cache or the network.
 * FindOrStart starts a load once and picks the source: a texture already in memory or a small file
 * at once, a large file through a worker, otherwise a download. Downloads share a limited number
 * of slots, and the rest wait in m_ReservedLoading until StartReservedLoading takes them. The
 * loads' m_CurrentState ties the routines together: after each wait they check that it is still
 * Downloading, because the load may have ended in the meantime. RemoveIfUnused then drops loads
 * without users.
 */
#include "game/pictures/VtUrlImageLoadManager.h"

#include "core/scene/VtUtilObject.h"
#include "core/state/VtGameStatus.h"
#include "engine/device/FileWriting.h"
#include "engine/device/Http.h"
#include "engine/scene/MainThread.h"
#include "game/pictures/PictureFiles.h"
#include "game/platform/VtPlatformMgr.h"

DESCRIBE_EMPTY(VtUrlImageLoadManager, Component)

namespace {

using eState = VtImageUrlLoadInfo::eState;

// The result of decoding a file on a worker thread.
struct Decoding : Operation {
    std::optional<Bitmap> picture;
    std::string fileName;  // the file that was written to the disk cache
};

// Both functions hold the shared pointer, so the result stays alive until the worker's job is
// over, even if the routine that awaits it is gone.
std::shared_ptr<Decoding> DecodeOnWorker(std::function<void(Decoding&)> work) {
    auto decoding = std::make_shared<Decoding>();
    Workers::Run([decoding, work = std::move(work)] { work(*decoding); }, [decoding] { decoding->Finish(); });
    return decoding;
}

}  // namespace

void VtUrlImageLoadManager::OnCreated() { LoadCashingImageList(); }

// Changes to the index just set a flag, so many changes in one frame lead to one write.
void VtUrlImageLoadManager::OnFrame() {
    // Saves the index of the disk cache. If the previous save is still running, tries again in the next frame.
    if (IsDirtyCashingImageList && (!ListWriting || ListWriting->IsDone())) SaveCashingImageList(false);
}

// Doesn't wait for a running write as OnFrame does, because frames may stop during the pause.
void VtUrlImageLoadManager::OnPause(bool paused) {
    if (paused && IsDirtyCashingImageList) SaveCashingImageList(false);
}

void VtUrlImageLoadManager::OnQuit() { SaveCashingImageList(true); }

void VtUrlImageLoadManager::LoadImage(const std::string& url, VtImageUrlLoadInfo::_OnLoadFinish onFinish) {
    if (url.empty()) return onFinish(nullptr);
    FindOrStart(url, true)->AddFunc(std::move(onFinish));
}

void VtUrlImageLoadManager::ReleaseImage(const std::string& url) {
    if (const Load load = Find(url); load && load->RemoveFunc()) RemoveIfUnused(load);
}

void VtUrlImageLoadManager::RegisterUILoader(const std::string& url, VtUIUrlImageLoader* widget, bool useCaching) {
    if (!url.empty() && widget) FindOrStart(url, useCaching)->AddLoader(*widget);
}

void VtUrlImageLoadManager::UnRegisterUILoader(const std::string& url, const VtUIUrlImageLoader* widget,
                                               bool IsDeleteKey) {
    const Load load = Find(url);
    if (!load || !widget || !load->RemoveLoader(*widget)) return;
    // If other users keep this load alive, it stays in LoadInfoDic. Clearing isStarted lets the
    // next FindOrStart begin again instead of returning the failed load.
    if (IsDeleteKey && load->m_CurrentState == eState::Failed) {
        load->m_CurrentState = eState::None;
        load->isStarted = false;
    }
    RemoveIfUnused(load);
}

// Without a free slot, the load waits in the queue. When its turn comes, StartReservedLoading
// drops it unless somebody has asked for the picture by then.
void VtUrlImageLoadManager::ReserveLoadImage(const std::string& url) {
    if (!url.empty() && !Find(url)) AddToLoadImageByWeb(FindOrAdd(url, true));
}

void VtUrlImageLoadManager::ApplyURlImageLoadInfo(const std::string& url, Ref<Texture> texture) {
    if (url.empty()) return;
    const Load load = FindOrAdd(url, true);
    // Keeps a later FindOrStart from loading a picture that is already here.
    load->isStarted = true;
    if (load->UseCaching) AddCashingImage(url, texture);
    load->OnSettingTexture(texture);
}

bool VtUrlImageLoadManager::IsLoadingFinished(const std::string& url) const {
    const Load load = Find(url);
    return load && load->IsFinished();
}

Ref<Texture> VtUrlImageLoadManager::GetLoadedImage(const std::string& url) const {
    const Load load = Find(url);
    return load ? load->ImageTex : nullptr;
}

void VtUrlImageLoadManager::TestLoadImageClear() {
    for (const auto& [url, load] : LoadInfoDic) RemoveLoadedTexture(*load);
}

auto VtUrlImageLoadManager::Find(const std::string& url) const -> Load {
    const auto found = LoadInfoDic.find(url);
    return found == LoadInfoDic.end() ? nullptr : found->second;
}

// useCaching counts only when the load is created. Later callers with another value share the load
// as it is.
auto VtUrlImageLoadManager::FindOrAdd(const std::string& url, bool useCaching) -> Load {
    Load& load = LoadInfoDic[url];
    if (!load) load = std::make_shared<VtImageUrlLoadInfo>(url, useCaching);
    return load;
}

// Starts loading the picture at this address if necessary. Returns the object that loads it. If a worker or the network
// is needed, the loading ends only after this call.
auto VtUrlImageLoadManager::FindOrStart(const std::string& url, bool useCaching) -> Load {
    const Load load = FindOrAdd(url, useCaching);
    if (std::exchange(load->isStarted, true)) return load;
    // If the texture is already in memory, GetCashingImage below returns it without reading the
    // file, so no worker is needed.
    if (const CashingFile* file = FindCashingFile(url); file && !file->Tex) {
        const std::string path = GetSaveImageFullPath(file->FilePath);
        // The limit is 32 << 10 = 32768 bytes: a file of exactly that size is still read at once,
        // one of 32769 goes to a worker. An unknown length counts as 0.
        if (Files::Length(path).value_or(0) > ReadAtOnceBytes) {
            Start(_LoadImageByFile(load, path));
            return load;
        }
    }
    if (const Ref<Texture> cached = GetCashingImage(url))
        load->OnSettingTexture(cached);
    else
        AddToLoadImageByWeb(load);
    return load;
}

Routine VtUrlImageLoadManager::_LoadImageByFile(Load load, std::string path) {
    // Reading from disk also counts as Downloading, so that RemoveIfUnused leaves the load alone
    // while the worker is busy.
    load->m_CurrentState = eState::Downloading;
    const auto decoding = DecodeOnWorker([path](Decoding& result) { result.picture = PictureFiles::Read(path); });
    co_await decoding;
    if (load->m_CurrentState != eState::Downloading) co_return;
    if (const Ref<Texture> cached = OnCashingFileRead(load->ProfileImageURL, std::move(decoding->picture)))
        OnLoadFinished(load, cached);
    else
        AddToLoadImageByWeb(load);
}

void VtUrlImageLoadManager::AddToLoadImageByWeb(Load load) {
    // ReserveLoadImage comes here without FindOrStart, so the flag must be set here too. Otherwise
    // the next request would start a second download.
    load->isStarted = true;
    // None marks a load that waits for a slot. StartReservedLoading skips queued loads in any
    // other state.
    load->m_CurrentState = eState::None;
    // A limit of 0 or less counts as 1, otherwise the queue would never move.
    if (m_nLoadingCount >= std::max(VtPlatformMgr::Option().MaxImageLoadingCount, 1))
        m_ReservedLoading.push_back(std::move(load));
    else
        Start(_LoadImageByWeb(std::move(load)));
}

Routine VtUrlImageLoadManager::_LoadImageByWeb(Load load) {
    // Takes a slot, which is given back after the loop. The loop must therefore end with break and
    // not with co_return, or the slot would be lost.
    ++m_nLoadingCount;
    load->m_CurrentState = eState::Downloading;
    // ApplyURlImageLoadInfo may finish the load during any wait.
    for (load->TryCount = 1; load->m_CurrentState == eState::Downloading; ++load->TryCount) {
        co_await _TryDownload(load);
        if (load->m_CurrentState != eState::Downloading) break;
        // With three tries, a failing load waits 1.5 seconds after the first and second try, and
        // reports null right after the third.
        if (load->TryCount >= MAX_TRY_COUNT) {
            OnLoadFinished(load, nullptr);
            break;  // a callback may have restarted the load
        }
        co_await RealSeconds(RETRY_WAIT_SECONDS);
    }
    --m_nLoadingCount;
    StartReservedLoading();
}

// Tries once to download a picture. If UseCaching is set, stores the file in the disk cache.
Routine VtUrlImageLoadManager::_TryDownload(Load load) {
    const std::string url = load->ProfileImageURL;
    const HttpRequest request =
        HttpRequest::Get(url, {.silenceLimit = TrySeconds, .sizeLimit = PictureFiles::MaxBytes, .onlySecure = true});
    do co_await NextFrame();
    while (!request.IsDone());
    // Any status from 200 to 299 passes: 204 / 100 is 2, but 304 / 100 is 3. Returning with the
    // state unchanged tells _LoadImageByWeb that the try has failed.
    if (request.Status() / 100 != 2 || !request.Error().empty()) co_return;

    // The worker gets copies of all it needs and never touches the manager or the load, which
    // belong to the main thread.
    const auto decoding = DecodeOnWorker(
        [url, file = request.Body(), useCaching = load->UseCaching, folder = CashingFolderPath](Decoding& result) {
            result.picture = PictureFiles::Decode(file);
            // A file that can't be decoded isn't written, so it counts as a failed try and leaves
            // nothing in the cache.
            if (!result.picture || !useCaching) return;
            result.fileName = NewFileName(url, result.picture->format);
            Files::Write(folder + "/" + result.fileName, file);
        });
    co_await decoding;
    if (!decoding->picture) co_return;
    // False if ApplyURlImageLoadInfo has supplied a picture during the decoding. Then no second
    // texture is made, and ListCashingFile deletes the new file if the address already has an
    // entry.
    const bool isAwaited = load->m_CurrentState == eState::Downloading;
    const Ref<Texture> texture = isAwaited ? Texture::Make(std::move(*decoding->picture)) : nullptr;
    // Must come before OnLoadFinished. That call may destroy the texture of an unused load and
    // clear Tex in the cache entry; an entry added afterwards would keep the destroyed texture.
    if (load->UseCaching) ListCashingFile(url, decoding->fileName, texture);
    if (isAwaited) OnLoadFinished(load, texture);
}

void VtUrlImageLoadManager::StartReservedLoading() {
    const int32_t slots = std::max(VtPlatformMgr::Option().MaxImageLoadingCount, 1);
    while (!m_ReservedLoading.empty() && m_nLoadingCount < slots) {
        const Load load = std::move(m_ReservedLoading.front());
        m_ReservedLoading.pop_front();
        if (load->m_CurrentState != eState::None) continue;
        if (load->RefCount() > 0)
            Start(_LoadImageByWeb(load));
        else
            RemoveIfUnused(load);
    }
}

// Finishes a load. Guard catches exceptions of the callbacks, so that the calling routine goes on.
void VtUrlImageLoadManager::OnLoadFinished(const Load& load, Ref<Texture> texture) {
    Engine::Guard("a picture's callback", [&] { load->OnSettingTexture(texture); });
    // Users who left during the loading couldn't remove the load, because its state was
    // Downloading. This call catches up on that.
    RemoveIfUnused(load);
}

// Removes a load that nobody needs any more. A running download continues, so that the disk cache gets the picture.
void VtUrlImageLoadManager::RemoveIfUnused(const Load& load) {
    // The last condition protects a newer load at the same address: an old one that has already
    // left LoadInfoDic must not erase it.
    if (load->RefCount() > 0 || load->m_CurrentState == eState::Downloading || Find(load->ProfileImageURL) != load)
        return;
    RemoveLoadedTexture(*load);
    // Callers hold their own shared pointer, so the load and its address outlive the erased entry.
    LoadInfoDic.erase(load->ProfileImageURL);
}

void VtUrlImageLoadManager::RemoveLoadedTexture(VtImageUrlLoadInfo& load) {
    if (load.ImageTex) VtGameStatus::IsGC_TextureDestroy = true;
    VtUtil::DestroyTexture(load.ImageTex);
    // The cache entry shares the texture. Clearing it makes the next request read the file again.
    if (CashingFile* file = CashingFileDic.Find(load.ProfileImageURL)) file->Tex = nullptr;
}
