/*
 * Checks how an animation control moves from state to state, turns and dresses its figure, and
 * runs its effects. The fixture puts animation rows into the game data, hangs a small owner
 * component on the doll and lets that owner pass its lifecycle calls on to the control. A test
 * asks for a state, lets time pass with Run and then compares the recorded state names, the bone's
 * height, the mesh's vertex count or the effect nodes. The rows have to be in the database before
 * InitGameData, and the control needs InitAnimControl before its first state.
 */
#include "core/HookOverride.h"
#include "DollFixture.h"
#include "game/dress/VtCharLookDefault.h"
#include "game/field/effects/VtEffectControl.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/field/skeletons/VtUISkelEventHandler.h"

using testing::ElementsAre, testing::IsEmpty;

namespace {

using eParts = SkeletonRenderer::eParts;

class Figure final : public Component, public ISkelAnimOwner {
public:
    VtSkelAnimControl& GetSkelAnimControl() override { return control; }
    Node& MyObject() override { return GetNode(); }
    Component& MyComponent() override { return *this; }
    glm::vec3 GetLossyScale() const override { return GetNode().GetScale(); }
    glm::vec3 GetLocalScale() const override { return GetNode().GetLocalScale(); }
    void SetLocalScale(const glm::vec3& scale, bool) override {
        GetNode().SetLocalScale(scale);
        // A change of scale updates the mirroring of the effects in the same call, so a turn shows
        // on them without waiting for a frame.
        control.UpdateEffectMirror();
    }
    bool IsAllowWaitState() const override { return true; }

    void OnEnabled() override { control.OnOwnerEnabled(); }
    void OnLateFrame() override { control.UpdateEffectTransform(); }
    void OnDisabled() override { control.OnOwnerDisabled(); }
    void OnDestroyed() override { control.OnOwnerDestroyed(); }

    VtSkelAnimControl control;
};

struct VtSkelAnimControlTest : DollFixture {
    void SetUp() override {
        DollFixture::SetUp();
        // Both random times of stand01 are 2 and just one of its two variations exists, so its
        // change to idle01 after 2 seconds doesn't depend on chance. idle03 and sad01 name each
        // other as successor. idle01 and cut_tree have no back animation. The row in
        // AnimChangeList overrides a default: after walk01, idle01 goes on to cut_tree instead of
        // stand01.
        Open(
            R"(INSERT INTO AnimationLists (AnimName, AnimLoopType, DefaultNextAnim, RndMinTime, RndMaxTime, RndAnimLists,
                                            ExistFrontAnim, ExistBackAnim) VALUES
                ('stand01', 1, 'Max', 2, 2, 'shy01|idle01', 1, 1), ('walk01', 1, 'Max', 0, 0, 'shy01', 1, 1),
                ('idle01', 0, 'stand01', 0, 0, '', 1, 0), ('cut_tree', 0, 'stand01', 0, 0, '', 1, 0),
                ('idle03', 0, 'sad01', 0, 0, '', 1, 1), ('sad01', 0, 'idle03', 0, 0, '', 1, 1);
                INSERT INTO AnimChangeList (ACId, BeforeAnimName, CurrentAnimName, NextAnimName) VALUES
                (1, 'walk01', 'idle01', 'cut_tree');
                INSERT INTO PetData (PetId, PetE1SkinId, PetE2SkinId) VALUES (5, 1, 2);
                INSERT INTO PetSkinInfo (PetSkinId, PetSkinBody) VALUES (1, 'shirt'), (2, 'Bow'))");
        VtNetGameData::Get().InitGameData();
        Figure& figure = doll->Add<Figure>();
        control = figure.control;
        control->InitAnimControl(figure, front, back);
        control->OnAniStateChanged.Add([this](const std::string&, const std::string& name) { states.push_back(name); });
    }
    void Set(const char* state, ePlayType playType = ePlayType::AutoSetting) {
        control->SetAniState(state, playType, true, false);
    }
    std::vector<std::string> TakeStates() { return std::exchange(states, {}); }
    // Gives null both when no effect is registered under the key and when its effect object is
    // gone.
    VtEffectControl* Glow(const std::string& key = "17hand") {
        const VtSkelEffectInfo* info = control->GetEffectInfo("eff_Glow", key);
        return info ? info->effectControl.Get() : nullptr;
    }

    HookOverride builtIn{Hooks::loadFromBundle, [](const std::string& path, const std::string&, bool, bool,
                                                   const Type& type) { return Assets::Load(path, type); }};
    Ref<VtSkelAnimControl> control;
    std::vector<std::string> states;
};

