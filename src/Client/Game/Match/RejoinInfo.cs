namespace Client;

/// <summary>What the reconnecting screen says, and where its buttons lead.</summary>
public sealed record RejoinInfo(string RejoinMessage, int RejoinTimer, Action OnCancelRejoin, Action OnRejoinFailed);
