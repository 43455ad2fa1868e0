/*
 * Builds the list of faults for one request from a sample of its normal reply. ListMishaps starts
 * with the main mishaps, adds more refusals, cuts and delays if the list is to be whole, and lets
 * AddMalformedParts derive damaged replies from the structure of the sample. Such a mishap holds
 * no finished reply but a rewrite function, which parses the body it is given, copies it through
 * Harmed and turns the copy into JSON again. AddMalformedParts also uses Harmed to walk through
 * the sample.
 */
#include "spoil/Mishaps.h"

#include <set>

#include "engine/base/Format.h"
#include "engine/base/JsonMapper.h"
#include "generated/enums/Ref_CmdResult.h"

namespace {

using enum Mishap::Knowledge;
using Path = std::vector<std::string>;  // member names; "*" stands for any id or list index
using Pick = std::function<bool(const Path&, const Value&)>;

enum class Harm { Missing, Null, WrongType };
// Indexed by Harm, so both must keep the same order.
constexpr const char* HarmNames[] = {"missing", "null", "of the wrong type"};
constexpr size_t DataDepth = 2;  // a reply has its data in content.data, two levels deep

bool IsContainer(const Value& value) { return value.IsMap() || value.IsList(); }
// Gives the matching parts of different records one path: content.data.pets.12.level becomes
// content.data.pets.*.level. List elements come with an empty name.
std::string StepOf(const std::string& name) { return name.empty() || std::isdigit(uint8_t(name[0])) ? "*" : name; }

// Changes the kind of the value: a map becomes a list, a list or a text becomes a map, and
// anything else, such as 12, becomes the text "seven".
Value OfWrongType(const Value& value) {
    if (value.IsMap()) return ParseJson("[7]");
    return value.IsList() || value.IsText() ? ParseJson(R"({"a":7})") : Value("seven");
}

// A copy in which the picked parts are harmed.
Value Harmed(const Value& value, const Pick& pick, Harm harm, Path& path) {
    // Parts are picked in their parent's loop, so the outermost value itself is never offered to
    // `pick`.
    if (!IsContainer(value)) return value;
    Value copy = value.IsMap() ? Value::EmptyMap() : Value::EmptyList();
    const auto add = [&](const std::string& name, const Value& part) {
        // The whole recursion shares one path. Each push needs its pop before `add` returns, or
        // the paths of all later parts would be wrong.
        path.push_back(StepOf(name));
        const bool isPicked = pick(path, part);
        // A picked part is replaced as a whole and not searched further. For Missing, the empty
        // value made here is dropped below.
        Value kept = !isPicked ? Harmed(part, pick, harm, path) : harm == Harm::WrongType ? OfWrongType(part) : Value();
        path.pop_back();
        if (isPicked && harm == Harm::Missing) return;
        if (value.IsMap())
            copy[name] = std::move(kept);
        else
            copy.Add(std::move(kept));
    };
    for (const auto& [name, member] : value.GetMembers()) add(name, member);
    for (const Value& element : value.GetItems()) add("", element);
    return copy;
}

Mishap Malformed(const std::string& what, Pick pick, Harm harm, Mishap::Knowledge knowledge) {
    // The function owns its `pick`, so it still works after Malformed has returned, and it starts
    // each body with an empty path.
    const auto rewrite = [pick = std::move(pick), harm](const std::string& body) {
        Path path;
        return JsonMapper::ToJson(Harmed(ParseJson(body), pick, harm, path));
    };
    return {.name = what + " " + HarmNames[int(harm)], .fault = {.rewrite = rewrite}, .knowledge = knowledge};
}

Mishap Malformed(const Path& where, Harm harm, Mishap::Knowledge knowledge) {
    std::string name;
    for (const std::string& step : where) name += (name.empty() ? "" : ".") + step;
    return Malformed(name, [where](const Path& path, const Value&) { return path == where; }, harm, knowledge);
}

// Adds replies in which members of `body` are missing, null or of the wrong type.
void AddMalformedParts(const Value& body, std::vector<Mishap>& mishaps) {
    std::map<Path, bool> parts;  // whether each is a container
    Path start;
    // Always returns false, so Harmed only visits the parts and damages nothing.
    const auto note = [&parts](const Path& path, const Value& part) {
        // The path can't be empty here, because Harmed adds a step before it calls `pick`. Records
        // that share a path leave one entry, and the last one decides whether it counts as a
        // container.
        if (!part.IsNone() && path[0] == "content") parts[path] = IsContainer(part);
        return false;
    };
    Harmed(body, note, Harm::Missing, start);

    std::set<std::pair<size_t, bool>> layers;
    for (const auto& [path, isContainer] : parts) {
        const bool isInData = path.size() > DataDepth && path[1] == "data";
        // Counts the levels below content, or below content.data for parts in there. Both
        // content.a (2 - 0 - 1) and content.data.a (3 - 1 - 1) have depth 1, and content itself
        // has 0.
        const size_t depth = path.size() - isInData - 1;
        if (depth == 0 || path.back() == "data" || path.back() == "utcNow") continue;
        const Mishap::Knowledge knowledge = depth == 1 && isContainer ? Partial : None;
        // Every part at depth 1 is left out in turn, but at depth 2 only containers with a name of
        // their own. So content.data.a.b gets a mishap if it is a container, while
        // content.data.a.* gets none.
        if (depth == 1 || (depth == 2 && isContainer && path.back() != "*"))
            mishaps.push_back(Malformed(path, Harm::Missing, knowledge));
        if (depth == 1) mishaps.push_back(Malformed(path, Harm::WrongType, knowledge));
        if (path.size() > DataDepth) layers.emplace(path.size(), isContainer);
    }
    for (const auto& [size, isContainer] : layers) {
        // Compares only the length of the path and the kind of the part, so one mishap harms a
        // whole layer at once, wherever its parts are.
        const auto pick = [size, isContainer](const Path& path, const Value& part) {
            return path.size() == size && IsContainer(part) == isContainer;
        };
        // A path such as content.data.a.b has four steps and is reported as depth 4 - 2 = 2.
        const std::string what = Format("all {0} at depth {1}", isContainer ? "records" : "values", size - DataDepth);
        mishaps.push_back(Malformed(what, pick, isContainer ? Harm::Null : Harm::Missing, None));
        // Only for depth 2, as the parts at depth 1 have had their own mishaps of the wrong type
        // above.
        if (size == DataDepth + 2) mishaps.push_back(Malformed(what, pick, Harm::WrongType, None));
    }
}

}  // namespace

