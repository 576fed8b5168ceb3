namespace Server;

/// <summary>The daily wheel, and the one in the shop that players pay for.</summary>
[Table("spinner")]
public sealed record SpinnerRules(DailyWheel Daily, PaidWheel Store);
