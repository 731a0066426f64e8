#pragma once

#include "SourceJson.h"
#include "engine/core/Math.h"

#include <map>
#include <memory>
#include <mutex>

// A picture as vectors, ready to be drawn at its size.
struct Drawing {
    std::string svg;
    float width = 0, height = 0;
    Rect view; // what it shows, in its own measure; y grows downwards
    std::vector<float> borders, pivot; // as in AtlasTable
    int margin = 0; // pixels that the SVG has around the picture, to be cut off
};

// Composes drawings from recipes: the SVG files below content/art, which may leave gaps for colours and
// pictures, and the pictures that npm brings. What materials.xml has, every drawing with ${materials} can
// use.
class Art {
public:
    Art(const std::filesystem::path& artFolder, const std::filesystem::path& pictureFile);

    // `recipe`: the name of a picture, or an object that fills the gaps of a frame:
    //     { "frame": "tile", "picture": "rose", "color": "green", "size": 96 }
    // `size` is the width, or [width, height] to fit into. A gap for a picture takes a recipe, too. Several
    // drawings make one picture, each with what it stands on at its place, the last one in front:
    //     { "scene": [{ "frame": "house" }, { "frame": "tree", "at": [9, 1], "scale": 0.5, "flip": true }] }
    // Without "view": [x, y, width, height] all of it is seen. "margin": 60 draws as many pixels more around it and
    // cuts them off, so that shading goes on in the next piece. What several recipes have in common is in a JSON
    // file beside the drawings, under a name: { "like": ["nell", "sad"], … } says the rest.
    // "stretches": [300, 1900] keeps few rows between these heights; the sprite is to be sliced.
    Drawing Compose(const Json& recipe) const;
    // What recipes may be like, besides what lies beside the drawings.
    void AddLike(const std::string& name, Json recipe) { likes[name] = std::move(recipe); }
    // An SVG file that is a sprite by itself.
    Drawing ComposeFile(const std::filesystem::path& file) const;

    // What is left of a recipe that says nothing of colours and of where it stands: equal ones have the same
    // shapes.
    Json ShapesOf(const Json& recipe) const;

private:
    Json TakeLikes(const Json& recipe) const;
    Drawing ComposeScene(const Json& recipe) const;
    Drawing Fill(const std::string& file, const std::string& svg, const Json& recipe) const;
    std::string FillValues(const std::string& file, const std::string& svg, const Json& recipe) const;
    std::string FillPictures(const std::string& file, const std::string& svg, const Json& recipe) const;
    std::string PictureElement(const Json& picture, const std::string& place, const Json& recipe) const;
    std::string ValueOf(const std::string& name, const Json& recipe) const; // "" for none
    const Json& Pictures() const;

    struct Frame {
        std::filesystem::path file;
        std::string svg;
    };
    std::map<std::string, Frame> frames; // by the file's name
    Json colors;
    Json likes = Json::object();
    std::filesystem::path artFolder, pictureFile;
    mutable std::once_flag picturesRead;
    mutable Json pictures;
};
