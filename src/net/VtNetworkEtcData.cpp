/*
 * Keeps short texts under two keys, a type's name and a key2, in the cache m_dic, and in step with
 * the game server or, in the developer mode, with the device's settings. Requests to the server
 * run as routines, which wait for the reply, change the cache only if the result is SUCCESS, and
 * then call any onFinish they were given. The look-ups for loaded data read only the cache, so
 * they find nothing until a value has been loaded or set.
 */
#include "net/VtNetworkEtcData.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "core/text/VtUtilText.h"
#include "engine/base/Utf16.h"
#include "engine/device/Preferences.h"
#include "generated/net/session.h"
#include "net/VtNetwork.h"

DESCRIBE_EMPTY(VtNetworkEtcData, Component)

namespace {

using Values = VtNetworkEtcData::Values;

// A std::string can't be built from a null pointer, so a type without a name gives "", which
// IsAcceptable refuses as key1.
std::string NameOf(eEtcDataType etcType) {
    const char* name = TypeOf<eEtcDataType>().NameOf(int64_t(etcType));
    return name ? name : "";
}

bool IsOnServer() { return VtNetwork::Kind == eVtNetworkKind::Nimbo; }

// Whether a value can be stored under these keys. If not, a report says why. The report leaves out key2 and the value,
// which may be the player's own words.
bool IsAcceptable(const std::string& key1, const std::string& key2, const std::string& value,
                  std::string_view debugName) {
    const char* wrong = nullptr;
    // The first broken rule is the one reported. The length counts UTF-16 units, so a character
    // outside the Basic Multilingual Plane takes two, and a text of exactly MaxLength still
    // passes.
    if (key1.empty())
        wrong = "VtNetworkEtcData.SetValue [ key1 is null or empty ]";
    else if (key2.empty())
        wrong = "VtNetworkEtcData.SetValue [ key2 is null or empty ]";
    else if (Utf16Length(value) > VtNetworkEtcData::MaxLength)
        wrong = "VtNetworkEtcData.SetValue [ value.Length is bigger than 1024 ]";
    if (!wrong) return true;
    VtUtil::Crash_Exception(wrong, Format("debugName = {0}, key1 = {1}", debugName, key1), 2);
    return false;
}

Values OnlyAcceptable(const std::string& key1, const Values& values) {
    Values accepted = Values::Empty();
    for (const auto& [key2, value] : values)
        if (IsAcceptable(key1, key2, value, key1)) accepted.Set(key2, value);
    return accepted;
}

// A request's final result and its reply.
template <class RES>
struct Outcome {
    Ref_CmdResult cmdResult{};
    RES data;
};

// Sends a request and stores its result in `outcome`. The handler returns PassThrough, so that a failure shows no
// message.
template <class REQ>
RoutineHandle Send(const REQ& req, std::shared_ptr<Outcome<typename REQ::Reply>> outcome) {
    // The handler and the waiting routine share `outcome`, so the reply can still be read after
    // the handler has returned.
    return VtNetwork::RequestNimbo(req, [outcome](Ref_CmdResult cmdResult, typename REQ::Reply& data) {
        outcome->cmdResult = cmdResult;
        outcome->data = std::move(data);
        return eCommonResponse::PassThrough;
    });
}

template <class RES>
bool HasFailed(const Outcome<RES>& outcome, eEtcDataType etcType) {
    if (outcome.cmdResult == Ref_CmdResult::SUCCESS) return false;
    VtUtil::Crash_Exception(Format("VtNetworkEtcData {0} Failed", TypeOf<RES>().name),
                            Format("etcType = {0}, cmdResult = {1}", NameOf(etcType), int32_t(outcome.cmdResult)), 2);
    return true;
}

void Fill(SetEtcDatumReq& req, const Values& values) {
    // Takes the first pair only, so `values` must not be empty; RequestSetEtcData passes exactly
    // one pair. For a SetEtcDatumReq, overload resolution prefers this function to the template.
    req.key2 = values.begin()->first;
    req.val = values.begin()->second;
}
template <class REQ>
void Fill(REQ& req, const Values& values) {
    req.key2Values = Dict<Text, Text>::Empty();
    for (const auto& [key2, value] : values) req.key2Values.Set(key2, value);
}

// The developer mode stores the values in the device's settings.
namespace Settings {

// The prefix plus key1 names the index, and ValueName adds "_" and key2 for a value: "Pet" and "7"
// give entries ending in "Pet" and "Pet_7". Values already on a device are found only by these
// names.
const std::string PrefKey_VtNetworkEtcData = "_PrefKey_VtNetworkEtcData_";

std::string ValueName(const std::string& key1, const std::string& key2) {
    return PrefKey_VtNetworkEtcData + key1 + "_" + key2;
}

// Returns the key2 of each value that is stored under `key1`.
std::vector<std::string> ReadIndex(const std::string& key1) {
    return VtUtil::GetSplitListByString(Preferences::GetText(PrefKey_VtNetworkEtcData + key1), '|');
}

void WriteIndex(const std::string& key1, const std::vector<std::string>& keys) {
    if (keys.empty())
        Preferences::Delete(PrefKey_VtNetworkEtcData + key1);
    else
        Preferences::SetText(PrefKey_VtNetworkEtcData + key1, VtUtil::MergeStrings("|", keys));
}

void Write(const std::string& key1, const Values& values) {
    // Merges the new keys into the index: an index of a, b and new values for b, c give a, b, c.
    // Values under other keys stay.
    std::vector<std::string> index = ReadIndex(key1);
    for (const auto& [key2, value] : values) {
        if (std::find(index.begin(), index.end(), key2) == index.end()) index.push_back(key2);
        Preferences::SetText(ValueName(key1, key2), value);
    }
    WriteIndex(key1, index);
    Preferences::Flush();
}

void Remove(const std::string& key1, const std::string& key2) {
    std::vector<std::string> index = ReadIndex(key1);
    std::erase(index, key2);
    WriteIndex(key1, index);
    Preferences::Delete(ValueName(key1, key2));
    Preferences::Flush();
}

}  // namespace Settings

}  // namespace

