// The appearance of one character: the body, the parts, and the clothes in each slot. The player, friends and the
// avatars in timeline posts each have a CDChar. The game's windows bind to the part ids. The renderer reads the
// appearance through ICharLook.
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "game/dress/ICharLook.h"
#include "game/player/ObservableWithSetter.h"
#include "generated/enums/VtDBChar_eEquip.h"

class CDAvatar;
class CDEquipItem;
class CDInventoryUniqItem;
struct DBC_CharData;
struct DBC_CharPartData;
struct DBC_ItemData;
struct GameFeed_Avatar;
struct UserAvatar;
struct UserDressroomItem;
struct UserProfile;
struct VtDBChar;
enum class Ref_BuffDesc : int32_t;
enum class Type_CharPartType : int32_t;

class CDChar : public Context, public ICharLook {
    CLASS_TYPE(CDChar)

public:
    using eEquip = VtDBChar_eEquip;
    using Equips = Dict<eEquip, std::shared_ptr<CDEquipItem>>;

    // Each SetByDB replaces the character's look and equipment. If the first argument is null, nothing changes.
    void SetByDB(const VtDBChar& dbChar);
    // If two items need the same slot, the character wears the earlier item, and the clash is reported.
    void SetByDB(const UserProfile* userProfile, const List<UserDressroomItem>& equipItems);
    void SetByDB(const UserProfile* userProfile, const Dict<int64_t, UserDressroomItem>& equipItemDic);
    // Wears only the items that belong to `userAvatar`. If equipItemDic.IsNone(), the clothes stay as they are.
    void SetByDB(const UserProfile* userProfile, const Dict<int64_t, UserDressroomItem>& equipItemDic,
                 const UserAvatar* userAvatar);
    // If two items need the same slot, the character wears the later item.
    void SetByDB(const CDAvatar* avatar, const std::vector<std::shared_ptr<CDInventoryUniqItem>>& equipItems);
    // Copies another player's look. Skips unknown items and slots, and uses a default for an unknown body or part.
    void SetByDB(const GameFeed_Avatar* AvatarInfo);
    // Becomes the NPC with this id, such as NPC 12 for "npc.12". Other ids give the first NPC of NpcData.
    void SetByNpcPlayerID(std::string_view npcPlayerID);
    // The record from which other players' games draw this character.
    GameFeed_Avatar GetGameFeedAvatar() const;

    // A random avatar in random clothes; null when the tables offer no body.
    static std::shared_ptr<CDChar> MakeRandomChar();
    static std::shared_ptr<CDEquipItem> MakeRandomEquip(const DBC_ItemData& dbcItemData);
    static int32_t GetRandomColorID();

    // Puts `item` into the slot without copying it, and replaces the slot's previous item.
    void AddEquip(eEquip equip, std::shared_ptr<CDEquipItem> item);
    // Wears a copy of the item, and returns the copy or null. If ItemEquipType is Max, GetItemEquipType finds the slot.
    std::shared_ptr<CDEquipItem> ItemEquip(const CDInventoryUniqItem* UniqueItem, eEquip ItemEquipType = eEquip::Max);
    void RemoveEquip(eEquip equip);
    void RemoveEquipByUniqueKey(int64_t uniqueKey);
    void ClearEquip();
    // Takes all clothes off. The ids of the body and its parts stay.
    virtual void Clear() { ClearEquip(); }

    // The slot for an item's skin type. The result is Accessory1 for all accessories, and Max for null.
    static eEquip GetItemEquipType(Row<DBC_ItemData> dbcItemData);
    const Equips& EquipItems() const { return m_EquipItems; }
    // Return the item that is worn in a slot, or null. GetEquipItemType looks in the slot where UniqueItem belongs.
    std::shared_ptr<CDEquipItem> GetSkinEquipItem(eEquip equip) const;
    std::shared_ptr<CDEquipItem> GetEquipItemType(const CDInventoryUniqItem& UniqueItem) const;
    // Null if UniqueItem isn't worn.
    std::shared_ptr<CDEquipItem> GetEquipItem(const CDInventoryUniqItem& UniqueItem) const;
    bool IsEquipItem(const CDInventoryUniqItem& UniqueItem) const { return GetEquipItem(UniqueItem) != nullptr; }
    bool IsEquipItemId(int32_t ItemId) const;
    // Whether the item is made for this body.
    bool IsReqBodyType(const CDInventoryUniqItem& item) const;
    // Whether the player's own character is a girl.
    static bool IsGenderGirl();

