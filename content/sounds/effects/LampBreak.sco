; a thin bulb
i "Room" 0 0.9 0.3
i "Wood" 0 0.1 8.02 0.18 0.1
i "Splinters" 0.005 0.35 4200 0.10 240
i "Splinters" 0.03  0.6  6800 0.06 90
i "Glass" 0.01 0.4 10.06 0.12 0.35
i "Glass" 0.07 0.4 11.01 0.07 0.35
