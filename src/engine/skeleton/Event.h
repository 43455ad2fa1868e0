// One key of an event timeline. The event's name tells the game what to do: "sfx_..." plays a sound, "eff_..." shows an
// effect at a bone or slot, "sui_..." shows or hides a part of the interface.
#pragma once

#include <cstdint>
#include <string>

namespace VtSkel {

struct EventData;

class Event {
public:
    enum class eEventType : uint8_t { None, startfishing, sfx_, eff_, sui_ };
    // Flags.
    enum eAttachType : int32_t {
        Bone = 1,
        Slot = 2,
        UsePos = 4,
        UseRot = 8,
        FollowPos = 16,
        FollowRot = 32,
        DrawBack = 64
    };

    // Copies the name and the values from `data`.
    explicit Event(const EventData& data);

    // Parses EventName, Int, Float and String into EventType and the members that follow it.
    void InitEventInfo();
    static bool IsFollow(int attachType) { return attachType & (FollowPos | FollowRot); }
    // The event in one line, for developers.
    std::string GetInspectorString() const;

    std::string EventName;
    int Int = 0;         // 0 starts the sound or effect, or shows the part; any other value ends or hides it
    float Float = 0;     // 1 attaches to a bone, 2 to a slot
    std::string String;  // "hand|1|2": the position of "hand" is taken once (1), and its rotation in every frame (2)

    eEventType EventType = eEventType::None;
    std::string TemplateName;  // with its prefix, such as "eff_"
    std::string UniqueKey;
    bool IsAddTemplate = false;
    int AttachType = 0;
    std::string AttachTargetName;
    int CustomInt0 = 0;
    std::string CustomString0;
};

}  // namespace VtSkel
