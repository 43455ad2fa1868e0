#include "standin/game/Neighbours.h"

#include "standin/game/PlayerState.h"

const std::vector<UserProfile>& GetNeighbours() {
    static const std::vector<UserProfile> neighbours = [] {
        constexpr std::pair<const char*, const char*> people[] = {
            {"Bori", "photo_dog.png"},    {"Juniper", "photo_fox.png"},
            {"Kiko", "photo_cat.png"},    {"Maru", ""},
            {"Nell", "photo_rabbit.png"}, {"Tobi", ""}};
        std::vector<UserProfile> profiles;
        for (const auto& [nickname, photo] : people) {
            UserProfile& profile = profiles.emplace_back();
            profile.playerId = std::to_string(2'000'000 + profiles.size()) + ".standin";
            profile.nickname = nickname;
            profile.profileUrl = photo;
            profile.level = 10 + 3 * int32_t(profiles.size());
        }
        return profiles;
    }();
    return neighbours;
}

std::optional<UserProfile> FindProfile(const Visit& visit, const std::string& playerId) {
    const auto found = visit.players.All().find(playerId);
    if (found != visit.players.All().end() && found->second.info && found->second.info->profile)
        return *found->second.info->profile;
    for (const UserProfile& neighbour : GetNeighbours())
        if (neighbour.playerId == playerId) return neighbour;
    return std::nullopt;
}
