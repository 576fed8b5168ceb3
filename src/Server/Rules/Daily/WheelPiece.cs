namespace Server;

/// <summary>A reward on a wheel: a quantity of an item, and the weight by which it is drawn.</summary>
public sealed record WheelPiece(string Id, int Qt, string Rarity, double Weight);
