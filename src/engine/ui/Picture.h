// A whole texture as a widget: photos, backgrounds, pictures from the network.
#pragma once

#include "engine/ui/UIWidget.h"

enum class PictureFit : uint8_t {
    Stretch,  // over the whole widget
    Inside,   // fits inside the widget, keeping the aspect ratio
    Cover     // fills the widget, keeping the aspect ratio and cropping the excess
};
ENUM_TYPE(PictureFit)

class Picture : public UIWidget {
    CLASS_TYPE(Picture)

public:
    ~Picture() override;

    // The texture is not owned. If it is destroyed, the picture is empty.
    Ref<Texture> GetTexture() const { return texture; }
    void SetTexture(Ref<Texture> wanted);
    // Which part of the texture is shown. (0, 0) is the texture's lower left corner, and (1, 1) its upper right corner.
    const Rect& GetCrop() const { return crop; }
    void SetCrop(const Rect& part);
    PictureFit GetFit() const { return fit; }
    void SetFit(PictureFit wanted);
    // The shader's name; "Sprite" if none is given.
    const std::string& GetShader() const { return shader; }
    void SetShader(std::string name);

    void MakePixelPerfect() override;
    Material* GetMaterial() const override { return texture ? material.Get() : nullptr; }

protected:
    void Fill(WidgetShape& looks) override;

private:
    Ref<Texture> texture;
    Ref<Material> material;
    Rect crop{0, 0, 1, 1};
    PictureFit fit = PictureFit::Stretch;
    std::string shader;
};
