// A rig has the bones of a figure, and slots for drawings on these bones. Lengths are in the units of the drawings. As
// in the drawings, y runs down and angles turn clockwise.
#pragma once

#include <array>

#include "figurebaker/Lines.h"

constexpr double UNITS_IN_WORLD_UNIT = 124;

struct RigBone {
    std::string name;
    int parent = -1;
    double x = 0, y = 0;  // relative to the parent's joint
    double rest = 0;      // the bone's angle while nothing moves it
    // `follow` makes a loose bone lag behind when its parents turn. `bounce` makes the bone swing when its parents
    // rise.
    double follow = 0, bounce = 0;
};

struct RigSlot {
    std::string name;
    std::string piece;  // a name shared by slots that get the same drawings
    std::string shows;  // the key of the slot's default drawing; empty for none
    int bone = 0;
    double x = 0, y = 0;  // the drawing's origin, relative to the bone's joint
    bool isMirrored = false;
};

// One side of a figure, front or back. The baker makes a skeleton for each side.
struct RigView {
    std::string name;
    std::vector<int> slots;  // from the rearmost slot to the foremost
};

struct Rig {
    // Throws a SourceError for the first mistake.
    static Rig Read(const std::filesystem::path& path);

    // An index, or -1.
    int FindBone(const std::string& name) const;
    int FindSlot(const std::string& name) const;

    std::string bundle;                               // the bundle that contains the skeletons
    std::string collection;                           // the bundle of the skeletons' sprites
    double scale = 2;                                 // pixels per unit
    double mix = 0;                                   // seconds in which one motion fades into the next
    std::array<double, 4> box{-100, -100, 200, 200};  // left, top, width and height; the box contains all drawings
    std::vector<std::filesystem::path> borrowed;      // motions and drawings of other figures
    std::vector<RigBone> bones;                       // parents first
    std::vector<RigSlot> slots;
    std::vector<RigView> views;  // "front" first
};
