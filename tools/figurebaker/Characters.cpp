/*
 * Checks table rows against the drawn figures, and bakes character templates and icons from them.
 * Bake walks through the tables; the Add methods look up skins with Find and collect texts in
 * `templates` and orders in `icons`. The Check methods only look for mistakes. Writing starts
 * after these passes, so a mistake found in them leaves no output from Bake. Icon colours go
 * through TonesOfColour, which turns a row's colour number into tones.
 */
#include "figurebaker/Characters.h"

#include <algorithm>

#include "artbaker/Sheet.h"
#include "figurebaker/ColourTable.h"
#include "figurebaker/Icons.h"
#include "figurebaker/NamedRows.h"

namespace {

const char* const BUNDLE = "Character";
const char* const BODY_SKIN = "body";

// The pointers lead into the figures that the baker was given, so those must outlive it. `skin` is
// null for pets, whose templates name no initial skin.
struct Worn {
    const Figure* figure;
    const Skin* skin;
};

// For each dye of a skin, the name of the table column that holds the dye's colour.
using ColourColumns = std::map<std::string, std::string>;

class CharacterBaker {
public:
    // The first figure's drawings supply the palette for the whole bake, so `figures` must not be
    // empty; `at` throws if it is.
    CharacterBaker(const std::vector<Figure>& figures, const Schema& schema,
                   const std::map<std::string, std::vector<TableRow>>& tables)
        : figures(figures), tables{schema, tables}, palette(figures.at(0).drawings.Palette()) {}

    void Bake(const std::filesystem::path& out) {
        for (const NamedRow& row : tables.Rows("ItemData")) AddItem(row);
        for (const NamedRow& row : tables.Rows("CharPartData")) AddPart(row);
        for (const NamedRow& row : tables.Rows("CharData"))
            AddTemplate(row, "ResName", "Person", Find(row, "ResName", BODY_SKIN), true);
        // An NPC's skin and its template share one name, the text in NpcObjName. Rows of CharData
        // start with the body skin instead.
        for (const NamedRow& row : tables.Rows("NpcData"))
            AddTemplate(row, "NpcObjName", "Villager", Find(row, "NpcObjName"), false);
        for (const NamedRow& row : tables.Rows("PetData")) AddPet(row);
        for (const NamedRow& row : tables.Rows("PetSkinInfo")) CheckPetSkins(row);
        CheckAnimations();

        std::vector<CustomDye> customDyes;
        for (const NamedRow& row : tables.Rows("ColorListData"))
            if (row.Number("CustomColorId") > 0) customDyes.push_back(CustomDyeOf(row));
        // Dyed templates refer to this one by name, so it is made even if there are no custom
        // dyes.
        templates["CharColorTable"] = ColourTableTemplate(palette, customDyes);
        for (const auto& [name, text] : templates)
            WriteText(out / BUNDLE / "Prefabs/Character" / (name + ".template"), text);
        if (!icons.empty()) BakeSheet({.name = "looks", .sprites = DrawIcons(icons), .atlas = "raw_Atlas/looks"}, out);
    }

private:
    void AddItem(const NamedRow& row) {
        const auto is = [&](const char* type) { return row.Is("SkinType", "Type_ItemCharSkinType", type); };
        if (!row.Is("ItemType", "Ref_ItemType", "CLOTHITEM") || is("EYE")) return;  // contact lenses have no SkinName
        // For hair, the first colour column belongs to the dye "hair" instead of "A". OrderIcon
        // makes the same distinction for its overlays.
        const ColourColumns colours{{is("HAIR") ? "hair" : "A", "SkinColorAId"}, {"B", "SkinColorBId"}};
        AddWorn(row, "SkinName", is("HAIR") ? "hair" : is("ZACC") ? "accessory" : "clothes", colours);
    }

    void AddPart(const NamedRow& row) {
        const auto is = [&](const char* type) { return row.Is("CharPartType", "Type_CharPartType", type); };
        if (is("HAIRSKIN")) AddWorn(row, "DefaultHairSkin", "hair", {});
        if (is("FACESKIN")) AddWorn(row, "DefaultFaceSkin", "face", {});
        if (is("CLOTHESSKIN"))
            AddWorn(row, "DefaultClothSkin", "clothes",
                    {{"A", "DefaultClothSkinColorAId"}, {"B", "DefaultClothSkinColorBId"}});
        // A body colour has no skin of its own, so its icon shows the body skin in that colour.
        if (is("BODYCOLOR")) OrderIcon(row, Find(row, "IconId", BODY_SKIN), {{"body", "DefaultBodyColorId"}});
        if (is("BODYTYPE")) OrderBodyIcon(row);
    }

