/*
 * Reads a rig's text file line by line and builds its bones, slots and views. The root bone and
 * the front view exist before the first line. Each name is looked up among what has been read so
 * far, so a bone must stand below its parent, and a slot below its bone. A mistake throws at once
 * with its line, but the check for the two required names has to wait until the end.
 */
#include "figurebaker/Rig.h"

#include <algorithm>

namespace {

template <class Named>
int IndexOf(const std::vector<Named>& list, const std::string& name) {
    const auto found = std::ranges::find(list, name, &Named::name);
    return found == list.end() ? -1 : int(found - list.begin());
}

// Finds only bones that were already added. That is what keeps parents before their children in
// the list.
int BoneOf(const Rig& rig, const SourceLine& line, const std::string& name) {
    const int bone = rig.FindBone(name);
    if (bone < 0) line.Fail("no bone '" + name + "' above this line");
    return bone;
}

void AddBone(Rig& rig, const SourceLine& line) {
    line.AllowOptions(5, {"rest", "follow", "bounce"});
    if (rig.FindBone(line.Word(1)) >= 0) line.Fail("there is a bone '" + line.Word(1) + "' already");
    // The parent is looked up before the new bone joins the list, so a bone can't be its own
    // parent.
    rig.bones.push_back({.name = line.Word(1),
                         .parent = BoneOf(rig, line, line.Word(2)),
                         .x = line.Number(line.Word(3)),
                         .y = line.Number(line.Word(4)),
                         .rest = line.Number(line.Option("rest", "0")),
                         .follow = line.Number(line.Option("follow", "0")),
                         .bounce = line.Number(line.Option("bounce", "0"))});
}

void AddSlot(Rig& rig, const SourceLine& line) {
    line.AllowOptions(3, {"piece", "shows", "in", "mirror"});
    if (rig.FindSlot(line.Word(1)) >= 0) line.Fail("there is a slot '" + line.Word(1) + "' already");
    RigSlot slot{.name = line.Word(1),
                 .piece = line.Option("piece", line.Word(1)),
                 .shows = line.Option("shows", "on"),
                 .bone = BoneOf(rig, line, line.Word(2)),
                 .isMirrored = line.Option("mirror", "no") == "yes"};
    // An empty key stands for no drawing, so the word "none" is never stored.
    if (slot.shows == "none") slot.shows.clear();
    // Adds up the joint offsets from a bone to the root, ignoring the rest angles.
    const auto walkUp = [&](int bone, double sign) {
        for (; bone >= 0; bone = rig.bones[bone].parent) {
            slot.x += sign * rig.bones[bone].x;
            slot.y += sign * rig.bones[bone].y;
        }
    };
    // The drawing's origin is the joint of the `in` bone, seen from the slot's own bone. With `in`
    // at the root and the own bone at (10, -50), the slot gets (-10, 50). Without the option both
    // walks cancel out to 0.
    walkUp(BoneOf(rig, line, line.Option("in", line.Word(2))), 1);
    walkUp(slot.bone, -1);
    // Takes the index before the slot is appended. The front view thus paints the slots in the
    // order of the file.
    rig.views[0].slots.push_back(int(rig.slots.size()));
    rig.slots.push_back(slot);
}

void AddToBack(Rig& rig, const SourceLine& line) {
    // The first "back" line creates the view, and later ones append to it.
    if (rig.views.size() == 1) rig.views.push_back({"back", {}});
    for (size_t i = 1; i < line.words.size(); i++) {
        const int slot = rig.FindSlot(line.words[i]);
        if (slot < 0) line.Fail("no slot '" + line.words[i] + "' above this line");
        rig.views[1].slots.push_back(slot);
    }
}

}  // namespace

Rig Rig::Read(const std::filesystem::path& path) {
    Rig rig;
    rig.bones.push_back({.name = "root"});
    rig.views.push_back({"front", {}});
    for (const SourceLine& line : ReadLines(path)) {
        const std::string& what = line.words[0];
        if (what == "bone")
            AddBone(rig, line);
        else if (what == "slot")
            AddSlot(rig, line);
        else if (what == "back")
            AddToBack(rig, line);
        else if (what == "bundle")
            rig.bundle = line.Word(1);
        else if (what == "collection")
            rig.collection = line.Word(1);
        else if (what == "scale")
            rig.scale = line.Number(line.Word(1));
        else if (what == "mix")
            rig.mix = line.Number(line.Word(1));
        else if (what == "borrow")
            rig.borrowed.push_back((path.parent_path() / line.Word(1)).lexically_normal());
        else if (what == "box")
            for (size_t i = 0; i < rig.box.size(); i++) rig.box[i] = line.Number(line.Word(i + 1));
        else
            line.Fail("unknown word '" + what + "'");
    }
    if (rig.bundle.empty() || rig.collection.empty())
        throw SourceError(path.string() + ":1", "a rig needs the lines 'bundle' and 'collection'");
    return rig;
}

int Rig::FindBone(const std::string& name) const { return IndexOf(bones, name); }
int Rig::FindSlot(const std::string& name) const { return IndexOf(slots, name); }
