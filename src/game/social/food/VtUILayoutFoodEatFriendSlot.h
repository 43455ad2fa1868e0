// Somebody who has eaten from a dish. So far it only shows photo and name.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class CDProfileImageSlot;
class Label;
class VtUIFace;

class VtUILayoutFoodEatFriendSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutFoodEatFriendSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        explicit SlotData(std::shared_ptr<const CDProfileImageSlot> eater) : eater(std::move(eater)) {}
        std::shared_ptr<const CDProfileImageSlot> eater;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnClick_ShowProfile();
    void ReleaseLoadedTexture();

    Ref<VtUIFace> m_Face;
    Ref<Label> m_friendNameLabel;
};
