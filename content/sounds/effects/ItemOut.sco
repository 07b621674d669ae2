; out of the box it hops
i "Room" 0    0.45 0.1
i "Thud" 0    0.08 160 0.24
i "Drop" 0.01 0.11 240 640 0.30
i "Wood" 0.07 0.25 8.11 0.20 0.2
