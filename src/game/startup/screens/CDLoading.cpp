/*
 * Supplies the loading windows with progress, tips, pictures and the version text. Tips have two
 * sources: TakeLoadingInfo stores the server's texts, and ReadTips fills a set from the table if
 * nothing has been stored there yet. The SetTipString functions then pick one text from a set and
 * publish it as TipDesc. All of this state sits in one shared instance, which lasts until the
 * application is reset.
 */
#include "game/startup/screens/CDLoading.h"

#include "core/settings/VtBuildVersion.h"
#include "core/state/VtGameReset.h"
#include "core/state/VtGameStatus.h"
#include "engine/base/Format.h"
#include "game/field/sprites/VtKit2dMaterialMgr.h"
#include "game/startup/content/VtPatcher.h"
#include "game/startup/screens/VtUICustomLoadingWindowMgr.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "game/startup/VtGlobalTimeMgr.h"
#include "generated/data/DBC_LoadingData.h"
#include "net/VtNetRandom.h"

DESCRIBE(CDLoading, Context, OBSERVED(CurPercent), OBSERVED(MaxPercent), OBSERVED(TipDesc),
         OBSERVED(NetworkConnectionType), OBSERVED(VersionText), OBSERVED(NGWordURL), OBSERVED(LuckyBoxGuideUrl))

static std::shared_ptr<CDLoading> shared;
static const VtGameReset reset(VtGameReset::Application, [] { shared.reset(); });

const std::shared_ptr<CDLoading>& CDLoading::Get() {
    if (!shared) shared = std::make_shared<CDLoading>();
    return shared;
}

// The articles have to be stored before SettingTipInfo, which reads them from ArticleInfos.
void CDLoading::TakeLoadingInfo(const GetLoadingImageRes& data) {
    SetNGWordURL(data.bannedWordUrl);
    SetLuckyBoxGuideUrl(data.luckyBoxGuideUrl);
    ArticleInfos = data.loadingArticles;
    ImageInfos = data.loadingImages;
    SettingTipInfo();
    UpdateVersoinText();
}

void CDLoading::SettingTipInfo() {
    if (ArticleInfos.empty()) return;
    TipsByProgress start;
    Tips visit, opening;
    std::vector<const LoadingArticle*> openingArticles;
    for (const LoadingArticle& article : ArticleInfos) {
        if (!article.isShow) continue;
        const auto type = Type_LoadingType(article.loadingType);
        // The map sorts by percentage, which SetTipStringByPriority relies on. If two articles
        // have the same progress, the later one wins.
        if (type == Type_LoadingType::STARTAPP) start[article.progress] = article.article;
        if (type == Type_LoadingType::VISITFILED) visit.push_back(article.article);
        if (type == Type_LoadingType::OPENING1) openingArticles.push_back(&article);
    }
    // Opening texts are put in order of id, and equal ids keep the server's order. The visit tips
    // need no sorting, because one is picked at random.
    std::ranges::stable_sort(openingArticles, {}, &LoadingArticle::id);
    for (const LoadingArticle* article : openingArticles) opening.push_back(article->article);
    // All three sets are replaced, even by an empty one. An empty set still counts as present, so
    // ReadTips won't fill it from the table.
    m_TipStringStartAppDic = std::move(start);
    m_TipStringVisitField = std::move(visit);
    m_TipStringOpening1 = std::move(opening);
}

List<LoadingImage> CDLoading::GetRandomImageUrl(Type_LoadingType loadingType) const {
    if (ImageInfos.IsNone()) return {};
    List<LoadingImage> images = List<LoadingImage>::Empty();
    // Types other than STARTAPP and VISITFILED match no picture and give an empty list.
    for (const LoadingImage& image : ImageInfos)
        if (image.isShow && ((loadingType == Type_LoadingType::STARTAPP && image.isApp) ||
                             (loadingType == Type_LoadingType::VISITFILED && image.isResource)))
            images.push_back(image);
    const auto count = int32_t(images.size());
    // The result is used as an index, so this relies on the upper bound being exclusive.
    const auto any = [&] { return size_t(VtNetRandom::CreateRandomNumber(0, count)); };
    // Shuffles by swapping two random places as often as there are pictures, so 4 pictures get 4
    // swaps. Both places may be the same, which changes nothing. With fewer than two pictures
    // there is nothing to swap.
    for (int32_t i = 0; count > 1 && i < count; ++i) {
        const size_t first = any();
        std::swap(images[first], images[any()]);
    }
    return images;
}

