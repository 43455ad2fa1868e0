/*
 * Turns a figure and its painted sprites into one skeleton JSON and one small settings file for
 * each view. The constructor of the writer first gathers facts across all skins and motions of the
 * view, because names and keys in one part of the JSON depend on the other parts. Bones, slots,
 * skins and animations are then written from these facts. Motions are sampled evenly and thinned
 * to a few keys. Lengths change from units with y down to pixels with y up on the way, so angles
 * change their sign too.
 */
#include "figurebaker/SkeletonWriter.h"

#include <algorithm>
#include <cmath>
#include <cstdio>
#include <nlohmann/json.hpp>

#include "artbaker/Sheet.h"

namespace {

using Json = nlohmann::ordered_json;

// A motion of 0.5 seconds is cut into 25 steps, which gives 26 samples.
constexpr double SAMPLES_A_SECOND = 50;

// Rounds by way of the decimal text, and returns a number so that the JSON doesn't hold a string.
double Round(double value, int places) { return std::stod(Rounded(value, places)); }

struct Sample {
    double time = 0;
    std::array<double, 2> values{};
};

// Simplifies a curve. Samples that lie close to the straight line between two kept samples are left out.
void KeepCorners(const std::vector<Sample>& samples, size_t first, size_t last, double tolerance,
                 std::vector<Sample>& kept) {
    // The game turns a bone the short way from key to key, so two keys may differ by this many degrees at most.
    constexpr double LONGEST_STEP = 120;
    const Sample &from = samples[first], &to = samples[last];
    // 0 means that no sample is off the line. It can't be mistaken for a sample, because the loop
    // starts at `first` + 1.
    size_t worst = 0;
    double worstError = tolerance;
    for (size_t i = first + 1; i < last; i++) {
        const double t = (samples[i].time - from.time) / (to.time - from.time);
        for (size_t v = 0; v < from.values.size(); v++) {
            // The distance is measured at equal times and for each channel alone. The tolerance is
            // therefore in the unit of the channel, such as degrees or percent.
            const double error = std::abs(samples[i].values[v] - std::lerp(from.values[v], to.values[v], t));
            if (error > worstError) worst = i, worstError = error;
        }
    }
    // A steady turn is a straight line, but still needs keys in between. A turn from 0 to 360 over
    // 50 steps is split at samples 25, 12 and 37, which gives keys at 0, 86.4, 180, 266.4 and 360.
    // The check for a gap above 1 makes sure that there is a sample to split at.
    if (!worst && last - first > 1 && std::abs(to.values[0] - from.values[0]) > LONGEST_STEP)
        worst = (first + last) / 2;
    // Only the end is added. The start is in `kept` already, from the caller or from the stretch
    // before, so a shared corner appears once.
    if (!worst) return kept.push_back(to);
    KeepCorners(samples, first, worst, tolerance, kept);
    KeepCorners(samples, worst, last, tolerance, kept);
}

// Returns a few keys that describe two channels of a motion. If the values never change, returns only one key.
std::vector<Sample> KeysOf(const Motion& motion, int target, std::array<Channel, 2> channels, double tolerance) {
    // Rounding up keeps the steps at 1/50 second or shorter. The time is a fraction of the
    // duration, so the last sample falls on the end of the motion.
    const int steps = int(std::ceil(motion.timing.duration * SAMPLES_A_SECOND));
    std::vector<Sample> samples;
    for (int i = 0; i <= steps; i++) {
        const double time = motion.timing.duration * i / steps;
        samples.push_back(
            {time, {motion.Value({target, channels[0]}, time), motion.Value({target, channels[1]}, time)}});
    }
    // KeepCorners never adds the first sample, so it must be here beforehand.
    std::vector<Sample> keys{samples[0]};
    KeepCorners(samples, 0, steps, tolerance, keys);
    if (keys.size() == 2 && keys[0].values == keys[1].values) keys.pop_back();
    return keys;
}

// Writes a single view. It holds references to the figure and the painted sprites, so both must
// outlive it.
class SkeletonWriter {
public:
    // Each slot starts with one twin, so that it gets a name even if no skin draws in it. The
    // largest number of sprites in any skin then decides, because the slots are shared by all
    // skins.
    SkeletonWriter(const Figure& figure, const PaintedFigure& painted, int view)
        : figure(figure), rig(figure.rig), painted(painted), view(view), twins(rig.slots.size(), 1) {
        for (const auto& pieces : painted.skins)
            for (const auto& [key, piece] : pieces)
                if (key.view == view) twins[key.slot] = std::max(twins[key.slot], piece.sprites.size());
        for (const Motion& motion : figure.motions[view]) {
            for (const auto& [track, curves] : motion.tracks) everMoved.insert(track);
            for (const auto& [slot, changes] : motion.changes) everChanged.insert(slot);
        }
    }

