// One slot of VtUIWindowMineMultiSlot. A slot is locked, empty, or has a waiting, running or finished order.
#pragma once

#include "data/store/Row.h"
#include "engine/ui/Binding.h"
#include "generated/enums/Type_AtlasType.h"

class CDFarm;
class UIWidget;
class VtPlacementObject;
class VtUIEffectHandler;
class VtUISubState;
enum class eVtUISubState : int32_t;
struct DBC_FarmData;
struct DBC_FarmSlotData;

class CDMineSlot final : public Context {
    CLASS_TYPE(CDMineSlot)

public:
    // Show the icon of a production order. Return false if there is no order.
    bool SetMineSlotData(Row<DBC_FarmData> dbcFarmData);
    bool SetMinSlotFarmData(const CDFarm* cdFarm);  // shows the product if the order is finished

    OBSERVABLE(bool, IsUsingAmpoule, false)
    OBSERVABLE(Text, AmpouleIconName, "")
    OBSERVABLE(bool, IsOpenedSlot, false)    // the slot has been bought
    OBSERVABLE(bool, IsEnableButton, false)  // the slot can be bought now
    OBSERVABLE(Text, SlotIconName, "")
    OBSERVABLE(Type_AtlasType, SlotIconAtalsType, Type_AtlasType())

private:
    void SetIcon(Type_AtlasType atlas, const Text& name);
};

class VtUIPanelMineSlot final : public ContextHolder {
    CLASS_TYPE(VtUIPanelMineSlot)

public:
    // `dbcFarmSlotData` is the upgrade that adds this slot to the object.
    void SetMineSlot(bool isOpened, bool isEnable, Row<DBC_FarmSlotData> dbcFarmSlotData);
    // Shows the slot's production order, or an empty slot for null.
    void SetMineSlotFarmData(std::shared_ptr<CDFarm> cdFarm, VtPlacementObject* placementObj);
    // Shows the order that the player has just placed, until the server answers.
    void SetMineSlotData(Row<DBC_FarmData> dbcFarmData);
    void PlaySlotOpenEffect();

    void OnButton_Slot();
    void OnButton_OpenSlot();

    const std::shared_ptr<CDFarm>& farm() const { return m_farm; }
    Row<DBC_FarmData> dbcFarmData() const { return m_dbcFarmData; }
    bool IsTaken() const { return m_farm || m_dbcFarmData; }
    CDMineSlot& Slot() const { return *m_cdMineSlot; }

    // Set by the layout.
    Ref<VtUISubState> m_subState;
    Ref<Node> m_progressPos;
    Ref<UIWidget> m_widgetSlotInfo;
    Ref<VtUIEffectHandler> m_completeEffect, m_slotOpenEffect;

private:
    void UpdateSlotState();
    void SetState(eVtUISubState state);
    bool IsInProduction() const;
    static Routine _ExpandMineslot(int64_t objectKey);

    const std::shared_ptr<CDMineSlot> m_cdMineSlot = std::make_shared<CDMineSlot>();
    Ref<VtPlacementObject> m_placementObj;
    Row<DBC_FarmSlotData> m_dbcFarmSlotData = nullptr;
    std::shared_ptr<CDFarm> m_farm;
    Row<DBC_FarmData> m_dbcFarmData = nullptr;
    std::optional<eVtUISubState> shownState;
};
