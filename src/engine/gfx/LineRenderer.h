// Straight lines with soft edges: grids, outlines, aids for placing things. Every two points make a segment, which has
// a colour of its own. After a call of SetCamera, the lines keep their width on the screen when the camera zooms.
#pragma once

#include "engine/gfx/Camera.h"

class LineRenderer : public Renderer {
    CLASS_TYPE(LineRenderer)

public:
    // The ends of the segments, in the object's own space. A last point without a partner is left out.
    const std::vector<glm::vec2>& GetPoints() const { return points; }
    void SetPoints(std::vector<glm::vec2> wanted);
    // The colour of each segment. If the list is too short, its last colour is used for the rest. If the list is empty,
    // the line is white.
    const std::vector<Color32>& GetColors() const { return colors; }
    void SetColors(std::vector<Color32> wanted);
    void SetColor(Color32 all) { SetColors({all}); }

    // The width: in screen pixels if a camera is set, else in the object's own units.
    float GetWidth() const { return width; }
    void SetWidth(float wanted);
    void SetCamera(Ref<Camera> wanted);

protected:
    void UpdateMesh() override;

private:
    std::vector<glm::vec2> points;
    std::vector<Color32> colors;
    Ref<Camera> camera;
    float width = 1;
    float builtUnit = 0;  // the width of the soft edge when the mesh was made
    bool changed = true;
};
