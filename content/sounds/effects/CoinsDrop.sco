; a handful of them
i "Room"     0    0.9 0.2 1.04
i "MusicBox" 0    0.4 10.07 0.22
i "MusicBox" 0.05 0.4 10.11 0.16
i "MusicBox" 0.09 0.4 10.02 0.16
i "MusicBox" 0.15 0.6 11.02 0.18
i "Thud"     0.02 0.1 170   0.14
