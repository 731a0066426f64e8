/*
 * Reads JSON files so that an error can name its line, and has the helpers to read, write and
 * check such files. Parsed values do not know where they stood, so Fail parses the kept text a
 * second time: LineFinder follows the path, CountingIterator counts the characters, and both share
 * one position. The parse stops at the wanted value, and LineAt makes a line of the position.
 */
#include "SourceJson.h"

#include <algorithm>
#include <fstream>
#include <thread>

namespace {
// Reads along with the parser, which tells it how far it has come, until it reaches the value that is looked
// for.
class LineFinder : public nlohmann::json_sax<Json> {
public:
    LineFinder(const JsonPath& wanted, const std::size_t& position)
        : wanted(wanted)
        , position(position)
    {
    }
    // The count of characters read when the value was reached; 0 if it never was.
    std::size_t found = 0;

    bool null() override { return Scalar(); }
    bool boolean(bool) override { return Scalar(); }
    bool number_integer(std::int64_t) override { return Scalar(); }
    bool number_unsigned(std::uint64_t) override { return Scalar(); }
    bool number_float(double, const std::string&) override { return Scalar(); }
    bool string(std::string&) override { return Scalar(); }
    bool binary(Json::binary_t&) override { return Scalar(); }
    bool start_object(std::size_t) override { return Open(-1); }
    bool start_array(std::size_t) override { return Open(0); }
    bool end_object() override { return Close(); }
    bool end_array() override { return Close(); }
    bool key(std::string& name) override
    {
        // Takes the place of the name before it, or of the empty one that Open put there. A member
        // is found at its name, before its value is read. Answering false ends the parse.
        path.back() = name;
        return !Reached();
    }
    bool parse_error(std::size_t, const std::string&, const nlohmann::detail::exception&) override
    {
        return false;
    }

private:
    bool Scalar()
    {
        // Asked before Next, while `path` still names this value.
        const bool goesOn = !Reached();
        Next();
        return goesOn;
    }
    bool Open(int firstIndex)
    {
        // The path is still that of the object or array itself; its first child is added only
        // afterwards. On the way to /pieces/2 it becomes "pieces", then "pieces", "0", and each
        // element that ends counts the last part up.
        if (Reached())
            return false;
        indexes.push_back(firstIndex);
        path.push_back(firstIndex < 0 ? "" : "0");
        return true;
    }
    bool Close()
    {
        indexes.pop_back();
        path.pop_back();
        Next();
        return true;
    }
    // Only an array counts on; in an object the next key names the place. Called after a value has
    // ended, when the last index is again that of the container around it.
    void Next()
    {
        if (!indexes.empty() && indexes.back() >= 0)
            path.back() = std::to_string(++indexes.back());
    }
    bool Reached()
    {
        // Built from the parts as they are, so names with "/" or "~" need no escaping.
        JsonPath here;
        for (const std::string& part : path)
            here.push_back(part);
        if (here != wanted)
            return false;
        found = position;
        return true;
    }

    const JsonPath& wanted;
    const std::size_t& position;
    std::vector<std::string> path;
    std::vector<int> indexes; // -1 for an object
};

// What the parser needs to read a text, and no more. The parser works on copies, so the count lies
// outside of them, behind a pointer.
struct CountingIterator {
    using iterator_category = std::input_iterator_tag;
    using value_type = char;
    using difference_type = std::ptrdiff_t;
    using pointer = const char*;
    using reference = const char&;

    const char* at;
    const char* begin;
    std::size_t* position;
    reference operator*() const { return *at; }
    CountingIterator& operator++()
    {
        *position = static_cast<std::size_t>(++at - begin);
        return *this;
    }
    bool operator==(const CountingIterator& other) const { return at == other.at; }
    bool operator!=(const CountingIterator& other) const { return at != other.at; }
};

std::size_t PositionOf(const std::string& text, const JsonPath& where)
{
    std::size_t position = 0;
    LineFinder finder { where, position };
    const char* begin = text.data();
    // The last two switches ask for the whole text to be one value and let comments pass. The
    // latter must be as in the constructor, or this parse would end at the first comment.
    Json::sax_parse(CountingIterator { begin, begin, &position },
        CountingIterator { begin + text.size(), begin, &position }, &finder, Json::input_format_t::json, true,
        true);
    return finder.found;
}
}

