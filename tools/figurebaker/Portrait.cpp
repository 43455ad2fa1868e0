/*
 * Composes one picture of a figure in a pose. It first places the bones from the root outwards, so
 * that each has an absolute position, angle and scale. Then it walks the slots of the chosen view
 * from back to front, looks up each drawing in the worn skins, and copies its passes with a
 * transform for the bone and slot. The bones, drawings and opacity are sampled at the same
 * `seconds`.
 */
#include "figurebaker/Portrait.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

// A bone's place in the pose. As in the game, bones inherit their parents' angle and scale, but are never sheared.
struct Placement {
    double x = 0, y = 0, angle = 0, wide = 1, tall = 1;
};

// Bones must come after their parents: `placed` is indexed by parent, and its current size is the
// index of the bone being placed.
std::vector<Placement> PlaceBones(const Rig& rig, const Motion* motion, double seconds) {
    std::vector<Placement> placed;
    for (const RigBone& bone : rig.bones) {
        const auto moved = [&](Channel channel) {
            return motion ? motion->Value({int(placed.size()), channel}, seconds) : 0;
        };
        const Placement parent = bone.parent < 0 ? Placement() : placed[bone.parent];
        const double x = (bone.x + moved(Channel::X)) * parent.wide, y = (bone.y + moved(Channel::Y)) * parent.tall;
        // With the parent at 90 degrees, the offset (10, 0) becomes (0, 10), which is downwards.
        const double turn = parent.angle * std::numbers::pi / 180;
        placed.push_back(
            {parent.x + x * std::cos(turn) - y * std::sin(turn), parent.y + x * std::sin(turn) + y * std::cos(turn),
             parent.angle + bone.rest + moved(Channel::Rotate), parent.wide * (1 + moved(Channel::Wide) / 100),
             parent.tall * (1 + moved(Channel::Tall) / 100)});
    }
    return placed;
}

std::string Step(const char* what, double first, double second) {
    return std::string(what) + "(" + Rounded(first, 3) + " " + Rounded(second, 3) + ") ";
}

}  // namespace

Piece Portrait::Compose(const Figure& figure) const {
    const Rig& rig = figure.rig;
    const std::vector<Placement> bones = PlaceBones(rig, motion, seconds);
    // Reversed, so that the search below meets the covering skin first. The default skin is the
    // last resort.
    std::vector<const Skin*> worn(skins.rbegin(), skins.rend());
    if (const Skin* always = figure.FindSkin("default")) worn.push_back(always);

    Piece whole;
    for (const int index : rig.views[view].slots) {
        if (without.contains(index)) continue;
        const RigSlot& slot = rig.slots[index];
        const PieceKey key{view, index, motion ? motion->Shown(rig, index, seconds) : slot.shows};
        const auto skin = std::ranges::find_if(worn, [&](const Skin* skin) { return skin->pieces.contains(key); });
        if (skin == worn.end()) continue;
        const Placement& bone = bones[slot.bone];
        for (DrawingPass pass : (*skin)->pieces.at(key)) {
            // The rightmost step applies first: mirror, shift within the slot, scale, turn, then
            // move to the joint.
            pass.transform = Step("translate", bone.x, bone.y) + "rotate(" + Rounded(bone.angle, 2) + ") " +
                             Step("scale", bone.wide, bone.tall) + Step("translate", slot.x, slot.y) +
                             Step("scale", slot.isMirrored ? -1 : 1, 1);
            if (motion) pass.opacity = 1 - motion->Value({index, Channel::Fade}, seconds) / 100;
            whole.push_back(std::move(pass));
        }
    }
    return whole;
}
