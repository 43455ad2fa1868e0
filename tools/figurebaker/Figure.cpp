/*
 * Loads a figure from its folder: the rig first, then the drawings, the motions of each view, and
 * the skins and icon frames. Skins are stored as passes for each view, slot and key, so the slots
 * and views of the rig must be known before. A skin can build only on skins read earlier, which
 * makes the order of files and elements matter. Last, the motions are checked against the finished
 * skins.
 */
#include "figurebaker/Figure.h"

#include <algorithm>
#include <iterator>

#include "figurebaker/Dye.h"

Figure::Figure(const std::filesystem::path& folder, const std::filesystem::path& artFolder)
    : name(folder.filename()), rig(Rig::Read(folder / "rig.txt")), drawings(artFolder) {
    // Borrowed files come before the figure's own, so its skins can refer to borrowed ones with
    // <like>, and its icon frames replace borrowed ones of the same name.
    sources = rig.borrowed;
    std::ranges::copy(SortedEntries(folder), std::back_inserter(sources));
    std::vector<std::filesystem::path> motionFiles;
    std::vector<DrawingElement> sheets;
    for (const std::filesystem::path& file : sources) {
        if (file.extension() == ".xml") sheets.push_back(drawings.Read(file));
        if (file.extension() == ".txt" && file.filename() != "rig.txt") motionFiles.push_back(file);
    }
    // Each view gets its own list, at the same index as in `rig.views`.
    for (const RigView& view : rig.views) motions.push_back(ReadMotions(rig, view, motionFiles));
    for (const DrawingElement& sheet : sheets) {
        for (const DrawingElement& element : drawings.Children(sheet)) {
            if (element.Name() == "wear")
                ReadSkin(element);
            else if (element.Name() == "icon")
                ReadIconFrame(element);
            else
                throw SourceError(drawings.Place(element), "<" + element.Name() + "> is no part, <wear> or <icon>");
        }
    }
    // This has to wait until all skins are read, since a key may be drawn by any of them.
    for (const std::vector<Motion>& all : motions)
        for (const Motion& motion : all) CheckKeys(motion);
}

// The pointer leads into `skins`, so don't keep it while skins are being added.
const Skin* Figure::FindSkin(const std::string& skinName) const {
    const auto found = std::ranges::find(skins, skinName, &Skin::name);
    return found == skins.end() ? nullptr : &*found;
}

void Figure::ReadSkin(const DrawingElement& wear) {
    Skin skin{wear["skin"], drawings.Place(wear), wear["kind"], wear["icon"], {}, wear};
    if (skin.name.empty() || FindSkin(skin.name)) throw SourceError(skin.place, "a skin needs a name of its own");
    // Merely naming the entry creates it with an empty list, which stands for a hidden slot.
    for (const int slot : SlotsOf(wear, "hides"))
        for (const int view : ViewsOf(wear)) skin.pieces[{view, slot, rig.slots[slot].shows}];
    for (const DrawingElement& element : drawings.Children(wear)) {
        if (element.Name() == "on")
            AddDrawing(skin, element);
        else if (element.Name() == "like")
            AddOtherSkin(skin, element);
        else
            throw SourceError(drawings.Place(element), "<" + element.Name() + "> is no part, <on> or <like>");
    }
    // An element without a view applies to all views, even those that lack the slot. Such entries
    // are dropped here.
    std::erase_if(skin.pieces, [&](const auto& piece) {
        return !std::ranges::count(rig.views[piece.first.view].slots, piece.first.slot);
    });
    // A skin that only hides slots passes, because its empty lists are entries too.
    if (skin.pieces.empty()) throw SourceError(skin.place, "the skin '" + skin.name + "' draws nothing");
    // The skin is added only when complete, so a <like> inside it can't find the skin itself.
    skins.push_back(std::move(skin));
}

void Figure::AddDrawing(Skin& skin, const DrawingElement& on) const {
    const std::set<int> slots = SlotsOf(on, "slot");
    if (slots.empty()) throw SourceError(drawings.Place(on), "<on> names no slot");
    for (const int slot : slots) {
        // Without a key, the drawing belongs to what the slot shows by default. A slot that shows
        // nothing by default needs an explicit key.
        const std::vector<std::string> keys = WordsOf(on["key"].empty() ? rig.slots[slot].shows : on["key"]);
        if (keys.empty()) throw SourceError(drawings.Place(on), "drawings on this slot need a key");
        // The element goes to every combination: two slots, two views and two keys make eight
        // entries. Passes are appended, so several <on> for one entry keep their order.
        for (const int view : ViewsOf(on))
            for (const std::string& key : keys) skin.pieces[{view, slot, key}].push_back({.element = on});
    }
}

