; the same box, a little further in
i "Room" 0 0.16 0
i "Wood" 0 0.12 9.00 0.30 0.09
i "Thud" 0 0.07 190  0.17
