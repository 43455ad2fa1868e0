#include "game/analytics/TallyPlayManager.h"

#include "game/NotBuilt.h"

void TallyPlayManager::AddTallyDictionary(const std::string& remName, const std::string& remValue) {
    if (!pendingValues.Contains(remName)) pendingValues.Set(remName, remValue);
}

std::string TallyPlayManager::GetTallyDictionary(const std::string& remName) const {
    const std::string* value = pendingValues.Find(remName);
    return value ? *value : std::string();
}

void TallyPlayManager::RemoveTallyDictionary(const std::string& remName) { pendingValues.Remove(remName); }

void TallyPlayManager::Join() { NotBuilt(); }

void TallyPlayManager::LoginApp() { NotBuilt(); }

void TallyPlayManager::GetCharacter(int32_t avatarId, const std::string& from_category_slug) { NotBuilt(); }

void TallyPlayManager::GetOfferAsync(Callback<int32_t> callback) { NotBuilt(); }

Routine TallyPlayManager::ShowAllOfferRoutine() {
    NotBuilt();
    co_return;
}

void TallyPlayManager::ShowLatestOffer(Callback<> callback) { NotBuilt(); }

void TallyPlayManager::ShowOfferById(int32_t offerId, Callback<> callback) { NotBuilt(); }

void TallyPlayManager::TPStashMail_LevelUp(int32_t newLevel, std::optional<int32_t> oldLevel) { NotBuilt(); }

void TallyPlayManager::TPStashMail_Request_GetItem(int32_t itemId, int64_t item_quantity) { NotBuilt(); }

void TallyPlayManager::TPStashMail_GuildAttendance_GetItem(int32_t itemId, int64_t item_quantity) { NotBuilt(); }

void TallyPlayManager::TPStashMail_Promotion_GetBonus(int32_t day, Ref_MailBox sendType) { NotBuilt(); }

void TallyPlayManager::TPStashMail_Promotion_GetItem(int32_t itemId, int64_t item_quantity, int32_t day,
                                                     Ref_MailBox sendType,
                                                     const Dict<Ref_PriceType, int64_t>& moneyInfo) {
    NotBuilt();
}
