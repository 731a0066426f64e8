#pragma once

// What a picture's pixels go through on the graphics card.
class Shader {
public:
    // The colours of the picture, only its brightness, or no picture at all but one colour.
    enum class Kind { Color, Grey, Plain };

    explicit Shader(Kind kind);
    ~Shader();
    Shader(const Shader&) = delete;
    Shader& operator=(const Shader&) = delete;

    // The size of the picture as a whole, in the units of the vertices' positions.
    void SetSize(float width, float height) const;
    void Use() const;

private:
    unsigned program;
    int toClip;
};
