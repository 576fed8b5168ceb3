namespace Play;

/// <summary>Thrown if the game has logged an exception. Unlike a refused command, this must always fail the test.</summary>
public sealed class GameFaultException(string message) : Exception(message);
