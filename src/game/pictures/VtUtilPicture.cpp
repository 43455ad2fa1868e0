/*
 * Turns the address of a picture into the one to load, and switches between the loader's picture
 * and a default sprite. The thumbnail's name is formed first, then the image server is put before
 * it where needed, and the loader gets the result. The three functions that show pictures differ
 * in when they add the server and what they hide.
 */
#include "game/pictures/VtUtilPicture.h"

#include "engine/gfx/Texture.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/platform/VtCloudUploadMgr.h"
#include "ui/widgets/VtUtilUI.h"

namespace VtUtil {

bool IsWebAddress(std::string_view address) {
    return address.starts_with("http://") || address.starts_with("https://");
}

// Puts the image server's address and "/" before a path. Without "/", the path ".abc.com" would lead to another server.
static std::string OnImageServer(std::string_view path) {
    VtCloudUploadMgr* uploads = VtCloudUploadMgr::Get();
    std::string server = uploads ? uploads->Domain() : "";
    if (server.empty() || path.empty()) return std::string(path);
    while (server.ends_with('/')) server.pop_back();
    // Leaves exactly one "/" between server and path: "//a/b.jpg" becomes "a/b.jpg". A path of
    // slashes alone becomes empty.
    path.remove_prefix(std::min(path.find_first_not_of('/'), path.size()));
    return server + "/" + std::string(path);
}

std::string GetProfileImageUrl(const std::string& address, bool addDomain) {
    return IsWebAddress(address) || !addDomain ? address : OnImageServer(address);
}

std::string GetThumbnailUrl(const std::string& address) {
    // Ignores dots and slashes in a query: "a/b.jpg?v=1.2" becomes "a/b_thumb.jpg?v=1.2".
    const size_t end = std::min(address.find_first_of("?#"), address.size());
    const std::string_view path = std::string_view(address).substr(0, end);
    const size_t dot = path.rfind('.'), slash = path.rfind('/');
    // Without a file extension, the address stays unchanged, as with "my.dir/photo", whose dot
    // belongs to the folder.
    if (dot == std::string::npos || (slash != std::string::npos && dot < slash)) return address;
    return address.substr(0, dot) + "_thumb" + address.substr(dot);
}

void SetProfileImage(const std::string& address, VtUIUrlImageLoader* loader, const Component* defaultSprite,
                     bool isThumbnail, bool addDomain, Callback<Ref<Texture>> completion, bool waitIfEmpty) {
    SetActive(defaultSprite, !loader || !loader->isDownloadProfileImageOn() || address.empty());
    if (!loader) return;
    const std::string whole = GetProfileImageUrl(isThumbnail ? GetThumbnailUrl(address) : address, addDomain);
    loader->SetProfileImage(whole, waitIfEmpty, std::move(completion));
}

void SetProfileImageMyData(const std::string& address, VtUIUrlImageLoader* loader, const Component* defaultSprite,
                           bool isThumbnail, bool waitIfEmpty) {
    // Unlike SetProfileImage, this also hides the loader if there is no address, and doesn't ask
    // isDownloadProfileImageOn.
    SetActive(loader, !address.empty());
    SetActive(defaultSprite, address.empty());
    if (loader && !address.empty())
        loader->SetProfileImage(isThumbnail ? GetThumbnailUrl(address) : address, waitIfEmpty, {});
}

void SetTimelineFieldImage(const std::string& address, VtUIUrlImageLoader* loader, const Component* defaultSprite,
                           bool isThumbnail, bool resize) {
    SetActive(defaultSprite, address.empty());
    if (loader) loader->SetTimelineFieldImage(OnImageServer(isThumbnail ? GetThumbnailUrl(address) : address), resize);
}

}  // namespace VtUtil
