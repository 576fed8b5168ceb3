namespace Server;

/// <summary>The wheel of the day and the one that is turned for gems.</summary>
[Table("spinner")]
public sealed record SpinnerRules(DailyWheel Daily, PaidWheel Store);
