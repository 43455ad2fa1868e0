/*
 * Reads motions into curves, changes and events, and looks up their state at a given time. An
 * unindented line begins a motion, and the indented lines below it add to that motion. A "like"
 * line copies from a motion further up, so the order in the files matters. Finish must come last:
 * it drops the motions that only serve others, sorts the events, and adds the swing of loose parts
 * once the motion's other curves are complete.
 */
#include "figurebaker/Motion.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <sstream>

// A track without curves gives 0, which is the rest pose.
double Motion::Value(Track track, double seconds) const {
    double sum = 0;
    if (const auto found = tracks.find(track); found != tracks.end())
        for (const Curve& curve : found->second) sum += curve(seconds);
    return sum;
}

const std::string& Motion::Shown(const Rig& rig, int slot, double seconds) const {
    const auto found = changes.find(slot);
    if (found == changes.end()) return rig.slots[slot].shows;
    // Finds the first change after this moment, so the one before it is in effect. With changes at
    // 0.2 and 0.5, the second counts from exactly 0.5 on, and at 0.1 the slot still shows the
    // rig's own drawing.
    const auto later = found->second.upper_bound(seconds);
    return later == found->second.begin() ? rig.slots[slot].shows : std::prev(later)->second;
}

namespace {

constexpr double LAG = 0.11;         // seconds by which hair, tails and skirts lag behind
constexpr double WIDEST_SWING = 36;  // degrees

// For each word of motions.txt, the channels that it changes, with a factor for each channel.
const std::map<std::string, std::vector<std::pair<Channel, double>>> CHANNELS{
    {"rotate", {{Channel::Rotate, 1}}},
    {"x", {{Channel::X, 1}}},
    {"y", {{Channel::Y, 1}}},
    {"wide", {{Channel::Wide, 1}}},
    {"tall", {{Channel::Tall, 1}}},
    {"size", {{Channel::Wide, 1}, {Channel::Tall, 1}}},
    {"squash", {{Channel::Wide, 0.7}, {Channel::Tall, -1}}},
    {"fade", {{Channel::Fade, 1}}}};

class MotionReader {
public:
    explicit MotionReader(const Rig& rig) : rig(rig) {}

    void Read(const SourceLine& line) {
        if (!line.isIndented) return Begin(line);
        if (motions.empty()) line.Fail("this line belongs to no motion");
        if (line.words[0] == "like") return AddOther(line);
        if (line.words[0] == "event") return AddEvent(line);
        if (line.Word(1) == "show") return AddChanges(line);
        AddCurve(line);
    }

    std::vector<Motion> Finish() {
        // Motions whose names all begin with "_" have no names here. They can't go earlier,
        // because "like" lines look them up and `indexes` holds positions that erasing would
        // shift.
        std::erase_if(motions, [](const Motion& motion) { return motion.names.empty(); });
        for (Motion& motion : motions) {
            // A stable sort keeps events of the same time in the order in which they were added.
            std::ranges::stable_sort(motion.events, {}, &MotionEvent::time);
            AddFollowThrough(motion);
        }
        return std::move(motions);
    }

private:
    void Begin(const SourceLine& line) {
        Motion& motion = motions.emplace_back();
        motion.place = line.place;
        motion.timing.isLoop = line.words.back() == "loop";
        // In "walk stroll 0.8 loop", 4 - 1 - 1 leaves two names, and the word after them is the
        // duration. A line with only "loop" wraps around to a huge count, which the second test
        // below catches.
        const size_t count = line.words.size() - 1 - motion.timing.isLoop;
        if (count == 0 || count > line.words.size()) line.Fail("a motion begins with its names and its seconds");
        motion.timing.duration = line.Number(line.words[count]);
        if (motion.timing.duration <= 0) line.Fail("a motion takes some time");
        for (size_t i = 0; i < count; i++) {
            const std::string& name = line.words[i];
            // Names with "_" are registered too, so that "like" can find them and no name is used
            // twice.
            if (!indexes.emplace(name, motions.size() - 1).second)
                line.Fail("there is a motion '" + name + "' already");
            if (name[0] != '_') motion.names.push_back(name);
        }
    }

