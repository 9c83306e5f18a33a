/*
 * Wraps a GL ES 3 context that is already current: Start sets its lasting state, Stop frees the
 * geometry and the uniform buffers. Programs come from one file with both shader parts, and
 * geometry is created first and filled afterwards. Draw puts it all together from one DrawCall and
 * sets blending, culling and masks afresh. The program and textures bound last are remembered to
 * spare binds, so code that binds or deletes them must keep currentProgram and currentTextures
 * true. A multisampled target needs Resolve before CopyTo or Read can see what was drawn.
 */
#include "engine/gfx/Device.h"

#include <GLES3/gl3.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/res/BrokenFile.h"

namespace {

// Counts the full size too: a texture of 64 x 64 gets 64, 32, 16, 8 and 4.
constexpr int smallerLevels = 5;

struct Format {
    GLenum stored, layout, type;
};

Format Of(PixelFormat format) {
    switch (format) {
        case PixelFormat::single:
            return {GL_R8, GL_RED, GL_UNSIGNED_BYTE};
        case PixelFormat::pair:
            return {GL_RG8, GL_RG, GL_UNSIGNED_BYTE};
        case PixelFormat::numbers:
            return {GL_RGBA32F, GL_RGBA, GL_FLOAT};
        default:
            return {GL_RGBA8, GL_RGBA, GL_UNSIGNED_BYTE};
    }
}

// Describes one input to the bound vertex array. It reads from the buffer bound to GL_ARRAY_BUFFER
// at this moment, so the caller binds that first.
void BindField(int location, const VertexField& field, int stride, size_t start) {
    // With a buffer bound, GL takes this pointer as a distance in bytes from the buffer's start.
    auto* place = reinterpret_cast<const void*>(start + field.offset);
    switch (field.type) {
        case VertexValue::joint:
            glVertexAttribIPointer(location, field.count, GL_UNSIGNED_BYTE, stride, place);
            break;
        case VertexValue::number:
            glVertexAttribPointer(location, field.count, GL_FLOAT, GL_FALSE, stride, place);
            break;
        case VertexValue::signedByte:
            glVertexAttribPointer(location, field.count, GL_BYTE, GL_TRUE, stride, place);
            break;
        case VertexValue::unsignedByte:
            glVertexAttribPointer(location, field.count, GL_UNSIGNED_BYTE, GL_TRUE, stride, place);
            break;
    }
}

// Fills the halved copies of the bound texture. The driver can do it too, but takes a tenth of a
// second to get ready.
void UpdateSmaller(PixelFormat format, int x, int y, int width, int height, const uint8_t* pixels) {
    int channels = format == PixelFormat::single ? 1 : format == PixelFormat::pair ? 2 : 4;
    // Sized for the first and largest copy, so the later ones fit into it as well.
    std::vector<uint8_t> half(size_t(width / 2) * (height / 2) * channels);
    for (int level = 1; level < smallerLevels && width > 1 && height > 1; level++) {
        size_t row = size_t(width) * channels;
        x /= 2;
        y /= 2;
        width /= 2;
        height /= 2;
        // From the second on, a copy overwrites the one that it is made of, behind the reading.
        uint8_t* to = half.data();
        for (int v = 0; v < height; v++) {
            // The upper left pixel of a block of 2 x 2. The inner loop moves on by one pixel and
            // the outer adds another: with one channel and a row of 4, the first result averages
            // bytes 0, 1, 4 and 5, the second 2, 3, 6 and 7.
            const uint8_t* at = pixels + 2 * v * row;
            for (int u = 0; u < width; u++, at += channels)
                for (int channel = 0; channel < channels; channel++, at++)
                    *to++ = uint8_t((at[0] + at[channels] + at[row] + at[row + channels]) / 4);
        }
        Format f = Of(format);
        glTexSubImage2D(GL_TEXTURE_2D, level, x, y, width, height, f.layout, f.type, half.data());
        pixels = half.data();
    }
}

// The text of a shader file with its includes in place.
std::string ReadShader(const std::filesystem::path& file, int depth = 0) {
    // An unreadable file gives an empty text. For the main file CreateProgram then stops; for an
    // include the rest of the text goes on without it.
    std::ifstream in(file);
    if (!in) {
        Log::Error("Shader " + file.string() + " is missing; what needs it isn't drawn.");
        return {};
    }
    std::string text, line;
    for (int number = 1; std::getline(in, line); ++number) {
        // The prefix has 10 characters, so the name starts at 10 and ends before the last quote.
        // It is looked up beside the file that includes it. The depth limit ends a circle of
        // includes, which would otherwise recurse until the stack is full.
        if (!line.starts_with("#include \""))
            text += line + '\n';
        else if (depth < 8)
            text +=
                ReadShader(file.parent_path() / line.substr(10, line.rfind('"') - 10), depth + 1);
        else
            BrokenFile::Report(file.string() + ":" + std::to_string(number) + ": includes itself");
    }
    return text;
}

// What stands in a part of the file; lines before the first part belong to every part.
std::string Part(const std::string& text, const std::string& part) {
    std::istringstream in(text);
    std::string result, line, current;
    while (std::getline(in, line)) {
        // A marker has to be the whole line, without even a space after it. Includes are already
        // in place here, so a marker inside one also switches the part for the lines after it.
        if (line == "[vertex]" || line == "[fragment]")
            current = line;
        else if (current.empty() || current == part)
            result += line + '\n';
    }
    return result;
}

// Returns the shader even when it doesn't compile. Linking then fails too, and CreateProgram
// cleans up and returns 0.
GLuint Compile(GLenum kind, const std::string& text, const std::string& file) {
    GLuint shader = glCreateShader(kind);
    const char* source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint good = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &good);
    if (!good) {
        char message[2000] = "";
        glGetShaderInfoLog(shader, sizeof message, nullptr, message);
        Log::Error("Shader " + file + " doesn't compile: " + message);
    }
    return shader;
}

}  // namespace

