#include <set>
#include <sstream>

#include "core/collections/VtKeyGenerator.h"
#include "data/rules/Footprint.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/net/field.h"
#include "standin/game/Checks.h"
#include "standin/game/homes/Crops.h"
#include "standin/game/homes/HomeFields.h"
#include "standin/game/homes/HomePlans.h"
#include "standin/game/homes/LayoutEdit.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/Rules.h"

namespace {

// Reads a plan in the format that HomePlans.h describes, and puts the plan's objects into the home.
class Furnisher {
public:
    explicit Furnisher(RequestContext& context) : context(context), home(*context.player.fields) {}

    void Read(const std::string& plan) {
        std::istringstream lines(plan);
        for (std::string line; std::getline(lines, line);) {
            std::istringstream words(line);
            std::string word;
            if (!(words >> word)) continue;
            if (word == "zone")
                BeginZone(words);
            else if (word == "+")
                while (words >> word) PutExtra(word);
            else if (word.find('=') == std::string::npos)
                rows.insert(rows.begin(), word);
            else
                do PutPieces(word);
                while (words >> word);
        }
    }

private:
    void BeginZone(std::istringstream& words) {
        int32_t zoneId = 0;
        words >> zoneId;
        UserZone& zone = OpenZone(*DBC_ZoneList::GetData(zoneId, true));
        zoneSeq = zone.zoneSeq;
        std::erase_if(home.velmoraFieldObjects,
                      [this](const UserFieldObject& each) { return each.zoneSeq == zoneSeq; });
        for (std::string word; words >> word;) {
            std::sscanf(word.c_str(), "floor=%d", &zone.floorSkinItemId);
            std::sscanf(word.c_str(), "wall=%d", &zone.wallSkinItemId);
        }
        const Row<DBC_ZoneAreaInfo> area = DBC_ZoneAreaInfo::GetAll(zoneId)[0];
        corner = {area->StartX, area->StartY};
        rows.clear();
        firstIds.clear();
    }

    UserZone& OpenZone(const DBC_ZoneList& row) {
        if (std::ranges::count(home.fields, row.FieldId, &UserField::fieldId) == 0)
            AddField(home, *DBC_FieldList::GetData(row.FieldId, true));
        if (std::ranges::count(home.zones, row.ZoneId, &UserZone::zoneId) == 0)
            AddZone(home, std::ranges::find(home.fields, row.FieldId, &UserField::fieldId)->fieldSeq, row);
        return *std::ranges::find(home.zones, row.ZoneId, &UserZone::zoneId);
    }

    // Reads a word such as "S=4007~", and puts item 4007 wherever the plan's map has an S.
    void PutPieces(const std::string& word) {
        char sign = 0;
        int32_t itemId = 0, farmId = 0;
        std::sscanf(word.c_str(), "%c=%d:%d", &sign, &itemId, &farmId);
        const bool isFlip = word.ends_with('~');
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
        std::set<Footprint::Tile> covered;
        for (int32_t y = 0; item && y < std::ssize(rows); ++y)
            for (int32_t x = 0; x < std::ssize(rows[y]); ++x) {
                const Footprint::Tile tile{corner.x + x, corner.y + y};
                if (rows[y][x] != sign || covered.contains(tile)) continue;
                for (const Footprint::Tile each : Footprint(*item, tile, isFlip).tiles) covered.insert(each);
                UserFieldObject& object = Put(itemId, tile, isFlip);
                firstIds.emplace(sign, object.id);
                Grow(object, farmId);
            }
    }

    // Puts down one item. "4221@28,33~" means item 4221, flipped, on the tile (28, 33). "4604@0,0@T" means item 4604 on
    // top of the first object that the plan's map marks with T.
    void PutExtra(const std::string& word) {
        int32_t itemId = 0;
        Footprint::Tile tile{};
        char parent = 0;
        std::sscanf(word.c_str(), "%d@%d,%d@%c", &itemId, &tile.x, &tile.y, &parent);
        Put(itemId, tile, word.ends_with('~')).parentId = parent ? firstIds[parent] : 0;
    }

    UserFieldObject& Put(int32_t itemId, Footprint::Tile tile, bool isFlip) {
        UserFieldObject& object = home.velmoraFieldObjects.emplace_back();
        object.id = VtKeyGenerator::Instance().NewKey();
        object.zoneSeq = zoneSeq;
        object.itemId = itemId;
        object.posX = tile.x;
        object.posY = tile.y;
        object.isFlip = isFlip;
        object.remainedCount = GetInitialCount(RequireItem(itemId));
        return object;
    }

    // Starts a crop in an object. The crop's age depends on the object's tile, so that some crops are new and some are
    // ripe.
    void Grow(UserFieldObject& object, int32_t farmId) {
        if (farmId != 0)
            Sow(context, object, *DBC_FarmData::GetData(farmId, true), context.now.ToUnixMilliseconds());
        else
            StartProducing(context, object);
        const int64_t age = (object.harvestTime - object.seedTime) * ((object.posX + object.posY) % 4) / 3;
        object.seedTime -= age;
        object.harvestTime -= age;
    }

    RequestContext& context;
    UserFieldData& home;
    int32_t zoneSeq = 0;
    Footprint::Tile corner{};
    std::vector<std::string> rows;  // from the front to the back
    std::map<char, int64_t> firstIds;
};

}  // namespace

void FurnishHome(RequestContext& context, std::string_view plan) {
    if (context.player.fields->fields.empty()) return;  // without the game's data tables, a home has no fields
    Furnisher(context).Read(std::string(plan));
}
