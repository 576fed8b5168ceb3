namespace Server;

/// <summary>The reward for each day of the login calendar. After the last day it begins again.</summary>
/// <param name="OpenFor">Seconds from one day to the next, for the countdown that clients show. The server itself opens the next day at midnight.</param>
/// <param name="Doubling">Items that a video ad can double.</param>
[Table("calendar")]
public sealed record CalendarRules(int OpenFor, IReadOnlyList<string> Doubling, IReadOnlyList<Goods> Days);
