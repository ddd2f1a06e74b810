"""The texts that the server sends by number: notices, and letters as title@text."""

MESSAGES = {
    601: "$parameter1$ has drawn $parameter2$!",
    602: "$parameter1$ is the first to reach level $parameter2$!",
    603: "The Camp War begins in five minutes.",
    604: "$parameter1$ has won the Camp War!",
    605: "A raid boss has been seen near your camp.",
    606: "Maintenance in $parameter1$ minutes. Please finish your battles.",
    611: "Welcome@Welcome to the six rivers, Captain!\nThe Bramble road is waiting.",
    612: "Ladder@$parameter1$ has taken your place.\nYou are now rank $parameter2$.",
    613: "Robbed!@$parameter1$ has robbed\nyour bag of $parameter2$ points.",
    614: "Shards@$parameter1$ has snatched\n$parameter2$ from you.",
    615: "Camp War@Your camp came in at place $parameter1$.\nFetch $parameter2$ gold on the page War.",
    # Why the server refuses
    620: "That cannot be done now.",
    621: "You do not have enough stamina.",
    622: "You do not have enough vigour. Strong Tea gives it back.",
    623: "You do not have enough souls.",
    624: "You need more of this: $parameter1$.",
    625: "You do not have that any more.",
    626: "That takes VIP $parameter1$.",
    627: "No more of that today.",
    628: "You have taken that already.",
    629: "No companion of the Lantern House has joined you yet.",
    630: "You own too much. Sell equipment or send heroes away.",
    631: "This board is still new.",
}
