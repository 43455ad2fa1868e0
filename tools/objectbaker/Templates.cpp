#include "objectbaker/Templates.h"

#include "objectbaker/Pictures.h"

namespace {

// Half of a collider's thickness, in world units. It isn't 0, since a flat collider never overlaps a solid one.
constexpr double HULL_DEPTH = 0.5;
constexpr double RECT_FILLED = 0.9;

const std::map<std::string, std::string> POSE_ANIMATIONS{
    {"seat", "sitchairstart01"}, {"bed", "liebedstart01"}, {"bath", "bathstart01"}, {"mat", "sit_mat_start01"}};

constexpr const char* NOTE_COLOURS[] = {"cream", "rose", "honey"};

// The interface mode that an object opens, by its UiLinkType.
const std::map<std::string, std::string> UI_MODES{
    {"MAILBOX", "Post_main"},          {"REQUESTBOARD", "Request"},
    {"WARDROBE", "Room_Dress"},        {"MARKET", "Market"},
    {"NPCSHOP", "Shop_NPC"},           {"GARAGE", "Garage_Main"},
    {"GREENHOUSE", "GreenHouse_Main"}, {"AIRBALLOON", "HotAirBalloon_Main"},
    {"VOYAGE", "Voyage_Main"}};

std::vector<double> NumbersOf(const ObjectDrawing& drawing, const std::string& mark, size_t inGroupsOf) {
    std::string text = drawing.marks[mark.c_str()];
    std::ranges::replace(text, ',', ' ');
    std::istringstream stream(text);
    std::vector<double> numbers;
    for (double number; stream >> number;) numbers.push_back(number);
    if (!stream.eof() || numbers.size() % inGroupsOf != 0)
        drawing.Fail("the mark '" + mark + "' needs " + (inGroupsOf == 1 ? "a number" : "x, y and z for each place"));
    return numbers;
}

std::string Indented(const std::vector<std::string>& lines) {
    std::string text;
    for (const std::string& line : lines) text += "  " + line + "\n";
    return text;
}

class TemplateWriter {
public:
    explicit TemplateWriter(const ObjectOrder& order)
        : drawing(*order.drawing), item(order.item), footprint(order.footprint), anchor(footprint.Corners()[0]) {}

    ObjectTemplate Write() {
        footprint.Check(drawing);
        const Outline outline(drawing, {Layer::Body, Layer::Over});
        members = {"ObjectKind " + Kind(), "PlaceWidth " + std::to_string(footprint.width),
                   "PlaceHeight " + std::to_string(footprint.height)};
        AddCollider(outline);
        AddCover(outline.cover);
        AddParts();
        AddStacking();
        AddAnchors(outline);
        AddDrawRects(outline);

        const char* folder = !item ? "Field/Scenery" : Produces() ? "FarmingObjs" : "furnitures";
        return {std::filesystem::path(folder) / (drawing.name + ".template"),
                Base() + "layer BuildObject\n" + Class() + "\n" + Indented(members) + children};
    }

private:
    bool Produces() const { return item && item->Is("PlaceType", "Type_ItemPlaceType", "PRODUCETYPE"); }
    std::string Link() const { return item ? item->NameOf("UiLinkType", "Ref_UiLinkType") : "NONE"; }

    bool Walks() const {
        return drawing.figure && std::ranges::any_of(drawing.figure->motions[0], [](const Motion& motion) {
                   return std::ranges::count(motion.names, "farm_walk01") > 0;
               });
    }

    std::string Kind() const {
        if (footprint.isOnWall) return "Furniture_Wall";
        if (!item) return drawing.marks["flat"].empty() ? "Furniture_Floor" : "Carpet";
        if (!Produces()) return item->Is("FloorType", "Type_ItemFloorType", "CARPET") ? "Carpet" : "Furniture_Floor";
        if (item->Is("FarmType", "Type_FarmType", "COLLECTTYPE")) return "CollectFarm";
        return Walks() ? "Produce_Dynamic" : "Produce_Static";
    }