const std::string* VtNetworkEtcData::Find(const std::string& key1, const std::string& key2) const {
    // The result points into m_dic, so copy the text if it must outlive a change to the cache.
    // Null means that nothing is loaded under these keys.
    const Values* values = m_dic.Find(key1);
    return values ? values->Find(key2) : nullptr;
}

void VtNetworkEtcData::SetValue(const std::string& key1, const std::string& key2, const std::string& value,
                                std::string_view debugName) {
    if (IsAcceptable(key1, key2, value, debugName)) m_dic[key1].Set(key2, value);
}

void VtNetworkEtcData::RemoveValue(const std::string& key1, const std::string& key2) {
    // The group of key1 stays in m_dic even when its last value goes, so GetLoadedEtcDataByType
    // then returns an empty group, not null.
    if (Values* values = m_dic.Find(key1)) values->Remove(key2);
}

bool VtNetworkEtcData::HasLoadedValue(eEtcDataType etcType, const std::string& key2) {
    // IsInstancing comes first, so that a mere look-up doesn't call Get while there is no store.
    // False can also mean that the value hasn't been loaded yet.
    return IsInstancing() && Get()->Find(NameOf(etcType), key2);
}

std::optional<std::string> VtNetworkEtcData::TryGetLoadedEtcData(eEtcDataType etcType, const std::string& key2) {
    const std::string* value = IsInstancing() ? Get()->Find(NameOf(etcType), key2) : nullptr;
    // Returns a copy, which later changes to the cache don't affect.
    return value ? std::optional(*value) : std::nullopt;
}

const Values* VtNetworkEtcData::GetLoadedEtcDataByType(eEtcDataType etcType) {
    return IsInstancing() ? Get()->m_dic.Find(NameOf(etcType)) : nullptr;
}

Routine VtNetworkEtcData::LoadTypes(std::vector<eEtcDataType> types) {
    auto outcome = std::make_shared<Outcome<GetEtcDataMapRes>>();
    GetEtcDataMapReq req;
    req.key1s = List<Text>::Empty();
    for (eEtcDataType type : types)
        if (Text name = NameOf(type); !req.key1s.Contains(name)) req.key1s.push_back(name);
    co_await Send(req, outcome);
    if (outcome->cmdResult != Ref_CmdResult::SUCCESS) {
        VtUtil::Crash_Exception("VtNetworkEtcData GetEtcDataMapRes Failed",
                                Format("cmdResult = {0}", int32_t(outcome->cmdResult)), 2);
        co_return;
    }
    for (const auto& [name, values] : outcome->data.userEtcDataMap)
        for (const UserEtcData& value : values) SetValue(value.key1, value.key2, value.val, "EtcDataMapReq");
}

