/*
 * Composes SVG drawings from recipes in JSON and the templates of an art folder. Compose decides
 * what a recipe asks for: a shortened drawing, a scene of several drawings, or a frame, which Fill
 * completes with values first and pictures second. A picture may be a recipe or a frame itself, so
 * the way leads back to Compose or Fill, and Nest puts the result into the outer drawing. The
 * constructor reads the colours, frames and shared recipes; the large file of icons is read only
 * when the first one is needed.
 */
#include "Art.h"

#include "Mistake.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <regex>

namespace fs = std::filesystem;

namespace {
constexpr int MostPicturesInOneAnother = 10;

std::string Attribute(const std::string& element, const std::string& name)
{
    // White space must come before the name, so that a search for width does not find
    // stroke-width. The name becomes part of the pattern as it is and must not contain special
    // characters.
    std::smatch found;
    return std::regex_search(element, found, std::regex("\\s" + name + "=\"([^\"]*)\"")) ? found[1].str()
                                                                                         : "";
}

std::vector<float> Numbers(const std::string& text)
{
    std::istringstream stream(text);
    std::vector<float> numbers;
    // Ends at the first thing that is no number: "0 0 64 32" gives four, but "10, 20" only the 10.
    // Callers check the count to notice this.
    for (float number; stream >> number;)
        numbers.push_back(number);
    return numbers;
}

std::string TextOf(const Json& value)
{
    // For a string, dump would add quotation marks; a number becomes its digits.
    return value.is_string() ? value.get<std::string>() : value.dump();
}

std::string Escaped(std::string text)
{
    // The ampersand has to come first, or those of the other replacement would be escaped again.
    // ++at steps over the one just written, which would otherwise be found forever.
    for (const auto& [mark, name] : { std::pair { "&", "&amp;" }, { "<", "&lt;" } })
        for (std::size_t at = 0; (at = text.find(mark, at)) != text.npos; ++at)
            text.replace(at, 1, name);
    return text;
}

// The first tag of that name, from its "<" to its ">".
std::string FirstTag(const std::string& svg, const std::string& name)
{
    // Also finds a longer name with the same beginning. The first closing bracket ends the tag, so
    // an attribute must not contain one.
    const std::size_t begin = svg.find("<" + name);
    return begin == std::string::npos ? "" : svg.substr(begin, svg.find('>', begin) + 1 - begin);
}

Rect ViewOf(const std::string& svg)
{
    const std::string root = FirstTag(svg, "svg");
    std::vector<float> view = Numbers(Attribute(root, "viewBox"));
    // Without a full viewBox, the view is the whole size: a width of 64 and a height of 32 give 0,
    // 0, 64, 32. Missing numbers become 0 in the resize, so the four accesses below stay within
    // the vector.
    if (view.size() != 4)
        view = Numbers("0 0 " + Attribute(root, "width") + " " + Attribute(root, "height"));
    view.resize(4);
    return { view[0], view[1], view[2], view[3] };
}

std::string PlaceOf(const Rect& rect)
{
    // Begins with a space, because callers write it directly behind the name of a tag.
    return fmt::format(
        " x=\"{}\" y=\"{}\" width=\"{}\" height=\"{}\"", rect.x, rect.y, rect.width, rect.height);
}

// Where a thing of a scene stands.
Affine PlaceInScene(const Json& thing)
{
    const std::vector<float> at = thing.value("at", std::vector<float> { 0, 0 });
    const float scale = thing.value("scale", 1.f);
    // A flip mirrors the thing at its own x = 0 before it is moved: with a scale of 2 and at [100,
    // 50], its point 10, 0 comes to 80, 50.
    return { thing.value("flip", false) ? -scale : scale, 0, 0, scale, at.at(0), at.at(1) };
}

Rect Around(const Rect& one, const Rect& other)
{
    return Rect::Between({ std::min(one.x, other.x), std::min(one.y, other.y) },
        { std::max(one.Max().x, other.Max().x), std::max(one.Max().y, other.Max().y) });
}

// How many times as large a drawing becomes.
float ScaleOf(const Json& recipe, float width, float height)
{
    if (!recipe.contains("size"))
        return 1;
    const Json& size = recipe["size"];
    // Two numbers are a box into which the whole drawing fits: 200 by 100 in [100, 100] gives the
    // smaller of 0.5 and 1. A single number is the new width.
    return size.is_array() ? std::min(size.at(0).get<float>() / width, size.at(1).get<float>() / height)
                           : size.get<float>() / width;
}

// Pictures in one drawing must not share the names of their gradients and filters.
std::string OwnIds(std::string svg, const std::string& owner)
{
    // These are the places where a name is given and where it is used. All get the same owner in
    // front, so they still fit together: with the owner "thing0", the id a and its use in url(#a)
    // become thing0a and url(#thing0a). The search goes on behind the inserted text.
    for (const char* mark : { " id=\"", "url(#", "href=\"#" })
        for (std::size_t at = 0; (at = svg.find(mark, at)) != std::string::npos; at += owner.size()) {
            at += std::strlen(mark);
            svg.insert(at, owner);
        }
    return svg;
}

// A drawing as a part of another one.
std::string Nest(const std::string& svg, const std::string& place, const std::string& owner)
{
    const std::string root = FirstTag(svg, "svg");
    const Rect view = ViewOf(svg);
    // Replaces the root tag by one with the new place, and drops what stood before it. The closing
    // tag comes with the rest of svg. Other attributes of the old root are lost, so a drawing must
    // not rely on them.
    return fmt::format("<svg{} viewBox=\"{} {} {} {}\">{}", place, view.x, view.y, view.width, view.height,
        OwnIds(svg.substr(svg.find(root) + root.size()), owner));
}

// No Mistake, because the recipe's own file and line are still to come: "food.json:3: plain.svg:2: expected …".
[[noreturn]] void RefuseRecipe(const std::string& drawing, int line, const std::string& gap)
{
    throw std::runtime_error(fmt::format("{}:{}: expected the recipe to say \"{}\"", drawing, line, gap));
}

// The same picture with few rows between two heights, for templates that stretch them again.
Drawing Shorten(const Drawing& whole, float from, float to)
{
    constexpr float Times = 16;
    const Rect& view = whole.view;
    // The rows between the two heights shrink to a sixteenth, rounded up. In a view of 300 rows
    // from 0, with the heights 100 and 260, top is 100, bottom 40 and middle 160 / 16 = 10.
    const float top = from - view.y, bottom = view.Max().y - to, middle = std::ceil((to - from) / Times);
    if (top <= 0 || bottom <= 0 || middle <= 0)
        throw std::runtime_error(
            "expected \"stretches\" to be two heights in the picture, the upper one first");
    std::string body;
    // Shows the rows from start to end of the whole drawing in the given place. Without a kept
    // aspect ratio, the middle part can be squeezed in its height alone. The length of body grows
    // with each part, so the names of their ids differ.
    auto add = [&](const Rect& place, float start, float end) {
        body += fmt::format("<svg{} viewBox=\"{} {} {} {}\" preserveAspectRatio=\"none\">{}</svg>",
            PlaceOf(place), view.x, start, view.width, end - start,
            Nest(whole.svg, PlaceOf(view), fmt::format("part{}", body.size())));
    };
    add({ 0, 0, view.width, top }, view.y, from);
    add({ 0, top, view.width, middle }, from, to);
    add({ 0, top + middle, view.width, bottom }, to, view.Max().y);

    const Rect seen { 0, 0, view.width, top + middle + bottom };
    const auto margin = static_cast<float>(whole.margin);
    // The view includes the margin on both sides but the width does not, so it is added before the
    // two are compared, and taken off again from the height and the borders.
    const float scale = (whole.width + 2 * margin) / view.width;
    // The borders are left, bottom, right and top. In the example above, with a scale of 1 and no
    // margin, the height is 150 and the borders are 0, 40, 0 and 100.
    return { .svg = fmt::format("<svg xmlns=\"http://www.w3.org/2000/svg\"{} viewBox=\"0 0 {} {}\">{}</svg>",
                 PlaceOf(seen), seen.width, seen.height, body),
        .width = whole.width,
        .height = seen.height * scale - 2 * margin,
        .view = seen,
        .borders = { 0, bottom * scale - margin, 0, top * scale - margin },
        .pivot = whole.pivot,
        .margin = whole.margin };
}
}

