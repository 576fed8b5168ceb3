namespace Server;

/// <summary>One call: who makes it, when, and the transaction that all it changes belongs to.</summary>
public sealed record PlayerCall(Account Account, StoreTransaction Store, long Now);
