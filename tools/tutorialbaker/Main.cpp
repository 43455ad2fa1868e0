// Bakes all tutorials into one template. content/tutorials/README.md describes the files that list the tutorials'
// steps.
#include <iostream>
#include <nlohmann/json.hpp>
#include <set>

#include "artbaker/Sheet.h"
#include "figurebaker/NamedRows.h"

namespace {

using Json = nlohmann::ordered_json;

// The members of a step that are always written as lists, even with a single element.
const std::set<std::string> LISTS{"DragTypeList", "DragGuideTarget", "DragGuideTargetItemId", "TargetUI_Names",
                                  "FarmPositions"};

// Numbers and truth values keep their type. All other words become strings.
Json ToJson(const std::string& word) {
    // With exceptions turned off, a word that isn't JSON gives a discarded value, which is neither
    // a number nor a boolean. So 12 and true keep their type, while Friends_main, null and [1]
    // become strings.
    Json value = Json::parse(word, nullptr, false);
    return value.is_number() || value.is_boolean() ? value : Json(word);
}

// Gathers conditions and tutorials from all files through Read, then writes them as one text with
// Template. Steps belong to the tutorial started last, so the order of lines and files matters.
class Baker {
public:
    explicit Baker(const NamedTables& tables) {
        // The order of the rows is kept, because SetMember writes a text's position in this list,
        // not its id.
        for (const NamedRow& row : tables.Rows("TutorialString")) strings.push_back(row.Number("TutorialStringId"));
    }

    void Read(const std::filesystem::path& file) {
        for (const SourceLine& line : ReadLines(file)) {
            if (line.words[0] == "base")
                ReadBase(line);
            else if (line.words[0] == "page")
                ReadPages(line);
            else if (line.words[0] == "tutorial")
                tutorials.emplace_back(int(Whole(line, 1)), Json::array());
            else if (tutorials.empty())
                line.Fail("a step stands below its tutorial");
            else
                ReadStep(line);
        }
    }

    // To be called after the last Read. The members of ordered_json keep the order in which they
    // were added, so the same input gives the same text.
    std::string Template() const {
        std::string text =
            "# Baked from content/tutorials.\nVtTutorialManager\n  TutorialConditions_Data " + conditions.dump() + "\n";
        for (const auto& [id, steps] : tutorials)
            text += "object Tutorial_" + std::to_string(id) + "\n  VtTutorialData\n    tutorialID " +
                    std::to_string(id) + "\n    tutorialJsonString " + steps.dump() + "\n";
        return text;
    }

private:
    // Reads a line such as "base 12 window Friends_main 2000 2000 friend".
    void ReadBase(const SourceLine& line) {
        const bool isWindow = line.Word(2) == "window";
        if (!isWindow && line.Word(2) != "scene") line.Fail("a scene or a window starts a tutorial");
        const int64_t id = Whole(line, 1);
        // The id is the key, so a second line with the same id replaces the first one's condition.
        Json& condition = conditions[std::to_string(id)];
        // The example above gives the key "12" with openCondition 2, UIWindowType Friends_main,
        // and 2000 as both start and end. For a scene, openCondition is 1 and the name goes to
        // SceneName.
        condition = {{"BaseTutorialID", id},
                     {"openCondition", isWindow ? 2 : 1},
                     {isWindow ? "UIWindowType" : "SceneName", line.Word(3)},
                     {"StartTutorialId", Whole(line, 4)},
                     {"EndTutorialId", Whole(line, 5)}};
        // The flag is left out for other tutorials, not written as false.
        if (line.words.size() > 6 && line.words[6] == "friend") condition["isFriendTutorial"] = true;
    }

    // Reads a line such as "page 24 Friend_home_main Friend_home_main_Tutorial friend".
    void ReadPages(const SourceLine& line) {
        // The tutorial's id is the page's id with two zeros appended: 24 gives 2400, which is both
        // the start and the end of the condition.
        const std::string id = line.Word(1), tutorial = id + "00";
        const bool isFriend = line.words.back() == "friend";
        SourceLine written = line;
        written.words = {"base", id, "window", line.Word(2), tutorial, tutorial, isFriend ? "friend" : ""};
        ReadBase(written);
        // Must come before the first ReadStep, which adds to the last tutorial in the list.
        tutorials.emplace_back(int(line.Number(tutorial)), Json::array());
        // `isFriend` counts as 1 when true, which keeps the closing word "friend" from being read
        // as a window. Each window gives two steps, one that opens it and one that waits for its
        // closing.
        for (size_t i = 3; i < line.words.size() - isFriend; i++) {
            const std::string page = "Target_UI_Window_Str=" + line.words[i], isWindow = "Target_UI_Type=UIWINDOW";
            written.words = {"OpenUI", isWindow, page, "IsFullScreenGuide=true"};
            ReadStep(written);
            written.words = {"CompleteCheck", "completeType=UI_CLOSE", isWindow, page};
            ReadStep(written);
        }
        // The example line has one window, so its steps are 2401 and 2402, and this one is 2403.
        written.words = {"SavePoint", "save=" + id, "isTutorialFinish=true"};
        ReadStep(written);
    }

