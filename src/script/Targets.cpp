/*
 * Finds things on the screen by name and works out where a touch reaches them. Find takes off a
 * number in brackets, and FindAll then goes by the prefix. Names of interface objects pass through
 * Sight, which collects visible nodes and their points, and Describe, which tests those points for
 * touches. Things in the game world get their points from FieldTargets and pass through OnField.
 * In both cases, an empty `obstacle` means that a touch at `point` gets through. NameOf and PathOf
 * go the other way and build names in the form that Find reads.
 */
#include "script/Targets.h"

#include "engine/base/Format.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIRoot.h"
#include "generated/enums/eVtWindowType.h"
#include "script/FieldTargets.h"
#include "script/ScriptedGame.h"
#include "script/ScriptWords.h"
#include "ui/common/VtUIMessageBox.h"

namespace {

using Targets::PathOf;

// A node, and the points of the screen at which it is visible.
struct Sighting {
    Node* node;
    // Sight leaves out nodes without points, so the code below may read points[0].
    std::vector<glm::vec2> points;  // the middle first
};

bool IsOnScreen(glm::vec2 point) {
    return Rect{0, 0, float(Screen::Size().x), float(Screen::Size().y)}.Contains(point);
}
bool IsOpaque(const UIWidget& widget) { return widget.IsRunning() && widget.GetFinalAlpha() > 0.01f; }

// A collider that isn't running counts as none, and the object is then judged by its widgets.
const Collider* FindCollider(const Node& node) {
    const Collider* collider = node.Get<Collider>();
    return collider && collider->IsRunning() ? collider : nullptr;
}

// An object's bounds in the world: the bounds of its collider or, without a collider, of its visible widgets.
std::optional<Bounds> FindArea(const Node& node) {
    if (const Collider* collider = FindCollider(node)) return collider->GetBounds();
    std::optional<Bounds> area;
    for (const UIWidget* widget : node.GetAllBelow<UIWidget>()) {
        if (!IsOpaque(*widget)) continue;
        const Rect rect = widget->GetLocalRect();
        for (const glm::vec2 corner : {rect.Corner(), rect.Corner() + rect.Size()}) {
            const glm::vec3 point = widget->GetNode().ToWorld({corner, 0});
            // The first corner sets both ends. Starting from an empty box at zero would stretch
            // the area to the origin.
            if (!area) area.emplace(), area->min = area->max = point;
            area->min = glm::min(area->min, point);
            area->max = glm::max(area->max, point);
        }
        // If the node's own widget is visible, widgets listed after it don't widen the area.
        if (&widget->GetNode() == &node) break;
    }
    return area;
}

// Tries 25 points in the object's area. Returns those that are on the screen and that the object's panel doesn't clip.
std::vector<glm::vec2> FindSeenPoints(const Node& node) {
    // Shares of the width and height, from the middle outwards, so that the middle is tried first.
    // In an area from 0 to 100, the points lie at 50, 30, 70, 8 and 92.
    constexpr float Parts[] = {0.5f, 0.3f, 0.7f, 0.08f, 0.92f};
    const UICamera* camera = UICamera::FindForLayer(node.GetLayer());
    // Without a camera for its layer, an object can't be seen, whatever its size.
    const std::optional<Bounds> area = camera ? FindArea(node) : std::nullopt;
    if (!area) return {};
    const Panel* panel = node.GetAbove<Panel>();
    std::vector<glm::vec2> points;
    for (const float y : Parts) {
        for (const float x : Parts) {
            const glm::vec3 inWorld = glm::mix(area->min, area->max, glm::vec3(x, y, 0.5f));
            const glm::vec2 point(camera->GetCamera().WorldToScreen(inWorld));
            if (IsOnScreen(point) && (!panel || panel->Shows(inWorld))) points.push_back(point);
        }
    }
    return points;
}

void SortForReading(std::vector<Sighting>& seen) {
    std::ranges::stable_sort(seen, {}, [](const Sighting& one) {
        // Screen heights grow upwards, so the minus puts the top first, and then the left.
        // Rounding to whole pixels keeps a row together: heights 900.2 and 899.8 both count as
        // 900, and x decides.
        return std::pair(-std::lround(one.points[0].y), std::lround(one.points[0].x));
    });
}

// The visible objects for which `fits` returns true.
std::vector<Sighting> Sight(const std::function<bool(Node&)>& fits) {
    std::vector<Sighting> seen;
    // The lambda receives itself as `self`, which lets it call itself for the children.
    const auto visit = [&](auto& self, const std::vector<Node*>& nodes) -> void {
        for (Node* node : nodes) {
            // Also skips everything below an inactive node.
            if (!node->IsActiveInScene()) continue;
            if (fits(*node)) {
                std::vector<glm::vec2> points = FindSeenPoints(*node);
                // A window may have no visible area of its own. It is then placed in the middle of
                // the screen, so that it can still be found by name.
                if (points.empty() && node->Get<VtUIWindow>()) points = {glm::vec2(Screen::Size()) / 2.0f};
                if (!points.empty()) seen.push_back({node, std::move(points)});
            }
            // Goes on below a node that fits, so an object and its child can both be found.
            self(self, node->GetChildren());
        }
    };
    visit(visit, Engine::GetRoots());
    SortForReading(seen);
    return seen;
}

// A node's name without a suffix in brackets, such as "(Clone)".
std::string_view PlainName(const Node& node) {
    const std::string_view name = node.name;
    return name.substr(0, name.find('('));
}

// A window answers to two names: that of its node and the one that NameOf gives it.
bool IsCalled(const Node& node, std::string_view name) {
    if (PlainName(node) == name) return true;
    const VtUIWindow* window = node.Get<VtUIWindow>();
    return window && Targets::NameOf(*window) == name;
}

// Whether a path leads to this object. The path may leave out parents: "Shop/Buy" also leads to "Shop/List/Buy".
bool HasPath(const Node& node, std::span<const std::string_view> names) {
    if (!IsCalled(node, names.back())) return false;
    size_t missing = names.size() - 1;
    // Climbs from the object and ticks off names from right to left. For "Shop/Buy" one name is
    // missing: List doesn't match and is passed over, and Shop brings the count to 0. Taking the
    // nearest match is enough, since only the order of the names counts.
    for (const Node* above = node.GetParent(); above && missing > 0; above = above->GetParent())
        if (IsCalled(*above, names[missing - 1])) --missing;
    return missing == 0;
}

std::vector<Sighting> SightPath(std::string_view path) {
    const std::vector<std::string_view> names = ScriptWords::Split(path, '/');
    return Sight([&](const Node& node) { return HasPath(node, names); });
}

std::string OneLine(const Label& label) {
    std::string text = label.GetPlainText();
    // Lets a script find words across a line break by writing a blank.
    std::ranges::replace(text, '\n', ' ');
    return text;
}

// Finds the labels whose text contains these words. Labels with exactly this text come first.
std::vector<Sighting> SightText(std::string_view words) {
    std::vector<Sighting> seen = Sight([&](const Node& node) {
        const Label* label = node.Get<Label>();
        return label && IsOpaque(*label) && OneLine(*label).find(words) != std::string::npos;
    });
    // Both groups keep their reading order. With captions "OK, go on" and "OK" on the screen,
    // text:OK[1] is the second caption.
    std::ranges::stable_partition(seen, [&](const Sighting& one) { return OneLine(*one.node->Get<Label>()) == words; });
    return seen;
}

// Whether touching `hit` counts as touching `node`. For example, `hit` may be a button and `node` its caption.
bool StandsFor(const Node& node, Node& hit) {
    // An object with a collider takes its touches itself, so nothing else can stand for it.
    if (FindCollider(node)) return &hit == &node;
    if (Touch::FindReceivers(hit).empty()) return false;
    // A caption without a collider often lies inside its button, or holds the part that is
    // touched.
    if (hit.IsBelow(node) || node.IsBelow(hit)) return true;
    const UIWidget *front = node.Get<UIWidget>(), *back = hit.Get<UIWidget>();
    // The other common layout: caption and button are siblings, and the caption's widget comes
    // before the button's.
    return front && back && node.GetParent() == hit.GetParent() && front->IsBefore(*back);
}

Target Describe(const Sighting& seen) {
    Target target{.point = seen.points[0], .text = Targets::TextOf(*seen.node)};
    // The first point where the touch arrives wins, so an object that is partly covered is touched
    // at a free spot. A disabled button ends the search, because another point would meet the same
    // state.
    for (const glm::vec2 point : seen.points) {
        Node* hit = Touch::HitTest(point);
        if (!hit || !StandsFor(*seen.node, *hit)) continue;
        const Button* button = hit->Get<Button>();
        if (button && !button->GetUsable()) target.obstacle = "is disabled";
        target.point = point;
        return target;
    }
    const Node* hit = Touch::HitTest(target.point);
    // If the object has a collider, whatever was hit instead covers it. Without one, only a hit in
    // another window counts as cover, and otherwise the object simply takes no touches.
    const bool isCovered =
        hit && (FindCollider(*seen.node) || hit->GetAbove<VtUIWindow>() != seen.node->GetAbove<VtUIWindow>());
    target.obstacle = isCovered ? "is covered by " + PathOf(*hit) : "takes no touches";
    return target;
}

// The shortest name that leads to this object alone. Objects with the same path are numbered: "Slot[2]".
std::string UniqueName(const Node& node) {
    // First tries the window and the object's own name, then adds one parent.
    for (const int parents : {0, 1})
        if (SightPath(PathOf(node, parents)).size() == 1) return PathOf(node, parents);
    const std::vector<Sighting> namesakes = SightPath(PathOf(node));
    // Find lists namesakes in the same order, so this position, counted from 1, leads back to the
    // same object.
    const auto place = std::ranges::find(namesakes, &node, &Sighting::node) - namesakes.begin();
    return Format("{0}[{1}]", PathOf(node), place + 1);
}

// Turns the screen positions of things in the game world into targets. Leaves out positions outside the screen.
std::vector<Target> OnField(const std::vector<glm::vec2>& points) {
    std::vector<Target> targets;
    for (const glm::vec2 point : points) {
        if (!IsOnScreen(point)) continue;
        Ref<UICamera> camera;
        const Node* hit = Touch::HitTest(point, &camera);
        // A hit through a camera in the world belongs to the scene itself and covers nothing. Only
        // the interface in front of it is an obstacle.
        targets.push_back({.point = point, .obstacle = hit && !camera->inWorld ? "is covered by " + PathOf(*hit) : ""});
    }
    return targets;
}

glm::ivec2 ReadPair(std::string_view text) {
    const std::vector<std::string_view> numbers = ScriptWords::Split(text, ',');
    if (numbers.size() != 2) throw ScriptFailure(Format("expected X,Y, found '{0}'", text));
    return {ScriptWords::ToInt(numbers[0]), ScriptWords::ToInt(numbers[1])};
}

std::vector<glm::vec2> FindItems(std::string_view ids) {
    std::vector<glm::vec2> points;
    for (const std::string_view id : ScriptWords::Split(ids, ','))
        std::ranges::copy(FieldTargets::FindItems(ScriptWords::ToInt(id)), std::back_inserter(points));
    return points;
}

// Returns where a tile, pet, item or player appears on the screen. `name` is, for instance, "tile:3,4" or "item:4121".
// Returns nullopt for names of other things.
std::optional<std::vector<glm::vec2>> FindOnField(std::string_view name) {
    // An empty list means that the name is of this kind but nothing was found, while nullopt lets
    // FindAll go on with the other kinds.
    if (name.starts_with("tile:")) return FieldTargets::FindTile(ReadPair(name.substr(5)));
    if (name == "pet:") return FieldTargets::FindPet();
    if (name.starts_with("item:")) return FindItems(name.substr(5));
    if (name.starts_with("player:")) {
        const auto player = FieldTargets::FindPlayer(name.substr(7));
        return player ? std::vector{player->point} : std::vector<glm::vec2>();
    }
    return {};
}

std::vector<Target> FindAll(std::string_view name) {
    if (name.starts_with("player:")) {
        const auto player = FieldTargets::FindPlayer(name.substr(7));
        if (!player) return {};
        std::vector<Target> seen = OnField({player->point});
        // A player outside the screen is still reported, with an obstacle, so that the description
        // can be read.
        if (seen.empty()) seen.push_back({.point = player->point, .obstacle = "is not on the screen"});
        seen[0].text = player->description;
        return seen;
    }
    if (const auto points = FindOnField(name)) return OnField(*points);
    const auto takePrefix = [&name](std::string_view prefix) {
        // Shortens `name` only if the prefix matches, so later code sees the rest.
        return name.starts_with(prefix) && (name.remove_prefix(prefix.size()), true);
    };
    if (takePrefix("at:")) {
        // "at:" before another name drops the obstacles: "at:tile:3,4" touches that place even if
        // something covers it.
        if (!name.empty() && std::isalpha(uint8_t(name[0]))) {
            std::vector<Target> places = FindAll(name);
            for (Target& place : places) place.obstacle.clear();
            return places;
        }
        const glm::ivec2 pixel = ReadPair(name);
        // Scripts count pixels from the top, the engine from the bottom. On a screen 1280 high,
        // "at:100,200" is the point 100,1080.
        return {{.point = {pixel.x, Screen::Size().y - pixel.y}}};
    }
    std::vector<Target> targets;
    // The prefix is tested, and taken off, before `name` is passed on to either function.
    for (const Sighting& seen : takePrefix("text:") ? SightText(name) : SightPath(name))
        targets.push_back(Describe(seen));
    return targets;
}

}  // namespace