Art::Art(const fs::path& folder, const fs::path& file)
    : colors(SourceJson(folder / "colors.json").Value())
    , artFolder(folder)
    , pictureFile(file)
{
    // Makes the text of this file the value of the gap "materials", found like a colour. It goes
    // into a drawing as it is: gaps within it are not filled.
    colors["materials"] = ReadFile(folder / "materials.xml");
    for (const fs::directory_entry& entry : fs::recursive_directory_iterator(folder)) {
        // Only files in subfolders hold recipes to be like; colors.json lies in the folder itself.
        // A later file replaces a recipe of the same name, and the order of the files is not
        // specified, so these names should differ too.
        if (entry.path().extension() == ".json" && entry.path().parent_path() != folder)
            likes.update(SourceJson(entry).Value());
        if (entry.path().extension() == ".svg") {
            // Frames go by the file's name alone, without its folder, so it must be unique in the
            // whole tree.
            const std::string name = entry.path().stem().string();
            if (const auto [other, isNew] = frames.try_emplace(name, entry.path(), ReadFile(entry)); !isNew)
                throw Mistake(entry.path().string(), 0,
                    fmt::format("the name \"{}\" is taken by {}", name, other->second.file.string()));
        }
    }
}

Json Art::TakeLikes(const Json& recipe) const
{
    if (!recipe.contains("like"))
        return recipe;
    Json full = Json::object();
    // Later names win over earlier ones, and the recipe's own members over them all. Members are
    // replaced whole, not merged. A "like" within such a recipe is not followed. A single name
    // works as a list of one, because the library goes through a plain value once.
    for (const std::string name : recipe["like"]) {
        if (!likes.contains(name))
            throw std::runtime_error("there is no \"" + name + "\" to be like");
        full.update(likes[name]);
    }
    full.update(recipe);
    full.erase("like");
    return full;
}

