// Reports the player's milestones to each tracking back end in turn. The back ends and the events that they send are
// set in the template file Singleton/VtTrackingMgr. While the game quits, no more milestones are reported.
#pragma once

#include "core/state/Singleton.h"
#include "engine/base/Date.h"
#include "generated/enums/eTrackingEventType.h"

class VtTrackingBase;

class VtTrackingMgr final : public VtSingleton<VtTrackingMgr> {
    CLASS_TYPE(VtTrackingMgr)

public:
    static void SetUserId(const Text& userId);
    static void SetUserName(const Text& userName);
    static void UnsetUserId();

    static void Login(const std::string& platformCode);
    static void LastLoginDate(Date lastLoginDate);
    static void LevelUp(int32_t level);
    static void CompleteQuest(int32_t questId);
    static void BuyLuckyBox(int32_t luckyBoxId, int32_t count, bool isTicket);
    // Reports the purchase of cars and music boxes. It recognises them by `name`, the Korean name of their set.
    static void PurchaseSeasoOffItem(const std::string& name, int32_t count);
    static void CreateAccount() { Reach(eTrackingEventType::CreateAccount); }
    static void InviteOrrinFriend() { Reach(eTrackingEventType::InviteFriend); }
    static void VisitFriendRoom() { Reach(eTrackingEventType::VisitFriendRoom); }
    static void CompleteDailyMission() { Reach(eTrackingEventType::DailyMission); }
    static void CatchPet() { Reach(eTrackingEventType::CatchPet); }
    static void RequestNPC() { Reach(eTrackingEventType::NPCRequest); }
    static void FeedPetFood() { Reach(eTrackingEventType::FeedingPet); }
    static void GetBonusTicket() { Reach(eTrackingEventType::GetBonusTicket); }
    static void GetHabPioneerReward() { Reach(eTrackingEventType::HabPioneerReward); }
    static void GetVoyPioneerReward() { Reach(eTrackingEventType::VoyPioneerReward); }
    static void ShareBoast() { Reach(eTrackingEventType::Boast); }

    // Texts that a request stores until its reply arrives. GetTrackInfoCache also removes the text.
    void AddTrackInfoCache(const std::string& key, const std::string& value) { _trackInfoCacheDic[key] = value; }
    std::optional<std::string> GetTrackInfoCache(const std::string& key);
    void RemoveTrackInfoCache(const std::string& key) { _trackInfoCacheDic.erase(key); }

    List<Ref<VtTrackingBase>> trackingList;

private:
    void OnQuit() override;
    static void Reach(eTrackingEventType milestone);

    std::map<std::string, std::string> _trackInfoCacheDic;
};
