/*
 * Keeps a list of handlers with their object names, and finds the one that an event names. The
 * list follows OnEnabled and OnDisabled. SetText turns the name of a game string into the label's
 * text.
 */
#include "game/field/skeletons/VtUISkelEventHandler.h"

#include "core/text/VtEnum.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Node.h"
#include "engine/ui/Label.h"
#include "generated/enums/Ref_GameString.h"

DESCRIBE(VtUISkelEventHandler, Component, FIELD(targetObject), FIELD(text))

namespace {

using Entry = std::pair<std::string, Ref<VtUISkelEventHandler>>;

std::vector<Entry>& msHandlerDic() {
    // The list is never destroyed, so handlers that are disabled while the program exits can still
    // use it.
    static auto& all = *new std::vector<Entry>;
    return all;
}

}  // namespace

void VtUISkelEventHandler::AddHandler(VtUISkelEventHandler& handler) {
    // The name is copied, so renaming the object later doesn't change the name by which its
    // handler is found.
    msHandlerDic().emplace_back(handler.GetNode().name, handler);
}

void VtUISkelEventHandler::RemoveHandler(VtUISkelEventHandler& handler) {
    std::erase_if(msHandlerDic(), [&](const Entry& entry) { return !entry.second || entry.second == &handler; });
}

VtUISkelEventHandler* VtUISkelEventHandler::GetHandler(const std::string& handlerName) {
    for (auto entry = msHandlerDic().rbegin(); entry != msHandlerDic().rend(); ++entry)
        if (entry->first == handlerName && entry->second) return entry->second.Get();
    return nullptr;
}

std::vector<Ref<VtUISkelEventHandler>> VtUISkelEventHandler::GetHandlerAll() {
    std::vector<Ref<VtUISkelEventHandler>> all;
    for (const Entry& entry : msHandlerDic()) all.push_back(entry.second);
    return all;
}

bool VtUISkelEventHandler::SetText(std::string_view stringEnum) {
    const Ref_GameString id = VtEnum::Ref_GameString_GetValue(stringEnum);
    // Max means that no game string has this name.
    if (!text || id == Ref_GameString::Max) return false;
    const std::string shown = text->GetText();
    text->SetText(VtString::Get(id, ""));  // "" replaces the placeholder for the player's name
    return text->GetText() != shown;
}
