// Refuses, cuts off and garbles every request of the game while a tour or a short road (ShortRoad.h) is played. A tour
// names the requests to spoil in a comment: "# spoils GetRelations SearchFriend".
#include <gtest/gtest.h>

#include <filesystem>
#include <sstream>

#include "engine/device/Files.h"
#include "script/RunScript.h"
#include "spoil/Requests.h"
#include "spoil/ShortRoad.h"
#include "spoil/Spoiler.h"

namespace {

const std::string Folder = "tests/tours/";

// The list is created on first use, so it exists for every ShortRoad, whichever source file's
// globals are initialized first.
std::vector<ShortRoad>& ShortRoads() {
    static std::vector<ShortRoad> roads;
    return roads;
}

struct Road {
    std::string name, tour;
    std::vector<std::string> requests;
    void (*play)(Spoiler&) = nullptr;  // null for a tour
};

std::vector<std::string> ReadSpoiled(const std::string& tour) {
    const std::string start = "# spoils ";
    std::vector<std::string> requests;
    std::istringstream lines(tour);
    for (std::string line; std::getline(lines, line);) {
        // A tour may have several such lines, and their names are added up in order.
        if (!line.starts_with(start)) continue;
        std::istringstream names(line.substr(start.size()));
        for (std::string name; names >> name;) requests.push_back(name);
    }
    return requests;
}

std::vector<Road> ListRoads() {
    std::vector<Road> roads;
    for (const std::filesystem::path file : Files::List(Folder)) {
        std::string tour;
        if (file.extension() != ".tour" || Files::Read(Folder + file.string(), tour) != FileResult::Done) continue;
        // A tour that names no requests gets no test.
        if (std::vector<std::string> requests = ReadSpoiled(tour); !requests.empty())
            roads.push_back({file.stem(), tour, std::move(requests)});
    }
    // Instead of a script, a short road gets a single comment line, which supplies the options for
    // PrepareForScript.
    for (const ShortRoad& road : ShortRoads())
        roads.push_back({road.name, "# --account rich --language en", road.requests, road.play});
    return roads;
}

// GoogleTest finds this function by its name and prints a road's name with it, instead of the raw
// bytes of the object.
void PrintTo(const Road& road, std::ostream* out) { *out << road.name; }

struct SpoiledRequests : testing::TestWithParam<Road> {};

}  // namespace

ShortRoad::ShortRoad(std::string name, std::vector<std::string> requests, void (*play)(Spoiler& road))
    : name(std::move(name)), requests(std::move(requests)), play(play) {
    // Stores a copy, so the list doesn't depend on how long the registered object lives.
    ShortRoads().push_back(*this);
}

TEST_P(SpoiledRequests, LeaveAUsableScreenAndLoseNothing) {
    const Road& road = GetParam();
    Spoiler spoiler(road.requests);
    PrepareForScript(spoiler.game, road.tour);
    // The short road's steps come after the preparation. The Play below then performs the script
    // of a tour, while for a short road it gets only the comment line.
    if (road.play) road.play(spoiler);
    spoiler.Play(road.tour);
}
// GoogleTest calls ListRoads when it is initialized in main, after the global ShortRoad objects
// have registered themselves. The names become parts of test names, so they must be unique and
// consist of letters, digits and underscores.
INSTANTIATE_TEST_SUITE_P(, SpoiledRequests, testing::ValuesIn(ListRoads()),
                         [](const auto& info) { return info.param.name; });

TEST(Roads, ReachEveryRequest) {
    std::map<std::string, std::string> left = ListRequests();
    // Ignores anything from a "#" on, so "GetAchievement#2" would count as GetAchievement. Without
    // a "#", find() returns npos and the whole name is kept.
    for (const Road& road : ListRoads())
        for (const std::string& name : road.requests) left.erase(name.substr(0, name.find('#')));
    for (const auto& [name, address] : left)
        ADD_FAILURE() << "No road spoils " << name << ". Name it in the line \"# spoils\" of a tour.";
}