    // Needs a tutorial in the list; Read and ReadPages see to that.
    void ReadStep(const SourceLine& line) {
        auto& [tutorial, steps] = tutorials.back();
        const std::string type = "VtTask_TutorialStep_" + line.words[0];
        // Steps are numbered from the tutorial's id plus 1, by how many it has already: the first
        // step of 2000 is 2001.
        Json step{
            {"TutorialId", tutorial}, {"TutorialStepId", tutorial + int(steps.size()) + 1}, {"TutorialType", type}};
        for (size_t i = 1; i < line.words.size(); i++) {
            // Only the first '=' parts name and value, so a value may contain more of them.
            const size_t equals = line.words[i].find('=');
            if (equals == std::string::npos) line.Fail("'" + line.words[i] + "' needs a value");
            SetMember(line, step, line.words[i].substr(0, equals), line.words[i].substr(equals + 1));
        }
        // The step is stored as a string that holds JSON, not as a nested object. Template dumps
        // the whole list again, which escapes the quotes inside.
        steps.push_back({{"classtype", type}, {"JsonString", step.dump()}});
    }

    // Most names become a member of the step as they stand; "text" and "save" are short forms that
    // set other members.
    void SetMember(const SourceLine& line, Json& step, const std::string& name, const std::string& value) const {
        if (name == "text") {  // the game refers to a text by its index in the table
            const auto found = std::ranges::find(strings, int64_t(line.Number(value)));
            if (found == strings.end()) line.Fail("TutorialString has no row " + value);
            // With the ids 10, 20 and 30 in the table, text=20 gives the index 1. Adding or moving
            // rows there changes these numbers, so the tutorials must then be baked again.
            step["SelectIndex"] = found - strings.begin();
        } else if (name == "save") {
            step["NeedSave"] = true;
            step["SavePointId"] = int64_t(line.Number(value));
        } else if (LISTS.contains(name)) {
            Json& list = step[name] = Json::array();
            std::istringstream stream(value);
            // A|B gives two elements, A alone gives a list of one, and an empty value an empty
            // list.
            for (std::string part; std::getline(stream, part, '|');) list.push_back(ValueOf(line, part));
        } else {
            step[name] = ValueOf(line, value);
        }
    }

    static int64_t Whole(const SourceLine& line, size_t word) { return int64_t(line.Number(line.Word(word))); }

    // A value with a comma is a position: 3,4 becomes an object with x 3 and y 4. Without a comma,
    // ToJson picks the type.
    static Json ValueOf(const SourceLine& line, const std::string& value) {
        const size_t comma = value.find(',');
        if (comma == std::string::npos) return ToJson(value);
        return {{"x", line.Number(value.substr(0, comma))}, {"y", line.Number(value.substr(comma + 1))}};
    }

    std::vector<int64_t> strings;
    Json conditions = Json::object();
    std::vector<std::pair<int, Json>> tutorials;  // the id and the steps of each
};

}  // namespace

int main(int argc, char** argv) {
    if (argc != 4) {
        std::cerr << "tutorialbaker SCHEMA CONTENT OUT\n";
        return 2;
    }
    try {
        const std::filesystem::path content = argv[2], out = argv[3];
        const Schema schema = Schema::Read(argv[1]);
        // Reads and checks all tables, though only TutorialString is used, so a fault in any
        // table's rows stops this tool too.
        const auto rows = ReadRows(schema, content / "tables");
        Baker baker(NamedTables{schema, rows});
        // One baker reads all files, and their sorted order decides the order of the tutorials in
        // the output.
        for (const std::filesystem::path& file : SortedEntries(content / "tutorials"))
            if (file.extension() == ".txt") baker.Read(file);
        // Reached only when all files have been read without an exception, so a faulty tutorial
        // doesn't replace an earlier result.
        WriteText(out / "Singleton_TutorialManager" / "Tutorials.template", baker.Template());
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
