namespace Server;

/// <summary>How long an item works and how strongly.</summary>
/// <param name="Quantity">A factor for points of the season pass, and a percentage for a discount on crates. It means nothing for other items.</param>
public sealed record TimedItem(int Seconds, int Quantity);
