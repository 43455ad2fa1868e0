/*
 * Finds the game's requests by reading its source tree, with paths relative to the working
 * directory. It first collects the words ending in "Req" from the .cpp files of src/game and
 * src/net, then keeps the schema's request lines whose names are among them. ListRequests does
 * this on its first call and returns the same map from then on.
 */
#include "spoil/Requests.h"

#include <filesystem>
#include <fstream>
#include <set>

#include "standin/game/StandInGameServer.h"

namespace {

namespace fs = std::filesystem;

void AddRequestNames(const fs::path& source, std::set<std::string>& names) {
    std::ifstream file(source);
    std::string word;
    for (char sign; file.get(sign);) {
        if (std::isalnum(uint8_t(sign)) || sign == '_') {
            word += sign;
            continue;
        }
        // The sign after a word ends it: in "GetLastLoginInfoReq req;" the space adds the first
        // word, and the semicolon discards "req".
        if (word.ends_with("Req")) names.insert(word);
        word.clear();
    }
}

std::map<std::string, std::string> ReadRequests() {
    std::set<std::string> used;
    for (const char* folder : {"src/game", "src/net"})
        for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder))
            // Leaves out the analytics code, which mentions requests but never sends them.
            if (entry.path().extension() == ".cpp" && entry.path().parent_path() != "src/game/analytics")
                AddRequestNames(entry, used);

    std::map<std::string, std::string> requests{{"AppLogin", StandInGameServer::appLogin}};
    for (const fs::directory_entry& entry : fs::directory_iterator("schema/messages")) {
        std::ifstream file(entry.path());
        for (std::string line; std::getline(file, line);) {
            std::string keyword, name;
            std::istringstream(line) >> keyword >> name;
            // Without any quotation mark, npos + 1 wraps to 0, the second search finds nothing
            // either, and the line is rejected below.
            const size_t from = line.find('"') + 1, to = line.find('"', from);
            const bool isSent = keyword == "request" && used.contains(name) && !line.ends_with(" unsent");
            if (isSent && to != line.npos && to > from)
                requests[name.substr(0, name.size() - 3)] = line.substr(from, to - from);
        }
    }
    return requests;
}

}  // namespace

const std::map<std::string, std::string>& ListRequests() {
    static const std::map<std::string, std::string> requests = ReadRequests();
    return requests;
}