Device& Device::Get() {
    static Device device;
    return device;
}

// Needs a current context. The names are searched anywhere in the renderer's own name, with upper
// and lower case told apart.
static bool DrawsWithoutCard() {
    const std::string_view name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
    constexpr const char* known[] = {"llvmpipe",    "softpipe", "swrast",
                                     "SwiftShader", "Software", "Basic Render"};
    return std::ranges::any_of(known, [&](const char* one) { return name.find(one) != name.npos; });
}

void Device::Start() {
    active = true;
    software = DrawsWithoutCard();
    // Goes up in Stop as well, so a number remembered from before either call no longer matches.
    session++;
    // Rows are packed without gaps. At GL's default of 4, a row of three single-byte pixels would
    // be read as four bytes and the picture would slant.
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glDisable(GL_DITHER);
    // Lets a surface drawn again at the same depth pass the test.
    glDepthFunc(GL_LEQUAL);
    glGenBuffers(2, blocks.data());
    // A new context has nothing bound. Numbers left from the last one could equal new ones, and
    // Draw would then skip a bind that it needs.
    currentProgram = 0;
    currentTextures = {};
}

void Device::Stop() {
    if (active) {
        // DeleteGeometry erases the entry, so the first one is a different one each time round.
        // The context must still be current here.
        while (!geometries.empty())
            DeleteGeometry(geometries.begin()->first);
        glDeleteBuffers(2, blocks.data());
    }
    // Geometry created without a context has entries too, with no GL objects behind them.
    geometries.clear();
    active = software = false;
    session++;
}

