// Shows a picture from a web address in a window or a list's row, and a default look while there is none. Layouts
// include it with the template Kit/Photo; code mostly fills it through VtUtilPicture.h. Owners call
// ReleaseLoadedTexture when they hide.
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

    Ref<Picture> m_UITexture;      // the picture on this object, unless the layout names another
    Ref<Node> m_DefaultDrawGroup;  // shown while there is no picture
    std::string m_TestProfileURL;  // loaded when the component is created
    bool m_UseCaching = true;
    bool m_IsProfileImage = true;  // obeys the option that turns off the download of players' pictures
    _OnReAlign OnReAlign;          // called when a timeline photo may have changed this widget's height

    bool isDownloadProfileImageOn() const;
    // The address of the picture that is shown or still loading.
    const std::string& ProfileImageURL() const { return m_ProfileImageURL; }
    eUrlImageType UrlImageType() const { return imageType; }

    // Shows the picture of an address. With waitIsNull the old picture goes at once, otherwise when the new one
    // arrives. onFinish is called once, also after a failure and for a picture that is shown already, unless another
    // request or a release comes first.
    void SetProfileImage(std::string ImageURL, bool waitIsNull, _OnLoadFinish onFinish = {});
    // Shows a photo from the timeline. The widget's height always follows the picture's proportions.
    void SetTimelineFieldImage(std::string ImageURL, bool reSize);
    // Shows a picture, or the default look for null. If IsEventExecute is true, the callback that was passed to
    // SetProfileImage is called, too.
    void SetProfileTexture(Ref<Texture> texture, bool IsEventExecute);
    // Shows the default look and releases the picture.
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

// A VtUIUrlImageLoader for which a layout can also name a widget.
class VtUIUrlImageLoaderField final : public VtUIUrlImageLoader {
    CLASS_TYPE(VtUIUrlImageLoaderField)

public:
    Ref<UIWidget> m_Widget;
};

// Binds a photo's stored address, and shows the photo's thumbnail.
class VtWidgetUrlImageBinding final : public TextBinding {
    CLASS_TYPE(VtWidgetUrlImageBinding)

protected:
    void OnCreated() override;
    void ApplyNewValue(const std::string& newValue) override;

private:
    Ref<VtUIUrlImageLoader> ImageLoader;
};