std::vector<Mishap> ListMishaps(const std::string& body, bool isWhole) {
    using enum Ref_CmdResult;
    const Path data{"content", "data"};
    // A cut on the way up also refuses the request, while a cut on the way back only breaks the
    // connection.
    const StandInGameServer::Fault cutOnTheWayUp{.refuse = NIMBO_FAILURE, .breaks = true},
        cutOnTheWayBack{.breaks = true};
    std::vector<Mishap> mishaps{
        {.name = "refused", .fault = {.refuse = NIMBO_INVALIDPARAMETER}},
        Malformed(data, Harm::Missing, Partial),
        {.name = "cut on its way up and then on its way back",
         .fault = cutOnTheWayUp,
         .next = cutOnTheWayBack,
         .isHealed = true},
    };
    if (!isWhole) return mishaps;
    // The order counts: a lasting mishap is skipped if the one before it caused no retry. So "cut
    // again and again" has to follow "cut on its way back", and "put off again and again" has to
    // follow "put off".
    mishaps.insert(
        mishaps.end(),
        {{.name = "cut on its way up", .fault = cutOnTheWayUp, .isHealed = true},
         {.name = "cut on its way back", .fault = cutOnTheWayBack, .isHealed = true},
         {.name = "cut again and again", .fault = cutOnTheWayBack, .isLasting = true, .isHealed = true},
         {.name = "refused and tried again", .fault = {.refuse = NIMBO_INVALIDPARAMETER}, .isTriedAgain = true},
         {.name = "refused with a new login", .fault = {.refuse = INTERNAL_SERVER_ERROR}},
         {.name = "refused for a new day", .fault = {.refuse = REFRESHED_GAME_DATA}},
         {.name = "put off", .fault = {.refuse = SERVER_TIMEOUT}},
         {.name = "put off again and again", .fault = {.refuse = SERVER_TIMEOUT}, .isLasting = true},
         {.name = "unanswered", .fault = {.copies = 0}},
         {.name = "empty body", .fault = {.body = "{}"}},
         Malformed({"content"}, Harm::Missing, Partial),
         Malformed(data, Harm::WrongType, Whole)});
    AddMalformedParts(ParseJson(body), mishaps);
    return mishaps;
}