    std::string Class() const {
        if (!item) return Action().empty() && PosesOf(drawing).empty() ? "VtFieldStaticObject" : "VtFieldSharedObject";
        return Link() == "AIRBALLOON" || Link() == "VOYAGE" ? "VtPlacementObjectWithBalloon" : "VtPlacementObject";
    }

    // Returns the template's first line, such as "from Parts/Producer". It names the hand-written template on which
    // this kind of object is based. Most kinds need none, and get an empty text.
    std::string Base() const {
        if (Produces())
            return "from Parts/Producer makes=" + item->NameOf("MakeType", "Type_MakeType") +
                   (Walks() ? " walks=true\n" : "\n");
        if (Link() == "MUSICBOX") return "from Parts/MusicBox\n";
        if (item && item->Number("Upgradeable")) return "from Parts/Upgradeable\n";
        return item && item->Number("Eatable") ? "from Parts/Dish\n" : "";
    }

    // Converts a point of the drawing to a position in the object's space. The origin is the front corner of the
    // object's first tile.
    std::string Position(Point point, double z = 0) const {
        const Point world = (point - anchor) / UNITS_IN_WORLD_UNIT;
        return Rounded(world.x, 3) + " " + Rounded(-world.y, 3) + " " + Rounded(z, 3);
    }

    void AddChild(const std::string& name, Point at, const std::vector<std::string>& lines) {
        children +=
            "object " + name + "\n" + Indented({"layer BuildObject", "position " + Position(at)}) + Indented(lines);
    }

    void AddCollider(const Outline& outline) {
        std::vector<std::string> lines{"HullCollider", "  Points"};
        for (const Point corner : outline.corners)
            for (const double z : {-HULL_DEPTH, HULL_DEPTH}) lines.push_back("    - " + Position(corner, z));
        AddChild("Collider", anchor, lines);
    }

    // Adds a mask of the drawing. Taps need the mask, because the convex collider also covers gaps in the drawing.
    void AddCover(const Cover& cover) {
        const Point corner = (cover.corner - anchor) / UNITS_IN_WORLD_UNIT;
        members.insert(members.end(), {"Cover", "  Corner " + Rounded(corner.x, 3) + " " + Rounded(-corner.y, 3),
                                       "  Square " + Rounded(COVER_SQUARE / UNITS_IN_WORLD_UNIT, 5),
                                       "  Columns " + std::to_string(cover.columns), "  Rows " + cover.rows});
    }

    // Gives each part a higher order than the part before. The game draws in this order until it first sorts by depth.
    std::vector<std::string> RendererLines(const std::string& component, const std::vector<std::string>& lines) {
        std::vector<std::string> all{component, "  SortingLayer Field", "  Order " + std::to_string(nextOrder++)};
        for (const std::string& line : lines) all.push_back("  " + line);
        return all;
    }

    void AddSprite(const std::string& name, Layer layer) {
        const std::string scale = std::to_string(MagnificationOf(layer));
        std::vector<std::string> lines =
            RendererLines("SpriteRenderer", {"Collection " + OBJECT_SPRITES, "SpriteName " + drawing.SpriteName(layer),
                                             "SpriteScale " + scale + " " + scale + " 1"});
        if (layer == Layer::Empty) lines.insert(lines.begin(), "off");
        AddChild(name, {}, lines);
    }

    // Drawings are lit from the left. Adds pictures that correct the light while the game shows the object mirrored.
    void AddLight(std::vector<std::string>& over) {
        std::vector<std::string> lines{"off"};
        for (const Layer layer : {Layer::Body, Layer::Over}) {
            if (!drawing.NeedsLightOn(layer)) continue;
            const std::string name = layer == Layer::Body ? "Body" : "Over",
                              scale = std::to_string(LIGHT_MAGNIFICATION);
            lines.insert(lines.end(), {"object " + name, "  layer BuildObject"});
            for (const std::string& line : RendererLines(
                     "SpriteRenderer", {"Collection " + OBJECT_SPRITES, "SpriteName " + LightName(drawing, layer),
                                        "SpriteScale " + scale + " " + scale + " 1"}))
                lines.push_back("  " + line);
            over.insert(layer == Layer::Body ? over.begin() : over.end(), "Mirrored/" + name);
        }
        if (lines.size() == 1) return;
        AddChild("Mirrored", {}, lines);
        members.push_back("MirroredObject Mirrored");
    }

