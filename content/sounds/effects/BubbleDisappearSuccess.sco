; soap no more: something is in your hand
i "Room" 0 0.95 0.3
i "Drop" 0 0.06 480 1250 0.26
i "Tick" 0.035 0.03 3000 0.10
i "Wood"  0.06 0.4 9.02 0.24 0.3
i "Glass" 0.06 0.6 9.07 0.14 0.6
i "Glass" 0.12 0.6 9.11 0.12 0.6
i "Glass" 0.18 0.7 10.02 0.12 0.7
