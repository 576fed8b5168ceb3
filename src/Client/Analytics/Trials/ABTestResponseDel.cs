namespace Client;

/// <summary>Called with the parameters of the player's variant.</summary>
public delegate void ABTestResponseDel(Dictionary<string, object?> response);
