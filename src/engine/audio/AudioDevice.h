#pragma once

// The machine's loudspeaker, opened when it is first needed.
namespace AudioDevice {
void Allow();
void Close();
// False, at no cost, when sound is not allowed or there is no device.
bool IsReady();
}
