// Owns the placed objects of the field on screen, indexed by client key. It spawns and despawns them, knows the kind of
// the field, holds the object that the player moves in edit mode, and switches all objects between the view modes. It
// belongs to the home's scene and outlives the loaded fields. VtTask_SettingField fills it from a CDField.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"
#include "generated/enums/FieldType.h"

class CDField;
class CDFieldObject;
class CDInventoryStackItem;
class VtFieldTileMgr;
class VtPlacementObject;
struct DBC_ItemData;
struct TouchPoint;
enum class Ref_AnimationLists : int32_t;
enum class Ref_CraftType : int32_t;

enum class eVtWanderingLock : int32_t {
    EditMode = 1,
    ShopMain = 2,
    ShopEdit = 4,
    FlatMode = 8,
    UIPerformance = 16,
    LowSpec = 32
};

enum class ViewModeType : int32_t { NORMAL = 0, CARPET = 1, FLAT = 2 };
// A view mode's button switches to the next mode: NORMAL to CARPET, CARPET to FLAT, and FLAT to NORMAL.
enum class RoomViewModeButtonType : int32_t { NORMAL = 0, CARPET = 1, FLAT = 2 };
ENUM_TYPE(RoomViewModeButtonType)

// The purpose for which CheckPositionCorrect checks an object. Each purpose has its own error message, or none.
enum class VtObjectType : int32_t { FARMING = 0, CRAFTING = 1, FOOD = 2, DECO = 3, FURNITURE = 4, MAX = 5 };

class ObjectManager final : public Component {
    CLASS_TYPE(ObjectManager)

public:
    using Record = std::shared_ptr<CDFieldObject>;
    using Objects = std::vector<VtPlacementObject*>;

    static Ref<ObjectManager> instance;  // null outside the home's scene

    // The kind of the field on screen; None without a manager.
    static FieldType GetCurFieldType() { return instance ? instance->m_CurFieldType : FieldType::None; }
    // Whether the player is editing the field on screen.
    static bool IsEditing() { return instance && instance->isEditMode; }
    FieldType CurFieldType() const { return m_CurFieldType; }
    // Sets the kind of the field. For the square and the guild field, also sets the normal view mode.
    void SetCurFieldType(FieldType type);
    bool IsVelmora() const { return m_CurFieldType == FieldType::Velmora; }
    bool InRoom() const { return m_CurFieldType == FieldType::Room; }
    bool isFriendHome() const { return m_CurFieldType == FieldType::FriendHome; }
    bool isSquare() const { return m_CurFieldType == FieldType::Square; }
    bool isAssociation() const { return m_CurFieldType == FieldType::Association; }
    bool UseRoomEditMode() const { return UseSummonNpc() || isAssociation(); }
    bool UseDecoPenalty() const { return !isAssociation(); }
    bool UseSummonNpc() const { return IsVelmora() || InRoom(); }

    // Makes the scene show `room`: the player's current field, or edit mode's copy of it.
    void SettingRoom(std::shared_ptr<CDField> room, bool isEditMode, bool dynamicIsFirstSet, bool isEditField);
    // Show the skins of the field's walls and floors, but not the field's objects.
    void SettingEnviroment(std::shared_ptr<CDField> room, bool isEditMode);
    void SetRoomSkinItems(CDField& room, bool isEditMode);

    // Spawns and registers a record's object. Spawns nothing for a skin, or if the client key is taken.
    void AddFurniture(const Record& record, bool isAttatchObject, bool immediateUpdateStatus);
    bool AddFurnitureToDic(int64_t clientKey, VtPlacementObject& object, bool immediateUpdateStatus);
    // These unregister an object and return it to its pool. False when it was not registered.
    void RemoveFurniture(const Record& record, bool immediateUpdateStatus);
    bool RemoveFurniture(int64_t clientKey, bool immediateUpdateStatus);
    bool RemoveFurniture(VtPlacementObject& object, bool immediateUpdateStatus);
    // Removes the objects that were never saved.
    bool RemoveAll_UniqueKeyZeroFurniture(bool immediateUpdateStatus);
    // Removes all objects, before another field is set up.
    void ResetField();
    // Removes all objects and all of the pool's characters. Unlike ResetField, doesn't update the tile grid.
    void ClearAllObject();

