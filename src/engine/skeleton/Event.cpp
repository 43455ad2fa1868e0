/*
 * Turns an event's name and values into instructions for a sound, an effect or a part of the
 * interface. The constructor only copies the raw values, so InitEventInfo must run before the
 * parsed members or GetInspectorString tell anything. Field takes apart the texts divided by "|",
 * and FlagOf turns the position and rotation parts into flags.
 */
#include "engine/skeleton/Event.h"

#include "engine/skeleton/SkeletonData.h"

namespace VtSkel {

namespace {

// Returns one part of a text that is divided by "|". Positions count from 0. Empty if there are fewer parts.
std::string_view Field(std::string_view text, int position) {
    for (; position > 0; --position) {
        const size_t bar = text.find('|');
        if (bar == std::string_view::npos) return {};
        text.remove_prefix(bar + 1);
    }
    return text.substr(0, text.find('|'));
}

int FlagOf(std::string_view field, int use, int follow) { return field == "1" ? use : field == "2" ? follow : 0; }

}  // namespace

Event::Event(const EventData& data) : EventName(data.name), Int(data.Int), Float(data.Float), String(data.String) {}

void Event::InitEventInfo() {
    EventType = EventName == "startfishing"     ? eEventType::startfishing
                : EventName.starts_with("sfx_") ? eEventType::sfx_
                : EventName.starts_with("eff_") ? eEventType::eff_
                : EventName.starts_with("sui_") ? eEventType::sui_
                                                : eEventType::None;
    // These two kinds carry no parameters, so the parsed members below stay as they were.
    if (EventType == eEventType::None || EventType == eEventType::startfishing) return;
    TemplateName = Field(EventName, 0);
    IsAddTemplate = Int == 0;
    if (EventType == eEventType::sui_) {
        CustomString0 = Field(EventName, 1);
        UniqueKey = EventName;
        return;
    }
    AttachType = 0;
    // With any other Float, AttachType stays 0 and the event has no bone or slot to attach to.
    if (Float >= 1 && Float < 3) {
        AttachTargetName = Field(String, 0);
        // With Float 1 and "hand|1|2" this gives Bone (1) + UsePos (4) + FollowRot (32) = 37, and
        // UniqueKey becomes "37hand".
        AttachType = (Float < 2 ? Bone : Slot) | FlagOf(Field(String, 1), UsePos, FollowPos) |
                     FlagOf(Field(String, 2), UseRot, FollowRot);
    }
    UniqueKey = std::to_string(AttachType) + AttachTargetName;
}

std::string Event::GetInspectorString() const {
    // The order must match eEventType, whose value is the index.
    static constexpr const char* typeNames[] = {"None", "startfishing", "sfx_", "eff_", "sui_"};
    std::string text = typeNames[size_t(EventType)];
    if (TemplateName.empty()) return text;
    const auto add = [&](const std::string& item) { text += " [" + item + "]"; };
    add(IsAddTemplate ? "Add" : "Remove");
    add(TemplateName);
    add(UniqueKey);
    if (AttachType & (Bone | Slot)) add((AttachType & Bone ? "Bone " : "Slot ") + AttachTargetName);
    if (AttachType & UsePos) add("UsePos");
    if (AttachType & FollowPos) add("FollowPos");
    if (AttachType & UseRot) add("UseRot");
    if (AttachType & FollowRot) add("FollowRot");
    return text;
}

}  // namespace VtSkel
