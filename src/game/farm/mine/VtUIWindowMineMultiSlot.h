// The production slots of an object such as the mine: the bought ones and the next one for sale. To produce something,
// the player drags it from VtUIWindowFarmingBottomList into a slot.
#pragma once

#include "game/farm/CDFarm.h"
#include "ui/window/VtUIWindow.h"

class Collider;
class Template;
class VtFieldDepthChecker;
class VtObjectHandler;
class VtPlacementObject;
class VtUIPanelMineSlot;
enum class eVtInputEvent : int32_t;
struct DBC_FarmSlotData;
struct FarmingSlotData;

class VtUIWindowMineMultiSlot final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMineMultiSlot)

public:
    // Opens the window for an object. If isPass is true, the list under the slots isn't updated.
    void ShowMineMultSlot(VtPlacementObject& placementObject, bool isPass);
    // UpdateMineSlot updates the slots and their production orders. UpdateSlot updates only the orders.
    void UpdateMineSlot(bool isPass);
    void UpdateSlot(bool isPass);
    // Offers products in the list below the slots. Does nothing if the list already shows products.
    void OfferSeeds();

    // Shows the dragged seed or potion in the slot under the finger. Returns false if the slot doesn't accept it.
    bool CheckCollider(const std::vector<Ref<Collider>>& touched, const FarmingSlotData& slotData);
    void UpdateAmpouleState(const CDFarm& farm);
    void HarvestFarmData(CDFarm& harvestFarm, const glm::vec3& worldPos);
    void OnPlayNewSlotOpenEffect(int32_t slotIndex);

    void OnShowActionFinish() override;
    void OnHideBefore() override;
    void OnButton_Close();

    // Set by the layout. m_slotCollider2D has one collider for each slot, in the same order as m_mineSlots.
    Ref<VtUISubState> m_subState;
    List<Ref<VtUIPanelMineSlot>> m_mineSlots;
    List<Ref<Collider>> m_slotCollider2D;
    Ref<VtObjectHandler> m_objectHandler;  // FocusCamera makes the object fill this area
    Ref<Template> m_mineProductionSound, m_seaShellProductionSound;

    int64_t fieldObject_uniqueKey = 0;         // of the object with the slots; 0 while the window is hidden
    std::shared_ptr<CDFarm> m_useAmpouleFarm;  // the production order that gets the dragged potion

private:
    using Orders = std::vector<std::shared_ptr<CDFarm>>;

    void OnEnabled() override;
    void OnDisabled() override;
    void OnInputEvent(eVtInputEvent event, VtFieldDepthChecker* touched);
    void UpdateBottomList(const Orders& orders);
    bool DropSeed(size_t slot, const FarmingSlotData& seed, bool hasJustEntered);
    void ListenTo(const std::shared_ptr<CDFarm>& order);
    void StopListening();
    void OnFarmStatusChanged(const CDFarm* order, CDFarm::eStatus prev, CDFarm::eStatus curr);
    void FocusCamera();

    Ref<VtPlacementObject> m_placementObj;
    Row<DBC_FarmSlotData> m_currFarmSlotData = nullptr;
    size_t m_slotSize = 0;       // how many slots are shown
    Ref<Collider> m_currObject;  // the slot under the finger at the last movement, or null
    Orders listenedTo;
    bool isCameraFocused = false;
};
