; the drawer of an old till
i "Room" 0 1.3 0.3 1.20
i "Thud" 0 0.1 180 0.24
i "Wood" 0.02 0.2 8.09 0.20 0.12
i "MusicBox" 0.08 0.8 10.04 0.28
i "MusicBox" 0.15 1.0 10.11 0.28
i "Glass"    0.15 0.9 11.04 0.06 0.8