std::vector<Target> Targets::Find(std::string_view name) {
    if (name.empty()) throw ScriptFailure("a target needs a name");
    const size_t bracket = name.rfind('[');
    // Brackets without a digit belong to the name. The test for the closing bracket comes first,
    // which ensures that a character follows the opening one.
    const bool isNumbered = bracket != name.npos && name.ends_with(']') && std::isdigit(uint8_t(name[bracket + 1]));
    if (!isNumbered) return FindAll(name);
    // In "Buy[2]" the bracket is at 3 and the size is 6, so one character is read from position 4.
    const size_t number = size_t(ScriptWords::ToInt(name.substr(bracket + 1, name.size() - bracket - 2)));
    const std::vector<Target> all = FindAll(name.substr(0, bracket));
    if (number < 1 || number > all.size()) return {};
    return {all[number - 1]};
}

Target Targets::Reach(std::string_view name) {
    std::vector<Target> seen = Find(name);
    const auto isOutOfReach = [&seen] { return std::ranges::count(seen, "", &Target::obstacle) == 0; };
    // Scrolls only if no match is free. Numbered names are left out, because FindOnField can't
    // read the brackets.
    if (isOutOfReach() && !name.ends_with(']') && ScrollTo(name)) {
        seen = Find(name);
        if (isOutOfReach()) {  // speech balloons follow the scrolling one frame late, and may still cover the target
            Engine::Frame(ScriptedGame::FrameSeconds);
            seen = Find(name);
        }
    }
    if (seen.empty()) throw ScriptFailure(Format("{0} is not on the screen", name));
    const auto free = std::ranges::find(seen, "", &Target::obstacle);
    // The obstacle completes the sentence, as in "Shop/Buy is disabled".
    if (free == seen.end()) throw ScriptFailure(Format("{0} {1}", name, seen[0].obstacle));
    return *free;
}

