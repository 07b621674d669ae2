i "Room"  0 0.95 0.25
i "Merge" 0 0.1 8.09 1
