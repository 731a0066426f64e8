/*
 * Builds one OpenGL program for each Shader: the same vertex shader with one of three fragment
 * shaders. The constructor compiles, links and logs a failure without throwing, then looks up the
 * one uniform that SetSize fills. Vertex inputs have fixed locations 0 to 2, which the vertex
 * layout of the drawing code must match.
 */
#include "engine/draw/Shader.h"

#include "engine/core/Log.h"

#include <SDL.h>
#include <epoxy/gl.h>
#include <string>

namespace {
// Mesa's software renderer has a way for upright rectangles that is twice as fast. It takes it only when the
// fragment shader does nothing but multiply, and the texture coordinates come in full precision, as two parts
// of a larger vector, and after the colour.
constexpr const char* VertexShader = R"(#version 300 es
layout(location = 0) in vec2 position;
layout(location = 1) in vec2 uv;
layout(location = 2) in vec4 color;
uniform vec2 toClip;
out vec4 tint;
out vec4 place;
void main()
{
    gl_Position = vec4(position * toClip - 1.0, 0.0, 1.0);
    place = vec4(uv, 0.0, 0.0);
    tint = color;
}
)";

constexpr const char* ColorShader = R"(#version 300 es
precision highp float;
uniform highp sampler2D picture;
in vec4 tint;
in vec4 place;
out vec4 result;
void main()
{
    result = texture(picture, vec2(place.x, place.y)) * tint;
}
)";

// The weights add up to 1, so white stays white, while pure red becomes 0.299. The tint is applied
// after the grey and can colour it again.
constexpr const char* GreyShader = R"(#version 300 es
precision highp float;
uniform highp sampler2D picture;
in vec4 tint;
in vec4 place;
out vec4 result;
void main()
{
    vec4 color = texture(picture, place.xy);
    float light = dot(color.rgb, vec3(0.299, 0.587, 0.114));
    result = vec4(light, light, light, color.a) * tint;
}
)";

constexpr const char* PlainShader = R"(#version 300 es
precision highp float;
in vec4 tint;
out vec4 result;
void main()
{
    result = tint;
}
)";

const char* SourceOf(Shader::Kind kind)
{
    switch (kind) {
    case Shader::Kind::Color:
        return ColorShader;
    case Shader::Kind::Grey:
        return GreyShader;
    case Shader::Kind::Plain:
        return PlainShader;
    }
    // Only for a value outside the enumeration.
    return PlainShader;
}

unsigned Compile(GLenum stage, const char* source)
{
    const unsigned shader = glCreateShader(stage);
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    // Mistakes are not asked for here: a stage that failed to compile makes linking fail, and
    // LogMistakes reports that.
    return shader;
}

void LogMistakes(unsigned program)
{
    int linked = 0;
    glGetProgramiv(program, GL_LINK_STATUS, &linked);
    if (linked)
        return;
    std::string why(1000, '\0');
    int length = 0;
    glGetProgramInfoLog(program, static_cast<int>(why.size()), &length, why.data());
    // The length leaves out the closing zero; a longer log is cut to fit.
    why.resize(static_cast<std::size_t>(length));
    Log::Error("A shader does not work here: {}", why);
}
}

Shader::Shader(Kind kind)
    : program(glCreateProgram())
{
    for (unsigned stage :
        { Compile(GL_VERTEX_SHADER, VertexShader), Compile(GL_FRAGMENT_SHADER, SourceOf(kind)) }) {
        glAttachShader(program, stage);
        // Only marks it: OpenGL keeps an attached stage until the program is deleted.
        glDeleteShader(stage);
    }
    glLinkProgram(program);
    LogMistakes(program);
    // Locations exist only after linking.
    toClip = glGetUniformLocation(program, "toClip");
}

Shader::~Shader()
{
    // Without a context there is nothing to call OpenGL with, as when the window closes first.
    if (SDL_GL_GetCurrentContext())
        glDeleteProgram(program);
}

void Shader::SetSize(float width, float height) const
{
    // A uniform goes to the program in use. With a width of 1080, x = 0, 540 and 1080 become -1, 0
    // and 1 after the vertex shader subtracts 1.
    Use();
    glUniform2f(toClip, 2 / width, 2 / height);
}

void Shader::Use() const
{
    glUseProgram(program);
}