Drawing Art::Compose(const Json& recipe) const
{
    // A name alone is short for { "picture": name }.
    Json full = recipe.is_string() ? Json { { "picture", recipe } } : TakeLikes(recipe);
    if (!full.is_object())
        throw std::runtime_error("expected a picture's name or an object with \"picture\" or \"frame\"");
    if (full.contains("stretches")) {
        const float from = full["stretches"].at(0), to = full["stretches"].at(1);
        // Must be gone before the rest is composed, or Compose would come back here without end.
        full.erase("stretches");
        return Shorten(Compose(full), from, to);
    }
    if (full.contains("scene"))
        return ComposeScene(full);
    // A picture that is a drawing of the art folder becomes the frame itself; another one, such as
    // an icon, goes into the frame "plain" unless the recipe names a frame.
    if (!full.contains("frame") && full.contains("picture") && full["picture"].is_string()
        && frames.contains(full["picture"])) {
        full["frame"] = full["picture"];
        full.erase("picture");
    }
    const std::string frame = full.value("frame", "plain");
    const auto found = frames.find(frame);
    if (found == frames.end())
        throw std::runtime_error("there is no frame \"" + frame + "\" in " + artFolder.string());
    return Fill(found->second.file.string(), found->second.svg, full);
}

Drawing Art::ComposeScene(const Json& recipe) const
{
    std::string body;
    Rect view;
    for (const Json& thing : recipe["scene"]) {
        Json own = thing;
        own.erase("scale"); // is no gap of the drawing here
        const Drawing drawing = Compose(own);
        const Affine place = PlaceInScene(thing);
        const Rect seen = place.Around(drawing.view);
        // body is empty only before the first thing, whose bounds start the view; from then on,
        // the view grows around each further one.
        view = body.empty() ? seen : Around(view, seen);
        body += fmt::format("<g transform=\"matrix({} 0 0 {} {} {})\">{}</g>", place.a, place.d, place.tx,
            place.ty, Nest(drawing.svg, PlaceOf(drawing.view), fmt::format("thing{}", body.size())));
    }
    // Replaces the bounds that were found, so it can cut things off or leave room around them.
    if (recipe.contains("view"))
        view = { recipe["view"].at(0), recipe["view"].at(1), recipe["view"].at(2), recipe["view"].at(3) };
    if (body.empty() || view.width <= 0 || view.height <= 0)
        throw std::runtime_error(
            "expected \"scene\": [{ … }] and, if anything, \"view\": [x, y, width, height]");

    const float scale = ScaleOf(recipe, view.width, view.height);
    const float width = view.width * scale, height = view.height * scale;
    const int margin = recipe.value("margin", 0);
    // The margin is in pixels of the result, but the view has the units of the scene. A view 200
    // wide with the size 100 has the scale 0.5, so a margin of 4 adds 8 on each side and the view
    // becomes 216 wide; width stays 100.
    const auto around = static_cast<float>(margin) / scale;
    view = { view.x - around, view.y - around, view.width + 2 * around, view.height + 2 * around };
    return { .svg
        = fmt::format("<svg xmlns=\"http://www.w3.org/2000/svg\"{0} viewBox=\"{1} {2} {3} {4}\">{5}</svg>",
            PlaceOf(view), view.x, view.y, view.width, view.height, body),
        .width = width,
        .height = height,
        .view = view,
        .margin = margin };
}

