/*
 * Reads a skeleton, or one split skin, from JSON text into the structures of SkeletonData.
 * Document divides the text first: small sections become a value tree, while skins and animations
 * stay as pieces of the input that are parsed one after another. Reader then fills the data in
 * dependency order and looks up names in what is there already. The helper functions check types
 * and ranges, and Fail reports bad input as a SkeletonException. The result still needs
 * SkeletonData::Initialize, which resolves sprites and sorts timelines.
 */
#include "engine/skeleton/SkeletonJson.h"

#include <charconv>

#include "engine/base/HexColor.h"
#include "engine/base/Json.h"
#include "engine/skeleton/SkeletonMath.h"

namespace VtSkel {

namespace {

// A skeleton is refused if the draw order keys and deform keys need more values than this.
constexpr size_t maxExpandedValues = 16 << 20;

[[noreturn]] void Fail(const std::string& message) { throw SkeletonException(message); }

[[noreturn]] void FailType(const Value& value, const char* expected) {
    Fail(std::string("Expected ") + expected + ", found: " + value.ToString());
}

const Value::Members& AsMap(const Value& value) {
    if (!value.IsMap()) FailType(value, "an object");
    return value.GetMembers();
}

const Value::Items& AsList(const Value& value) {
    if (!value.IsList()) FailType(value, "an array");
    return value.GetItems();
}

// The text of a string. Null reads as an empty text.
const std::string& AsString(const Value& value) {
    if (!value.IsText() && !value.IsNone()) FailType(value, "a string");
    return value.ToText();
}

// Refuses what a float can't hold: 1e39 is above the limit of about 3.4e38. The comparison is
// negated so that a NaN, for which <= is false, fails too. The check must come before the cast,
// because an out-of-range conversion is undefined.
float AsFloat(const Value& value) {
    if (!value.IsNumber() || !(std::abs(value.ToDouble()) <= std::numeric_limits<float>::max()))
        FailType(value, "a number");
    return float(value.ToDouble());
}

// Drops the fraction, so 2.9 gives 2 and -2.9 gives -2. The value passes through float, which
// holds whole numbers exactly up to 16777216. The largest int, 2147483647, rounds up to 2147483648
// as a float and would overflow in the cast, so the test uses >= with that number.
int AsInt(const Value& value) {
    const float number = AsFloat(value);
    if (std::abs(number) >= 2147483648.0f) FailType(value, "an integer");
    return int(number);
}

const Value* Find(const Value& map, const char* key) { return AsMap(map).Find(key); }

const Value& Require(const Value& map, const char* key) {
    const Value* value = Find(map, key);
    if (!value) Fail(std::string("Key not found: ") + key);
    return *value;
}

// An absent member reads as an empty object, but a present member of another type is an error. The
// static object lets the function return a reference in both cases.
const Value::Members& GetMap(const Value& map, const char* key) {
    static const Value::Members absent;
    const Value* value = Find(map, key);
    return value ? AsMap(*value) : absent;
}

const Value::Items& GetList(const Value& map, const char* key) {
    static const Value::Items absent;
    const Value* value = Find(map, key);
    return value ? AsList(*value) : absent;
}

float GetFloat(const Value& map, const char* key, float otherwise) {
    const Value* value = Find(map, key);
    return value ? AsFloat(*value) : otherwise;
}

int GetInt(const Value& map, const char* key, int otherwise) {
    const Value* value = Find(map, key);
    return value ? AsInt(*value) : otherwise;
}

bool GetBoolean(const Value& map, const char* key, bool otherwise) {
    const Value* value = Find(map, key);
    if (value && !value->IsBool()) FailType(*value, "true or false");
    return value ? value->ToBool() : otherwise;
}

// Returns a copy because the default may be a temporary. The default applies to an absent member;
// one that is present but null gives an empty text.
std::string GetString(const Value& map, const char* key, const std::string& otherwise = {}) {
    const Value* value = Find(map, key);
    return value ? AsString(*value) : otherwise;
}

// Stricter than GetString: the member must exist and must not be null, though an empty text
// passes. The reference points into map, which has to outlive it.
const std::string& GetName(const Value& map, const char* key = "name") {
    const Value& value = Require(map, key);
    if (value.IsNone()) Fail(std::string(key) + " cannot be null.");
    return AsString(value);
}

std::vector<float> GetFloatArray(const Value& map, const char* key, float scale) {
    const Value::Items& items = AsList(Require(map, key));
    std::vector<float> numbers(items.size());
    std::ranges::transform(items, numbers.begin(), [&](const Value& item) { return AsFloat(item) * scale; });
    return numbers;
}

std::vector<int32_t> GetIntArray(const Value& map, const char* key) {
    const Value::Items& items = AsList(Require(map, key));
    std::vector<int32_t> numbers(items.size());
    std::ranges::transform(items, numbers.begin(), AsInt);
    return numbers;
}

Color ToColor(const Value& value) {
    const std::string& text = AsString(value);
    if (text.size() != 8) Fail("Color hexidecimal length must be 8, recieved: " + text);
    const std::optional<Color32> color = ReadHexColor(text);
    if (!color) FailType(value, "a colour");
    return *color;
}

Color GetColor(const Value& map) {
    const Value* value = Find(map, "color");
    return value ? ToColor(*value) : Color(1);
}

int GetBendDirection(const Value& map) { return GetBoolean(map, "bendPositive", true) ? 1 : -1; }

// Reads an attachment's type, which is a name or a number. Returns nullopt if the number is unknown.
std::optional<AttachmentType> GetAttachmentType(const Value& map) {
    // The position in this list must equal the enum's number, because the result is cast directly.
    // The text "mesh" gives 2, and so does the text "2", which is not in the list and goes through
    // from_chars. "9" gives nullopt, so the attachment is left out, while "2x" fails because
    // from_chars stops before the end.
    static constexpr std::string_view names[] = {"region", "boundingbox", "mesh", "skinnedmesh"};
    const std::string name = GetString(map, "type", "region");
    int number = int(std::ranges::find(names, name) - names);
    if (number == std::ssize(names)) {
        const auto [end, error] = std::from_chars(name.data(), name.data() + name.size(), number);
        if (error != std::errc() || end != name.data() + name.size()) Fail("Invalid attachment type: " + name);
    }
    return number >= 0 && number < std::ssize(names) ? std::optional(AttachmentType(number)) : std::nullopt;
}

// A frame without a curve keeps what the timeline had from its construction. The word "stepped"
// and a list of four numbers are the two forms that change it; other texts have no effect.
void ReadCurve(CurveTimeline& timeline, size_t frameIndex, const Value& frame) {
    const Value* curve = Find(frame, "curve");
    if (!curve) return;
    if (curve->ToText() == "stepped") timeline.SetStepped(frameIndex);
    if (!curve->IsList()) return;
    timeline.SetCurve(frameIndex, AsFloat(curve->At(0)), AsFloat(curve->At(1)), AsFloat(curve->At(2)),
                      AsFloat(curve->At(3)));
}

// Makes a timeline with a key for each frame. Calls readFrame(timeline, index, time, frame) to set each key.
template <class T, class ReadFrame, class... Arguments>
std::shared_ptr<T> ReadTimeline(const Value& frames, ReadFrame readFrame, const Arguments&... arguments) {
    // The number of keys is fixed here, so readFrame sets them by index instead of appending.
    // Whether curves are read is decided at compile time, by the timeline's base class.
    auto timeline = std::make_shared<T>(AsList(frames).size(), arguments...);
    for (size_t index = 0; const Value& frame : frames.GetItems()) {
        readFrame(*timeline, index, AsFloat(Require(frame, "time")), frame);
        if constexpr (std::is_base_of_v<CurveTimeline, T>) ReadCurve(*timeline, index, frame);
        ++index;
    }
    return timeline;
}

// Skins and animations make up most of a file. They are kept as text and parsed one by one. This needs far less memory
// than parsing the whole file at once.
struct Document {
    using Texts = Dict<std::string, std::string_view>;

