// A motion of a rig: events, changes of drawings, and curves for its bones and slots. The curves are offsets from the
// rest pose. If a motion includes other motions, their offsets add up.
#pragma once

#include <map>

#include "figurebaker/Curve.h"
#include "figurebaker/Rig.h"

// Rotate is in degrees, X and Y are in units, and the others in percent. Fade is the transparency of a slot.
enum class Channel { Rotate, X, Y, Wide, Tall, Fade };

struct MotionEvent {
    double time = 0;
    std::string name;  // of a sound, an effect or a signal
    std::string bone;  // where an effect appears; may be empty
    bool follows = false;
    bool ends = false;  // ends the earlier event of the same name
};

struct Motion {
    using Track = std::pair<int, Channel>;  // the index of a bone or a slot, and what changes

    double Value(Track track, double seconds) const;
    // The key of the drawing that a slot shows; empty for none.
    const std::string& Shown(const Rig& rig, int slot, double seconds) const;

    std::vector<std::string> names;  // empty if this motion is only included in others
    std::string place;
    Timing timing;
    std::map<Track, std::vector<Curve>> tracks;
    std::map<int, std::map<double, std::string>> changes;  // each slot's new drawings, by the time of the change
    std::vector<MotionEvent> events;                       // in the order of time
};

// Reads the motions for one view from files, and lets tails and other loose parts swing. Throws a SourceError if a line
// is wrong.
std::vector<Motion> ReadMotions(const Rig& rig, const RigView& view, const std::vector<std::filesystem::path>& files);
