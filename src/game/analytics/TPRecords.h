// Records that describe a player's action for an analytics report. A window or the handler of the server's reply fills
// the record and passes it to TallyPlayManager. Some records also keep the player's old values, because the reply
// overwrites them.
#pragma once

#include "engine/base/Containers.h"
#include "engine/base/Type.h"

struct BuffValueInfo;
struct CharChangeEquipRes;
struct CharChangePartRes;
struct UnequipAllAvatarEquipedItemRes;

// One purchase in a shop.
struct TPShopBuyInfo {
    int32_t shopTabId = 0;
    int64_t totalPrice = 0;  // as the shop window computed it
    int32_t setId = 0;       // the set that was bought, or 0
    bool isSelectAll = false;
    List<int32_t> setItemIndexList;
    int32_t goodsId = 0;
    int32_t goodsCount = 0;
    RECORD_TYPE(TPShopBuyInfo)
};

// Items that the player crafts, or an upgrade that the player starts.
struct TPCraftInfo {
    int32_t itemId = 0;
    int32_t itemCount = 0;
    // The item id of the workbench or of the recipe. 0 for a public workbench.
    int32_t craftObjItemId = 0;
    Dict<int32_t, int32_t> materialItemID_CountDic;
    RECORD_TYPE(TPCraftInfo)
};

// The items that the player has placed, removed and sold in one rearrangement of the home.
struct TPFieldEditInfo {
    Dict<int32_t, int32_t> sellItemID_CountDic;
    List<int32_t> remove_ItemIdList;
    List<int32_t> add_ItemIdList;
    RECORD_TYPE(TPFieldEditInfo)
};

struct PartsIDPair {
    int32_t oldCharPartsId = 0, newCharPartsId = 0;
};
struct ItemIDPair {
    int32_t oldItemId = 0, newItemId = 0;  // 0 if nothing is worn
};
struct ValuePair {
    int32_t beforeValue = 0, afterValue = 0;
};

// The parts of the avatar that a reply changes.
struct TPCharPartsModifiedInfo {
    // Call this before the reply is applied, because it compares the reply with the avatar's present parts.
    void SetByDB(const CharChangePartRes& res);

    Dict<int32_t, PartsIDPair> partsType_PartsIdDic;  // by Type_CharPartType
};

// The clothes that the player has changed or sold, according to a reply.
struct TPEquipItemModifiedInfo {
    // Call this before the reply is applied. Afterwards, the player may no longer have the items that this function
    // looks up.
    void SetByDB(const CharChangeEquipRes& res);
    void SetByDB(const UnequipAllAvatarEquipedItemRes& res);

    std::vector<ItemIDPair> equipChangeItemIdList;
    std::vector<int32_t> sellItemIdList;
};

// The player's buffs before and after a change.
struct TPBuffModifiedInfo {
    void SetModifiedInfo(const std::vector<BuffValueInfo>& beforeBuffValueInfoList,
                         const std::vector<BuffValueInfo>& afterBuffValueInfoList);

    // The keys are the descriptions of the buffs. If a description contains the buff's value, the old and the new value
    // have separate entries.
    Dict<std::string, ValuePair> buffDesc_ValuePairDic;
};
