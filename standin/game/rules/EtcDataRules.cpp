// Small texts that the game stores for a player. Each text has two keys. The server doesn't interpret the texts.
#include "generated/net/session.h"
#include "standin/game/Checks.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

// The stored dictionaries hold only the two keys and the value, so the player's id is added from
// the context whenever a record is made for a reply.
UserEtcData MakeRecord(const RequestContext& context, const Text& key1, const Text& key2, const Text& value) {
    UserEtcData record;
    record.playerId = context.player.playerId;
    record.key1 = key1;
    record.key2 = key2;
    record.val = value;
    return record;
}

// Serves both GetEtcDataMap and GetEtcData. A key1 that has nothing stored gives an empty list and
// no refusal, but an empty key1 fails the Require.
List<UserEtcData> MakeRecords(const RequestContext& context, const Text& key1) {
    Require(!key1.empty());
    List<UserEtcData> records = List<UserEtcData>::Empty();
    if (const Dict<Text, Text>* values = context.player.etcData.Find(key1))
        for (const auto& [key2, value] : *values) records.push_back(MakeRecord(context, key1, key2, value));
    return records;
}

GetEtcDataMapRes GetEtcDataMap(RequestContext& context, const GetEtcDataMapReq& req) {
    Require(!req.key1s.IsNone());
    GetEtcDataMapRes res;
    res.userEtcDataMap = Dict<Text, List<UserEtcData>>::Empty();
    // Each requested key1 gets an entry in the reply, with an empty list if nothing is stored. One
    // empty key1 fails the whole request, because MakeRecords requires a key.
    for (const Text& key1 : req.key1s) res.userEtcDataMap.Set(key1, MakeRecords(context, key1));
    return res;
}

GetEtcDataRes GetEtcData(RequestContext& context, const GetEtcDataReq& req) {
    GetEtcDataRes res;
    res.userEtcData = MakeRecords(context, req.key1);
    return res;
}

GetEtcDatumRes GetEtcDatum(RequestContext& context, const GetEtcDatumReq& req) {
    Require(!req.key1.empty() && !req.key2.IsNone());
    GetEtcDatumRes res;
    const Dict<Text, Text>* values = context.player.etcData.Find(req.key1);
    // Either key may be unknown. Then userEtcDatum stays unset, and the request still succeeds.
    if (const Text* value = values ? values->Find(req.key2) : nullptr)
        res.userEtcDatum = MakeRecord(context, req.key1, req.key2, *value);
    return res;
}

size_t CountBytes(const Dict<Text, Text>& values) {
    size_t bytes = 0;
    for (const auto& [key2, value] : values) bytes += key2.size() + value.size();
    return bytes;
}

// Limits the total size of a player's texts, because each save of the player's file writes all of them.
void RequireRoom(const RequestContext& context, size_t bytes) {
    constexpr size_t mostBytes = 1 << 20;
    // On entry, bytes is the size of the new texts, and the loop adds everything that is stored.
    // Texts that the request would overwrite count too, so the sum is an upper limit. With
    // 1,000,000 bytes stored, a request of 48,576 bytes just fits into the 1,048,576.
    for (const auto& [key1, values] : context.player.etcData) bytes += key1.size() + CountBytes(values);
    RefuseUnless(bytes <= mostBytes, Ref_CmdResult::MAX_COUNT_OVER);
}

SetEtcDatumRes SetEtcDatum(RequestContext& context, const SetEtcDatumReq& req) {
    Require(!req.key1.empty() && !req.key2.IsNone() && !req.val.IsNone());
    // The check comes before the write, so a refusal leaves the stored texts as they were.
    RequireRoom(context, req.key1.size() + req.key2.size() + req.val.size());
    context.player.etcData[req.key1].Set(req.key2, req.val);
    return {};
}

SetEtcDataRes SetEtcData(RequestContext& context, const SetEtcDataReq& req) {
    Require(!req.key1.empty() && !req.key2Values.IsNone());
    RequireRoom(context, req.key1.size() + CountBytes(req.key2Values));
    // Merges the texts into the group: a key2 that the request doesn't name keeps its value.
    // ReplaceEtcData drops such texts instead.
    for (const auto& [key2, value] : req.key2Values) context.player.etcData[req.key1].Set(key2, value);
    return {};
}

ReplaceEtcDataRes ReplaceEtcData(RequestContext& context, const ReplaceEtcDataReq& req) {
    Require(!req.key1.empty() && !req.key2Values.IsNone());
    RequireRoom(context, req.key1.size() + CountBytes(req.key2Values));
    // The whole group is exchanged, so an empty key2Values leaves key1 with no texts.
    context.player.etcData.Set(req.key1, req.key2Values);
    return {};
}

RemoveEtcDataRes RemoveEtcData(RequestContext& context, const RemoveEtcDataReq& req) {
    Require(!req.key1.empty() && !req.key2.IsNone());
    // An unknown key1 is no error. The group stays even when its last text goes, so its key1 still
    // counts in RequireRoom.
    if (Dict<Text, Text>* values = context.player.etcData.Find(req.key1)) values->Remove(req.key2);
    return {};
}

const Rules rules{GetEtcDataMap, GetEtcData, GetEtcDatum, SetEtcDatum, SetEtcData, ReplaceEtcData, RemoveEtcData};

}  // namespace