// Returns `tips`. The first call reads them from the table. Returns null until the table is loaded.
template <class Made, class Add>
static const Made* ReadTips(std::optional<Made>& tips, Type_LoadingType type, const Add& add) {
    // The optional tells "not read yet" from "read, but no rows matched", so the table is gone
    // through once even if it has no tips of this type.
    if (!tips && VtGameStatus::IsAssetBundleAfter()) {
        tips.emplace();
        for (Row<DBC_LoadingData> row : DBC_LoadingData::GetAll())
            if (row->LoadingType == type) add(*tips, *row);
    }
    return tips ? &*tips : nullptr;
}
static void AddText(CDLoading::Tips& tips, const DBC_LoadingData& row) { tips.push_back(row.GetDesc()); }

const CDLoading::TipsByProgress* CDLoading::TipStringStartAppDic() {
    return ReadTips(m_TipStringStartAppDic, Type_LoadingType::STARTAPP,
                    [](TipsByProgress& tips, const DBC_LoadingData& row) { tips[row.ProcessMax] = row.GetDesc(); });
}
const CDLoading::Tips* CDLoading::TipStringVisitField() {
    return ReadTips(m_TipStringVisitField, Type_LoadingType::VISITFILED, AddText);
}
const CDLoading::Tips* CDLoading::TipStringOpening1() {
    return ReadTips(m_TipStringOpening1, Type_LoadingType::OPENING1, AddText);
}

void CDLoading::SetTipStringByRandom() {
    const Tips* tips = TipStringVisitField();
    // Without any tips, the current text stays.
    if (tips && !tips->empty()) SetTipDesc((*tips)[size_t(VtNetRandom::CreateRandomNumber(0, int32_t(tips->size())))]);
}

void CDLoading::SetTipStringByPriority(float percentage) {
    const TipsByProgress* tips = TipStringStartAppDic();
    if (!tips) return;
    const float percent = percentage * 100;
    // Finds the first key above the current percentage. With the keys 25, 50 and 100, a percentage
    // of 0.4 shows the tip of 50, and exactly 0.5 already shows the tip of 100. At 1.0 no key is
    // left, so the last text stays.
    const auto next = std::ranges::find_if(*tips, [&](const auto& tip) { return float(tip.first) > percent; });
    if (next != tips->end()) SetTipDesc(next->second);
}

bool CDLoading::IsLoadingSprites() const { return VtKit2dMaterialMgr::IsLoading(); }

void CDLoading::ResumeGameTime() {
    if (VtGlobalTimeMgr::IsInstancing()) VtGlobalTimeMgr::Get()->SetPauseBySystemMenu(false);
}

void CDLoading::UpdateVersoinText() {
    // The memory reads as 0 while the status manager doesn't exist.
    const int32_t memory = VtGlobalGameStatusMgr::IsInstancing() ? VtGlobalGameStatusMgr::Get()->deviceMemTotal : 0;
    SetVersionText(Format("Version : {0}.{1}.{2}.{3}.{4}", VtBuildVersion::BuildVersion, VtBuildVersion::RevisionNumber,
                          VtPatcher::PatchVersionNum(), memory, VtBuildVersion::BuildScriptingBackend));
}

List<VtUIWindowPrefab> CDLoading::TakeCustomLoadingWindows() {
    // If the manager already exists, the list is empty. The windows are handed over only by a call
    // that finds no manager and gets it here.
    if (VtUICustomLoadingWindowMgr::IsInstancing()) return {};
    VtUICustomLoadingWindowMgr* windows = VtUICustomLoadingWindowMgr::Get();
    if (!windows) return {};
    return {windows->CustomLoadingWindowList.begin(), windows->CustomLoadingWindowList.end()};
}