    // The stored skins and animations are views, so the text has to stay alive until the last of
    // them is parsed. A JsonException in this first pass becomes a SkeletonException.
    explicit Document(std::string_view text) {
        try {
            JsonReader reader(text);
            if (!reader.Read() || reader.GetToken() != JsonToken::ObjectStart) Fail("Invalid JSON.");
            while (const std::optional<std::string> key = NextMember(reader)) {
                if (key == "skins" || key == "animations")
                    (key == "skins" ? skins : animations) = SplitMembers(reader);
                else
                    root[*key] = ReadJsonValue(reader);
            }
        } catch (const JsonException& error) {
            Fail(std::string("Invalid JSON. ") + error.what());
        }
    }

    // Moves to the value of the next member and returns the member's name, or nullopt at the end of the object.
    static std::optional<std::string> NextMember(JsonReader& reader) {
        // Expects the reader on the opening brace or on the last token of the previous value. The
        // loops that call this must therefore consume each value completely, as ReadJsonValue and
        // Skip do, or the next Read would land inside it.
        if (!reader.Read() || reader.GetToken() != JsonToken::PropertyName) return std::nullopt;
        std::string name(reader.GetText());
        reader.Read();
        return name;
    }

    static Texts SplitMembers(JsonReader& reader) {
        if (reader.GetToken() != JsonToken::ObjectStart) FailType(ReadJsonValue(reader), "an object");
        Texts members;
        while (const std::optional<std::string> name = NextMember(reader)) members.Set(*name, reader.Skip());
        return members;
    }

