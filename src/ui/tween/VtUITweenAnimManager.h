// Keeps the named sets of animations that widgets share. Their names are those of eVtUITweenButton, eVtUITweenWidget
// and eVtUITweenSelf; the template "Singleton/VtUITweenAnimManager" holds them.
#pragma once

#include "core/state/Singleton.h"
#include "ui/tween/VtUITweenAnimData.h"

enum class eVtUITweenButton : int32_t;
enum class eVtUITweenWidget : int32_t;
enum class eVtUITweenSelf : int32_t;

class VtUITweenAnimManager final : public VtManagerSingleton {
    CLASS_TYPE(VtUITweenAnimManager)

public:
    // The manager. Null before bundles are available and once the application quits.
    static VtUITweenAnimManager* Get();
    static bool IsInstancing() { return bool(m_Instance); }

    // A set by name, or null. forceMake creates a missing one without animations. Do not keep the pointer.
    const VtUITweenButtonData* GetButtonData(const std::string& name, bool forceMake = false);
    const VtUITweenWidgetData* GetWidgetData(const std::string& name, bool forceMake = false);
    const VtUITweenSelfData* GetSelfData(const std::string& name, bool forceMake = false);
    const VtUITweenButtonData* GetButtonData(eVtUITweenButton set, bool forceMake = false);
    const VtUITweenWidgetData* GetWidgetData(eVtUITweenWidget set, bool forceMake = false);
    const VtUITweenSelfData* GetSelfData(eVtUITweenSelf set, bool forceMake = false);

    // The sets in their stored form, and the conversions to and from the lookup by name. DicToArray drops unused sets.
    List<VtUITweenButtonData> UITweenButtonDatas;
    List<VtUITweenWidgetData> UITweenWidgetDatas;
    List<VtUITweenSelfData> UITweenCustomDatas;
    void ArrayToDic();
    void DicToArray();
    void CheckDirty() { IsDirty = true; }

protected:
    void OnCreated() override { ArrayToDic(); }
    void OnDestroyed() override;
    void OnQuit() override { OnDestroyed(); }

private:
    // The sets are held by pointer, so that their addresses stay the same when others are added.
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
