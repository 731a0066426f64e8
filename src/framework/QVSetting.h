#pragma once

#include "framework/CloudFlag.h"
#include "framework/TypeName.h"
#include "framework/tools/QVJson.h"

#include <memory>

class TextAsset;

[[noreturn]] void RefuseUnloadedSetting(const std::string& name);

// A setting that all can ask, once it has loaded.
template <class T> struct LoadedSetting : std::shared_ptr<T> {
    using std::shared_ptr<T>::operator=;

    T& operator*() const
    {
        if (!*this)
            RefuseUnloadedSetting(TypeName<T>());
        return *this->get();
    }
    T* operator->() const { return &**this; }
};

// A record of configuration, filled from one JSON text that is called like its type:
//     struct HeartConfig : QVSetting {
//         static inline LoadedSetting<HeartConfig> Instance;
//         static void Load();
//         int maxCount = 100;
//         JSON_FIELDS_DERIVED(HeartConfig, QVSetting, maxCount)
//     };
// Its source file includes engine/core/JsonRecords.h and loads it:
//     void HeartConfig::Load() { Instance = RuntimeLoad<HeartConfig>(); }
struct QVSetting {
    enum class DataMode { Engine, Tree };

    virtual ~QVSetting() = default;
    virtual DataMode GetMode() const { return DataMode::Engine; }
    // The text that comes with the content: from the loaded bundles.
    virtual TextAsset* GetTextAsset(std::string_view name) const;
    virtual void OnRuntimeLoadComplete() { }

    // What the remote flag of that name says wins, if it can be read; the rest stays as it is packaged. Throws
    // without a packaged text.
    template <class T> static std::shared_ptr<T> RuntimeLoad()
    {
        const std::string& name = TypeName<T>();
        const std::string packaged = PackagedText(T {}, name);
        std::optional<T> record;
        try {
            record = QVJson::FromEngineJson<T>(ChangedText(name, packaged));
        } catch (const std::exception& e) {
            LogRemoteMistake(name, e.what());
        }
        try {
            if (!record)
                record = QVJson::FromEngineJson<T>(packaged);
        } catch (const std::exception& e) {
            throw std::runtime_error("The setting " + name + ".json is broken: " + e.what());
        }
        if (!record)
            throw std::runtime_error("The setting " + name + " is empty");
        auto loaded = std::make_shared<T>(std::move(*record));
        loaded->OnRuntimeLoadComplete();
        return loaded;
    }

    JSON_NO_FIELDS(QVSetting)

private:
    static std::string PackagedText(const QVSetting& setting, const std::string& name);
    static std::string ChangedText(const std::string& name, const std::string& packaged); // "" without a flag
    static void LogRemoteMistake(const std::string& name, const char* mistake);
};

// A setting whose text comes with the program, so that it can be read before any bundle.
struct PackagedSetting : QVSetting {
    TextAsset* GetTextAsset(std::string_view name) const override;
};