    Value root = Value::EmptyMap();  // all members except skins and animations
    Texts skins, animations;
};

}  // namespace

// Reads the parts of one document. A part can only refer to parts that were read before it.
class SkeletonJson::Reader {
public:
    Reader(const SkeletonJson& json, const SkeletonData& data)
        : loader(json.attachmentLoader), scale(json.Scale), cancel(json.cancel), data(data) {}

    BoneData ReadBone(const Value& map) const {
        BoneData bone;
        // The lookup sees just the bones read so far, so a parent that comes later is refused and
        // cycles can't form. The pointer stays valid while more bones are added, because a deque
        // doesn't move its elements on push_back.
        if (Find(map, "parent")) {
            bone.parentName = GetName(map, "parent");
            bone.parent = &RequireBone(bone.parentName, "Parent bone not found: ");
        }
        bone.name = GetName(map);
        // Distances are multiplied by the import scale; the angle and the bone's own scale factors
        // are not.
        bone.length = GetFloat(map, "length", 0) * scale;
        bone.x = GetFloat(map, "x", 0) * scale;
        bone.y = GetFloat(map, "y", 0) * scale;
        bone.rotation = GetFloat(map, "rotation", 0);
        bone.scaleX = GetFloat(map, "scaleX", 1);
        bone.scaleY = GetFloat(map, "scaleY", 1);
        bone.flipX = GetBoolean(map, "flipX", false);
        bone.flipY = GetBoolean(map, "flipY", false);
        bone.inheritScale = GetBoolean(map, "inheritScale", true);
        bone.inheritRotation = GetBoolean(map, "inheritRotation", true);
        return bone;
    }

    IkConstraintData ReadIkConstraint(const Value& map) const {
        IkConstraintData constraint{GetName(map)};
        // Names and pointers are stored side by side. The names let LinkByName rebuild the
        // pointers in a clone.
        for (const Value& boneName : AsList(Require(map, "bones"))) {
            constraint.boneNames.push_back(AsString(boneName));
            constraint.bones.push_back(&RequireBone(AsString(boneName), "IK bone not found: "));
        }
        constraint.targetName = GetName(map, "target");
        constraint.target = &RequireBone(constraint.targetName, "Target bone not found: ");
        constraint.bendDirection = GetBendDirection(map);
        constraint.mix = GetFloat(map, "mix", 1);
        return constraint;
    }

    SlotData ReadSlot(const Value& map) const {
        SlotData slot{GetName(map), GetName(map, "bone")};
        slot.boneData = &RequireBone(slot.boneName, "Slot bone not found: ");
        slot.color = GetColor(map);
        slot.attachmentName = GetString(map, "attachment");
        slot.additiveBlending = GetBoolean(map, "additive", false);
        return slot;
    }

    std::shared_ptr<Skin> ReadSkin(const std::string& name, const Value& map) const {
        CheckCancel();
        auto skin = std::make_shared<Skin>(name);
        for (const auto& [slotName, attachments] : AsMap(map)) {
            const int slotIndex = data.FindSlotIndex(slotName);
            // The skin finds the attachment by this key, and the attachment's own name may differ.
            // A null result, from an unknown type or from the loader, is left out.
            for (const auto& [key, attachmentMap] : AsMap(attachments))
                if (auto attachment = ReadAttachment(key, attachmentMap))
                    skin->AddAttachment(slotIndex, key, attachment);
        }
        return skin;
    }

