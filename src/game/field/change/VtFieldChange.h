// Moves the player to another field, for example to a friend's home. Only one move can run at a time. The move ends
// when the last shared_ptr to the VtFieldChange is gone. During a move, the input is locked.
//
//     const auto change = VtFieldChange::Begin("VtRequest._Room_Visit", VtFieldChange::eKind::Room);
//     if (!change) co_return;
//     co_await VtNetwork::RequestNimbo(...);      // if refused, just return: the player stays in the field
//     change->Load(loadingOption, {.home = home, .field = room, .type = FieldType::Room, ...});
#pragma once

#include "core/tasks/VtTask_Base.h"
#include "game/field/grid/TileCoord.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/FieldType.h"

class CDField;
class CDHome;
class VtUIInputLock;
enum class eVtLoadingOption : int32_t;
enum class eVtSettingFieldOption : int32_t;

class VtFieldChange : public std::enable_shared_from_this<VtFieldChange> {
public:
    // Where the move leads: into a room, to a shared field, or elsewhere. Only used in error reports.
    enum class eKind { Field, Room, Square };

    struct Destination {
        // `field` becomes the current field of `home`. If one of them is null, nothing is loaded.
        std::shared_ptr<CDHome> home;
        std::shared_ptr<CDField> field;
        FieldType type = FieldType::Velmora;
        eVtUIMode mode = eVtUIMode::Room;  // the UI mode in the new field; None keeps the current mode
        eVtSettingFieldOption option = DefaultOption();
        std::optional<TileCoord> arrival;  // the avatar's first tile, if `option` has UsePrevCoord
        // These run while the loading window covers the field.
        std::function<void()> onLeave;                    // before the old field is removed
        std::vector<std::shared_ptr<VtTask_Base>> tasks;  // after the new field is set up
        std::function<void()> onArrive;                   // at the end of the move, if the new field can be shown
    };
    // The options that place the avatar at the door, and release the old field's memory.
    static eVtSettingFieldOption DefaultOption();
    // Returns the destination for a main field of the player's own home. For a room, the caller also sets `type` and
    // `mode`.
    static Destination ToOwnField(std::shared_ptr<CDField> field);
    // Returns a random arrival tile for a move between two fields. Returns nothing if the table DBC_FieldSpawnTileCoord
    // has no tiles for these fields.
    static std::optional<TileCoord> GetFieldSpawn(const CDField* from, const CDField& to);

    // Begins a move. If another move is still running, reports an error with the caller's name and returns null.
    static std::shared_ptr<VtFieldChange> Begin(const std::string& source, eKind kind = eKind::Field);
    static bool IsChanging() { return !current.expired(); }

    // Shows the loading window, and replaces the field behind it. If the new field can't be shown, the player returns
    // to a main field of their own home.
    void Load(eVtLoadingOption loadingOption, Destination destination);
    bool IsLoading() const { return isLoading; }

    explicit VtFieldChange(eKind kind);

private:
    static Routine _Enter(std::shared_ptr<VtFieldChange> change, Destination destination);
    static Routine _Arrive(std::shared_ptr<VtFieldChange> change, Destination destination);

    static inline std::weak_ptr<VtFieldChange> current;

    eKind kind;
    bool isLoading = false;
    std::shared_ptr<const VtUIInputLock> inputLock;
    std::shared_ptr<CDField> wayBack;  // the player returns here if the new field can't be shown; null after the return
};
