// Tests the "Go" button of quest steps. It must lead the player to the place where the step can be done.
#include "data/indexes/VtNetGameData.h"
#include "engine/scene/Engine.h"
#include "game/ChangedRow.h"
#include "game/field/balloons/BalloonKinds.h"
#include "game/GameTest.h"
#include "game/GoToSquare.h"
#include "game/hud/CDLevelInfo.h"
#include "game/hud/VtUtilShortcut.h"
#include "game/items/VtGetItemMgr.h"
#include "game/player/CDUser.h"
#include "game/quest/book/CDQuest.h"
#include "game/quest/book/CDQuestMain.h"
#include "game/quest/book/VtUIWindowQuestMain.h"
#include "game/quest/missions/VtUIWindowDailyMissionResult.h"
#include "game/shop/CDShop.h"
#include "game/startup/VtRequestLogin.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_QuestInfoTable.h"
#include "generated/data/DBC_QuestStepTable.h"
#include "generated/data/DBC_StepType.h"
#include "generated/data/DBC_UiLinkType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/enums/Ref_UiLinkType.h"
#include "generated/enums/Type_ShortcutType.h"
#include "generated/net/quest.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr int32_t QuestId = 1001, StepId = 100101;  // OpenPageWith replaces this step with the step to test

class Shortcuts : public GameTest {
protected:
    static bool Sees(const char* target) { return ScriptPlayer::Look().find(target) != std::string::npos; }
    static void SetLevel(int32_t level) {
        CDUser::Mine()->LevelInfo->SetUserLevel(level);
        CDShop::Get()->SetShopItemInfoByLevelUp();
    }
    void OpenPageWith(const DBC_QuestStepTable& step) {
        row.row = step;
        row.row.StepId = StepId;
        UserQuest quest;
        quest.questId = QuestId;
        quest.readState = UserQuest::READ_STATE;
        quest.userQuestSteps.emplace_back().stepId = StepId;
        CDUser::Mine()->Quest->SetQuestInfo(quest);
        VtUIMode::WindowQuestMain()->SetQuestInfo(QuestId);
        Settle();
    }
    void GoHome() {
        while (!Sees("Room_Hud_Menu/Menu")) Play("back");
    }

    // Starts the game before `row` is constructed, since `row` needs the game's tables.
    struct Setup {
        explicit Setup(Shortcuts& test) { test.Start(); }
    } setup{*this};
    ChangedRow<DBC_QuestStepTable> row{StepId};
};

// Whether a quest step needs an object that isn't in the player's home, such as a workbench on the square.
bool IsPlaceMissing(const DBC_QuestStepTable& step) {
    const Row<DBC_StepType> kind = DBC_StepType::GetData(int32_t(step.StepType), true);
    const Row<DBC_UiLinkType> link = DBC_UiLinkType::GetData(kind->UILink, false);
    const Row<DBC_CraftingData> recipe = VtNetGameData::Get().InContainItemInCraftingReward(step.Value1, 0);
    const bool isMadeElsewhere = recipe && recipe->CraftObjGroupId == 0;
    return isMadeElsewhere || (link && link->FieldCheck && !VtGetItemMgr::IsPlaceByUILinkTypeObject(kind->UILink));
}

// The "Go" button works for each step of the story, even at the quest's minimum level.
TEST_F(Shortcuts, EachStepOfTheStoryLeadsSomewhere) {
    std::vector<DBC_QuestStepTable> steps;
    for (const Row<DBC_QuestStepTable> step : DBC_QuestStepTable::GetAll()) steps.push_back(*step);
    for (const DBC_QuestStepTable& step : steps) {
        const Type_ShortcutType kind = DBC_StepType::GetData(int32_t(step.StepType), true)->ShortcutType;
        if (kind == Type_ShortcutType::NONE || kind == Type_ShortcutType::MOVEFIELD || IsPlaceMissing(step)) continue;
        SCOPED_TRACE("step " + std::to_string(step.StepId));
        SetLevel(std::max(DBC_QuestInfoTable::GetData(step.QuestId, true)->ReqMinLv, 1));
        OpenPageWith(step);
        if (!Sees("Quest_main/Go")) {
            ADD_FAILURE() << "no way is offered";
        } else {
            Play("tap Quest_main/Go");
            EXPECT_FALSE(Sees("Quest_main/Go")) << "it leads nowhere";
        }
        GoHome();
    }
}

