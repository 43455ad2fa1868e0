/*
 * Turns draw calls into GL commands: for each call, Draw selects a shader program, sets its
 * uniforms, binds textures and a vertex array, sets the blending and draws the triangles.
 * Programs, textures and buffers are made when first needed, and the latter two are uploaded again
 * when their version changes. Colours stay multiplied by alpha from upload to blending, and Read
 * divides them again for RGBA. BeginScreen or BeginPicture must choose the target before Draw, and
 * a picture has to be read before EndPicture deletes it.
 */
#include "engine/gfx/Painter.h"

#include <GLES3/gl3.h>

#include "engine/base/Log.h"
#include "engine/gfx/DeferredPictures.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Clock.h"

namespace {

// The painter constructed last, or null once that one is destroyed.
Painter* current = nullptr;

// Both sources lack a version line because Use puts one in front, together with the defines that
// switch features on.
const char* vertexSource = R"(
uniform mat4 toScreen;
layout(location = 0) in vec3 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
out vec2 place;
out vec4 tint;
out vec2 world;
void main() {
    place = uv;
    tint = vec4(color.rgb * color.a, color.a);
    world = position.xy;
    gl_Position = toScreen * vec4(position, 1.0);
}
)";

// Textures arrive with their colours multiplied by alpha, so that smoothing between pixels leaves no dark edges.
const char* fragmentSource = R"(
uniform sampler2D mainTexture;
#ifdef MASK
uniform sampler2D maskTexture;
#endif
#if CLIPS > 0
uniform vec4 clips[CLIPS * 2];
#endif
#ifdef CLIP_TEXTURE
uniform sampler2D clipTexture;
#endif
#ifdef SHINE
uniform vec2 shine;   // x: pixels between two bands of light; y: how far they have moved on, from 0 to 1
#endif
in vec2 place;
in vec4 tint;
in vec2 world;
out vec4 result;
#ifdef SHRUNK
// Averages four samples within the pixel. The less the picture is shrunk, the closer the samples lie to the pixel's
// centre. A part that isn't shrunk, such as a stretched background, needs only one sample.
vec4 ReadPicture() {
    vec2 size = vec2(textureSize(mainTexture, 0)), right = dFdx(place), up = dFdy(place);
    right *= sqrt(1.0 - 1.0 / max(dot(right * size, right * size), 1.0));
    up *= sqrt(1.0 - 1.0 / max(dot(up * size, up * size), 1.0));
    int count = right == vec2(0.0) && up == vec2(0.0) ? 1 : 4;
    vec2 at = vec2(0.125, 0.375);
    vec4 sum = vec4(0.0);
    for (int i = 0; i < count; ++i) {
        sum += textureLod(mainTexture, place + at.x * right + at.y * up, 0.0);
        at = vec2(-at.y, at.x);
    }
    return sum / float(count);
}
#else
vec4 ReadPicture() { return texture(mainTexture, place); }
#endif
void main() {
    vec4 color = ReadPicture();
#ifdef MASK
    color *= texture(maskTexture, place).r;
#endif
#ifdef GRAY
    color.rgb = vec3(dot(color.rgb, vec3(0.299, 0.587, 0.114)));
#endif
#ifdef SHINE
    float band = abs(fract((gl_FragCoord.x + gl_FragCoord.y * 0.5) / shine.x - shine.y) - 0.5);
    color.rgb += color.a * 0.45 * smoothstep(0.09, 0.0, band);
#endif
    color *= tint;
#if CLIPS > 0
    for (int i = 0; i < CLIPS; ++i) {
        vec4 range = clips[i * 2], args = clips[i * 2 + 1];
        vec2 at = world - range.xy;
        at = vec2(at.x * args.w - at.y * args.z, at.x * args.z + at.y * args.w) * range.zw;
        vec2 inside = (1.0 - abs(at)) * args.xy;
        color *= clamp(min(inside.x, inside.y), 0.0, 1.0);
#ifdef CLIP_TEXTURE
        if (i == 0) color *= texture(clipTexture, at * 0.5 + 0.5).a;
#endif
    }
#endif
#ifdef MULTIPLY
    color.rgb += 1.0 - color.a;
#endif
    result = color;
}
)";

