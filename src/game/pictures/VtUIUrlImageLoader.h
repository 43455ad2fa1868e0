// Loads a picture from a web address, and shows it in a window or a list's row. If there is no picture, a default look
// is shown. Layouts create this component with the template Kit/Photo. Code usually sets the address with
// VtUtil::SetProfileImage. Call ReleaseLoadedTexture when the window is hidden.
#pragma once

#include "engine/scene/Component.h"
#include "ui/widgets/WidgetBindings.h"

class Picture;
class Texture;

class VtUIUrlImageLoader : public Component {
    CLASS_TYPE(VtUIUrlImageLoader)

public:
    enum class eUrlImageType { Profile, TimelineField };
    // Called with the picture, or with null if there is none.
    using _OnLoadFinish = Callback<Ref<Texture>>;
    using _OnReAlign = Callback<>;

    Ref<Picture> m_UITexture;      // set by the layout; if null, the Picture on this object is used
    Ref<Node> m_DefaultDrawGroup;  // shown while there is no picture
    std::string m_TestProfileURL;  // loaded when the component is created
    bool m_UseCaching = true;
    bool m_IsProfileImage = true;  // obeys the option that turns off the download of players' pictures
    _OnReAlign OnReAlign;          // called when a timeline photo may have changed this widget's height

    bool isDownloadProfileImageOn() const;
    // The address of the picture that is shown or still loading.
    const std::string& ProfileImageURL() const { return m_ProfileImageURL; }
    eUrlImageType UrlImageType() const { return imageType; }

    // Loads a picture and shows it. The old picture stays until then, unless waitIsNull is set.
    // onFinish gets the picture, or null after a failure. Another call of SetProfileImage cancels onFinish.
    void SetProfileImage(std::string ImageURL, bool waitIsNull, _OnLoadFinish onFinish = {});
    // Shows a photo from the timeline, and fits the widget's height to the photo's proportions. `reSize` is ignored.
    void SetTimelineFieldImage(std::string ImageURL, bool reSize);
    // Shows a picture, or the default look if `texture` is null. If IsEventExecute is true, the callback that was
    // passed to SetProfileImage is called, too.
    void SetProfileTexture(Ref<Texture> texture, bool IsEventExecute);
    // Shows the default look and releases the picture. Cancels onFinish.
    void ReleaseLoadedTexture();
    void TestProfileURL() { SetProfileImage(m_TestProfileURL, true); }

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    void Register(std::string url, bool useCaching);
    void UnRegister(const std::string& url, bool IsDeleteKey);
    void ReleaseReserved();
    void ShowTexture(const Ref<Texture>& texture);
    void FitHeight(const Ref<Texture>& texture);

    eUrlImageType imageType = eUrlImageType::Profile;
    _OnLoadFinish OnLoadFinish;
    std::string m_ProfileImageURL;
    std::vector<std::string> m_ReserveUnRigstList;  // URLs to release when the next picture or default look is shown
};

// A VtUIUrlImageLoader with a reference to a widget, which the layout can set.
class VtUIUrlImageLoaderField final : public VtUIUrlImageLoader {
    CLASS_TYPE(VtUIUrlImageLoaderField)

public:
    Ref<UIWidget> m_Widget;
};

// A binding for the address of a photo. The VtUIUrlImageLoader on the same object shows the photo's thumbnail.
class VtWidgetUrlImageBinding final : public TextBinding {
    CLASS_TYPE(VtWidgetUrlImageBinding)

protected:
    void OnCreated() override;
    void ApplyNewValue(const std::string& newValue) override;

private:
    Ref<VtUIUrlImageLoader> ImageLoader;
};
