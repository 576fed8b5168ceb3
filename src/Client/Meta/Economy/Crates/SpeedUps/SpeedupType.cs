namespace Client;

/// <summary>Ways to shorten the wait for a crate.</summary>
public enum SpeedupType { Gems, Ad }
