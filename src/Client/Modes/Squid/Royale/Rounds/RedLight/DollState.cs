namespace Client;

/// <summary>The animation states of the doll. After the round it only scans, whatever its schedule says.</summary>
public enum DollState { None, Singing, TurnToScan, Scanning, TurnToSing }
