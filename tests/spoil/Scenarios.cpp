// Refuses, cuts off and garbles every request of the game, while a tour or a short scenario (ShortScenario.h) is
// played. A tour names its requests in a comment: "# tests/spoil makes these requests fail: GetRelations SearchFriend".
#include <gtest/gtest.h>

#include <filesystem>
#include <sstream>

#include "engine/device/Files.h"
#include "script/RunScript.h"
#include "spoil/Requests.h"
#include "spoil/ShortScenario.h"
#include "spoil/Spoiler.h"

namespace {

const std::string Folder = "tests/tours/";

// A local static is built at the first call, so a ShortScenario at file scope in another source
// file can register itself during static initialisation, in whatever order the files are
// initialised.
std::vector<ShortScenario>& ShortScenarios() {
    static std::vector<ShortScenario> scenarios;
    return scenarios;
}

struct Scenario {
    std::string name, tour;
    std::vector<std::string> requests;
    void (*play)(Spoiler&) = nullptr;  // the function of a ShortScenario; null for a .tour file
};

// Collects the names on the start line and on the lines directly below it that begin with "#" and
// three spaces. The start line with "GetRelations", followed by "#   SearchFriend", gives both
// names. The first other line ends the list, and a later start line opens it again.
std::vector<std::string> ReadSpoiled(const std::string& tour) {
    const std::string start = "# tests/spoil makes these requests fail:", nextLine = "#   ";
    std::vector<std::string> requests;
    std::istringstream lines(tour);
    bool isInList = false;
    for (std::string line; std::getline(lines, line);) {
        const bool isStart = line.starts_with(start);
        isInList = isStart || (isInList && line.starts_with(nextLine));
        if (!isInList) continue;
        std::istringstream names(line.substr(isStart ? start.size() : nextLine.size()));
        for (std::string name; names >> name;) requests.push_back(name);
    }
    return requests;
}

std::vector<Scenario> ListScenarios() {
    std::vector<Scenario> scenarios;
    for (const std::filesystem::path file : Files::List(Folder)) {
        std::string tour;
        // A tour that cannot be read is passed over without a failure, just like one that names no
        // requests.
        if (file.extension() != ".tour" || Files::Read(Folder + file.string(), tour) != FileResult::Done) continue;
        if (std::vector<std::string> requests = ReadSpoiled(tour); !requests.empty())
            scenarios.push_back({file.stem(), tour, std::move(requests)});
    }
    for (const ShortScenario& scenario : ShortScenarios())
        scenarios.push_back({scenario.name, "# --account rich --language en", scenario.requests, scenario.play});
    return scenarios;
}

// GoogleTest finds this function through the namespace of Scenario, so the two must stay together.
void PrintTo(const Scenario& scenario, std::ostream* out) { *out << scenario.name; }

struct SpoiledRequests : testing::TestWithParam<Scenario> {};

}  // namespace

ShortScenario::ShortScenario(std::string name, std::vector<std::string> requests, void (*play)(Spoiler& spoiler))
    : name(std::move(name)), requests(std::move(requests)), play(play) {
    ShortScenarios().push_back(*this);
}

TEST_P(SpoiledRequests, LeaveAUsableScreenAndLoseNothing) {
    const Scenario& scenario = GetParam();
    // The destructor reports the named requests that were not sent, so it has to run after the
    // last step.
    Spoiler spoiler(scenario.requests);
    PrepareForScript(spoiler.game, scenario.tour);
    if (scenario.play) scenario.play(spoiler);
    spoiler.Play(scenario.tour);
}
// GoogleTest calls ListScenarios while it sets up the tests, after static initialisation, so the
// registered scenarios are complete. It needs unique names of letters, digits and underscores, so
// tour files and short scenarios must not share a name.
INSTANTIATE_TEST_SUITE_P(, SpoiledRequests, testing::ValuesIn(ListScenarios()),
                         [](const auto& info) { return info.param.name; });

TEST(Scenarios, ReachEveryRequest) {
    std::map<std::string, std::string> left = ListRequests();
    // The turn is cut off, so "Login2#2" counts as "Login2". Without a '#', find returns npos and
    // substr keeps the whole name.
    for (const Scenario& scenario : ListScenarios())
        for (const std::string& name : scenario.requests) left.erase(name.substr(0, name.find('#')));
    for (const auto& [name, address] : left)
        ADD_FAILURE() << "No scenario spoils " << name
                      << ". Name it in a tour's line \"# tests/spoil makes these requests fail:\".";
}
