; a tick with a soft pencil
i "Room" 0 0.5 0.1
i "Wood" 0 0.2 9.04 0.24 0.12
i "Wood" 0.08 0.3 9.11 0.28 0.2