int LineAt(std::string_view text, std::size_t position)
{
    // Counts the line breaks before the position; one beyond the end gives the last line.
    return 1
        + static_cast<int>(std::count(text.begin(), text.begin() + std::min(position, text.size()), '\n'));
}

SourceJson::SourceJson(const std::filesystem::path& path)
    : file(path.string())
    , text(ReadFile(path))
{
    try {
        value = Json::parse(text, nullptr, true, true);
    } catch (const Json::parse_error& e) {
        std::string reason = e.what();
        // The library writes its number and place, then ": " and the reason; all up to there is
        // cut off.
        reason = reason.substr(reason.find(": ") + 2); // without the library's number and place
        throw Mistake(file, LineAt(text, e.byte ? e.byte - 1 : 0), "this is not valid JSON: " + reason);
    }
}

void SourceJson::Fail(const JsonPath& where, std::string message) const
{
    // The library's number says nothing to a designer.
    if (const std::size_t number = message.find("[json.exception"); number != std::string::npos)
        message.erase(number, message.find("] ", number) + 2 - number);
    // Back to the last character read. After a number the parser has already taken one more; if
    // that is a line break, it is not counted this way and the line is still right.
    throw Mistake(file, LineAt(text, PositionOf(text, where) - 1), message);
}

int SourceJson::LineOfText(std::string_view wanted) const
{
    const std::size_t position = text.find(wanted);
    return position == std::string::npos ? 0 : LineAt(text, position);
}

std::vector<SourceJson> ReadFolder(const std::filesystem::path& folder)
{
    std::vector<std::filesystem::path> paths;
    // A folder that is not there has no files; this is no error.
    if (!std::filesystem::exists(folder))
        return {};
    for (const std::filesystem::directory_entry& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().extension() == ".json")
            paths.push_back(entry);
    // The system lists a folder in no certain order; sorting makes each run the same.
    std::ranges::sort(paths);
    // Makes a SourceJson of each path, so the files are read and parsed here, and the first bad
    // one throws.
    return { paths.begin(), paths.end() };
}

std::string ReadFile(const std::filesystem::path& file)
{
    std::error_code error;
    std::string bytes(
        std::filesystem::is_regular_file(file) ? std::filesystem::file_size(file, error) : 0, '\0');
    // Binary, so that the bytes agree with the size asked for above. If fewer can be read, the
    // read fails, and no half file is returned.
    std::ifstream stream(file, std::ios::binary);
    if (!stream || error || !stream.read(bytes.data(), static_cast<std::streamsize>(bytes.size())))
        throw Mistake(file.string(), 0, "the file cannot be read");
    return bytes;
}

void WriteFile(const std::filesystem::path& file, std::string_view bytes)
{
    std::filesystem::create_directories(file.parent_path());
    // Lies in the same folder, so that the rename below can put it in place in one step. The
    // thread's number keeps threads apart that write the same file at once.
    const std::string partial
        = fmt::format("{}.{}", file.string(), std::hash<std::thread::id> {}(std::this_thread::get_id()));
    std::ofstream stream(partial, std::ios::binary);
    stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    // The last bytes may leave the buffer only now, so the stream is asked for errors after this
    // and before the rename.
    stream.close();
    if (!stream)
        throw Mistake(file.string(), 0, "the file cannot be written; is the disk full?");
    std::filesystem::rename(partial, file);
}

void CheckForm(const Json& record, const Json& form, std::initializer_list<const char*> needed)
{
    for (const char* member : needed)
        if (!record.contains(member))
            throw std::runtime_error(fmt::format("\"{}\" is missing", member));
    for (const auto& [member, value] : record.items()) {
        if (!form.contains(member))
            throw std::runtime_error(fmt::format("there is no \"{}\" here", member));
        const Json& example = form[member];
        // The library has several types for numbers; 3 and 0.5 count as the same kind here.
        const bool isAlike = example.is_number() ? value.is_number() : value.type() == example.type();
        if (!isAlike && !example.is_null())
            throw std::runtime_error(fmt::format("expected \"{}\" to be like {}", member, example.dump()));
    }
}
