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