unsigned Device::CreateTexture(int width, int height, PixelFormat format, bool smooth, bool repeat,
                               bool smaller) {
    if (!active)
        return 0;
    int levels = 1;
    // Stops before the shorter side would reach 0: 256 x 8 gets 4 levels, the last being 32 x 1.
    // UpdateSmaller stops at the same place, so it doesn't write to a level that isn't there.
    while (smaller && levels < smallerLevels && std::min(width, height) >> levels > 0)
        levels++;
    GLuint texture = 0;
    glGenTextures(1, &texture);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture);
    currentTextures[0] = texture;
    // Fixes size, format and levels for good; later only the contents can change.
    glTexStorage2D(GL_TEXTURE_2D, levels, Of(format).stored, width, height);
    SetSampling(texture, smooth, repeat, smaller);
    return texture;
}

int Device::MaxTextureSize() const {
    GLint size = 0;
    if (active)
        glGetIntegerv(GL_MAX_TEXTURE_SIZE, &size);
    return size;
}

int Device::MaxSamples() const {
    GLint samples = 1;
    // Without a context the answer stays 1, which means no multisampling.
    if (active)
        glGetIntegerv(GL_MAX_SAMPLES, &samples);
    return samples;
}

void Device::SetSampling(unsigned texture, bool smooth, bool repeat, bool smaller) {
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture);
    currentTextures[0] = texture;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, smooth ? GL_LINEAR : GL_NEAREST);
    // With smaller copies, `smooth` decides just about enlarging; shrinking blends between the
    // copies either way.
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER,
                    smaller  ? GL_LINEAR_MIPMAP_LINEAR
                    : smooth ? GL_LINEAR
                             : GL_NEAREST);
    GLint wrap = repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
}

void Device::UpdateTexture(unsigned texture, PixelFormat format, int x, int y, int width,
                           int height, const void* pixels, bool smaller) {
    if (!active || width <= 0 || height <= 0)
        return;
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, texture);
    currentTextures[0] = texture;
    Format f = Of(format);
    glTexSubImage2D(GL_TEXTURE_2D, 0, x, y, width, height, f.layout, f.type, pixels);
    // Asks for a texture created with `smaller` too, since the copies go into levels that must
    // exist. The pixels are averaged as bytes.
    if (smaller)
        UpdateSmaller(format, x, y, width, height, static_cast<const uint8_t*>(pixels));
}

void Device::DeleteTexture(unsigned texture) {
    if (!active)
        return;
    glDeleteTextures(1, &texture);
    // GL unbinds a deleted texture and may give its number to the next one. A stale entry would
    // make Draw believe that the new one is already bound.
    for (unsigned& current : currentTextures)
        if (current == texture)
            current = 0;
}

Target Device::CreateTarget(unsigned texture, int width, int height, int samples, bool depth) {
    Target target;
    target.width = width;
    target.height = height;
    if (!active)
        return target;
    glGenFramebuffers(1, &target.resolved);
    glBindFramebuffer(GL_FRAMEBUFFER, target.resolved);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
    // At one sample both names are the same frame, which Resolve and DeleteTarget recognise by
    // comparing them.
    target.frame = target.resolved;
    if (samples > 1) {
        glGenFramebuffers(1, &target.frame);
        glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
        glGenRenderbuffers(1, &target.color);
        glBindRenderbuffer(GL_RENDERBUFFER, target.color);
        // Resolving demands equal formats on both sides, so the texture behind a multisampled
        // target has to be PixelFormat::color.
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER,
                                  target.color);
    }
    if (depth) {
        glGenRenderbuffers(1, &target.depth);
        glBindRenderbuffer(GL_RENDERBUFFER, target.depth);
        // Goes to the frame bound last, the multisampled one if there is one. Its samples must
        // match those of the colour, or the frame is incomplete.
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0,
                                         GL_DEPTH_COMPONENT24, width, height);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER,
                                  target.depth);
    }
    // A refusal is logged and the target returned all the same, so the caller can still delete it.
    if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE)
        Log::Error("The graphics driver refuses a picture of " + std::to_string(width) + " x " +
                   std::to_string(height) + ".");
    return target;
}

