// Manages the lucky boxes: the catalogue, the goods in each box, the "new" tags, and the last purchase with its result.
// The server chooses the prizes of a purchase. Each login creates a new manager.
#pragma once

#include <set>

#include "core/state/Singleton.h"
#include "game/shop/lucky/VtLuckyBoxData.h"

class Material;
class VtLuckyBoxTexture;
struct DBC_LBGoods;
struct GmDailyLuckyBoxRewardCount;
struct VtEtcDataResultGroup;
struct VtUIModeArgs;

class VtLuckyBoxMgr final : public VtSingleton<VtLuckyBoxMgr> {
    CLASS_TYPE(VtLuckyBoxMgr)

public:
    using Goods = std::vector<Row<DBC_LBGoods>>;
    struct FreeBox {
        int32_t remainCount;  // free draws that are left
        int32_t maxCount;
        Date rechargeTime;  // UTC, on the server's clock
    };

    // The group of boxes that the HUD's button opens.
    static constexpr int32_t LuckyBoxGroup_Velmora = 1;
    // The list window shows and sells the boxes of this group. Set the group before opening the list.
    static inline int32_t ShowLuckyBoxGroup = 0;
    // True from the reply to a purchase until the result window is hidden.
    static inline bool IsShowLBResult = false;

    // Replaces the catalogue. If a box stays on sale, its VtLuckyBoxData is updated, so windows that are already open
    // see the new terms.
    void SetByNimbo(const List<LuckyBox>& luckyBoxes, const Dict<int32_t, UserLuckyBoxInfo>& userLuckyBoxInfos);
    // The time at which the catalogue was last replaced, in seconds of real time.
    double LastRefreshTime() const { return m_LastRefreshTime; }
    // Called when a new day begins. Makes the free draws available again, and resets the counts of prizes given out.
    void StartDay();
    // The box with this id, or null if the catalogue has none.
    LuckyBoxPtr FindBox(int32_t lbid) const;
    // The boxes of ShowLuckyBoxGroup that are on sale now, in display order.
    std::vector<LuckyBoxPtr> GetLayoutScrollList() const;
    // The id of the first box in LuckyBoxGroup_Velmora that is on sale and can contain this item, or 0.
    int32_t GetLuckyBoxId(int32_t itemid) const;
    bool IsAvailableFreeLuckyBox() const;
    std::vector<FreeBox> GetFreeLBoxList() const;

    // A box's goods in display order, and the sum of their weights.
    const Goods& GetLBGoodsList(int32_t lbid) const;
    int32_t GetLuckyBoxTotalRate(int32_t lbid) const;
    bool HasMustItem(int32_t lbid) const;
    // Stores how often each prize of one box was given out today, and forgets the counts of other boxes.
    void SetLuckyBoxDailyReward(const Dict<int32_t, GmDailyLuckyBoxRewardCount>& counts);
    bool IsSlodOut(int32_t lbgoodsid) const;

    // Keeps the icons of a box's goods loaded until UnRegisterUsingIconAtlas is called.
    void RegisterUsingIconAtlas(const VtLuckyBoxData& box);
    void UnRegisterUsingIconAtlas();
    // A material of the template "LuckyBoxTexture", or null.
    Ref<Material> GetLBMaterial(const std::string& name);

    // Loads the boxes' "new" tags from the server, and removes the tags of boxes that have left the catalogue. A box
    // stays new until its information has been opened.
    Routine _Request_EtcData();
    void SetNewTagInfo(const VtEtcDataResultGroup* group);
    bool HasNewLuckyBox(int32_t lbid) const;
    // Whether LuckyBoxGroup_Velmora has a new box. Boxes whose tag hasn't been loaded don't count as new.
    bool HasNew() const;
    // Marks a box as no longer new. Returns the request that stores this, or an empty handle if the box wasn't new.
    RoutineHandle RemoveNewTag(int32_t lbid);
    // Clears the box's tag and opens its information.
    void ShowLuckyBoxInfo(LuckyBoxPtr box);

    // Asks the player to confirm the purchase, and sends the request. If the player has enough tickets, a single draw
    // always uses tickets. Ten draws use tickets only if `bTicket` is set.
    void BuyLuckyBox(LuckyBoxPtr box, bool useTen, bool bTicket);
    void ChangeMPointToItem(LuckyBoxPtr box, const DBC_LBGoods& goods);
    // Says that the box is no longer sold, then closes its windows and reloads the catalogue.
    void ShowTimeoverMsgBox();
    // These functions describe the purchase that was started last, even if the player didn't confirm it.
    const LuckyBoxPtr& selectedData() const { return m_selected; }
    bool UseTenLuckyBox() const { return m_bUseTen; }
    bool IsUseTicket() const { return m_bUseTicket; }
    bool IsUseMPoint() const { return m_bUseMPoint; }

    // Stores the prizes in random order and lets the player open the box. After an exchange of mileage points, shows
    // the prizes at once.
    void SetBuyResult(List<int32_t> rewardIds, bool isChangeMPoint);
    // Chooses random prizes in the developer mode. This costs nothing, and every prize has the same chance.
    void SetDummyResult();
    // The prizes of the last purchase. A prize without a table row is null.
    const Goods& GetResultList() const { return m_LBGoodsResultList; }
    Ref_LBCapsuleType HighestCapsuleResult() const;
    bool HasSuperRareResult() const;

private:
    void OnCreated() override;
    void OnDestroyed() override;
    void InitDummyList();
    bool IsInGroup(int32_t groupId, int32_t lbid) const { return m_groups.contains({groupId, lbid}); }
    void OnModeShown(const std::string& keyName, const VtUIModeArgs& args);
    static Routine _Show_LuckyBoxInfo(LuckyBoxPtr box);
    void RequestBuyLuckyBox();

    std::map<int32_t, Goods> m_goods;                // by box
    std::set<std::pair<int32_t, int32_t>> m_groups;  // group and box
    std::vector<LuckyBoxPtr> m_lbList;               // in display order
    std::multimap<int32_t, LuckyBoxPtr> m_itemids;   // for each item, the boxes that give it, in display order
    double m_LastRefreshTime = 0;
    std::map<int32_t, int32_t> m_dictDailyReward;
    std::set<std::string> m_RegisteredSpriteNames;
    bool isMusicResting = false;
    Ref<VtLuckyBoxTexture> m_lbTexture;

    std::map<int32_t, bool> m_tags;  // for each box id, whether the box is new to the player
    std::vector<std::string> m_etcRemoves;

    LuckyBoxPtr m_selected;
    bool m_bUseTen = false, m_bUseTicket = false, m_bUseMPoint = false;
    Goods m_LBGoodsResultList;
};
