/*
 * Builds the set of services with Make on first use and keeps it until Forget destroys it.
 */
#include "sdk/outside/OutsideServices.h"

#include <optional>

static std::optional<OutsideServices> current;

std::function<OutsideServices()> OutsideServices::Make = OutsideServices::Local;

OutsideServices& OutsideServices::Current()
{
    if (!current)
        current = Make();
    return *current;
}

void OutsideServices::Forget()
{
    current.reset();
}
