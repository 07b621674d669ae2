i "Room"  0 0.90 0.25
i "Merge" 0 0.1 8.07 0