    std::shared_ptr<Animation> ReadAnimation(const std::string& name, const Value& map) {
        CheckCancel();
        std::vector<std::shared_ptr<Timeline>> timelines;
        for (const auto& [slotName, byType] : GetMap(map, "slots"))
            for (const auto& [type, frames] : AsMap(byType))
                timelines.push_back(ReadSlotTimeline(slotName, type, frames));
        for (const auto& [boneName, byType] : GetMap(map, "bones")) {
            // Checked once here, so FindBoneIndex in ReadBoneTimeline can't return -1.
            RequireBone(boneName, "Bone not found: ");
            for (const auto& [type, frames] : AsMap(byType))
                timelines.push_back(ReadBoneTimeline(boneName, type, frames));
        }
        for (const auto& [ikName, frames] : GetMap(map, "ik")) timelines.push_back(ReadIkTimeline(ikName, frames));
        // Deforms for a skin that data doesn't have are skipped; ReadSplitSkin reads those of a
        // split skin from its own file. The empty name is tested first because FindSkin logs an
        // error for it.
        for (const auto& [skinName, bySlot] : GetMap(map, "ffd"))
            if (const std::shared_ptr<Skin> skin = skinName.empty() ? nullptr : data.FindSkin(skinName))
                std::ranges::copy(ReadDeforms(*skin, bySlot), std::back_inserter(timelines));
        if (const Value* frames = Find(map, Find(map, "drawOrder") ? "drawOrder" : "draworder"))
            timelines.push_back(ReadDrawOrderTimeline(*frames));
        if (const Value* frames = Find(map, "events")) timelines.push_back(ReadEventTimeline(*frames));

        // The animation lasts as long as its latest timeline, or 0 without timelines. The order of
        // the list isn't final, since Initialize calls SortTimelines.
        float duration = 0;
        for (const std::shared_ptr<Timeline>& timeline : timelines)
            duration = std::max(duration, timeline->GetEndTime());
        timelines.shrink_to_fit();
        return std::make_shared<Animation>(name, std::move(timelines), duration);
    }

    // Serves whole skeletons and split skins alike. ReadDeform needs the type and size of the
    // attachment, so the skin must be complete before its deforms are read.
    std::vector<std::shared_ptr<FFDTimeline>> ReadDeforms(const Skin& skin, const Value& bySlot) {
        std::vector<std::shared_ptr<FFDTimeline>> timelines;
        for (const auto& [slotName, byKey] : AsMap(bySlot)) {
            const int slotIndex = data.FindSlotIndex(slotName);
            for (const auto& [key, frames] : AsMap(byKey)) {
                const std::shared_ptr<Attachment> attachment = skin.GetAttachment(slotIndex, key);
                if (!attachment) Fail("FFD attachment not found: " + key);
                const auto readFrame = [&](FFDTimeline& timeline, size_t index, float time, const Value& frame) {
                    timeline.SetFrame(index, time, ReadDeform(*attachment, frame));
                };
                FFDTimeline& timeline =
                    *timelines.emplace_back(ReadTimeline<FFDTimeline>(frames, readFrame, skin.name));
                timeline.slotIndex = slotIndex;
                // The file's key finds the attachment, but the timeline stores the attachment's
                // own name, which can differ from the key.
                timeline.attachmentName = attachment->Name;
            }
        }
        return timelines;
    }

private:
    // A null pointer means that the caller can't stop the read. The flag is atomic, so another
    // thread may set it. It is tested once per skin and once per animation, so the current one is
    // finished first.
    void CheckCancel() const {
        if (cancel && *cancel) Fail("The read was cancelled.");
    }

    // One short frame can stand for a whole mesh, so a small file can expand a great deal. The sum
    // runs over the lifetime of the Reader. An unskinned mesh of 1000 vertices costs 2000 values
    // per key: 8388 keys make 16776000 values, which fits under 16777216, and one more key is
    // refused.
    void CountExpanded(size_t values) {
        expandedValues += values;
        if (expandedValues > maxExpandedValues) Fail("The skeleton is too large.");
    }

    const BoneData& RequireBone(const std::string& name, const char* message) const {
        const BoneData* bone = data.FindBone(name);
        if (!bone) Fail(message + name);
        return *bone;
    }

