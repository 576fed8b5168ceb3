namespace Client;

/// <summary>What the player wears, as this device remembers it.</summary>
public sealed record PlayerAvatar(int color, string hat, string skin, string pet);