// Whether the screen is too small to show a picture in full size. The UI's pictures are made for 720 by 1280 pixels and
// have no mipmaps. Letters (Alpha) are never shrunk.
bool IsShrunk(const Texture* picture) {
    // Being short in one direction is enough: 1080 by 1200 counts as small, 720 by 1280 doesn't.
    // Without a picture the answer is false.
    return (Screen::Size().x < 720 || Screen::Size().y < 1280) && picture && picture->GetMipCount() == 1 &&
           picture->GetFormat() != PixelFormat::Alpha;
}

// A failure is logged with as much of the compiler's message as fits the buffer. The shader's name
// is returned either way, so the caller can attach and delete it without a special case.
GLuint Compile(GLenum kind, const std::string& source) {
    const GLuint shader = glCreateShader(kind);
    const char* text = source.c_str();
    glShaderSource(shader, 1, &text, nullptr);
    glCompileShader(shader);
    GLint done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (!done) {
        char message[1024] = "";
        glGetShaderInfoLog(shader, sizeof message, nullptr, message);
        LogError(std::string("A shader doesn't compile: ") + message);
    }
    return shader;
}

}  // namespace

// Holds the GL objects, which keeps GL types out of the header. In programs, pictures and
// triangles, a name of 0 means that the object hasn't been created yet; Use, Upload and Bind test
// for it.
struct Painter::Device {
    struct Program {
        GLuint name = 0;
        // A uniform that a program lacks has location -1, which GL ignores when a value is set.
        GLint toScreen = -1, clips = -1, shine = -1;
    };
    struct Picture {
        // BeginScreen deletes the GL texture once this reference tests false.
        Ref<Texture> texture;
        GLuint name = 0;
        // The texture's version at the last upload. Bind uploads again when the two differ.
        uint32_t version = 0;
        // The filter and wrap settings last given to GL, kept so that Bind can skip setting them
        // again.
        bool smooth = false, repeats = false;
    };
    struct Triangles {
        // The vertex array remembers the attribute layout and the index buffer, so binding it
        // restores both.
        GLuint array = 0, vertices = 0, indices = 0;
        uint32_t version = 0;
    };

    // Three clip counts (0 to 2) times the 64 combinations of six flags make 192. A further flag
    // doubles the size.
    Program programs[192];  // one for each combination of shader features; `Use` computes the index
    // The key is the texture's id.
    std::unordered_map<int32_t, Picture> pictures;
    // Indexed by the geometry's `place`.
    std::vector<Triangles> triangles;
    // Reused between uploads to save allocations. Premultiply returns a reference to it, so the
    // result holds only until the next call.
    std::vector<uint8_t> scratch;
    // A single white pixel, bound where a call has no main texture: multiplying by white leaves
    // just the vertex colour.
    GLuint white = 0;

    // A render target other than the window.
    struct Canvas {
        GLuint frame = 0, texture = 0;
        // BeginScreen compares this with the screen's size to notice a resize.
        glm::ivec2 size{0};
        void Make(glm::ivec2 wanted);
        void Remove();
    };
    Canvas picture;  // the render target between BeginPicture and EndPicture
    Canvas screen;   // what an offscreen painter draws to instead of a window
    bool offscreen = false;
    bool isSoftware = false;  // OpenGL runs on the CPU, which is too slow for several samples per pixel
    // The framebuffer that was bound when the painter was constructed. It needn't be 0 on every
    // platform.
    GLint windowFrame = 0;
    GLuint ScreenFrame() const { return offscreen ? screen.frame : GLuint(windowFrame); }

    const Program& Use(const DrawCall& call);
    void Bind(int unit, Texture* texture);
    void Upload(Texture& texture, Picture& picture);
    const std::vector<uint8_t>& Premultiply(const Texture& texture, int level, const Texture::Change& part);
    void Bind(const DrawGeometry& geometry);
};

// Sets GL state that the other methods rely on without setting it again, such as blending being on
// and rows being packed tightly.
Painter::Painter(bool offscreen) : device(new Device) {
    device->offscreen = offscreen;
    // An offscreen painter skips this check, so it always takes several samples of shrunk
    // pictures, whatever runs OpenGL.
    if (const GLubyte* renderer = offscreen ? nullptr : glGetString(GL_RENDERER))
        for (const char* software : {"llvmpipe", "softpipe", "SwiftShader"})
            if (std::strstr(reinterpret_cast<const char*>(renderer), software)) device->isSoftware = true;
    glGenTextures(1, &device->white);
    glBindTexture(GL_TEXTURE_2D, device->white);
    const uint8_t pixel[4] = {255, 255, 255, 255};
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, 1, 1, 0, GL_RGBA, GL_UNSIGNED_BYTE, pixel);
    // GL's default filter for shrinking expects mipmaps. With only one level, the texture would be
    // incomplete and read as black.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    // Must come before the painter binds a framebuffer of its own.
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &device->windowFrame);
    // By default GL expects rows to start at multiples of 4 bytes. A row of 5 Alpha pixels would
    // then be read as 8 bytes, which skews the picture.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_DITHER);
    glEnable(GL_BLEND);
    current = this;
}