    // "like NAME [xTIMES] [weight]" adds an earlier motion, stretched to the length of the new motion.
    void AddOther(const SourceLine& line) {
        const auto index = indexes.find(line.Word(1));
        // A motion can't include itself, since the loops below would then add to the containers
        // that they walk through.
        if (index == indexes.end() || index->second + 1 == motions.size())
            line.Fail("no motion '" + line.Word(1) + "' above this one");
        const Motion& other = motions[index->second];
        Motion& motion = motions.back();
        const bool repeats = line.words.size() > 2 && line.words[2][0] == 'x';
        const double times = repeats ? line.Number(line.words[2].substr(1)) : 1;
        if (times < 1 || times != std::floor(times)) line.Fail("a motion is repeated a whole number of times");
        const size_t rest = 2 + repeats;
        const Curve weight =
            rest < line.words.size() ? ReadCurve(line, rest, motion.timing) : [](double) { return 1.0; };
        // If a motion of 0.5 seconds is included with "x2" in one of 2 seconds, each round takes 1
        // second and the speed is 0.5. At 1.5 seconds, the second round reads the old curve at
        // 0.25.
        const double round = motion.timing.duration / times, speed = other.timing.duration / round;
        for (const auto& [track, curves] : other.tracks)
            for (const Curve& curve : curves)
                motion.tracks[track].push_back([=](double seconds) {
                    // At the very end, floor() would begin one round too many. The limit keeps the
                    // last round, so the curve is read at its own end and not at its start.
                    const double done = std::min(std::floor(seconds / round), times - 1);
                    return weight(seconds) * curve((seconds - done * round) * speed);
                });
        // Changes and events are repeated in full, because the weight applies only to curves. With
        // the numbers above, an event at 0.1 happens at 0.2 and 1.2.
        for (int i = 0; i < times; i++) {
            for (const auto& [slot, keys] : other.changes)
                for (const auto& [time, key] : keys) motion.changes[slot][i * round + time / speed] = key;
            for (MotionEvent event : other.events) {
                event.time = i * round + event.time / speed;
                motion.events.push_back(event);
            }
        }
    }

    // "event TIMES NAME [BONE [follow]]", or "event TIMES NAME off"
    void AddEvent(const SourceLine& line) {
        MotionEvent event{.name = line.Word(2), .ends = line.words.size() == 4 && line.words[3] == "off"};
        if (line.words.size() > 3 && !event.ends) event.bone = line.words[3];
        if (!event.bone.empty() && rig.FindBone(event.bone) < 0) line.Fail("no bone '" + event.bone + "'");
        event.follows = line.words.size() > 4;
        if (event.follows && line.words.back() != "follow") line.Fail("unknown word '" + line.words.back() + "'");
        // One line can list several times, such as "0.1,0.4", and each becomes an event of its
        // own.
        for (const std::string& time : Listed(line.Word(1))) {
            event.time = line.Number(time);
            // The game ignores the sounds and effects of a motion's first frame.
            if (event.time <= 0 || event.time > motions.back().timing.duration)
                line.Fail("an event stands after the start of its motion, and not after its end");
            motions.back().events.push_back(event);
        }
    }

    // "SLOTS show [TIME:]KEY..." changes the slots' drawings at the given times.
    void AddChanges(const SourceLine& line) {
        std::map<double, std::string> keys;
        // Runs at least once even if no key is given, so that Word() reports what is missing.
        for (size_t i = 2; i < std::max<size_t>(3, line.words.size()); i++) {
            const std::string& word = line.Word(i);
            const size_t colon = word.find(':');
            const double time = colon == std::string::npos ? 0 : line.Number(word.substr(0, colon));
            if (time < 0 || time > motions.back().timing.duration) line.Fail("'" + word + "' is outside the motion");
            // Without a colon, npos + 1 wraps around to 0, and the whole word is the key.
            const std::string key = word.substr(colon + 1);
            keys[time] = key == "none" ? "" : key;
        }
        // Replaces all changes that the slot had so far, including those from an earlier "like"
        // line. AddOther, in contrast, merges its changes by time.
        for (const std::string& name : Listed(line.words[0])) motions.back().changes[SlotOf(line, name)] = keys;
    }

