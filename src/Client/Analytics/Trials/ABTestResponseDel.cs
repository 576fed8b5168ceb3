namespace Client;

/// <summary>Gets what the player's variant changes.</summary>
public delegate void ABTestResponseDel(Dictionary<string, object?> response);