Painter::~Painter() {  // its textures and buffers are freed with the context
    // If a newer painter has taken over, its entry must stay.
    if (current == this) current = nullptr;
}

Painter* Painter::Get() { return current; }

// Finds the program for a call's features, builds it on first use and makes it current. The index
// is the clip count plus 3 times a number whose bits are the flags: one clip with mask and shine
// gives 1 + 3 * (1 + 4) = 16. More than 2 clips would run into the index of another combination.
const Painter::Device::Program& Painter::Device::Use(const DrawCall& call) {
    const bool multiply = call.blend == BlendMode::Multiply, mask = call.maskTexture != nullptr;
    const bool clipTexture = call.clipTexture != nullptr;
    // With software rendering, shrunk pictures get the ordinary single texture read.
    const bool shrunk = !isSoftware && IsShrunk(call.mainTexture);
    const int look = call.clipCount +
                     3 * (mask + 2 * (call.gray + 2 * (call.shine + 2 * (multiply + 2 * (clipTexture + 2 * shrunk)))));
    Program& program = programs[look];
    if (program.name == 0) {
        // GLSL ES requires the version on the first line, and fragment shaders have no default
        // precision for floats.
        std::string head =
            "#version 300 es\nprecision highp float;\n#define CLIPS " + std::to_string(call.clipCount) + "\n";
        // Whatever changes the source here must also count in `look`, or two variants would share
        // one program.
        if (mask) head += "#define MASK\n";
        if (call.gray) head += "#define GRAY\n";
        if (call.shine) head += "#define SHINE\n";
        if (multiply) head += "#define MULTIPLY\n";
        if (clipTexture) head += "#define CLIP_TEXTURE\n";
        if (shrunk) head += "#define SHRUNK\n";
        program.name = glCreateProgram();
        for (auto [kind, source] :
             {std::pair(GL_VERTEX_SHADER, vertexSource), std::pair(GL_FRAGMENT_SHADER, fragmentSource)}) {
            const GLuint shader = Compile(GLenum(kind), head + source);
            glAttachShader(program.name, shader);
            // GL only marks the shader while it is attached, and frees it along with the program.
            glDeleteShader(shader);
        }
        glLinkProgram(program.name);
        // glUniform1i writes to the current program, so this has to precede the sampler settings
        // below.
        glUseProgram(program.name);
        program.toScreen = glGetUniformLocation(program.name, "toScreen");
        program.clips = glGetUniformLocation(program.name, "clips");
        program.shine = glGetUniformLocation(program.name, "shine");
        // The units must match those that Draw passes to Bind. They are stored in the program, so
        // setting them once is enough.
        glUniform1i(glGetUniformLocation(program.name, "mainTexture"), 0);
        glUniform1i(glGetUniformLocation(program.name, "maskTexture"), 1);
        glUniform1i(glGetUniformLocation(program.name, "clipTexture"), 2);
    }
    glUseProgram(program.name);
    return program;
}

// Copies a rectangle of one mip level into `scratch` without gaps between rows, then multiplies
// RGBA colours by alpha. In a picture 256 pixels wide with 4 bytes each, a part at x 10, y 2
// starts at byte (2 * 256 + 10) * 4 = 2088.
const std::vector<uint8_t>& Painter::Device::Premultiply(const Texture& texture, int level,
                                                         const Texture::Change& part) {
    // The value of a PixelFormat serves as its bytes per pixel. A level's width halves each time
    // but stays at least 1: 100 pixels become 25 at level 2.
    const int bytes = int(texture.GetFormat()), width = std::max(texture.GetWidth() >> level, 1);
    scratch.resize(size_t(part.width) * size_t(part.height) * size_t(bytes));
    uint8_t* to = scratch.data();
    for (int row = 0; row < part.height; ++row, to += part.width * bytes) {
        const uint8_t* from = texture.GetBytes(level).data() + (size_t(part.y + row) * width + part.x) * bytes;
        std::memcpy(to, from, size_t(part.width) * size_t(bytes));
    }
    if (texture.GetFormat() == PixelFormat::Rgba) Texture::Premultiply(scratch);
    return scratch;
}

