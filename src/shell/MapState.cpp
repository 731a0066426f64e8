#include "shell/MapState.h"

#include "shell/LocalUser.h"

MapState::MapState(int newRoomIndex)
    : roomIndex(newRoomIndex == -1 ? LocalUser::Current().currentViewRoomIndex : newRoomIndex)
{
}

void MapState::OnFirstLoadStart() { }
void MapState::OnSecondLoadStart() { }
void MapState::OnLoadStateParameters(State&) { }
Routine MapState::OnReloadComplete()
{
    return {};
}
Routine MapState::OnLoadComplete()
{
    return {};
}
void MapState::OnAfterComplete() { }
void MapState::OnUpdate() { }
void MapState::OnUnLoad() { }

void MapState::TryLoadBundle() { }