    std::shared_ptr<Attachment> ReadAttachment(const std::string& key, const Value& map) const {
        // The defaults build on each other: the name falls back to the key, and the path falls
        // back to the name.
        const std::string name = GetString(map, "name", key);
        const std::optional<AttachmentType> type = GetAttachmentType(map);
        const std::string path = GetString(map, "path", name);
        if (!type) return nullptr;
        // The lambda is generic so that the matching ReadGeometry is chosen by the concrete type
        // that the loader returns. A null from the loader drops the attachment before its geometry
        // is read. Bounding boxes get neither path nor colour.
        const auto fill = [&](auto attachment) -> std::shared_ptr<Attachment> {
            if (!attachment) return nullptr;
            ReadGeometry(*attachment, map);
            if (*type == AttachmentType::boundingbox) return attachment;
            attachment->Path = path;
            attachment->color = GetColor(map);
            return attachment;
        };
        switch (*type) {
            case AttachmentType::region:
                return fill(loader.NewRegionAttachment(name, path));
            case AttachmentType::boundingbox:
                return fill(loader.NewBoundingBoxAttachment(name));
            case AttachmentType::mesh:
                return fill(loader.NewMeshAttachment(name, path));
            case AttachmentType::skinnedmesh:
                return fill(loader.NewSkinnedMeshAttachment(name, path));
        }
        return nullptr;
    }

    void ReadGeometry(RegionAttachment& region, const Value& map) const {
        region.x = GetFloat(map, "x", 0) * scale;
        region.y = GetFloat(map, "y", 0) * scale;
        region.scaleX = GetFloat(map, "scaleX", 1);
        region.scaleY = GetFloat(map, "scaleY", 1);
        region.rotation = GetFloat(map, "rotation", 0);
        region.width = GetFloat(map, "width", 32) * scale;
        region.height = GetFloat(map, "height", 32) * scale;
        region.UpdateOffset();
    }

    void ReadGeometry(BoundingBoxAttachment& box, const Value& map) const {
        box.vertices = GetFloatArray(map, "vertices", scale);
    }

    void ReadGeometry(MeshAttachment& mesh, const Value& map) const {
        mesh.vertices = GetFloatArray(map, "vertices", scale);
        ReadSurface(mesh, mesh.vertices.size(), map);
    }

    void ReadGeometry(SkinnedMeshAttachment& mesh, const Value& map) const {
        // The values are a bone count followed by four numbers per bone: index, x, y and weight.
        // They are read with a scale of 1, because scaling the array would also alter counts,
        // indices and weights. For example, 2, 0, 10, 20, 0.5, 3, 5, 6, 0.5 is one vertex. At an
        // import scale of 1, bones becomes 2, 0, 3 and weights becomes 10, 20, 0.5, 5, 6, 0.5.
        const std::vector<float> values = GetFloatArray(map, "vertices", 1);
        size_t vertexCount = 0;
        for (size_t at = 0; at < values.size(); ++vertexCount) {
            const int influences = Truncate(values[at++]);
            // Dividing the remaining values by four avoids a product that could overflow. With
            // nine values and at = 1, (9 - 1) / 4 is 2, so a count of 2 passes and 3 fails.
            if (influences < 0 || size_t(influences) > (values.size() - at) / 4)
                Fail("Invalid bone count in skinned mesh: " + mesh.Name);
            mesh.bones.push_back(influences);
            for (int i = 0; i < influences; ++i, at += 4) {
                // The index is compared as a float, since casting an out-of-range float to int is
                // undefined. The test needs the full bone list, so bones must be read before
                // skins.
                if (!(values[at] >= 0 && values[at] < float(data.bones.size())))
                    Fail("Invalid bone index in skinned mesh: " + mesh.Name);
                mesh.bones.push_back(int(values[at]));
                mesh.weights.insert(mesh.weights.end(),
                                    {values[at + 1] * scale, values[at + 2] * scale, values[at + 3]});
            }
        }
        ReadSurface(mesh, vertexCount * 2, map);
    }