    // GetBuffValues lists what each worn item adds to a buff. GetBuffValue returns the sum.
    std::vector<int32_t> GetBuffValues(Ref_BuffDesc buffDesc) const;
    int32_t GetBuffValue(Ref_BuffDesc buffDesc) const;
    // Appends the worn items that show an effect around the character.
    void GetEffectBuffItemIDList(std::vector<int32_t>& effectBuffIDList) const;

    // Get or set the part of this type. BODYTYPE means Char_ID. For an unknown type, the getter returns 0, and the
    // setter does nothing.
    int32_t GetCharPartID(Type_CharPartType partType) const;
    void SetCharPartID(Type_CharPartType partType, int32_t partID);
    // Returns a copy of the character in which `part` replaces the part of the same type. The copy is for a picture of
    // the head, so it wears only hair and eye items.
    std::shared_ptr<CDChar> WithPart(const DBC_CharPartData& part) const;
    // Sets the six parts to a body's defaults.
    void SetDefaultParts(const DBC_CharData& body);
    // Logs an error if the id of the body or of a part has no row in its table.
    void CheckCharData() const;

    eVtCharKind GetCharKind() const override { return Char_Kind; }
    int32_t GetCharID() const override { return Char_ID(); }
    int64_t GetCharUniqueKey() const override { return 0; }
    int32_t GetCharEolutionLv() const override { return 0; }
    Text GetSkinName(SkeletonRenderer_eParts parts) const override;
    int32_t GetSkinItemID(SkeletonRenderer_eParts parts) const override;
    // Each call computes the dye colours of all parts anew.
    const VtDyeingPartsInfos& GetDyeingPartsInfos() const override;
    bool UseDyeingColor() const override { return true; }
    bool UsePartsSkin() const override { return true; }

    // Each setter marks the affected colours as dirty.
    OBSERVABLE_WITH_SETTER(int32_t, Char_ID, 0)  // a row of CharData, or of NpcData for an NPC
    // Rows of CharPartData.
    OBSERVABLE_WITH_SETTER(int32_t, EyeColorDataID, 0)
    OBSERVABLE_WITH_SETTER(int32_t, HairSkinDataID, 0)
    Observable<int32_t> HairColorDataIdProperty;
    const int32_t& HairColorDataID() const { return HairColorDataIdProperty.Get(); }
    void SetHairColorDataID(const int32_t& id);
    OBSERVABLE_WITH_SETTER(int32_t, HairAccColorDataID, 0)
    OBSERVABLE_WITH_SETTER(int32_t, ClothSkinDataID, 0)
    OBSERVABLE_WITH_SETTER(int32_t, BodyColorDataID, 0)
    OBSERVABLE(int32_t, FaceSkinDataID, 0)
    OBSERVABLE_WITH_SETTER(int32_t, ZAccessory1, 0)
    OBSERVABLE_WITH_SETTER(int32_t, ZAccessory2, 0)

protected:
    // Copies the ids of another character's body and parts, but not its kind or its equipment.
    void CopyPartIds(const CDChar& other);

    Equips m_EquipItems;
    mutable VtDyeingPartsInfos m_DyeingPartsInfos{};

private:
    // The ids that all records of a character contain.
    struct PartIds {
        int32_t body, eyeColor, hairSkin, hairColor, clothSkin, bodyColor, faceSkin;
    };
    void BecomeUndressedPlayer(const PartIds& ids);
    void MarkDirty(std::initializer_list<SkeletonRenderer_eDyeingPartKind> parts);
    void MarkDirty(eEquip equip);

    eVtCharKind Char_Kind = eVtCharKind::Player;
};
