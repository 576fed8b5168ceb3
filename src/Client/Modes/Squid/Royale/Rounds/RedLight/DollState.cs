namespace Client;

/// <summary>What the doll does just now. After the game it only looks, whatever its timetable says.</summary>
public enum DollState { None, Singing, TurnToScan, Scanning, TurnToSing }
