// The contents of all loading windows: the progress, a tip, the server's pictures, and the game's version. The tips
// come from a table until the server sends other tips.
//
//     CDLoading::Get()->SetTipDesc(text);              // a status line in place of a tip
//     CDLoading::Get()->SetVisitFieldGroups(Ref_FieldGroup::Home, Ref_FieldGroup::Villa);   // before a visit
#pragma once

#include "engine/bind/Context.h"
#include "generated/enums/Ref_FieldGroup.h"
#include "generated/enums/Type_LoadingType.h"
#include "generated/net/session.h"
#include "ui/common/VtUILoadingWindow.h"

class CDLoading final : public Context, public LoadingModel {
    CLASS_TYPE(CDLoading)

public:
    static const std::shared_ptr<CDLoading>& Get();

    OBSERVABLE(float, CurPercent, 0)
    OBSERVABLE(float, MaxPercent, 100)
    OBSERVABLE(std::string, TipDesc, "")
    OBSERVABLE(std::string, NetworkConnectionType, "")  // "cellular", "wifi" or "lost"
    OBSERVABLE(std::string, VersionText, "")
    OBSERVABLE(std::string, NGWordURL, "")  // where the list of banned words is
    OBSERVABLE(std::string, LuckyBoxGuideUrl, "")

    // Pictures and texts, which the server sends at each version check.
    List<LoadingImage> ImageInfos;
    List<LoadingArticle> ArticleInfos;
    // Stores the whole reply.
    void TakeLoadingInfo(const GetLoadingImageRes& data);
    // Replaces the tips with the visible texts in ArticleInfos. Does nothing if ArticleInfos is empty.
    void SettingTipInfo();
    // The pictures for this type of loading screen, in random order. Empty until the server has sent some.
    List<LoadingImage> GetRandomImageUrl(Type_LoadingType loadingType) const;

    // The tips that the server has sent, or else the table's tips. Null before the tables are loaded.
    using TipsByProgress = std::map<int32_t, std::string>;  // the key is the percentage up to which a tip is shown
    using Tips = std::vector<std::string>;
    const TipsByProgress* TipStringStartAppDic();
    const Tips* TipStringVisitField();
    const Tips* TipStringOpening1();
    // Replace the tips. If `tips` is std::nullopt, the next use reads the tips from the table.
    void SetTipStringStartAppDic(std::optional<TipsByProgress> tips) { m_TipStringStartAppDic = std::move(tips); }
    void SetTipStringVisitField(std::optional<Tips> tips) { m_TipStringVisitField = std::move(tips); }
    void SetTipStringOpening1(std::optional<Tips> tips) { m_TipStringOpening1 = std::move(tips); }
    void SetTipStringByRandom() override;
    void SetTipStringByPriority(float percentage) override;

    void UpdateVersoinText();

    // The latest trip's origin and destination. VtUIWindowFieldLoading sets both to Max when it closes.
    Ref_FieldGroup VisitFromFieldGroupType() const override { return visitFrom; }
    Ref_FieldGroup VisitToFieldGroupType() const override { return visitTo; }
    void SetVisitFieldGroups(Ref_FieldGroup from, Ref_FieldGroup to) { visitFrom = from, visitTo = to; }

    List<VtUIWindowPrefab> TakeCustomLoadingWindows() override;
    bool IsLoadingSprites() const override;
    void ResumeGameTime() override;

private:
    std::optional<TipsByProgress> m_TipStringStartAppDic;
    std::optional<Tips> m_TipStringVisitField, m_TipStringOpening1;
    Ref_FieldGroup visitFrom = Ref_FieldGroup::Max, visitTo = Ref_FieldGroup::Max;
};
