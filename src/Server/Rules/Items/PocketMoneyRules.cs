namespace Server;

/// <summary>The pocket money for the pretend store, in cents.</summary>
/// <param name="First">What a new player has.</param>
/// <param name="Every">Seconds after which `More` is added.</param>
/// <param name="Most">Amount up to which the money grows by itself.</param>
[Table("pocketmoney")]
public sealed record PocketMoneyRules(int First, int More, int Every, int Most);
