// A key-value store for the player on the server: favourites, search words, what is new in a shop. Each value has a
// type and a key within that type; EtcDataFormat.h describes the formats.
//
//     if (VtNetworkEtcData::HasLoadedValue(eEtcDataType::FavoriteItem, "20010")) ...
//     VtNetworkEtcData::RequestSetEtcData(eEtcDataType::FavoriteItem, "20010", "", onFinish);
//
// Loaded and written values are cached here until the next login. VtRequestEtcData.h loads them at login. The developer
// mode uses the device's preferences instead of the server.
#pragma once

#include "core/state/Singleton.h"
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
    using Values = Dict<std::string, std::string>;  // a type's values by key
    static constexpr size_t MaxLength = 1023;       // the longest value, in UTF-16 units

    static bool HasLoadedValue(eEtcDataType etcType, const std::string& key2);
    static std::optional<std::string> TryGetLoadedEtcData(eEtcDataType etcType, const std::string& key2);
    // All cached values of a type; null if the type never had any. Valid until the next change.
    static const Values* GetLoadedEtcDataByType(eEtcDataType etcType);

    // These functions start a request at once, and return a handle to await. They call `onFinish` at the end. The
    // Get functions pass null to it if they can't load the data. Values longer than MaxLength are not sent.

    static RoutineHandle RequestGetEtcData(std::vector<eEtcDataType> types);
    static RoutineHandle RequestGetEtcData(eEtcDataType etcType, Callback<const VtEtcDataResultGroup*> onFinish);
    // Gets one value, from the cache if possible. The value is empty if the server has none.
    static RoutineHandle RequestGetEtcData(eEtcDataType etcType, const std::string& key2,
                                           Callback<const VtEtcDataResultData*> onFinish);
    static RoutineHandle RequestSetEtcData(eEtcDataType etcType, const std::string& key2, const std::string& value,
                                           Callback<> onFinish = {});
    static RoutineHandle RequestSetEtcDatas(eEtcDataType etcType, const Values& key2Values, Callback<> onFinish = {});
    // Replaces all of the type's values on the server. In the cache, only adds or updates the new values; old values
    // with other keys stay there.
    static RoutineHandle RequestReplaceEtcDatas(eEtcDataType etcType, const Values& key2Values,
                                                Callback<> onFinish = {});
    static RoutineHandle RequestRemoveEtcData(eEtcDataType etcType, const std::string& key2, Callback<> onFinish = {});
    // Removes the keys one after another.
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

    // In developer mode, the values are stored on the device instead of the server.
    bool LoadTypeFromDevice(eEtcDataType etcType, VtEtcDataResultGroup& group);
    bool LoadValueFromDevice(const std::string& key1, const std::string& key2);

    const std::string* Find(const std::string& key1, const std::string& key2) const;
    void SetValue(const std::string& key1, const std::string& key2, const std::string& value,
                  std::string_view debugName);
    void RemoveValue(const std::string& key1, const std::string& key2);

    Dict<std::string, Values> m_dic;
};
