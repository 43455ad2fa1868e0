// Small texts that the game keeps for the player on the server, which only stores them: favourites, searched words,
// what in a shop is new. Each lies under a type and a key of that type's own; EtcDataFormat.h tells what they say.
//
//     if (VtNetworkEtcData::HasLoadedValue(eEtcDataType::FavoriteItem, "20010")) ...
//     VtNetworkEtcData::RequestSetEtcData(eEtcDataType::FavoriteItem, "20010", "", onFinish);
//
// What was loaded (VtRequestEtcData.h does so at login) or written is remembered here, until the game is cleared for
// the next login. In the developer mode the device's settings stand in for the server.
#pragma once

#include "core/Singleton.h"
#include "generated/enums/eEtcDataType.h"

struct VtEtcDataResultData {
    eEtcDataType m_type{};
    std::string m_key;
    std::string m_val;
};
struct VtEtcDataResultGroup {
    std::vector<VtEtcDataResultData> m_datas;
};

class VtNetworkEtcData final : public VtSingleton<VtNetworkEtcData> {
    CLASS_TYPE(VtNetworkEtcData)

public:
    using Values = Dict<std::string, std::string>;  // by key
    static constexpr size_t MaxLength = 1023;       // of a value, in UTF-16 units

    // ---- What is known already

    static bool HasLoadedValue(eEtcDataType etcType, const std::string& key2);
    static std::optional<std::string> TryGetLoadedEtcData(eEtcDataType etcType, const std::string& key2);
    // All of a type; null when none was ever there. Valid until the next change.
    static const Values* GetLoadedEtcDataByType(eEtcDataType etcType);

    // ---- Requests. They start at once, several may be on their way, and one can wait for each. The callback comes
    // once, when a request is over; what couldn't be loaded is null. Values that are too long are not sent.

    static RoutineHandle RequestGetEtcData(std::vector<eEtcDataType> types);
    static RoutineHandle RequestGetEtcData(eEtcDataType etcType, Callback<const VtEtcDataResultGroup*> onFinish);
    // One value. Asks nobody when it is known. The empty text when the server has none.
    static RoutineHandle RequestGetEtcData(eEtcDataType etcType, const std::string& key2,
                                           Callback<const VtEtcDataResultData*> onFinish);
    static RoutineHandle RequestSetEtcData(eEtcDataType etcType, const std::string& key2, const std::string& value,
                                           Callback<> onFinish = {});
    static RoutineHandle RequestSetEtcDatas(eEtcDataType etcType, const Values& key2Values, Callback<> onFinish = {});
    // The server forgets the type's other values.
    static RoutineHandle RequestReplaceEtcDatas(eEtcDataType etcType, const Values& key2Values,
                                                Callback<> onFinish = {});
    static RoutineHandle RequestRemoveEtcData(eEtcDataType etcType, const std::string& key2, Callback<> onFinish = {});
    // One after another.
    static RoutineHandle RequestRemoveEtcDataList(eEtcDataType etcType, const std::vector<std::string>& key2List,
                                                  Callback<> onFinish = {});

private:
    Routine LoadTypes(std::vector<eEtcDataType> types);
    Routine LoadType(eEtcDataType etcType, Callback<const VtEtcDataResultGroup*> onFinish);
    Routine LoadValue(eEtcDataType etcType, std::string key2, Callback<const VtEtcDataResultData*> onFinish);
    template <class REQ>
    Routine Write(eEtcDataType etcType, Values key2Values, Callback<> onFinish);
    Routine Remove(eEtcDataType etcType, std::string key2, Callback<> onFinish);
    Routine RemoveList(eEtcDataType etcType, std::vector<std::string> key2List, Callback<> onFinish);

    // The developer mode's ways.
    bool LoadTypeFromDevice(eEtcDataType etcType, VtEtcDataResultGroup& group);
    bool LoadValueFromDevice(const std::string& key1, const std::string& key2);

    const std::string* Find(const std::string& key1, const std::string& key2) const;
    void SetValue(const std::string& key1, const std::string& key2, const std::string& value,
                  std::string_view debugName);
    void RemoveValue(const std::string& key1, const std::string& key2);

    Dict<std::string, Values> m_dic;
};
