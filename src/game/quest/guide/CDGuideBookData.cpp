/*
 * Builds the guide book's pages from the book table and the player's progress. ListPages picks the
 * rows of one type, and the constructor copies in the progress that belongs to that type.
 * ListNpcPages and ListCollectionPages then filter or sort the result, and the latter also
 * attaches each collection's items.
 */
#include "game/quest/guide/CDGuideBookData.h"

#include "core/time/VtUtilTime.h"
#include "data/indexes/VtUtilTestData.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_BookCollection.h"
#include "generated/data/DBC_BookData.h"
#include "generated/data/DBC_GFTable.h"
#include "generated/data/DBC_NpcData.h"

namespace {

enum class BookDetailType : int32_t { NPC, COLLECTION };

std::optional<Date> ReadDate(const Text& text) { return VtUtil::StringToDateTime(text, "yyyy-MM-dd HH:mm:ss"); }

// Lists the pages of a type. If a villager has several rows, only the first row counts, even if that row is hidden.
GuideBookPages ListPages(const CDUser& me, BookDetailType bookType) {
    GuideBookPages pages;
    std::unordered_set<int32_t> villagers;
    for (const Row<DBC_BookData> row : DBC_BookData::GetAll()) {
        if (BookDetailType(row->BookType) != bookType) continue;
        // The villager is recorded before the visibility check below. In the opposite order, a
        // later visible row would take the place of a hidden first one.
        if (bookType == BookDetailType::NPC && !villagers.insert(row->NpcId).second) continue;
        if (VtUtil::IsDBCShow(row->IsShow, row->IsTestData))
            pages.push_back(std::make_shared<CDGuideBookData>(*row, me));
    }
    return pages;
}

}  // namespace

CDGuideBookData::CDGuideBookData(const DBC_BookData& row, const CDUser& me)
    : BookId(row.BookId), SortIndex(row.SortIndex), endDate(ReadDate(row.EndDate)) {
    // A collection keeps its end date even without a start date, and its villager fields stay at
    // their defaults.
    if (BookDetailType(row.BookType) == BookDetailType::COLLECTION) {
        ProgressValue = me.GetCollectionProgressValue(BookId);
        return;
    }
    // Only villagers with a start date have a time limit. If their end date is missing, their time is already over.
    if (!ReadDate(row.StartDate))
        endDate.reset();
    else if (!endDate)
        endDate = Date();
    NpcId = row.NpcId;
    hasNPC = me.GFInfo->CheckHaveNPC(NpcId);
    GF_Level = me.GFInfo->GetGFLevelByNPCId(NpcId);
    currentExp = me.GFInfo->GetGFExp(NpcId);
    targetExp = CDGFInfo::GetNextEXP(currentExp);
}

Row<DBC_BookData> CDGuideBookData::BookData() const { return DBC_BookData::GetData(BookId, true); }

// If a level starts at 100 and the next at 300, a value of 150 gives 50 / 200 = 0.25. When the
// target isn't above the start, the level counts as full, which also avoids dividing by zero. A
// level without a row starts at 0.
float CDGuideBookData::GetGFProgress() const {
    const Row<DBC_GFTable> level = DBC_GFTable::GetData(GF_Level, false);
    const int32_t start = level ? level->GFExp : 0;
    return targetExp > start ? float(currentExp - start) / float(targetExp - start) : 1;
}

GuideBookPages ListNpcPages(const CDUser& me) {
    GuideBookPages pages = ListPages(me, BookDetailType::NPC);
    // Drops pages whose villager has no row in DBC_NpcData.
    std::erase_if(pages, [](const auto& page) { return !DBC_NpcData::GetData(page->NpcId, false); });
    // False sorts before true, so negating hasNPC puts the villagers already met in front.
    std::ranges::stable_sort(pages, {}, [](const auto& page) { return std::pair(!page->hasNPC, page->SortIndex); });
    return pages;
}

GuideBookPages ListCollectionPages(const CDUser& me) {
    GuideBookPages pages = ListPages(me, BookDetailType::COLLECTION);
    std::ranges::stable_sort(pages, {}, [](const auto& page) { return std::pair(page->SortIndex, page->BookId); });

    // The plain pointers stay valid because pages owns the objects throughout this function.
    std::unordered_map<int32_t, CDGuideBookData*> byId;
    for (const auto& page : pages) byId[page->BookId] = page.get();
    std::vector<Row<DBC_BookCollection>> entries(DBC_BookCollection::GetAll().begin(),
                                                 DBC_BookCollection::GetAll().end());
    // Sorting the entries before handing them out gives every CollectionIds its final order, with
    // ReqItemId deciding ties.
    std::ranges::stable_sort(entries, {},
                             [](const auto& entry) { return std::pair(entry->SortIndex, entry->ReqItemId); });
    // Entries whose page isn't listed are skipped.
    for (const Row<DBC_BookCollection> entry : entries)
        if (const auto page = byId.find(entry->BookId); page != byId.end())
            page->second->CollectionIds.push_back(entry->ReqItemId);
    return pages;
}
