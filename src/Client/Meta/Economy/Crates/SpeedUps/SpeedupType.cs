namespace Client;

/// <summary>What shortens the wait for a crate.</summary>
public enum SpeedupType { Gems, Ad }