// Writes a texture's pixels into its GL texture, creating that first if needed. An existing one
// must already be bound to the active unit, as Bind does; a new one is left bound there.
void Painter::Device::Upload(Texture& texture, Picture& picture) {
    // Pixels decoded elsewhere are uploaded through a temporary texture. The nested call records
    // that texture and its version, so both are set back to the real one; otherwise BeginScreen
    // could drop the entry when the temporary one is gone.
    if (const Ref<Texture> decoded = DeferredPictures::Take(texture)) {
        Upload(*decoded, picture);
        decoded->Destroy();
        picture.texture = &texture;
        picture.version = texture.GetVersion();
        return;
    }
    const bool fresh = picture.name == 0;
    const GLenum format = texture.GetFormat() == PixelFormat::Alpha ? GL_RED
                          : texture.GetFormat() == PixelFormat::Rgb ? GL_RGB
                                                                    : GL_RGBA;
    const GLenum stored = texture.GetFormat() == PixelFormat::Alpha ? GL_R8
                          : texture.GetFormat() == PixelFormat::Rgb ? GL_RGB8
                                                                    : GL_RGBA8;
    // The storage's size, format and number of levels can't change afterwards. Later uploads only
    // replace pixels.
    if (fresh) {
        picture.texture = &texture;
        glGenTextures(1, &picture.name);
        glBindTexture(GL_TEXTURE_2D, picture.name);
        glTexStorage2D(GL_TEXTURE_2D, texture.GetMipCount(), stored, texture.GetWidth(), texture.GetHeight());
        // GL would read a one-channel texture as (r, 0, 0, 1). Copying red into the other channels
        // gives (a, a, a, a), which is white multiplied by alpha.
        if (texture.GetFormat() == PixelFormat::Alpha)
            for (GLenum channel : {GL_TEXTURE_SWIZZLE_G, GL_TEXTURE_SWIZZLE_B, GL_TEXTURE_SWIZZLE_A})
                glTexParameteri(GL_TEXTURE_2D, channel, GL_RED);
    }
    Texture::Change part = texture.TakeChange();
    // Uploading just the changed part works only for a known texture with a single level. A new
    // one has no contents yet, and with mipmaps a change reaches the smaller levels too.
    if (fresh || texture.GetMipCount() > 1) part = {0, 0, texture.GetWidth(), texture.GetHeight()};
    // A texture without pixels in memory still gets its storage and version, but nothing is
    // uploaded.
    for (int level = 0; level < texture.GetMipCount() && texture.HasPixels(); ++level) {
        if (level > 0)
            part = {0, 0, std::max(texture.GetWidth() >> level, 1), std::max(texture.GetHeight() >> level, 1)};
        // Drawn-only textures pass their bytes unaltered, so their colours must already be
        // multiplied by alpha.
        glTexSubImage2D(GL_TEXTURE_2D, level, part.x, part.y, part.width, part.height, format, GL_UNSIGNED_BYTE,
                        (texture.IsDrawnOnly() ? texture.GetBytes(level) : Premultiply(texture, level, part)).data());
    }
    // This has to wait for the loop, which reads the pixels of each level.
    if (texture.IsDrawnOnly()) texture.FreePixels();
    picture.version = texture.GetVersion();
}

// Makes the texture current on a unit, bringing its pixels and settings up to date. The unit is
// activated first because binding, uploading and setting parameters act on the active unit.
void Painter::Device::Bind(int unit, Texture* texture) {
    glActiveTexture(GLenum(GL_TEXTURE0 + unit));
    if (!texture) {
        glBindTexture(GL_TEXTURE_2D, white);
        return;
    }
    // The lookup adds an empty record for an unknown texture; its name of 0 makes Upload create
    // the GL texture.
    Picture& picture = pictures[texture->GetId()];
    const bool fresh = picture.name == 0;
    if (!fresh) glBindTexture(GL_TEXTURE_2D, picture.name);
    if (fresh || picture.version != texture->GetVersion()) Upload(*texture, picture);
    // A new GL texture must not return here: its record says neither smooth nor repeating, but
    // GL's own defaults differ from that.
    if (!fresh && picture.smooth == texture->smooth && picture.repeats == texture->repeats) return;
    picture.smooth = texture->smooth;
    picture.repeats = texture->repeats;
    const GLint larger = picture.smooth ? GL_LINEAR : GL_NEAREST;
    const GLint wrap = picture.repeats ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, larger);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                    texture->GetMipCount() > 1 && picture.smooth ? GL_LINEAR_MIPMAP_LINEAR : larger);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

