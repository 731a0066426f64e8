#include "engine/device/Notifications.h"

#include <SDL.h>
#include <gio/gio.h>
#include <gtest/gtest.h>

namespace {
constexpr const char* Service = "org.freedesktop.Notifications";
constexpr const char* Path = "/org/freedesktop/Notifications";
constexpr const char* Description = R"(<node><interface name="org.freedesktop.Notifications">
  <method name="Notify"><arg type="s" direction="in"/><arg type="u" direction="in"/><arg type="s" direction="in"/>
    <arg type="s" direction="in"/><arg type="s" direction="in"/><arg type="as" direction="in"/>
    <arg type="a{sv}" direction="in"/><arg type="i" direction="in"/><arg type="u" direction="out"/></method>
  <signal name="ActionInvoked"><arg type="u"/><arg type="s"/></signal></interface></node>)";

// A desktop with somebody who taps on every note.
class DesktopNotesTest : public testing::Test {
protected:
    DesktopNotesTest()
    {
        SDL_setenv("SDL_VIDEODRIVER", "dummy", 1);
        SDL_InitSubSystem(SDL_INIT_VIDEO);
        g_test_dbus_up(desktop);
        bus = g_bus_get_sync(G_BUS_TYPE_SESSION, nullptr, nullptr);
        GDBusNodeInfo* node = g_dbus_node_info_new_for_xml(Description, nullptr);
        static const GDBusInterfaceVTable calls { Notify, nullptr, nullptr, {} };
        g_dbus_connection_register_object(bus, Path, node->interfaces[0], &calls, this, nullptr, nullptr);
        g_dbus_node_info_unref(node);
        g_bus_own_name_on_connection(
            bus, Service, G_BUS_NAME_OWNER_FLAGS_NONE, nullptr, nullptr, nullptr, nullptr);
    }
    ~DesktopNotesTest() override
    {
        g_dbus_connection_set_exit_on_close(bus, false);
        g_test_dbus_stop(desktop);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    static void Notify(GDBusConnection* bus, const char*, const char*, const char*, const char*,
        GVariant* values, GDBusMethodInvocation* call, void* test)
    {
        const char* title = nullptr;
        g_variant_get_child(values, 3, "&s", &title);
        static_cast<DesktopNotesTest*>(test)->shown = title;
        g_dbus_method_invocation_return_value(call, g_variant_new("(u)", 7u));
        g_dbus_connection_emit_signal(
            bus, nullptr, Path, Service, "ActionInvoked", g_variant_new("(us)", 7u, "default"), nullptr);
    }

    GTestDBus* desktop = g_test_dbus_new(G_TEST_DBUS_NONE);
    GDBusConnection* bus = nullptr;
    std::string shown;
};
}

TEST_F(DesktopNotesTest, ANoteThatIsTappedTellsWhatBroughtThePlayerBack)
{
    Notifications::Schedule({ "Energy", "is full", "", "OpenFromHeart" }, 0);
    Notifications::Schedule({ "Later", "", "", "" }, 1000);
    std::string opened;
    for (int i = 0; i < 1000 && opened.empty(); ++i) {
        Notifications::RunFrame();
        opened = Notifications::TakeOpened();
        SDL_Delay(2);
    }
    Notifications::CancelAll();
    EXPECT_EQ(shown, "Energy");
    EXPECT_EQ(opened, "OpenFromHeart");
    EXPECT_EQ(Notifications::TakeOpened(), "");
}