bool Targets::ScrollTo(std::string_view name) {
    const auto points = FindOnField(name);
    // Names of interface objects and of fixed points end here, as do things that aren't found.
    if (!points || points->empty()) return false;
    FieldTargets::ScrollTo(points->front());
    return true;
}

std::vector<Target> Targets::ListTappable() {
    std::vector<Target> tappable;
    // Requires a collider on the node itself, so a button is listed once and its caption not
    // again.
    const auto takesTouches = [](Node& node) { return FindCollider(node) && !Touch::FindReceivers(node).empty(); };
    for (const Sighting& seen : Sight(takesTouches)) {
        Target target = Describe(seen);
        if (!target.obstacle.empty()) continue;
        target.name = UniqueName(*seen.node);
        tappable.push_back(std::move(target));
    }
    return tappable;
}

// Tests a grid of points and keeps those that no interface covers. On a screen of 720x1280, x runs
// from 40 to 680 and y from 40 to 1240, which gives 9 times 16 points.
std::vector<glm::vec2> Targets::ListOpenPoints() {
    constexpr int Spacing = 80;
    std::vector<glm::vec2> grid, open;
    for (int y = Spacing / 2; y < Screen::Size().y; y += Spacing)
        for (int x = Spacing / 2; x < Screen::Size().x; x += Spacing) grid.emplace_back(x, y);
    for (const Target& target : OnField(grid))
        if (target.obstacle.empty()) open.push_back(target.point);
    return open;
}

