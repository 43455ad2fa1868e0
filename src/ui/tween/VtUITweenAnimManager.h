// Keeps the named sets of animations that pieces of the interface share. Their names are those of eVtUITweenButton,
// eVtUITweenWidget and eVtUITweenSelf; the template "Singleton/VtUITweenAnimManager" holds them.
#pragma once

#include "core/Singleton.h"
#include "ui/tween/VtUITweenAnimData.h"

enum class eVtUITweenButton : int32_t;
enum class eVtUITweenWidget : int32_t;
enum class eVtUITweenSelf : int32_t;

class VtUITweenAnimManager final : public VtManagerSingleton {
    CLASS_TYPE(VtUITweenAnimManager)

public:
    // The manager, made when bundles can be used; none before, and once the application quits.
    static VtUITweenAnimManager* Get();
    static bool IsInstancing() { return bool(m_Instance); }

    // A set by its name, or null. With forceMake a missing one is made, without animations. Use it within the
    // statement.
    const VtUITweenButtonData* GetButtonData(const std::string& name, bool forceMake = false);
    const VtUITweenWidgetData* GetWidgetData(const std::string& name, bool forceMake = false);
    const VtUITweenSelfData* GetSelfData(const std::string& name, bool forceMake = false);
    const VtUITweenButtonData* GetButtonData(eVtUITweenButton set, bool forceMake = false);
    const VtUITweenWidgetData* GetWidgetData(eVtUITweenWidget set, bool forceMake = false);
    const VtUITweenSelfData* GetSelfData(eVtUITweenSelf set, bool forceMake = false);

    // The sets as they are stored, and the way from them to the named ones and back; on the way back those go that
    // nobody has asked for.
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
    // Sets that don't move while others come.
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
