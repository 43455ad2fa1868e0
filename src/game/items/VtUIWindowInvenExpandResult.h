// Briefly announces that the bag, the dress room or the pet house has grown, or that an avatar or a room was added.
#pragma once

#include "game/player/SharedContext.h"
#include "generated/enums/Type_AtlasType.h"
#include "ui/window/VtUIWindow.h"

class CDAvatar;
class VtObjectHandler;

class CDInvenExpandResult final : public Context, public SharedContext<CDInvenExpandResult> {
    CLASS_TYPE(CDInvenExpandResult)

public:
    OBSERVABLE(bool, IsInventory, false)  // true for the bag, false for the dress room
    OBSERVABLE(int32_t, ExpandValue, 0)
    OBSERVABLE(std::string, RoomName, "")
    OBSERVABLE(Type_AtlasType, RoomIconAtlas, Type_AtlasType{})
    OBSERVABLE(std::string, RoomIconName, "")
    OBSERVABLE(Text, AvatarNews, "")
    OBSERVABLE(Text, AvatarName, "")
    // One of these flags is true and selects what the window shows. IsDefault stands for the bag and the dress room.
    OBSERVABLE(bool, IsDefault, false)
    OBSERVABLE(bool, IsRoom, false)
    OBSERVABLE(bool, IsPetHouse, false)
    OBSERVABLE(bool, IsAvatarStorage, false)
};

class VtUIWindowInvenExpandResult final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowInvenExpandResult)

public:
    void Open(bool isInventory, int32_t newStep);
    void OpenRoom(int32_t fieldId);
    void OpenPetHouse(int32_t petHouseIdBefore, int32_t petHouseIdAfter);
    void OpenAvatarStorage(const CDAvatar* added);

    void OnShowAfter() override;
    void OnUpdateUI() override;

    float ObtainDelay = 2.8f;  // how many seconds the window stays
    Ref<VtObjectHandler> NewAvatar;

private:
    enum class Form { Default, Room, PetHouse, AvatarStorage };
    void Announce(Form form);

    double closeTime = 0;
};
