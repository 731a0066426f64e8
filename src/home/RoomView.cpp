#include "home/RoomView.h"

void RoomView::LoadRoom(int, Action) { }
void RoomView::Hide() { }
