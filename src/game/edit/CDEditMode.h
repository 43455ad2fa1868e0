// The context of windows in which the player edits something, such as a room or the avatar's clothes. A window calls
// Init when it is shown, and End when it is hidden. During the edit, only copies of the player's data change. The real
// data is updated when the server has accepted the changes.
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDAvatar;
class CDEditModeCharacterEquip;
class CDEditModeField;
class CDEditModeInventory;
class CDEditModeProfile;
class CDGuild;
class CDInventory;
class CDUser;
struct DBC_ItemData;

// The kind of edit. FieldEdit is also used in rooms. RoomEdit is only a filter for the inventory's lists.
enum class CDEditMode_eKind : int32_t {
    None = 0,
    FieldEdit = 1,
    DressRoom = 2,
    FarmingSelect = 3,
    AmpouleSelect = 4,
    ShopEdit = 5,
    RoomEdit = 6,
    CharCheatView = 7
};
ENUM_TYPE(CDEditMode_eKind)

class CDEditMode final : public Context, public SharedContext<CDEditMode> {
    CLASS_TYPE(CDEditMode)

public:
    using eKind = CDEditMode_eKind;

    CDEditMode();

    // Makes the working copies that this kind of edit needs, and sends the field's visitors away.
    void Init(const CDUser& user, eKind editKind);
    // Makes the working copies for an edit of the guild's field, with the guild's inventory instead of the player's.
    // Also sends the field's visitors away.
    void Init(const CDUser& user, const CDGuild& guild, eKind editKind);
    // Drops all changes by copying the originals again.
    void Rollback(const CDUser& user, eKind editKind);
    void Rollback(const CDUser& user, const CDGuild& guild, eKind editKind);
    // Ends the edit. EditField and EditInventory keep their contents for open windows.
    void End(eKind editKind);
    // Empties the copies of the field, the inventory and the character's equipment.
    void ClearCopies();
    void Reset();

    // The next two functions rate the edited home as if the item addTestItemID stood there, too. Pass 0 for no item.
    // Set wrongPoint to 0 before the call, because the points of misplaced objects are added to it.
    void GetCalculateDecoPoint(int32_t addTestItemID, int32_t& decoPoint, int32_t& plusDeco, int32_t& minusDeco,
                               int32_t& wrongPoint) const;
    // True if the penalty for a crowded home, in percent, is over the server's limit.
    bool GetCalculateDecoPenalty(int32_t addTestItemID, float& decoPenalty) const;
    // Returns how many more copies of the item the player can place before the home is too crowded, but at most
    // MaxCount. The game doesn't use the resulting decoPenalty.
    int32_t GetCalculateDecoPenaltyPossibleCount(int32_t addTestItemID, float& decoPenalty, int32_t MaxCount) const;
    // Updates the decoration values in EditProfile. Call it after every change of EditField.
    void EditMode_CalculateDecoPoint();

    // How many copies of an item the player has after the edit, including placed ones. Also counts other items that
    // share a limit with this item.
    int32_t GetItemCurrentCount(int32_t ItemId) const;
    // How many copies of an item the player has, such as "3", or "3/10" if the item has a limit.
    std::string GetItemCountText(int32_t UserLevel, Row<DBC_ItemData> dbcItemData, int32_t addCount) const;

    // An avatar preset with the body parts that are being edited.
    std::shared_ptr<CDAvatar> CreateEditAvatar(const Text& avatarName) const;

    // The working copies. Never null.
    std::shared_ptr<CDEditModeProfile> EditProfile;
    std::shared_ptr<CDEditModeInventory> EditInventory;
    std::shared_ptr<CDEditModeField> EditField;
    std::shared_ptr<CDEditModeCharacterEquip> EditCharactrEquip;

    OBSERVABLE(bool, IsEditMode, false)  // an edit is in progress
    OBSERVABLE(eKind, CurrentEditKind, eKind::None)
    Collection<Context> ItemSlotCollection;     // always empty
    OBSERVABLE(Text, MainProfileUrl, "")        // the picture in the top bar
    OBSERVABLE(bool, IsCanRevert, false)        // there are changes that Rollback would drop
    OBSERVABLE(bool, IsCanEditComplete, false)  // false while the player moves an object
    OBSERVABLE(bool, IsShowTooltip, false)

private:
    struct Tiles {
        int32_t filled = 0, total = 0;
    };

    void TakeOwnCopies(const CDUser& user, eKind editKind, bool isRollback);
    void TakeGuildCopies(const CDUser& user, const CDGuild& guild, eKind editKind);
    void TakeCopies(const CDUser& user, const CDInventory& inventory, eKind editKind, bool isRollback);
    Tiles CountTiles() const;

    // Contains the edited field, if there is one. The home's totals leave out this field, and count the working copy
    // EditField instead.
    List<int32_t> ignoreFieldIDs;
};
