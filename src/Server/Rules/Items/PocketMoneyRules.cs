namespace Server;

/// <summary>The pocket money that the pretend store takes, in cents.</summary>
/// <param name="First">What a new player has.</param>
/// <param name="Every">After so many seconds there is more.</param>
/// <param name="Most">As much can be saved up.</param>
[Table("pocketmoney")]
public sealed record PocketMoneyRules(int First, int More, int Every, int Most);