    // Adds the curve from a line "BONES CHANNEL CURVE" or "SLOTS fade CURVE". A bone whose name begins with "-" moves
    // the other way.
    void AddCurve(const SourceLine& line) {
        const auto channels = CHANNELS.find(line.Word(1));
        if (channels == CHANNELS.end()) line.Fail("unknown word '" + line.Word(1) + "'");
        const Curve curve = ReadCurve(line, 2, motions.back().timing);
        for (const std::string& word : Listed(line.words[0])) {
            const bool isOpposite = word.starts_with('-');
            const std::string name = word.substr(isOpposite);
            // Bones and slots are both plain indexes. They don't collide as tracks, because only
            // slots use the Fade channel.
            const int target = line.Word(1) == "fade" ? SlotOf(line, name) : rig.FindBone(name);
            if (target < 0) line.Fail("no bone '" + name + "'");
            // A curve value of 10 for "squash" makes a bone 7 percent wider and 10 percent less
            // tall. A "-" before the bone's name turns both around.
            for (const auto& [channel, strength] : channels->second)
                motions.back().tracks[{target, channel}].push_back(
                    [curve, factor = isOpposite ? -strength : strength](double seconds) {
                        return factor * curve(seconds);
                    });
        }
    }

    void AddFollowThrough(Motion& motion) const {
        // The swing is computed from a copy made before any swing is added, so swinging bones
        // don't drive one another. The curves share this copy and hold no reference to `motion`,
        // which may move.
        const auto plain = std::make_shared<const Motion>(motion);
        for (size_t i = 0; i < rig.bones.size(); i++) {
            const RigBone& bone = rig.bones[i];
            if (bone.follow == 0 && bone.bounce == 0) continue;
            std::vector<int> parents;
            for (int parent = bone.parent; parent >= 0; parent = rig.bones[parent].parent) parents.push_back(parent);
            motion.tracks[{int(i), Channel::Rotate}].push_back([=](double now) {
                const auto [duration, isLoop] = plain->timing;
                // A loop takes the earlier moment from its end: at 0.05 in a loop of 1 second, it
                // looks at 0.94. Other motions hold their first pose instead.
                const double before = isLoop ? std::fmod(now - LAG + duration, duration) : std::max(0.0, now - LAG);
                double swing = 0;
                // Adds up how far the offsets of all bones above this one have changed during the
                // lag. If a parent turned by 10 degrees in that time, a `follow` of 0.5 gives -5,
                // so the bone trails behind.
                for (const int parent : parents)
                    for (const auto& [channel, strength] :
                         {std::pair{Channel::Rotate, bone.follow}, std::pair{Channel::Y, bone.bounce}})
                        swing +=
                            strength * (plain->Value({parent, channel}, before) - plain->Value({parent, channel}, now));
                // Small swings stay nearly the same, and large ones approach the limit without a
                // sudden stop: 36 becomes about 27.
                swing = WIDEST_SWING * std::tanh(swing / WIDEST_SWING);
                // A motion that doesn't loop lets the swing fade during its last 0.11 seconds, so
                // that it ends without any.
                return isLoop ? swing : swing * std::min(1.0, (duration - now) / LAG);
            });
        }
    }

    int SlotOf(const SourceLine& line, const std::string& name) const {
        const int slot = rig.FindSlot(name);
        if (slot < 0) line.Fail("no slot '" + name + "'");
        return slot;
    }

    static std::vector<std::string> Listed(const std::string& word) {
        std::vector<std::string> items;
        std::istringstream stream(word);
        for (std::string item; std::getline(stream, item, ',');) items.push_back(item);
        return items;
    }

    const Rig& rig;
    std::vector<Motion> motions;
    // Holds positions and not pointers, because `motions` moves its elements when it grows.
    std::map<std::string, size_t> indexes;
};

}  // namespace

std::vector<Motion> ReadMotions(const Rig& rig, const RigView& view, const std::vector<std::filesystem::path>& files) {
    // One reader serves all files, so a motion can include one from an earlier file, and a name
    // must be unique across them.
    MotionReader reader(rig);
    for (const std::filesystem::path& file : files) {
        for (SourceLine line : ReadLines(file)) {
            if (line.isIndented && line.words.size() > 1 && (line.words[0] == "front" || line.words[0] == "back")) {
                // Lines for the other view are left out. For this view, only the first word is
                // removed, so the reader sees an ordinary line.
                if (line.words[0] != view.name) continue;
                line.words.erase(line.words.begin());
            }
            reader.Read(line);
        }
    }
    return reader.Finish();
}