    void ReadSurface(MeshAttachmentBase& mesh, size_t coordinateCount, const Value& map) const {
        mesh.triangles = GetIntArray(map, "triangles");
        mesh.regionUVs = GetFloatArray(map, "uvs", 1);
        // A vertex has two coordinates and one uv pair, so a mesh with 4 vertices needs 8
        // coordinates and 8 uv numbers. For a skinned mesh, the caller passes twice the number of
        // vertices it counted.
        if (coordinateCount % 2 != 0 || mesh.regionUVs.size() != coordinateCount)
            Fail("The uvs do not match the vertices of mesh: " + mesh.Name);
        // A negative index becomes a huge size_t, so a single comparison covers both ends of the
        // range. A triangle takes three indices, hence the test for a multiple of three.
        const auto isVertex = [&](int32_t index) { return size_t(index) < mesh.GetVertexCount(); };
        if (mesh.triangles.size() % 3 != 0 || !std::ranges::all_of(mesh.triangles, isVertex))
            Fail("Invalid triangles in mesh: " + mesh.Name);
        mesh.UpdateUVs();
        // The number in the file is doubled, so a hull of 4 vertices is stored as 8 coordinates.
        mesh.HullLength = GetInt(map, "hull", 0) * 2;
        if (Find(map, "edges")) mesh.Edges = GetIntArray(map, "edges");
        mesh.Width = float(GetInt(map, "width", 0)) * scale;
        mesh.Height = float(GetInt(map, "height", 0)) * scale;
    }

    std::shared_ptr<Timeline> ReadSlotTimeline(const std::string& slotName, const std::string& type,
                                               const Value& frames) const {
        const auto onSlot = [&](auto timeline) {
            timeline->slotIndex = data.FindSlotIndex(slotName);
            return timeline;
        };
        const auto color = [](ColorTimeline& timeline, size_t index, float time, const Value& frame) {
            timeline.SetFrame(index, time, ToColor(Require(frame, "color")));
        };
        // A null name is allowed and becomes an empty text, which GetAnimatedAttachments leaves
        // out.
        const auto attachment = [](AttachmentTimeline& timeline, size_t index, float time, const Value& frame) {
            timeline.SetFrame(index, time, AsString(Require(frame, "name")));
        };
        if (type == "color") return onSlot(ReadTimeline<ColorTimeline>(frames, color));
        if (type == "attachment") return onSlot(ReadTimeline<AttachmentTimeline>(frames, attachment));
        Fail("Invalid timeline type for a slot: " + type + " (" + slotName + ")");
    }

    std::shared_ptr<Timeline> ReadBoneTimeline(const std::string& boneName, const std::string& type,
                                               const Value& frames) const {
        const auto onBone = [&](auto timeline) {
            timeline->boneIndex = data.FindBoneIndex(boneName);
            return timeline;
        };
        const auto angle = [](RotateTimeline& timeline, size_t index, float time, const Value& frame) {
            timeline.SetFrame(index, time, AsFloat(Require(frame, "angle")));
        };
        // A ScaleTimeline is passed as a TranslateTimeline here, so kind tells the two apart.
        // Translations are distances and take the import scale, but scale factors don't. At an
        // import scale of 0.01, x = 50 becomes 0.5 in a translation and stays 50 in a scale.
        const auto pair = [&](TranslateTimeline& timeline, size_t index, float time, const Value& frame) {
            const float factor = timeline.kind == Timeline::Kind::Translate ? scale : 1;
            timeline.SetFrame(index, time, GetFloat(frame, "x", 0) * factor, GetFloat(frame, "y", 0) * factor);
        };
        // FlipYTimeline comes through the same function, and kind decides which member of the
        // frame is read.
        const auto flip = [](FlipXTimeline& timeline, size_t index, float time, const Value& frame) {
            timeline.SetFrame(index, time,
                              GetBoolean(frame, timeline.kind == Timeline::Kind::FlipX ? "x" : "y", false));
        };
        if (type == "rotate") return onBone(ReadTimeline<RotateTimeline>(frames, angle));
        if (type == "translate") return onBone(ReadTimeline<TranslateTimeline>(frames, pair));
        if (type == "scale") return onBone(ReadTimeline<ScaleTimeline>(frames, pair));
        if (type == "flipX") return onBone(ReadTimeline<FlipXTimeline>(frames, flip));
        if (type == "flipY") return onBone(ReadTimeline<FlipYTimeline>(frames, flip));
        Fail("Invalid timeline type for a bone: " + type + " (" + boneName + ")");
    }

