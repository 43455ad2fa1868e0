// Turns each script in this folder into a test.
#include <filesystem>
#include <sstream>

#include "engine/device/Files.h"
#include "script/RunScript.h"

namespace {

constexpr const char* Folder = "tests/tours/";

std::vector<std::string> ListTours() {
    std::vector<std::string> names;
    // The file's stem becomes part of the test's name, where GoogleTest accepts only letters,
    // digits and underscores.
    for (const std::filesystem::path file : Files::List(Folder))
        if (file.extension() == ".tour") names.push_back(file.stem());
    return names;
}

struct Tour : testing::TestWithParam<std::string> {};

}  // namespace

// What the script printed is shown only if it fails.
TEST_P(Tour, Holds) {
    std::ostringstream printed;
    EXPECT_TRUE(RunScript(Folder + GetParam() + ".tour", {}, printed)) << printed.str();
}
// ListTours runs when GoogleTest registers the tests, before the first one starts.
INSTANTIATE_TEST_SUITE_P(, Tour, testing::ValuesIn(ListTours()), [](const auto& info) { return info.param; });
