/*
 * Turns short descriptions in JSON into the tables of the animation database. The constructor goes
 * through the files twice: first for the animations, whose steps a StepReader splits into one
 * record for each kind of change, and then for the windows, which may therefore name an animation
 * from a later file. The records gather in the vectors of Animations, where the name of a step
 * joins it to its changes, and Tables writes them out as texts. What is wrong in a description is
 * reported through Fail with its place in the file.
 */
#include "Animations.h"

#include "CurveText.h"
#include "engine/core/Contains.h"
#include "engine/core/JsonRecords.h"
#include "framework/tools/JsonTemplate.h"

#include <algorithm>
#include <array>
#include <initializer_list>

namespace {
constexpr float SnapBack = 0.999f; // the share of the time after which a change that restores is undone

// A known name gives a curve from 0 to 1 with these two slopes; another text is read as a curve
// that is written out. The slope 4.7 makes a curve leave the range: at half the time, "overshoot"
// is at 0.5 + 4.7 / 8 = 1.0875, and "windUp" at 0.5 - 4.7 / 8 = -0.0875.
Curve FindEase(const std::string& text)
{
    // The slopes at the start and at the end of a cubic curve.
    static const std::map<std::string, std::pair<float, float>> Named { { "in", { 0.5f, 2 } },
        { "out", { 3, 0 } }, { "inOut", { 0, 0 } }, { "overshoot", { 4.7f, 0 } }, { "windUp", { 0, 4.7f } },
        { "linear", { 1, 1 } } };
    const auto named = Named.find(text);
    if (named == Named.end())
        return ReadCurve(text);
    const auto [start, end] = named->second;
    return { { { 0, 0, 0, start }, { 1, 1, end, 0 } } };
}

// Reads the changes of one step.
class StepReader {
public:
    // Keeps references to source and stepName, so both must outlive the reader. The members are
    // initialised in the order of their declaration: json needs file and at, and restores needs
    // json.
    StepReader(const SourceJson& source, JsonPath place, const std::string& stepName)
        : file(source)
        , at(std::move(place))
        , json(source.Value().at(at))
        , name(stepName)
        , restores(json.value("restores", false))
    {
        if (!json.is_object())
            file.Fail(at, "expected a step: { \"scale\": … }");
        // A misspelt member would otherwise have no effect and nobody would notice.
        Know(
            at, { "seconds", "delay", "ease", "restores", "clip", "move", "scale", "turn", "fade", "color" });
    }

    // Whether the step has this change; then it is added to its table.
    template <class Data> bool Read(const char* member, std::vector<Data>& table)
    {
        if (!json.contains(member))
            return false;
        change = at / member;
        const Json& value = file.Value().at(change);
        Data data;
        data.id = name;
        try {
            // A list is short for the two ends: [0, 1] reads like { "from": 0, "to": 1 }.
            if (value.is_array())
                ReadEnds(Json { { "from", value.at(0) }, { "to", value.at(1) } }, data);
            else {
                Know(change,
                    { "from", "to", "exact", "target", "bend", "shake", "punch", "times", "seconds", "delay",
                        "ease", "loops", "sound", "effect" });
                ReadEnds(value, data);
            }
            // A list has no room for times, so with an empty object they all come from the step or
            // from the defaults.
            ReadTimes(value.is_object() ? value : Json::object(), data);
        } catch (const Json::exception& e) {
            // The functions that read a value do not know where it stands; here their errors get
            // the place of the change. Those of the JSON library are no runtime_error and need a
            // handler of their own.
            file.Fail(change, e.what());
        } catch (const std::runtime_error& e) {
            file.Fail(change, e.what());
        }
        if (data.IsEmpty())
            file.Fail(change, "this changes nothing: it needs \"seconds\" and something to change");
        // One change that runs once is enough for the step to have an end, even if its others
        // loop.
        hasEnd |= data.type == Style::Once;
        table.push_back(data);
        return true;
    }
    bool HasEnd() const { return hasEnd; }

private:
    void Know(const JsonPath& place, std::initializer_list<std::string_view> members) const
    {
        for (const auto& [member, value] : file.Value().at(place).items())
            if (!Contains(members, member))
                file.Fail(place / member, "there is no \"" + member + "\" here");
    }

