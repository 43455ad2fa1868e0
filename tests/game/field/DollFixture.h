// Writes the files of a small figure and loads it. It has two texture pages, layers that can be dyed, a tool whose skin
// has its own file, and animation events. A unit is ten pixels.
#pragma once

#include "data/GameTables.h"
#include "engine/asset/Template.h"
#include "engine/base/Log.h"
#include "engine/device/TempFolder.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "game/field/skeletons/SkeletonAnimation.h"
#include "game/field/skeletons/SkeletonDataAsset.h"
#include "game/field/sprites/VtKit2dMaterialMgr.h"

// Builds a small figure from text files in a temporary folder, loads it through the asset system
// and fails the test if an error was logged on the way. SetUp writes the files first, then points
// the built-in assets at them, and last copies the Doll template into a node whose front and back
// animations the tests use. The clock is manual, so time passes only as frames are run. TearDown
// looks at the gathered errors before it takes engine, materials and assets down.
class DollFixture : public GameTables {
protected:
    void SetUp() override {
        GameTables::SetUp();
        Clock::Manual::Begin();
        Engine::Reset();
        Write("doll.sprites", R"(link PathName_Group
folder pages
atlas people 100 100 10
head 0 0 10 20  0 0 0 0  10 0 0 0  0 0
blink 0 80 10 20  0 0 0 0  10 0 0 0  0 0
ca_shirt_base 10 0 10 10  0 0 0 0  0 0 0 0  0 0
ca_shirt_layer1 20 0 10 10  0 0 0 0  0 0 0 0  0 0
ca_shirt_layer6 30 0 10 10  0 0 0 0  0 0 0 0  0 0
Bow-zab_base 40 0 10 10  0 0 0 0  0 0 0 0  0 0
atlas tools 100 100 10
axe 0 0 10 10  0 0 0 0  0 0 0 0  0 0
)");
        Write("pages/people.material", "shader Sprite");
        Write("pages/tools.material", "shader Sprite");
        // The two names on the skins line belong to front/axe.skin and front/torn.skin, which are
        // written further down.
        Write("Doll.skeleton", R"(sprites doll
mix walk01 idle02 0.5
split builtin Assets/ResourcesAssetBundle/Front
skins axe, torn
effect Bow eff_Glow Bone|FollowPos|DrawBack hand)");
        // walk01 lifts the root by 100 pixels in one second, which is 10 units, and changes head
        // to blink halfway. The only key of idle01 is at 0.5, so the time before it has no key. In
        // cut_tree the first eff_Glow key has its own string, root|2, while the later ones have
        // none and leave the event's hand|2.
        Write("Doll.json", R"({
"bones": [{"name": "root"}, {"name": "hand", "parent": "root", "x": 30}],
"slots": [{"name": "head", "bone": "root", "attachment": "head"}, {"name": "top", "bone": "root", "attachment": "top"},
          {"name": "bow", "bone": "root", "attachment": "bow"}, {"name": "tool", "bone": "hand", "attachment": "tool"},
          {"name": "light", "bone": "root", "attachment": "light", "additive": true}],
"skins": {
  "default": {"head": {"head": {"path": "a/b/head", "width": 20, "height": 20}, "blink": {"width": 20, "height": 20}}},
  "shirt": {"top": {"top": {"path": "ca_shirt_base"}}},
  "Bow": {"bow": {"bow": {"type": "mesh", "path": "Bow-zab_base", "vertices": [0, 0, 30, 0, 0, 30],
                          "uvs": [0, 0, 1, 0, 0, 1], "triangles": [0, 1, 2]}}},
  "lamp_left": {"light": {"light": {"path": "head"}}}, "lamp_right": {"head": {"head": {"name": "dot", "path": "head"}}}},
"events": {"eff_Glow": {"float": 1, "string": "hand|2"}, "sui_Sign": {}, "startfishing": {}},
"animations": {
  "stand01": {"bones": {"hand": {"rotate": [{"time": 0, "angle": 0}, {"time": 1, "angle": 10}]}}},
  "walk01": {"bones": {"root": {"translate": [{"time": 0}, {"time": 1, "y": 100}]}},
             "slots": {"head": {"attachment": [{"time": 0, "name": "head"}, {"time": 0.5, "name": "blink"}]}}},
  "idle01": {"bones": {"hand": {"rotate": [{"time": 0.5, "angle": 0}]}}},
  "idle02": {"bones": {"root": {"translate": [{"time": 0, "y": -20}]}}},
  "idle03": {}, "sad01": {},
  "cut_tree": {"events": [{"time": 0, "name": "eff_Glow", "string": "root|2"}, {"time": 0.1, "name": "eff_Glow"},
                          {"time": 0.2, "name": "sui_Sign", "int": 1}, {"time": 0.2, "name": "startfishing"},
                          {"time": 0.6, "name": "eff_Glow", "int": 1}, {"time": 0.8, "name": "eff_Glow"},
                          {"time": 1, "name": "sui_Sign"}]}}})");
        Write("front/axe.skin",
              R"({"skins": {"axe": {"tool": {"tool": {"path": "axe", "width": 10, "height": 10}}}}})");
        // The picture saw is in neither atlas of doll.sprites, so this skin covers the case of a
        // missing picture.
        Write("front/torn.skin", R"({"skins": {"torn": {"tool": {"tool": {"path": "saw"}}}}})");
        // Both objects share one skeleton. Only Front has a colour table and loops, and Back
        // starts switched off.
        Write("Doll.template", R"(VtCharColorTable
  ColorSetList
    - ColorKind CLOTH
      ColorList
        - layerColors 1 1 1 1, 0.5 0.5 0.5 1, 1 1 1 1, 1 1 1 1, 1 1 1 1, 1 1 1 1
object Front
  SkeletonAnimation
    skeletonDataAsset Doll
    SkeletonType Character
    ColorTable ..
    loop true
object Back
  off
  SkeletonAnimation
    skeletonDataAsset Doll
    SkeletonType Character
)");
        for (const char* effect : {"eff_Glow.template", "eff_Glow_r.template"})
            Write(effect, "ParticleSystem\n  loops true\n");
        Write("Singleton/VtEffectPool.template", "VtEffectPool\n");
        // Load looks for names in this folder, so this comes after the writes and before the first
        // Load.
        Assets::UseBuiltIn(folder.path + "/doll");
        doll = Assets::Load<Template>("Doll")->Copy();
        front = doll->Find("Front")->Get<SkeletonAnimation>();
        back = doll->Find("Back")->Get<SkeletonAnimation>();
    }

    void TearDown() override {
        // Checked first, so messages logged by the resets below do not count.
        EXPECT_THAT(errors, testing::IsEmpty());
        Engine::Reset();
        VtKit2dMaterialMgr::ClearAll();
        Assets::Reset();
        GameTables::TearDown();
    }

    void Write(const std::string& path, std::string_view text) { Files::Write(folder.path + "/doll/" + path, text); }
    // Runs frames of an eighth of a second.
    static void Run(float seconds = 0.125f) {
        // A started eighth counts as a whole frame: 0.3 seconds gives three frames. Eighths are
        // exact in binary, so 1 second gives exactly eight.
        for (; seconds > 0; seconds -= 0.125f) Engine::Frame(0.125f);
    }

    TempFolder folder;
    std::vector<std::string> errors;
    // Declared after errors, because the lambda writes to it: the list exists before the first
    // message and outlives the receiver. Plain messages and warnings are let through.
    LogReceiver log{[this](const LogLine& line) {
        if (line.level != LogLevel::Log && line.level != LogLevel::Warning) errors.emplace_back(line.text);
    }};
    Ref<Node> doll;
    Ref<SkeletonAnimation> front, back;
};
