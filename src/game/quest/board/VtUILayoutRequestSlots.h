// The cells of the request board, for the requests of the player, of other players and of villagers. Each cell's layout
// makes the whole cell a button that calls OnDrawItemClick.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class CDRequestItem;
class Label;
class ProgressBar;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;
class VtUIFace;
class VtUIRewardInfoSetter;
struct RewardActionInfo;
enum class eVtIndicatorOption : int32_t;

// Shows the number of items as "owned/needed". For the player's own request, shows only the needed number. The mark
// appears if an event has lowered this number.
void ShowRequestCount(Label* label, Node* mark, const CDRequestItem& request);
// Shows the villager who made the request, in a random pose from the request's table row.
void ShowRequestingNpc(VtObjectHandler* handler, const CDRequestItem& request, UIRect* clippingRect);
// Shows the rewards, and marks those that a buff or an event has raised. If you pass the result to RewardFlight::Add,
// the icons can fly to the HUD.
std::vector<RewardActionInfo> ShowRequestRewards(const List<Ref<VtUIRewardInfoSetter>>& row,
                                                 const CDRequestItem& request, UIRect* clippingRect = nullptr);

class VtUILayoutRequestBaseSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutRequestBaseSlot)

public:
    struct RequestSlotData : VtUILayoutItem::DrawData {
        explicit RequestSlotData(std::shared_ptr<CDRequestItem> item) : cdRequestItem(std::move(item)) {}
        std::shared_ptr<CDRequestItem> cdRequestItem;  // null for a free slot, where the player can put up a request
        eVtIndicatorOption IndicatorOption{};
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnDrawItemClick();
    void UpdateIndicator();

    // Set by the layout; each may be missing.
    Ref<Node> m_RequestInfoWidget, m_WaitWidget;
    Ref<VtUIBaseItemSlotInfo> m_BaseItemInfo;
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<Label> m_RequestItemCountLabel, m_WaitRemainLabel, m_WaitPassPriceLabel;
    Ref<Node> m_CountEffect;
    Ref<Node> m_IsDoneSprite;  // shown when the player has all the items
    Ref<ProgressBar> m_WaitProgressBar;
    List<Ref<VtUIRewardInfoSetter>> m_Rewards;
    Ref<VtUIFace> m_Face;  // the face of the player who made the request

protected:
    void OnFrame() override;
    // The slot class of each request type overrides these.
    virtual void SetRequestSlot(const CDRequestItem* request) {}
    virtual void OnClickRequestSlot(const std::shared_ptr<CDRequestItem>& request) {}

private:
    const CDRequestItem* GetRequest() const;
    void ShowRequest(const CDRequestItem& request);
    static void _Pass_WaitTime_Request(const std::shared_ptr<CDRequestItem>& request);
};

class VtUILayoutRequestUserSlot final : public VtUILayoutRequestBaseSlot {
    CLASS_TYPE(VtUILayoutRequestUserSlot)

public:
    Ref<Node> m_SignUpWidget, m_ProgressWidget, m_AcceptDoneWidget;

protected:
    void SetRequestSlot(const CDRequestItem* request) override;
    void OnClickRequestSlot(const std::shared_ptr<CDRequestItem>& request) override;
};

class VtUILayoutRequestFriendSlot final : public VtUILayoutRequestBaseSlot {
    CLASS_TYPE(VtUILayoutRequestFriendSlot)

public:
    Ref<Label> m_NickNameLabel;
    Ref<Node> m_DeniedSprite;    // shown when somebody else has fulfilled the request
    Ref<Node> m_SquareBgWidget;  // shown if the request comes from a player on the square

protected:
    void SetRequestSlot(const CDRequestItem* request) override;
    void OnClickRequestSlot(const std::shared_ptr<CDRequestItem>& request) override;
};

class VtUILayoutRequestNpcSlot final : public VtUILayoutRequestBaseSlot {
    CLASS_TYPE(VtUILayoutRequestNpcSlot)

public:
    void OnDespawnedDrawItem() override;

    Ref<VtObjectHandler> m_CharacterObjectHandler;
    Ref<Node> m_CoolTimeEffect;  // shown while an event shortens the wait

protected:
    void SetRequestSlot(const CDRequestItem* request) override;
    void OnClickRequestSlot(const std::shared_ptr<CDRequestItem>& request) override;
};