    void AddWorn(const NamedRow& row, const std::string& column, const std::string& kind,
                 const ColourColumns& colours) {
        const Worn worn = Find(row, column);
        if (worn.skin->kind != kind) row.Fail(column, "'" + worn.skin->name + "' is not of the kind '" + kind + "'");
        // Checks only dyes that the skin's pieces use and that have a column. A skin without the
        // dye B may leave its second colour at 0.
        for (const auto& [key, piece] : worn.skin->pieces)
            for (const std::string& dye : DyesOf(*worn.figure, piece))
                if (colours.contains(dye) && row.Number(colours.at(dye)) <= 0)
                    row.Fail(colours.at(dye), "'" + worn.skin->name + "' needs a colour for its dye " + dye);
        OrderIcon(row, worn, colours);
    }

    // Returns null if the icon's name lacks the prefix "look_", so a caller that uses the result
    // must check it. The pointer leads into the vector `icons` and may dangle once another order
    // is added.
    IconOrder* OrderIcon(const NamedRow& row, Worn worn, const ColourColumns& colours) {
        if (!row.Text("IconId").starts_with("look_")) return nullptr;
        IconOrder& order = icons.emplace_back(IconOrder{worn.figure, {worn.skin}, {}, row.Text("IconId"), {}});
        // Gives the dyes default tones first, so that the icon has colours even where the row
        // names none. The next loop replaces those whose column holds a positive number.
        for (const auto& [dye, colour] : std::map<std::string, std::string>{
                 {"body", "skin"}, {"eye", "wood"}, {"hair", "hairbrown"}, {"A", "white"}, {"B", "white"}})
            order.tones[dye] = TonesOf(palette, colour);
        for (const auto& [dye, column] : colours)
            if (row.Number(column) > 0) order.tones[dye] = TonesOfColour(row, column, dye == "body");
        if (const std::string name = row.Text("IconId_ColorA"); !name.empty())
            order.overlays[worn.skin->kind == "hair" ? "hair" : "A"] = name;
        if (const std::string name = row.Text("IconId_ColorB"); !name.empty()) order.overlays["B"] = name;
        return &order;
    }

    // Adds the icon of a body type to `icons`. It shows the head with the default face and hair.
    void OrderBodyIcon(const NamedRow& row) {
        // The way leads from the body type to its default character, and from there to that
        // character's parts.
        const NamedRow body = tables.RowOf(row, "DefaultCharId", "CharData");
        const auto part = [&](const char* column) { return tables.RowOf(body, column, "CharPartData"); };
        IconOrder* order = OrderIcon(row, Find(part("DefaultHairSkinPartId"), "DefaultHairSkin"), {});
        if (!order) return;
        // The order already holds the hair, and the face goes in front of it in the list.
        order->skins.insert(order->skins.begin(), Find(part("DefaultFaceSkinPartId"), "DefaultFaceSkin").skin);
        order->tones["hair"] = TonesOfColour(part("DefaultHairColorPartId"), "DefaultHairColorId", false);
    }

    void AddPet(const NamedRow& row) {
        for (const std::string step : {"PetE1", "PetE2", "PetE3", "PetE4", "PetE5"}) {
            // The head's skin serves only to find the figure. The null skin below keeps it out of
            // the template.
            const Worn head = Find(tables.RowOf(row, step + "SkinId", "PetSkinInfo"), "PetSkinHeadSkinName");
            AddTemplate(row, step + "PrefabName", "Pet", {head.figure, nullptr}, false);
        }
    }

    // The head decides on the figure, and the other head and body columns must name skins of that
    // same figure. They may also be empty.
    void CheckPetSkins(const NamedRow& row) const {
        const Figure* figure = Find(row, "PetSkinHeadSkinName").figure;
        for (const SchemaMember& column : row.table->members) {
            const bool isSkin = column.name.starts_with("PetSkinHead") || column.name.starts_with("PetSkinBody");
            if (isSkin && !row.Text(column.name).empty() && !figure->FindSkin(row.Text(column.name)))
                row.Fail(column.name, figure->name + " has no skin '" + row.Text(column.name) + "'");
        }
    }

