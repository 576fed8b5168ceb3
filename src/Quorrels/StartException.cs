using Server;

namespace Quorrels;

/// <summary>Thrown if the game can't start, with a message for the player.</summary>
sealed class StartException(string message, Exception? cause = null) : Exception(message, cause)
{
    /// <summary>Creates the exception for an error in a folder. If the disk is full, the message says so instead of <paramref name="otherwise"/>.</summary>
    internal static StartException In(string folder, Exception error, string otherwise)
    {
        if (!DiskFullException.IsBehind(error)) return new(otherwise, error);
        return new($"The disk is full. Nothing that was saved is lost: make some megabytes of room for {folder} and start again.", error);
    }
}