// Tests "Go" for each kind of step that opens a window, even if no quest has such a step yet.
TEST_F(Shortcuts, EachLinkOpensItsWindow) {
    AllowError("::GetData(");  // the test changes the step's kind, but not its values, so some lookups fail
    std::set<int32_t> seen;
    for (const Row<DBC_StepType> kind : DBC_StepType::GetAll()) {
        if (kind->ShortcutType != Type_ShortcutType::OPENUI || !seen.insert(int32_t(kind->UILink)).second) continue;
        SCOPED_TRACE("link " + std::to_string(int32_t(kind->UILink)));
        DBC_QuestStepTable step = row.original;
        step.StepType = Ref_StepType(kind->StepType);
        if (IsPlaceMissing(step)) continue;
        SetLevel(30);
        OpenPageWith(step);
        Play("tap Quest_main/Go");
        EXPECT_FALSE(Sees("Quest_main/Go")) << "it leads nowhere";
        GoHome();
    }
}

TEST_F(Shortcuts, ALinkShowsThePictureOfItsPlace) {
    DBC_QuestStepTable step = row.original;
    step.StepType = Ref_StepType::OPEN_LINK;
    for (const auto& [link, picture] : {std::pair("velmoralink://MOVEFIELD.100", "icon_queststep_link"),
                                        {"velmoralink://VISITFRIEND.0", "icon_queststep_social"},
                                        {"velmoralink://UIOPEN.3", "icon_dress"},
                                        {"velmoralink://SHOPOPEN.102", "icon_pet"}}) {
        step.Value7 = link;
        OpenPageWith(step);
        EXPECT_EQ(CDQuestMain::Get()->GetQuestStep(0)->IconName(), picture);
    }
}

TEST_F(Shortcuts, APlaceThatIsMissingSaysHowToGetIt) {
    for (const auto& [link, words] :
         {std::pair(Ref_UiLinkType::NPCSHOP, "로빈의 길 열기"), {Ref_UiLinkType::MARKET, "시장 가게 놓기"}}) {
        EXPECT_FALSE(VtUtil::ShortCutUILink(link));
        Play(std::string("until Shortcut_Failed_No_Object \"") + words + "\"\ntap Shortcut_Failed_No_Object/One");
    }
}

TEST_F(Shortcuts, OnlyTheHomeIsDecorated) {
    Play(GoToSquare);
    EXPECT_FALSE(VtUtil::ShortCutUILink(Ref_UiLinkType::ROOMEDIT));
    Play("until Toast\nexpect !Room_Hud_BottomEdit");
    EXPECT_TRUE(VtUtil::ShortCutUILink(Ref_UiLinkType::SHOP));
    Play("until Shop_Main/Shop_LayoutItem\ntap Shop_Main/Shop_LayoutItem\nexpect invenroty_popup_info/Buy");
}

// The player opens the mission window on the square. When the window closes, the player must still be on the square.
TEST_F(Shortcuts, OnTheSquareTheMissionsCloseToTheSquare) {
    Play(GoToSquare);
    const auto see = [this](const std::function<void()>& close) {
        EXPECT_TRUE(VtUtil::ShortCutUILink(Ref_UiLinkType::DAILYMISSION));
        Play("until Daily_Mission_Main/Slot");
        close();
        Play("until !Daily_Mission_Main\nwait 1\nexpect Square_Hud_Group_RT\nexpect !Room_Hud_Menu");
    };
    see(VtRequest::Do_RefreshDailyMission);  // a new day begins
    see([] { VtUIMode::WindowDailyMissionResult()->OnButton_MissionResultWindow(); });
}

TEST_F(Shortcuts, AWebPageOpensInTheBrowser) {
    DBC_QuestStepTable step = row.original;
    step.StepType = Ref_StepType::OPEN_LINK;
    step.Value7 = "https://news.example/";
    OpenPageWith(step);
    Play("tap Quest_main/Go");
    const auto links = game.device.GetCalls("OpenLink");
    ASSERT_EQ(links.size(), 1u);
    EXPECT_EQ(links[0].arguments[0].ToString(), step.Value7);
}

TEST_F(Shortcuts, OnTheSquareArrowsStandOverTheWildPetsThatAStoryAsksFor) {
    const auto countArrows = [] { return Engine::FindAll<VtUIShortCutBalloon>().size(); };
    const Row<DBC_QuestStepTable> catchPet = DBC_QuestStepTable::GetData(102601, true);
    ASSERT_EQ(catchPet->StepType, Ref_StepType::PET_CATCH);
    OpenPageWith(*catchPet);
    Play("tap Quest_main/Go\nuntil Square_Hud_Group_RT\nwait 1");
    EXPECT_GT(countArrows(), 0u);
    Play("tap item:2800,2801\nuntil Pet_Ready");
    EXPECT_EQ(countArrows(), 0u);
}

}  // namespace
