// The player's progress in the collection books, and the achievements for it.
#include "core/settings/Constants.h"
#include "core/state/VtGameReset.h"
#include "game/player/CDUser.h"
#include "game/quest/achievements/CDAchievement.h"
#include "game/quest/achievements/VtUIAchieveAlarm.h"
#include "generated/data/DBC_BookCollection.h"
#include "generated/net/player.h"

// These flags belong to Constants, not to a CDUser, so replacing the player object would not clear
// them. If Success_Update_Collection_Achieve stayed true, CheckCollectionAchievement would return
// early for the next player.
static const VtGameReset reset(VtGameReset::Player, [] {
    Constants::GetNewItem = Constants::Success_Update_Collection_Achieve = Constants::hasAchieveGSM = false;
});

// Replaces the whole set of collected items. Only each itemId is kept; the dictionary key is
// ignored.
void CDUser::SetUserCollectionItemData(const Dict<int32_t, UserCollectionBookItem>& items) {
    UserCollectionBookItemList.clear();
    for (const auto& [key, item] : items) UserCollectionBookItemList.insert(item.itemId);
}

// Finds the items that the player hasn't collected yet. If the server has already sent the achievements, also updates
// their progress. Otherwise, OnUserAchievementInfo does this later.
void CDUser::InitTotalCollectionItem() {
    // Both containers are rebuilt from the table. Without this, a second call would add its counts
    // to the old ones.
    CollectionProgressValues.clear();
    TotalCollectionBookItemList.clear();
    for (const Row<DBC_BookCollection> entry : DBC_BookCollection::GetAll()) {
        if (IsCollectedItem(entry->ReqItemId))
            ++CollectionProgressValues[entry->BookId];
        else
            TotalCollectionBookItemList.insert(entry->ReqItemId);
    }
    // Clearing the flag lets a later CheckCollectionAchievement call get past its early return,
    // even without a new item.
    if (Constants::hasAchieveGSM)
        CheckCollectionAchievement(false, false);
    else
        Constants::Success_Update_Collection_Achieve = false;
}

void CDUser::CheckCollectionStatus(int32_t itemId) {
    // TotalCollectionBookItemList holds the items still missing, so the erase is also the test. An
    // item that no book needs, or that was already collected, stops here and is not counted twice.
    if (!TotalCollectionBookItemList.erase(itemId)) return;
    Constants::GetNewItem = true;
    UpdateCollectionProgressValue(itemId);
    CheckCollectionAchievement(true, true);
}

// The loop does not stop at the first match, because several books can require the same item. If
// books 1 and 3 both need it, both counts go up by one.
void CDUser::UpdateCollectionProgressValue(int32_t itemId) {
    for (const Row<DBC_BookCollection> entry : DBC_BookCollection::GetAll())
        if (entry->ReqItemId == itemId) ++CollectionProgressValues[entry->BookId];
}

void CDUser::CheckCollectionAchievement(bool needAlarm, bool getNewItem) {
    if (!getNewItem && Constants::Success_Update_Collection_Achieve) return;
    // With no progress at all the flag stays as it is, so a later call can still do the first
    // update.
    if (!CollectionProgressValues.empty()) Constants::Success_Update_Collection_Achieve = true;
    List<int32_t> completable;
    for (const auto& [bookId, count] : CollectionProgressValues)
        std::ranges::copy(Achievement->UpdateCollectionProgressAchievement(bookId, count),
                          std::back_inserter(completable));
    // The achievements are already updated by now. Without an alarm window, or with needAlarm
    // false, only the notice is left out.
    if (VtUIAchieveAlarm* alarm = VtUIAchieveAlarm::instance.Get(); alarm && needAlarm)
        alarm->SetObtainAlarmByCollection(completable);
}

int32_t CDUser::GetCollectionProgressValue(int32_t bookId) const {
    // A book with nothing collected has no entry, which reads as 0.
    const int32_t* count = CollectionProgressValues.Find(bookId);
    return count ? *count : 0;
}