void Device::DeleteTarget(Target& target) {
    if (active) {
        // A shared frame is deleted once. GL ignores the number 0, so parts that were never made
        // need no test. The texture itself is left to the caller.
        if (target.resolved != target.frame)
            glDeleteFramebuffers(1, &target.resolved);
        glDeleteFramebuffers(1, &target.frame);
        glDeleteRenderbuffers(1, &target.color);
        glDeleteRenderbuffers(1, &target.depth);
    }
    target = {};
}

void Device::UseTarget(const Target& target) {
    if (!active)
        return;
    // A target with frame 0 is the window.
    glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
    glViewport(0, 0, target.width, target.height);
}

void Device::Clear(Color color, bool depth) {
    if (!active)
        return;
    // Clearing obeys the masks, and an earlier draw may have left them off. Draw sets its own each
    // time, so nothing needs restoring.
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glDepthMask(GL_TRUE);
    // Colours are stored multiplied by their alpha, as the blending in Draw expects: half
    // transparent red is cleared to {0.5, 0, 0, 0.5}.
    glClearColor(color.r * color.a, color.g * color.a, color.b * color.a, color.a);
    glClear(GL_COLOR_BUFFER_BIT | (depth ? GL_DEPTH_BUFFER_BIT : 0));
}

void Device::Resolve(const Target& target) {
    if (!active || target.frame == target.resolved)
        return;
    glBindFramebuffer(GL_READ_FRAMEBUFFER, target.frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, target.resolved);
    glBlitFramebuffer(0, 0, target.width, target.height, 0, 0, target.width, target.height,
                      GL_COLOR_BUFFER_BIT, GL_NEAREST);
    // Drawing into the same target can go on after this, as the viewport hasn't changed either.
    glBindFramebuffer(GL_FRAMEBUFFER, target.frame);
}

void Device::CopyTo(const Target& from, const Target& to) {
    if (!active)
        return;
    // Both ends are the resolved frames. They stay bound afterwards, so UseTarget has to come
    // before the next draw.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from.resolved);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, to.resolved);
    glBlitFramebuffer(0, 0, from.width, from.height, 0, 0, to.width, to.height, GL_COLOR_BUFFER_BIT,
                      from.width == to.width && from.height == to.height ? GL_NEAREST : GL_LINEAR);
}

void Device::ShowInWindow(const Target& from, int windowWidth, int windowHeight) {
    // Its `resolved` stays 0, which is GL's name for the window's own frame.
    Target window;
    window.width = windowWidth;
    window.height = windowHeight;
    CopyTo(from, window);
}

void Device::Flush() {
    if (active)
        glFlush();
}

Picture Device::Read(const Target& target) {
    if (!active)
        return {};
    // Takes the texture's side, as a multisampled frame can't be read directly. GL delivers the
    // bottom row first, and waits until the drawing is done.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, target.resolved);
    Picture image(target.width, target.height);
    glReadPixels(0, 0, image.width, image.height, GL_RGBA, GL_UNSIGNED_BYTE, image.pixels.data());
    return image;
}

unsigned Device::CreateProgram(const std::string& folder, const std::string& file,
                               std::span<const char* const> samplers, const std::string& defines) {
    if (!active)
        return 0;
    std::string text = ReadShader(std::filesystem::path(folder) / file);
    if (text.empty())
        return 0;
    // The version must be the very first line, so shader files can't bring their own. The defines
    // run straight into the next line, so they must end with a line break.
    std::string head = "#version 300 es\n" + defines +
                       "precision highp float;\nprecision highp int;\nprecision highp sampler2D;\n";
    GLuint vertex = Compile(GL_VERTEX_SHADER, head + Part(text, "[vertex]"), file);
    GLuint fragment = Compile(GL_FRAGMENT_SHADER, head + Part(text, "[fragment]"), file);
    GLuint program = glCreateProgram();
    glAttachShader(program, vertex);
    glAttachShader(program, fragment);
    glLinkProgram(program);
    // Attached shaders are just marked here; they go when the program does.
    glDeleteShader(vertex);
    glDeleteShader(fragment);
    GLint good = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &good);
    if (!good) {
        char message[2000] = "";
        glGetProgramInfoLog(program, sizeof message, nullptr, message);
        Log::Error("Shader " + file + " doesn't link: " + message);
        glDeleteProgram(program);
        return 0;
    }
    // Sampler numbers are written to the program in use. They stay with it, so once is enough.
    glUseProgram(program);
    currentProgram = program;
    // Sampler i reads textures[i] of a DrawCall. For a name that the shader doesn't use, the
    // location is -1, which GL ignores.
    for (size_t i = 0; i < samplers.size(); i++)
        glUniform1i(glGetUniformLocation(program, samplers[i]), int(i));
    const char* names[] = {"Frame", "Batch"};
    for (unsigned slot = 0; slot < 2; slot++)
        if (GLuint block = glGetUniformBlockIndex(program, names[slot]); block != GL_INVALID_INDEX)
            glUniformBlockBinding(program, block, slot);
    return program;
}

