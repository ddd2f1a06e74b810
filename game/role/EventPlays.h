// Lists of the ways to play that open and close at set times.
#pragma once

#include <cstdint>
#include <vector>

struct EventPlayInfo;

int StatusOfPlay(const std::vector<EventPlayInfo>& plays, int playId);  // -1 when it is not listed
// Asks the server, once, about each whose time has come.
void AskForDuePlays(std::vector<EventPlayInfo>& plays, int64_t serverTime);