    Json Write() const {
        Json json{{"bones", Bones()}, {"slots", Slots()}};
        // These three are objects from the start, so they are written as {} and not as null when
        // nothing is added.
        json["skins"] = json["events"] = json["animations"] = Json::object();
        // Relies on `painted.skins` having the same order as the figure's skins.
        for (size_t i = 0; i < figure.skins.size(); i++) json["skins"][figure.skins[i].name] = SkinOf(painted.skins[i]);
        for (const Motion& motion : figure.motions[view]) {
            const Json animation = AnimationOf(motion);
            // A motion with several names is written in full under each of them.
            for (const std::string& name : motion.names) json["animations"][name] = animation;
            for (const MotionEvent& event : motion.events) json["events"][event.name] = Json::object();
        }
        return json;
    }

private:
    Json Bones() const {
        Json bones = Json::array();
        for (const RigBone& bone : rig.bones) {
            // Subtracting from 0 keeps a rest angle of 0 from becoming -0. With 2 pixels per unit,
            // a joint at y = -50 is written as 100.
            Json json{{"name", bone.name}, {"x", Pixels(bone.x)}, {"y", Pixels(-bone.y)}, {"rotation", 0 - bone.rest}};
            if (bone.parent >= 0) json["parent"] = rig.bones[bone.parent].name;
            bones.push_back(json);
        }
        return bones;
    }

    // A slot of the rig is written as several slots if its drawings need several dyes: "top", "top.2".
    std::vector<std::string> NamesOf(int slot) const {
        std::vector<std::string> names{rig.slots[slot].name};
        while (names.size() < twins[slot]) names.push_back(names[0] + "." + std::to_string(names.size() + 1));
        return names;
    }

    Json Slots() const {
        Json slots = Json::array();
        for (const int index : rig.views[view].slots) {
            const RigSlot& slot = rig.slots[index];
            // All twins hang on the same bone and start with the same key. They stand next to each
            // other, so nothing of another slot is drawn between them.
            for (const std::string& name : NamesOf(index))
                slots.push_back(
                    {{"name", name}, {"bone", rig.bones[slot.bone].name}, {"attachment", KeyOf(slot.shows)}});
        }
        return slots;
    }

    Json SkinOf(const std::map<PieceKey, PaintedPiece>& pieces) const {
        Json skin = Json::object();
        for (const auto& [key, piece] : pieces) {
            if (key.view != view) continue;
            const RigSlot& slot = rig.slots[key.slot];
            const double side = slot.isMirrored ? -1 : 1;
            const std::vector<std::string> names = NamesOf(key.slot);
            for (size_t i = 0; i < names.size(); i++) {
                // Each twin gets an entry, even if this drawing has fewer sprites. With three
                // twins and one sprite, the second and third are hidden. An empty drawing has no
                // sprites, so it hides all of them.
                Json& region = skin[names[i]][key.key];
                if (i >= piece.sprites.size()) {
                    // The game draws nothing for an attachment named "dot". So this attachment hides what other skins
                    // draw in the slot. The attachment's path must still name a sprite.
                    region = {{"name", "dot"}, {"path", painted.sheet.sprites[0].name}};
                    continue;
                }
                // The position is the middle of the sprite, relative to the bone. For a mirrored
                // slot at x = -10, with scale 2 and `middleX` 15, it is -20 - 15 = -35.
                region = {{"path", piece.sprites[i]},
                          {"x", Round(slot.x * rig.scale + side * piece.middleX, 2)},
                          {"y", Round(-slot.y * rig.scale - piece.middleY, 2)},
                          {"width", piece.width},
                          {"height", piece.height}};
                // `side` has only moved the middle to the other side. This flips the picture
                // itself.
                if (slot.isMirrored) region["scaleX"] = -1;
            }
        }
        return skin;
    }

    // Whether a motion needs keys for a bone or slot. Motions that fade into each other need keys for the same bones
    // and slots.
    bool Keys(const Motion& motion, int target, std::array<Channel, 2> channels) const {
        // With a mix time, one motion that moves the bone is enough to give keys to all motions of
        // the view.
        return std::ranges::any_of(channels, [&](Channel channel) {
            return rig.mix > 0 ? everMoved.contains({target, channel}) : motion.tracks.contains({target, channel});
        });
    }

    template <class Write>
    void AddTimeline(Json& owners, const std::string& owner, const char* name, const Motion& motion, int target,
                     std::array<Channel, 2> channels, double tolerance, Write write) const {
        // Returns before touching `owners`, so a bone or slot without keys leaves no empty entry.
        // `write` turns the two values of a key into the fields that stand beside its time. A
        // timeline with one value passes the same channel twice.
        if (!Keys(motion, target, channels)) return;
        for (const Sample& key : KeysOf(motion, target, channels, tolerance)) {
            Json frame{{"time", Round(key.time, 3)}};
            frame.update(write(key.values[0], key.values[1]));
            owners[owner][name].push_back(frame);
        }
    }

