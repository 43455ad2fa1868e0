/*
 * Shows one texture, or the cropped part of it, as a single rectangle. The setters store what to
 * show and mark the widget as changed, and Fill turns the texture, crop and fit into that
 * rectangle. The material is made with the first texture, reused for later ones and destroyed with
 * the picture.
 */
#include "engine/ui/Picture.h"

#include "engine/asset/Fields.h"

ENUM_VALUES(PictureFit, {"Stretch", 0}, {"Inside", 1}, {"Cover", 2})
DESCRIBE(Picture, UIWidget, PROPERTY(Texture), PROPERTY(Crop), PROPERTY(Fit), PROPERTY(Shader))

Picture::~Picture() {
    if (material) material->Destroy();
}

void Picture::SetTexture(Ref<Texture> wanted) {
    if (texture == wanted) return;
    texture = std::move(wanted);
    if (!material && texture)
        material = Material::Make(shader.empty() ? std::string_view("Sprite") : std::string_view(shader));
    if (material) material->SetMainTexture(texture);
    MarkChanged();
}

void Picture::SetShader(std::string name) {
    shader = std::move(name);
    if (material) material->SetShader(::Shader::Find(shader.empty() ? "Sprite" : shader));
    MarkChanged();
}

void Picture::SetCrop(const Rect& part) {
    if (crop == part) return;
    crop = part;
    MarkChanged();
}

void Picture::SetFit(PictureFit wanted) {
    if (fit == wanted) return;
    fit = wanted;
    MarkChanged();
}

void Picture::MakePixelPerfect() {
    if (texture)
        SetSize({int(std::lround(float(texture->GetWidth()) * crop.width)),
                 int(std::lround(float(texture->GetHeight()) * crop.height))});
}

void Picture::Fill(WidgetShape& looks) {
    Rect area = GetLocalRect(), place = crop;
    const glm::vec2 picture =
        texture ? glm::vec2(texture->GetWidth(), texture->GetHeight()) * crop.Size() : glm::vec2(0);
    // A missing texture gives a zero picture size, so this also guards the division below.
    if (area.width <= 0 || area.height <= 0 || picture.x <= 0 || picture.y <= 0) return;
    const glm::vec2 scales = area.Size() / picture;
    if (fit == PictureFit::Inside) {
        const glm::vec2 size = picture * std::min(scales.x, scales.y), corner = area.Center() - size * 0.5f;
        area = {corner.x, corner.y, size.x, size.y};
    } else if (fit == PictureFit::Cover) {
        // The axis with the smaller scale loses part of the crop. A 200x100 picture in a 100x100
        // widget has the scales 0.5 and 1, so an uncropped texture is shown from 0.25 to 0.75 of
        // its width.
        const glm::vec2 part = scales / std::max(scales.x, scales.y), size = crop.Size() * part,
                        corner = crop.Center() - size * 0.5f;
        place = {corner.x, corner.y, size.x, size.y};
    }
    looks.Add(area, place, Color32(Color(glm::vec3(GetColor()), 1)));
}