    void AddSkeleton() {
        const Figure& figure = *drawing.figure;
        AddChild(
            "Body", {},
            RendererLines("SkeletonAnimation",
                          {"skeletonDataAsset @" + figure.rig.bundle + "/" + figure.SkeletonName(figure.rig.views[0]),
                           "initialSkinName " + drawing.name, "_animationName stand01", "loop true"}));
        members.push_back("SkelFront Body");
    }

    // Adds the notes of a request board as children of the node "Body". Call AddNotes while "Body" is the last node in
    // `children`.
    std::vector<std::string> AddNotes() {
        const std::vector<double> numbers = NumbersOf(drawing, "notes", 3);
        std::vector<std::string> names;
        for (size_t i = 0; i < numbers.size(); i += 3) {
            const Point place = OnGrid(numbers[i], numbers[i + 1], numbers[i + 2]) / UNITS_IN_WORLD_UNIT;
            const std::string name = "Note" + std::to_string(names.size() + 1);
            children += "  object " + name + " from Parts/Note colour=" + NOTE_COLOURS[names.size() % 3] +
                        "\n    position " + Rounded(place.x, 3) + " " + Rounded(-place.y, 3) + " 0\n";
            names.push_back("Body/" + name);
        }
        return names;
    }

    void AddList(const std::string& member, const std::vector<std::string>& names) {
        if (!names.empty()) members.push_back(member);
        for (const std::string& name : names) members.push_back("  - " + name);
    }

    void AddParts() {
        if (drawing.Has(Layer::Empty) != (item && item->Number("Eatable")))
            drawing.Fail("a dish, and nothing else, has a layer 'empty'");
        std::vector<std::string> under;
        if (drawing.Has(Layer::Shadow)) AddSprite(under.emplace_back("Shadow"), Layer::Shadow);
        if (drawing.Has(Layer::Light)) AddSprite(under.emplace_back("Light"), Layer::Light);
        AddList("underDrawObjects", under);
        if (drawing.figure) {
            AddSkeleton();
        } else {
            AddSprite("Body", Layer::Body);
            members.push_back("MyDrawObject Body");
        }
        if (drawing.Has(Layer::Empty)) {
            AddSprite("Empty", Layer::Empty);
            members.push_back("MyFoodEmptyObject Empty");
        }
        // Characters at the object's spots are drawn in front of the object's body, but behind the layer "Over".
        std::vector<std::string> over = AddNotes();
        std::ranges::copy(AddSpots(), std::back_inserter(over));
        if (drawing.Has(Layer::Over)) AddSprite(over.emplace_back("Over"), Layer::Over);
        AddLight(over);
        AddList("overDrawObjects", over);
    }

    // The template lines for the object's action, such as "ActionType Play_Crafting". Empty if the object has no
    // action.
    std::vector<std::string> Action() const {
        if (const std::string exit = drawing.marks["leads"]; !exit.empty()) return {"ActionType " + exit};
        if (const std::string group = drawing.marks["visit"]; !group.empty())
            return {"ActionType Visit_MainField", "MoveToFieldGroupType " + group};
        if (const std::string mode = drawing.marks["opens"]; !mode.empty())
            return {"ActionType UI_BeginMode", "UIMode " + mode};
        if (!item) return {};
        if (const std::string craft = item->NameOf("CraftObjType", "Ref_CraftType"); craft != "NONE")
            return {"ActionType Play_Crafting", "CraftingType " + craft,
                    "CraftObjItemId " + std::to_string(item->Number("PublicCraftObj") ? item->Number("ItemId") : 0)};
        if (Link() == "NONE") return {};
        if (Link() == "MUSICBOX") {
            if (drawing.marks["music"].empty()) drawing.Fail("a music box needs the mark 'music'");
            return {"ActionType PlayBGM", "PlayTargetBGM @BGM/" + drawing.marks["music"]};
        }
        if (!UI_MODES.contains(Link())) item->Fail("UiLinkType", "no object opens " + Link());
        return {"ActionType UI_BeginMode", "UIMode " + UI_MODES.at(Link())};
    }

