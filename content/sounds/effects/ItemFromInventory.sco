; and out of it
i "Room" 0    0.4 0.1
i "Air"  0    0.16 400 1200 0.16
i "Drop" 0    0.10 260 560 0.22
i "Wood" 0.05 0.25 9.00 0.20 0.2
