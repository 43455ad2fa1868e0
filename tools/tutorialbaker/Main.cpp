// Bakes the template with the steps of all tutorials. content/tutorials/README.md gives the form of their plans.
#include <iostream>
#include <set>

#include "artbaker/Sheet.h"
#include "figurebaker/NamedRows.h"

namespace {

// The members that hold a list, also of one element.
const std::set<std::string> LISTS{"DragTypeList", "DragGuideTarget", "DragGuideTargetItemId", "TargetUI_Names",
                                  "FarmPositions"};

std::string Quoted(const std::string& text) {
    std::string quoted = "\"";
    for (const char c : text) {
        if (c == '"' || c == '\\') quoted += '\\';
        quoted += c;
    }
    return quoted + "\"";
}

bool IsNumber(const std::string& word) {
    char* end = nullptr;
    std::strtod(word.c_str(), &end);
    return !word.empty() && !*end;
}

class Baker {
public:
    explicit Baker(const NamedTables& tables) {
        for (const NamedRow& row : tables.Rows("TutorialString")) strings.push_back(row.Number("TutorialStringId"));
    }

    void Read(const std::filesystem::path& file) {
        for (const SourceLine& line : ReadLines(file)) {
            if (line.words[0] == "base")
                ReadBase(line);
            else if (line.words[0] == "page")
                ReadPages(line);
            else if (line.words[0] == "tutorial")
                tutorials.emplace_back(int(line.Number(line.Word(1))), std::vector<std::string>());
            else if (tutorials.empty())
                line.Fail("a step stands below its tutorial");
            else
                ReadStep(line);
        }
    }

    std::string Template() const {
        std::string text = "# Baked from content/tutorials.\nVtTutorialManager\n  TutorialConditions_Data {";
        for (size_t i = 0; i < conditions.size(); i++) text += (i ? "," : "") + conditions[i];
        text += "}\n";
        for (const auto& [id, steps] : tutorials) {
            text += "object Tutorial_" + std::to_string(id) + "\n  VtTutorialData\n    tutorialID " +
                    std::to_string(id) + "\n    tutorialJsonString [";
            for (size_t i = 0; i < steps.size(); i++) text += (i ? "," : "") + steps[i];
            text += "]\n";
        }
        return text;
    }

private:
    // base 12 window Friends_main 2000 2000 friend
    void ReadBase(const SourceLine& line) {
        const bool isWindow = line.Word(2) == "window";
        if (!isWindow && line.Word(2) != "scene") line.Fail("a scene or a window starts a tutorial");
        const std::string id = Rounded(line.Number(line.Word(1)), 0);
        conditions.push_back(
            Quoted(id) + ":{\"BaseTutorialID\":" + id + ",\"openCondition\":" + (isWindow ? "2" : "1") +
            (isWindow ? ",\"UIWindowType\":" : ",\"SceneName\":") + Quoted(line.Word(3)) + ",\"StartTutorialId\":" +
            Rounded(line.Number(line.Word(4)), 0) + ",\"EndTutorialId\":" + Rounded(line.Number(line.Word(5)), 0) +
            (line.words.size() > 6 && line.words[6] == "friend" ? ",\"isFriendTutorial\":true}" : "}"));
    }

    // page 24 Friend_home_main Friend_home_main_Tutorial friend
    void ReadPages(const SourceLine& line) {
        const std::string id = line.Word(1), tutorial = id + "00";
        const bool isFriend = line.words.back() == "friend";
        SourceLine written = line;
        written.words = {"base", id, "window", line.Word(2), tutorial, tutorial, isFriend ? "friend" : ""};
        ReadBase(written);
        tutorials.emplace_back(int(line.Number(tutorial)), std::vector<std::string>());
        for (size_t i = 3; i < line.words.size() - isFriend; i++) {
            const std::string page = "Target_UI_Window_Str=" + line.words[i], isWindow = "Target_UI_Type=UIWINDOW";
            written.words = {"OpenUI", isWindow, page, "IsFullScreenGuide=true"};
            ReadStep(written);
            written.words = {"CompleteCheck", "completeType=UI_CLOSE", isWindow, page};
            ReadStep(written);
        }
        written.words = {"SavePoint", "save=" + id, "isTutorialFinish=true"};
        ReadStep(written);
    }

    void ReadStep(const SourceLine& line) {
        auto& [tutorial, steps] = tutorials.back();
        const std::string type = "VtTask_TutorialStep_" + line.words[0];
        std::string json = "{\"TutorialId\":" + std::to_string(tutorial) +
                           ",\"TutorialStepId\":" + std::to_string(tutorial + int(steps.size()) + 1) +
                           ",\"TutorialType\":" + Quoted(type);
        for (size_t i = 1; i < line.words.size(); i++) {
            const size_t equals = line.words[i].find('=');
            if (equals == std::string::npos) line.Fail("'" + line.words[i] + "' needs a value");
            json += "," + Member(line, line.words[i].substr(0, equals), line.words[i].substr(equals + 1));
        }
        steps.push_back("{\"classtype\":" + Quoted(type) + ",\"JsonString\":" + Quoted(json + "}") + "}");
    }

    std::string Member(const SourceLine& line, const std::string& name, const std::string& value) const {
        if (name == "text") {  // the game names a line by its place in the table
            const auto found = std::ranges::find(strings, int64_t(line.Number(value)));
            if (found == strings.end()) line.Fail("TutorialString has no row " + value);
            return "\"SelectIndex\":" + std::to_string(found - strings.begin());
        }
        if (name == "save") return "\"NeedSave\":true,\"SavePointId\":" + Rounded(line.Number(value), 0);
        if (!LISTS.contains(name)) return Quoted(name) + ":" + ValueOf(line, value);
        std::string list;
        std::istringstream stream(value);
        for (std::string part; std::getline(stream, part, '|');)
            list += (list.empty() ? "" : ",") + ValueOf(line, part);
        return Quoted(name) + ":[" + list + "]";
    }

    std::string ValueOf(const SourceLine& line, const std::string& value) const {
        if (const size_t comma = value.find(','); comma != std::string::npos)
            return "{\"x\":" + Rounded(line.Number(value.substr(0, comma)), 3) +
                   ",\"y\":" + Rounded(line.Number(value.substr(comma + 1)), 3) + "}";
        return value == "true" || value == "false" || IsNumber(value) ? value : Quoted(value);
    }

    std::vector<int64_t> strings;
    std::vector<std::string> conditions;
    std::vector<std::pair<int, std::vector<std::string>>> tutorials;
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
        const auto rows = ReadRows(schema, content / "tables");
        Baker baker(NamedTables{schema, rows});
        for (const std::filesystem::path& file : SortedEntries(content / "tutorials"))
            if (file.extension() == ".txt") baker.Read(file);
        WriteText(out / "Singleton_TutorialManager" / "Tutorials.template", baker.Template());
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
