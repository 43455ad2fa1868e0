// A cell of the preset window. It shows one of the player's avatars, or a locked slot that the player can buy.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class Button;
class CDAvatar;
class CDChar;
class Label;
class Sprite;
class VtObjectHandler;
enum class eVtIndicatorOption : int32_t;

// The widgets for one of an avatar's buffs.
struct AvataBuffInfo {
    Ref<Node> BuffOn, BuffOff;
    Ref<Sprite> Icon_Buff;
    Ref<Label> Label_Value;
    RECORD_TYPE(AvataBuffInfo)
};

class VtUILayoutAvatarPresetSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutAvatarPresetSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        explicit SlotData(std::shared_ptr<CDAvatar> avatar) : Avatar(std::move(avatar)) {}
        bool IsLock() const { return !Avatar; }
        std::shared_ptr<CDAvatar> Avatar;
        eVtIndicatorOption IndicatorOption{};  // the highlight on Btn_Use
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    bool IsEquals(int32_t avatarId) const;

    void OnBtn_Use();
    void OnBtn_EditName();
    void OnBtn_UnequipAll();
    // Opens the dress room, where the player creates another avatar.
    void OnBtn_Expand();
    void ShowBuffIconToolTip(int32_t index);
    void OnBtn_BuffIcon_1() { ShowBuffIconToolTip(0); }
    void OnBtn_BuffIcon_2() { ShowBuffIconToolTip(1); }
    void OnBtn_BuffIcon_3() { ShowBuffIconToolTip(2); }
    void OnBtn_BuffIcon_4() { ShowBuffIconToolTip(3); }
    void OnBtn_BuffIcon_5() { ShowBuffIconToolTip(4); }

    // Set by the layout.
    Ref<Node> SlotPreset, SlotLock;
    Ref<VtObjectHandler> CharOjbectHandler;
    Ref<Label> Label_Name;
    Ref<Button> Btn_UnequipAll;
    Ref<Node> Btn_Use, Btn_InUse, Icon_Use;
    Ref<Node> TreasureOn, TreasureComplete;  // the avatar is on a voyage, or back from one
    Ref<Sprite> Icon_Price;
    Ref<Label> Label_PriceValue;
    List<AvataBuffInfo> AvataBuffInfos;

private:
    std::shared_ptr<CDAvatar> GetAvatar() const;
    void Clear();
    void ShowPrice();
    void ShowAvatar(const CDAvatar& avatar);
    void ShowBuffs(const CDChar& look);

    std::vector<std::string> BuffToolTips;  // one for each buff icon; "" for an icon without a buff
};
