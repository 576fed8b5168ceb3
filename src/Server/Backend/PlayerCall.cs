namespace Server;

/// <summary>One call of a player: the account, the transaction to which all changes belong, and the time in Unix seconds.</summary>
public sealed record PlayerCall(Account Account, StoreTransaction Store, long Now);
