#pragma once

#include <string>
#include <unordered_map>
#include <vector>

typedef struct _FcConfig FcConfig;
typedef struct _PangoContext PangoContext;
typedef struct _PangoFont PangoFont;
typedef struct _PangoFontMap PangoFontMap;
typedef struct FT_FaceRec_* FT_Face;
typedef struct FT_LibraryRec_* FT_Library;

// The font files that were loaded, and how Pango and FreeType see them.
class FontLibrary {
public:
    static FontLibrary& Get();

    bool LoadFile(const std::string& file);
    // Texts are laid out anew without it.
    void ForgetFile(const std::string& file);
    void UseLanguage(const std::string& tag);

    // Where Pango lays texts out.
    PangoContext* Context() const { return context; }
    // Grows when the same text might look different from now on.
    int Version() const { return version; }

    // A typeface as FreeType draws it.
    struct Face {
        FT_Face shapes;
        bool isBold;
        bool isItalic;
    };
    // The number under which the face of a laid out letter is kept; -1 if its file can't be read.
    int FaceOf(PangoFont* font);
    const Face& GetFace(int number) const { return faces[number]; }
    FT_Library FreeType() const { return freeType; }

private:
    FontLibrary();
    void UseFiles();

    std::vector<std::string> loadedFiles;
    FcConfig* files = nullptr;
    PangoFontMap* fontMap;
    PangoContext* context;
    FT_Library freeType = nullptr;
    int version = 0;
    std::vector<Face> faces;
    std::unordered_map<std::string, int> facesByFile;
    std::unordered_map<PangoFont*, int> facesByFont;
};
