; through the door, from the hearth to the table
i "Room" 0    1.5 0.5 0.87
i "Air"  0    0.65 300 1900 0.24
i "Thud" 0.02 0.2  90 0.26
i "Kalimba" 0.10 0.8 8.07 0.20
i "Kalimba" 0.18 0.8 8.11 0.20
i "Kalimba" 0.26 0.8 9.02 0.20
i "Kalimba" 0.34 1.0 9.07 0.22
i "Glass"   0.42 0.9 10.02 0.08 0.9
