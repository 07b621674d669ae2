; an old padlock springs open
i "Room" 0 0.6 0.2
i "Tick" 0 0.03 2400 0.22
i "Wood" 0 0.1 8.09 0.18 0.08
i "Tick" 0.09 0.03 1700 0.26
i "Thud" 0.09 0.1 190 0.26
i "Glass" 0.11 0.4 10.00 0.08 0.4
