; one more piece hops into its place
i "Room" 0 0.3 0
i "Drop" 0 0.08 330 620 0.20
i "Wood" 0.02 0.2 9.04 0.14 0.15
