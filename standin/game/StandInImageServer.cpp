/*
 * Stores uploaded pictures in a folder and gives them out by HTTP, along with a word list made in
 * memory and pictures from a second, optional folder. Answer handles each request: it checks the
 * path's beginning, then the method, and asks PathOf where the picture lies. Offer and PathOf
 * share a lock, because the second folder may be set while another thread is answering.
 */
#include "standin/game/StandInImageServer.h"

#include "engine/device/Crypto.h"
#include "engine/device/Files.h"
#include "standin/game/player/PlayerState.h"

namespace {

constexpr std::string_view Root = "/images/";
constexpr size_t MaxUploadBytes = 8 << 20;

// Whether a file is a picture that the game can show: PNG or JPEG.
bool IsPicture(std::string_view file) { return file.starts_with("\x89PNG\r\n") || file.starts_with("\xFF\xD8\xFF"); }

std::string ListBannedWords() {
    std::string list;
    for (const std::string_view word : StandInImageServer::BannedWords) list += std::string(word) + "\n";
    return list;
}

}  // namespace

// The first 8 hex digits of the list's MD5 go into the name, so an edited list gets a new one.
std::string StandInImageServer::BannedWordsFile() {
    return "words-" + Crypto::ToHex(Crypto::Md5(ListBannedWords())).substr(0, 8) + ".txt";
}

StandInImageServer::StandInImageServer(std::string folder)
    : uploadKey(Crypto::ToHex(Crypto::RandomBytes(16))), uploads(std::move(folder)) {
    const LocalHandlers handlers{.request = [this](const LocalRequest& request) { return Answer(request); }};
    const std::string portFile = uploads + "/.port";  // no upload's name begins with a dot
    std::string lastPort;
    Files::Read(portFile, lastPort);
    try {
        // atoi gives 0 for a text without a number, such as an empty one. If this attempt throws,
        // the second one names no port.
        listener = std::make_unique<LocalServer>(handlers, uint16_t(std::atoi(lastPort.c_str())));
    } catch (const std::runtime_error&) {
        listener = std::make_unique<LocalServer>(handlers);
    }
    // Saves the port that the listener really has, which may differ from the one just read.
    Files::Write(portFile, std::to_string(listener->Port()));
}

std::string StandInImageServer::AddressOf(const std::string& fileName) const {
    return Address() + PlayerFiles::FileName(fileName);
}

bool StandInImageServer::IsFileName(const std::string& name) {
    constexpr size_t longest = 128;
    return !name.empty() && name.size() <= longest && PlayerFiles::FileName(name) == name;
}

void StandInImageServer::Offer(std::string bakedFolder) {
    const std::lock_guard guard(lock);
    baked = std::move(bakedFolder);
}

bool StandInImageServer::Has(const std::string& fileName) const { return Files::Exists(PathOf(fileName)); }

std::string StandInImageServer::PathOf(const std::string& fileName) const {
    const std::lock_guard guard(lock);
    const std::string name = "/" + PlayerFiles::FileName(fileName);
    // A picture of the build hides an upload of the same name.
    return !baked.empty() && Files::Exists(baked + name) ? baked + name : uploads + name;
}

LocalReply StandInImageServer::Answer(const LocalRequest& request) const {
    if (!request.path.starts_with(Root)) return {.status = 404};
    const std::string name = request.path.substr(Root.size()), path = PathOf(name);
    if (request.method == "PUT") {
        // PathOf leads to the build's folder if the build has this name, so such an upload is
        // refused even with the right key.
        if (request.query != uploadKey || !path.starts_with(uploads + "/")) return {.status = 403};
        if (request.body.size() > MaxUploadBytes) return {.status = 413};
        if (!IsPicture(request.body)) return {.status = 415};
        // Nobody may replace a picture, since the names are public. But the same upload may be repeated.
        std::string present;
        if (Files::Read(path, present) == FileResult::Done && present != request.body) return {.status = 403};
        return {.status = Files::Write(path, request.body) == FileResult::Done ? 200 : 500};
    }
    if (request.method != "GET") return {.status = 405};
    if (name == BannedWordsFile()) return {.body = ListBannedWords()};
    LocalReply reply;
    if (Files::Read(path, reply.body) != FileResult::Done) return {.status = 404};
    return reply;
}
