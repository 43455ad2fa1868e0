/*
 * Keeps three tables that live as long as the program: property names with their ids, shaders by
 * name, and global matrices by property id. The first Find defines the built-in shaders. Define
 * makes a shader together with its clipping variants, and Has tells from a shader's look and clip
 * count which properties it reads.
 */
#include "engine/gfx/Shader.h"

namespace {

// An id is the index of its name in the deque. A deque doesn't move its elements when it grows at
// the end, so references from PropertyName stay valid.
struct Names {
    std::map<std::string, int, std::less<>> ids;
    std::deque<std::string> names;
};
Names& AllNames() {
    // Created on first use, so that PropertyId also works while other files initialise their
    // globals.
    static auto& all = *new Names;
    return all;
}

std::map<std::string, std::unique_ptr<Shader>, std::less<>>& Family() {
    static auto& all = *new std::map<std::string, std::unique_ptr<Shader>, std::less<>>;
    return all;
}

std::map<int, glm::mat4>& Globals() {
    static auto& all = *new std::map<int, glm::mat4>;
    return all;
}

void DefineBuiltIn() {
    static bool done = false;
    // The flag is set before anything is defined, and later calls return here. A shader that was
    // defined under a built-in name before the first Find is kept.
    if (std::exchange(done, true)) return;
    // The loop defines ten names, five plain and five with " Mask". The mirror shaders exist only
    // without a mask.
    for (bool mask : {false, true}) {
        const std::string end = mask ? " Mask" : "";
        Shader::Define("Sprite" + end, {.mask = mask});
        Shader::Define("Sprite Additive" + end, {.blend = BlendMode::Additive, .mask = mask});
        Shader::Define("Sprite Multiply" + end, {.blend = BlendMode::Multiply, .mask = mask});
        Shader::Define("Sprite Gray" + end, {.gray = true, .mask = mask});
        Shader::Define("Sprite Shine" + end, {.shine = true, .mask = mask});
    }
    Shader::Define("Sprite Mirror", {.mirror = true});
    Shader::Define("Sprite Additive Mirror", {.blend = BlendMode::Additive, .mirror = true});
}

}  // namespace

int PropertyId(std::string_view name) {
    Names& all = AllNames();
    if (auto known = all.ids.find(name); known != all.ids.end()) return known->second;
    const int id = int(all.names.size());
    all.names.emplace_back(name);
    all.ids.emplace(name, id);
    return id;
}

// An id that PropertyId hasn't issued makes at() throw.
const std::string& PropertyName(int id) { return AllNames().names.at(size_t(id)); }

const int Property::MainTex = PropertyId("_MainTex");
const int Property::MaskTex = PropertyId("_MaskTex");
const int Property::Tint = PropertyId("_TintColor");
const int Property::Mirror = PropertyId("_Mirror");
const int Property::WorldPos = PropertyId("_WorldPos");
const int Property::ClipRange[2] = {PropertyId("_ClipRange0"), PropertyId("_ClipRange1")};
const int Property::ClipArgs[2] = {PropertyId("_ClipArgs0"), PropertyId("_ClipArgs1")};

const Shader* Shader::Find(std::string_view name) {
    DefineBuiltIn();
    auto found = Family().find(name);
    return found == Family().end() ? nullptr : found->second.get();
}

const Shader& Shader::Default() { return *Find("Sprite"); }

const Shader& Shader::Define(std::string name, Look look) {
    auto& all = Family();
    // A look without clips runs the loop once, for the plain shader; otherwise it runs for 0, 1
    // and 2 rectangles.
    for (int clips = 0; clips <= (look.clips ? 2 : 0); ++clips) {
        std::string member = clips == 0 ? name : "Hidden/" + name + " " + std::to_string(clips);
        // The lookup inserts an empty slot for a new name, which is filled below. Each variant is
        // checked by itself, so existing shaders are never replaced and pointers to them stay
        // valid.
        auto& shader = all[member];
        if (shader) continue;
        shader = std::make_unique<Shader>();
        shader->name = std::move(member);
        shader->look = look;
        shader->clipCount = clips;
    }
    return *all[name];
}

bool Shader::Has(int property) const {
    if (property == Property::MainTex || property == Property::Tint) return true;
    if (property == Property::MaskTex) return look.mask;
    if (property == Property::Mirror || property == Property::WorldPos) return look.mirror;
    // A variant with one rectangle reads _ClipRange0 and _ClipArgs0, but not _ClipRange1 or
    // _ClipArgs1.
    for (int i = 0; i < clipCount; ++i)
        if (property == Property::ClipRange[i] || property == Property::ClipArgs[i]) return true;
    return false;
}

void Shader::SetGlobal(int property, const glm::mat4& value) { Globals()[property] = value; }

glm::mat4 Shader::GetGlobal(int property) {
    auto found = Globals().find(property);
    // A matrix that was never set reads as the identity.
    return found == Globals().end() ? glm::mat4(1) : found->second;
}
