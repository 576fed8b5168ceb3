namespace Play;

/// <summary>Thrown if the game has logged an exception. Tests may expect a refused command, but never this.</summary>
public sealed class GameFaultException(string message) : Exception(message);
