// What the mailbox asks of rooms above: the player who takes what mails bring, the mailboxes that stand at home, and
// displays that take part. Where nobody answers, mails are taken all the same, since the server decides.
#pragma once

#include "data/Neighbour.h"
#include "engine/base/Containers.h"
#include "engine/scene/Callback.h"

class VtPlacementObject;
enum class Ref_AnimationLists : int32_t;
enum class Ref_MailBox : int32_t;
enum class Ref_PriceType : int32_t;
enum class Ref_UIString : int32_t;
struct RES_POSTBOX_RECEIVE;
struct UserDressroomItem;
struct UserMoney;

class MailReceiver : public Neighbour<MailReceiver> {
public:
    // ---- Before something is taken

    // Whether the player may own so many more.
    virtual bool IsEnoughLimitCount(int32_t itemId, int32_t addCount) const = 0;
    // What is lacking for so many items of each kind; nothing is 0.
    enum Shortage : int32_t {
        StackSlots = 1,
        DressRoomSlots = 2,
        StackSlotsToBuy = 4,     // the bag can still grow
        DressRoomSlotsToBuy = 8  // the dress room can
    };
    virtual int32_t IsEnoughItemSlotCount(const List<int32_t>& itemIds, const List<int32_t>& counts) const = 0;
    virtual int32_t InventorySlotExpandID() const = 0;  // how often the bag has grown
    virtual int32_t CurrentInventorySlotCount() const = 0;
    // How many lie in a slot of this item that isn't full; none without such a slot.
    virtual std::optional<int32_t> GetAddEnableStackItem(int32_t itemId) const = 0;

    // ---- What comes in

    virtual UserMoney GetCurrentMoney() const = 0;
    virtual int64_t UserExp() const = 0;
    virtual void SetMoney(const UserMoney& money) = 0;
    virtual void SetLevel(int32_t level, int64_t exp) = 0;
    virtual void AddGFExp(int32_t npcId, int32_t points) = 0;
    virtual void AddStackItem(int32_t itemId, int32_t count) = 0;
    virtual void AddDressroomItem(const UserDressroomItem& item) = 0;
    virtual void SetSlotCountInfo() = 0;  // once after stacks were added
    virtual void LateUpdateInfo() = 0;    // once after everything
    // The developer mode's reply: the player as he is afterwards.
    virtual void SetByDeveloperMail(const RES_POSTBOX_RECEIVE& reply) = 0;
};

// The mailboxes on the field where the player is. There is none outside a field.
class MailboxFurniture : public Neighbour<MailboxFurniture> {
public:
    // False while the player stands in no field.
    virtual bool HasCurrentField() const = 0;
    // Those that are displayed, in the field's order.
    virtual std::vector<VtPlacementObject*> GetMailboxes() const = 0;
    virtual void PlayAnimation(VtPlacementObject& mailbox, Ref_AnimationLists animation) = 0;
    virtual void AddNewMailBalloon(VtPlacementObject& mailbox) = 0;
    virtual void RemoveNewMailBalloons() = 0;
};

struct MailLinks {
    // The numbers at the top of the screen stay as they are until what flies there has arrived.
    static inline Callback<> settingBegin, settingEnd;
    static inline Callback<int64_t /*exp*/, int64_t /*total*/, int32_t& /*createIndex*/, const glm::vec3& /*from*/>
        addExp;
    // The window that tells of an item, with the words on its button.
    static inline Callback<int32_t /*itemId*/, Ref_UIString /*button*/> showItemInfo;

    // Analytics of what was taken. The last one says which currencies it was, if it was several.
    static inline Callback<int32_t /*itemId*/, int64_t /*amount*/> tpRequestItem, tpGuildAttendanceItem;
    static inline Callback<int32_t /*day*/, Ref_MailBox> tpPromotionBonus;
    static inline Callback<int32_t /*itemId*/, int64_t /*amount*/, int32_t /*day*/, Ref_MailBox,
                           const Dict<Ref_PriceType, int64_t>&>
        tpPromotionItem;
};
