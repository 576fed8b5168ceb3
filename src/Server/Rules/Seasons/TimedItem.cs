namespace Server;

/// <summary>How long an item works and how strongly.</summary>
public sealed record TimedItem(int Seconds, int Quantity);
