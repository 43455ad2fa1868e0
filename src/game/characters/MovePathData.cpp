/*
 * Turns the player's walk into JSON, and received JSON back into a walk that fits the field. Read
 * rejects text by size, syntax, path, start time and target, in that order. PassSecond then tells
 * how long the walk has been under way, so that a late receiver can join it midway.
 */
#include "game/characters/MovePathData.h"

#include "core/state/VtNetworkState.h"
#include "engine/base/JsonMapper.h"
#include "game/field/grid/VtFieldTileMgr.h"

using Point = MovePathData::Point;
DESCRIBE(Point, void, FIELD(x), FIELD(y))
DESCRIBE(MovePathData, void, FIELD(StartDateTime), FIELD(targetPostion), FIELD(MovePaths), FIELD(MovePetPaths))

namespace {

constexpr size_t MostBytes = 64 * 1024;
// No walk takes longer than this.
constexpr std::chrono::hours LongestWalk{1};

}  // namespace

MovePathData MovePathData::Make(VtFieldTileMgr& field, TileCoord target, VtWaypointMap paths, VtWaypointMap petPaths) {
    const glm::vec3 place = field.GetWorldPosByTileCoord(target, eVtFieldZValue::Zero);
    MovePathData move{VtNetworkState::CalculateServerUtcNow(), {place.x, place.y}};
    if (!paths.empty()) move.MovePaths = std::move(paths);
    if (!petPaths.empty()) move.MovePetPaths = std::move(petPaths);
    return move;
}

std::string MovePathData::ToJson() const { return JsonMapper::ToJson(*this); }

std::optional<MovePathData> MovePathData::Read(std::string_view json, VtFieldTileMgr& field) {
    // Checked before parsing, so that oversized text costs no work.
    if (json.size() > MostBytes) return std::nullopt;
    std::optional<MovePathData> move;
    try {
        move = JsonMapper::ToObject<MovePathData>(json);
    } catch (const JsonException&) {
        return std::nullopt;
    }
    if (!move || !field.PathFinder().IsValidPath(move->MovePaths)) return std::nullopt;
    if (move->StartDateTime > VtNetworkState::CalculateServerUtcNow() + LongestWalk) return std::nullopt;
    const glm::vec3 target{move->targetPostion.x, move->targetPostion.y, 0};
    // Written as a negated `<` so that NaN coordinates are rejected too, since every comparison
    // with NaN is false.
    if (!(glm::length(target) < 1e6f) || !field.GetTileInfoByWorldPos(target + field.TileCenterDir()))
        return std::nullopt;
    if (!field.PathFinder().IsValidPath(move->MovePetPaths)) move->MovePetPaths.clear();
    return move;
}

float MovePathData::PassSecond() const {
    const Date now = VtNetworkState::CalculateServerUtcNow();
    // Keeps the result between 0 and 3600. A start 5 seconds in the future gives 0, and one 90
    // minutes ago gives 3600.
    return std::chrono::duration<float>(now - std::clamp(StartDateTime, now - LongestWalk, now)).count();
}