    // These lookups use an index. All lookups, here and below, return null or an empty list when nothing matches.
    VtPlacementObject* GetFurnitureByClientKey(int64_t clientKey, bool IsDebugLog = false) const;
    VtPlacementObject* GetFurnitureByFieldObjectUniqueKey(int64_t uniqueKey) const;
    bool IsHaveFurnitureByClientKey(int64_t clientKey) const { return GetFurnitureByClientKey(clientKey); }
    bool IsHaveFurnitureByFieldObjectUniqueKey(int64_t key) const { return GetFurnitureByFieldObjectUniqueKey(key); }
    // All objects, in the order of registration. The lookups below have no index, and search all objects.
    Objects furnitures() const;
    Objects GetFurnituresByItemId(int32_t itemId) const;
    Objects GetFarmItemById(int32_t farmId) const;
    int32_t GetItemCount(int32_t itemId) const { return int32_t(GetFurnituresByItemId(itemId).size()); }
    VtPlacementObject* GetCraftObject(Ref_CraftType craftType, bool IsDebugLog = false) const;

    // Registers an object under a new key. False if `currentKey` is unknown, or if another object has `newKey`.
    bool ChangeClientKey(int64_t currentKey, int64_t newKey);
    // These give an object a new record. They return the object, or null on failure.
    VtPlacementObject* ApplyContextDataByClientKey(int64_t clientKey, const Record& record,
                                                   bool registerKit2dMaterialInfo = false);
    VtPlacementObject* ApplyContextDataByFieldObjectUniqueKey(int64_t uniqueKey, const Record& record,
                                                              bool registerKit2dMaterialInfo = false);
    VtPlacementObject* ApplyContextData(VtPlacementObject& object, const Record& record,
                                        bool registerKit2dMaterialInfo = false);

    // Shows or hides the objects that lack IgnorePerformenceOption. They are hidden while a window covers the field.
    void SetObjectActiveAll(bool active);

    // Ends the editing, or starts it with an item from the inventory or an object from the field.
    void SetEditMode(const std::shared_ptr<CDInventoryStackItem>& item, const Record& record, bool isEditModeOn,
                     bool callFocusEdit);
    void EditModeStart();
    // The object that the player holds, or null.
    VtPlacementObject* attachObject() const { return mAttachObject.Get(); }
    void SetAttatchObject(VtPlacementObject* object);
    // OnMouseDown starts a drag of the held object, and OnDrag continues it. `ahead` is how far the finger is from the
    // object, in pixels. The first OnDrag closes this gap.
    void OnMouseDown(glm::vec2 ahead = glm::vec2(0));
    void OnDrag(glm::vec2 delta);
    bool IsDragging() const;
    // Moves the held object by screen pixels, without snapping it to tiles.
    void MoveDelta(glm::vec2 delta);
    // Centres the view on the held object.
    void RePosition() const;
    void FlipAttatchObject();
    void ChangeAlphaOfAttatchObject(float alpha);
    void MoveCircleUI(Node& menu) const;
    // Saves the held object's position in its record. Returns false if the object can't stand there.
    bool SaveEditPosition(bool attachObjectClear);
    // Moves the selected or held object into edit mode's copy of the inventory. False if there is no such object.
    bool ItemKeep();
    // Puts the held object back where it came from.
    bool EditCancel();
    void ClearAttatchObject();
    void EditModeComplete();
    void AllEditComplete();
    // Hides the tile grids and the outlines of all objects.
    void HideGuides();

    void SetEditSkinMode();
    void EndEditSkinMode();
    // The number of the home's open zones that have this skin on their walls or their floor.
    int32_t GetUsingSkinItemCount(int32_t itemId) const;

