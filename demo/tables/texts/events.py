"""The texts of the home screen, activities, shops and rewards."""

MESSAGES = {
    52: "Not served yet",
    53: "It is served!",
    54: "Eaten",
    55: "Cold by now",
    60: "Taken",
    **{60 + step: f"Level {10 * step}" for step in range(1, 11)},
    86: "Still ahead",
    87: "Reached",
    90: "Take the gifts in order.",
    108: "You do not have enough gold.",
    153: "For VIP $parameter1$",
    154: "For VIP $parameter1$: $parameter2$ of $parameter3$ bought",
    210: "Signed in. Until tomorrow!",
    213: "No place is free just now.",
    263: "You lack what it asks for.",
    301: "$parameter1$ more gold to VIP $parameter2$",
    304: "Still warm",
    325: " needed",
    680: "You have too few points.",
    681: "That is not what it asks for.",
}
