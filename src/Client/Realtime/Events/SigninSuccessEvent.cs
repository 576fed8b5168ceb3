namespace Client;

/// <summary>The realtime server has let the player in.</summary>
public sealed class SigninSuccessEvent : CoreEvent;