Drawing Art::ComposeFile(const fs::path& file) const
{
    // With no recipe, a gap needs a value after its colon or the name of a colour, and a picture
    // tag without a name must say with "of" what it shows.
    return Fill(file.string(), ReadFile(file), Json::object());
}

Json Art::ShapesOf(const Json& recipe) const
{
    // Leaves out what only colours or places things, so that recipes that differ in nothing else
    // give the same result. Thus { "frame": "plain", "color": "#f00", "scene": [{ "at": [1, 2] }]
    // } becomes { "frame": "plain", "scene": [{}] }. A list keeps all its elements, even colours.
    if (!recipe.is_structured())
        return recipe;
    Json shapes = recipe.is_object() ? Json::object() : Json::array();
    for (const auto& [member, value] : recipe.items()) {
        const bool isColor = value.is_string()
            && (value.get_ref<const std::string&>().starts_with('#') || colors.contains(value));
        if (recipe.is_array())
            shapes.push_back(ShapesOf(value));
        else if (!isColor && member != "at" && member != "scale" && member != "flip")
            shapes[member] = ShapesOf(value);
    }
    return shapes;
}

Drawing Art::Fill(const std::string& file, const std::string& svg, const Json& recipe) const
{
    Drawing drawing;
    // Values come first, so that a gap may stand within a picture tag, and the pictures put in
    // afterwards are not searched for gaps of this recipe.
    drawing.svg = FillPictures(file, FillValues(file, svg, recipe), recipe);
    const std::string root = FirstTag(drawing.svg, "svg");
    const std::vector<float> size = Numbers(Attribute(root, "width") + " " + Attribute(root, "height"));
    if (size.size() != 2 || size[0] <= 0 || size[1] <= 0)
        throw Mistake(file, 1, "expected width=\"…\" and height=\"…\" in pixels on the first tag, <svg>");
    const float scale = ScaleOf(recipe, size[0], size[1]);
    drawing.width = size[0] * scale;
    drawing.height = size[1] * scale;
    drawing.view = ViewOf(drawing.svg);
    drawing.pivot = Numbers(Attribute(root, "data-pivot"));
    drawing.borders = Numbers(Attribute(root, "data-borders"));
    if (!drawing.borders.empty() && drawing.borders.size() != 4)
        throw Mistake(file, 1, "expected four numbers in data-borders: left, bottom, right, top");
    if (!drawing.pivot.empty() && drawing.pivot.size() != 2)
        throw Mistake(file, 1, "expected two numbers in data-pivot, from 0 to 1");
    // The borders are lengths and grow with the drawing; the pivot is a share from 0 to 1 and
    // stays.
    for (float& border : drawing.borders)
        border *= scale;
    return drawing;
}

// ${name} is the recipe's member of that name or a colour of the palette; ${name:otherwise} has a value of
// its own.
std::string Art::FillValues(const std::string& file, const std::string& svg, const Json& recipe) const
{
    std::string filled;
    std::size_t done = 0;
    for (std::size_t begin; (begin = svg.find("${", done)) != std::string::npos;) {
        filled.append(svg, done, begin - done);
        // Without a closing brace, the gap reaches to the end of the text, and the two limits keep
        // done within it.
        const std::size_t end = std::min(svg.find('}', begin), svg.size());
        const std::string gap = svg.substr(begin + 2, end - begin - 2);
        const std::size_t colon = gap.find(':');
        std::string value = ValueOf(gap.substr(0, colon), recipe);
        if (value.empty() && colon == std::string::npos)
            RefuseRecipe(file, LineAt(svg, begin), gap);
        // An empty value counts as missing, so an empty text in the recipe also takes what follows
        // the colon. A gap with nothing after its colon may stay empty without an error.
        filled += value.empty() ? gap.substr(colon + 1) : value;
        done = std::min(end + 1, svg.size());
    }
    return filled + svg.substr(done);
}