    Json BoneTimelines(const Motion& motion) const {
        using enum Channel;
        Json bones = Json::object();
        for (int i = 0; i < int(rig.bones.size()); i++) {
            const std::string& name = rig.bones[i].name;
            // The tolerances are 0.35 degrees here, 0.12 units for the position and 0.25 percent
            // for the scale.
            AddTimeline(bones, name, "rotate", motion, i, {Rotate, Rotate}, 0.35,
                        [](double angle, double) { return Json{{"angle", Round(-angle, 1)}}; });
            AddTimeline(bones, name, "translate", motion, i, {X, Y}, 0.12,
                        [&](double x, double y) { return Json{{"x", Pixels(x)}, {"y", Pixels(-y)}}; });
            // The channels hold the change in percent, so 20 becomes a scale of 1.2.
            AddTimeline(bones, name, "scale", motion, i, {Wide, Tall}, 0.25, [](double wide, double tall) {
                return Json{{"x", Round(1 + wide / 100, 3)}, {"y", Round(1 + tall / 100, 3)}};
            });
        }
        // An animation ends at its last key, so the root bone needs a key at the end of the motion.
        Json& root = bones["root"]["rotate"];
        // The lookup above creates the timeline if the root never turns. It is still empty then,
        // and gets a key at rest.
        if (root.empty()) root.push_back({{"time", 0}, {"angle", 0}});
        // A single key is repeated at the end of the motion. Two or more keys need no addition,
        // because KeepCorners always keeps the last sample.
        if (root.size() == 1) root.push_back({{"time", motion.timing.duration}, {"angle", root[0]["angle"]}});
        return bones;
    }

    Json SlotTimelines(const Motion& motion) const {
        Json slots = Json::object();
        for (const int slot : rig.views[view].slots) {
            for (const std::string& name : NamesOf(slot)) {
                AddTimeline(slots, name, "color", motion, slot, {Channel::Fade, Channel::Fade}, 1,
                            [](double fade, double) {
                                char color[9];
                                // Writes eight hex digits, and the ninth char holds the closing
                                // zero. A fade of 25 leaves 75 percent, which is 191 of 255 or
                                // "bf". Clamping keeps the alpha at two digits.
                                std::snprintf(color, sizeof color, "ffffff%02x",
                                              unsigned(std::clamp(100 - fade, 0.0, 100.0) * 255 / 100));
                                return Json{{"color", color}};
                            });
                const auto changes = motion.changes.find(slot);
                // A motion that never changes this slot still needs one frame if it can fade from
                // a motion that does.
                if (changes == motion.changes.end() && !(rig.mix > 0 && everChanged.contains(slot))) continue;
                Json& frames = slots[name]["attachment"];
                // States the drawing at time 0, so the animation doesn't depend on what the slot
                // showed before.
                frames.push_back({{"time", 0}, {"name", KeyOf(motion.Shown(rig, slot, 0))}});
                if (changes == motion.changes.end()) continue;
                // A change at time 0 is skipped, because the frame above already covers that
                // moment.
                for (const auto& [time, key] : changes->second)
                    if (time > 0) frames.push_back({{"time", Round(time, 3)}, {"name", KeyOf(key)}});
            }
        }
        return slots;
    }

    Json AnimationOf(const Motion& motion) const {
        Json animation{{"slots", SlotTimelines(motion)}, {"bones", BoneTimelines(motion)}};
        for (const MotionEvent& event : motion.events) {
            Json frame{{"time", Round(event.time, 3)}, {"name", event.name}};
            if (event.ends) frame["int"] = 1;
            // If "float" is 1, "string" starts with the name of a bone. The ending "|2" makes the effect move with the
            // bone.
            if (!event.bone.empty())
                frame.update({{"float", 1}, {"string", event.bone + (event.follows ? "|2" : "|1")}});
            // The list appears with the first event, so a motion without events has no "events"
            // entry.
            animation["events"].push_back(frame);
        }
        return animation;
    }

    // JSON null stands for a slot that shows nothing.
    static Json KeyOf(const std::string& key) { return key.empty() ? Json() : Json(key); }
    double Pixels(double units) const { return Round(units * rig.scale, 1); }

    const Figure& figure;
    const Rig& rig;
    const PaintedFigure& painted;
    const int view;
    std::vector<size_t> twins;  // the number of skeleton slots for each slot of the rig
    std::set<Motion::Track> everMoved;
    std::set<int> everChanged;
};

}  // namespace

std::string SkeletonJsonOf(const Figure& figure, const PaintedFigure& painted, int view) {
    return SkeletonWriter(figure, painted, view).Write().dump();
}

void BakeFigure(const Figure& figure, const std::filesystem::path& out) {
    const Rig& rig = figure.rig;
    // Painted once for all views, because their skeletons name sprites of the same sheet.
    const PaintedFigure painted = PaintFigure(figure);
    BakeSheet(painted.sheet, out);
    for (size_t view = 0; view < rig.views.size(); view++) {
        const std::string path = out / rig.bundle / figure.SkeletonName(rig.views[view]);
        WriteText(path + ".json", SkeletonJsonOf(figure, painted, int(view)));
        WriteText(path + ".skeleton",
                  "sprites @" + rig.collection + "/" + figure.name + "\ndefaultMix " + Rounded(rig.mix, 3) + "\n");
    }
}
