namespace Quorrels;

/// <summary>Why the game can't start, in one sentence for the player.</summary>
sealed class StartException(string message, Exception? cause = null) : Exception(message, cause);