    std::shared_ptr<Timeline> ReadIkTimeline(const std::string& constraintName, const Value& frames) const {
        const auto readFrame = [](IkConstraintTimeline& timeline, size_t index, float time, const Value& frame) {
            timeline.SetFrame(index, time, GetFloat(frame, "mix", 1), GetBendDirection(frame));
        };
        const auto timeline = ReadTimeline<IkConstraintTimeline>(frames, readFrame);
        timeline->ikConstraintIndex = data.FindIkConstraintIndex(constraintName);
        return timeline;
    }

    // The file has offsets from the setup pose. They stay offsets for a skinned mesh, but become positions for an
    // unskinned mesh.
    std::vector<float> ReadDeform(const Attachment& attachment, const Value& frame) {
        // An unskinned mesh starts from its setup vertices and a skinned one from zeros; the
        // offsets are then added. Take the unskinned vertices 0, 0, 10, 0, 10, 10 and a frame with
        // offset 2 and vertices 1, -1. At an import scale of 1 the result is 0, 0, 11, -1, 10, 10.
        std::vector<float> vertices;
        if (attachment.type == AttachmentType::mesh)
            vertices = static_cast<const MeshAttachment&>(attachment).vertices;
        else if (attachment.type == AttachmentType::skinnedmesh)
            vertices.resize(static_cast<const SkinnedMeshAttachment&>(attachment).GetDeformLength());
        else
            Fail("FFD attachment is not a mesh: " + attachment.Name);
        CountExpanded(vertices.size());
        // A frame without vertices means no deform, so the setup positions or the zeros are
        // returned unchanged. They still count towards the limit, because the key stores the full
        // array.
        if (!Find(frame, "vertices")) return vertices;
        const std::vector<float> offsets = GetFloatArray(frame, "vertices", scale);
        // The offset counts single numbers, not vertices, and isn't scaled. The changed range may
        // end exactly at the end of the array.
        const int start = GetInt(frame, "offset", 0);
        if (start < 0 || size_t(start) + offsets.size() > vertices.size())
            Fail("FFD vertices lie outside the mesh: " + attachment.Name);
        for (size_t i = 0; i < offsets.size(); ++i) vertices[size_t(start) + i] += offsets[i];
        return vertices;
    }

    std::shared_ptr<Timeline> ReadDrawOrderTimeline(const Value& frames) {
        const auto readFrame = [&](DrawOrderTimeline& timeline, size_t index, float time, const Value& frame) {
            // A frame without offsets stores an empty list, whereas an empty offsets array gives
            // the full order 0, 1, 2 and so on.
            const Value* offsets = Find(frame, "offsets");
            timeline.SetFrame(index, time, offsets ? ReadDrawOrder(AsList(*offsets)) : std::vector<int>());
        };
        return ReadTimeline<DrawOrderTimeline>(frames, readFrame);
    }

    // The slots listed in `offsets` move to their new positions. The other slots keep their order and fill the gaps.
    std::vector<int> ReadDrawOrder(const Value::Items& offsets) {
        // The result maps a draw position to a slot index. Take four slots, with slot 3 moved by
        // -2: its position is 1, and order becomes gap, 3, gap, gap. The gaps then take 0, 1 and
        // 2, which gives 0, 3, 1, 2.
        constexpr int gap = -1;
        CountExpanded(data.slots.size());
        std::vector<int> order(data.slots.size(), gap);
        std::vector<bool> moved(order.size());
        for (const Value& entry : offsets) {
            const std::string& slotName = GetName(entry, "slot");
            const int slot = data.FindSlotIndex(slotName);
            if (slot < 0) Fail("Slot not found: " + slotName);
            // The sum is made in 64 bits so that it can't overflow, and a negative one becomes a
            // huge size_t that the range test refuses. The other tests refuse two slots in one
            // position and a slot that is listed twice.
            const auto position = size_t(int64_t(slot) + AsInt(Require(entry, "offset")));
            if (position >= order.size() || order[position] != gap || moved[size_t(slot)])
                Fail("Invalid draw order offset for slot: " + slotName);
            order[position] = slot;
            moved[size_t(slot)] = true;
        }
        // This index walks over the slots in setup order and passes those that moved. A moved slot
        // fills exactly one position, so there are as many gaps as unmoved slots, and the inner
        // loop stops before the end of moved.
        int unchanged = 0;
        for (int& slot : order) {
            if (slot != gap) continue;
            while (moved[size_t(unchanged)]) ++unchanged;
            slot = unchanged++;
        }
        return order;
    }

