; cardboard gives way
i "Room" 0 0.5 0.1
i "Thud" 0 0.1 140 0.26
i "Splinters" 0 0.22 900 0.12 320
i "Splinters" 0.02 0.2 1700 0.07 260
i "Drop" 0.07 0.11 230 520 0.24
