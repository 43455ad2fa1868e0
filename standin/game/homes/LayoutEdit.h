// Applies a layout edit to copies of a home and its stock, so that a refused edit changes nothing. The objects'
// positions aren't checked here: the callers use CheckPlaces for that.
#pragma once
#include <map>
#include <set>

#include "generated/net/field.h"

struct DBC_ItemData;
enum class Ref_PriceType : int32_t;

// How many servings a new dish has, or how many harvests a new tree gives before it vanishes.
int32_t GetInitialCount(const DBC_ItemData& item);

class LayoutEdit {
public:
    using Counts = Dict<int32_t, int32_t>;  // by item id

    // Throws a Refusal if the request is malformed, or uses more items than there are.
    LayoutEdit(const FieldEditReq& req, List<UserZone> zones, List<UserFieldObject> objects, Counts stock);

    // The home and the stock after the edit. An item that is used up stays in the stock with a count of 0.
    List<UserZone> zones;
    List<UserFieldObject> objects;
    Counts stock;
    // What has changed.
    ModifiedInfo<int64_t, UserFieldObject> changedObjects;
    List<ZoneSkinInfo> changedSkins;  // a wall or floor that is now bare has skinItemId 0
    std::map<Ref_PriceType, int64_t> proceeds;
    Counts stored, sold;
    // The removed dishes that guests have eaten from. Such dishes are thrown away, not stored or sold.
    std::vector<UserFieldObject> cleared;

private:
    enum class Exit { Store, Sell };

    void TakeOff(int64_t objectId, Exit exit);
    void TakeOff(const ZoneSkinInfo& skin, Exit exit);
    void Leave(int32_t itemId, int32_t count, Exit exit);
    void Take(int32_t itemId, int32_t count);
    void SellFromStock(int32_t itemId, int32_t count);
    void Deploy(const List<UserFieldObjectEx>& entries);
    void Move(const UserFieldObjectEx& entry);
    void Place(UserFieldObject& object, const UserFieldObjectEx& entry);
    void PutOn(const ZoneSkinInfo& skin);
    void SettleStacks();

    UserZone* FindZone(int32_t zoneSeq);
    UserFieldObject& RequireObject(int64_t objectId);
    int32_t& RequireSkinSlot(const ZoneSkinInfo& skin);
    void ReportSkin(ZoneSkinInfo skin, int32_t itemId);

    int32_t fieldSeq;
    Dict<int64_t, UserFieldObject> byId;  // objects of all fields
    std::map<int64_t, int64_t> newIds;    // by client key
    std::set<int64_t> placed;             // deployed or moved
};
