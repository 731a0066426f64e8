#include "ui/AgileDB.h"

#include "engine/core/BackgroundWork.h"
#include "engine/core/JsonRecords.h"
#include "framework/GameBundleManager.h"
#include "framework/GameDebug.h"
#include "framework/tools/JsonTemplate.h"
#include "framework/tools/QVJson.h"

#include <algorithm>
#include <memory>
#include <stdexcept>

namespace {
std::unique_ptr<AgileDB> instance;
MadeAhead<std::unique_ptr<AgileDB>> readAhead;

AgileDB::Texts FindTexts()
{
    AgileDB::Texts texts;
    for (const char* name : { "TweenerPos", "TweenerScale", "TweenerRotate", "TweenerAlpha", "TweenerColor",
             "WindowSchema", "Agile" })
        if (const TextAsset* asset = GameBundleManager::GetTextAsset(name))
            texts[name] = asset->Text();
    return texts;
}

template <class T> std::vector<T> ReadTable(const AgileDB::Texts& texts, const std::string& name)
{
    const auto text = texts.find(name);
    auto table = text == texts.end() ? std::nullopt : QVJson::FromEngineJson<JsonTemplate<T>>(text->second);
    if (!table)
        throw std::runtime_error("The table of animations " + name + " is missing");
    return std::move(table->values);
}

template <class T>
std::unordered_map<std::string, T> ReadMap(
    const AgileDB::Texts& texts, const std::string& name, std::string T::*key)
{
    std::unordered_map<std::string, T> map;
    for (T& record : ReadTable<T>(texts, name)) {
        std::string id = record.*key;
        if (!map.emplace(id, std::move(record)).second)
            throw std::runtime_error("The table of animations " + name + " has twice " + id);
    }
    return map;
}

template <class T> const T* Look(const std::unordered_map<std::string, T>& table, const std::string& id)
{
    const auto found = table.find(id);
    return found == table.end() ? nullptr : &found->second;
}
}

AgileDB* AgileDB::Instance()
{
    return instance.get();
}

void AgileDB::Load()
{
    if (instance)
        return;
    instance = readAhead.Take().value_or(nullptr);
    if (!instance)
        instance = std::make_unique<AgileDB>(FindTexts());
    GameDebug::Log("Agile", "装载Runtime AgileDB数据完毕");
}

void AgileDB::ReadAhead()
{
    if (!instance)
        readAhead.Begin([texts = FindTexts()] { return std::make_unique<AgileDB>(texts); });
}

bool AgileDB::IsReady()
{
    return instance || readAhead.IsReady();
}

AgileDB::AgileDB(const Texts& texts)
    : positions(ReadMap<TweenerData_Pos>(texts, "TweenerPos", &TweenerData::id))
    , scales(ReadMap<TweenerData_Scale>(texts, "TweenerScale", &TweenerData::id))
    , rotations(ReadMap<TweenerData_Rotation>(texts, "TweenerRotate", &TweenerData::id))
    , alphas(ReadMap<TweenerData_Alpha>(texts, "TweenerAlpha", &TweenerData::id))
    , colors(ReadMap<TweenerData_Color>(texts, "TweenerColor", &TweenerData::id))
    , windows(ReadTable<UIWindowSchema>(texts, "WindowSchema"))
    , agiles(ReadMap<Agile>(texts, "Agile", &Agile::Name))
{
    for (auto& [name, agile] : agiles)
        for (AgileData& step : agile.datas)
            FillTweenerData(step);
}

void AgileDB::FillTweenerData(AgileData& step) const
{
    step.posData = Look(positions, step.name);
    step.scaleData = Look(scales, step.name);
    step.alphaData = Look(alphas, step.name);
    step.rotateData = Look(rotations, step.name);
    step.colorData = Look(colors, step.name);
}

const Agile* AgileDB::GetAgile(std::string_view name) const
{
    return Look(agiles, std::string(name));
}

const UIWindowSchema* AgileDB::GetWindowSchema(std::string_view objectId) const
{
    const auto found = std::ranges::find(windows, objectId, &UIWindowSchema::objectId);
    return found == windows.end() ? nullptr : &*found;
}
