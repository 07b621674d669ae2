; something begins that will help for a while
i "Room"     0    1.2 0.3
i "Air"      0    0.5 500 2400 0.10
i "MusicBox" 0.06 0.6 9.07 0.20
i "MusicBox" 0.15 0.6 9.11 0.20
i "MusicBox" 0.24 0.8 10.02 0.24
i "Glass"    0.24 0.9 10.07 0.08 0.9
