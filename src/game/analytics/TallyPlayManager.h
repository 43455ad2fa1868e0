// Reports the player's actions to the analytics service, and shows its personalised offers. Features call it after a
// successful request; it changes no game state.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Callback.h"
#include "engine/scene/Routine.h"
#include "game/player/SharedContext.h"

enum class Ref_MailBox : int32_t;
enum class Ref_PriceType : int32_t;

class TallyPlayManager : private SharedContext<TallyPlayManager> {
public:
    static TallyPlayManager& Instance() { return *Get(); }

    void Join();
    void LoginApp();
    void GetCharacter(int32_t avatarId, const std::string& from_category_slug);
    static constexpr const char* first_select_category_slug = "최초 선택";

    // Values that are kept from a request until its reply. The first value of a name stays; a missing one is empty.
    void AddTallyDictionary(const std::string& remName, const std::string& remValue);
    std::string GetTallyDictionary(const std::string& remName) const;
    void RemoveTallyDictionary(const std::string& remName);

    // Offers. The callbacks come when the service answers or the offer is closed, which may be never.
    void GetOfferAsync(Callback<int32_t> callback);
    Routine ShowAllOfferRoutine();
    void ShowLatestOffer(Callback<> callback);
    void ShowOfferById(int32_t offerId, Callback<> callback);

    void TPStashMail_LevelUp(int32_t newLevel, std::optional<int32_t> oldLevel);
    void TPStashMail_Request_GetItem(int32_t itemId, int64_t item_quantity);
    void TPStashMail_GuildAttendance_GetItem(int32_t itemId, int64_t item_quantity);
    void TPStashMail_Promotion_GetBonus(int32_t day, Ref_MailBox sendType);
    void TPStashMail_Promotion_GetItem(int32_t itemId, int64_t item_quantity, int32_t day, Ref_MailBox sendType,
                                       const Dict<Ref_PriceType, int64_t>& moneyInfo);

private:
    Dict<std::string, std::string> pendingValues;
};