std::string Art::ValueOf(const std::string& name, const Json& recipe) const
{
    if (name == "words") // may look like anything
        return Escaped(recipe.value(name, ""));
    // The recipe comes first; without a member there, the name itself has to be a colour.
    std::string value = name;
    if (recipe.contains(name))
        value = TextOf(recipe[name]);
    else if (const std::size_t dot = name.find('.'); recipe.contains(name.substr(0, dot)))
        value = TextOf(recipe[name.substr(0, dot)]) + name.substr(dot); // the light tone of "color.light"
    else if (!colors.contains(name))
        return "";
    // A value from the recipe may be the name of a colour. With "color": "green" in the recipe,
    // the gap "color.light" becomes "green.light", which is looked up here.
    if (colors.contains(value))
        return colors[value];
    // A text with a dot that is not in the palette is taken for a misspelt tone. Numbers such as
    // 0.5, .5 and -1.5 pass.
    if (value.find('.') != std::string::npos && value[0] != '.' && !std::isdigit(value[0]) && value[0] != '-')
        throw std::runtime_error("there is no colour \"" + value + "\" in colors.json");
    return value;
}

// <picture x="…" y="…" width="…" height="…"/> is the place of the recipe's "picture". With name="badge" it is
// that of its "badge", if it has one; with of="star" it always shows a star.
std::string Art::FillPictures(const std::string& file, const std::string& svg, const Json& recipe) const
{
    std::string filled;
    std::size_t done = 0;
    for (std::size_t begin; (begin = svg.find("<picture", done)) != std::string::npos;) {
        filled.append(svg, done, begin - done);
        const std::string element = FirstTag(svg.substr(begin), "picture");
        Json picture = Attribute(element, "of");
        if (picture == "") {
            const std::string name = Attribute(element, "name");
            picture = recipe.value(name.empty() ? "picture" : name, Json(""));
            // A tag without a name needs its picture; a named one that the recipe lacks just
            // disappears from the drawing.
            if (picture == "" && name.empty())
                RefuseRecipe(file, LineAt(svg, begin), "picture");
        }
        if (picture != "") {
            std::string place;
            for (const char* name : { "x", "y", "width", "height" })
                place += fmt::format(" {}=\"{}\"", name, Attribute(element, name));
            filled += PictureElement(picture, place, recipe);
        }
        // Only this one tag is replaced, so it must close itself: a closing tag of its own would
        // stay in the text.
        done = begin + element.size();
    }
    return filled + svg.substr(done);
}

std::string Art::PictureElement(const Json& picture, const std::string& place, const Json& recipe) const
{
    // A recipe of its own is composed alone and takes no colours from the outer one.
    if (picture.is_object())
        return Nest(Compose(picture).svg, place, "inner");
    const std::string name = picture;
    // The drawings of the art folder come before the icons, so one of them hides an icon of the
    // same name.
    if (const auto own = frames.find(name); own != frames.end()) {
        // It shares the recipe's colours, not its pictures.
        Json inner = recipe;
        inner.erase("picture");
        inner.erase("badge");
        // The depth travels in the recipe from one Fill to the next. The first picture has 1, and
        // a drawing that shows itself is stopped at 11.
        inner["inside"] = recipe.value("inside", 0) + 1;
        if (inner["inside"] > MostPicturesInOneAnother)
            throw std::runtime_error("the picture \"" + name + "\" shows itself");
        return Nest(Fill(own->second.file.string(), own->second.svg, inner).svg, place, name);
    }
    const Json& all = Pictures();
    std::string key = name;
    // An alias leads one step to its parent, which must be an icon and not another alias. The file
    // must have both "aliases" and "icons", as a constant Json cannot add a missing member.
    if (const auto alias = all["aliases"].find(name); alias != all["aliases"].end())
        key = alias->at("parent");
    const auto icon = all["icons"].find(key);
    if (icon == all["icons"].end())
        throw std::runtime_error("there is no picture \"" + name + "\"");
    // The icon's own size comes first, then that of the whole set, then 16.
    return fmt::format("<svg{} viewBox=\"0 0 {} {}\">{}</svg>", place,
        icon->value("width", all.value("width", 16)), icon->value("height", all.value("height", 16)),
        icon->at("body").get_ref<const std::string&>());
}

const Json& Art::Pictures() const
{
    // Several threads may ask at once: one reads and the others wait for it. If reading throws,
    // the next call tries again. Recipes without icons never need the file.
    std::call_once(picturesRead, [this] {
        if (!fs::exists(pictureFile))
            throw std::runtime_error(
                pictureFile.string() + " is missing: run 'npm ci' in the project's folder");
        pictures = Json::parse(ReadFile(pictureFile));
    });
    return pictures;
}
