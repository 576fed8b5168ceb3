namespace Server;

public sealed record WheelPiece(string Id, int Qt, string Rarity, double Weight);