// Selects the vertex array for a geometry and uploads its triangles if they have changed.
void Painter::Device::Bind(const DrawGeometry& geometry) {
    if (triangles.size() <= size_t(geometry.place)) triangles.resize(size_t(geometry.place) + 1);
    Triangles& copy = triangles[size_t(geometry.place)];
    if (copy.array == 0) {
        glGenVertexArrays(1, &copy.array);
        glGenBuffers(1, &copy.vertices);
        glGenBuffers(1, &copy.indices);
        glBindVertexArray(copy.array);
        glBindBuffer(GL_ARRAY_BUFFER, copy.vertices);
        // The vertex array records this binding, so it must be bound before. It doesn't record
        // GL_ARRAY_BUFFER as such, only the buffer each attribute reads from.
        glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, copy.indices);
        glEnableVertexAttribArray(0);
        glEnableVertexAttribArray(1);
        glEnableVertexAttribArray(2);
        auto at = [](size_t offset) { return reinterpret_cast<const void*>(offset); };
        glVertexAttribPointer(0, 3, GL_FLOAT, GL_FALSE, sizeof(DrawVertex), at(offsetof(DrawVertex, position)));
        glVertexAttribPointer(1, 2, GL_FLOAT, GL_FALSE, sizeof(DrawVertex), at(offsetof(DrawVertex, uv)));
        // Colour bytes are scaled to the range 0 to 1: 51 arrives in the shader as 0.2.
        glVertexAttribPointer(2, 4, GL_UNSIGNED_BYTE, GL_TRUE, sizeof(DrawVertex), at(offsetof(DrawVertex, color)));
    } else {
        glBindVertexArray(copy.array);
    }
    // A new copy starts at version 0, so a geometry needs another version to be uploaded for the
    // first time.
    if (copy.version == geometry.version) return;
    copy.version = geometry.version;
    glBindBuffer(GL_ARRAY_BUFFER, copy.vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(geometry.vertices.size() * sizeof(DrawVertex)), geometry.vertices.data(),
                 GL_DYNAMIC_DRAW);
    // No binding is needed, since the current vertex array already selects this index buffer. The
    // 4 bytes match GL_UNSIGNED_INT in Draw.
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(geometry.indices.size() * 4), geometry.indices.data(),
                 GL_DYNAMIC_DRAW);
}

// Replaces the canvas and leaves its framebuffer bound as the render target; BeginPicture relies
// on that.
void Painter::Device::Canvas::Make(glm::ivec2 wanted) {
    Remove();
    size = wanted;
    glGenTextures(1, &texture);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture);
    glTexStorage2D(GL_TEXTURE_2D, 1, GL_RGBA8, size.x, size.y);
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
}

// GL ignores names of 0, so this may run on a canvas that was never made or is already removed.
void Painter::Device::Canvas::Remove() {
    glDeleteFramebuffers(1, &frame);
    glDeleteTextures(1, &texture);
    frame = texture = 0;
}

void Painter::BeginScreen() {
    if (device->offscreen && device->screen.size != Screen::Size()) device->screen.Make(Screen::Size());
    glBindFramebuffer(GL_FRAMEBUFFER, device->ScreenFrame());
    // Clearing obeys the scissor that Draw leaves on, so only the last camera's part would be
    // cleared.
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    // Frees the GL copies of textures that no longer exist.
    std::erase_if(device->pictures, [](auto& entry) {
        if (entry.second.texture) return false;
        glDeleteTextures(1, &entry.second.name);
        return true;
    });
}

// Starts with transparent pixels, unlike the opaque black of the screen. Pictures can't be nested:
// a second call discards the first one's canvas.
void Painter::BeginPicture(glm::ivec2 size) {
    device->picture.Make(size);
    glDisable(GL_SCISSOR_TEST);
    glClearColor(0, 0, 0, 0);
    glClear(GL_COLOR_BUFFER_BIT);
}

void Painter::EndPicture() {
    device->picture.Remove();
    // Deleting the bound framebuffer makes GL fall back to framebuffer 0, which needn't be the
    // screen's.
    glBindFramebuffer(GL_FRAMEBUFFER, device->ScreenFrame());
}

