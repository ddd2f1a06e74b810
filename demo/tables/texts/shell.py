"""The texts of the login, the story and what all screens use."""

MESSAGES = {
    22: "Six rivers run into one lake.\\nOn the lake stood a city,\\nand the city had a bell.",
    23: "One night the bell called,\\nand the water came.",
    24: "Now the grey tide climbs the rivers,\\nand what walks in it\\nremembers being soldiers.",
    25: "Every river keeps a camp.\\nEvery camp needs a captain.",
    32: "Skills",
    100: "Purchase $parameter1$ of today: 5 vigour for $parameter2$ gold.",
    143: "This version is too old. Please install the new one.",
    144: "The server rests. Please come back later.",
    145: "This name cannot be used.",
    214: "No answer from the server. Please check your connection.",
    388: "You have a new name.",
    390: "$parameter1$, level $parameter2$",
    391: "That is your name already.",
}