    void CheckAnimations() const {
        std::map<std::string, NamedRow> rows;
        for (const NamedRow& row : tables.Rows("AnimationLists")) {
            // If a name occurs twice, emplace keeps the first row.
            rows.emplace(row.Text("AnimName"), row);
            // The result is dropped: Find is called because it fails for an unknown skin.
            for (const char* column : {"HairSkin", "ClothesSkin", "AttachedSkin"})
                if (!row.Text(column).empty()) Find(row, column);
        }
        for (const Figure& figure : figures) {
            for (const Motion& motion : figure.motions[0]) {
                for (const std::string& name : motion.names) {
                    const auto row = rows.find(name);
                    if (row == rows.end()) throw SourceError(motion.place, "AnimationLists has no row '" + name + "'");
                    // Works one way only: a motion may loop even if its row doesn't say so.
                    if (row->second.Number("AnimLoopType") && !motion.timing.isLoop)
                        throw SourceError(motion.place, "'" + name + "' loops, as its row says");
                }
            }
        }
    }

    // Adds a template that includes the hand-written template `base` and shows the figure's own skeletons.
    void AddTemplate(const NamedRow& row, const std::string& column, const std::string& base, Worn worn, bool isDyed) {
        if (row.Text(column).empty()) row.Fail(column, "the name of a template is missing");
        const Figure& figure = *worn.figure;
        std::string text = "from " + base + "\n";
        if (isDyed) text += "object ColorTable\n  from CharColorTable\n";
        for (const RigView& view : figure.rig.views) {
            text += std::string("object ") + (view.name == "front" ? "Front" : "Back") + "\n  SkeletonAnimation\n";
            text += "    skeletonDataAsset @" + figure.rig.bundle + "/" + figure.SkeletonName(view) + "\n";
            if (worn.skin) text += "    initialSkinName " + worn.skin->name + "\n";
            if (isDyed) text += "    ColorTable /ColorTable\n";
        }
        // try_emplace keeps the text that came first. So rows may share a template name as long as
        // they make the same text, and a differing one is an error.
        if (templates.try_emplace(row.Text(column), text).first->second != text)
            row.Fail(column, "another row makes the template '" + row.Text(column) + "' of another figure");
    }

    Tones TonesOfColour(const NamedRow& row, const std::string& column, bool isSkin) const {
        const NamedRow colour = tables.RowOf(row, column, "ColorListData");
        // A custom dye takes precedence over the row's single colour, and `isSkin` has no effect
        // on it.
        if (colour.Number("CustomColorId") > 0) return CustomDyeOf(colour).GetTones(palette);
        // Maps 0 to 255 onto 0 to 1, so 51 becomes 0.2.
        const auto channel = [&](const char* name) { return double(colour.Number(name)) / 255; };
        return ShadeColour(palette, {channel("ColorR"), channel("ColorG"), channel("ColorB")}, isSkin);
    }

    static CustomDye CustomDyeOf(const NamedRow& row) {
        const std::vector<double> red = row.Numbers("CustomColorsRList"), green = row.Numbers("CustomColorsGList"),
                                  blue = row.Numbers("CustomColorsBList");
        // The loop below reads all three lists by the index of `red`, so unequal lengths must fail
        // first.
        if (red.empty() || green.size() != red.size() || blue.size() != red.size())
            row.Fail("CustomColorsRList", "the three lists need the same number of colours");
        CustomDye dye{row.Number("CustomColorId"), {}};
        for (size_t i = 0; i < red.size(); i++) dye.colours.push_back({red[i] / 255, green[i] / 255, blue[i] / 255});
        return dye;
    }

    // Finds a skin and its figure. Without `name`, takes the skin's name from the given column of the row.
    Worn Find(const NamedRow& row, const std::string& column) const { return Find(row, column, row.Text(column)); }
    // Searches the figures in their given order, and the first one that has the skin wins.
    // `column` only says where to report a failure.
    Worn Find(const NamedRow& row, const std::string& column, const std::string& name) const {
        for (const Figure& figure : figures)
            if (const Skin* skin = figure.FindSkin(name)) return {&figure, skin};
        row.Fail(column, "no figure has a drawing <wear skin=\"" + name + "\">");
    }

    const std::vector<Figure>& figures;
    const NamedTables tables;
    const DrawingWords& palette;
    std::map<std::string, std::string> templates;
    std::vector<IconOrder> icons;
};

}  // namespace

void BakeCharacters(const std::vector<Figure>& figures, const Schema& schema,
                    const std::map<std::string, std::vector<TableRow>>& tables, const std::filesystem::path& out) {
    CharacterBaker(figures, schema, tables).Bake(out);
}