    // Returns the object's icon for VtUIWindowSquareMenuFocusChar. An empty name means the default icon, a shop.
    std::string MenuSign() const {
        if (!drawing.marks["leads"].empty()) return "ToHome";
        if (drawing.marks["opens"] == "ExchangeMachine") return "ExchangeShop";
        if (!drawing.marks["pets"].empty()) return "PetBush";
        if (Action().empty()) return "Bench";
        if (item && item->NameOf("CraftObjType", "Ref_CraftType") != "NONE") return "RovinCrafting";
        if (Link() == "MARKET") return "Market";
        if (Link() == "REQUESTBOARD") return "Request";
        return {};
    }

    std::vector<std::string> AddSpots() {
        std::vector<std::string> names;
        const auto add = [&](Point feet, const std::vector<std::string>& settings) {
            const bool isShared = !item && Action().empty();
            std::vector<std::string> lines{isShared ? "VtFieldSharedActionCtrl" : "VtFieldActionCtrl"};
            for (const std::string& setting : settings) lines.push_back("  " + setting);
            if (const std::string sign = MenuSign(); !sign.empty()) lines.push_back("  SquareObjectIcon " + sign);
            // The game draws a character's feet half a tile above the character's position.
            AddChild(names.emplace_back("Spot" + std::to_string(names.size() + 1)), feet - OnGrid(TILE / 2, TILE / 2),
                     lines);
        };
        if (std::vector<std::string> action = Action(); !action.empty()) {
            // Furniture uses Instant, because Walk doesn't check whether visitors may use the object.
            action.insert(action.end(), {item ? "MoveType Instant" : "MoveType Walk", "animStateName stand01"});
            add(OnGrid(-(footprint.height + 1) * TILE / 2, 0), action);
        }
        if (!drawing.marks["pets"].empty()) add({}, {"ActionType PetTaming", "animStateName search_down"});
        for (const Pose& pose : PosesOf(drawing)) add(pose.at, {"animStateName " + pose.animation});
        // These spots are switched off, so that players can't choose them. Only the game itself puts characters there.
        const std::vector<double> rides = NumbersOf(drawing, "rides", 3);
        for (size_t i = 0; i < rides.size(); i += 3)
            AddChild(names.emplace_back("Ride" + std::to_string(i / 3 + 1)),
                     OnGrid(rides[i], rides[i + 1], rides[i + 2]) - OnGrid(TILE / 2, TILE / 2),
                     {"VtFieldActionCtrl off", "  animStateName sitchairstart01"});
        if (const std::vector<double> at = NumbersOf(drawing, "deck", 3); !at.empty())
            AddChild(names.emplace_back("Deck"), OnGrid(at[0], at[1], at[2]) - OnGrid(TILE / 2, TILE / 2),
                     {"VtFieldActionCtrl off", "  animStateName happy01", "VtObjectHandler",
                      "  DisplayType CustomCharWithID", "  SpawnAtActive false", "  SortingLayerName Field"});
        return names;
    }

