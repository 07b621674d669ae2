; it was only soap
i "Room" 0 0.35 0.1
i "Drop" 0 0.06 480 1250 0.28
i "Tick" 0.035 0.03 3000 0.16
i "Drop" 0.06 0.07 620 420 0.08
