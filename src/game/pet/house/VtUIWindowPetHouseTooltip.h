// The small menu that opens when the player taps a pet. Its buttons lock or unlock the pet, take it along, put it into
// the house, feed it or let it go.
#pragma once

#include "game/player/SharedContext.h"
#include "ui/common/VtUIWindowToolTip.h"

class CDPet;
class Sprite;
class VtUIChildWidgetAlign;

// Flags for the buttons of a pet's menu, and useful combinations. The button for the pet's details is always there.
enum class eVtUIPetTooltipOption : int32_t {
    Info = 1,
    Protection = 2,  // lock and unlock
    House = 4,       // put the pet into the house
    Send = 8,
    Equip = 16,  // take the pet along
    Feeding = 32,
    Tooltip_Send = Protection | Send,
    Tooltip_House = Protection | House | Send,
    Tooltip_PetCatch = Protection | Send | Equip,
    Tooltip_AirBalloon = Feeding,
    Tooltip_Equip = Protection | Send | Equip | Feeding
};

class CDPetHouseTooltip final : public Context, public SharedContext<CDPetHouseTooltip> {
    CLASS_TYPE(CDPetHouseTooltip)

public:
    OBSERVABLE(bool, IsShowInfo, true)
    OBSERVABLE(bool, IsShowProtection, false)
    OBSERVABLE(bool, IsShowHouse, false)
    OBSERVABLE(bool, IsShowSend, false)
    OBSERVABLE(bool, IsShowEquip, false)
    OBSERVABLE(bool, IsShowFeeding, false)
    OBSERVABLE(bool, IsLock, false)
    OBSERVABLE(Text, LockText, "")
};

class VtUIWindowPetHouseTooltip final : public VtUIWindowToolTip {
    CLASS_TYPE(VtUIWindowPetHouseTooltip)

public:
    void ShowTooltipInfo(std::shared_ptr<CDPet> cdPet, Node& followTrans, eVtUITooltipOption option, Pivot pivot,
                         eVtUIPetTooltipOption petOption);
    // Shows the menu beside a pet's picture in a window.
    static void ShowOnPet(std::shared_ptr<CDPet> cdPet, Node& picture, eVtUIPetTooltipOption petOption);
    void CloseTooltoip() { CloseWindow(); }

    void OnShowAfter() override;
    void OnHideBefore() override;

    void OnButton_Equip();
    void OnButton_Storage();
    void OnButton_Send();  // does nothing if the pet is locked
    void OnButton_Info();
    void OnButton_Lock();
    void OnButton_Feeding();

    // Set by the layout.
    Ref<VtUIChildWidgetAlign> m_align;  // arranges the buttons
    Ref<Node> Body;                     // stands beside the pet
    Ref<Sprite> Tail;                   // points at the pet

private:
    void OnEnabled() override;
    void OnDisabled() override;
    // Places the menu to the right of the pet, or to the left if there is no space on the right.
    void StandBesidePet();
    void PointTailAt(const glm::vec3& pet, float side);  // side: 1 if the menu is to the pet's right, else -1
    void SetEquip(const CDPet& pet);
    void SetStorage(const CDPet& pet);
    // A touch outside the menu closes it.
    void OnClickEvent(Node& touched);
    void OnDragEvent(Node& touched, glm::vec2) { OnClickEvent(touched); }

    std::shared_ptr<CDPet> mPet;  // null while the menu is hidden
};
