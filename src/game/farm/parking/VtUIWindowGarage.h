// Lists the cars in the bag. A tap parks a car on the home's parking spot, and the old car goes back into the bag.
#pragma once

#include "game/farm/parking/VtUIWindowSpotList.h"

struct FieldEditRes;
struct RES_FIELD_EDIT;

class VtUIWindowGarage final : public VtUIWindowSpotList {
    CLASS_TYPE(VtUIWindowGarage)

public:
    void OnShowBefore() override { UpdateGarageItemList(); }
    void UpdateGarageItemList();
    static bool IsCarItem(Row<DBC_ItemData> item);

    static void RequestEditParkingObject(int32_t itemId);
    // Parks the car that `uniqueKey` identifies. The car must already stand on the field.
    static void RequestChangeParkingObject(int64_t uniqueKey);

private:
    bool IsOnSpot(int32_t itemId) const override;
    void RequestEdit(int32_t itemId) override { RequestEditParkingObject(itemId); }
    void RequestChange(int64_t placedKey) override { RequestChangeParkingObject(placedKey); }

    static Routine _EditParkingObject(int32_t fieldKey, std::shared_ptr<CDFieldObject> car);
    static eCommonResponse OnRes_EditParkingObject_Nimbo(Ref_CmdResult cmdResult, FieldEditRes& data);
    static eCommonResponse OnRes_EditParkingObject_Client(Ref_CmdResult cmdResult, RES_FIELD_EDIT& data);
    template <class Reply>
    static eCommonResponse ApplyReply(Ref_CmdResult cmdResult, const Reply& data);
};

class VtUILayoutGarageSlot final : public VtUILayoutSpotSlot {
    CLASS_TYPE(VtUILayoutGarageSlot)
};
