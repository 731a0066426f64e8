#include "engine/device/DesktopNotes.h"

#include "engine/core/Log.h"

#include <SDL.h>
#include <gio/gio.h>
#include <map>

namespace DesktopNotes {
namespace {
constexpr const char* Service = "org.freedesktop.Notifications";
constexpr const char* Path = "/org/freedesktop/Notifications";
constexpr int AnswerTime = 2000; // milliseconds

GDBusConnection* bus = nullptr;
std::map<std::uint32_t, std::string> dataOfShown; // by the desktop's numbers

void OnTapped(GDBusConnection*, const char*, const char*, const char*, const char*, GVariant* values, void*)
{
    std::uint32_t id = 0;
    g_variant_get(values, "(u&s)", &id, nullptr);
    if (const auto shown = dataOfShown.find(id); shown != dataOfShown.end()) {
        Notifications::SetOpened(shown->second);
        if (SDL_Window* window = SDL_GetWindowFromID(1))
            SDL_RaiseWindow(window);
    }
}

void OnShown(GObject*, GAsyncResult* result, void* data)
{
    const std::unique_ptr<std::string> own { static_cast<std::string*>(data) };
    GError* error = nullptr;
    if (GVariant* answer = g_dbus_connection_call_finish(bus, result, &error)) {
        std::uint32_t id = 0;
        g_variant_get(answer, "(u)", &id);
        g_variant_unref(answer);
        dataOfShown[id] = *own;
    } else {
        Log::Info("The desktop shows no notes: {}", error->message);
        g_error_free(error);
    }
}

bool Connect()
{
    if (bus || !SDL_WasInit(SDL_INIT_VIDEO))
        return bus;
    bus = g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr);
    if (bus)
        g_dbus_connection_signal_subscribe(bus, Service, Service, "ActionInvoked", Path, nullptr,
            G_DBUS_SIGNAL_FLAGS_NONE, OnTapped, nullptr, nullptr);
    return bus;
}
}

void Show(const Notifications::Notification& note)
{
    Log::Info("Note for the player: {}", note.title);
    if (!Connect())
        return;
    GVariantBuilder actions, hints;
    g_variant_builder_init(&actions, G_VARIANT_TYPE("as"));
    g_variant_builder_add(&actions, "s", "default");
    g_variant_builder_add(&actions, "s", note.title.c_str());
    g_variant_builder_init(&hints, G_VARIANT_TYPE("a{sv}"));
    g_dbus_connection_call(bus, Service, Path, Service, "Notify",
        g_variant_new("(susssasa{sv}i)", "", 0u, note.icon.c_str(), note.title.c_str(), note.text.c_str(),
            &actions, &hints, -1),
        G_VARIANT_TYPE("(u)"), G_DBUS_CALL_FLAGS_NONE, AnswerTime, nullptr, OnShown,
        new std::string(note.data));
}

void RunFrame()
{
    if (bus)
        g_main_context_iteration(nullptr, false);
}
}
