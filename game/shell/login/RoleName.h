#pragma once

#include <string>

namespace GUI {
class Editbox;
}

// What all screens share in which a role is given its name.

// The message that a name is taken, or cannot be one.
constexpr int BadNameMessage = 145;

// Lets the box take what can be a name.
void PrepareNameBox(GUI::Editbox& box);

// From the table of name parts; without one the box stays as it is.
void SetRandomName(GUI::Editbox& box);

// False, and the player reads why, for a name that cannot be.
bool CheckRoleName(const std::wstring& name);