void Painter::Draw(const Camera& camera, glm::ivec2 targetSize, const std::vector<DrawCall>& calls) {
    const Rect part = camera.GetPixelRect();
    // Rounds the edges, not the sizes, so that neighbouring parts still meet: 0 to 100.5 and 100.5
    // to 201 become 0 to 101 and 101 to 201.
    const int left = int(std::lround(part.x)), bottom = int(std::lround(part.y));
    const int width = int(std::lround(part.Right())) - left, height = int(std::lround(part.Top())) - bottom;
    if (width <= 0 || height <= 0) return;
    glViewport(left, bottom, width, height);
    glEnable(GL_SCISSOR_TEST);
    // The viewport doesn't limit glClear, but the scissor does. It keeps the background inside
    // this camera's part.
    glScissor(left, bottom, width, height);
    if (camera.clear == Camera::Clear::Color) {
        const Color back = camera.background;
        glClearColor(back.r * back.a, back.g * back.a, back.b * back.a, back.a);
        glClear(GL_COLOR_BUFFER_BIT);
    }
    const glm::mat4 toScreen = camera.GetProjection() * camera.GetWorldToCamera();
    for (const DrawCall& call : calls) {
        const Device::Program& program = device->Use(call);
        glUniformMatrix4fv(program.toScreen, 1, GL_FALSE, &toScreen[0][0]);
        // Each clip takes two vec4 values, a range and its arguments, read in sequence from the
        // first clip on.
        if (call.clipCount > 0) glUniform4fv(program.clips, call.clipCount * 2, &call.clips[0].x);
        // The bands lie 0.8 target heights apart, 1024 pixels for a height of 1280, and advance by
        // one spacing every two seconds. Wrapping before the conversion to float keeps the motion
        // smooth after a long run.
        if (call.shine)
            glUniform2f(program.shine, float(targetSize.y) * 0.8f, float(std::fmod(Clock::UnscaledTime() * 0.5, 1.0)));
        // Units 1 and 2 may keep textures of earlier calls, because programs without these
        // features don't read them.
        if (call.maskTexture) device->Bind(1, call.maskTexture);
        if (call.clipTexture) device->Bind(2, call.clipTexture);
        device->Bind(0, call.mainTexture);
        device->Bind(*call.geometry);
        switch (call.blend) {
            case BlendMode::Blend:
                // The source colour already contains its alpha, hence the factor of one.
                glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
                break;
            case BlendMode::Additive:
                // Adds light and leaves the target's alpha as it was.
                glBlendFuncSeparate(GL_ONE, GL_ONE, GL_ZERO, GL_ONE);
                break;
            case BlendMode::Multiply:
                // Multiplies the target by the colour. The shader has added 1 - alpha, so
                // transparent areas are white and change nothing, and black at alpha 0.5 halves
                // the target.
                glBlendFuncSeparate(GL_DST_COLOR, GL_ZERO, GL_ZERO, GL_ONE);
                break;
        }
        glDrawElements(GL_TRIANGLES, GLsizei(call.geometry->indices.size()), GL_UNSIGNED_INT, nullptr);
    }
    // Keeps later index buffer bindings from altering the last geometry's vertex array.
    glBindVertexArray(0);
}

// The corner is the lower left one, since GL counts rows from the bottom.
Ref<Texture> Painter::Read(glm::ivec2 corner, glm::ivec2 size, PixelFormat format) {
    Ref<Texture> picture = Texture::Make(size.x, size.y, format);
    std::vector<Color32> pixels(size_t(picture->GetWidth()) * size_t(picture->GetHeight()));
    glReadPixels(corner.x, corner.y, picture->GetWidth(), picture->GetHeight(), GL_RGBA, GL_UNSIGNED_BYTE,
                 pixels.data());
    // Half of alpha is added to round to the nearest value: 64 at alpha 128 gives (16320 + 64) /
    // 128 = 128. The limit of 255 catches colours brighter than their alpha, which additive
    // blending can leave.
    if (format == PixelFormat::Rgba)  // undoes the multiplication of colours by alpha
        for (Color32& pixel : pixels)
            if (pixel.a != 0 && pixel.a != 255)
                for (uint8_t* part : {&pixel.r, &pixel.g, &pixel.b})
                    *part = uint8_t(std::min((*part * 255 + pixel.a / 2) / pixel.a, 255));
    picture->Write(0, 0, picture->GetWidth(), picture->GetHeight(), pixels);
    return picture;
}
