// A small figure that uses every feature of the skeleton format, and a loader that needs no sprites.
#pragma once

#include "engine/skeleton/AnimationState.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/skeleton/SkeletonJson.h"

namespace VtSkel {

// Makes attachments that have a name but no sprite. The JSON reader fills in the rest, so geometry
// can be tested without textures.
struct PlainLoader : AttachmentLoader {
    std::shared_ptr<RegionAttachment> NewRegionAttachment(const std::string& name, const std::string& path) override {
        // Returning null tells the reader that there is no such attachment, and it then leaves it
        // out of the skin. The path "absent" lets a test ask for this case.
        return path == "absent" ? nullptr : std::make_shared<RegionAttachment>(name);
    }
    std::shared_ptr<MeshAttachment> NewMeshAttachment(const std::string& name, const std::string&) override {
        return std::make_shared<MeshAttachment>(name);
    }
    std::shared_ptr<SkinnedMeshAttachment> NewSkinnedMeshAttachment(const std::string& name,
                                                                    const std::string&) override {
        return std::make_shared<SkinnedMeshAttachment>(name);
    }
};

// Reads and links a skeleton. Damaged text throws a SkeletonException. A text can also be read but
// fail to link, so callers that don't know their text check bInitException before they pose the
// result.
inline std::shared_ptr<SkeletonData> ReadData(std::string_view text, float scale = 1) {
    PlainLoader loader;
    SkeletonJson json(loader);
    // Has to be set before reading, because the lengths are scaled as they are read: 0.5 turns the
    // body's y of 5 into 2.5.
    json.Scale = scale;
    const std::shared_ptr<SkeletonData> data = json.ReadSkeletonData(text);
    data->GetInst(&loader);
    return data;
}

// The tests depend on the exact numbers, spelling and order here. SkeletonJsonTest.cpp replaces
// the first match of a snippet, so an earlier copy of the same text would redirect its damage. The
// arm and the hand are 10 long and meet at a right angle to reach the goal. The names "nowhere",
// "unknown" and "elsewhere" refer to things that don't exist, which the reader must tolerate. In
// "steps", two events share the time 0.5 to check their order, and the one at 0.9 has no int and
// takes the 3 from its definition.
inline constexpr std::string_view figureJson = R"({
"skeleton": {"hash": "h", "editor": "1", "width": 10},
"bones": [
  {"name": "root"},
  {"name": "goal", "parent": "root", "x": 10, "y": 10},
  {"name": "arm", "parent": "root", "length": 10},
  {"name": "hand", "parent": "arm", "x": 10, "length": 10},
  {"name": "tip", "parent": "hand", "x": 10},
  {"name": "body", "parent": "root", "y": 5, "rotation": 10, "scaleX": 2}],
"ik": [{"name": "reach", "bones": ["arm", "hand"], "target": "goal", "bendPositive": false}],
"slots": [
  {"name": "cape", "bone": "root", "attachment": "cape"},
  {"name": "face", "bone": "root", "attachment": "smile", "color": "ff000080"},
  {"name": "tail", "bone": "root", "attachment": "tail", "additive": true}],
"skins": {
  "default": {
    "cape": {"cape": {"type": "mesh", "vertices": [0, 0, 4, 0, 0, 4], "uvs": [0, 0, 1, 0, 0, 1], "triangles": [0, 1, 2]},
             "hit": {"type": "boundingbox", "vertices": [0, 0, 1, 0, 1, 1]}},
    "face": {"smile": {}, "blink": {"x": 1}},
    "tail": {"tail": {"type": "skinnedmesh", "uvs": [0, 0, 1, 0, 0, 1], "triangles": [0, 1, 2],
                      "vertices": [1, 0, 1, 2, 1, 2, 0, 0, 0, 0.5, 1, 0, 0, 0.5, 1, 1, 0, 0, 1]}},
    "nowhere": {"lost": {}}},
  "mask": {
    "face": {"smile": {"name": "dot", "path": "smile"}},
    "tail": {"tail": {"type": "skinnedmesh", "uvs": [0, 0], "triangles": [],
                      "vertices": [5, 0, 1, 1, 1, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0, 0]}}},
  "grin": {"face": {"smile": {"name": "grin"}}}},
"events": {"step": {"int": 3}, "eff_Spark|x": {"float": 1.7, "string": "hand|2|1"}},
"animations": {
  "move": {
    "slots": {"face": {"color": [{"time": 0, "color": "00000000"}, {"time": 1, "color": "ffffffff"}],
                       "attachment": [{"time": 0.25, "name": "blink"}, {"time": 0.75, "name": null}]},
              "nowhere": {"color": [{"time": 0, "color": "ffffffff"}]}},
    "bones": {"body": {"rotate": [{"time": 0, "angle": 170}, {"time": 1, "angle": -170}],
                       "translate": [{"time": 0, "curve": [0.25, 0, 0.75, 1]}, {"time": 1, "x": 100}],
                       "scale": [{"time": 0, "x": 3, "y": 1, "curve": "stepped"}, {"time": 1, "x": 1}],
                       "flipX": [{"time": 0.5, "x": true}], "flipY": [{"time": 0.9, "y": true}]}},
    "ik": {"reach": [{"time": 0, "mix": 0}, {"time": 1, "bendPositive": false}], "unknown": [{"time": 0}]},
    "ffd": {"default": {"cape": {"cape": [{"time": 0.2}, {"time": 0.8, "offset": 2, "vertices": [2, 6]}]},
                        "tail": {"tail": [{"time": 0, "vertices": [7, 0]}]}},
            "elsewhere": {"cape": {"cape": [{"time": 9}]}}},
    "drawOrder": [{"time": 0.5, "offsets": [{"slot": "tail", "offset": -2}]}, {"time": 0.9}]},
  "steps": {"events": [{"time": 0, "name": "step", "int": 0}, {"time": 0.5, "name": "step", "int": 1},
                       {"time": 0.5, "name": "step", "int": 2}, {"time": 0.9, "name": "step"}],
            "bones": {"root": {"translate": [{"time": 0, "x": 8}, {"time": 1, "x": 8}]}}},
  "rest": {"bones": {"root": {"translate": [{"time": 0}, {"time": 2}]}}},
  "spark": {"events": [{"time": 0.1, "name": "eff_Spark|x"}]},
  "still": {}}})";

}  // namespace VtSkel