std::string Targets::NameOf(glm::vec2 point) {
    // Turns the height around, as FindAll does for "at:", so the name leads back to the same
    // pixel.
    return Format("at:{0},{1}", std::lround(point.x), Screen::Size().y - std::lround(point.y));
}

std::string Targets::NameOf(const VtUIWindow& window) {
    // The most specific name wins: the window's type, then a message box's ID, then its text's ID,
    // and last the node's name. `None` and `Max` mark values that aren't set.
    if (window.MyWindowType != eVtWindowType::None) return TypeOf<eVtWindowType>().NameOf(int(window.MyWindowType));
    if (const auto* box = window.Get<VtUIMessageBox>()) {
        if (box->CurrentMessageBoxID() != Ref_MessageBox::Max)
            return TypeOf<Ref_MessageBox>().NameOf(int(box->CurrentMessageBoxID()));
        if (box->CurrentFreeBundleString() != Ref_FreeBundleString::Max)
            return TypeOf<Ref_FreeBundleString>().NameOf(int(box->CurrentFreeBundleString()));
    }
    return std::string(PlainName(window.GetNode()));
}

std::string Targets::PathOf(const Node& node, int parents) {
    const VtUIWindow* window = node.GetAbove<VtUIWindow>();
    const Node* top = window ? &window->GetNode() : nullptr;
    if (top == &node) return NameOf(*window);
    std::string path(PlainName(node));
    // Adds at most `parents` names and stops below the window, whose own name goes in front. For
    // Buy in List in the window Shop, 0 gives "Shop/Buy" and 1 gives "Shop/List/Buy".
    for (const Node* above = node.GetParent(); above && above != top && parents-- > 0; above = above->GetParent())
        path = std::string(PlainName(*above)) + "/" + path;
    return window ? NameOf(*window) + "/" + path : path;
}

std::string Targets::TextOf(const Node& node) {
    std::string text;
    // Hidden and empty labels are left out, so the text holds only what can be seen, joined by
    // blanks.
    for (const Label* label : node.GetAllBelow<Label>())
        if (IsOpaque(*label) && !label->GetText().empty()) text += (text.empty() ? "" : " ") + OneLine(*label);
    return text;
}
