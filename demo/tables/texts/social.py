"""The texts of friends, mail and sharing."""

MESSAGES = {
    195: "Write something first.",
    272: "$parameter1$ would like to be your friend.",
    278: "Send stamina",
    294: "Reply",
    295: "To the Ladder",
    311: "Friendship",
    312: "Take stamina",
    407: "$parameter1$ letters left",
    414: "Write something first.",
    501: "An evening with $parameter1$ at the Lantern House.",
    502: "My first day as a captain of the six rivers!",
    503: "Look who joined my troop: $parameter1$!",
    504: "This is my troop. Come and beat it.",
    505: "Rank $parameter1$ on the Ladder. The air is thin up here.",
}
