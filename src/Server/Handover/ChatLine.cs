using Protocol;

namespace Server;

/// <summary>A line of a chat channel.</summary>
public sealed record ChatLine(long Number, KeyValues Message);
