// Finds the widgets' shared animations by name. The enumerations below list the names. The template
// "Singleton/VtUITweenAnimManager" has the animations.
#pragma once

#include "core/state/Singleton.h"
#include "ui/tween/VtUITweenAnimData.h"

enum class eVtUITweenButton : int32_t;
enum class eVtUITweenWidget : int32_t;
enum class eVtUITweenSelf : int32_t;

class VtUITweenAnimManager final : public VtManagerSingleton {
    CLASS_TYPE(VtUITweenAnimManager)

public:
    // Returns the manager, or null while the asset bundles aren't available or the application quits.
    static VtUITweenAnimManager* Get();
    static bool IsInstancing() { return bool(m_Instance); }

    // Returns the animations with this name. For an unknown name, returns null or, with forceMake, a new empty entry.
    // Do not keep the pointer.
    const VtUITweenButtonData* GetButtonData(const std::string& name, bool forceMake = false);
    const VtUITweenWidgetData* GetWidgetData(const std::string& name, bool forceMake = false);
    const VtUITweenSelfData* GetSelfData(const std::string& name, bool forceMake = false);
    const VtUITweenButtonData* GetButtonData(eVtUITweenButton set, bool forceMake = false);
    const VtUITweenWidgetData* GetWidgetData(eVtUITweenWidget set, bool forceMake = false);
    const VtUITweenSelfData* GetSelfData(eVtUITweenSelf set, bool forceMake = false);

    // The sets of animations that the template contains.
    List<VtUITweenButtonData> UITweenButtonDatas;
    List<VtUITweenWidgetData> UITweenWidgetDatas;
    List<VtUITweenSelfData> UITweenCustomDatas;
    void ArrayToDic();  // copies the lists above into the lookup that GetButtonData, GetWidgetData and GetSelfData use
    void DicToArray();  // fills the lists from the lookup, leaving out unused animation sets
    void CheckDirty() { IsDirty = true; }

protected:
    void OnCreated() override { ArrayToDic(); }
    void OnDestroyed() override;
    void OnQuit() override { OnDestroyed(); }

private:
    // The animation sets are held by pointer, so that their addresses stay the same when others are added.
    template <class T>
    using Sets = Dict<std::string, std::shared_ptr<T>>;
    template <class T>
    static void Fill(Sets<T>& sets, const List<T>& stored);
    template <class T>
    static void Store(const Sets<T>& sets, List<T>& stored);
    template <class T>
    const T* Find(Sets<T>& sets, const std::string& name, bool forceMake);

    static inline Ref<VtUITweenAnimManager> m_Instance;
    Sets<VtUITweenButtonData> UITweenButtonDataDic;
    Sets<VtUITweenWidgetData> UITweenWidgetDataDic;
    Sets<VtUITweenSelfData> UITweenCustomDataDic;
    bool IsDirty = false;
};
