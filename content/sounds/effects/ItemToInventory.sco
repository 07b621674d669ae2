; into the bag
i "Room" 0    0.4 0.1
i "Air"  0    0.18 1100 350 0.18
i "Wood" 0    0.25 8.07 0.20 0.2
i "Thud" 0.03 0.14 120 0.30
