// Owns the icons that fly to the HUD, from a place in the field or in a window. Features launch them with a
// RewardFlight.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Routine.h"
#include "ui/widgets/VtUIPool.h"

class VtFarmingResultExp;
class VtFarmingResultMove;
class VtUIResultTargetHandler;
enum class eVtUIResultTargetKind : int32_t;
enum class Ref_PriceType : int32_t;
enum class Ref_RewardType : int32_t;
struct VtResultFlight;

class VtUIPanelResultObjMgr final : public Component {
    CLASS_TYPE(VtUIPanelResultObjMgr)

public:
    // The manager; null while the interface is not loaded.
    static VtUIPanelResultObjMgr* Get() { return current.Get(); }

    // These functions launch icons, which start one after another. `createIndex` counts them. When an icon lands, the
    // HUD shows the new total.
    void AddExp(int64_t exp, int64_t totalExp, int32_t& createIndex, bool isFieldWorldPos, const glm::vec3& worldPos);
    // Launches icons for `itemCount` units of an item. If they come from the field and there are fewer than ten, each
    // gets its own icon. Otherwise, there is a single icon for all of them.
    void AddItem(int32_t itemID, int32_t itemCount, int64_t usedSlots, int32_t& createIndex, bool isFieldWorldPos,
                 const glm::vec3& worldPos);
    // Launches icons for gold, cash or hearts. Does nothing for other currencies.
    void AddPrice(Ref_PriceType priceType, int64_t priceValue, int64_t totalValue, int32_t& createIndex,
                  bool isFieldWorldPos, const glm::vec3& worldPos);
    // The number of icons of this type that are still flying.
    int32_t GetResultObjectCount(Ref_RewardType rewardType) const;
    // Waits until all icons have landed, so that they don't cross the next window.
    static Routine _WaitForAll();
    // Shows that items were handed in for a quest. Returns how many seconds the caller should wait.
    float QuestItemMinus(int32_t ItemID, int32_t count, const glm::vec3& pos);

    // Each kind of icon flies to its own marker. VtUIResultTargetHandler sets the markers.
    void ClearTargetObject() { ResultTargetDic.clear(); }
    void SetTargetObject(eVtUIResultTargetKind kind, VtUIResultTargetHandler* handler);
    VtUIResultTargetHandler* GetHandler(eVtUIResultTargetKind kind) const;
    // Returns the position of this kind's marker, or the last known position if there is no marker now.
    std::optional<glm::vec3> GetHandlerPos(eVtUIResultTargetKind kind) const;

    // For test tools: the positions from which icons fly to the HUD.
    glm::vec3 TestUIWorldPos() const;
    glm::vec3 TestFieldWorldPos() const;

    // Set by the layout.
    Ref<Template> Farming_Exp, Farming_Item, Farming_Price;  // icons that fly from the game's field
    List<Ref<Template>> Farming_Sounds;                      // in the order of their pitch, from low to high
    Color Famring_Gold_TintColor{1}, Famring_Cash_TintColor{1}, Famring_Heart_TintColor{1};
    Ref<Template> UI_Exp, UI_Item, UI_Gold, UI_Cash, UI_Heart;  // icons that fly from a window
    Ref<Template> Quest_ItemMinus;
    Ref<Node> TestPos;
    bool TestEffect_HarvestBonus = false;  // every harvest shows the effect of a rare find

private:
    // The kinds of flying icons, as passed to mObjPool.
    enum Kind : int32_t {
        FarmingResultExp,
        FarmingResultItem,
        FarmingResultPrice,
        UIRewardExp,
        UIRewardGold,
        UIRewardCash,
        UIRewardHeart,
        UIRewardItem,
        QuestMinusItem
    };
    // One gain on its way to the HUD.
    struct Gain {
        Ref_RewardType rewardType;
        eVtUIResultTargetKind target;
        Kind kind;
        int64_t amount;
        bool isSplit = false;  // if true, each unit flies as its own icon, unless there are 10 or more
    };
    using Starter = std::function<void(VtFarmingResultExp& icon, const VtResultFlight& flight, int64_t amount)>;

    void OnCreated() override;
    Template* GetTemplate(Kind kind) const;
    void SetAbovePopups(bool isAbove);
    void Spawn(const Gain& gain, int32_t& createIndex, bool isFieldWorldPos, glm::vec3 worldPos, const Starter& start);
    void PlayFarmingSound();
    void OnFarmingResultFinished(VtFarmingResultMove& move);

    static inline Ref<VtUIPanelResultObjMgr> current;
    std::map<eVtUIResultTargetKind, Ref<VtUIResultTargetHandler>> ResultTargetDic;
    std::map<eVtUIResultTargetKind, glm::vec3> ResultTargetLastPosDic;
    VtUIPool mObjPool;
    size_t soundsInSweep = 0;
    double lastSoundTime = 0;
};
