// A local image server. It stores the pictures that players upload (PUT) and gives them out (GET). It also gives out
// the list of banned words, and the pictures that come with the build.
#pragma once

#include <array>
#include <mutex>

#include "standin/web/LocalServer.h"

class StandInImageServer {
public:
    // The server refuses nicknames and texts that contain these words. The game downloads them from BannedWordsFile,
    // and downloads them again only if the file's name has changed.
    static constexpr std::array<std::string_view, 2> BannedWords{"admin", "운영자"};
    static std::string BannedWordsFile();

    // Keeps uploads in a folder. Reuses the last run's port if it is free, since the game caches pictures by address.
    explicit StandInImageServer(std::string folder);

    // The common beginning of the pictures' addresses. It ends with "/".
    std::string Address() const { return listener->HttpAddress() + "/images/"; }
    std::string AddressOf(const std::string& fileName) const;
    // The address to which a game may upload a picture. The address contains a key that only the game server's players
    // know.
    std::string UploadAddressOf(const std::string& fileName) const { return AddressOf(fileName) + "?" + uploadKey; }
    const std::string uploadKey;
    // Whether a picture can be stored under this name. A path or a web address is no such name.
    static bool IsFileName(const std::string& name);

    // From now on, the server also gives out the pictures in `bakedFolder`, which come with the build.
    void Offer(std::string bakedFolder);
    bool Has(const std::string& fileName) const;

    // Answers a request. The game server also calls this, since it serves the same pictures. Any thread may call it.
    LocalReply Answer(const LocalRequest& request) const;

private:
    std::string PathOf(const std::string& fileName) const;

    std::string uploads, baked;
    mutable std::mutex lock;  // the server answers on its own thread
    std::unique_ptr<LocalServer> listener;
};
