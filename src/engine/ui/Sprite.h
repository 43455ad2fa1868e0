// A widget that shows an atlas sprite: simple, sliced, tiled or partly filled.
#pragma once

#include "engine/ui/SpriteSource.h"
#include "engine/ui/UIWidget.h"

enum class SpriteShape : uint8_t { Simple, Sliced, Tiled, Filled };
ENUM_TYPE(SpriteShape)
enum class FillDirection : uint8_t { Horizontal, Vertical, Radial90, Radial180, Radial360 };
ENUM_TYPE(FillDirection)
enum class SpriteMirror : uint8_t { None, Horizontally, Vertically, Both };
ENUM_TYPE(SpriteMirror)

class Sprite : public UIWidget {
    CLASS_TYPE(Sprite)

public:
    Ref<SpriteSource> GetAtlas() const { return atlas; }
    void SetAtlas(Ref<SpriteSource> wanted);
    const std::string& GetSpriteName() const { return spriteName; }
    void SetSpriteName(std::string name);
    // The picture's data, or null if the atlas has no picture with the sprite's name.
    const SpriteData* GetSprite() const;

    // The picture's borders: left, right, top and bottom, in units. All 0 without a picture.
    glm::vec4 GetBorder() const;
    SpriteShape GetShape() const { return shape; }
    void SetShape(SpriteShape wanted) { Set(shape, wanted); }
    SpriteMirror GetMirror() const { return mirror; }
    void SetMirror(SpriteMirror wanted) { Set(mirror, wanted); }
    // Whether a sliced picture is drawn without its middle.
    bool GetHollow() const { return hollow; }
    void SetHollow(bool wanted) { Set(hollow, wanted); }

    // The fraction of a Sliced or Filled picture that is visible, from 0 to 1.
    float GetFillAmount() const { return fillAmount; }
    void SetFillAmount(float amount) { Set(fillAmount, std::clamp(amount, 0.0f, 1.0f)); }
    // The picture fills from the left, from the bottom, or clockwise. If inverted, it fills the other way.
    FillDirection GetFillDirection() const { return fillDirection; }
    void SetFillDirection(FillDirection wanted) { Set(fillDirection, wanted); }
    bool GetInverted() const { return inverted; }
    void SetInverted(bool wanted) { Set(inverted, wanted); }

    // A gradient from the upper to the lower edge. Its colours are multiplied by the widget's colour.
    bool GetGradient() const { return gradient; }
    void SetGradient(bool wanted) { Set(gradient, wanted); }
    const Color& GetTopColor() const { return topColor; }
    void SetTopColor(const Color& wanted) { Set(topColor, wanted); }
    const Color& GetBottomColor() const { return bottomColor; }
    void SetBottomColor(const Color& wanted) { Set(bottomColor, wanted); }

    void MakePixelPerfect() override;
    Material* GetMaterial() const override { return atlas ? atlas->GetSpriteMaterial() : nullptr; }
    void Invalidate(bool allBelow = false) override;

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void Fill(WidgetShape& looks) override;

private:
    template <class T>
    void Set(T& member, const T& wanted) {
        if (member == wanted) return;
        member = wanted;
        MarkChanged();
    }
    void MoveToHolder();
    void UseAtlas(bool use);

    Ref<SpriteSource> atlas;
    Ref<SpriteSource> used;  // the source with which this sprite is registered
    std::string spriteName;
    SpriteShape shape = SpriteShape::Simple;
    SpriteMirror mirror = SpriteMirror::None;
    FillDirection fillDirection = FillDirection::Radial360;
    bool hollow = false;
    bool inverted = false;
    bool gradient = false;
    float fillAmount = 1;
    Color topColor{1}, bottomColor{0.7f, 0.7f, 0.7f, 1};
};
