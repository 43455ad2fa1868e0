/*
 * Keeps the deeds in memory, with the next one due at the end of the list, where it can be removed
 * without moving the others. Changes reach the file only through Save.
 */
#include "standin/game/Deeds.h"

#include "standin/game/RecordFile.h"

DESCRIBE(Deed, void, FIELD(time), FIELD(playerId), FIELD(address), FIELD(request))

Deeds::Deeds(std::string path) : path(std::move(path)) {
    // The parameter `path` has been moved from, so the member must be named explicitly.
    ReadRecordFile(this->path, TypeOf<List<Deed>>(), &deeds);
    // The deeds may be out of order if MakeUpForSetBack has changed their times.
    std::ranges::stable_sort(deeds, std::greater(), &Deed::time);
}

void Deeds::Add(Deed deed) {
    // A new deed goes in front of those with the same time. As deeds are taken from the end, equal
    // times are handled in the order of adding.
    const auto sooner = std::ranges::find_if(deeds, [&](const Deed& other) { return other.time <= deed.time; });
    deeds.insert(sooner, std::move(deed));
    hasChanged = true;
}

std::optional<Deed> Deeds::TakeDue(Date now) {
    if (deeds.empty() || deeds.back().time > now.ToUnixMilliseconds()) return std::nullopt;
    Deed next = std::move(deeds.back());
    deeds.pop_back();
    hasChanged = true;
    return next;
}

void Deeds::Save() {
    // If writing fails, `hasChanged` stays true and the next Save tries again.
    if (hasChanged) hasChanged = !WriteRecordFile(path, TypeOf<List<Deed>>(), &deeds);
}