    void ReadTimes(const Json& value, TweenerData& data) const
    {
        // The change comes before the step, and the step before the default: with "seconds": 0.25
        // in the step and "seconds": 0.1 in its "scale", the scale takes 0.1 and the other changes
        // 0.25.
        const auto find = [&](const char* member, auto otherwise) {
            return value.value(member, json.value(member, otherwise));
        };
        data.duration = find("seconds", 0.f);
        data.dely = find("delay", 0.f);
        data.curve = FindEase(find("ease", std::string("out")));
        // Loops, sound and effect belong to a single change and are not taken over from the step,
        // where Know refuses them.
        data.type = value.value("loops", false) ? Style::Loop : Style::Once;
        data.sound = value.value("sound", "");
        if (value.contains("effect"))
            value["effect"].get_to(data.effect);
        if (!restores)
            return;
        if (value.contains("seconds") || value.contains("delay"))
            throw std::runtime_error("in a step that restores, all changes take the same time");
        Curve& curve = data.curve;
        const float end = curve.Duration();
        // The last key moves a little forward to make room for one with the value 0 at the end,
        // which undoes the change. A curve of length 1 from 0 to 1 then has keys at 0, 0.999 and 1
        // with the values 0, 1 and 0.
        curve.keys.back().time = end * SnapBack;
        curve.keys.back().outTangent = 0;
        curve.keys.push_back({ end, 0, 0, 0 });
    }

    // A number counts for all directions.
    static Vec3 Size(const Json& value)
    {
        return value.is_number() ? OneVec * value.get<float>() : value.get<Vec3>();
    }
    // A number turns within the screen.
    static Vec3 Angles(const Json& value)
    {
        return value.is_number() ? Vec3 { 0, 0, value } : value.get<Vec3>();
    }

    // Swings keep their strength as their end, and how they swing as their start.
    template <class Data, class Kind, class Read>
    static bool ReadSwing(const Json& value, Data& data, Kind& kind, Kind shake, Kind punch, const Read& read)
    {
        // With both in one change, the shake counts.
        const char* member = value.contains("shake") ? "shake" : value.contains("punch") ? "punch" : nullptr;
        if (!member)
            return false;
        kind = value.contains("shake") ? shake : punch;
        data.to = read(value[member]);
        // For a scale, { "shake": 0.2, "times": 4 } gives 0.2 in all directions as to, and 4 and
        // 90 as from; a punch would have 1 in place of 90.
        data.from = { value.value("times", 6.f), value.contains("shake") ? 90.f : 1.f };
        return true;
    }

    static void ReadEnds(const Json& value, TweenerData_Pos& data)
    {
        const auto read = [](const Json& v) { return v.get<Vec3>(); };
        // Read before the returns below, so that a move to a target can bend as well.
        if (value.contains("bend")) {
            data.useCurve = true;
            data.mode = PosMode::AutoScreen;
            data.curveMoves = read(value["bend"]);
        }
        if (ReadSwing(value, data, data.posType, MoveType::MoveToShake, MoveType::MoveToPunch, read))
            return;
        // For a move to a target, "from" and "to" are not read; scale and turn still read theirs.
        if (value.value("target", false)) {
            data.posType = MoveType::MoveToTarget;
            return;
        }
        data.from = value.contains("from") ? read(value["from"]) : Vec3 {};
        data.to = value.contains("to") ? read(value["to"]) : Vec3 {};
    }

    static void ReadEnds(const Json& value, TweenerData_Scale& data)
    {
        if (ReadSwing(value, data, data.scaleType, ScaleType::ScaleToShake, ScaleType::ScaleToPunch, Size))
            return;
        // "target" comes before "exact"; without either, the ends are relative.
        data.scaleType = value.value("target", false) ? ScaleType::ScaleToTarget
            : value.value("exact", false)             ? ScaleType::ScaleToAbsoluteValue
                                                      : ScaleType::ScaleToRelativeValue;
        // A missing end is 1 here, the size as it is; for a move or a turn, it is 0.
        data.from = value.contains("from") ? Size(value["from"]) : OneVec;
        data.to = value.contains("to") ? Size(value["to"]) : OneVec;
    }

    static void ReadEnds(const Json& value, TweenerData_Rotation& data)
    {
        if (ReadSwing(
                value, data, data.rotateType, RotateType::RotateToShake, RotateType::RotateToPunch, Angles))
            return;
        data.rotateType = value.value("target", false) ? RotateType::RotateToTarget
            : value.value("exact", false)              ? RotateType::RotateToAbsoluteValue
                                                       : RotateType::RotateToRelativeValue;
        data.from = value.contains("from") ? Angles(value["from"]) : Vec3 {};
        data.to = value.contains("to") ? Angles(value["to"]) : Vec3 {};
    }

    template <class Data> static void ReadEnds(const Json& value, Data& data) // alpha and colour
    {
        // Serves the types that have no overload of their own above. Both ends are needed: at
        // throws when one is missing, and Read reports it.
        value.at("from").get_to(data.from);
        value.at("to").get_to(data.to);
    }