    // These set the view mode: how all placed objects are drawn.
    void SetViewMode(RoomViewModeButtonType button);  // as a tap on this button does
    void SetViewMode_Normal();
    void SetViewMode_Carpet();
    void SetViewMode_Flat();
    void ApplyViewModeAgain();
    // Sets or clears a lock. Wandering objects stand still while any lock is set.
    void SetWanderingLock(eVtWanderingLock lock, bool isLock);
    bool IsWanderingLocked() const { return FieldObjectWanderingLock != eVtWanderingLock{}; }
    // Colours for an item's tiles in the flat view. Black if the table has no row for them.
    static Color GetFlatTileColor(const DBC_ItemData* item);
    static Color GetFlatTileOutLineColor(const DBC_ItemData* item);  // the same for all items

    // Locks the gathering spots that stand in closed zones, and refreshes what they show.
    void SettingCollectFarmsVisible(const CDField& field, VtFieldTileMgr& tiles, bool ignoreHarvestDirection);
    void SetFarmingCompleteObjAnimation(Ref_AnimationLists aniType);
    // Highlights the objects that can get the potion and have the same crop as `selected`.
    void SetFamingAmpouleMode(int32_t ampouleItemId, VtPlacementObject* selected);
    void EndFarmingAmpouleMode();

    // Whether an object may stand at its place. If not, and `type` is FARMING, CRAFTING or FOOD, shows the player a
    // message.
    bool CheckPositionCorrect(VtPlacementObject* target, VtObjectType type) const;
    // The decoration points that an object loses by standing in a wrong place.
    int32_t CalculateWrongPositionPenalty(VtPlacementObject* object) const;
    // Flags the records of misplaced objects and updates the decoration points.
    void CheckWorngPosition(bool isEditMode);
    // Tells the player how many objects are misplaced, if any.
    Routine CheckPostionEveryObject();
    static void Crash_Exception_CheckPositionCorrect(const std::string& kind);

    // Show the ring that fills during a long press. The press has already lasted ShowTime seconds. The ring is full
    // when the press has lasted CoolTime seconds.
    void showTimer(VtPlacementObject* object);
    void showTimer(int layer, const glm::vec3& centre, float ShowTime, float CoolTime);
    void closeTimer();

    FieldType m_CurFieldType = FieldType::None;
    ViewModeType CurrentViewMode = ViewModeType::NORMAL;
    eVtWanderingLock FieldObjectWanderingLock{};
    bool isEditMode = false;
    bool isSkinEditMode = false;
    bool isShowTimer = false;
    bool selectedFurniture = false;   // the held object was pressed and may be dragged
    bool IgnoreTimer = false;         // set by the tutorial: new crops don't start their countdowns
    int64_t tempObjectClientKey = 0;  // the key of the object that the current edit took from the inventory
    std::string attachedObjectName;   // the name of the last held object
    Ref<Node> EditArea;               // the arrows around the held object; set by the scene
    // The colours of tiles where the held object can be placed, and of tiles where it can't.
    Color SystemColor_Possible{0, 0, 0, 1}, SystemColor_Impossible{0, 0, 0, 1};

private:
    void OnCreated() override;

    void ReadSystemColors();
    bool Remove(int64_t clientKey, VtPlacementObject& object, bool immediateUpdateStatus);
    void IndexUniqueKey(VtPlacementObject& object) const;
    void UnindexUniqueKey(const VtPlacementObject& object) const;
    void ChangeAttachObject(VtPlacementObject* object);
    void ShowEditMarks(VtPlacementObject& held);
    void HideEditMarks();
    void FinishHolding(VtPlacementObject* held);
    bool IsDragStoppedByTutorial(const VtPlacementObject& held);
    static Routine SetOutlines(Ref<ObjectManager> manager);
    void AutoSetting_Wall_FrontSide(VtPlacementObject& held);

    Dict<int64_t, Ref<VtPlacementObject>> furnitureDic;
    // An index of the saved objects by unique key. It is rebuilt when the key of a record has changed.
    mutable std::unordered_map<int64_t, std::vector<Ref<VtPlacementObject>>> byUniqueKey;
    mutable uint64_t indexedKeyChanges = 0;
    Ref<VtPlacementObject> mAttachObject;
    glm::vec3 mouseDownScreenPoint{0};     // in a drag, the held object moves to the tile at this screen point
    std::weak_ptr<TouchPoint> dragFinger;  // the finger that drags the held object
};
