namespace Client;

/// <summary>What the player wears, as saved on this device.</summary>
public sealed record PlayerAvatar(int color, string hat, string skin, string pet);
