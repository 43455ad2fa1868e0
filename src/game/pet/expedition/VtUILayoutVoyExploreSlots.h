// The rows of two lists in the ship's windows: the avatars that can join the crew, and the badges for a season's ranks.
#pragma once

#include "data/store/Row.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class CDAvatar;
class Label;
class Sprite;
class VtObjectHandler;
struct DBC_VoyGradeDesc;

class VtUILayoutVoyExplorePetSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutVoyExplorePetSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        explicit SlotData(std::shared_ptr<CDAvatar> avatar) : avatar(std::move(avatar)) {}
        std::shared_ptr<CDAvatar> avatar;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    // Shows whether the avatar is in the crew, and whether it is the captain.
    void UpdateMarks();
    // Tells which of the avatar's clothes match the season.
    void OnButton_Buff();

    // Set by the layout.
    Ref<Label> m_petName;
    Ref<Node> m_starPetIcon, m_selectIcon;  // m_starPetIcon marks the captain
    List<Ref<Sprite>> normalIcon;           // one for each piece of clothing that suits the season
    Ref<VtObjectHandler> m_petHandler;

private:
    void ShowBuffs(bool isCaptain);

    std::vector<int32_t> buffItems;
};

class VtUILayoutVoyExploreBadgeInfoSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutVoyExploreBadgeInfoSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        explicit SlotData(Row<DBC_VoyGradeDesc> grade) : dbGradeDesc(grade) {}
        Row<DBC_VoyGradeDesc> dbGradeDesc;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;

    // Set by the layout.
    Ref<Label> m_labelBadgeName, m_labelRanking;
    Ref<Sprite> m_spriteBadgeIcon;
};