TEST_F(VtSkelAnimControlTest, StatesGoOnToTheirSuccessorsAndVariations) {
    Set("Max");
    Set("unknown");
    Set("stand01");
    Run(1.875f);
    EXPECT_THAT(TakeStates(), ElementsAre("stand01"));
    Run(0.375f);
    EXPECT_THAT(TakeStates(), ElementsAre("idle01"));
    // idle01 is playing now, but it counts as stand01 because it is in that state's list of
    // variations.
    EXPECT_TRUE(control->IsMatchingOrRandomAnimation("stand01"));
    EXPECT_FALSE(control->IsAniStateComplete("idle01"));
    // idle01 ends, stand01 comes back and its wait of 2 seconds starts anew, so both changes fit
    // into 2.5 seconds.
    Run(2.5f);
    EXPECT_THAT(TakeStates(), ElementsAre("stand01", "idle01"));

    Set("walk01");  // walk01 goes on, because its only random variation, shy01, doesn't exist
    Run(3);
    Set("idle01");
    Run(2);
    EXPECT_THAT(TakeStates(), ElementsAre("walk01", "idle01", "cut_tree", "stand01"));

    Set("walk01");
    // With ImmediateNext the requested state isn't reported, just its successor: cut_tree leads to
    // stand01.
    Set("cut_tree", ePlayType::ImmediateNext);
    Run(3);
    EXPECT_THAT(TakeStates(), ElementsAre("walk01", "stand01"));
}

TEST_F(VtSkelAnimControlTest, ACycleOfStatesWithoutLengthNeitherHangsNorOutlivesTheNextState) {
    Set("idle03");
    // The two states follow each other without using up time, so this call would not return if a
    // frame went through successors until one of them lasts.
    Run();
    Set("walk01", ePlayType::Normal);
    TakeStates();
    Run(1);
    EXPECT_THAT(TakeStates(), IsEmpty());
}

TEST_F(VtSkelAnimControlTest, AtTwiceTheSpeedAStateTakesHalfTheTime) {
    Set("walk01");
    control->SetSpeed(2);
    Run(0.25f);
    EXPECT_FLOAT_EQ(front->GetSkeleton()->GetRootBone()->worldY, 5);  // the bone's place halfway through the animation
}

TEST_F(VtSkelAnimControlTest, AnInactiveOwnerKeepsItsLastRequest) {
    doll->SetActive(false);
    Set("cut_tree");
    Set("walk01");
    // The pause is kept as well: once the owner is back, 0.5 seconds leave the bone at 0, and it
    // takes another 0.5 seconds without the pause to reach 5.
    control->SetPause(true);
    EXPECT_THAT(states, IsEmpty());
    doll->SetActive(true);
    Run(0.5f);
    EXPECT_THAT(states, ElementsAre("walk01"));
    EXPECT_EQ(front->GetSkeleton()->GetRootBone()->worldY, 0);
    control->SetPause(false);
    Run(0.5f);
    EXPECT_FLOAT_EQ(front->GetSkeleton()->GetRootBone()->worldY, 5);
}

TEST_F(VtSkelAnimControlTest, AWindowOverTheFieldEndsNoSequence) {
    const auto hideForAWhile = [this] {
        doll->SetActive(false);
        Run(3);
        doll->SetActive(true);
    };
    Set("stand01");
    hideForAWhile();
    Run(2.25f);
    EXPECT_THAT(TakeStates(), ElementsAre("stand01", "idle01"));
    // idle01 is cut off here as a variation of stand01, and the return goes straight to stand01
    // without a frame. cut_tree, which is asked for by name below, is still the current state
    // after the same interruption.
    hideForAWhile();
    EXPECT_THAT(TakeStates(), ElementsAre("stand01"));
    Set("cut_tree");
    Run(0.25f);
    hideForAWhile();
    EXPECT_EQ(control->CurrentAniStateName(), "cut_tree");
    Run(2);
    EXPECT_THAT(TakeStates(), ElementsAre("cut_tree", "stand01"));
}

TEST_F(VtSkelAnimControlTest, ATurnWhileInactiveShowsWhenTheOwnerIsBack) {
    doll->SetActive(false);
    control->SetIsDirFront(false);
    doll->SetActive(true);
    EXPECT_TRUE(back->IsRunning() && !front->IsRunning());
}

