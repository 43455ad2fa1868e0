// Reports when an Animator starts a state, even if it is the same state again. The listeners are components on the
// VtAnimControl's node. Some windows also play their animations through a VtAnimControl.
#pragma once

#include "engine/ui/Animator.h"
#include "ui/window/VtWindowAnimation.h"

// VtAnimControl calls these functions only for states with a registered speed or routine.
class VtAnimStateListener {
public:
    virtual ~VtAnimStateListener() = default;
    virtual void SetAnimSpeed(float speed) {}
    virtual void OnAniState_StopRoutine(const std::string& funcName) {}
    virtual void OnAniState_StartRoutine(const std::string& funcName) {}
};

// The clips of one state.
struct VtAnimClip {
    // The clips of a layer's current state, or nullopt if there are no clips.
    static std::optional<VtAnimClip> Create(const Animator& animator, int layerIndex);

    float timeLength = 0;  // of the longest clip
    std::vector<AnimatorClip> animInfo;
};

// Stores the clips of registered states. VtAnimControl calls ReadClipInfo whenever a state starts.
class VtAnimClipInfo {
public:
    void InsertHash(int32_t hashName) { hashNames.push_back(hashName); }
    // Reads the clips of the layer's current state. Returns false if the state isn't registered.
    bool ReadClipInfo(const Animator& animator, int layerIndex, int32_t nameHash);
    // The clips of a state. Throws std::out_of_range if they have never been read.
    const VtAnimClip& operator[](int32_t hash) const;

private:
    std::vector<int32_t> hashNames;
    std::map<int32_t, VtAnimClip> clipInfos;
};

class VtAnimControl final : public Component, public VtAnimPlayer {
    CLASS_TYPE(VtAnimControl)

public:
    // The animator, or null.
    Animator* anim();
    void Init();
    // In the next frame, reports the current state of every layer to the listeners again.
    void ResetStateInfo();

    // Registers a state. In each frame of the state, the animator's parameters BoolFlagName and IntFlagName are reset.
    // When the state starts, the listeners are told its animSpeed, unless the speed is 1.
    void RegisterHash(int32_t hash, const std::string& BoolFlagName = {}, const std::string& IntFlagName = {},
                      float animSpeed = 1);
    // These functions change one value of the state `hash`. An empty name changes nothing.
    void SetAnimationSpeed(int32_t hash, float speed) { animSpeedDic[hash] = speed; }
    void RegisterBoolFlag(int32_t hash, const std::string& BoolFlagName) { Set(BoolFlagNameDic, hash, BoolFlagName); }
    void RegisterIntFlag(int32_t hash, const std::string& IntFlagName) { Set(IntFlagNameDic, hash, IntFlagName); }
    void RegisterRoutine(int32_t hash, const std::string& funcName) { Set(RoutineDic, hash, funcName); }
    void ClearRoutine() { RoutineDic.clear(); }

    // The state last seen on a layer; 0 for none.
    int32_t GetCurrentHashName(int layer) const;

    // These functions reset or set parameters. While the animator's object is switched off, they do nothing.
    void ClearFlag(int32_t hash);
    void ClearAllFlag();
    void SetBool(const std::string& name, bool value);
    void SetInt(const std::string& name, int32_t value);
    void SetFloat(const std::string& name, float value);
    void SetTrigger(const std::string& name);

    bool CanPlay() const override;
    void RegisterHashes(std::span<const int32_t> hashes) override;
    void CrossFade(int32_t hash, float blendingTime, int32_t layer) override;

    bool useLookWeight = true;
    float lookWeight = 0;
    VtAnimClipInfo clipInfos;

protected:
    void OnCreated() override { Init(); }
    void OnLateFrame() override;

private:
    using Names = std::map<int32_t, std::string>;
    struct AniStateInfo {
        AnimatorStateInfo stateInfo;  // the animator's info at the start of the state
        float normalizedTime = 0;     // the state's time in the game's previous frame
    };

    static void Set(Names& names, int32_t hash, const std::string& name);
    Animator* GetActiveAnimator();
    void ReportChange(int layer, const AnimatorStateInfo& state);
    template <class Listener, class Call>
    void Notify(Call&& call);

    Ref<Animator> mAnim;
    bool bInit = false;
    std::vector<AniStateInfo> aniStateInfo;  // the current states, by layer
    Names BoolFlagNameDic, IntFlagNameDic, RoutineDic;
    std::map<int32_t, float> animSpeedDic;
};
