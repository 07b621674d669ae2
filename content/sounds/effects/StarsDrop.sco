; gold into a purse
i "Room"     0    0.8 0.2 1.12
i "MusicBox" 0    0.5 10.02 0.26
i "MusicBox" 0.06 0.6 10.09 0.26
i "Wood"     0    0.2 9.02 0.14 0.12
