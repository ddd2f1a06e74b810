// Functions for lists of the game modes that are not always open.
#pragma once

#include <cstdint>
#include <vector>

struct EventPlayInfo;

int StatusOfPlay(const std::vector<EventPlayInfo>& plays, int playId);  // -1 when it is not listed
// Asks the server for the new status of each mode whose status is above 0 and whose time has
// passed, unless the server was asked already.
void AskForDuePlays(std::vector<EventPlayInfo>& plays, int64_t serverTime);
