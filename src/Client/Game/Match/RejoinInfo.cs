namespace Client;

/// <summary>Message, duration in seconds and callbacks of the popup that tries to rejoin a match.</summary>
public sealed record RejoinInfo(string RejoinMessage, int RejoinTimer, Action OnCancelRejoin, Action OnRejoinFailed);
