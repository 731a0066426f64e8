#pragma once

class Node;

// Tells beside a button that what it would bring has no room on the board.
void ShowBoardFull(Node* button);