void Device::SetBlock(int slot, const void* data, size_t size) {
    if (!active)
        return;
    glBindBuffer(GL_UNIFORM_BUFFER, blocks[slot]);
    // New storage each time lets draws that are still under way keep the old contents, without
    // waiting for them.
    glBufferData(GL_UNIFORM_BUFFER, GLsizeiptr(size), data, GL_STREAM_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, GLuint(slot), blocks[slot]);
}

unsigned Device::CreateGeometry(std::span<const VertexField> fields, int stride,
                                std::span<const VertexField> instanceFields, int instanceStride) {
    Geometry geometry;
    geometry.fieldCount = int(fields.size());
    geometry.instanceFields.assign(instanceFields.begin(), instanceFields.end());
    geometry.instanceStride = instanceStride;
    if (active) {
        glGenVertexArrays(1, &geometry.array);
        glBindVertexArray(geometry.array);
        glGenBuffers(1, &geometry.vertices);
        glBindBuffer(GL_ARRAY_BUFFER, geometry.vertices);
        for (int i = 0; i < geometry.fieldCount; i++) {
            glEnableVertexAttribArray(i);
            // The vertex array remembers the buffer bound now. SetVertices can therefore refill
            // that buffer without describing the fields again.
            BindField(i, fields[i], stride, 0);
        }
        if (!instanceFields.empty()) {
            glGenBuffers(1, &geometry.instances);
            glBindBuffer(GL_ARRAY_BUFFER, geometry.instances);
            for (size_t i = 0; i < instanceFields.size(); i++) {
                // Instance inputs are numbered after the vertex ones: with 3 and 2 fields they are
                // 3 and 4. The divisor moves them on once a copy instead of once a vertex. Where
                // they read from depends on the first instance, so Draw sets that.
                glEnableVertexAttribArray(geometry.fieldCount + i);
                glVertexAttribDivisor(geometry.fieldCount + i, 1);
            }
        }
    }
    // Entered without a context too, so that the number is valid and draws can be counted. Stop
    // doesn't set the counter back, so old numbers aren't handed out again.
    geometries[++lastGeometry] = geometry;
    return lastGeometry;
}

void Device::SetVertices(unsigned geometry, const void* data, size_t size, bool changes) {
    if (!active)
        return;
    glBindBuffer(GL_ARRAY_BUFFER, geometries[geometry].vertices);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(size), data,
                 changes ? GL_STREAM_DRAW : GL_STATIC_DRAW);
}

void Device::SetIndices(unsigned id, std::span<const uint32_t> indices, bool changes) {
    Geometry& geometry = geometries[id];
    geometry.indexed = true;
    if (!active)
        return;
    // The index buffer belongs to the vertex array bound at the time; without this line it would
    // be attached to some other geometry.
    glBindVertexArray(geometry.array);
    if (!geometry.indices)
        glGenBuffers(1, &geometry.indices);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, geometry.indices);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size_bytes()), indices.data(),
                 changes ? GL_STREAM_DRAW : GL_STATIC_DRAW);
}

