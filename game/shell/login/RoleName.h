#pragma once

#include <string>

namespace GUI {
class Editbox;
}

// Functions for all screens on which the player names a role.

// The message that a name is taken or not allowed.
constexpr int BadNameMessage = 145;

// Makes the box refuse spaces and names that are too long.
void PrepareNameBox(GUI::Editbox& box);

// Puts a random name into the box. Without a table of name parts the box keeps its text.
void SetRandomName(GUI::Editbox& box);

// Returns false for an empty name, and tells the player. Only the server checks whether a name is
// allowed and free.
bool CheckRoleName(const std::wstring& name);
