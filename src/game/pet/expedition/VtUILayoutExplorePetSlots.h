// The rows in the hot-air balloon's window: the pets that can join an expedition, and the season's rewards.
#pragma once

#include "game/pet/expedition/VtUIWindowAirBalloonMain.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class CDPet;
class VtObjectHandler;
struct DBC_HabRewardDesc;

class VtUILayoutExplorePetSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutExplorePetSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        SlotData(std::shared_ptr<CDPet> pet, VtUIWindowAirBalloonMain* window)
            : m_pet(std::move(pet)), window(window) {}
        std::shared_ptr<CDPet> m_pet;
        Ref<VtUIWindowAirBalloonMain> window;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void SetPetInfo();
    void UpdateCheckIcon();

    // Set by the layout.
    Ref<Label> m_petName, m_petLevel, m_petEvolution;
    Ref<Sprite> m_petGrade;
    Ref<Label> m_goodFeeling, m_badFeeling, m_feelingPoints;
    Ref<Node> m_needFood;
    Ref<Sprite> m_feelingIcon;
    Ref<ProgressBar> m_feelingBar;
    Ref<Node> m_starPetIcon, m_selectIcon;  // m_starPetIcon marks pets that suit the season
    Ref<VtObjectHandler> m_petHandler;
};

class VtUILayoutExploreStateSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutExploreStateSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        SlotData(Row<DBC_HabRewardDesc> reward, Text developItemName, VtUIWindowAirBalloonMain* window)
            : m_habReward(reward), m_developItemName(std::move(developItemName)), window(window) {}
        Row<DBC_HabRewardDesc> m_habReward;
        Text m_developItemName;  // the reward when all players together reach the season's goal
        Ref<VtUIWindowAirBalloonMain> window;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void UpdateNotice();
    void OnButton_Click();

    // Set by the layout.
    Ref<VtObjectHandler> m_npcHandler;
    Ref<Label> m_npcName, m_desc, m_btnTitle, m_btnDisableTitle, m_developItem;
    Ref<Node> m_notice, m_btnAction, m_btnDisable;
};
// Not used: the ship's window has buttons instead of rows for the season's rewards.
using VtUILayoutVoyExploreStateSlot = VtUILayoutExploreStateSlot;