void Device::SetInstances(unsigned geometry, const void* data, size_t size) {
    if (!active)
        return;
    // Replaces all instances at once. Several draws can then share them, each picking its run by
    // firstInstance.
    glBindBuffer(GL_ARRAY_BUFFER, geometries[geometry].instances);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(size), data, GL_STREAM_DRAW);
}

void Device::DeleteGeometry(unsigned id) {
    auto found = geometries.find(id);
    if (found == geometries.end())
        return;
    Geometry& geometry = found->second;
    if (active) {
        glDeleteVertexArrays(1, &geometry.array);
        // Buffers that were never made are 0, which GL skips.
        for (GLuint buffer : {geometry.vertices, geometry.indices, geometry.instances})
            glDeleteBuffers(1, &buffer);
    }
    geometries.erase(found);
}

void Device::Draw(const DrawCall& call) {
    if (call.count <= 0)
        return;
    drawCalls++;
    // Counted before the test for a context. 36 indices in 10 copies make 120 triangles, and 0
    // instances count as one copy.
    triangles += long(call.count) / 3 * std::max(1, call.instances);
    if (!active || !call.program)
        return;

    if (currentProgram != call.program)
        glUseProgram(currentProgram = call.program);
    for (size_t i = 0; i < call.textures.size(); i++) {
        // A 0 leaves in place whatever the slot holds, so it suits slots that the program doesn't
        // read.
        if (call.textures[i] && currentTextures[i] != call.textures[i]) {
            glActiveTexture(GLenum(GL_TEXTURE0 + i));
            glBindTexture(GL_TEXTURE_2D, currentTextures[i] = call.textures[i]);
        }
    }

    auto set = [](GLenum feature, bool on) { on ? glEnable(feature) : glDisable(feature); };
    set(GL_BLEND, call.blend != Blend::none);
    glBlendEquation(call.blend == Blend::brightest ? GL_MAX : GL_FUNC_ADD);
    // For premultiplied colours the source is added whole and the ground shines through by 1 -
    // alpha: {0.5, 0, 0, 0.5} on white gives red 1 and green 0.5. GL_MAX pays no heed to the
    // factors.
    glBlendFunc(GL_ONE, call.blend == Blend::brightest ? GL_ONE : GL_ONE_MINUS_SRC_ALPHA);
    set(GL_CULL_FACE, call.cull != Cull::none);
    glCullFace(call.cull == Cull::front ? GL_FRONT : GL_BACK);
    set(GL_DEPTH_TEST, call.depthTest || call.depthWrite);
    // GL writes depth only while the test is on, hence the test is enabled above for either flag.
    glDepthMask(call.depthWrite);
    glColorMask(call.colorWrite, call.colorWrite, call.colorWrite, call.colorWrite);

    const Geometry& geometry = geometries[call.geometry];
    glBindVertexArray(geometry.array);
    if (call.instances > 0 && !geometry.instanceFields.empty()) {
        // GL ES 3.0 can't start at a later instance, so the inputs are pointed further into the
        // buffer: instance 10 at 32 bytes each starts at byte 320. This is repeated for each draw,
        // as the array keeps the last start.
        glBindBuffer(GL_ARRAY_BUFFER, geometry.instances);
        for (size_t i = 0; i < geometry.instanceFields.size(); i++)
            BindField(geometry.fieldCount + int(i), geometry.instanceFields[i],
                      geometry.instanceStride,
                      size_t(call.firstInstance) * geometry.instanceStride);
    }
    int copies = std::max(1, call.instances);
    // The start of the indices is given in bytes, four for each: first 6 becomes 24. Without
    // indices it is a plain vertex number.
    if (geometry.indexed)
        glDrawElementsInstanced(GL_TRIANGLES, call.count, GL_UNSIGNED_INT,
                                reinterpret_cast<const void*>(size_t(call.first) * 4), copies);
    else
        glDrawArraysInstanced(GL_TRIANGLES, call.first, call.count, copies);
}
