; an order is done
i "Room" 0 2.0 0.5
i "Wood"    0    0.4 8.07 0.24 0.35
i "Kalimba" 0    0.8 8.07 0.20
i "Kalimba" 0.09 0.8 8.11 0.22
i "Kalimba" 0.18 0.9 9.02 0.22
i "Kalimba" 0.27 1.4 9.07 0.26
i "Glass"   0.27 1.2 10.07 0.10 1.1
i "Glass"   0.36 1.2 10.11 0.07 1.1
i "Wood"    0.27 0.5 8.02 0.22 0.4