TEST_F(VtSkelAnimControlTest, TheFigureTurnsWithItsLookAndItsTool) {
    VtCharLookDefault look(eVtCharKind::Player, 100, 0, 0);
    look.isPartsSkin = true;
    look.SkinNameDic = {{eParts::clothes, "shirt"}, {eParts::face, "lamp_left"}};
    control->IsUseDirSkinName = true;
    control->SetLook(look);
    control->SetAttachedSkinAtAniState("cut_tree", "axe");
    Set("walk01");
    // A small positive x doesn't turn the figure to the right: (0.2, 0.5) is left and back, while
    // (1, 0) below is front and mirrored, with a scale of -1.
    control->SetDir({0.2f, 0.5f});
    EXPECT_TRUE(control->IsDirLeft());
    EXPECT_EQ(control->CurrentSkeleton(), back.Get());
    Run();
    EXPECT_EQ(back->GetMesh()->vertices.size(), 4u + 12 + 4);

    control->SetDir({1, 0});
    Set("cut_tree");  // only the front skeleton has this state
    EXPECT_EQ(doll->GetLocalScale().x, -1);
    EXPECT_TRUE(front->IsRunning() && !back->IsRunning());
    EXPECT_TRUE(front->GetSkeleton()->FindSlot("head")->IsDot());
    EXPECT_EQ(front->GetMesh()->vertices.size(), 12u + 4);
    // cut_tree is over by now, and the axe attached to it takes its 4 vertices along: 16 become
    // 12.
    Run(1.25f);
    EXPECT_EQ(front->GetMesh()->vertices.size(), 12u);
}

TEST_F(VtSkelAnimControlTest, APetWearsTheSkinsOfItsLevel) {
    front->SkeletonType = SkeletonRenderer::eSkeleton::Pet;
    // Level 2 selects PetE2SkinId, 2, which is Bow, and level 6 selects PetE1SkinId, 1, which is
    // shirt.
    for (const auto& [level, skin] : {std::pair(2, "Bow"), {6, "shirt"}}) {
        control->SetLook(VtCharLookDefault(eVtCharKind::Pet, 5, 0, level));
        EXPECT_EQ(front->GetPartsSkinName(eParts::PETSKINBODY), skin);
    }
}

TEST_F(VtSkelAnimControlTest, EventsStartAndEndEffectsThatFollowAndMirror) {
    Node& sign = Node::Create("Sign");
    Node::Create("sui_Sign").Add<VtUISkelEventHandler>().targetObject = sign;
    int casts = 0;
    control->AddEventAction(VtSkel::Event::eEventType::startfishing, [&](const VtSkel::Event&) { ++casts; });
    Set("cut_tree");
    Run(0.25f);
    EXPECT_FALSE(Glow("17root"));  // effects of an animation's first frame are ignored
    ASSERT_TRUE(Glow());
    EXPECT_EQ(casts, 1);
    EXPECT_FALSE(sign.IsActive());

    doll->SetPosition({10, 1, 0});
    Run();
    // The effect stands 3 to the right of the doll: 10 + 3 = 13. Mirrored it is at 10 - 3 = 7,
    // under a template name that ends in _r.
    EXPECT_EQ(Glow()->GetNode().GetPosition(), glm::vec3(13, 1, 0));
    control->SetIsDirLeft(false);
    EXPECT_EQ(Glow()->GetTemplateName(), "eff_Glow_r");
    EXPECT_EQ(Glow()->GetNode().GetPosition(), glm::vec3(7, 1, 0));
    Run(0.25f);
    EXPECT_FALSE(Glow());
    Run(0.25f);
    EXPECT_TRUE(Glow());
    Run(0.25f);
    EXPECT_FALSE(Glow());
    EXPECT_TRUE(sign.IsActive());
}

TEST_F(VtSkelAnimControlTest, EffectsOfSkinsOutlastAnimationsButNotTheirOwner) {
    control->SetPartsSkin(eParts::accessory1, "Bow", true);
    Set("walk01");
    const std::string key = std::to_string(front->skeletonDataAsset->skinEffectInfoList[0].UniqueKey);
    // The Ref turns false once the effect is destroyed, which tells a destroyed effect from one
    // that merely stopped.
    const Ref<VtEffectControl> effect = Glow(key);
    ASSERT_TRUE(effect);
    control->SetSpriteDepth("Field", 20, 30);
    EXPECT_EQ(effect->Get<Renderer>()->GetOrder(), 20);

    Set("idle01");
    control->ResetSkeleton();
    control->DespawnAllEffect(VtSkelEffectInfo::Buff);
    doll->SetActive(false);
    EXPECT_FALSE(effect->IsRunning());
    doll->SetActive(true);
    EXPECT_TRUE(effect && effect->IsRunning());

    // The figure goes back to its pool and is used again. It still wears the bow, so the bow's effect starts again.
    control->OnDespawned();
    // OnDespawned makes the difference: the same deactivation that merely stopped the effect above
    // now destroys it.
    doll->SetActive(false);
    EXPECT_FALSE(effect);
    doll->SetActive(true);
    const Ref<VtEffectControl> again = Glow(key);
    EXPECT_TRUE(again);
    doll->DestroyNow();
    EXPECT_FALSE(again);
}

}  // namespace