Routine VtNetworkEtcData::LoadType(eEtcDataType etcType, Callback<const VtEtcDataResultGroup*> onFinish) {
    auto outcome = std::make_shared<Outcome<GetEtcDataRes>>();
    std::string key1 = NameOf(etcType);
    GetEtcDataReq req;
    req.key1 = key1;
    co_await Send(req, outcome);
    // Null tells the caller of a failure; a type without values gives an empty group instead.
    if (HasFailed(*outcome, etcType)) {
        onFinish(nullptr);
        co_return;
    }
    VtEtcDataResultGroup group;
    for (const UserEtcData& value : outcome->data.userEtcData) {
        SetValue(key1, value.key2, value.val, key1);
        group.m_datas.push_back({etcType, value.key2, value.val});
    }
    // `group` is a local variable, so the pointer is valid only during the call.
    onFinish(&group);
}

Routine VtNetworkEtcData::LoadValue(eEtcDataType etcType, std::string key2,
                                    Callback<const VtEtcDataResultData*> onFinish) {
    auto outcome = std::make_shared<Outcome<GetEtcDatumRes>>();
    std::string key1 = NameOf(etcType);
    GetEtcDatumReq req;
    req.key1 = key1;
    req.key2 = key2;
    co_await Send(req, outcome);
    if (HasFailed(*outcome, etcType)) {
        onFinish(nullptr);
        co_return;
    }
    // If the reply has no datum, Find can still return a value that was stored while the request
    // was under way; otherwise onFinish gets an empty text. Null is kept for a failed request.
    if (outcome->data.userEtcDatum) SetValue(key1, key2, outcome->data.userEtcDatum->val, key1);
    const std::string* value = Find(key1, key2);
    VtEtcDataResultData data{etcType, key2, value ? *value : ""};
    onFinish(&data);
}

bool VtNetworkEtcData::LoadValueFromDevice(const std::string& key1, const std::string& key2) {
    if (Find(key1, key2)) return true;
    if (!Preferences::Has(Settings::ValueName(key1, key2))) return false;
    SetValue(key1, key2, Preferences::GetText(Settings::ValueName(key1, key2)), key1);
    // SetValue refuses a text that is too long, so only a second look at the cache tells whether
    // the value was stored.
    return Find(key1, key2) != nullptr;
}

bool VtNetworkEtcData::LoadTypeFromDevice(eEtcDataType etcType, VtEtcDataResultGroup& group) {
    std::string key1 = NameOf(etcType);
    std::vector<std::string> index = Settings::ReadIndex(key1);
    // LoadValueFromDevice returns true only when the value is in the cache, so Find can be
    // dereferenced then. A key that fails to load is still listed, with an empty text.
    for (const std::string& key2 : index)
        group.m_datas.push_back({etcType, key2, LoadValueFromDevice(key1, key2) ? *Find(key1, key2) : ""});
    return !index.empty();
}

RoutineHandle VtNetworkEtcData::RequestGetEtcData(std::vector<eEtcDataType> types) {
    VtNetworkEtcData* store = Get();
    if (!store) return {};
    if (IsOnServer()) return store->Start(store->LoadTypes(std::move(types)));
    for (eEtcDataType type : types) {
        // Only the cache matters here, so the group is thrown away once LoadTypeFromDevice has
        // filled both.
        VtEtcDataResultGroup group;
        store->LoadTypeFromDevice(type, group);
    }
    return {};
}

RoutineHandle VtNetworkEtcData::RequestGetEtcData(eEtcDataType etcType,
                                                  Callback<const VtEtcDataResultGroup*> onFinish) {
    VtNetworkEtcData* store = Get();
    if (!store) return {};
    // Asks the server each time, even if the type is already loaded.
    if (IsOnServer()) return store->Start(store->LoadType(etcType, std::move(onFinish)));
    VtEtcDataResultGroup group;
    onFinish(store->LoadTypeFromDevice(etcType, group) ? &group : nullptr);
    return {};
}

RoutineHandle VtNetworkEtcData::RequestGetEtcData(eEtcDataType etcType, const std::string& key2,
                                                  Callback<const VtEtcDataResultData*> onFinish) {
    VtNetworkEtcData* store = Get();
    if (!store) return {};
    std::string key1 = NameOf(etcType);
    if (!IsOnServer()) store->LoadValueFromDevice(key1, key2);
    if (const std::string* value = store->Find(key1, key2)) {
        VtEtcDataResultData data{etcType, key2, *value};
        onFinish(&data);
    } else if (IsOnServer()) {
        // Reached only if the value isn't cached, so a loaded value costs no request. Here
        // onFinish runs after the reply; in the other branches it runs before this method returns.
        return store->Start(store->LoadValue(etcType, key2, std::move(onFinish)));
    } else {
        onFinish(nullptr);
    }
    return {};
}

