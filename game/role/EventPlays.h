// Functions for lists of the game modes that open and close at set times.
#pragma once

#include <cstdint>
#include <vector>

struct EventPlayInfo;

int StatusOfPlay(const std::vector<EventPlayInfo>& plays, int playId);  // -1 when it is not listed
// For each mode whose time has come, asks the server once for its new status.
void AskForDuePlays(std::vector<EventPlayInfo>& plays, int64_t serverTime);