void Figure::AddOtherSkin(Skin& skin, const DrawingElement& like) const {
    const Skin* other = FindSkin(like["skin"]);
    if (!other) throw SourceError(drawings.Place(like), "no skin '" + like["skin"] + "' before this one");
    for (const auto& [key, piece] : other->pieces) {
        Piece& own = skin.pieces[key];
        // A slot hidden by the other skin also discards what this skin has drawn there so far, so
        // the order of <on> and <like> counts.
        if (piece.empty()) own.clear();
        // Each pass is a copy, so recolouring it leaves the other skin as it was.
        for (DrawingPass pass : piece) {
            for (const char* dye : DYES) {
                // A dye without an entry starts as itself. Replacements work on the current
                // colour: if A already became B, then B="coral" turns A into coral. Each dye is
                // replaced once, so A="B" B="A" swaps the two.
                std::string& colour = pass.colours.try_emplace(dye, dye).first->second;
                if (IsDye(colour) && !like[colour.c_str()].empty()) colour = like[colour.c_str()];
            }
            own.push_back(std::move(pass));
        }
    }
}

void Figure::ReadIconFrame(const DrawingElement& icon) {
    IconFrame& frame = iconFrames[icon["name"]];
    // Only one view is used, which is the rig's first if the element names none.
    frame = {ViewsOf(icon)[0], WordsOf(icon["with"]), SlotsOf(icon, "without")};
}

// Throws a SourceError if a skin lacks a drawing that the motion shows, such as one of a face's expressions.
void Figure::CheckKeys(const Motion& motion) const {
    for (const auto& [slot, changes] : motion.changes) {
        // Without a key, this tells whether the skin draws on the slot at all.
        const auto draws = [&](const Skin& skin, const std::string* key) {
            return std::ranges::any_of(skin.pieces, [&](const auto& piece) {
                return piece.first.slot == slot && !piece.second.empty() && (!key || piece.first.key == *key);
            });
        };
        for (const auto& [time, key] : changes) {
            // An empty key shows nothing, so no skin needs a drawing for it.
            if (key.empty()) continue;
            const std::string what = "'" + key + "' on the slot '" + rig.slots[slot].name + "'";
            if (std::ranges::none_of(skins, [&](const Skin& skin) { return draws(skin, &key); }))
                throw SourceError(motion.place, "no skin draws " + what);
            // Skins that leave the slot alone are exempt. A face with "open" but without "shut"
            // fails if the motion shows both, while a hat passes.
            for (const Skin& skin : skins)
                if (draws(skin, nullptr) && !draws(skin, &key))
                    throw SourceError(skin.place, skin.name + " lacks " + what + " for " + motion.names[0]);
        }
    }
}

std::set<int> Figure::SlotsOf(const DrawingElement& element, const char* attribute) const {
    std::set<int> slots;
    for (const std::string& word : WordsOf(element[attribute])) {
        bool isKnown = false;
        for (size_t i = 0; i < rig.slots.size(); i++) {
            // A word can be the name of a slot or of its piece, so one word may select several
            // slots.
            if (rig.slots[i].name != word && rig.slots[i].piece != word) continue;
            slots.insert(int(i));
            isKnown = true;
        }
        if (!isKnown) throw SourceError(drawings.Place(element), "no slot '" + word + "' in the rig");
    }
    return slots;
}

// Returns indices into `rig.views`, and at least one, so callers may take the first.
std::vector<int> Figure::ViewsOf(const DrawingElement& element) const {
    std::vector<int> views;
    for (size_t i = 0; i < rig.views.size(); i++)
        if (element["view"].empty() || element["view"] == rig.views[i].name) views.push_back(int(i));
    if (views.empty()) throw SourceError(drawings.Place(element), "no view '" + element["view"] + "' in the rig");
    return views;
}

std::vector<Figure> ReadFigures(const std::filesystem::path& content) {
    std::vector<Figure> figures;
    // Plain files beside the folders are skipped. An error in one figure ends the reading of all.
    for (const std::filesystem::path& folder : SortedEntries(content / "figures"))
        if (std::filesystem::is_directory(folder)) figures.emplace_back(folder, content / "art");
    return figures;
}