template <class REQ>
Routine VtNetworkEtcData::Write(eEtcDataType etcType, Values key2Values, Callback<> onFinish) {
    std::string key1 = NameOf(etcType);
    if (IsOnServer()) {
        auto outcome = std::make_shared<Outcome<typename REQ::Reply>>();
        REQ req;
        req.key1 = key1;
        Fill(req, key2Values);
        co_await Send(req, outcome);
        // With the values cleared, the loop below stores nothing, so a failed write leaves the
        // cache as it was. onFinish still runs, and isn't told of the failure.
        if (HasFailed(*outcome, etcType)) key2Values.clear();
    } else {
        Settings::Write(key1, key2Values);
    }
    for (const auto& [key2, value] : key2Values) SetValue(key1, key2, value, key1);
    onFinish();
}

RoutineHandle VtNetworkEtcData::RequestSetEtcData(eEtcDataType etcType, const std::string& key2,
                                                  const std::string& value, Callback<> onFinish) {
    VtNetworkEtcData* store = Get();
    if (!store) return {};
    // The check comes before the routine starts, because Write puts its values into the request or
    // the device's settings unchecked. After a refusal onFinish still runs, so the caller isn't
    // left waiting.
    if (!IsAcceptable(NameOf(etcType), key2, value, NameOf(etcType))) {
        onFinish();
        return {};
    }
    return store->Start(store->Write<SetEtcDatumReq>(etcType, {{key2, value}}, std::move(onFinish)));
}

RoutineHandle VtNetworkEtcData::RequestSetEtcDatas(eEtcDataType etcType, const Values& key2Values,
                                                   Callback<> onFinish) {
    VtNetworkEtcData* store = Get();
    if (!store) return {};
    // Refused values drop out one by one, and the rest go into one request. If none are left, the
    // server still gets a request without values.
    Values accepted = OnlyAcceptable(NameOf(etcType), key2Values);
    return store->Start(store->Write<SetEtcDataReq>(etcType, std::move(accepted), std::move(onFinish)));
}

RoutineHandle VtNetworkEtcData::RequestReplaceEtcDatas(eEtcDataType etcType, const Values& key2Values,
                                                       Callback<> onFinish) {
    VtNetworkEtcData* store = Get();
    if (!store) return {};
    Values accepted = OnlyAcceptable(NameOf(etcType), key2Values);
    return store->Start(store->Write<ReplaceEtcDataReq>(etcType, std::move(accepted), std::move(onFinish)));
}

Routine VtNetworkEtcData::Remove(eEtcDataType etcType, std::string key2, Callback<> onFinish) {
    std::string key1 = NameOf(etcType);
    bool isRemoved = true;
    if (IsOnServer()) {
        auto outcome = std::make_shared<Outcome<RemoveEtcDataRes>>();
        RemoveEtcDataReq req;
        req.key1 = key1;
        req.key2 = key2;
        co_await Send(req, outcome);
        // The cached value goes only after the server has confirmed the removal, so after a
        // failure the cache still has what the player stored.
        isRemoved = !HasFailed(*outcome, etcType);
    } else {
        Settings::Remove(key1, key2);
    }
    if (isRemoved) RemoveValue(key1, key2);
    onFinish();
}

RoutineHandle VtNetworkEtcData::RequestRemoveEtcData(eEtcDataType etcType, const std::string& key2,
                                                     Callback<> onFinish) {
    VtNetworkEtcData* store = Get();
    return store ? store->Start(store->Remove(etcType, key2, std::move(onFinish))) : RoutineHandle();
}

Routine VtNetworkEtcData::RemoveList(eEtcDataType etcType, std::vector<std::string> key2List, Callback<> onFinish) {
    // Removes the keys one after another, so three keys mean three requests to the server. Remove
    // reports a failure, which doesn't stop the rest. The empty callback leaves onFinish for a
    // single call at the end, even if the list is empty.
    for (const std::string& key2 : key2List) co_await Remove(etcType, key2, {});
    onFinish();
}

RoutineHandle VtNetworkEtcData::RequestRemoveEtcDataList(eEtcDataType etcType, const std::vector<std::string>& key2List,
                                                         Callback<> onFinish) {
    VtNetworkEtcData* store = Get();
    // RemoveList has its own copy of the list, so the caller's may go away before the routine
    // ends.
    return store ? store->Start(store->RemoveList(etcType, key2List, std::move(onFinish))) : RoutineHandle();
}
