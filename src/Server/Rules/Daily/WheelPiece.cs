namespace Server;

/// <summary>One piece of a wheel.</summary>
public sealed record WheelPiece(string Id, int Qt, string Rarity, double Weight);