    const SourceJson& file;
    const JsonPath at;
    const Json& json;
    const std::string& name;
    const bool restores;
    JsonPath change; // being read
    bool hasEnd = false;
};

}

Animations::Animations(const std::vector<SourceJson>& files)
{
    for (const SourceJson& file : files) {
        for (const auto& [member, value] : file.Value().items())
            if (member != "agiles" && member != "windows")
                file.Fail(JsonPath() / member, "expected \"agiles\" or \"windows\"");
        if (file.Value().contains("agiles"))
            for (const auto& [name, steps] : file.Value()["agiles"].items())
                ReadAgile(file, JsonPath("/agiles") / name, name);
    }
    for (const SourceJson& file : files)
        if (file.Value().contains("windows"))
            for (const auto& [name, schema] : file.Value()["windows"].items())
                ReadWindow(file, JsonPath("/windows") / name, name);
}

void Animations::ReadAgile(const SourceJson& file, const JsonPath& at, const std::string& name)
{
    // Names must differ across all files, because a window finds an animation by its name alone.
    if (std::ranges::find(agiles, name, &Agile::Name) != agiles.end())
        file.Fail(at, "there is another animation " + name);
    Agile agile { .Name = name, .Id = name };
    const Json& source = file.Value().at(at);
    // What is not a list is itself the only step. An empty list gives an animation without steps.
    const std::size_t count = source.is_array() ? source.size() : 1;
    for (std::size_t i = 0; i < count; ++i) {
        AgileData step;
        // A single step keeps the name of the animation; several are numbered from 1, as
        // ButtonPop_1 and ButtonPop_2. The reader refers to this string, so it must not change
        // while the step is read.
        step.name = count == 1 ? name : name + "_" + std::to_string(i + 1);
        StepReader reader(file, source.is_array() ? at / i : at, step.name);
        // The flags tell which of the five tables have a record with the step's name.
        step.usePos = reader.Read("move", moves);
        step.useScale = reader.Read("scale", scales);
        step.useRotation = reader.Read("turn", turns);
        step.useAlpha = reader.Read("fade", fades);
        step.useColor = reader.Read("color", colors);
        step.clipName = file.Value().at(source.is_array() ? at / i : at).value("clip", "");
        // One step without an end makes the whole animation endless. That includes a step in which
        // nothing changes, such as one with only a clip.
        if (!reader.HasEnd())
            endless.insert(name);
        agile.datas.push_back(step);
    }
    agiles.push_back(agile);
}

void Animations::ReadWindow(const SourceJson& file, const JsonPath& at, const std::string& name)
{
    UIWindowSchema schema { .objectId = name, .window = name };
    schema.Show = ReadName(file, at, "show");
    schema.Hide = ReadName(file, at, "hide");
    schema.Idle = ReadName(file, at, "idle");
    const Json& source = file.Value().at(at);
    if (source.contains("parts"))
        for (const auto& [part, value] : source["parts"].items()) {
            // A part enters a list only if an animation is named for that kind, so the three lists
            // may differ in length.
            const auto add = [&](std::vector<UIWindowSchema::SubSchema>& parts, const char* kind) {
                if (std::string agile = ReadName(file, at / "parts" / part, kind); !agile.empty())
                    parts.push_back({ part, agile });
            };
            add(schema.ShowSubs, "show");
            add(schema.HideSubs, "hide");
            add(schema.IdleSubs, "idle");
        }
    windows.push_back(schema);
}

std::string Animations::ReadName(const SourceJson& file, const JsonPath& at, const char* kind) const
{
    const std::string name = file.Value().at(at).value(kind, "");
    if (name.empty())
        return name;
    if (std::ranges::find(agiles, name, &Agile::Name) == agiles.end())
        file.Fail(at / kind, "there is no animation " + name);
    // Only "idle" may go on forever. The string_view makes this compare the text; two plain
    // pointers would compare their addresses.
    if (endless.contains(name) && kind != std::string_view("idle"))
        file.Fail(at / kind, name + " has no end, so that the window would not wait for it");
    return name;
}

std::map<std::string, std::string> Animations::Tables() const
{
    const auto text
        = []<class T>(const std::vector<T>& records) { return RecordText(JsonTemplate<T> { records }); };
    // All seven tables are always there, even when a vector is empty.
    return { { "TweenerPos", text(moves) }, { "TweenerScale", text(scales) },
        { "TweenerRotate", text(turns) }, { "TweenerAlpha", text(fades) }, { "TweenerColor", text(colors) },
        { "WindowSchema", text(windows) }, { "Agile", text(agiles) } };
}
