// A reward that flies to the HUD, such as gold, experience or an item. When it lands, the HUD shows the new total.
// VtUIPanelResultObjMgr spawns it.
#pragma once

#include "game/farm/VtFarmingResultMove.h"

class Label;
class Sprite;
class VtObjectHandler;
class VtUIResultTargetHandler;
enum class Ref_PriceType : int32_t;
enum class Ref_RewardType : int32_t;
struct DBC_ItemData;

// Where an icon flies, and what is called on its arrival.
struct VtResultFlight {
    Ref<VtUIResultTargetHandler> handler;
    int32_t createIndex = 0;
    glm::vec3 currentPos{0}, targetPos{0};
    int32_t templateKind = 0;
    Callback<VtFarmingResultMove&> finished;
};

class VtFarmingResultExp final : public VtFarmingResultMove {
    CLASS_TYPE(VtFarmingResultExp)

public:
    // Each of the three Init functions starts the flight.
    void InitText(const VtResultFlight& flight, Ref_RewardType rewardType, int64_t rewardValue, int64_t totalValue);
    // Shows an amount of gold, cash or hearts.
    void InitPrice(const VtResultFlight& flight, Ref_PriceType priceType, int64_t priceValue, int64_t totalValue,
                   const Color& priceTextColor);
    // Writes the count on the icon if the count is at least textShowCount.
    void InitItem(const VtResultFlight& flight, int32_t itemId, int32_t itemCount, int64_t usedSlots,
                  int32_t textShowCount);
    void OnDespawned() override;

    int32_t TemplateKind = 0;  // the icon's key in the pool
    Ref_RewardType RewardType{};
    int64_t RewardValue = 0, TotalValue = 0;

    // Set by Flight.template.
    Ref<Label> expText;
    Ref<Sprite> ItemIcon, ItemIconLayerA, ItemIconLayerB;
    Ref<VtObjectHandler> ObjectHandler;  // draws furniture and pets; if null, their icons are shown instead
    Ref<Node> HandlerTempBG;

private:
    void OnComplete() override;
    void Launch(const VtResultFlight& flight, Ref_RewardType rewardType, int64_t value, int64_t total, bool showValue);
    void HideIcons();
    bool ShowAsObject(const DBC_ItemData& item);

    Ref<VtUIResultTargetHandler> TargetHandler;
};
