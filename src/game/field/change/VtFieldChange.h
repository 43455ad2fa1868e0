// A move of the player from one field to another: home, villa, room, a friend's home, the square, the guild hall. There
// is at most one at a time. The move is over when this object is destroyed. The request that began the move and the
// tasks that load the field hold the object, so a move also ends when a new login drops them half-way. During a move,
// the input is locked, so that the player can't change the field that is being left.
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
        // The field becomes the current one of the home. Without a field nothing is loaded.
        std::shared_ptr<CDHome> home;
        std::shared_ptr<CDField> field;
        FieldType type = FieldType::Velmora;
        eVtUIMode mode = eVtUIMode::Room;  // becomes the only window mode; None leaves the windows as they are
        eVtSettingFieldOption option = DefaultOption();
        std::optional<TileCoord> arrival;  // where the avatar stands, with the option UsePrevCoord
        // These run behind the loading window: before the old field goes, after the new one is set up, and at the end.
        std::function<void()> onLeave;
        std::vector<std::shared_ptr<VtTask_Base>> tasks;
        std::function<void()> onArrive;
    };
    // The options that place the avatar at the door, and release the old field's memory.
    static eVtSettingFieldOption DefaultOption();
    // Leads to one of the player's own main fields.
    static Destination ToOwnField(std::shared_ptr<CDField> field);
    // A random tile of the area where players from one field arrive in another; none when the table has no such area.
    // The square and the guild hall may have several areas, so that not everybody arrives in one place.
    static std::optional<TileCoord> GetFieldSpawn(const CDField* from, const CDField& to);

    // Begins a move. Null if another move is under way, which is reported under the caller's name.
    static std::shared_ptr<VtFieldChange> Begin(const std::string& source, eKind kind = eKind::Field);
    static bool IsChanging() { return !current.expired(); }

    // Shows the loading window, and replaces the field behind it. When the new field can't be shown, the player comes
    // back to a main field of their own.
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
    std::shared_ptr<CDField> wayBack;  // where the player returns if the new field can't be shown; null once used
};