    void AddStacking() {
        const std::optional<double> top = TopOf(drawing);
        const bool isStackable = !drawing.marks["stackable"].empty();
        if (top && isStackable) drawing.Fail("stacks are one level deep: it has a top or is stackable");
        if (isStackable) members.push_back("PutonAreaKind Child");
        if (!top) return;
        members.insert(members.end(), {"PutonAreaKind Floor", "PutonAreaWidth " + std::to_string(footprint.width),
                                       "PutonAreaHeight " + std::to_string(footprint.height)});
        // The tile grid on the object's top can be scaled down to fit a round table.
        const std::vector<double> numbers = NumbersOf(drawing, "top", 1);
        const double scale = numbers.size() > 1 ? numbers[1] : 1, inwards = (1 - scale) * TILE / 2;
        const Point first = OnGrid((footprint.height - 1) * inwards, (footprint.width - 1) * inwards, *top);
        const std::string side = " " + Rounded(scale, 3);
        AddChild("PutonRoot", anchor,
                 {"object PutonPos", "  position " + Position(anchor + first), "  angles 60 0 45",
                  "  scale" + side + side + " 1", "  VtFieldObjectPutOn"});
    }

    // Adds the places where the game puts a working character, a progress bar, effects and balloons.
    void AddAnchors(const Outline& outline) {
        if (!item) return;
        if (Produces()) {
            // The character works on the front right side, where it doesn't cover the crop. Its feet are half a tile
            // behind CharTargetPosition.
            const Point feet = OnGrid(TILE / 4, -(footprint.width + 1) * TILE / 2);
            members.push_back("CharTargetPosition " + Position(feet - OnGrid(TILE / 2, TILE / 2)));
            members.push_back("ProgressTargetPosition " + Position({anchor.x, outline.Least().y}));
        }
        if (item->Number("Upgradeable")) {
            members.insert(members.end(), {"UpgradeEffectObject Upgrade", "overEffectDrawObjects", "  - Upgrade/Dust",
                                           "  - Upgrade/Sparks"});
            AddChild("Upgrade", OnGrid(0, 0, 30), {});
        }
        if (const std::vector<double> at = NumbersOf(drawing, "balloon", 3); !at.empty()) {
            members.push_back("BalloonTargetTrans Balloon");
            AddChild("Balloon", OnGrid(at[0], at[1], at[2]), {});
        }
        if (Link() == "AIRBALLOON" || Link() == "VOYAGE") {
            members.push_back(Link() == "VOYAGE" ? "m_balloonType Voyage" : "m_balloonType HotAirBalloon");
            // During an expedition, the object's icon floats here: above the ship, or where the hot-air balloon was
            // before it left.
            const double top = Link() == "VOYAGE" ? outline.Least().y - TILE / 2 : -TILE;
            members.push_back("subBalloonTargetPos " + Position({anchor.x, top}));
        }
    }

    // Sets the square area that is visible when a window shows the object. The area is at least LEAST_SIDE wide, so
    // that small objects such as cups don't look too large.
    void AddDrawRects(const Outline& outline) {
        constexpr double LEAST_SIDE = 94;
        const auto [left, top, width, height] = outline.Square(RECT_FILLED, LEAST_SIDE);
        members.push_back("WidgetDrawRectInfoList");
        for (const std::string kind : {"Small", "Large", "Preview"})
            members.insert(members.end(), {"  - KindName " + kind, "    minPos " + Position({left, top + height}),
                                           "    maxPos " + Position({left + width, top})});
    }

    const ObjectDrawing& drawing;
    const std::optional<NamedRow>& item;
    const Footprint footprint;
    const Point anchor;
    std::vector<std::string> members;  // the component's settings
    std::string children;
    int nextOrder = 0;
};

}  // namespace

std::vector<Pose> PosesOf(const ObjectDrawing& drawing) {
    std::vector<Pose> poses;
    for (const auto& [mark, animation] : POSE_ANIMATIONS) {
        const std::vector<double> numbers = NumbersOf(drawing, mark, 3);
        for (size_t i = 0; i < numbers.size(); i += 3)
            poses.push_back({OnGrid(numbers[i], numbers[i + 1], numbers[i + 2]), animation});
    }
    return poses;
}

std::optional<double> TopOf(const ObjectDrawing& drawing) {
    const std::vector<double> numbers = NumbersOf(drawing, "top", 1);
    return numbers.empty() ? std::nullopt : std::optional(numbers[0]);
}

ObjectTemplate TemplateOf(const ObjectOrder& order) { return TemplateWriter(order).Write(); }
