namespace Client;

/// <summary>The player has signed in to the realtime server.</summary>
public sealed class SigninSuccessEvent : CoreEvent;
