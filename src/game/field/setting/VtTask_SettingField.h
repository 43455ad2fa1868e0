// The tasks that bring the scene in line with a field's data, after the field was loaded or a reply has changed it.
#pragma once

#include "core/tasks/VtTask_Base.h"
#include "game/field/grid/TileCoord.h"
#include "generated/enums/eVtSettingFieldOption.h"

class CDField;
class CDFieldObject;
class VtPlacementObject;
struct RES_CHEAT_COMMAND;
struct UserFieldObject;
struct VtPacketFieldModifiedInfo;
template <class K, class V>
struct ModifiedInfo;

constexpr eVtSettingFieldOption operator|(eVtSettingFieldOption a, eVtSettingFieldOption b) {
    return eVtSettingFieldOption(int32_t(a) | int32_t(b));
}

// Loads the field's template and shows the skins of its zones. When the player enters a field, this task runs before
// VtTask_SettingField.
class VtTask_SettingFieldEnviroment final : public VtTask_Base {
    CLASS_TYPE(VtTask_SettingFieldEnviroment)

public:
    VtTask_SettingFieldEnviroment(std::shared_ptr<CDField> field, bool isEditMode, eVtSettingFieldOption option);
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override { return "VtTask_SettingRoomEnviroment()"; }

private:
    eVtSettingFieldOption SettingOption;
    std::shared_ptr<CDField> CurrentField;
    bool isEditMode;
};

// Places and removes the field's objects, and then sets up paths, music and all else that depends on them. If an object
// already has the right template, it stays and only gets its new record.
class VtTask_SettingField final : public VtTask_Base {
    CLASS_TYPE(VtTask_SettingField)

public:
    // Sets up the whole field or, if changes are given, only the changed objects. `field` must already contain the
    // changes. The pointers needn't stay valid after this call.
    VtTask_SettingField(std::shared_ptr<CDField> field, eVtSettingFieldOption option,
                        const VtPacketFieldModifiedInfo* localChanges = nullptr,
                        const ModifiedInfo<int64_t, UserFieldObject>* changes = nullptr, bool isEditField = false);
    ~VtTask_SettingField() override;
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override { return "VtTask_SettingRoom()"; }

    // Whether the field's template is the one in the scene.
    static bool IsLoaded(const CDField& field);

    bool isUpdate = false;    // if set, the task does nothing after the player has left the field
    TileCoord PrevCharCoord;  // the avatar's tile when the task was made, for the option UsePrevCoord

private:
    using Record = std::shared_ptr<CDFieldObject>;
    using Records = std::vector<Record>;
    using ObjectsByKey = Dict<int64_t, Ref<VtPlacementObject>>;

    bool Has(eVtSettingFieldOption flag) const { return int32_t(SettingOption) & int32_t(flag); }
    bool IsOutdated() const;
    void SortWork();
    void SortRecord(const Record& record);

    Routine SettingObjects(VtProgress print);
    Routine AddItems(Records records, bool isOnGround, VtProgress print);
    void ResetItem(const Record& record);
    void ResetItemOnGround(const Record& record);
    void AddItem(const Record& record);
    VtPlacementObject* FindInUniqueKeyZeroList(const CDFieldObject& record) const;
    void AddSpotObjects();
    static void CheckAnimationState(const CDFieldObject& record);

    void SettingSurroundings();
    bool CollectFarmPosSetting();
    void SettingMusic() const;
    void SettingBalloons() const;
    void SettingPostBox() const;
    void SettingCharacters() const;
    void ReleaseMemory() const;

    eVtSettingFieldOption SettingOption;
    std::shared_ptr<CDField> CurrentField;
    bool isEditField;

    // The unique keys of the objects to update or remove. Without `changes`, the task sets up the whole field.
    struct Changes {
        std::vector<int64_t> changed, removed;
    };
    std::optional<Changes> changes;

    // The records in the Reset lists already have an object on the field. Those in the Add lists need a new one. The
    // objects in the PutOn lists stand on other objects.
    Records ResetNormalItems, ResetPutOnItems, ResetCollectFarms;
    Records AddNormalItems, AddPutOnItems, AddCollectFarms;
    ObjectsByKey RemoveFieldObjectDic, RemoveCollectFarmDic;
    // The objects that the server hadn't saved when this task was created. When the task runs, it removes those that
    // are still unsaved.
    std::vector<Ref<VtPlacementObject>> UniqueKeyZeroFieldObjectList;
    size_t addedCount = 0;
    bool isTileDirty = false;
};

// Spawns the NPCs that are summoned by objects in a visited home.
class VtTask_SettingFriendSummonNPC final : public VtTask_Base {
    CLASS_TYPE(VtTask_SettingFriendSummonNPC)

public:
    explicit VtTask_SettingFriendSummonNPC(std::shared_ptr<CDField> field);
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override { return "VtTask_SettingRoomEnviroment()"; }

private:
    std::shared_ptr<CDField> CurrentField;
};

// Shows the zones' new states, and the objects in zones that have just been opened.
class VtTask_SettingZoneState final : public VtTask_Base {
    CLASS_TYPE(VtTask_SettingZoneState)

public:
    VtTask_SettingZoneState(std::shared_ptr<CDField> field, const List<int64_t>& unlockedKeys);
    VtTask_SettingZoneState(std::shared_ptr<CDField> field, const RES_CHEAT_COMMAND& res);
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override { return "VtTask_SettingZoneState()"; }

private:
    void Unlock(int64_t uniqueKey);

    std::shared_ptr<CDField> CurrentField;
    std::vector<std::shared_ptr<CDFieldObject>> UnLockedObjects;
};

// Applies the field's view mode to all objects again.
class VtTask_SetLastViewmode final : public VtTask_Base {
    CLASS_TYPE(VtTask_SetLastViewmode)

public:
    Routine _DoTask(VtProgress print) override;
};

// Opens the window for writing in the guest book of the visited home.
class VtTask_OpenFriendGuestbookWrite final : public VtTask_Base {
    CLASS_TYPE(VtTask_OpenFriendGuestbookWrite)

public:
    Routine _DoTask(VtProgress print) override;
    std::string DebugString() const override { return "VtTask_OpenFriendGuestbookWrite()"; }
};