    std::shared_ptr<Timeline> ReadEventTimeline(const Value& frames) const {
        const auto readFrame = [&](EventTimeline& timeline, size_t index, float time, const Value& frame) {
            const EventData* defaults = data.FindEvent(GetName(frame));
            if (!defaults) Fail("Event not found: " + GetName(frame));
            // Starts from the event's defaults, and the frame replaces the members it has. A null
            // string counts as present and gives an empty text, not the default.
            Event event(*defaults);
            event.Int = GetInt(frame, "int", event.Int);
            event.Float = GetFloat(frame, "float", event.Float);
            event.String = GetString(frame, "string", event.String);
            timeline.SetFrame(index, time, std::move(event));
        };
        return ReadTimeline<EventTimeline>(frames, readFrame);
    }

    AttachmentLoader& loader;
    const float scale;
    const std::atomic<bool>* cancel;
    const SkeletonData& data;
    size_t expandedValues = 0;
};

std::shared_ptr<SkeletonData> SkeletonJson::ReadSkeletonData(std::string_view text, eDataKind dataKind,
                                                             std::string assetBundleName,
                                                             std::string resourcesFolderPath) const {
    auto data = std::make_shared<SkeletonData>();
    data->DataKind = dataKind;
    data->AssetBundleName = std::move(assetBundleName);
    data->ResourcesFolderPath = std::move(resourcesFolderPath);

    const auto [root, skins, animations] = Document(text);
    // The header may be absent, but if it is there, hash and editor are required.
    if (const Value* header = Find(root, "skeleton")) {
        data->hash = AsString(Require(*header, "hash"));
        data->version = AsString(Require(*header, "editor"));
        data->width = GetFloat(*header, "width", 0);
        data->height = GetFloat(*header, "height", 0);
    }
    Reader reader(*this, *data);
    // The order of these steps matters: constraints and slots look up bones, skins need the slots
    // and the number of bones, and animations refer to the parts read before them, events
    // included.
    for (const Value& map : AsList(Require(root, "bones"))) data->bones.push_back(reader.ReadBone(map));
    for (const Value& map : GetList(root, "ik")) data->ikConstraints.push_back(reader.ReadIkConstraint(map));
    for (const Value& map : GetList(root, "slots")) data->slots.push_back(reader.ReadSlot(map));
    for (const auto& [name, json] : skins) {
        // The parsed value is a temporary that is released before the next skin is parsed, which
        // keeps the peak of memory low. Animations are handled in the same way.
        data->skins.push_back(reader.ReadSkin(name, ParseJson(json)));
        data->allSkinNames.push_back(name);
        if (name == "default") data->defaultSkin = data->skins.back();
    }
    for (const auto& [name, map] : GetMap(root, "events"))
        data->events.push_back({name, GetInt(map, "int", 0), GetFloat(map, "float", 0), GetString(map, "string")});
    for (const auto& [name, json] : animations) data->animations.push_back(reader.ReadAnimation(name, ParseJson(json)));
    return data;
}

// The skeleton in data must already have its bones and slots, since the skin refers to them by
// index. It isn't changed here; the caller adds the result with AddSplitSkinData or
// AddSplitSkinDataByClone.
SplitSkin SkeletonJson::ReadSplitSkin(std::string_view text, const SkeletonData& data) const {
    const auto [root, skins, animations] = Document(text);
    if (skins.size() != 1) Fail("A split skin file holds exactly one skin.");
    Reader reader(*this, data);
    SplitSkin split{reader.ReadSkin(skins.begin()->first, ParseJson(skins.begin()->second))};
    for (const auto& [animationName, json] : animations) {
        const Value map = ParseJson(json);
        // Just the deforms listed under this skin's name are taken from an animation. Its other
        // timelines are ignored, and an animation without such an entry adds nothing.
        const Value* bySlot = GetMap(map, "ffd").Find(split.skin->name);
        if (!bySlot) continue;
        for (auto& timeline : reader.ReadDeforms(*split.skin, *bySlot))
            split.ffdList.push_back({animationName, std::move(timeline)});
    }
    return split;
}

}  // namespace VtSkel
